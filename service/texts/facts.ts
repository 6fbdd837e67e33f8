import { cut } from "../../studio/studio";
import { refuse } from "../refusal";
import type { Brief } from "./brief";
import { isWho } from "./hero";

/** Words that say something; all others only hold them together. */
const says = /^(?:[nvatsbiljm]|$)/;
/** Says what kind of text it is, who speaks or where, which shows without a word. */
const isAside =
  /[信函]$|通知|公告|申请|声明|假条|[差好]评|招|^(?:我?们?新?开了|我[是叫]|作为|给|向|写)|(?:看|听)的$|预算|[\d一二三]+秒/;

const cluesIn = (clause: string) =>
  cut(clause)
    .filter(({ text, tag }) => says.test(tag) && (text.length > 1 || /\d/.test(text)))
    .map(({ text }) => text);

/** Puts in what the user has told and the text leaves out, behind what else it has of it. */
export function withFacts(text: string, { account }: Brief): string {
  const told = account.flatMap((sentence) => sentence.split("，"));
  const untold = told.filter((clause) => {
    const clues = cluesIn(clause);
    const missing = clues.filter((clue) => !text.includes(clue));
    return (
      !isAside.test(clause) &&
      !isWho(clause) &&
      !text.includes(clause) &&
      !(/^[^了]+的[^的]{2,}$/.test(clause) && text.includes(clause.split("的").at(-1) ?? "")) &&
      missing.length > clues.length / 2
    );
  });
  if (untold.length === 0) return text;
  const last = told.findLast((clause) => text.includes(clause)) ?? "";
  const after = last ? text.slice(text.lastIndexOf(last)) : "";
  const end = /[。\n]/.exec(after);
  if (!end) refuse(400, `「${untold[0]}」还写不进这段文字，请换一种说法再试。`);
  const at = text.length - after.length + end.index;
  // What stands in a list goes on with it.
  return end[0] === "。"
    ? `${text.slice(0, at + 1)}${untold.join("，")}。${text.slice(at + 1)}`
    : `${text.slice(0, at)}${untold.map((clause) => `\n· ${clause}`).join("")}${text.slice(at)}`;
}
