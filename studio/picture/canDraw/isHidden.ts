import type { HairStyle } from "../../figures/hair";
import { indoors } from "../../places/indoors";
import { canHave } from "../../places/land";
import { hasOwnColours } from "../../things/things";
import type { Telling, Word } from "../../words/readWish";
import { isBreed } from "../casting/creatures";
import { PLATE } from "../casting/still";
import { isInk } from "../paints";
import { isEye } from "../wardrobe";
import { isAnyoneOn, type Plan } from "./plan";

/** Whether somebody is told to be on or in something: "坐着热气球", "坐在月亮上". */
function isOnIt({ text, at }: Word, telling: Telling): boolean {
  const [said, next] = [telling.text.slice(0, at), telling.text.slice(at + text.length)];
  return (
    /[坐乘搭骑][着上]?(?:一?[个只架])?$/.test(said) ||
    (/^[上里]/.test(next) && /[坐躺站睡趴][在着][^，。；！？\n]{0,4}$/.test(said)) ||
    /^[上里][^，。；！？\n]?[坐躺站睡趴]/.test(next)
  );
}

/** Hair that goes by several names. */
const cuts: Partial<Record<HairStyle, RegExp>> = {
  bob: /bob|short|swept|bowl/,
  long: /long|waves|bangs|maiden|court|topknot/,
  bangs: /bangs|bowl|tail|twins/,
  bun: /bun|court|topknot|maiden/,
};

/** Whether somebody has their hair so; "白发" tells of no cut. */
const isCut = ({ text, draws: { hair: cut = "long" } }: Word, hair: Plan["hair"]) =>
  (cut === "long" && !/[长直]/.test(text)) ||
  hair.some((own) => own === cut || cuts[cut]?.test(own));

/** What one would see that is no thing by itself: the moon, the manner of a room, or the colour of something. */
export function isHidden(word: Word, plan: Plan, telling: Telling): boolean {
  const { places, subject, things, hair } = plan;
  const { kind, draws, of, part } = word;
  // Nobody draws a hand without anyone.
  if (kind === "body" && part === "subject") return /view|room/.test(subject.kind);
  // There are hands that nobody here has.
  if (kind === "style") return Object.keys(draws).length === 0;
  // Nobody gets up to the moon or into a balloon.
  if (kind === "hour" && (draws.isSky || !draws.mood) && isOnIt(word, telling))
    return isAnyoneOn(plan) && !places.has("moon");
  if (kind === "hair" && draws.hair && /person|animal/.test(subject.kind))
    return !isCut(word, hair);
  if (draws.isSky && part === "subject")
    return (
      !places.has("window") && [...places].some((name) => name !== undefined && name in indoors)
    );
  // Only what people have, or what stands alone, is made of glass.
  if (draws.isCrystal && of?.draws.thing) return !/thing|person/.test(subject.kind);
  // Somebody has to be it, and a room can't.
  if (draws.isMascot) return /view|room/.test(subject.kind);
  // All animals are friendly.
  if (kind === "feeling") return (draws.smile ?? 1) < 0.2 && of?.draws.animal !== undefined;
  // Rooms are furnished as they are today, wherever one lives.
  if (kind === "idea") return draws.isWanted === true && subject.kind === "room";
  if (kind !== "colour" || draws.tint === undefined || isInk(word, telling)) return false;
  // Robots and dragons come in one colour.
  const { animal } = of?.draws ?? {};
  if (animal && !isBreed(animal)) return true;
  // The eyes of animals are dark.
  if (isEye(of)) return subject.kind !== "person" && draws.tint !== "black" && draws.tint !== 70;
  const { thing, land } = of?.draws ?? {};
  // Plates below food are white, and the bowl of rice is red.
  if (thing === PLATE) return draws.tint !== (things.has("toy 🍚") ? 25 : "white");
  // "金黄的烤鸭" tells how it looks anyway.
  if (thing && things.has(thing)) return hasOwnColours(thing) && of?.kind !== "food";
  return land?.every((name) => !canHave(name, draws.tint)) ?? false;
}
