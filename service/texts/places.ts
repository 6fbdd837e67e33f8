import { cut } from "../../studio/studio";
import { wordsOf } from "./book";
import { matchesFor } from "./choose";
import type { Draft } from "./draft";
import { toldPart } from "./instructions";
import { inContract } from "./numbers";
import { inOwnVoice, isTitle, lightIn, plainTitle, pointOf } from "./told";
import { aboutOf, clauseIn, clausesOf, isOnlyNamed, peopleIn, tradeOf, type Wish } from "./wish";

/** "{要点：问题＋回应×2-5？}": whether it may stay empty stands at the end. */
export function readPlace(written: string) {
  const [, name = "", of = "", answer = "", fewest = 1, most = fewest] =
    /^([^：＋×？]+)(?:：([^＋×？]+))?(?:＋([^×？]+))?(?:×(\d+)(?:-(\d+))?)?？?$/.exec(written) ??
    [];
  const isSpare = written.endsWith("？");
  return { name, of, answer, fewest: Number(fewest), most: Number(most), isSpare };
}

export type Place = ReturnType<typeof readPlace>;

/** Where the user's own sentences or clauses stand. */
export const isQuote = ({ name }: Place) => ["原话", "我说", "要点"].includes(name);

/** In signs. */
const longestTitle = 20;

/** What the text is about. */
function titleOf({ book, wish }: Draft): string {
  const [first = wish.text, next] = aboutOf(wish.text, lightIn(book));
  const trade = tradeOf(first);
  const title = trade ? (next ?? trade) : first;
  return plainTitle(toldPart(title) || title);
}

/** The same with its hook, which often lies in what follows: "开店半年，亏了六万". */
function wholeTitle({ wish }: Draft): string {
  const [first = "", ...rest] = clausesOf(wish.text);
  return rest.reduce(
    (title, clause) =>
      toldPart(clause) && title.length + clause.length <= longestTitle
        ? `${title}，${clause}`
        : title,
    first,
  );
}

/** Who plays in a text beside whoever tells it. */
const heroIn = (wish: Wish) => peopleIn(wish).find(({ text }) => text !== "我")?.text;

/** "护士夜班日报" only says what the text is, and so does "幼儿园转正申请书" above its "转正申请书". */
const isForm = ({ book, form }: Draft, clause: string) =>
  clause.endsWith(form.replace(/\n.*/s, "")) ||
  (isOnlyNamed(clause) && wordsOf(book, "文体").some((name) => clause.endsWith(name)));

/** "九月工作汇报", where the user calls the text so; "给店长汇报" only says to whom. */
function nameOf({ book, wish }: Draft): string | undefined {
  const isName = (said: string) => wordsOf(book, "文体").some((name) => said.endsWith(name));
  const named = wish.around.split(/[\s，]+/).filter(isName);
  return named.find(
    (said) =>
      said[2] &&
      cut(said)
        .slice(0, -1)
        .every(({ tag }) => !/^[pvr]/.test(tag)),
  );
}

/** The user's sentences, without the title of a work above them; where they may be left out, without any title. */
const sentencesFor = (draft: Draft, isSpare: boolean) =>
  draft.told.flatMap((sentence) => {
    if (isSpare && isTitle(draft, sentence.replace(/。$/, ""))) return [];
    const [first = ""] = clausesOf(sentence);
    const isWork = isTitle(draft, first) && plainTitle(first) !== first;
    return isWork || isForm(draft, first) ? sentence.slice(first.length + 1) || [] : sentence;
  });

/** What the part 归类 of its book calls a clause. */
const kindOf = ({ book, wish, dice }: Draft, clause: string) =>
  matchesFor(book, "归类", clauseIn(wish, clause), dice)[0]?.entry.text ?? "其他";

/** The clauses of the wish, of one kind if the place asks for it. "所以" goes on with the one before. */
function pointsIn(draft: Draft, kind: string): string[] {
  const { book, told } = draft;
  const links = wordsOf(book, "接着说");
  const heads = wordsOf(book, "题头");
  const points: string[] = [];
  for (const clause of told.flatMap(clausesOf)) {
    const isLinked = points.length > 0 && links.some((word) => clause.startsWith(word));
    points.push(isLinked ? `${points.pop()}，${clause}` : clause);
  }
  const isHead = (point: string, at: number) =>
    (at === 0 && isOnlyNamed(point)) ||
    (at < 2 && !/[\d了没]/.test(point) && heads.some((end) => point.endsWith(end)));
  const kindAt = (point: string, at: number) => (isHead(point, at) ? "题头" : kindOf(draft, point));
  return points
    .filter((point, at) => !isTitle(draft, point) && (!kind || kindAt(point, at) === kind))
    .map((point) => pointOf(draft, point));
}

/** "三十", of "当了三十年老师". */
const amount = /[\d一二两三四五六七八九十百半]+(?=个?(?:周?年|岁|月|天))/;

const isPlace = (name: string) => cut(name).at(-1)?.meaning?.kind === "place";

/** What the writer of a book can ask for beside its parts. */
export const known: Record<string, ((draft: Draft, place: Place) => string[]) | undefined> = {
  原话: (draft, { isSpare }) => sentencesFor(draft, isSpare),
  我说: (draft, { isSpare }) => sentencesFor(draft, isSpare).map((said) => inOwnVoice(draft, said)),
  要点: (draft, { of }) => pointsIn(draft, of),
  又: ({ last }, { of }) => last.get(of) ?? [],
  题目: (draft, { of }) => {
    const title = of === "全" ? wholeTitle(draft) : titleOf(draft);
    draft.titles.push(title);
    return [title];
  },
  题名: (draft, { of }) => [nameOf(draft) ?? of],
  词: ({ book, wish, dice, named }, { of }) => {
    const [best] = of ? matchesFor(book, of, wish, dice) : [];
    return (best?.words ?? named).filter(Boolean).slice(0, 1);
  },
  金额: ({ named }) => named.flatMap(inContract).slice(0, 1),
  数: ({ wish }) => amount.exec(wish.text)?.slice(0, 1) ?? [],
  // Nobody is greeted as "学校".
  对方: ({ wish }, { of }) => [isPlace(wish.addressee) ? of : wish.addressee || of],
  名: ({ wish }, { of }) => [heroIn(wish) ?? of],
  // As the user calls them.
  他: ({ wish }, { of }) => [/[他她它]/.exec(wish.text)?.[0] ?? heroIn(wish) ?? of],
};

/** What of the wish a place is filled for: its title, or its first clause of a kind; nothing for the whole. */
export function partFor(draft: Draft, of: string): string {
  const { text } = draft.wish;
  if (of === "题目") return aboutOf(text, lightIn(draft.book))[0] ?? "";
  return (of && clausesOf(text).find((clause) => kindOf(draft, clause) === of)) || "";
}
