import { isMale } from "../../figures/person";
import { readBrief } from "../../picture/brief";
import { undrawable } from "../../picture/canDraw";
import { peopleOn } from "../../picture/subject";
import type { Kind } from "../../words/meanings";
import { createPeople, isNarrator, type People, type Role } from "../../words/people";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { namesSubject } from "../../words/seen";
import { meaningOf } from "../../words/vocabulary";
import { fateIn, isFalling } from "../fates";
import { withoutCamera } from "./camera";
import type { Line, Shot } from "./screenplay";

/** A part of a script: something that happens, or something that is said. */
export interface Beat {
  text: string;
  telling: Telling;
  /** Who is there, the one that acts or speaks first. */
  roles: readonly Role[];
  line?: Line;
  /** What is to be read meanwhile, one after the other. */
  titles?: readonly string[];
}

/** Whether somebody says its line who is seen. */
export const isSpoken = ({ line }: Beat) => line !== undefined && !isNarrator(line.told);

/** Longer than this nobody looks at one picture; then it is seen from nearer. */
export const longest = 4.4;

/** What happens in a shot comes before what is said in it. */
export function beatsOf(scene: string, shots: readonly Shot[]): Beat[] {
  const lines = shots.flatMap((shot) => shot.lines);
  const told = lines.map(({ told, words }) => `${told.replace(/说：$/, "：")}“${words}”`);
  const people = createPeople([scene, ...shots.map(({ text }) => text), ...told].join("\n"));
  const recall = createRecall(people);
  const acts = shots.flatMap(({ text }) =>
    readWish(text).words.filter(({ kind }) => kind === "act"),
  );
  const dyed = createDyes();
  let hero: Role | undefined;
  return shots.flatMap(({ text, lines }) => {
    const moments = momentsIn(people, text, hero?.name).map((moment) =>
      dyed(knowing(acts, seenIn(people, recall(moment)))),
    );
    const shot = moments.at(-1) ?? seenIn(people, text);
    const said = lines.filter(({ isWritten }) => !isWritten);
    // "办公室，白天" only tells where they speak.
    const { words, deeds } = shot.telling;
    const isWhere = words.every(({ part }) => part === "where");
    // Of what nobody knows how it looks, the price is to tell.
    const isEmpty = words.every(({ kind, part }) => kind !== "thing" || part !== "subject");
    const isPlace = isWhere || (shot.roles.length === 0 && isEmpty && !namesSubject(shot.telling));
    const spoken = said.map((line) => saying(people, line, shot));
    // "穿着西装，对着镜头" is seen while they speak.
    const isStill =
      moments.length < 2 &&
      shot.roles.length === 1 &&
      spoken[0]?.roles[0] === shot.roles[0] &&
      said[0]?.told.startsWith(text.slice(0, 3)) &&
      deeds.every((deed) => !isStep(deed, shot.telling.text));
    const speaks = said.length > 0 && (isPlace || (isStill && !isNarrator(said[0]?.told ?? "")));
    const isSeen = text !== "" && !speaks;
    // What happened last is still to be seen while somebody tells of it.
    const told = said.findIndex((line) => !isNarrator(line.told));
    const silent = isSeen && told !== 0 && said.length > 0 ? moments.slice(0, -1) : moments;
    const beats = [...(isSeen ? silent : []), ...spoken];
    hero = beats.at(-1)?.roles[0] ?? hero;
    const written = lines.filter(({ isWritten }) => isWritten);
    return titled(beats.length > 0 || written.length === 0 ? beats : [shot], written);
  });
}

/** What "沙堡" is, only "堆沙堡" tells. */
function knowing(acts: readonly Word[], beat: Beat): Beat {
  for (const word of beat.telling.words) {
    const made = acts.find(({ text, draws }) => draws.thing && text.endsWith(word.text));
    if ((!word.kind || word.kind === "place") && word.text.length > 1 && made)
      Object.assign(word, { kind: "thing", draws: { thing: made.draws.thing } });
  }
  return beat;
}

/** "一个红色的球" is red from then on, and after "公交车" a "车" is that one. */
function createDyes() {
  const dyes = new Map<string, Word>();
  let ride: Word | undefined;
  return (beat: Beat): Beat => {
    const { words } = beat.telling;
    for (const word of words) {
      if (word.kind !== "thing" || !word.text.endsWith("车")) continue;
      if (word.text === "车" && ride) word.draws = ride.draws;
      else ride = word;
    }
    for (const word of words)
      if (word.kind === "colour" && word.of?.draws.thing) dyes.set(word.of.text, word);
    for (const thing of words.filter(({ draws }) => draws.thing)) {
      const own = dyes.get(thing.text);
      const isTold = words.some(({ kind, of }) => kind === "colour" && of === thing);
      if (own && !isTold) words.push({ ...own, at: thing.at, of: thing });
    }
    return beat;
  };
}

