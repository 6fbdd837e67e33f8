import type { Kind } from "./meanings";
import { shop } from "./placeWords";
import { isAlive, isGoods } from "./roles";
import { isSubject, type Telling, type Word } from "./telling";

/** "给孩子做睡前故事封面" tells what the picture is for. */
const purpose =
  /^[^，。；！？：\n]*(?:封面|海报|插[图画]|配图|贺卡|绘本|壁纸|挂图|课件|传单|朋友圈|公众号)[^，。；！？：\n]{0,2}(?:$|[，。；！？\n])/;

/** Somebody gets a picture of something else: "给儿子画个消防车". */
const ordered =
  /^[^，。；！？\n]{1,4}(?:画|来|做|弄|整|搞|设计)一?[个张幅只条台辆匹头](?![^，。]*[像照她他])/;

/** What an order tells of, and no picture shows. Whose portrait it is to be is seen. */
const ordering = new Set<Kind | undefined>(["place", "plant", "food", "thing", "act", undefined]);

/** A telling without what only tells who orders its picture, or what for. */
export function withoutOrder({ text, words, deeds }: Telling): Telling {
  const heading = headingIn(text, words);
  const start = orderIn(text, words, heading);
  const isThing = ({ kind, part }: Word) =>
    part === "subject" && /^(?:animal|plant|food|thing)$/.test(kind ?? "");
  const isOrder = (behind: string) =>
    purpose.test(behind) || (ordered.test(behind) && words.some(isThing));
  const isTold = ({ at, kind, part }: Word) =>
    !(part === "for" && kind === "person" && isOrder(text.slice(at))) &&
    !(at < heading && kind === "act") &&
    (at >= start || !ordering.has(kind));
  return { text, words: words.filter(isTold), deeds: deeds.filter(({ act }) => isTold(act)) };
}

/** How long the part of a wish is that only tells who orders it, or what for. */
function orderIn(text: string, words: readonly Word[], heading: number): number {
  // "公司团建：四个人站在山顶": a heading tells no place where another one follows.
  if (heading && words.some(({ at, kind }) => at >= heading && kind === "place")) return heading;
  // "公司团建，四个人站在山顶" and "女装店，一位女生站在街边": whoever is elsewhere isn't in that shop.
  const [name = ""] = /^[^，。；：！？\s]+(?=，)/.exec(text) ?? [];
  const isElsewhere = ({ at, kind, draws: { setting = "room" } }: Word) =>
    kind === "place" &&
    setting !== "room" &&
    /^[^。！？\n]+，[^。！？\n]*在$/.test(text.slice(0, at));
  const isRoom = ({ at, kind, draws }: Word) =>
    at === 0 && kind === "place" && draws.setting === "room";
  // "老街上的面包店，猫趴在台阶上" tells where they are, and "桌上一把茶壶，在雪山前" of a pot.
  const isSeen = (word: Word) => word.at < name.length && (isAlive(word) || isGoods(word));
  const isOrderer =
    !/[上里中边旁口]的/.test(name) &&
    (shop.test(name) || (words.some(isRoom) && !words.some(isSeen)));
  return isOrderer && words.some(isElsewhere) ? name.length : 0;
}

/** How long the title of a wish is that names nobody: "高考加油！", "露营海报背景，". */
function headingIn(text: string, words: readonly Word[]): number {
  const [{ length } = ""] =
    /^[^，。；！？：:\n]{2,14}(?:[：:！]|(?<=[图画卡]|海报|封面|背景|头像|宣传)，)/.exec(text) ??
    [];
  // "四幅画，挂在客厅里" is about them.
  const isAfter = (word: Word) =>
    word.at >= length && (isSubject(word) || (word.kind === "place" && word.part !== "where"));
  return words.some(isAfter) && !words.some((word) => word.at < length && isAlive(word))
    ? length
    : 0;
}
