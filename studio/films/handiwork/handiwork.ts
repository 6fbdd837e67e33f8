import type { Pose } from "../../figures/body";
import { poses } from "../../figures/poses";
import type { Brief } from "../../picture/brief";
import { type Colour, hex } from "../../renderer/colour";
import { holdOf } from "../../things/holding";
import type { ThingName } from "../../things/things";
import type { Telling, Word } from "../../words/readWish";
import type { becoming } from "./becoming";

/** What becomes of a thing under hands: its pieces come, go or change places, signs appear on it, or it is another. */
export interface Handiwork {
  way: "made" | "moved" | "given" | "written" | "painted" | "uncovered" | keyof typeof becoming;
  thing: ThingName;
  /** What is written, and whether on red paper. */
  words?: string | undefined;
  isRed?: boolean;
  /** On a board before which they stand. */
  isUpright?: boolean;
  /** What is poured. */
  tint?: Colour | undefined;
}

/** By what is told, by how somebody is, and by what they have. */
const ways = [
  ["given", /./, /^give$/, /./],
  ["putOut", /吹[^，]*(?:蜡烛|[灭熄])/, /./, /^(?:candle|toy 🎂)$/u],
  ["lit", /点[^，]*蜡烛/, /./, /^(?:candle|toy 🎂)$/u],
  ["parted", /[掰撕剥]/, /./, /./],
  ["uncovered", /[掀揭打]开/, /./, /^(?:buns|wok|hotpot)|pot /],
  ["swung", /开/, /^knock$/, /🚪/u],
  ["opened", /拆|[打掀揭]开/, /./, /🎁|📦/u],
  ["poured", /./, /^pour$/, /./],
  ["moved", /./, /./, /^chess$|[🀄🃏]/u],
  ["bitten", /[吃啃咬]/, /^bite$/, /./],
  ["made", /./, /^(?:craft|handle|plant|cook)$/, /./],
  ["made", /./, /./, /^(?:knitting|sewing|mending|papercut)$/],
] as const;

/** Tea and what else a text pours, by its colour. */
const liquids = [
  [/奶(?!茶)/, hex("#fdf8ee")],
  [/咖啡|可乐|酱油/, hex("#3c2010")],
  [/橙|橘|芒果|果汁/, hex("#f2a024")],
  [/红酒/, hex("#7a1024")],
  [/水(?!果)/, hex("#cfe6f2")],
] as const;

/** What the deed of a picture does to a thing. */
export function handiworkIn({ text, words }: Telling, { subject }: Brief): Handiwork | undefined {
  if (subject.kind !== "person") return undefined;
  const { pose, laid = [] } = subject;
  // What lies beside a board is what is cut; vegetables are on it.
  const isCut = subject.holds === "cutting" && laid[0] !== undefined;
  const { brings }: Pose = poses[pose](0);
  const thing = isCut ? laid[0] : (subject.holds ?? brings);
  const isPainted = ({ at }: Word) => /画[了着]?(?:一?[幅只个朵张座棵])?$/.test(text.slice(0, at));
  const painted = words.find((word) => word.draws.thing && isPainted(word))?.draws.thing;
  if (painted || pose === "paint") return { way: "painted", thing: painted ?? "sunflower" };
  if (/^(?:write|chalk)$/.test(pose)) return written(text, pose === "chalk");
  const [way] =
    ways.find(
      ([, told, poses, things]) => told.test(text) && poses.test(pose) && things.test(thing ?? ""),
    ) ?? [];
  if (!way || !thing) return undefined;
  if (isCut) return { way: "parted", thing };
  if (way === "poured") return { way, thing, tint: liquids.find(([name]) => name.test(text))?.[1] };
  // What is on a plate stays whole while people eat.
  return way === "bitten" && holdOf(thing).grip === "table" ? undefined : { way, thing };
}

/**
 * Whoever paints something has none of it, but a brush before an easel; what is poured is in its jug, and a cake that
 * is blown at has candles.
 */
export function atWork(brief: Brief, { way, thing }: Handiwork): Brief {
  const { subject } = brief;
  if (subject.kind !== "person") return brief;
  const free = { ...subject, near: undefined, also: undefined, laid: [] };
  if (way === "painted") return { ...brief, subject: { ...free, pose: "paint", holds: "brush" } };
  if (way === "poured") return { ...brief, subject: free };
  if (way === "uncovered") {
    const cook = { ...free, pose: "cook", legs: undefined, shot: "half" } as const;
    return { ...brief, weather: "steam", subject: cook };
  }
  if (subject.holds === "cutting" && way === "parted")
    return { ...brief, subject: { ...free, holds: thing, also: "toy 🔪" } };
  return /^(?:lit|putOut)$/.test(way) ? { ...brief, isBirthday: true } : brief;
}

function written(text: string, isUpright: boolean): Handiwork {
  const [, words] = /写[^，。]{0,3}?[“"]?(\p{Script=Han}{1,4}?)[”"]?[大个]?字/u.exec(text) ?? [];
  const isRed = /红纸|福|春联|对联|喜/.test(text);
  // Of a couplet for the New Year one sees its first sign.
  const [sign = words] = isRed && !words ? (/[春福喜]/.exec(text) ?? ["福"]) : [];
  return { way: "written", thing: "toy 📄", words: sign, isRed, isUpright };
}
