import { holdOf } from "../things/holding";
import { isBig, type ThingName } from "../things/things";
import { cut } from "../words/cut";
import type { Kind } from "../words/meanings";
import type { Telling, Word } from "../words/readWish";
import { isAlive } from "../words/roles";
import { writtenIn } from "../words/written";
import { type Brief, readBrief } from "./brief";
import { isDrawn, isSeen } from "./canDraw/isDone";
import { isHidden } from "./canDraw/isHidden";
import { isOtherwise } from "./canDraw/isOtherwise";
import { isShown } from "./canDraw/isShown";
import { nameOf } from "./canDraw/nameOf";
import { planOf } from "./canDraw/plan";
import { pageIn } from "./writing";

/** What nobody can draw, and what it is: a place, a feat, or who or what a wish is about. */
export interface Missing {
  name: string;
  /** Where it stands in the wish. */
  at: number;
  kind?: Kind;
  /** The wish is about something else, and goes on without it. */
  isSide?: boolean;
}

/** What one would look for in a picture. The rest is told of it, or can't be seen anyway. */
const isVisible = (kind = "thing") =>
  /^(?:person|animal|plant|food|thing|place|clothing|act|feat)$/.test(kind);

/**
 * What the picture of a wish would lack: what someone does, who or what is there, or where that is. In a film that
 * tells a whole `scene`, small things may be missing.
 */