/** What is to be read goes with all that happens meanwhile; "最后出现字" comes with the last of it. */
const titled = (beats: readonly Beat[], written: readonly Line[]) =>
  beats.map((beat, index) => {
    const placeOf = ({ told }: Line, at: number) =>
      /最后|结尾|片尾|末尾/.test(told)
        ? beats.length - 1
        : Math.floor((at * beats.length) / written.length);
    const own = written.filter((line, at) => placeOf(line, at) === index);
    return own.length > 0 ? { ...beat, titles: own.map(({ words }) => words) } : beat;
  });

/** Whoever is only told of as a crowd is seen when they do something. */
const crowd = /大家|众人|观众们?|人们|路人们?|(?<=的)人(?=[都越很]|$)/;

/** "爷爷摸摸他的头": whoever does something to him is somebody else. */
function toOthers(people: People, text: string): string {
  const met = people.latest();
  const isCalled = ({ age }: Role, sign: string) =>
    age !== "animal" && isMale(age) === (sign === "他");
  return text.replace(/[他她](?![们人])/g, (sign, at: number) => {
    const [clause = ""] = /[^，。！？；]*$/.exec(text.slice(0, at)) ?? [];
    // Whoever is seen is somebody else, too.
    const doer =
      met.find(({ name }) => clause.includes(name)) ?? (seeing.test(clause) ? met[0] : undefined);
    const other = met.find((role) => role !== doer && isCalled(role, sign));
    return doer && other && isCalled(doer, sign) ? other.name : sign;
  });
}

/** What comes by the cup is seen as one: "一杯热水"; and tea without its pot. */
function served({ text, words }: Telling) {
  for (const word of words) {
    const [, measure = ""] = /[一两几半](\p{Script=Han})$/u.exec(text.slice(0, word.at)) ?? [];
    const { thing } = (measure && meaningOf(`${measure}子`)?.draws) || {};
    if (thing && (!word.kind || word.kind === "idea" || /tea|🍵/u.test(word.draws.thing ?? "")))
      Object.assign(word, { kind: "thing", draws: { thing } });
  }
}

const going = /^(?:[去过]|回来?|回家|离开|出[门去来发]|上班|下班|[上放]学|[路经]过|赶往|前往)$/;

/** Whoever goes anywhere is seen on their way, and who plays jumps about. */
function moving({ text, words, deeds }: Telling) {
  const after = (word: Word) => text.slice(word.at + word.text.length);
  // Of "爷爷没来" one sees that nobody is there.
  for (const word of words)
    word.isDenied ||= isAlive(word) && /^[还都却也]?(?:没有?[来回到出]|不见)/.test(after(word));
  // "护士推着轮椅上的老人" tells what she does.
  for (const deed of deeds) {
    const { act, who: what } = deed;
    const who = words.find((word) => word.kind === "person" && after(word) === text.slice(act.at));
    if (!who || what?.kind !== "person" || what.at < act.at) continue;
    Object.assign(act, { by: who, what });
    Object.assign(deed, { who, what });
  }
  const isWay = deeds.every(({ act }) => act.draws.isPlain) && !/[没不吐]/.test(text);
  const isPet = words.some(({ kind }) => kind === "animal");
  const isFeast = words.some(({ kind }) => kind === "occasion");
  for (const { who, act } of deeds) {
    // A feast is no way that anyone goes.
    if (isWay && !(act.text === "过" && isFeast) && who && isAlive(who) && going.test(act.text))
      act.draws = { play: "stride", pose: "walk" };
    // "跳下去" is no dance.
    if ((isWay && !isPet && act.text === "玩") || /^跳[下上进过起]/.test(act.text))
      act.draws = { pose: "leap" };
  }
}

