import { isDeed, peopleIn, readWish, textOf, type Wish } from "../../texts/wish";
import { commonWords } from "./books";

/** "木匠" and "将军" live in old times. */
export const isOld = (text: string) => commonWords("从前的人").some((word) => text.includes(word));

/** Who of a family a theme is about; "姥姥家的枣树" is about her as well. */
export function relativeIn({ pieces }: Wish): string | undefined {
  const family = commonWords("家里人");
  const relative = pieces.find(({ text }) => family.includes(text.replace(/(?<=.)家$/, "")));
  return relative?.text.replace(/家$|^(?=[爸妈]$)/, (end) => (end ? "" : "我"));
}

/** "小火车" and "小雨滴" are somebody in a fairy tale. */
function smallThingIn({ pieces }: Wish): string | undefined {
  const at = pieces.findIndex(({ text }) => text.startsWith("小"));
  return textOf(pieces.slice(at, at + (pieces[at]?.text === "小" ? 2 : 1))) || undefined;
}

/** Whom a theme is about: who comes before all that is done, or whom all of it only describes. */
export function heroIn(theme: Wish, isFairy: boolean): string | undefined {
  const people = peopleIn(theme).filter(
    ({ text, at, meaning }) =>
      !commonWords(isFairy ? "童话里的配角" : "财主").includes(text) &&
      !["place", isFairy ? "" : "animal"].includes(meaning?.kind ?? "none") &&
      // "和闺蜜吵架" is told by somebody else.
      !(at === 1 && "和跟与陪帮给替".includes(theme.text.charAt(0))),
  );
  const deeds = theme.pieces.filter(isDeed);
  // The first word of "修车师傅发现…" and "一个急诊护士遇见…" only says who it is.
  const isName = deeds.length > 1 && "个位名".includes(theme.text.charAt((deeds[0]?.at ?? 0) - 1));
  const begins = deeds[isName ? 1 : 0]?.at ?? theme.text.length;
  const hero =
    people.find(({ at }) => at < begins) ?? people.find(({ at }) => theme.text[at - 1] === "的");
  // "装修工" and "幼儿园老师" are called so, and not "工".
  const name = hero && theme.text.slice(0, hero.at + hero.text.length);
  if (name && theme.pieces[0]?.tag !== "a" && /^[^的和跟与个位在]{2,5}$/.test(name)) return name;
  return hero?.text ?? (isFairy && peopleIn(theme).length === 0 ? smallThingIn(theme) : undefined);
}

/** How somebody is called after their name; whoever lives in a fairy tale and is no child is "它". */
export function pronounOf(name: string, isFairy: boolean): string {
  if (/^[我他她]$/.test(name)) return name;
  const [someone] = peopleIn(readWish(name));
  if (isFairy && someone?.meaning?.kind !== "person") return "它";
  return commonWords("女的").some((sign) => name.includes(sign)) ? "她" : "他";
}

/**
 * Two brothers can't take the place of one, no child that of a lover, and no father-in-law that of a father; in fairy
 * tales all are children.
 */
export const isOneAdult = (name = "", isFairy = false) =>
  !["好几个", isFairy ? "" : "孩子和公婆"].flatMap(commonWords).some((sign) => name.includes(sign));
