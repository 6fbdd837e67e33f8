import { commerceTool } from "@/commerce/catalog/commerceTools";
import { nameInChinese, nameInEnglish, prepareDictionary } from "../../../studio/studio";
import { productIn, shopIn } from "./productName";
import { isDirected } from "./screenplay";
import { readSelling } from "./sellingText";

/** Names that cameras, phones and the tools of this service give say nothing. */
const nameless =
  /^(?:.+-\d{8}-\d{6}$|img|dsc|pxl|image|photo|screenshot|wx|mmexport|(?:微信|屏幕)?截图|微信图片|[主白详][^图]{0,2}图|商品图?|图片?|照片|未命名|\d|[_-])+/i;

const isChinese = (text: string) => /\p{Script=Han}/u.test(text);

/** Some files have their ending twice. */
export const withoutEnding = (fileName: string) => fileName.replace(/(?:\.[a-z]\w{1,4})+$/i, "");

const bareName = (fileName: string) =>
  withoutEnding(fileName)
    // "拿铁 (1)" is its second copy, and nobody says "（新款）".
    .replace(/\s*[（(][^（()）]*[)）]/g, "")
    .replace(nameless, "")
    .replace(/[\d\s_-]+$/, "")
    .trim();

/**
 * What its owner calls the product on a picture. Letters among digits are only the number of a file, and whoever writes
 * a name that nobody knows begins it with a capital.
 */
export function givenName(fileName: string): string | undefined {
  const own = bareName(fileName);
  if (own === "") return undefined;
  if (isChinese(own)) return own;
  return nameInChinese(own) ?? (/^[A-Z][A-Za-z ]{2,}$/.test(own) ? own : undefined);
}

const longestName = { chinese: 8, other: 20 };

/** Short enough for a line of a template, and for one breath. */
const short = (name: string) =>
  [...name].slice(0, isChinese(name) ? longestName.chinese : longestName.other).join("");

/** "双铃超响" praises a part of what the picture calls a clock; "苹果脆甜" praises the apple itself. */
const isPartOf = (given: string, told: string, text: string) =>
  /^[\p{L}\p{N}]/u.test(text.split(told)[1] ?? "") &&
  !told.includes(given) &&
  productIn(given) !== undefined;

/**
 * What a film calls its product: as the shop's text does, or else as its owner calls the picture. Nothing where neither
 * is sure: what a photo looks like is a guess, and nobody wants to hear a wrong name.
 */
export async function nameIn(text: string, fileName = "", toolId?: number): Promise<string> {
  const { name } = readSelling(text);
  if (name) return name;
  // Only what isn't Chinese needs the dictionary, and nobody else waits while it opens.
  if ([text, bareName(fileName)].some((one) => one !== "" && !isChinese(one)))
    await prepareDictionary();
  const isShop = toolId !== undefined && commerceTool(toolId).shows === "shop";
  // "先拍苹果特写" begins with what the camera does.
  const told = isDirected(text) ? undefined : isShop ? shopIn(text) : productIn(text);
  const given = short(givenName(fileName) ?? "");
  if (told && (isShop || !isPartOf(given, told, text))) return told;
  const isForeign = text !== "" && !isChinese(text) && isChinese(given);
  return isForeign ? (nameInEnglish(given) ?? "") : given;
}