/** The same act is another one with something else. */
function suited(telling: Telling) {
  // "小猫小狗" are two.
  for (const word of telling.words)
    if (word.kind === "animal" && word.of?.kind === "animal") word.part = "subject";
  for (const { who, act, what } of telling.deeds) {
    const { pose } = act.draws;
    // Whoever hugs a bear has one of plush.
    const isHeld = pose === "hug" || pose === "give";
    if (isHeld && who?.kind === "person" && what?.draws.animal === "bear")
      Object.assign(what, { kind: "thing", draws: { thing: "toy 🧸" } });
    // Only babies are small enough for somebody's arms.
    if (pose === "hug" && what?.kind === "person" && !what.draws.isBaby)
      act.draws = { ...act.draws, pose: "embrace" };
    // Who is waited for isn't there yet, and what was put down is in nobody's hands.
    const isDown = /^(?:放下|扔下|丢下)/.test(act.text) && telling.deeds.length > 1;
    if (what && (isDown || act.text.startsWith("等"))) what.isDenied = true;
    // A dog catches with its mouth.
    if (who?.kind === "animal" && /^[接抓]/.test(act.text) && what?.draws.thing)
      act.draws = { pose: "bite" };
    // Whoever pats a dog comes down to it.
    if (what?.kind === "animal" && /^(?:抚?摸|逗)/.test(act.text)) act.draws = { pose: "squat" };
  }
}

/** "阿姨是董事长" tells of one, dressed as both. */
function asOne({ text, words }: Telling) {
  const people = words.filter(({ kind }) => kind === "person");
  for (const word of people) {
    const same = people.findLast((one) =>
      /^[^，。！？；]*是/.test(text.slice(one.at + one.text.length, word.at)),
    );
    if (!same) continue;
    same.draws = { ...word.draws, ...same.draws };
    word.draws = { ...word.draws, people: undefined };
  }
}

/** What somebody can have. */
export const isGoods = ({ kind, part, draws }: Word) =>
  draws.thing !== undefined &&
  /food|thing|plant|clothing/.test(kind ?? "") &&
  !/where|of/.test(part);

function seenIn(people: People, told: string): Beat {
  const text = toOthers(people, told);
  const [last, other] = people.latest();
  const isPair = (last?.word.draws.people?.length ?? 1) > 1;
  // "爷爷奶奶跳舞，孙子给他们拍照" is about the two, and so it is with "小朋友".
  const many = last && (isPair ? last.name : !other && `${last.name}们`);
  const named = people.named(many ? text.replace(/(?<!^)[他她]们|大家/, many) : text);
  const plain = withoutCamera(named);
  const { deeds, words } = people.read(plain);
  const isFelt = words.some(({ kind }) => kind === "feeling");
  const isCrowd =
    (isFelt || deeds.length > 0) &&
    !words.some(
      (word) => isAlive(word) && word.part !== "object" && !word.draws.isView && word.text !== "人",
    );
  const telling = people.read(isCrowd ? plain.replace(crowd, "朋友们") : plain);
  moving(telling);
  suited(telling);
  served(telling);
  // "加班的程序员走出办公楼" doesn't work any more.
  for (const { act } of telling.deeds) {
    const doer = telling.words.find(
      ({ kind, at }) => kind === "person" && /的[^，。]*$/.test(telling.text.slice(act.at, at)),
    );
    // Whoever is given something holds out their hands, whatever they did before.
    const isDone = telling.deeds.some((one) =>
      one.who === doer
        ? one.act.at > (doer?.at ?? 0)
        : one.act.draws.pose === "give" && one.act.at < act.at,
    );
    if (doer && isDone) act.draws = { isPlain: true };
  }
  // Nobody types on their way home, and whoever has something else needs no tools of their trade.
  if (telling.words.some(isGoods) || telling.deeds.some(({ act }) => act.draws.play === "stride"))
    for (const word of telling.words)
      if (word.kind === "person" && word.draws.thing)
        word.draws = { ...word.draws, thing: undefined };
  asOne(telling);
  const roles = people.rolesIn(telling);
  // Whoever is named twice is there once; "一个女孩" after another is somebody else.
  telling.words = telling.words.filter(
    ({ kind, text: name, at }, index, words) =>
      kind !== "person" ||
      words.findIndex((word) => word.text === name) === index ||
      /[个位名]$/.test(telling.text.slice(0, at)),
  );
  return { text: told, telling, roles };
}

/** So it is told that somebody does what was done before. */
const again =
  /(?:学会了?|(?<=跟.{1,5})学|(?<=教[他她])\p{Script=Han}|((?<=继续|一起).|.(?=起来|得))(?:起来)?)(?=了?(?:[得，。；！]|$))/u;

/** So many of something that isn't named again. */
const counted =
  /(?<=了)[一两几三][个只条碗杯张朵件双盒份串块本把瓶袋盘颗](?:\p{Script=Han}{1,4}的)?(?=[，。！？；]|$)/u;
const bought = /(?<![外叫拍小])[买卖尝]了?(?=[，。！？；]|$)/u;

