import type { Kind, Meaning } from "../meanings";
import { near } from "../placeWords";
import { endingOf, isListed, meaningOf } from "../vocabulary";
import { asOld } from "./callings";
import { look, type Piece } from "./dictionary";
import { flavours } from "./flavours";

const is = (meaning: Meaning | undefined, ...kinds: Kind[]) =>
  meaning !== undefined && kinds.includes(meaning.kind);

/** A part of a piece, with what it means by itself. */
function part(piece: Piece, from: number, to = piece.text.length): Piece {
  const text = piece.text.slice(from, to);
  return { text, at: piece.at + from, tag: piece.tag, meaning: meaningOf(text, from > 0) };
}

/** One way to understand a word of a dictionary, which may tell several things. */
type Reading = (piece: Piece) => Piece[] | undefined;

const counting: Reading = (piece) => {
  // "三碗" counts what is in them.
  if (/^[一二两三四五六七八九十几]+[碗盘锅杯盆]$/.test(piece.text)) return [{ ...piece, tag: "m" }];
  // "一壶酒" and "两匹马" are one word to dictionaries.
  const [number, goods] = [part(piece, 0, 2), part(piece, 2)];
  const isCounted = /^[一两三]/.test(piece.text) && /^[mq]/.test(look(number.text)[0]?.tag ?? "");
  return isCounted && !isListed(piece.text) && is(goods.meaning, "food", "thing", "animal")
    ? [
        { ...number, tag: "m", meaning: undefined },
        { ...goods, tag: "n" },
      ]
    : undefined;
};

const isFlower = (meaning?: Meaning) =>
  is(meaning, "plant") &&
  (meaning!.draws.thing !== undefined || meaning!.draws.setting === "blossom");

/** "西瓜汁", "红斗篷", "小白花" and "小黑猫" tell of a colour first. */
const coloured: Reading = (piece) => {
  const { text } = piece;
  if (text.endsWith("汁") && flavours[text.slice(0, -1)])
    return [part(piece, 0, text.length - 1), part(piece, text.length - 1)];
  // "戴白" is somebody's name to dictionaries.
  const [worn, dye] = [part(piece, 0, 1), part(piece, 1)];
  if (piece.tag === "nr" && is(worn.meaning, "act") && is(dye.meaning, "colour"))
    return [{ ...worn, tag: "v" }, dye];
  const at = /^[大小]/.test(text) ? 1 : 0;
  const dyed = meaningOf(text.slice(at + 1));
  const isDyed =
    text.length > 2 ? is(dyed, "clothing", "animal") || isFlower(dyed) : text.endsWith("花");
  return isDyed && !isListed(text) && is(meaningOf(text.charAt(at)), "colour")
    ? [part(piece, at, at + 1), part(piece, at + 1)]
    : undefined;
};

/** "跑过来", "端给" and "炖着" are told by their first sign. */
const onward =
  /^(.+?)(?:过来|过去|起来|出来|进来|下来|上来|回来|出去|进去|上去|下去|回去|[给向到在进出上下起开过完好住走回成满掉着])$/;

/** Known as it stands, or but for signs that tell nothing more. */
const known: Reading = (piece) => {
  const { text, tag } = piece;
  const own = meaningOf(text) ?? meaningOf(text.replace(/们$|时分$|(?<=.)着(?=.)/, ""));
  if (own) return [{ ...piece, meaning: own }];
  // "走来走去" is to walk, "笑了笑" to smile and "下下棋" to play chess.
  const again = meaningOf(text.replace(/^(.)(?:来\1去|[了一]?\1$|\1(?=.))/, "$1"));
  if (!tag.startsWith("n") && is(again, "act", "feat", "feeling"))
    return [{ ...piece, meaning: again }];
  // "红红的" and "绿油油" are colours.
  const colour = meaningOf(/^(.)(?:\1|(.)\2)的?$/.exec(text)?.[1] ?? "");
  if (is(colour, "colour")) return [{ ...piece, meaning: colour }];
  // "巷子口" is in the lane.
  const place = text.endsWith("口") ? meaningOf(text.slice(0, -1)) : undefined;
  if (is(place, "place")) return [{ ...piece, meaning: place }];
  const [, first = ""] = onward.exec(text) ?? [];
  // "涌上来" is "涌上", where "涌" alone tells nothing.
  const stem = meaningOf(first) ?? (first && meaningOf(text.replace(/[来去]$/, "")));
  return stem && is(stem, "act", "feat") ? [{ ...piece, meaning: stem }] : undefined;
};

/** "睡觉时" tells when, "男生追" and "天上飞" are sayings to dictionaries, which know how they go on; "树上" is at a tree. */
const clause: Reading = (piece) => {
  const { text } = piece;
  const [before, then] = [part(piece, 0, text.length - 1), part(piece, text.length - 1)];
  if (/.[时后]$/.test(text) && look(before.text)[0]?.tag === "v")
    return [
      { ...before, tag: "v" },
      { ...then, tag: "f", meaning: undefined },
    ];
  const [who, deed] = [part(piece, 0, 2), part(piece, 2)];
  const isWhole = is(who.meaning, "person") || (who.meaning && near.test(text.slice(1, 2)));
  if (isWhole && is(deed.meaning, "act", "feat"))
    return [
      { ...who, tag: "n" },
      { ...deed, tag: "v" },
    ];
  // "锅里煮" is cut into one word, too.
  if (near.test(text.charAt(1)) && is(deed.meaning, "act", "feat"))
    return [part(piece, 0, 1), { ...part(piece, 1, 2), tag: "f" }, { ...deed, tag: "v" }];
  // "马上" tells when.
  if (!near.test(then.text) || piece.tag.startsWith("d")) return undefined;
  // "樟树下" is below a tree, but "楼上楼下" is everywhere.
  const isRow = /[上下里外]/.test(before.text);
  const place = before.meaning ? [before] : isRow ? undefined : ending({ ...before, tag: "n" });
  return place && [...place, { ...then, tag: "f" }];
};

