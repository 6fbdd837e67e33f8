import { fruit } from "../../things/sorts";
import { type Piece, unseen } from "../cut/dictionary";
import type { Kind } from "../meanings";
import { near } from "../placeWords";
import { describes, isAct, isAlive, isGoods, isNoun, receiving } from "../roles";
import type { Word } from "../telling";
import { isFull } from "./counts";

const toward = /(?<!骑)在$|^(?:从|到|向|往|对|于|沿|沿着|朝|来到|走进|进|穿过|位于)$/;
const likeness = /^(?:像|如|似|如同|仿佛|宛如|好像|好似|犹如|好比)$/;
const alike = /^(?:般|一般|一样|似的|般的|风格|风|式|感|味|形|状)$/;
/** Where something is from somebody: "女孩身后站着一只熊". */
const beside = /^(?:[身背]后|[身面眼跟]前|[身脚][边旁]|对面)$/;

export const roof = /^[屋房瓦楼][顶脊檐]$/;

const kindOf = (piece?: Piece) => piece?.meaning?.kind;

/** Nouns that a noun before them describes; of "小狗特写" the dog is what one sees. */
const named = new Set<Kind | undefined>([
  ...(["person", "animal", "plant", "food", "thing"] as const),
  ...(["place", "clothing", "hair", "body"] as const),
  undefined,
]);

/** A bear in a word that nobody knows stays a bear, and of a "象棋残局" one sees the chess. */
const isSeenIn = ({ text }: Piece, { meaning }: Piece) =>
  isAlive(meaning) || (isGoods(meaning) && unseen.has(text));

/** Whether a noun is what the one before it only describes. */
const isHeadOf = (piece: Piece | undefined, before: Piece) =>
  piece !== undefined &&
  isNoun(piece) &&
  !roof.test(piece.text) &&
  // Of "老奶奶的肖像" one sees her.
  !piece.meaning?.draws.shot &&
  named.has(kindOf(piece)) &&
  (piece.meaning !== undefined || !isSeenIn(piece, before));

/** The noun that "手工小笼包" is about. */
function nounAfter(clause: readonly Piece[], from: number): Piece | undefined {
  const first = clause.findIndex((piece, index) => index >= from && !describes(piece));
  const last = clause.findIndex(
    (piece, index) => index >= first && !isHeadOf(clause[index + 1], piece),
  );
  return first < 0 ? undefined : clause[last];
}

/** The part of a noun, as far as the words beside it tell. */
export function partOf(clause: readonly Piece[], index: number): Word["part"] {
  const piece = clause[index]!;
  const next = nextOf(clause, index);
  const isPlace = kindOf(piece) === "place";
  if (isCalling(piece, clause[index - 1], next)) return "of";
  // At "公司年会" one sees the feast.
  if (isPlace && kindOf(next) === "occasion") return "where";
  if (isAlive(piece.meaning) && isGetter(clause, index)) return "for";
  if (isFull(clause, index)) return "where";
  if (isHeadOf(next, piece) && !isAnother(clause, index, next))
    return isPlace && kindOf(next) !== "place" ? "where" : "of";
  const last = clause.slice(0, index).findLast((one) => !describes(one))?.text ?? "";
  const isBeside = kindOf(piece) === "person" && beside.test(next?.text ?? "");
  if (near.test(next?.text ?? "") || isBeside || toward.test(last)) return "where";
  if (likeness.test(last) || alike.test(next?.text ?? "")) return "like";
  if (receiving.test(last)) return "for";
  return next?.text === "的" && isOwner(clause, index) ? (isPlace ? "where" : "of") : "subject";
}

/** Of "草莓奶油蛋糕" one sees the cake, and of "红泥小茶壶" the pot. */
function nextOf(clause: readonly Piece[], index: number): Piece | undefined {
  const between = clause[index + 1]?.text ?? "";
  const isFlavour = kindOf(clause[index]) === "food" && between === "奶油";
  const isMadeOf = !clause[index]!.meaning && /^[大小老]$/.test(between);
  return clause[index + (isFlavour || isMadeOf ? 2 : 1)];
}

