import { cut, nounIn, type Piece } from "../../studio/studio";

const isSomeone = ({ text, tag, meaning }: Piece) =>
  (/person|animal/.test(meaning?.kind ?? "") ||
    (tag === "n" && /.[长员师匠]$|仵作$|捕快$|[杀歌选骑水猎枪鼓]手$/.test(text))) &&
  !/^(?:[我你他她它]|自己|大家|人们?|所有人|每个人|死者|凶手|受害人|养(?![父母])|[手男女]$)/.test(
    text,
  );
const isName = (piece?: Piece) =>
  piece !== undefined &&
  (piece.tag === "nr" || /^(?:[老小阿]\p{Script=Han}|(\p{Script=Han})\1)$/u.test(piece.text));

/** "高二学生" says who somebody is, and nothing of what they did. */
export const isWho = (clause: string) =>
  /^.{0,5}年级.{0,3}$|^[^，]{0,5}(?:前台|客服|收银|保安|销售|文员|后厨|保洁)$/.test(clause) ||
  (nounIn(clause) === clause &&
    heroOf(clause) !== undefined &&
    !cut(clause).some(({ tag }) => tag === "v"));

/** Whom a text tells of, as its writer calls them: "我爸", "图书管理员", or "老周" of "刑警老周". */
export function heroOf(text: string): string | undefined {
  const [, mine] = /^(我(?:们家?|家)?的?)/.exec(text) ?? [];
  const pieces = cut(mine ? text.slice(mine.length) : text);
  const at = pieces.findIndex(isSomeone);
  if (mine) return at === 0 ? mine + pieces[0]?.text : "我";
  const someone = pieces[at];
  if (!someone) return undefined;
  const next = pieces[at + 1];
  if (next && isSomeone(next) && !isName(next)) return someone.text + next.text;
  if (next && isName(next)) return next.text;
  const before = pieces[at - 1];
  // "送奶工"
  const [verb] = pieces.slice(Math.max(0, at - 2), at);
  if (/^[工匠翁]$/.test(someone.text) && verb?.tag.startsWith("v") && before)
    return (verb === before ? "" : verb.text) + before.text + someone.text;
  if (before?.text === "我") return `我${someone.text}`;
  const isPart =
    before && /^(?:n|b)/.test(before.tag) && !isSomeone(before) && before.meaning?.kind !== "hour";
  if (!isPart) return someone.text;
  // "夜班护士" works at night.
  const shift = before.text === "班" ? (pieces[at - 2]?.text ?? "") : "";
  return shift + before.text + someone.text;
}
