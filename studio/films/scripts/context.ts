import { isBig } from "../../things/things";
import type { Deed, Telling, Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { meaningOf } from "../../words/vocabulary";
import type { Beat } from "./beats";

/** What somebody can have. */
export const isGoods = ({ kind, part, draws }: Word) =>
  draws.thing !== undefined &&
  /food|thing|plant|clothing/.test(kind ?? "") &&
  !/where|of/.test(part);

/** What can pass from hand to hand. */
export const isGift = (word: Word) => isGoods(word) && !isBig(word.draws.thing!);

/** "阿姨是董事长" tells of one, dressed as both, and "一个人" is somebody. */
function asOne(telling: Telling) {
  const { text, words } = telling;
  const people = words.filter(({ kind }) => kind === "person");
  for (const [index, word] of people.entries()) {
    const same = people[index - 1];
    const between = same && text.slice(same.at + same.text.length, word.at);
    // "女孩一个人" is alone.
    if (word.text === "人" && !/^一?个?$/.test(between ?? "，"))
      word.draws = { people: word.count > 1 ? ["woman", "man"] : ["man"] };
    if (!same || !/^[^，。！？；]*是/.test(between ?? "")) continue;
    same.draws = { ...word.draws, ...same.draws };
    word.draws = { ...word.draws, people: undefined };
  }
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

/** What the words of a moment look like beside each other. */
export function suited(telling: Telling) {
  suitDeeds(telling);
  served(telling);
  asOne(telling);
}

/** "小两口散步，海浪冲过来": what comes isn't always who was told of last. */
function isTheirs({ text, words }: Telling, { who, act }: Deed): boolean {
  const from = text.slice(0, act.at).search(/[^，。；！？\n]*$/);
  const own = words.findLast(({ at, part }) => at >= from && at < act.at && part === "subject");
  return !own || own === who || isAlive(own) || !who || who.at >= from;
}

/** "女儿偷吃了客人订的蛋糕": what they have is the cake, and whoever ordered it isn't there. */
function withoutOwner({ text, words }: Telling, deed: Deed) {
  const { act, what: owner } = deed;
  const made = owner && words[words.indexOf(owner) + 1];
  const goods = made?.by;
  if (!made || !isAlive(owner) || !goods || !isGoods(goods) || text[goods.at - 1] !== "的") return;
  owner.part = "of";
  goods.part = "object";
  act.what = goods;
  deed.what = goods;
  made.draws = { isPlain: true };
}

function suitDeeds(telling: Telling) {
  const { text, words } = telling;
  for (const deed of telling.deeds) withoutOwner(telling, deed);
  const [deeds, others] = [true, false].map((isOwn) =>
    telling.deeds.filter((deed) => isTheirs(telling, deed) === isOwn),
  ) as [Deed[], Deed[]];
  telling.deeds = deeds;
  for (const { act } of others) act.draws = { isPlain: true };
  for (const { act, what } of deeds) {
    const { pose } = act.draws;
    // Who is waited for or called isn't there.
    const absent = pose === "call" ? words.find(({ part }) => part === "for") : what;
    if (absent && (pose === "call" || act.text.startsWith("等"))) absent.isDenied = true;
    // Only small ones are carried: "抱着小孙子", "抱住宝宝".
    const isSmall = what?.draws.isBaby || (pose === "hug" && /^小[^伙]/.test(what?.text ?? ""));
    if (/^(?:hug|embrace)$/.test(pose ?? "") && what?.kind === "person")
      act.draws = { ...act.draws, pose: isSmall ? "hug" : "embrace" };
  }
  for (const word of words) {
    // "没带伞站在店门口" denies the umbrella only.
    if (word.kind === "place" && /[站坐躲等]在$/.test(text.slice(0, word.at)))
      word.isDenied = false;
    // Of "爷爷没来" one sees that nobody is there.
    const after = text.slice(word.at + word.text.length);
    word.isDenied ||=
      isAlive(word) && /^[还都却也]?(?:没有?(?:[来回到出]|[，。]|$)|不见)/.test(after);
    // Whoever has something else, or is on their way, needs no tools of their trade.
    const isOut = words.some(isGoods) || deeds.some(({ act }) => act.draws.play === "stride");
    if (word.kind === "person" && isOut) word.draws = { ...word.draws, thing: undefined };
  }
}

/** "一个红色的球" is red from then on, and a black cat stays black. */
export function createDyes() {
  const dyes = new Map<string, Word>();
  return (beat: Beat): Beat => {
    const { words } = beat.telling;
    const isDyed = ({ draws }: Word) => draws.thing !== undefined || draws.animal !== undefined;
    for (const word of words)
      if (word.kind === "colour" && word.of && isDyed(word.of)) dyes.set(word.of.text, word);
    for (const thing of words.filter(isDyed)) {
      const own = dyes.get(thing.text);
      const isTold = words.some(({ kind, of }) => kind === "colour" && of === thing);
      if (own && !isTold) words.push({ ...own, at: thing.at, of: thing });
    }
    return beat;
  };
}
