import { commerceTool } from "@/commerce/catalog/commerceTools";
import { nameInChinese, nameInEnglish } from "../../../studio/studio";
import type { ShopPicture } from "./goodsPictures";
import { productIn, shopIn } from "./productName";
import { isDirected } from "./screenplay";
import { readSelling } from "./sellingText";

/** Names that cameras and phones give say nothing. */
const nameless =
  /^(?:img|dsc|pxl|image|photo|screenshot|wx|mmexport|微信图片|[主白详][^图]{0,2}图|商品图?|图片?|照片|未命名|\d|[_-])+/i;

const isChinese = (text: string) => /\p{Script=Han}/u.test(text);

/** Some files have their ending twice. */
export const withoutEnding = (fileName: string) => fileName.replace(/(?:\.[a-z]\w{1,4})+$/i, "");

/**
 * What its owner calls the product on a picture. Letters among digits are only the number of a file, and whoever writes
 * a name that nobody knows begins it with a capital.
 */
export function givenName(fileName: string): string | undefined {
  const own = withoutEnding(fileName)
    .replace(nameless, "")
    .replace(/[\d\s_-]+$/, "")
    .trim();
  if (isChinese(own)) return own;
  return nameInChinese(own) ?? (/^[A-Z][A-Za-z ]{2,}$/.test(own) ? own : undefined);
}

const longestName = { chinese: 8, other: 20 };

/** Short enough for a line of a template, and for one breath. */
const short = (name: string) =>
  [...name].slice(0, isChinese(name) ? longestName.chinese : longestName.other).join("");

/**
 * What a film calls its product: as the shop's text does, or else as its owner calls the picture. Nothing where neither
 * is sure: what a photo looks like is a guess, and nobody wants to hear a wrong name.
 */
export function nameIn(text: string, [picture]: readonly ShopPicture[], toolId?: number): string {
  const { name } = readSelling(text);
  const isShop = toolId !== undefined && commerceTool(toolId).shows === "shop";
  // "先拍苹果特写" begins with what the camera does.
  const told = name || (isDirected(text) ? undefined : isShop ? shopIn(text) : productIn(text));
  if (told || !picture) return told ?? "";
  const given = short(givenName(picture.file.record.name) ?? "");
  const isForeign = text !== "" && !isChinese(text) && isChinese(given);
  return isForeign ? (nameInEnglish(given) ?? "") : given;
}
