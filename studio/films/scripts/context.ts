import type { Pose } from "../../figures/body";
import { poses } from "../../figures/poses";
import { isBig, isVehicle } from "../../things/things";
import type { People } from "../../words/people";
import type { Telling, Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { meaningOf } from "../../words/vocabulary";
import type { Beat } from "./beats";
import { faint, isSomeone, type Phrase, phrasesOf, playedAs, signsOf, stepsIn } from "./clauses";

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

/** What only bodies do. */
export const bodily =
  /^(?:run|walk|chat|embrace|kiss|sing|lowered|leap|clap|wave|speak|write|kick)$/;

/** What the words of a moment look like beside each other. */
export function suited(telling: Telling) {
  suitDeeds(telling);
  served(telling);
  asOne(telling);
}

function suitDeeds(telling: Telling) {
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
  // "加班的女孩买了一个饭团" has left her desk.
  for (const { act, who } of deeds) {
    const { pose } = act.draws;
    const isPast = deeds.some((next) => next.who === who && who && next.act.at > who.at);
    if (who && act.at < who.at && isPast && pose && (poses[pose](0) as Pose).at)
      act.draws = { isPlain: true };
  }
  const isBusy = deeds.some(({ act }) => !act.draws.isPlain);
  for (const { who, act, what } of deeds) {
    const plain = playedAs(act.text);
    const isSeen = isVehicle(what?.draws.thing) || (isBusy && act.draws.isPlain);
    if (plain && isAlive(who) && !isSeen) act.draws = plain.draws;
    // Who is waited for isn't there yet.
    if (what && act.text.startsWith("等")) what.isDenied = true;
    const { pose } = act.draws;
    // Only small ones are carried: "抱着小孙子".
    const isSmall = what?.draws.isBaby || /^小[^伙]/.test(what?.text ?? "");
    if (pose === "hug" && what?.kind === "person" && !isSmall)
      act.draws = { ...act.draws, pose: "embrace" };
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

/** Only animals have these. */
const ofPets = /^(?:毛|绒毛|毛发|爪子|尾巴|耳朵)$/;

/** "抱起来", "尝一口" and "端给女孩" are done with what was told of before, and "弹起来" is the same deed. */
export function createMemory(people: People) {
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
    if (!act || !what) return text;
    if (pose === "give") return `${text.slice(0, act.at)}把${what}${text.slice(act.at)}`;
    const number = phrases[at + 1]?.sign === "数" ? phrases[at + 1] : undefined;
    const end = number ? number.at + number.text.length : act.at + act.text.length;
    return text.slice(0, end) + what + text.slice(end);
  };
}

/** Whether a deed is done with something that isn't told: "抱起来", "尝一口", "端给女孩", "做了一个". */
function isOpen({ word }: Phrase, at: number, phrases: Phrase[]): boolean {
  const { pose = playedAs(word?.text ?? "")?.draws.pose ?? "", thing } = word?.draws ?? {};
  const [before, after] = [signsOf(phrases.slice(0, at)), signsOf(phrases.slice(at + 1))];
  if (/给[人兽]$/.test(before) && word?.kind === "act" && !thing) return /^[近了句]*$/.test(after);
  if (!pose || thing || before.includes("把")) return false;
  if (pose === "give") return /^人?[数了句]*$/.test(after);
  if (pose === "carry") return /^[数了感]*(?:句|$)/.test(after);
  return /^(?:bite|hug|show)$/.test(pose) ? /^[数了句感饰]*$/.test(after) : /^数句?$/.test(after);
}
