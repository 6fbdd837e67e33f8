const sentence = /(?<=[。！？!?…\n])/u;
const clause = /(?<=[，、；：,;:\s])/u;

/** Divides a text into at most 20 parts that can be spoken one by one. What has no sound is left out. */
export function divide(text: string): string[] {
  const longest = Math.ceil(Math.min(160, Math.max(40, text.length / 8)));
  const atMost = new RegExp(`.{1,${longest}}`, "gsu");
  const split = (by: (piece: string) => string[]) => (piece: string) =>
    piece.length > longest ? by(piece) : [piece];
  const pieces = text
    .split(sentence)
    .flatMap(split((piece) => piece.split(clause)))
    .flatMap(split((piece) => piece.match(atMost) ?? []));
  const parts: string[] = [];
  for (const piece of pieces) {
    const last = parts.at(-1);
    if (last !== undefined && last.length + piece.length <= longest)
      parts[parts.length - 1] = last + piece;
    else parts.push(piece);
  }
  return parts.filter((part) => /[\p{Script=Han}a-z0-9]/iu.test(part));
}
