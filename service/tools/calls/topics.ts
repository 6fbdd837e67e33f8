import { bookOf } from "../../texts/bookTexts";

const said = (part: string) => (bookOf("通话").get(part) ?? []).map(({ text }) => text);

/** What the assistant leads people through, a step for each answer. The next one fits whatever is said to it. */
export const topics = said("话题").map((topic) => topic.split("\n"));

/** Whoever has dialled hears at once that someone is there. */
export const greeting = said("招呼").join("");

/** Stands before each step, by what has happened. */
export const beginnings = {
  change: said("换话题"),
  interrupted: said("被打断"),
  short: said("答得短"),
  long: said("答得长"),
};
