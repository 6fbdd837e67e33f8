import type { Weather } from "../../picture/air/air";
import { Impossible } from "../../refusal";
import { cut, type Piece } from "../../words/cut";
import { cameraIn } from "../scripts/camera";

/** What can be seen to happen on a photo. What has no name of its own here is told by what moves. */
const natures = {
  light: /[光影]$|灯火|光[线斑影]/,
  water: /[浪潮]|海[水面]?$|[湖河江溪][水面]?$|^水[面波花流]?$|瀑布/,
  clouds: /云/,
  plants: /[叶草枝柳竹]$|(?:树|(?<![水浪雪火烟])花)[丛海木林]?$/,
  hair: /发$|发[丝梢]|刘海|^吹.*发|^[\p{Script=Han}]?风$/u,
} as const;
const faces = {
  laugh: /哈哈|大笑|狂笑/,
  smile: /笑|嘴角|^(?:开心|高兴)$/,
  blink: /眨/,
  talk: /^(?:说|说话|讲.*|聊天?|开口|说着)$/,
  nod: /点头/,
  lean: /[歪侧偏]着?头/,
  shake: /摇头/,
  turn: /[转回扭]头|回眸/,
  raise: /[抬仰]头/,
  lower: /低头/,
} as const;
export type Happening =
  keyof typeof natures | keyof typeof faces | "falls" | "soften" | "away" | "facing";

/** How to ask for what most people on photos can do. */
export const phrases: Partial<Record<Happening, string>> = {
  laugh: "哈哈大笑",
  smile: "微笑",
  blink: "眨眨眼",
  talk: "说话",
  nod: "点点头",
  lean: "歪着头",
  shake: "摇摇头",
  turn: "转过头来",
  raise: "抬起头",
  lower: "低下头",
  hair: "风吹头发",
};

export const isOfFace = (name: Happening) => name in faces;

const named = <Name extends string>(words: Record<Name, RegExp>, text: string) =>
  (Object.keys(words) as Name[]).find((name) => words[name].test(text));

/** How somebody is on a photo already. */
const postures = `坐 站 躺 靠 倚 立 趴 蹲 看 看向 看到 望 望向 盯 晒 晒太阳 注视 凝视 面对 面向 抬眼
  抱 拿 握 捧 穿 戴 撑 骑 牵`.split(/\s+/);
/** The same of things, and what only leads to another word. */
const still = new Set([
  ...postures,
  ...`铺 照 映 浮 露 露出 有 是 保持 正在 微微 上扬 扬起 随 随风 在 到 让 使 想 要 请 帮 给 像
  动 活 动起来 活起来 活过来 起来 开始 感觉 拍照 拍摄 生成 制作`.split(/\s+/),
]);
/** Who wears a hat on a photo doesn't put it on: "戴上帽子". */
const isStill = (pieces: readonly Piece[], index: number) =>
  still.has(pieces[index]!.text.replace(/(?<=.)[着在]$/, "")) &&
  !/^[上下起]$/.test(pieces[index + 1]?.text ?? "");
const limbs = /^(?:.?手|手[臂指]|胳膊|[双大小]?腿|脚|身[体子]|尾巴|翅膀|耳朵|舌头|眉毛?)$/;

/** Whatever comes down or goes up moves: "滑下来" stands in no dictionary. */
const isDeed = ({ text, tag, meaning }: Piece) =>
  /^(?:act|feat)$/.test(meaning?.kind ?? "") ||
  (!meaning && (/^v(?!n)/.test(tag) || /[上下进出回过起][来去]$/.test(text)));

/** A part of a script, and what is to happen by it; `isPart` where more is told than anybody would see on a photo. */
export interface Told {
  clause: string;
  happenings: readonly Happening[];
  isPart: boolean;
}

export const happeningsIn = (script: string): Told[] =>
  clausesOf(script).map((clause) => ({ clause, ...happeningsOf(clause) }));

export const namesIn = (script: readonly Told[]) => [
  ...new Set(script.flatMap(({ happenings }) => happenings)),
];

