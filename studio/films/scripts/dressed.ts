import type { Brief } from "../../picture/brief";
import type { Role } from "../../words/people";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { seenIn } from "../../words/seen";

const modern = /^(?:apron|suit|shirt|doctor|sport|hoodie)$/;

/** Where a story plays, and when. */
type Times = Pick<Brief, "room"> & { isOld: boolean; isTale: boolean };

/** What is told, and what people wear for it. */
export function dressed(telling: Telling, roles: readonly Role[], { isOld, isTale, room }: Times) {
  const { words, deeds } = telling;
  const wearing = (own: string) => ({ ...telling, words: [...words, ...readWish(own).words] });
  const seen = seenIn(telling).filter(({ draws }) => draws.costume);
  // Nobody sells fruit in their best suit, or stands in their own shop in it.
  const isShop = /shop|restaurant|tavern|cafe|salon/.test(room ?? "");
  for (const word of words) {
    const isSeller =
      (isShop && /老板|店长/.test(word.text)) ||
      deeds.some(({ who, what }) => who === word && what?.kind === "food");
    if (word.draws.costume === "suit" && isSeller) word.draws = { ...word.draws, costume: "apron" };
  }
  if (!isOld && seen.every(({ kind }) => kind !== "clothing")) {
    // Neither does anybody cook in it.
    const isCook = ({ kind, draws: { pose, thing } }: Word) =>
      kind === "act" &&
      (pose === "cook" || /^(?:wok|grill|oven|kneading|dumplings|cutting)$/.test(thing ?? ""));
    if (words.some(isCook)) return wearing("围裙");
    // Nobody rides in a long skirt.
    if (words.some(({ draws }) => draws.pose === "ride")) {
      for (const word of words)
        if (word.kind === "place") word.draws = { ...word.draws, costume: undefined };
      return wearing("T恤");
    }
  }
  const isTold = seen.some(
    ({ kind, draws }) =>
      /clothing|act/.test(kind ?? "") ||
      // Nobody trains in a pullover.
      (kind === "place" && draws.room === "gym") ||
      // Long ago nobody wore what sellers wear today.
      (kind === "person" && !(isOld && modern.test(draws.costume ?? ""))),
  );
  const isAnimal = roles.every(({ age }) => age === "animal");
  if (isTold || (isAnimal && !isTale)) return telling;
  return wearing(isAnimal ? "T恤" : isOld ? "汉服" : "");
}
