import { cut, type Names, type Piece } from "./cut";
import { isMark, isSomeone } from "./names";

/** Behind it stands whom something is done to, or for. */
const isToward = ({ tag, meaning }: Piece) => /^[vp]/.test(tag) || meaning?.kind === "act";

/** Who is a man or a woman by what they are called, whoever is "他" beside them. */
const isMan = (name: string) => /(?:[哥爷叔伯爸弟公]|(?<!女)帝)$/.test(name);
const isWoman = (name: string) => /[娘妃后姐妹女妇嫂婆]$|公主$/.test(name);
export const isSexed = (name: string) => isMan(name) || isWoman(name);

/** Who of a text is a woman (true) or a man: whom each "她" and "他" stands for. */
export function sexesIn(text: string, names: Names): ReadonlyMap<string, boolean> {
  const said = new Map<string, number>();
  /** Whom this clause and the one before it are about, and everyone who was named, the last first. */
  let here: string | undefined;
  let subject: string | undefined;
  let met: string[] = [];
  // After a line it may be anybody's turn.
  for (const part of text.split(/“[^”]*”/)) {
    here = undefined;
    subject = undefined;
    const pieces = cut(part, names).filter(({ tag }) => !/^u[lzg]/.test(tag));
    for (const [index, piece] of pieces.entries()) {
      const before = pieces[index - 1];
      const isObject = before !== undefined && isToward(before);
      if (isMark(piece)) {
        subject = here ?? subject;
        here = undefined;
      } else if (isSomeone(piece) && piece.text.length > 1) {
        // "总" is nobody in "总在门口".
        // "林小满是快递员" tells of one, and so does "外卖员赵磊".
        if (before?.text === "是") continue;
        const isSame = before !== undefined && before.text === here && names.has(piece.text);
        if (isSame) met = met.filter((name) => name !== here);
        if (isSame || (!isObject && !here)) here = piece.text;
        met = [piece.text, ...met.filter((name) => name !== piece.text)];
      } else if (/^[他她]$/.test(piece.text)) {
        // No emperor is "她".
        const isOther = piece.text === "她" ? isMan : isWoman;
        const suiting = met.filter((name) => !isOther(name));
        const told = here ?? subject;
        const actor = told && isOther(told) ? suiting[0] : told;
        const meant = isObject ? suiting.find((name) => name !== actor) : actor;
        if (!isObject) here ??= actor;
        if (meant) said.set(meant, (said.get(meant) ?? 0) + (piece.text === "她" ? 1 : -1));
      }
    }
  }
  return new Map(
    [...said].filter(([, count]) => count !== 0).map(([name, count]) => [name, count > 0]),
  );
}
