import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Age } from "../figures/person";
import { rowsIn } from "./lists";

const signs = new Map(rowsIn(readFileSync(join(__dirname, "self.txt"), "utf8").split("\n")));
/** Whether a text has a word of a row. */
const has = (row: string, text: string) => signs.get(row)!.some((word) => text.includes(word));

/** Whether a text tells of what nobody does as a child. */
export const isGrown = (text: string) => has("grown", text);

const elder = /爸|妈(?!的)|父亲|母亲|爷爷|奶奶|我[爷奶](?!茶)|外[公婆]|姥[姥爷]|老师/;
/** Beside their parents and teachers girls and boys are children. */
export const isAmongElders = (text: string) => elder.test(text) && !isGrown(text);

/** Who "我" is, by all that a text tells of them and theirs; `usual` is who they are if it tells nothing. */
export function selfIn(text: string, usual: "woman" | "man"): Age {
  const own = text.match(/我[^，。！？\n]{0,10}/g) ?? [];
  const isHers = has("wife", text) || has("hers", own.join());
  if (has("grandchild", text) && !/[爷奶姥]|外[公婆]/.test(text))
    return isHers ? "grandmother" : "grandfather";
  const isChild =
    has("pupil", text) ||
    /我(?:今年|才)?[六七八九十]岁/.test(text) ||
    (isAmongElders(text) && !has("household", text));
  if (isChild) return has("hers", text) ? "girl" : "boy";
  // "我老婆怀孕了": her husband tells of it.
  if (has("husband", text)) return "man";
  return isHers || (usual === "woman" && !has("man", text)) ? "woman" : "man";
}
