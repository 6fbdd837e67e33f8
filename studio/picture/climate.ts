import type { CostumeName } from "../clothes/costumes";
import { type Age, isChild } from "../figures/person";
import type { Word } from "../words/readWish";

export const isNewYear = ({ text }: Word) =>
  /^(?:[过新]年|新?春节?|除夕|元宵节?|(?:大?年)?三十.?|大年.*|拜年|年夜饭)$/.test(text);

const isWintry = (word: Word) =>
  /[冬雪]/.test(word.text) || word.draws.weather === "snow" || isNewYear(word);

/** Whether people are in a room: not where a shop or a park is named as well. */
const isInside = ({ kind, draws: { room, setting } }: Word) =>
  kind !== "person" && (room !== undefined || setting === "room");

/** What suits the weather that words tell of; undefined where anything does. */
export function forWeather(words: readonly Word[], age: Age): readonly CostumeName[] | undefined {
  if (words.some(isWintry)) {
    if (words.some(isInside)) return isChild(age) ? ["knit", "hoodie"] : ["knit", "cardigan"];
    return isChild(age) ? ["padded"] : ["coat", "padded"];
  }
  if (words.some(({ draws }) => draws.weather === "rain")) return ["hoodie", "shirt", "knit"];
  return undefined;
}
