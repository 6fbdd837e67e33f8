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

/** Whether somebody is told to be on or in it: "坐着热气球", "坐在月亮上". */
function isOnIt({ text, at }: Word, telling: Telling): boolean {
  const [said, next] = [telling.text.slice(0, at), telling.text.slice(at + text.length)];
  return (
    /[坐乘搭骑][着上]?(?:一?[个只架])?$/.test(said) ||
    (/^[上里]/.test(next) && /[坐躺站睡趴][在着][^，。；！？\n]{0,4}$/.test(said)) ||
    /^[上里][^，。；！？\n]?[坐躺站睡趴]/.test(next)
  );
}

/** Whether what is there has the hair, the colour or the light that a word tells of. */
export function isAsTold(word: Word, plan: Plan, telling: Telling): boolean {
  const { marks, subject, hair } = plan;
  const { kind, draws, of, part, at } = word;
  // Nobody draws a hand without anyone, or the ears of a cat on somebody's head.
  if (kind === "body")
    return (
      !/[戴长][着上了出]?(?!在)[^，。；！？\n]{0,4}$/.test(telling.text.slice(0, at)) &&
      (part !== "subject" || !/view|room/.test(subject.kind))
    );
  // There are hands that nobody here has.
  if (kind === "style") return Object.keys(draws).length > 0;
  // Stars are in the sky, and not in a bottle; snow is seen through a window, too.
  const { land } = draws;
  const isFalling = draws.weather === "snow" && marks.has("snow");
  // Indoors the light and the clothes tell of it.
  if (kind === "season" && marks.has("room")) return true;
  if (land && part !== "of" && !isFalling && !land.some((name) => marks.has(name))) return false;
  if (kind === "hour" && (draws.isSky || !draws.mood) && isOnIt(word, telling))
    return !isAnyoneOn(plan) || marks.has("moon");
  if (kind === "hair" && draws.hair && /person|animal/.test(subject.kind)) return isCut(word, hair);
  if (draws.isSky && part === "subject")
    return marks.has("window") || ![...marks].some((name) => name in indoors);
  // Only what people have, or what stands alone, is made of glass.
  if (draws.isCrystal && of?.draws.thing) return /thing|person/.test(subject.kind);
  // Rooms are furnished as they are today, wherever one lives.
  if (draws.isWanted) return subject.kind !== "room";
  // Somebody has to be it, and a room can't.
  if (draws.isMascot) return !/view|room/.test(subject.kind);
  return kind !== "colour" || draws.tint === undefined || isDyed(word, plan, telling);
}

/** Whether what a colour tells of can have it. */
function isDyed(word: Word, { subject, marks }: Plan, telling: Telling): boolean {
  const { draws, of } = word;
  if (isInk(word, telling)) return true;
  // Nothing sticks to anybody: "嘴上全是奶油".
  if (of?.kind === "body" && of.part === "where") return false;
  const { animal, thing, land } = of?.draws ?? {};
  // Robots and dragons come in one colour.
  if (animal && !isBreed(animal)) return false;
  // The eyes of animals are dark.
  if (isEye(of)) return subject.kind === "person" || draws.tint === "black" || draws.tint === 70;
  // Plates below food are white, and the bowl of rice is red.
  if (thing === PLATE) return draws.tint === (marks.has("toy 🍚") ? 25 : "white");
  // "金黄的烤鸭" tells how it looks anyway.
  if (thing && marks.has(thing)) return !hasOwnColours(thing) || of?.kind === "food";
  return !land || land.some((name) => canHave(name, draws.tint));
}