/** "抱住它", "抱起来", "尝了一口", "学会了", "跟着他学" and "骑起来了" are about what was told of before. */
function createRecall(people: People) {
  let last: Word | undefined, pet: Word | undefined;
  let taught = "";
  return (told: string): string => {
    const text = told.includes(taught)
      ? told
      : told.replace(again, (same, verb = "") => (taught.startsWith(verb) ? taught : same));
    const { deeds, words } = people.read(text);
    const learned = deeds.findLast(({ act }) => act.draws.pose && !faint.test(act.draws.pose));
    if (learned) taught = learned.act.text + (learned.what?.text ?? "");
    pet = words.findLast(({ kind }) => kind === "animal") ?? pet;
    const hug = deeds.find(({ act, what }) => act.draws.pose === "hug" && !what)?.act;
    // Whoever sells flowers needn't have any.
    const isHeld = ({ kind, draws }: Word) =>
      kind === "animal" || (kind !== "person" && draws.thing !== undefined);
    const isOne = words.filter(({ kind }) => kind === "person").length < 2;
    if (hug && pet && isOne && !text.includes("它") && !words.some(isHeld)) {
      const end = hug.at + hug.text.length;
      return `${text.slice(0, end)}${pet.text}${text.slice(end)}`;
    }
    // What is put into a dish is not what is sold then: "摊煎饼，加一个鸡蛋".
    const isAdded = (word: Word) =>
      deeds.some(({ act, what }) => what === word && /^[加放撒倒淋]/.test(act.text));
    const own = words.findLast((word) => isGoods(word) && !isAdded(word));
    // Whoever grills "羊肉串" has some.
    const made = deeds.map(({ act }) => ({ ...act, text: act.text.slice(1) }));
    const dish = made.find((word) => meaningOf(word.text)?.kind === "food");
    last = own ?? (dish && { ...dish, kind: "food" }) ?? last;
    if (own || dish || !last) return text;
    // "重新做了一个" and "大家都来买" are about it.
    const name = last.text;
    if (deeds.some(({ who, what }) => who?.kind === "person" && !what))
      if (counted.test(text) || bought.test(text))
        return text.replace(counted, `$&${name}`).replace(bought, `$&${name}`);
    // "端给女孩" hands over what was made before.
    const given = deeds.find(
      ({ act, what }) => act.draws.pose === "give" && /[给到]$/.test(act.text) && !what,
    )?.act;
    if (given && /[给到][^，。！？一两几]*[，。！？]?$/.test(text))
      return `${text.slice(0, given.at)}把${last.text}${text.slice(given.at)}`;
    // Who catches has what was thrown.
    const caught = deeds.find(({ act, what }) => /^接[住过到]/.test(act.text) && !what)?.act;
    if (caught && !text.includes("它")) {
      const end = caught.at + caught.text.length;
      return text.slice(0, end) + last.text + text.slice(end).replace(/^了/, "");
    }
    const isPet = people.latest().some(({ age }) => age === "animal");
    const eaten = deeds.find(
      ({ act: { draws, text }, what }) =>
        draws.pose === "bite" && !/^[闻嗅]/.test(text) && !draws.thing && !what,
    )?.act;
    const end = eaten && last.kind === "food" ? eaten.at + eaten.text.length : 0;
    const whole = end > 0 ? text.slice(0, end) + last.text + text.slice(end) : text;
    return isPet ? whole : whole.replace("它", last.text);
  };
}

/** Tells of whom they are with: "小狗趴在旁边", "老师坐在一旁". */
const joining = /在?(?:[旁身脚]边|一旁|身旁)(?!的)/;
const meanwhile = /[旁身]边|[一身]旁|[后前对]面|中间/;
/** So things go on, or end. */
const onward = /^(?:然后|接着|随后|最后(?![一的])|于是|再(?!见)|又|并)+/;
/** Someone may hold themselves so and do something else meanwhile. */
const faint = /^(?:glance|aside|away|upward|lowered|think|rest|show)$/;
const resting = /^(?:doze|sleep|lie|lounge)$/;
/** Whoever sits does so, too, while they do something else. */
const seated = /^(?:sit|meditate|climb)$/;
/** From then on it rains, or snows. */
export const turning = /[下刮飘]起|开始[下刮飘]|突然[下刮飘]/;

/** "坐着" goes on while something else is done; "挂灯笼" is a step, too, whatever hands do there. */
function isStep({ who, act, what }: Telling["deeds"][number], clause: string): boolean {
  const { at, text, draws } = act;
  const { pose, play, dance, sleeps } = draws;
  if (sleeps || isFalling(act)) return true;
  if (/着|在$/.test(text + (clause[at + text.length] ?? ""))) return false;
  const isTheirs = who ? who.kind === "person" : at === 0;
  const isHandling = isTheirs && (draws.thing ?? (what?.kind === "thing" && what.draws.thing));
  return Boolean(play ?? dance ?? (pose ? !faint.test(pose) : isHandling));
}

