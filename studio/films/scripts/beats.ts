import { isMale } from "../../figures/person";
import { isBig } from "../../things/things";
import type { Kind } from "../../words/meanings";
import { createPeople, isNarrator, type People, type Role } from "../../words/people";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { namesSubject } from "../../words/seen";
import { meaningOf } from "../../words/vocabulary";
import { withoutCamera } from "./camera";
import {
  faint,
  isSomeone,
  type Phrase,
  phrasesOf,
  plainly,
  playedAs,
  signsOf,
  stepsIn,
} from "./clauses";
import { momentsIn } from "./moments";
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
  const recall = createMemory(people);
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
    const { words } = shot.telling;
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
      !/[动坐]/.test(signsOf(phrasesOf(shot.telling)));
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
    const doer = met.find(({ name }) => text.slice(0, at).includes(name.slice(-2)));
    const other = met.find((role) => role !== doer && isCalled(role, sign));
    return doer && other && isCalled(doer, sign) ? other.name : sign;
  });
}

/** What somebody can have. */
export const isGoods = ({ kind, part, draws }: Word) =>
  draws.thing !== undefined &&
  /food|thing|plant|clothing/.test(kind ?? "") &&
  !/where|of/.test(part);

/** "阿姨是董事长" tells of one, dressed as both, and "一个人" is somebody. */
function asOne(telling: Telling) {
  const { text, words, deeds } = telling;
  const people = words.filter(({ kind }) => kind === "person");
  for (const [index, word] of people.entries()) {
    const same = people[index - 1];
    // A crowd behind all that is blurred needs nobody.
    word.isDenied ||=
      word.draws.isView === true && !deeds.some(({ who, act }) => who === word && act.draws.pose);
    const between = same && text.slice(same.at + same.text.length, word.at);
    // "女孩一个人" is alone.
    if (word.text === "人" && !/^一?个?$/.test(between ?? "，"))
      word.draws = { people: word.count > 1 ? ["woman", "man"] : ["man"] };
    if (!same || !/^[^，。！？；]*是/.test(between ?? "")) continue;
    same.draws = { ...word.draws, ...same.draws };
    word.draws = { ...word.draws, people: undefined };
  }
  if (telling.head?.isDenied) telling.head = undefined;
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

/** What only bodies do. */
export const bodily =
  /^(?:run|walk|chat|embrace|kiss|sing|lowered|leap|clap|wave|speak|write|kick)$/;

/** What the deeds of a moment look like beside each other. */
function suited(telling: Telling) {
  const { text, words, deeds } = telling;
  // Light that sweeps over something has no broom, and shoes that turn don't dance.
  for (const { own, phrases } of stepsIn(telling))
    if (own?.word && !isSomeone(own))
      for (const { word } of phrases)
        if (
          word?.kind === "act" &&
          (/idea|hour|view/.test(own.word.kind ?? "") || !bodily.test(word.draws.pose ?? ""))
        )
          word.draws = { isPlain: true };
  const isBusy = deeds.some(({ act }) => !act.draws.isPlain);
  for (const deed of deeds) {
    // "护士推着轮椅上的老人" tells what she does.
    const { act: done, who: last } = deed;
    const doer = words.find(
      ({ kind, at, text: name }) => kind === "person" && at + name.length === done.at,
    );
    if (doer && last?.kind === "person" && last.at > done.at) {
      Object.assign(done, { by: doer, what: last });
      Object.assign(deed, { who: doer, what: last });
    }
    const { who, act, what } = deed;
    const plain = playedAs(act.text);
    if (plain && isAlive(who) && (!isBusy || !act.draws.isPlain)) act.draws = plain.draws;
    // "趴在柜台上看" is done with open eyes.
    if (act.draws.pose === "doze" && deeds.some((one) => /^[看听]/.test(one.act.text)))
      act.draws = { pose: "think" };
    const { pose } = act.draws;
    // Whoever hugs a bear has one of plush, and only babies are small enough for somebody's arms.
    if (
      /^(?:hug|give)$/.test(pose ?? "") &&
      who?.kind === "person" &&
      what?.draws.animal === "bear"
    )
      Object.assign(what, { kind: "thing", draws: { thing: "toy 🧸" } });
    if (pose === "hug" && what?.kind === "person" && !what.draws.isBaby)
      act.draws = { ...act.draws, pose: "embrace" };
    // Who is waited for isn't there yet.
    if (what && act.text.startsWith("等")) what.isDenied = true;
    // A dog catches with its mouth, and whoever pats one comes down to it.
    if (who?.kind === "animal" && /^[接抓]/.test(act.text) && what?.draws.thing)
      act.draws = { pose: "bite" };
    if (what?.kind === "animal" && /^(?:抚?摸|逗)/.test(act.text)) act.draws = { pose: "squat" };
  }
  for (const word of words) {
    // "小猫小狗" are two, and of "爷爷没来" one sees that nobody is there.
    if (word.kind === "animal" && word.of?.kind === "animal") word.part = "subject";
    const after = text.slice(word.at + word.text.length);
    word.isDenied ||=
      isAlive(word) && /^[还都却也]?(?:没有?(?:[来回到出]|[，。]|$)|不见)/.test(after);
    // Whoever has something else, or is on their way, needs no tools of their trade.
    const isOut = words.some(isGoods) || deeds.some(({ act }) => act.draws.play === "stride");
    if (word.kind === "person" && isOut) word.draws = { ...word.draws, thing: undefined };
  }
}

function seenIn(people: People, told: string): Beat {
  const text = toOthers(people, told);
  const [last, other] = people.latest();
  const isPair = (last?.word.draws.people?.length ?? 1) > 1;
  // "爷爷奶奶跳舞，孙子给他们拍照" is about the two, and so it is with "小朋友".
  const many = last && (isPair ? last.name : !other && `${last.name}们`);
  const named = people.named(many ? text.replace(/(?<!^)[他她]们|大家/, many) : text);
  const plain = plainly(withoutCamera(named));
  const { words, deeds } = people.read(plain);
  const isCrowd =
    (deeds.length > 0 || words.some(({ kind }) => kind === "feeling")) &&
    !words.some(
      (word) => isAlive(word) && word.part !== "object" && !word.draws.isView && word.text !== "人",
    );
  const telling = people.read(isCrowd ? plain.replace(crowd, "朋友们") : plain);
  suited(telling);
  served(telling);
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

/** Only animals have these. */
const ofPets = /^(?:毛|绒毛|毛发|爪子|尾巴|耳朵)$/;

/** "抱起来", "尝一口" and "端给女孩" are done with what was told of before, and "弹起来" is the same deed. */
function createMemory(people: People) {
  let [pet, food, thing, deed] = ["", "", "", ""];
  /** "吹干毛" is done to the dog that was washed. */
  function whole(text: string): string {
    const { words, deeds } = people.read(text);
    const isTheirs =
      words.some((word) => ofPets.test(word.text)) && words.every((word) => word.kind !== "animal");
    const act = isTheirs && pet ? deeds.find(({ who }) => who?.kind === "person")?.act : undefined;
    return act ? `${text.slice(0, act.at)}给${pet}${text.slice(act.at)}` : text;
  }
  return (told: string): string => {
    const [again = ""] = /学会了?|\p{Script=Han}(?:起来|上去)/u.exec(told) ?? [];
    const isSame = deed && (again.startsWith("学") || deed.startsWith(again.charAt(0) || "，"));
    const text = whole(isSame ? told.replace(again, deed) : told);
    const telling = people.read(text);
    const phrases = phrasesOf(telling);
    const at = phrases.findIndex(isOpen);
    const act = phrases[at]?.word;
    const { pose } = act?.draws ?? {};
    const what = pose === "bite" ? food : (pose === "hug" && pet) || thing;
    for (const word of telling.words) {
      if (word.kind === "animal") pet = word.text;
      if (isGoods(word)) thing = word.text;
      if (isGoods(word) && word.kind === "food") food = word.text;
    }
    const { act: last, what: done } =
      telling.deeds.findLast((one) => one.act.draws.pose && !faint.test(one.act.draws.pose)) ?? {};
    if (last) deed = last.text + (done?.text ?? "");
    const isPet = people.latest().some(({ age }) => age === "animal");
    if (!act || !what) return isPet || !thing ? text : text.replace("它", thing);
    if (pose === "give") return `${text.slice(0, act.at)}把${what}${text.slice(act.at)}`;
    const number = phrases[at + 1]?.sign === "数" ? phrases[at + 1] : undefined;
    const end = number ? number.at + number.text.length : act.at + act.text.length;
    return text.slice(0, end) + what + text.slice(end);
  };
}

/** Whether a deed is done with something that isn't told: "抱起来", "尝一口", "端给女孩", "做了一个". */
function isOpen({ word }: Phrase, at: number, phrases: Phrase[]): boolean {
  const { pose = "", thing } = word?.draws ?? {};
  const [before, after] = [signsOf(phrases.slice(0, at)), signsOf(phrases.slice(at + 1))];
  if (/给[人兽]$/.test(before) && word?.kind === "act" && !thing) return /^[近了句]*$/.test(after);
  if (!pose || thing || before.includes("把")) return false;
  if (pose === "give") return /^人?[数了句]*$/.test(after);
  return /^(?:bite|hug|show)$/.test(pose) ? /^[数了句感]*$/.test(after) : /^数句?$/.test(after);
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
    // Whoever is in a car or on a sofa speaks there.
    ...shot.telling.words.filter(
      ({ kind, part, draws }) =>
        lasting.has(kind) || (part === "where" && draws.thing && isBig(draws.thing)),
    ),
  ].filter(({ isDenied }) => !isDenied);
  const text = words.map((word) => word.text).join(" ");
  return { text, telling: { text, words, deeds: [] }, roles: isSeen ? [speaker] : [], line };
}
