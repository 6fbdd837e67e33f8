import type { Piece } from "./cut";
import type { Kind, Meaning } from "./meanings";
import type { Deed, Word } from "./readWish";
import { meaningOf } from "./vocabulary";

export const isAct = (piece?: Piece) =>
  piece?.meaning ? /^(?:act|feat)$/.test(piece.meaning.kind) : /^v/.test(piece?.tag ?? "");

export const isAlive = (one?: { kind?: Kind | undefined }) => /person|animal/.test(one?.kind ?? "");

const isGoods = ({ meaning }: { meaning?: { kind?: Kind | undefined } | undefined }) =>
  /^(?:thing|food|plant|clothing)$/.test(meaning?.kind ?? "");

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

/** What a piece is beside the others of its clause; nothing where it is what it always is. */
type Sense = (piece: Piece, clause: Piece[], index: number) => Partial<Piece> | undefined;

const plain: Meaning = { kind: "idea", draws: { isPlain: true } };
const unknown: Meaning = { kind: "act", draws: {} };

const senses: readonly Sense[] = [
  // In "坐在大象背上" nobody takes anything on their back.
  ({ text }) => {
    const [, ridden = ""] = /^(.+)背上$/.exec(text) ?? [];
    const meaning = meaningOf(ridden);
    return meaning?.kind === "animal" ? { text: ridden, tag: "n", meaning } : undefined;
  },
  ({ text }, clause, index) => {
    if (text !== "背上") return undefined;
    return clause[index - 1]?.meaning?.kind === "animal"
      ? { tag: "f", meaning: undefined }
      : { tag: "s", meaning: { kind: "body", draws: {} } };
  },
  // Who gives away "自己画的画" has a picture.
  ({ text }, clause, index) =>
    text === "画" && /^(?:的|[一两几][张幅])$/.test(clause[index - 1]?.text ?? "")
      ? { tag: "n", meaning: meaningOf("画框") }
      : undefined,
  // "切到手" is cut in two after its verb.
  ({ text, meaning }, clause, index) =>
    text === "手" && meaning?.kind === "person" && /^[到住起]$/.test(clause[index - 1]?.text ?? "")
      ? { tag: "n", meaning: meaningOf("手") }
      : undefined,
  // Money is seen as notes, and pearls in tea are no jewels.
  ({ text }, clause, index) => {
    const before = clause.slice(0, index).map((piece) => piece.text);
    if (text === "钱") return { tag: "n", meaning: meaningOf("钞票") };
    return text === "珍珠" && /[放加煮倒]$/.test(before.join("")) ? { meaning: plain } : undefined;
  },
  // Movers have boxes.
  ({ text }, clause, index) =>
    /^(?:东西|货物?)$/.test(text) && /^[搬抬扛卸]/.test(clause[index - 1]?.text ?? "")
      ? { tag: "n", meaning: meaningOf("箱子") }
      : undefined,
  // What goes to one's mouth is eaten.
  ({ text }, clause, index) => {
    const goal = clause.slice(index + 1, index + 3).map((piece) => piece.text);
    return /^[送放递][到进]?$/.test(text) && /^[到进]?嘴/.test(goal.join(""))
      ? { meaning: meaningOf("吃") }
      : undefined;
  },
  // Nobody draws the table that is carried.
  ({ text }, clause, index) => {
    const { text: what = "", meaning } = clause[index + 1] ?? {};
    const isTable = /[桌柜]/.test(what) && !meaning?.draws.thing;
    return /^[抬搬]着?$/.test(text) && isTable ? { meaning: unknown } : undefined;
  },
  // Nobody climbs on all fours to "六楼", and "站在梯子上" is to be up there.
  ({ text }, clause, index) => {
    const goal = clause.slice(index + 1, index + 3).map((piece) => piece.text);
    if (/^爬[上到]?$/.test(text) && /楼|层|山|坡|阶/.test(goal.join("")))
      return { meaning: meaningOf("爬楼") };
    return text === "梯子" && goal[0] === "上"
      ? { tag: "v", meaning: meaningOf("爬梯子") }
      : undefined;
  },
  // "站在凳子上" is to be up there, too.
  ({ text }, clause, index) =>
    /[凳椅]/.test(text) &&
    clause[index + 1]?.text === "上" &&
    /^[站踩]/.test(clause[index - 1]?.text ?? "")
      ? { tag: "v", meaning: { kind: "act", draws: { pose: "stool" } } }
      : undefined,
  // "剪短发" is done with scissors, and until then the hair is long.
  ({ text, meaning }, clause, index) => {
    const isHair = clause.slice(index + 1, index + 3).some((one) => one.meaning?.kind === "hair");
    if (text.startsWith("剪") && isHair) return { meaning: meaningOf("剪头发") };
    return meaning?.kind === "hair" && clause[index - 1]?.text.startsWith("剪")
      ? { meaning: plain }
      : undefined;
  },
  // Behind a measure word stands a noun: nobody sews in "眯成一条缝". "一根烤的香肠" is a sausage.
  (piece, clause, index) => {
    const next = clause[index + 1];
    const isCounted = /^[一两几][条道张根片]$/.test(clause[index - 1]?.text ?? "");
    const isWhole =
      next?.text === "的" ? clause.slice(0, index).some(isAct) : !/^[nv]/.test(next?.tag ?? "");
    return isCounted && isWhole && piece.text.length === 1 && isAct(piece)
      ? { tag: "n", meaning: plain }
      : undefined;
  },
  ({ text }, clause, index) =>
    text === "水" && clause[index - 1]?.text.endsWith("瓶")
      ? { meaning: meaningOf("矿泉水") }
      : undefined,
  // "给女儿一颗糖" gives it to her.
  ({ text }, clause, index) => {
    const [whom, ...rest] = clause.slice(index + 1);
    const isGift =
      text === "给" &&
      isAlive(whom?.meaning) &&
      rest[0]?.text !== "的" &&
      !rest.some(isAct) &&
      rest.some(isGoods);
    return isGift ? { tag: "v", meaning: meaningOf("送给") } : undefined;
  },
];

