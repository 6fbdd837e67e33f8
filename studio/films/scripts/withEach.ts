import { readWish } from "../../words/readWish";

const nobody = new Map();

/** "一个摔倒了，另一个扶起他": not what they are, but what each of the two does. */
const first = /(?<=[，。！？；上里])一个(?=[^，。！？；的]{2,}[，。！？；])/;

/** Gives each of two a name where a story tells them apart: "两个男孩…，一个摔倒了，另一个…". */
export function withEach(script: string): string {
  if (!first.test(script) || !script.includes("另一个")) return script;
  const both = readWish(script, nobody).words.find(
    ({ kind, count, text }) => kind === "person" && count === 2 && text !== "人",
  );
  const name = both?.text;
  if (!name || new RegExp(`另一个${name}`).test(script)) return script;
  return script
    .replace(new RegExp(`两[个名位]${name}`), `${name}甲和${name}乙`)
    .replace(first, `${name}甲`)
    .replaceAll("另一个", `${name}乙`);
}