/** "梅兰竹菊" and "鸡鸭鱼肉" name one thing after the other; nobody draws them all. */
function isRow(text: string): boolean {
  const known = [...text].flatMap((sign) => meaningOf(sign) ?? []);
  return known.length > 2 && known.every((one) => is(one, "animal", "plant", "food", "thing"));
}

/** "大雪纷飞" tells of snow, and in "车水马龙" there is no dragon. */
const saying: Reading = (piece) => {
  const { text, tag } = piece;
  if (text.length < 4) return undefined;
  if (text.length === 4 && isRow(text))
    return [{ ...piece, tag: "n", meaning: { kind: "thing", draws: {} } }];
  const air = text.length === 4 ? meaningOf(text.slice(0, 2)) : undefined;
  if (is(air, "weather", "hour", "season")) return [{ ...piece, tag: "n", meaning: air }];
  const end = text.length - 1;
  const isSomeone = is(meaningOf(text.slice(end), true), "person");
  return endOf(piece) === end && !isSomeone && !/^(?:s|n[zst]|vn)/.test(tag)
    ? [{ ...piece, tag: "i" }]
    : undefined;
};

const noun = /^(?:n|s|t|vn|b|zg|l|x)/;
const endOf = ({ text, tag }: Piece) =>
  noun.test(tag) || text.length < 4 ? endingOf(text) : undefined;

/** What the one in front tells beside the one behind: the colour of a dress, or what a game is played with. */
const tells = ({ kind }: Meaning, { kind: whole }: Meaning) =>
  /^(?:colour|person|act|feat)$/.test(kind) ||
  (kind === "place" && whole === "person") ||
  (kind === "thing" && whole === "act") ||
  (whole === "idea" && kind !== "feeling") ||
  whole === "view";

/** "牛羊" and "鸡鸭鹅" are of several kinds. */
const livestock = /^[牛羊马猪驴鸡鸭鹅猫狗鱼虾]{2,3}$/;
const herd: Reading = (piece) =>
  livestock.test(piece.text) && !isListed(piece.text)
    ? [...piece.text].map((_, at) => ({ ...part(piece, at, at + 1), tag: "n" }))
    : undefined;

/** "红裙" and "女医生" tell two things each, but a bamboo chair is only a chair. */
const ending: Reading = (piece) => {
  const end = endOf(piece);
  if (!end) return undefined;
  const [before, whole] = [part(piece, 0, end), part(piece, end)];
  const [first, own] = [before.meaning, whole.meaning];
  // Of "侠女" and "小提琴家" one tells what they wear or have, the other who they are.
  if (is(first, "person", "thing") && is(own, "person") && !/[男女]/.test(before.text))
    return [{ ...piece, meaning: { kind: "person", draws: { ...first?.draws, ...own?.draws } } }];
  if (first && own && tells(first, own)) return [before, whole];
  // "堆雪人" tells what is done, "烤鸭" what it is.
  const isDeed = end === 1 && (whole.text.length > 1 || piece.tag.startsWith("v"));
  if (own && isDeed && (look(before.text)[0]?.tag === "v" || is(first, "act")))
    return [{ ...before, tag: "v" }, whole];
  const isOld = before.text === "老" && own?.kind === "person";
  return [{ ...piece, meaning: isOld ? asOld(whole.text, own) : own }];
};

/** Dictionaries have it as the name of somebody or of a place. */
const isName = ({ tag }: Piece) => /^n[rstz]$/.test(tag);

/** Everybody knows how it looks: "滕王阁" is no other tower, but "琉璃塔" is any that is built so. */
const landmark: Reading = (piece) => {
  const { text } = piece;
  const [, own = ""] = /^(..+)(?:[塔楼阁宫寺庙桥]|大厦|教堂)(?:门[口前外])?$/.exec(text) ?? [];
  return own && isName(piece) && !isListed(text) && !is(meaningOf(own), "idea", "colour")
    ? [{ ...piece, meaning: { kind: "place", draws: {} } }]
    : undefined;
};

/** Of a "咖啡机" nothing is known but that it has to do with coffee. */
const beginning: Reading = (piece) => {
  const { text, tag } = piece;
  const start = [3, 2].find((long) => long < text.length && meaningOf(text.slice(0, long)));
  // There are no oranges on "橘子洲".
  const isKind = start && noun.test(tag) && tag !== "ns";
  const meaning = isKind ? meaningOf(text.slice(0, start)) : undefined;
  return is(meaning, "animal", "thing", "food") ? [{ ...piece, meaning }] : undefined;
};

/** A town or a river tells where something is from; what was built there would have to be seen. */
const town: Reading = (piece) =>
  piece.tag === "ns" && !/[楼塔寺庙桥宫洞窟墙陵碑馆]$/.test(piece.text)
    ? [{ ...piece, meaning: { kind: "place", draws: { isPlain: true } } }]
    : undefined;

const readings = [
  counting,
  coloured,
  landmark,
  known,
  clause,
  saying,
  herd,
  ending,
  beginning,
  town,
];

/** What the studio knows of a word of the dictionary, in as many pieces as it tells of. */
export function explain(piece: Piece): Piece[] {
  for (const reading of readings) {
    const found = reading(piece);
    if (found) return found;
  }
  return [piece];
}
