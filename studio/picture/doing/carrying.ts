import type { PoseName } from "../../figures/poses";
import { isVehicle, type ThingName } from "../../things/things";
import type { Word } from "../../words/readWish";

/** Whom somebody is on or held by, and the part of them: "在妈妈怀里", "在爸爸肩膀上". */
export function bearerIn(words: readonly Word[]): { bearer: Word; body: string } | undefined {
  const at = words.findIndex(
    ({ kind, part }, index) =>
      kind === "person" &&
      (part === "where" || words[index + 1]?.part === "where") &&
      /^(?:怀[里中]|肩|脖子|背上)/.test(words[index + 1]?.text ?? ""),
  );
  const [bearer, body] = words.slice(Math.max(0, at));
  // Birds sit on shoulders too.
  const isHeld = words.some((word) => word !== bearer && isChild(word));
  return at >= 0 && bearer && body && isHeld ? { bearer, body: body.text } : undefined;
}

/** How someone carries another: "背着女儿", "把儿子扛在肩上", "骑在爸爸的肩膀上", "把女儿举过头顶". */
export function carryingIn(words: readonly Word[]): "bear" | "shoulder" | "hoist" | undefined {
  const { body = "" } = bearerIn(words) ?? {};
  if (/^[肩脖]/.test(body)) return "shoulder";
  const act = words.find(({ text }) => /^[背驮扛骑坐趴举]/.test(text));
  if (!act) return undefined;
  const { by, what, text, draws } = act;
  const isOn = (body: RegExp) => words.some((word) => word.kind === "body" && body.test(word.text));
  // No child carries its mother.
  const isStrong = by?.kind === "person" && !isChild(by);
  if (text.startsWith("举")) {
    const isOther = words.some((word) => word !== by && isChild(word));
    return isStrong && isOther && !(draws.thing ?? what?.draws.thing) ? "hoist" : undefined;
  }
  const isShouldered = isStrong && text.startsWith("扛") && what && isChild(what);
  if (isShouldered || (words.some(isChild) && isOn(/[肩脖]/))) return "shoulder";
  const isOnBack = isStrong && /^[背驮]/.test(text) && what?.kind === "person";
  // Nobody is there on whose back they sit, but an elephant.
  const isPair = words.filter(({ kind }) => kind === "person").length > 1;
  return isOnBack || (isPair && isOn(/^后?背(?!后)/)) ? "bear" : undefined;
}

const isChild = ({ draws }: Word) => draws.people?.some((age) => /girl|boy/.test(age)) === true;

/** "开" is said of flowers too. */
export const isDriven = (act: string, what?: Word) =>
  /^开着?$/.test(act) && what?.draws.thing !== undefined && isVehicle(what.draws.thing);

/** Whether somebody is in or on it, and doesn't stand beside it. */
const isCarriedBy = (near: ThingName, words: readonly Word[]) =>
  words.some(
    ({ kind, text, part, what, of, isBeside, draws: { thing } }) =>
      (part === "where" && kind !== "place" && thing === near && !isBeside) ||
      (kind === "thing" && thing === near && /骑手|司机|车手/.test(of?.text ?? "")) ||
      (/^[坐乘][着在]?$/.test(text) && what?.draws.thing === near) ||
      isDriven(text, what),
  );

/** Whoever rides sits on it, whoever drives in it. */
export function rideOn(near: ThingName, act: PoseName | undefined, words: readonly Word[]) {
  const isRiding = /^(?:ride|drive|row)$/.test(act ?? "");
  const isIn = (isVehicle(near) || near === "toy 🦽") && isCarriedBy(near, words);
  if (!isRiding && !isIn) return undefined;
  if (near === "toy 🦽") return "roll";
  if (/[⛵🛶🚤]/u.test(near)) return "row";
  // Other animals are too broad for their legs.
  if (/[🐎🦕🚲🏍🛵🛴]/u.test(near)) return "ride";
  // A bus or a plane would hide whoever is in it.
  return /^car|^(?:racer|excavator|bulldozer)$|[🚜🛺]/u.test(near) ? "drive" : undefined;
}

/** What has no roof and no sail before those who are in it. */
export const openIn = (ride: PoseName | undefined, near: ThingName): ThingName =>
  ride === "drive" && near === "car" ? "cabrio" : ride === "row" ? "toy 🛶" : near;
