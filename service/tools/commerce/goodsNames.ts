import { type GoodsKey, salesTalk } from "@/commerce/catalog/goods";
import { templateSources } from "@/commerce/catalog/templateSources";
import { nameInChinese, nameInEnglish } from "../../../studio/studio";
import { goodsLooks } from "../../assets/samples/commerce";
import type { Workshop } from "../../orders/family";
import { type Subject, subjectOf } from "../scripts/subject";
import { asUsed, type ShopPicture } from "./goodsPictures";
import { productIn, shopIn } from "./productName";
import { readSelling } from "./sellingText";

const keys = [...new Set(templateSources.map(({ goods }) => goods))];

/** Names that cameras and phones give say nothing. */
const nameless =
  /^(?:img|dsc|pxl|image|photo|screenshot|wx|mmexport|微信图片|[主白详][^图]{0,2}图|商品图?|图片?|照片|未命名|\d|[_-])+/i;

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

/** What its owner calls the product on a picture. Letters among digits are only the number of a file. */
function givenName(subject: Subject): string | undefined {
  const own = ownName(subject);
  if (isChinese(own)) return own;
  if (/^[a-z]{3,}$/i.test(own)) return nameInChinese(own) ?? own;
  return /^[a-z][a-z ]{2,}$/i.test(own) ? own : undefined;
}

/** What the product on a picture is called: by its owner, or else by whoever looks at it. */
export function nameOf(subject: Subject, toolId = 0): string {
  const given = givenName(subject);
  if (given) return given;
  // The car before a shop says nothing of it.
  if (toolId === shopTool) return "这家小店";
  const { seen, colour } = subject;
  return seen && seen !== "人" ? seen : `${colour}好物`;
}

const longestName = { chinese: 8, other: 20 };

/** Short enough for a line of a template, and for one breath. */
const short = (name: string) =>
  [...name].slice(0, isChinese(name) ? longestName.chinese : longestName.other).join("");

export const shortNameOf = (subject: Subject, toolId?: number) => short(nameOf(subject, toolId));

/**
 * What a film calls its product: as the shop's text does, or else as its owner calls the picture. Nothing where neither
 * is sure: what a photo looks like is a guess, and nobody wants to hear a wrong name.
 */
export async function nameIn(
  text: string,
  [picture]: readonly ShopPicture[],
  workshop: Workshop,
  toolId?: number,
): Promise<string> {
  const { name } = readSelling(text);
  const told = name || (toolId === shopTool ? shopIn(text) : productIn(text));
  if (told || !picture) return told ?? "";
  const given = short(givenName(await subjectOf(asUsed(picture), workshop)) ?? "");
  const isForeign = text !== "" && !isChinese(text) && isChinese(given);
  return isForeign ? (nameInEnglish(given) ?? "") : given;
}
