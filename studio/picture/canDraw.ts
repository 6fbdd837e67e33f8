import { holdOf } from "../things/holding";
import { isBig, type ThingName } from "../things/things";
import { cut } from "../words/cut";
import type { Kind } from "../words/meanings";
import type { Telling, Word } from "../words/readWish";
import { isAlive } from "../words/roles";
import { writtenIn } from "../words/written";
import { type Brief, readBrief } from "./brief";
import { idleOn } from "./canDraw/idle";
import { isDrawn, isSeen } from "./canDraw/isDone";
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

/** What the picture of a wish would lack: who or what is there, what they do, or where. A film has a `scene`. */
export function undrawable(telling: Telling, scene?: Brief): Missing | undefined {
  if (pageIn(telling.text)) return undefined;
  for (const find of scene ? [] : [mannerOf, oneAmong, writingOn, numberOn, partAlone]) {
    const own = find(telling);
    if (own) return own;
  }
  const all = missingIn(telling, scene);
  // What a unicorn does is missing with it.
  const missing = all.filter(({ by, what }) => ![by, what].some((one) => one && all.includes(one)));
  // What can't be done says more than where it would be done.
  const first = missing.find(({ part }) => part !== "where") ?? missing[0];
  return first
    ? { ...asMissing(first, telling), name: namesOf([first, ...missing], telling) }
    : unreadIn(telling);
}

/** All that is missing, by name: nobody wants to hear of one after the other. */
function namesOf(missing: readonly Word[], telling: Telling): string {
  const names = [...new Set(missing.map((word) => nameOf(word, telling)))];
  return names
    .filter((name) => names.every((other) => other === name || !other.includes(name)))
    .slice(0, 3)
    .join("、");
}

/** What a wish opens with, if nothing of it is seen: "花好月圆，挂在客厅里". */
function unreadIn({ text, head, words }: Telling): Missing | undefined {
  const [name] = /^[^，。；！？“「《"\n]{1,12}/.exec(text) ?? [];
  // "龙凤呈祥，剪纸" is about more than paper.
  const seen = words.filter(({ kind }) => kind !== "style").filter(isSeen);
  const isKnown = (!head || isDrawn(head)) && cut(name ?? "").some(({ meaning }) => meaning);
  const isRead = isKnown || seen.some(({ part }) => part !== "where");
  return name && !isRead ? { name, at: 0, kind: "idea" } : undefined;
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
function oneAmong({ text, words }: Telling): Missing | undefined {
  const [name] = /(?:其中[一有]|另一[个位名])[^，。；！？\n]+/.exec(text) ?? [];
  const at = name ? text.indexOf(name) : 0;
  // "另一个女孩" is there by herself.
  const isNamed = words.some((word) => isAlive(word) && word.at === at + 3);
  return name && !isNamed ? { name, at, kind: "feat", isSide: true } : undefined;
}

/** What is to be read on something that the picture shows: "杯子上写着“早安”". */
function writingOn({ text }: Telling): Missing | undefined {
  const written = writtenIn(text).find(({ on }) => on);
  return written && { name: `${written.on}的“${written.text}”`, at: written.at, isSide: true };
}

/** Nothing is printed on what people wear, and so no number of a player: "球衣10号", "穿10号球衣". */
function numberOn({ text }: Telling): Missing | undefined {
  const shirt = /[^，。；！？\n]*(?:[球队战]衣|[球队]服|背心|号码布)[^，。；！？\n]*/.exec(text);
  const [name] = /(?<!月)(?:\d{1,3}|[一二三四五六七八九十]{1,3})号/.exec(shirt?.[0] ?? "") ?? [];
  return name ? { name, at: text.indexOf(name), isSide: true } : undefined;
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

const toldIn = ({ words }: Telling) =>
  words.filter(({ part, isDenied }) => part !== "like" && !isDenied);

/** All words of a wish that its picture wouldn't show. */
export function missingIn(telling: Telling, scene?: Brief): Word[] {
  const brief = scene ?? readBrief(telling, 0);
  const plan = planOf(brief);
  const isIdle = scene ? () => false : idleOn(brief, plan, telling);
  return toldIn(telling).filter((word) => !isShown(word, plan, telling) || isIdle(word));
}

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
