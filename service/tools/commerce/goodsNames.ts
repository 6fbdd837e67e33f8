import { type GoodsKey, salesTalk } from "@/commerce/catalog/goods";
import { templateSources } from "@/commerce/catalog/templateSources";
import { nameInChinese } from "../../../studio/studio";
import { goodsLooks } from "../../assets/samples/commerce";
import type { Workshop } from "../../orders/family";
import { type Subject, subjectOf } from "../scripts/subject";
import { asUsed, type ShopPicture } from "./goodsPictures";
import { readSelling } from "./sellingText";

const keys = [...new Set(templateSources.map(({ goods }) => goods))];

/** Names that cameras and phones give say nothing. */
const nameless =
  /^(?:img|dsc|pxl|image|photo|screenshot|wx|mmexport|微信图片|商品图?|图片?|照片|\d|[_-])+/i;

const ownName = ({ called = "" }: Subject) =>
  called
    .replace(nameless, "")
    .replace(/[\d\s_-]+$/, "")
    .trim();

/** The kind of goods that a picture is said to show, if the catalog has such. */
export function goodsLike(subject: Subject): GoodsKey | undefined {
  const own = ownName(subject);
  const isCalled = (name = "") => name !== "" && own.includes(name);
  return (
    keys.find((key) => isCalled(salesTalk(key).name)) ??
    keys.find((key) => isCalled(goodsLooks[key].split(" ")[0]))
  );
}

const isChinese = (text: string) => /\p{Script=Han}/u.test(text);

/** Its films lead into a shop. */
export const shopTool = 6;

/** What the product on a picture is called: by its owner, or else by whoever looks at it. */
export function nameOf(subject: Subject, toolId = 0): string {
  const own = ownName(subject);
  if (isChinese(own)) return own;
  // Letters among digits are the number of a file, and single words may have a Chinese name.
  if (/^[a-z]{3,}$/i.test(own)) return nameInChinese(own) ?? own;
  if (/^[a-z][a-z ]{2,}$/i.test(own)) return own;
  // The car before a shop says nothing of it.
  if (toolId === shopTool) return "这家小店";
  const { seen, colour } = subject;
  return seen && seen !== "人" ? seen : `${colour}好物`;
}

const longestName = { chinese: 8, other: 20 };

/** Short enough for a line of a template, and for one breath. */
export function shortNameOf(subject: Subject, toolId?: number): string {
  const name = nameOf(subject, toolId);
  const most = isChinese(name) ? longestName.chinese : longestName.other;
  return [...name].slice(0, most).join("");
}

/** What a film calls its product: as the shop's text does, or else by what the first picture shows. */
export async function nameIn(
  text: string,
  [picture]: readonly ShopPicture[],
  workshop: Workshop,
  toolId?: number,
) {
  const { name } = readSelling(text);
  if (name || !picture) return name;
  return shortNameOf(await subjectOf(asUsed(picture), workshop), toolId);
}