const isPlayer = (piece?: Piece) => kindOf(piece) === "animal" && !piece?.text.includes("宠");

/** Who is called "兔子老师" is a rabbit; "青年女性" tells how old she is, and "孕妇模特" who poses. */
const isCalling = (piece: Piece, before?: Piece, next?: Piece) =>
  kindOf(piece) === "person" &&
  (isPlayer(before) ||
    next?.text === "模特" ||
    (/^(?:青年|年轻人|黑人|白人|外国人|邻居|同事|房东)$/.test(piece.text) &&
      kindOf(next) === "person"));

/** Whether the noun behind one is something else that is there too: of "新郎新娘" each is. */
function isAnother(clause: readonly Piece[], index: number, next?: Piece): boolean {
  const piece = clause[index]!;
  const [own, other] = [piece, next].map(kindOf);
  const thing = piece.meaning?.draws.thing ?? "";
  const after = clause[index + 2]?.text;
  if (own === "person") return /^(?:person|body|hair)$/.test(other ?? "");
  if (own === "animal")
    return (
      // "牛羊" are two.
      (other === "animal" && piece.text.length + next!.text.length === 2) ||
      // "孙悟空大闹天宫" is about him, and "撑在小狗头上" tells of a dog that is there.
      other === "place" ||
      (isPlayer(piece) && other === "person") ||
      (other === "body" && near.test(after ?? next?.text.slice(-1) ?? ""))
    );
  if (own !== "food" || other !== "food") return false;
  // "西瓜葡萄草莓" and "豆浆油条包子" are three, and so are "牛奶面包和鸡蛋"; but "番茄鸡蛋面" is one.
  const isServed = clause.slice(index + 1).some(({ text }) => /^[面粥粉饼]$/.test(text));
  const isFood = (at: number) => kindOf(clause[at]) === "food";
  return (
    (fruit.test(thing) && fruit.test(next?.meaning?.draws.thing ?? "")) ||
    (!isServed && [-1, 0].some((from) => [0, 1, 2].every((step) => isFood(index + from + step)))) ||
    (/[🥛🥤🍺🍷]/u.test(thing) && /^[和与、]$/.test(after ?? ""))
  );
}

/** Whether a noun only tells whose something is, or where from: "妈妈的菜". Of "她的眼泪" one sees her. */
function isOwner(clause: readonly Piece[], index: number): boolean {
  const piece = clause[index]!;
  const owned = nounAfter(clause, index + 2);
  const isPerson = kindOf(piece) === "person";
  if (!owned || !isHeadOf(owned, piece) || (isPerson && kindOf(owned) === "body")) return false;
  // In "偷吃主人的拖鞋" nobody is to be seen, but in "抱着猫的女孩" there is a cat.
  const isHis = isPerson && isGoods(owned.meaning);
  return isHis || !clause.slice(0, index).some(isAct);
}

/**
 * Whether something is given to them or done for them: "递给女儿", "给生病的小熊送药", "送女朋友一束花", "把围巾围在孙女
 * 脖子上".
 */
function isGetter(clause: readonly Piece[], index: number): boolean {
  const [told, rest] = [clause.slice(0, index), clause.slice(index + 1)];
  const [next] = rest;
  if (next?.text === "的") return false;
  const last = told.findLast((piece) => !describes(piece));
  const sign = told.findLastIndex(({ text, meaning }) => isAlive(meaning) || receiving.test(text));
  const isAsked = ({ tag }: Piece) => tag === "r";
  if (receiving.test(told[sign]?.text ?? "") && !told.slice(sign).some(isAsked)) return true;
  if (/^[跟向对朝冲]$/.test(last?.text ?? "") && next?.meaning?.draws.play === "greet") return true;
  if (last?.meaning?.draws.pose === "give" && rest.some(({ meaning }) => isGoods(meaning)))
    return true;
  const isBrought =
    told.some(({ text }) => /^[把将]$/.test(text)) && /[到在]$/.test(last?.text ?? "");
  return isBrought && kindOf(next) === "body";
}