const clausesOf = (script: string) =>
  script
    .replace(/[^，。；！？\n]*[“"「『][^”"」』]*[”"」』]/g, "")
    .split(/[，,。、；;！!？?\s]|然后|同时|接着/)
    .filter(Boolean);

/** Of two photos one becomes the other, and nobody does anything in between. "慢慢变成微笑" tells of the second one. */
export function demandChange(script: string) {
  const acted = clausesOf(script).find(
    (clause) => !/[变换成到]/.test(clause) && cut(clause).some(({ text }) => named(faces, text)),
  );
  if (acted)
    throw new Impossible(`两张照片只会从第一张变到第二张，做不了“${acted}”，请去掉这句再试`);
}

/** "她抬头看雪" is done by her, and "她的头发飘起来" isn't. */
const isDoer = (pieces: readonly Piece[], deed: number) =>
  pieces
    .slice(0, deed)
    .some(
      ({ meaning }, index) =>
        meaning?.kind === "person" &&
        pieces[index + 1]?.text !== "的" &&
        !named(natures, pieces[index + 1]?.text ?? ""),
    );

/** What moves there: petals in the wind rather than hair, and light rather than the leaves that it comes through. */
function natureIn(pieces: readonly Piece[]): Happening | undefined {
  const falls = pieces.some(({ meaning }) => meaning?.draws.weather) || weatherIn(pieces);
  const moving = (Object.keys(natures) as (keyof typeof natures)[]).find((name) =>
    // "在阳光下" only tells where.
    pieces.some(
      ({ text }, at) => natures[name].test(text) && !/^[下里中]$/.test(pieces[at + 1]?.text ?? ""),
    ),
  );
  return falls ? "falls" : moving;
}

/** Leaves fall, and sand flies, where those words name no weather by themselves. */
function weatherIn(pieces: readonly Piece[]): Weather | undefined {
  const text = pieces.map((piece) => piece.text).join("");
  if (/叶[^，]*[落飘飞]/.test(text)) return "leaves";
  return /[沙尘][^，]*[吹飘飞扬]/.test(text) ? "dust" : undefined;
}
export const looseIn = (script: string) => weatherIn(cut(script));

/** "看着镜头" is no word about the camera. */
const watching = /[看望盯朝对冲向面][\p{Script=Han}]?(?:镜头|画面|前方|观众|我们?|你们?|大家)/gu;

/** Eyes go on looking where they look on the photo. */
const elsewhere = /[看望]向?[左右]|[看望]向[上下旁别]|[往朝向][左右上下旁]边?[看望]/;

/** Only who looks aside on the photo looks out of a window there; heads that go up or down take the eyes along. */
const looksAway = (told: string) => /[看望]向./.test(told) && !/[抬仰低]头/.test(told);

/** "在比划" is a deed, though no dictionary has it. */
const isGoingOn = (pieces: readonly Piece[], index: number) =>
  index === pieces.length - 1 && pieces[index - 1]?.text === "在" && !pieces[index]?.meaning;

/** "让她生气" and "让她戴帽子" ask to see something; "让她自然一点" and "让照片有生命力" only want life. */
const isMore = ({ text, meaning }: Piece, index: number, pieces: readonly Piece[]) =>
  pieces[index + 1]?.text !== "的" &&
  (meaning?.kind === "feeling" || (postures.includes(text) && isDoer(pieces, index)));

/** What is said is heard only where it is quoted: "说欢迎光临". */
const unquoted = /说道?[：:]?(?![着了个得过起]|什么)([^说话]{2,})$/;
export const lineIn = (clause: string) => unquoted.exec(clause)?.[1];

function happeningsOf(clause: string): Omit<Told, "clause"> {
  // "点了点头" is "点头", and so is "转过头来" "转头".
  const told = clause
    .replace(watching, "")
    .replace(/(\p{Script=Han})[了一]\1/gu, "$1")
    .replace(/([转回扭抬仰低摇])[着了过起下]*头[来去]?/g, "$1头");
  // "让画面动起来" and "画面里的人" tell of the photo.
  if (/镜头|画面(?!里|中的|[动活])|视角/.test(told))
    return { happenings: [], isPart: Object.keys(cameraIn(told)).length === 0 };
  const pieces = cut(told.replace(unquoted, ""));
  const moving = natureIn(pieces);
  const found: Happening[] = looksAway(told) ? ["away"] : [];
  if (clause.search(watching) >= 0 && !looksAway(told)) found.push("facing");
  let isPart = unquoted.test(told) || elsewhere.test(told);
  for (const [index, piece] of pieces.entries()) {
    const { text } = piece;
    const face = named(faces, text);
    const does = isDeed(piece) || isGoingOn(pieces, index);
    if (text === "虚化") found.push("soften");
    // Who turns to look aside ends as they are on the photo, and not before the camera.
    else if (face) found.push(face === "turn" && looksAway(told) ? "away" : face);
    else if (limbs.test(text) && pieces.slice(index).some(isDeed)) isPart = true;
    else if (
      !(does || (moving && piece.tag === "vn" && !piece.meaning)) ||
      isStill(pieces, index) ||
      pieces[index + 1]?.text === "的"
    )
      continue;
    else if (moving && !isDoer(pieces, index)) found.push(moving);
    // "笑意慢慢漾开" is a smile, and "边走边笑" is more than that.
    else if (!/笑[意容]|嘴角/.test(told)) isPart = true;
  }
  if (found.length === 0 && pieces.some(({ text }) => /^[让使]$/.test(text))) {
    if (moving && !isDoer(pieces, pieces.length)) found.push(moving);
    else if (pieces.some(isMore)) isPart = true;
  }
  // Wind that reaches for clothes would leave them as they are.
  if (found.includes("hair") && pieces.some(({ meaning }) => meaning?.kind === "clothing"))
    isPart = true;
  const isBlown = /发[^，]*[吹飘飞扬]|[吹飘飞扬][^，]*发/.test(told);
  const isSure = (name: Happening) => isOfFace(name) || (name === "hair" && isBlown);
  return { happenings: isPart ? found.filter(isSure) : found, isPart };
}
