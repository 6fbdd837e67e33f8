import type { Piece } from "../../../studio/studio";

/**
 * What a theme can be the name of, if nothing happens in it: "楼道里的一盏灯" is a thing that all can see, "丢失的日记本"
 * one that somebody kept, and a doer is known for what they do.
 */
export type Shape = "event" | "thing" | "keepsake" | "person" | "doer" | "place" | "matter";

/** Whoever is in it is somewhere. */
export const isRidden = (text: string) => /[车船艇]$|飞机|地铁|轮渡/.test(text);

/** Of an unknown word its last sign tells what it is: "军大衣", "假牙". */
export const isThing = ({ tag, text, meaning }: Piece) =>
  !isRidden(text) &&
  !/台阶|楼梯/.test(text) &&
  (/^(?:thing|clothing)$/.test(meaning?.kind ?? "") ||
    (/^(?:[nvi]|$)/.test(tag) &&
      /[衣帽鞋包箱盒杯碗刀笔灯伞椅桌床被镜锅壶缸罐篮本票证牌机针锁牙枕扇石头信书柬片记]$/.test(
        text,
      ) &&
      !/person|animal|body|place/.test(meaning?.kind ?? "")));

/** What a story has to show, and not only to be about. */
export const isSeen = (piece: Piece) =>
  isThing(piece) || isRidden(piece.text) || /animal|plant|food/.test(piece.meaning?.kind ?? "");

/** Who is known for what they do must do that in a story: "地铁口卖花的老人". */
function personShape(before: readonly Piece[]): Shape | undefined {
  const isDoing = before.some(({ meaning }) => meaning?.kind === "act");
  const isAlone = before.every(({ meaning }) => meaning?.kind !== "person");
  if (isDoing && isAlone && before.at(-1)?.text === "的") return "doer";
  const isOnlySeen = before.every(
    (piece) => !/^v/.test(piece.tag) && (piece.meaning?.kind === "clothing" || !isSeen(piece)),
  );
  return isOnlySeen && !isDoing ? "person" : undefined;
}

/** What a theme is the name of, as far as that can be told. */
export function shapeOf(name: string, pieces: readonly Piece[]): Shape | undefined {
  const from = pieces.findLastIndex(({ text }) => text === "的");
  const rest = pieces.slice(from + 1);
  const last = rest.at(-1);
  const kind = last?.meaning?.kind ?? "";
  const isName =
    !name.endsWith("了") &&
    rest.length < 4 &&
    (from > 0 || (kind !== "act" && rest.every(({ tag }) => !/^[vrpud]/.test(tag))));
  const isEvent = pieces.some(({ tag, meaning }) => /^v/.test(tag) || meaning?.kind === "act");
  if (isEvent && !(from > 0 && isName)) return "event";
  if (!last || !isName || /[和与跟了]|抖音|微博|账号/.test(name) || isRidden(last.text))
    return undefined;
  const isOf = (sign: RegExp) => pieces.some(({ meaning }) => sign.test(meaning?.kind ?? ""));
  if (kind === "person" || /[人客者师匠]$/.test(name)) {
    // "修车的哑巴大叔" is known for what he does as well.
    const isPlain = from > 0 && rest.every(({ tag }) => /^[na]/.test(tag));
    return personShape(pieces.slice(0, isPlain ? from + 1 : -1));
  }
  if (kind === "place" || /[店馆铺摊堂厅坊房院屋楼塔桥崖巷站]$/.test(name)) return "place";
  if (isThing(last) || /[本盒]$/.test(name)) {
    // What somebody kept or found lies no longer where all can see it.
    const isKept = pieces
      .slice(0, from)
      .some(({ tag, meaning }) => /^v/.test(tag) || /person|act/.test(meaning?.kind ?? ""));
    return isKept ? "keepsake" : "thing";
  }
  return isOf(/person|place/) || pieces.some(isSeen) ? undefined : "matter";
}