export function undrawable(telling: Telling, scene?: Brief): Missing | undefined {
  const { text, head, words } = telling;
  if (pageIn(text)) return undefined;
  for (const find of scene ? [] : [mannerOf, oneAmong, writingOn, numberOn, partAlone]) {
    const own = find(telling);
    if (own) return own;
  }
  const missing = missingIn(telling, scene);
  // What can't be done says more than where it would be done.
  const first =
    missing.find(({ kind }) => kind === "feat") ??
    missing.find(({ part }) => part !== "where") ??
    missing[0];
  if (first) {
    const own = asMissing(first, telling);
    return scene ? own : { ...own, name: namesOf(first, missing, telling) };
  }
  const [opening = ""] = /^[^，。；！？“「《"\n]{1,12}/.exec(text) ?? [];
  // "龙凤呈祥，剪纸" is about more than paper.
  if (head && !isDrawn(head) && !words.some((word) => word.kind !== "style" && isSeen(word))) {
    const own = asMissing(head, telling);
    // "岁寒三友图" asks for more than a picture.
    return head.kind === "idea" && opening.includes(own.name) ? { ...own, name: opening } : own;
  }
  const isLost = words.length === 0 || (!scene && isUnread(opening, words));
  return opening && isLost ? { name: opening, at: 0 } : undefined;
}

/** Whether no word of an opening is known, and the rest tells only where that is: "花好月圆，挂在客厅里". */
const isUnread = (opening: string, words: readonly Word[]) =>
  words.every((word) => word.part === "where" || !isSeen(word)) &&
  !/\s/.test(opening) &&
  cut(opening).every(({ meaning }) => !meaning);

/** All that is missing, by name: nobody wants to hear of one after the other. */
function namesOf(carrying: Word, missing: readonly Word[], telling: Telling): string {
  // What a unicorn does is missing with it.
  const others = missing.filter(
    ({ by, what, part }) =>
      (part !== "where" || carrying.part === "where") &&
      ![by, what].some((one) => one && missing.includes(one)),
  );
  const names = [...new Set([carrying, ...others].map((word) => nameOf(word, telling)))];
  return names
    .filter((name) => names.every((other) => other === name || !other.includes(name)))
    .slice(0, 3)
    .join("、");
}

const fromAbove =
  /[俯鸟][视瞰拍]|从(?:[高天空楼]|上[面方空]|头?顶|飞机|无人机)[^，。；！？\n]{0,6}[看拍望](?:过去|下去)?/;

/** How nobody here can draw: as a plan, with arrows, or from above, unless somebody is there who looks down. */
function mannerOf(telling: Telling): Missing | undefined {
  const { text, words } = telling;
  const plan = toldIn(telling).find((word) => word.kind === "style" && !isDrawn(word));
  if (plan) return { name: plan.text, at: plan.at, kind: "idea", isSide: true };
  const above = fromAbove.exec(text);
  const isTheirs = words.some((word) => above && word.at < above.index && isAlive(word));
  const [name] = (isTheirs ? undefined : above) ?? /航拍|箭头/.exec(text) ?? [];
  const kind = name === "箭头" ? "thing" : "view";
  return name ? { name, at: text.indexOf(name), kind, isSide: true } : undefined;
}

/** All of a group do the same: "四个学生在看书，其中一个睡着了". */
function oneAmong({ text }: Telling): Missing | undefined {
  const [name] = /其中[一有][^，。；！？\n]+/.exec(text) ?? [];
  return name ? { name, at: text.indexOf(name), kind: "feat", isSide: true } : undefined;
}

/** What is to be read on something that the picture shows: "杯子上写着“早安”". */
function writingOn({ text }: Telling): Missing | undefined {
  const written = writtenIn(text).find(({ on }) => on);
  return written && { name: `${written.on}的“${written.text}”`, at: written.at, isSide: true };
}

/** Nothing is printed on what people wear, and so no number of a player: "球衣10号", "穿10号球衣". */
function numberOn({ text }: Telling): Missing | undefined {
  const shirt = "(?:[球队战]衣|[球队]服|背心|号码布)";
  const number = "(?<![月\\d])(?:\\d{1,3}|[一二三四五六七八九十]{1,3})号";
  const found =
    new RegExp(`(?<=${shirt}[^，。；！？\\n]{0,4}?)${number}`).exec(text) ??
    new RegExp(`${number}(?=[^，。；！？\\n]{0,3}${shirt})`).exec(text);
  return found ? { name: found[0], at: found.index, isSide: true } : undefined;
}

/** A hand or an eye by itself, with nobody whom it belongs to: "一只手拿着玫瑰". */
function partAlone({ text, words }: Telling): Missing | undefined {
  const isAct = words.some(({ kind = "" }) => /^(?:act|feat)$/.test(kind));
  const isAnyone = words.some(({ kind = "" }) => /^(?:person|animal|hair|clothing)$/.test(kind));
  const body = words.find(({ kind, part, at, text: own }) => {
    const before = text.slice(0, at);
    // "涂着指甲油的手拿着花"
    if (kind === "act") return !isAnyone && own.startsWith("手") && /[的只双]$/.test(before);
    if (kind !== "body" || part !== "subject" || /[里上中]$/.test(own)) return false;
    // "妈妈的手" isn't about all of her.
    const isEnd = /^(?:$|[，。；！？\n])/.test(text.slice(at + own.length));
    return !isAnyone || (!isAct && isEnd && /[手脚腿指]/.test(own) && before.endsWith("的"));
  });
  if (!body) return undefined;
  const name = body.kind === "act" ? "手" : body.text;
  return { name: `只有${name}的画面`, at: body.at, kind: "idea" };
}

export const asMissing = (word: Word, telling: Telling): Missing => ({
  name: nameOf(word, telling),
  at: word.at,
  kind: word.part === "where" && word.kind !== "animal" ? "place" : word.kind,
  isSide: word !== telling.head,
});

/** Of "人们" nobody is drawn, so nobody would cheer or dance there. */
const isBusyCrowd = (word: Word, { words }: Telling) =>
  word.draws.isView === true &&
  words.some(({ by, draws }) => by === word && (draws.pose || draws.thing));

/** Ears of a cat, or wings, on somebody's head or back. */
const isPutOn = ({ kind, at }: Word, { text }: Telling) =>
  kind === "body" && /[戴长][着上了出]?(?!在)[^，。；！？\n]{0,4}$/.test(text.slice(0, at));

const toldIn = ({ words }: Telling) =>
  words.filter(({ part, isDenied }) => part !== "like" && !isDenied);

/** All words of a wish that its picture wouldn't show. */
export function missingIn(telling: Telling, scene?: Brief): Word[] {
  const plan = planOf(scene ?? readBrief(telling, 0));
  const told = toldIn(telling);
  const lacks = (word: Word) =>
    scene
      ? !isShown(word, plan, telling) && !isDetail(word, telling, told)
      : !isSaying(word) &&
        (!isShown(word, plan, telling) ||
          isOtherwise(word, plan, telling) ||
          isBusyCrowd(word, telling));
  return told.filter((word) =>
    isVisible(word.kind)
      ? lacks(word)
      : !scene && (isHidden(word, plan, telling) || isPutOn(word, telling)),
  );
}

/**
 * What is only mentioned beside much else that can be seen, or lies in a dish. Four signs such as "炊烟袅袅" say how
 * it is there.
 */
function isDetail(word: Word, telling: Telling, told: readonly Word[]): boolean {
  const { head, text } = telling;
  const first = head?.kind ? head : told.find(isSeen);
  if (word.kind === "feat" || !isApart(telling, first, word)) return false;
  const isMuch = text.length > LONG || told.filter(isTelling).length >= MUCH;
  return isSaying(word) || isMuch || head?.kind === "food";
}
const isSaying = ({ kind, text }: Word) => !kind && text.length === 4;

/** Whether one stands in another clause than the other. */
function isApart({ text }: Telling, one: Word | undefined, other: Word): boolean {
  const [from, to] = [one?.at ?? 0, other.at].sort((first, second) => first - second);
  return /[，。；！？\n]/.test(text.slice(from, to));
}
/** So much is told where nobody looks for every detail. */
const MUCH = 4,
  LONG = 44;
const isTelling = (word: Word) => isSeen(word) && !word.draws.isPlain;

/** What stands behind someone, or hangs on their back, is seen though they do nothing. */
const isBehind = (name: ThingName) => isBig(name) || holdOf(name).grip === "back";

const besidePose = /^(?:person|animal|food|thing|place|clothing|feat)$/;

/**
 * What a picture would lack of a wish that shows one person who only stands there: whoever and whatever is with them.
 * Where `isWhole`, things can stand behind them.
 */
export function undrawableAlone(telling: Telling, isWhole: boolean): Missing | undefined {
  const { subject } = readBrief(telling, 0);
  if (subject.kind !== "person") return undrawable(telling);
  // How someone looks and holds themselves is told in more words than anybody knows.
  const missing = missingIn(telling).find(
    ({ kind, part, draws }) =>
      besidePose.test(kind ?? (part === "where" ? "place" : "")) && !draws.isView,
  );
  if (missing) return asMissing(missing, telling);
  const { beside = [], baby, pet, holds, also, near, laid = [] } = subject;
  const lost = [holds, also, near, ...laid].filter((name) => name && !(isWhole && isBehind(name)));
  const told = toldIn(telling);
  const isGrowing = (word: Word) =>
    told.some(({ text, what }) => what === word && /^[开长盛]/.test(text));
  const isLost = (word: Word) =>
    // Nobody rides who stands before a horse.
    word.kind === "feat" ||
    (word.draws.animal && pet) ||
    // Whoever names a trade doesn't ask for its tools.
    (word.kind !== "person" &&
      word.draws.thing &&
      lost.includes(word.draws.thing) &&
      !isGrowing(word));
  const others = beside.length > 0 || baby;
  const people = told.filter(({ kind, draws }) => kind === "person" && !draws.isView);
  const isSeveral = ({ count, draws }: Word) => count > 1 || draws.people?.[1] !== undefined;
  const word = told.find(isLost) ?? (others ? (people.find(isSeveral) ?? people[1]) : undefined);
  return word && asMissing(word, telling);
}
