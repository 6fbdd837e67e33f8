/** A sentence keeps the quotes that its sign closes; 1,299 and 8:05 stay whole. */
const sentence = /(?<=[。！？!?…\n][”’」』"）)]*)(?![。！？!?…\n”’」』"）)])/u;
const clause = /(?<=[，、；：]|[,;:](?!\d))/u;
/** A number and what it counts. */
const number = /([\d¥￥$](?:[\d.,:/~+-]*\d)?[%℃]?\p{L}?)/u;

const segments = new Intl.Segmenter("zh", { granularity: "word" });

const words = (piece: string) =>
  piece.split(number).flatMap((part, index) => {
    if (index % 2 === 1) return [part];
    return Array.from(segments.segment(part), ({ segment }) => segment);
  });

/** Divides a text into at most 20 parts that can be spoken one by one. What has no sound is left out. */
export function divide(text: string): string[] {
  const longest = Math.ceil(Math.min(160, Math.max(40, text.length / 8)));
  const join = (pieces: readonly string[]) => {
    const parts: string[] = [];
    for (const piece of pieces) {
      const last = parts.at(-1);
      if (last !== undefined && last.length + piece.length <= longest)
        parts[parts.length - 1] = last + piece;
      else parts.push(piece);
    }
    return parts;
  };
  const split = (by: (piece: string) => string[]) => (piece: string) =>
    piece.length > longest ? join(by(piece)) : [piece];
  const pieces = text
    .split(sentence)
    .flatMap(split((piece) => piece.split(clause)))
    .flatMap(split(words));
  return join(pieces).filter((part) => /[\p{Script=Han}a-z0-9]/iu.test(part));
}
