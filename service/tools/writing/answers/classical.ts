import type { Given } from "../../../texts/draft";
import { listsIn, pairsIn } from "./lists";

const [list = []] = listsIn("classical.txt");
const words = pairsIn(list, " ");

/** What hasn't changed is no translation. */
const least = 0.55;

/** Puts old words in the place of plain ones; nothing where too many have none. */
export function toClassical(text: string): Given | undefined {
  const plain = text.replace(/[。！!]+$/, "");
  const notes: string[] = [];
  let old = "";
  let changed = 0;
  for (let at = 0; at < plain.length; ) {
    const [word = plain.charAt(at), better = word] =
      words.find(([each]) => plain.startsWith(each, at)) ?? [];
    if (better !== word) {
      changed += word.length;
      if (better) notes.push(`${better}：${word}`);
    }
    old += better;
    at += word.length;
  }
  const share = changed / plain.replace(/[^\p{L}]/gu, "").length;
  if (!(share >= least)) return undefined;
  return { 文言: [old], 注释: [...new Set(notes)].slice(0, 6) };
}
