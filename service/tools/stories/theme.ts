import type { Piece } from "../../../studio/studio";
import { peopleIn, readWish, type Wish } from "../../texts/wish";
import { commonWords } from "./books";

/** "木匠" and "将军" live in old times. */
export const isOld = (text: string) => commonWords("从前的人").some((word) => text.includes(word));

const isFamily = ({ text }: Piece) =>
  commonWords("家里人").some((relative) => text === relative || text === `${relative}家`);

/** Who of a family a theme is about; "姥姥家的枣树" is about her as well. */
export const relativeIn = ({ pieces }: Wish): string | undefined =>
  pieces.find(isFamily)?.text.replace(/家$|^(?=[爸妈]$)/, (end) => (end ? "" : "我"));

/** "小火车" and "小雨滴" are somebody in a fairy tale. */
function smallThingIn({ pieces }: Wish): string | undefined {
  const index = pieces.findIndex(({ text }) => text.startsWith("小"));
  const { text = "" } = pieces[index] ?? {};
  return text === "小" ? text + (pieces[index + 1]?.text ?? "") : text || undefined;
}

/** Whom a theme is about: who comes before all that is done, or whom all of it only describes. */
export function heroIn(theme: Wish, isFairy: boolean): string | undefined {
  const people = peopleIn(theme).filter(
    ({ text, meaning }) =>
      !commonWords(isFairy ? "童话里的配角" : "财主").includes(text) &&
      (isFairy || meaning?.kind !== "animal"),
  );
  const deed = theme.pieces.find(({ tag, meaning }) => /^v/.test(tag) || meaning?.kind === "act");
  const hero =
    people.find(({ at }) => at < (deed?.at ?? theme.text.length)) ??
    people.find(({ at }) => theme.text[at - 1] === "的");
  return hero?.text ?? (isFairy && peopleIn(theme).length === 0 ? smallThingIn(theme) : undefined);
}

/** How somebody is called after their name; whoever lives in a fairy tale and is no child is "它". */
export function pronounOf(name: string, isFairy: boolean): string {
  if (/^[我他她]$/.test(name)) return name;
  const [someone] = peopleIn(readWish(name));
  if (isFairy && someone?.meaning?.kind !== "person") return "它";
  return commonWords("女的").some((sign) => name.includes(sign)) ? "她" : "他";
}