export function asMeant(piece: Piece, index: number, clause: Piece[]): Piece {
  for (const sense of senses) {
    const own = sense(piece, clause, index);
    if (own) return { ...piece, ...own };
  }
  return piece;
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
export function asKnown(deed: Deed) {
  const { act, what, whom } = deed;
  // "穿着雨鞋" and "穿运动鞋" are how somebody is, "穿鞋" is what they do.
  if (/^[穿戴]着$/.test(act.text) || (act.text === "穿" && /[^穿]鞋$/.test(what?.text ?? "")))
    return;
  if (what) handled(deed, what);
  const gift = whom && meaningOf(`${act.text}给`);
  // A fish for a cat is its food.
  if (whom?.kind === "animal" && what?.text.endsWith("鱼")) Object.assign(what, meaningOf("烤鱼"));
  if (gift?.draws.pose === "give") {
    Object.assign(act, gift);
    // There are enough for all, and several have no room in a hand.
    if (whom && Math.max(whom.count, what?.count ?? 1) > 1 && what?.kind === "food")
      Object.assign(what, { isHeap: true, count: 3 });
  }
  // "冲" is to rinse, if that is done to something, and nobody gets "最后一单".
  const isOpen = /^(?:show|)$/.test(act.draws.pose ?? "") || /^(?:冲|送到)$/.test(act.text);
  if (!what || !isOpen) return;
  const verb = act.text.replace(/[着了在到]$/, "");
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

/** What somebody has in their hands is seen, whatever it is called: "端菜", "做凳子". */
function handled({ who, act }: Deed, what: Word) {
  const isTheirs = who?.kind === "person";
  const { pose = "" } = act.draws;
  // Whoever hides money isn't hidden.
  if (pose === "hide") act.draws = {};
  if (isTheirs && /^(?:菜|饭菜|菜肴)$/.test(what.text)) Object.assign(what, meaningOf("炒青菜"));
  // "摸摸她的头", "拍拍他的肩膀".
  if (isTheirs && what.kind === "person" && /^(?:抚?摸摸?|拍拍?)[了着]?$/.test(act.text))
    Object.assign(act, { kind: "act", draws: { pose: "pat" } });
  // A chair that is made or given away is more than a seat.
  if (isTheirs && /[凳椅]/.test(what.text) && /^(?:give|carry|craft)$/.test(pose))
    what.draws = { thing: "toy 🪑" };
  // "桌上摆着月饼" tells of nobody, but whoever lays a table has their hands on it.
  const isLaid = /^(?:摆|放)[放好上到在]?$/.test(act.text) && isGoods({ meaning: what });
  if (isTheirs && isLaid && what.draws.thing)
    Object.assign(act, { kind: "act", draws: { pose: "craft" } });
}