/** "喂宝宝吃饭" and "喂兔子吃草" tell what the child and the rabbit do. */
function isAnothers(
  { act: first, what }: Telling["deeds"][number],
  { act }: Telling["deeds"][number],
  clause: string,
): boolean {
  if (!/^(?:[喂陪带让请教叫帮哄劝送领]|护送)/.test(first.text)) return false;
  const end = first.at + first.text.length;
  return what && isAlive(what)
    ? what.at + what.text.length === act.at
    : /^[他她它]$/.test(clause.slice(end, act.at));
}

/** "跑到主人面前" and "走向新郎" end beside whoever is there, and what comes then begins there. */
function arrivalIn(clause: string, { deeds, words }: Telling): string[] | undefined {
  const way = deeds.findLast(
    ({ act }) => act.draws.play === "stride" && /.[到向往回]$/.test(act.text),
  )?.act;
  const goal = way && words.find((word) => isAlive(word) && word.at > way.at && word.part !== "of");
  if (!way || !goal) return undefined;
  const end = way.at + way.text.length;
  // "跑回家把卷子给妈妈看" tells what is done there.
  if (/[把给]/.test(clause.slice(end, goal.at))) return undefined;
  const next = deeds.find(({ act }) => act.at > goal.at)?.act.at ?? clause.length;
  const whom = clause.slice(end, goal.at + goal.text.length);
  return [clause.slice(0, end - 1), `在${whom}旁边`, clause.slice(next)].filter(Boolean);
}

/** What somebody sees is the next picture, without them: "看见孙子提着礼物回来". */
const seeing = /^(?:[看望瞧遇碰][见到]|发现)了?/;

/** What is done one after the other: "夹起包子", "把包子递给孩子". */
function stepsIn(people: People, told: string): string[] {
  const seen = told.replace(seeing, "");
  const isScene =
    !/^[他她]/.test(seen) && people.read(seen).deeds.some(({ who }) => who && isAlive(who));
  const clause = isScene ? seen : told;
  const telling = people.read(withoutCamera(clause) === clause ? clause : "");
  const arrival = arrivalIn(clause, telling);
  if (arrival) return arrival.flatMap((step) => (step === clause ? step : stepsIn(people, step)));
  const { deeds: all, words } = telling;
  // "摔倒了又爬起来继续骑" are two.
  const deeds = all.filter(
    ({ act }) =>
      !act.draws.isPlain &&
      act.text !== "请" &&
      !/^[到过]?的/.test(clause.slice(act.at + act.text.length)),
  );
  const next = deeds.findIndex(
    (deed, index) =>
      index > 0 &&
      deed.who === deeds[index - 1]?.who &&
      isStep(deed, clause) &&
      isStep(deeds[index - 1]!, clause) &&
      !isAnothers(deeds[index - 1]!, deed, clause) &&
      !seated.test(deeds[index - 1]!.act.draws.pose ?? "") &&
      // "趴在桌上睡着了" is one, too.
      !(deed.act.draws.sleeps && resting.test(deeds[index - 1]!.act.draws.pose ?? "")),
  );
  const [before, deed] = [deeds[next - 1], deeds[next]];
  if (!before || !deed || deed.act.at <= before.act.at) return [clause];
  const isBetween = ({ at }: Word) => at > before.act.at && at < deed.act.at;
  const { text, at } = before.what && isBetween(before.what) ? before.what : before.act;
  // "跳到床上打滚" goes on after the bed.
  const isThere = words.some(
    (word) => (word.part === "where" || word.kind === "place") && isBetween(word),
  );
  const isOver = /[了过好来去]/.test(clause[at + text.length] ?? "");
  // So it does after an ox's back.
  const isOn = /^.{0,2}[上里中下]$/u.test(clause.slice(at + text.length, deed.act.at));
  // "跑回家把卷子递给妈妈" begins anew with what is taken.
  const taking = clause.slice(0, deed.act.at).lastIndexOf("把");
  const end =
    taking > at ? taking : isThere || isOn ? deed.act.at : at + text.length + (isOver ? 1 : 0);
  // "卖鱼的大叔在吆喝" tells of one man, and in "把箱子搬上车" nobody gets into a car.
  const isMoved = /把/.test(clause.slice(0, before.act.at)) && deed.act.at === at + text.length;
  if (clause[end] === "的" || isMoved) return [clause];
  const taken =
    before.what ?? words.find(({ at }) => /把(?:[一两几].)?$/.test(clause.slice(0, at)));
  const had = deed.act.draws.pose === "give" && !deed.what?.draws.thing && taken;
  const rest = (had ? `把${had.text}` : "") + clause.slice(end);
  return [clause.slice(0, end), ...(had ? [rest] : stepsIn(people, rest))];
}

