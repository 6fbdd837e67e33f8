import type { Piece } from "./cut";
import type { Kind } from "./meanings";
import type { Deed } from "./readWish";
import { meaningOf } from "./vocabulary";

export const isAct = (piece?: Piece) =>
  piece?.meaning ? /^(?:act|feat)$/.test(piece.meaning.kind) : /^v/.test(piece?.tag ?? "");

export const isAlive = (one?: { kind?: Kind | undefined }) => /person|animal/.test(one?.kind ?? "");

const isGoods = ({ meaning }: Piece) => /^(?:thing|food|plant|clothing)$/.test(meaning?.kind ?? "");

export const describes = ({ tag, meaning, text }: Piece) =>
  (meaning?.kind !== "act" && /^(?:a|m|q|b|z|i)/.test(tag)) ||
  /^(?:colour|feeling|weather)$/.test(meaning?.kind ?? "") ||
  /^[着了过]$/.test(text);

/** How people ask for something, which nobody does in the picture. */
export const asking =
  /^(?:帮|帮忙|请|我要|想|想要|需要|要|来|画|绘制|生成|设计|制作|做|是|有|让|变成|换成)$/;

/** Behind these stands who gets something, or for whom it is done: "给", "递给". */
export const receiving = /给$|^(?:为|适合)$/;

/** What whoever gets something does with it. */
export const using = /^[吃喝看穿玩听用尝]$/;

/** "给女儿一颗糖" gives it to her, and in "坐在大象背上" nobody takes anything on their back. */
export function asMeant(piece: Piece, index: number, clause: Piece[]): Piece {
  const before = clause[index - 1]?.meaning;
  const [, ridden = ""] = /^(.+)背上$/.exec(piece.text) ?? [];
  if (meaningOf(ridden)?.kind === "animal")
    return { ...piece, text: ridden, tag: "n", meaning: meaningOf(ridden) };
  if (piece.text === "背上")
    return before?.kind === "animal"
      ? { ...piece, tag: "f", meaning: undefined }
      : { ...piece, tag: "s", meaning: { kind: "body", draws: {} } };
  // Behind a measure word stands a noun: nobody sews in "眯成一条缝". "一根烤的香肠" is a sausage.
  const next = clause[index + 1];
  const isCounted = /^[一两几][条道张根片]$/.test(clause[index - 1]?.text ?? "");
  const isWhole =
    next?.text === "的" ? clause.slice(0, index).some(isAct) : !/^[nv]/.test(next?.tag ?? "");
  if (isCounted && isWhole && piece.text.length === 1 && isAct(piece))
    return { ...piece, tag: "n", meaning: { kind: "idea", draws: { isPlain: true } } };
  if (piece.text === "水" && clause[index - 1]?.text.endsWith("瓶"))
    return { ...piece, meaning: meaningOf("矿泉水") };
  const [whom, ...rest] = clause.slice(index + 1);
  const isGift =
    piece.text === "给" &&
    isAlive(whom?.meaning) &&
    rest[0]?.text !== "的" &&
    !rest.some(isAct) &&
    rest.some(isGoods);
  return isGift ? { ...piece, tag: "v", meaning: meaningOf("送给") } : piece;
}

/** "妈妈" of "把妈妈做的蛋糕端上桌". */
export function isMaker(clause: Piece[], index: number): boolean {
  const act = clause.findIndex((piece, at) => at > index && isAct(piece));
  return clause[act + 1]?.text === "的";
}

/**
 * Whether something is given to them or done for them: "递给女儿", "给生病的小熊送药", "送女朋友一束花", "把围巾围在孙女
 * 脖子上".
 */
export function isGetter(clause: Piece[], index: number): boolean {
  const [told, [next, ...others]] = [clause.slice(0, index), clause.slice(index + 1)];
  if (next?.text === "的") return false;
  const last = told.findLast((piece) => !describes(piece));
  const sign = told.findLast(({ text, meaning }) => isAlive(meaning) || receiving.test(text));
  const isAsked = ({ tag }: Piece) => tag === "r";
  if (sign && receiving.test(sign.text) && !told.slice(told.indexOf(sign)).some(isAsked))
    return true;
  if (/^[跟向对朝冲]$/.test(last?.text ?? "") && next?.meaning?.draws.play === "greet") return true;
  const rest = next ? [next, ...others] : [];
  const isGiving = last?.meaning?.draws.pose === "give";
  if (isGiving && rest.some(isGoods)) return true;
  const isBrought =
    told.some(({ text }) => /^[把将]$/.test(text)) && /[到在]$/.test(last?.text ?? "");
  return (
    isBrought && (next?.meaning?.kind === "body" || /^(?:家|[面跟眼]前)/.test(next?.text ?? ""))
  );
}

/** "撑着乌篷船" is "撑船", "把被子晒在院子里" is "晒被子", and "给大家分苹果" is to give. */
export function asKnown({ act, what, whom }: Deed) {
  const gift = whom && meaningOf(`${act.text}给`);
  // A fish for a cat is its food.
  if (whom?.kind === "animal" && what?.text.endsWith("鱼")) Object.assign(what, meaningOf("烤鱼"));
  if (gift?.draws.pose === "give") {
    Object.assign(act, gift);
    // There are enough for all, and several have no room in a hand.
    if (whom && Math.max(whom.count, what?.count ?? 1) > 1 && what?.kind === "food")
      Object.assign(what, { isHeap: true, count: 3 });
  }
  if (!what || !/^(?:show|)$/.test(act.draws.pose ?? "")) return;
  const verb = act.text.replace(/[着了在]$/, "");
  const { thing } = what.draws;
  const known = [what.text, what.text.slice(-2), what.text.slice(-1)]
    .map((end) => ({
      ...meaningOf(verb + end),
      isSame: end === what.text || (end === "门" && what.draws.isPlain),
    }))
    .find(({ draws, isSame }) => draws?.pose && (isSame || (thing && draws.thing === thing)));
  const { draws = {} } = known ?? {};
  if (!draws.pose || /^(?:show|give)$/.test(draws.pose)) return;
  Object.assign(act, { kind: "act", draws });
  // What is hung up to dry is seen on its line.
  Object.assign(what, { part: "of", of: act });
}