/** Whom or what a clause is about by itself, and whether something new happens in it. */
function stepOf(people: People, clause: string) {
  const told = withoutCamera(clause);
  const { deeds, words } = people.read(told);
  const isTurning = turning.test(told) && words.every((word) => !isAlive(word));
  const isWhere = isTurning || (words.length > 0 && words.every(({ part }) => part === "where"));
  const own = words.find(
    (word) =>
      word.part === "subject" &&
      !word.isDenied &&
      // In "被奶奶发现" and "原来是一只小熊" the story is about somebody else.
      !/[被是](?:[一两几]\p{Script=Han})?$/u.test(told.slice(0, word.at)) &&
      // "大浪" does something, whatever it is.
      (bodies.has(word.kind) || (!word.kind && deeds.some(({ who }) => who === word))) &&
      // In "烤好的面包" the bread is what the clause is about, in "陪孩子看书" and "送给生病的朋友" nobody is.
      deeds.every(
        ({ act }) =>
          word.at < act.at ||
          // "请邻居尝" tells what they do.
          /^[请让叫]$/.test(act.text) ||
          (act.draws.pose !== "give" && told.slice(act.at, word.at).includes("的")),
      ),
  );
  // That a thing falls is a step as well.
  const isFallen = fateIn(people.read(told))?.way === "fallen";
  const isDoing = isFallen || deeds.some((deed) => isStep(deed, told));
  const isAt = (what: Kind) => words.some(({ part, kind }) => part === "where" && kind === what);
  // "跑，在爷爷旁边" ends there.
  const isNear = isAt("person");
  const isElsewhere = isAt("place");
  // An animal is seen with its people.
  const isPet = own?.kind === "animal" && joining.test(clause);
  const isThing = own && !isAlive(own);
  // "叼回一根树枝给主人" ends with its master.
  const isFor = words.some(({ part, kind }) => part === "for" && kind === "person");
  const isByOthers = deeds.some(({ who }) => who && isAlive(who));
  // "给雪人戴上围巾" is seen on whoever has it then.
  const isDressing =
    (/给它/.test(told) ||
      words.some(
        ({ kind, at }) => kind === "animal" && /给[^，。！？]{0,4}$/.test(told.slice(0, at)),
      )) &&
    words.some(({ kind }) => kind === "clothing");
  // "新娘和爸爸" go on together.
  const others = words.filter((word) => word.isAlso && isAlive(word) && word.part === "subject");
  const last = others.at(-1) ?? own;
  return {
    // "和妈妈拥抱" is about whoever was told of before.
    own: /^[和跟与把将]/.test(clause) ? undefined : own,
    names:
      own && last ? manyBefore(told, own) + told.slice(own.at, last.at + last.text.length) : "",
    // "沙发上坐着一个女孩" tells late who does it.
    isDoing: isDoing && !words.some((word) => isAlive(word) || isAloft(word)),
    isWhere,
    isFallen,
    isDressing,
    /** "院子里钓鱼" begins with where that is. */
    isThere: words[0]?.part === "where" && words[0].at === 0,
    isNew:
      isDressing ||
      (isWhere || isThing
        ? isWhere || isDoing || onward.test(clause)
        : own
          ? !isPet &&
            (deeds.length > 0 ||
              /^[来进]了/.test(told) ||
              words.some(({ kind }) => /feeling|food/.test(kind ?? "")))
          : isNear ||
            isFallen ||
            (deeds.length > 0 && (isDoing || isElsewhere || isFor || isByOthers))),
    poses: deeds.map(({ act }) => act.draws.pose),
    isSeen: words.some(
      ({ kind, part, draws, of, at, text }) =>
        part !== "where" &&
        // "露营的夜晚" tells when it is.
        !(kind === "act" && told[at + text.length] === "的") &&
        // Of "烧烤摊" one sees the place.
        !(part === "of" && of?.kind === "place") &&
        (bodies.has(kind) || (kind === "act" && !draws.isPlain)),
    ),
  };
}
/** "两只小猫" are two throughout, and "一群大学生" some. */
const manyBefore = (told: string, { at, kind, text }: Word) =>
  (/^(?:animal|person)$/.test(kind ?? "") &&
    !/[俩们]$/.test(text) &&
    /(?:[两二三四五]\p{Script=Han}|一[群帮])$/u.exec(told.slice(0, at))?.[0]) ||
  "";
/** Balloons and lanterns over a land go their way by themselves. */
const isAloft = ({ kind, part, draws }: Word) =>
  kind === "hour" && part === "subject" && draws.land !== undefined;
const bodies = new Set<Kind | undefined>(["person", "animal", "thing", "food"]);

/** More people have no room on a picture. */
const MOST = 4;
const headsIn = ({ words }: Telling) =>
  words.reduce((sum, { kind, text, count, draws, isDenied }, index) => {
    const isFirst = words.findIndex((word) => word.text === text) === index;
    const isThere = kind === "person" && !isDenied && isFirst;
    return isThere ? sum + Math.max(count, draws.people?.length ?? 1) : sum;
  }, 0);

/** Whether all of it can be seen at once: a counter hides who does something else beside it. */
function isOnePicture(people: People, ...parts: string[]): boolean {
  const telling = people.read(parts.join(""));
  // All who are there would dance.
  if (undrawable(telling) || telling.deeds.some(({ act }) => act.draws.dance)) return false;
  if (headsIn(telling) > MOST) return false;
  const { subject } = readBrief(telling, 0);
  // A boat would hide the ducks that follow it, and only two embrace.
  const { pose: own = "", laid = [] } = subject.kind === "person" ? subject : {};
  if (/^(?:row|drive)$/.test(own) && laid.some((name) => name.startsWith("beast"))) return false;
  if (/^(?:embrace|kiss)$/.test(own) && peopleOn(subject).length > 2) return false;
  // Nobody claps with another's cake in their hands.
  const holders = parts.flatMap((part) => {
    const { subject: one } = readBrief(people.read(part), 0);
    const isSame = "holds" in one && "holds" in subject && one.holds && one.holds === subject.holds;
    return isSame ? (peopleOn(one)[0]?.age ?? []) : [];
  });
  if (holders[0] && !holders.some((age) => age === peopleOn(subject)[0]?.age)) return false;
  const poses = telling.deeds.map(({ act }) => act.draws.pose ?? "rest");
  const isAlike = new Set(poses.filter((pose) => !faint.test(pose))).size < 2;
  const isBehind = "pose" in subject && /^(?:craft|cook|wash|write|type|chalk)$/.test(subject.pose);
  return "acts" in subject && subject.acts ? !isBehind : isAlike;
}

/** Whether others do something of their own beside those who are busy, or are too many to be seen with them. */
function isAside(people: People, told: string, clause: string): boolean {
  const [before, { words, deeds }] = [people.read(told), people.read(clause)];
  const isBusy = before.deeds.some(({ act }) => act.draws.pose && !faint.test(act.draws.pose));
  const isDoing = deeds.some(
    ({ who, act, what }) =>
      who?.kind === "person" &&
      what?.kind !== "person" &&
      (act.draws.dance ?? (act.draws.pose && !faint.test(act.draws.pose))),
  );
  const isMany =
    words.some(({ kind }) => kind === "person") && headsIn(people.read(told + clause)) > MOST;
  return isMany || (isBusy && isDoing);
}

/** A sentence tells of as many moments as things are done one after the other in it, each with who does it. */
function momentsIn(people: People, text: string, before = ""): string[] {
  const moments: string[] = [];
  let hero = before,
    isDone = false,
    last: readonly unknown[] = [];
  // "宝宝最后扑到妈妈怀里" is one.
  const clauses = text.split(
    /(?<=[，；。！？])|(?<=[^，；。！？]{4})(?=然后|接着|随后|最后(?![一的]))/,
  );
  const steps = clauses.flatMap((one) => stepsIn(people, one));
  const first = people
    .read(text)
    .words.find(({ draws, part, isDenied }) => draws.people && part === "subject" && !isDenied);
  for (const clause of steps) {
    const step = stepOf(people, clause);
    const { own, names, isSeen, isWhere, isThere, isDoing, isDressing, poses } = step;
    // "踢足球，越踢越远" goes on with it.
    const isAgain = !own && poses.length > 0 && poses.every((pose) => pose && last.includes(pose));
    const isNew = step.isNew && !isAgain;
    // What fell is made once more.
    if (poses.length > 0 || step.isFallen) last = poses;
    const isAll = isDressing || /^(?:[他她它]|[两二]个?人)/.test(clause);
    const usual = isDoing ? hero || (first?.text ?? "女生") : hero;
    const isGoingOn = isDoing || (moments.length > 0 && !isWhere);
    // What whoever tells the story does is done by nobody else: "修好了，我穿上走两步".
    const isNarrators = !own && /^我(?!们)/.test(clause);
    const doer = isAll || !isGoingOn || !usual || isNarrators ? "" : usual + (isThere ? "在" : "");
    const told = moments.at(-1) ?? "";
    const isOther = own && hero && !hero.endsWith(own.text);
    // Whoever helps does the same: "孙女在旁边帮忙".
    const helped = isOther ? told.replace(hero, `${hero}和${own.text}`) : "";
    const isHelped = isOther && /帮忙|一起/.test(clause) && !undrawable(people.read(helped));
    if (isHelped && /帮忙/.test(clause) && !poses.some(Boolean)) {
      moments.push(helped);
      continue;
    }
    // Whoever puts a hat on a cat is not to wear it.
    const named =
      own && isDressing
        ? clause.replace(new RegExp(`(?:一[个位名])?${own.text}`), "")
        : clause.replace(joining, (same) => (hero ? `在${hero}旁边` : same));
    const whole = own ? named : doer + clause.replace(onward, "");
    // "爸爸在后面扶着她" is seen together with her ride.
    const isMeanwhile =
      own && isDone && meanwhile.test(clause) && isOnePicture(people, told, people.named(whole));
    // Whoever dances beside a pianist is seen alone: she would stand there without her piano.
    const isApart =
      told !== "" && !isMeanwhile && joining.test(clause) && isAside(people, told, clause);
    if (isApart) moments.push(clause.replace(joining, ""));
    else if ((isNew && isDone && !isMeanwhile) || !told) moments.push(whole);
    else moments[moments.length - 1] += isDone && !isMeanwhile ? clause : whole;
    // "孙子跑过来" ends beside whoever he comes to, "小狗扑上去" beside its master.
    const isLast = clause === steps.at(-1) || /[，；。！？]$/.test(clause);
    if (
      isOther &&
      isLast &&
      /(?:[跑走冲扑迎][上过][来去](?:帮忙|一起.{1,5})?|来帮忙)[，；。！？]?$/.test(clause)
    ) {
      const joined = `${own.text}在${hero}旁边`;
      const isTogether = isOnePicture(people, told, joined);
      moments.push(isHelped ? helped : isTogether ? told + joined : joined);
    }
    if (own && (isAlive(own) || !hero) && !seeing.test(clause)) hero = names;
    // "车厢里，" tells of what comes then; goods are seen by themselves before somebody uses them.
    isDone = isWhere ? false : isDone || isSeen;
  }
  return moments;
}

/** What is told of a shot that is to be seen while someone speaks there. */
const lasting = new Set<Kind | undefined>(["place", "hour", "weather", "season"]);
const worn = new Set<Kind | undefined>([...lasting, "clothing", "hair", "colour", "feeling"]);

const isHeld = ({ draws: { thing, animal, isBaby } }: Word) => Boolean(thing ?? animal ?? isBaby);

/** The clause that names someone last tells who speaks: "小兵跑进来，喊道". They do so where the shot plays. */
function saying(people: People, line: Line, shot: Beat): Beat {
  if (isNarrator(line.told) && shot.text) return { ...shot, line };
  const clauses = line.told.split("，").map((clause) => people.rolesIn(people.read(clause)));
  const [known] = clauses.findLast((roles) => roles.length > 0) ?? shot.roles;
  // Whoever has a calling that no dictionary knows is someone, too.
  const speaker =
    known ??
    (line.told
      ? people.rolesIn(people.read(/男|[哥叔伯爷]/.test(line.told) ? "男生" : "女生"))[0]
      : undefined);
  const isSeen = speaker && isSpoken({ ...shot, line });
  const told = people.read(line.told);
  const held = told.deeds.flatMap(({ who, act, what }) =>
    what && isHeld(what) && (!who || who.text === speaker?.word.text) ? [act, what] : [],
  );
  const words = [
    ...(isSeen ? people.read(speaker.name).words : []),
    ...told.words.filter((word) => worn.has(word.kind) || held.includes(word)),
    // Whoever is in a car speaks there.
    ...shot.telling.words.filter(
      ({ kind, part, draws }) => lasting.has(kind) || (part === "where" && draws.thing),
    ),
  ].filter(({ isDenied }) => !isDenied);
  const text = words.map((word) => word.text).join(" ");
  return { text, telling: { text, words, deeds: [] }, roles: isSeen ? [speaker] : [], line };
}
