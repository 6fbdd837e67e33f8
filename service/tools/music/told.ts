import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader, cut } from "../../../studio/studio";
import { refusalIn, refuse } from "../../refusal";
import { writeLyrics } from "./lyrics";

type Song = Parameters<typeof writeLyrics>[0];

/** What the parts of a wish for a song are there for: most of it is sung. */
const partsOf = createPartReader({
  marks: { sung: "", whom: "~", name: "@", vain: "!", order: "" },
  order: "order",
  quoted: ["sung", "name"],
  examples: readFileSync(join(__dirname, "songWishes.txt"), "utf8"),
  // An order that is sung is a smaller fault than a fact that is lost.
  doubt: 3,
});
type Part = ReturnType<typeof partsOf>[number];

/** In signs: what is sung in a breath, and less than that is no line of its own. */
const longest = 12,
  shortest = 4;

/** Each line tells something that is done: "妈妈在工厂踩缝纫机｜供我上大学". */
function inBreaths(line: string): string[] {
  if (line.length <= longest) return [line];
  const far = ({ at }: { at: number }) => Math.abs(at - line.length / 2);
  const words = cut(line).filter((word) => far(word) < line.length / 4);
  const deeds = words.filter(({ tag }) => /^[vp]/.test(tag));
  const [middle] = (deeds.length > 0 ? deeds : words).sort(
    (one, other) => far(one) - far(other) || other.at - one.at,
  );
  if (!middle) return [line];
  return [line.slice(0, middle.at), line.slice(middle.at)].flatMap(inBreaths);
}

/** The parts of each clause of a wish. */
function clausesOf(topic: string): Part[][] {
  const clauses: Part[][] = [];
  let end = 0;
  for (const part of partsOf(topic)) {
    const isNext = part.at === end && end > 0;
    if (isNext) clauses.at(-1)?.push(part);
    else clauses.push([part]);
    end = part.at + part.text.length;
  }
  return clauses;
}

const textOf = (parts: readonly Part[], ...roles: Part["role"][]) =>
  parts.flatMap(({ role, text }) => (roles.includes(role) ? text.trim() : [])).join("");

/** How a song is to sound: nobody who sings of sleep wants a lullaby for that. */
export const mannerIn = (topic: string) => textOf(partsOf(topic), "order");

/** Songs are sung to whom they are about: "她种了一院子丝瓜", "谢谢他陪我". */
const sungTo = (text: string) => text.replace(/(?<![其吉])[他她它](?!们)/g, "你");

/** What a clause tells; whoever is named behind whom the song is for belongs to them: "女儿朵朵". */
function tellingOf(clause: readonly Part[]): string[] {
  const isFor = clause.some(({ role }) => role === "whom");
  if (!isFor) return textOf(clause, "sung", "name").split(/[、\s]+/);
  return [`唱给${textOf(clause, "whom", "name")}`, textOf(clause, "sung")];
}

/** All that users tell, in their own words and order, as lines that can be sung. */
function linesOf(topic: string): string[] {
  const told = clausesOf(topic)
    .flatMap(tellingOf)
    .filter((line) => line !== "");
  const lines: string[] = [];
  for (const line of told.map(sungTo).flatMap(inBreaths)) {
    const last = lines.at(-1);
    const isShort = last && Math.min(last.length, line.length) < shortest;
    if (isShort && last.length + line.length < longest) lines.splice(-1, 1, `${last} ${line}`);
    else lines.push(line);
  }
  return lines;
}

/** So many lines are a verse by themselves. */
const verse = 3;

/** Who has told much has the song begin with it, and those told of are thanked where the book knows nothing closer. */
function writeAbout({ topic, ...form }: Song, isTold: boolean): string {
  const isKnown = !refusalIn(() => writeLyrics({ topic, ...form }));
  return writeLyrics({ topic: isKnown || !isTold ? topic : "谢谢你", ...form });
}

/** Calls a shop, and whom a song is for, by their names. */
const named = (lyrics: string, name: string) =>
  name ? lyrics.replaceAll("我们这里", name).replaceAll("亲爱的你", `亲爱的${name}`) : lyrics;

/** Begins with all that was told, and goes on as songs about such things do. */
export function writeTold({ topic, ...form }: Song): string {
  const asked = partsOf(topic);
  const vain = textOf(asked, "vain");
  if (vain) refuse(400, `还做不到「${vain}」，请去掉。可以写男声或女声、快慢、风格和乐器`);
  const told = linesOf(topic);
  const whom = textOf(asked, "whom");
  const written = writeAbout({ topic, ...form }, whom !== "" || told.length >= verse);
  const lyrics = named(written, textOf(asked, "name") || whom);
  const parts = lyrics.split("\n\n").map((part) => part.split("\n"));
  const verses = parts.filter(([heading = ""]) => !heading.includes("副歌"));
  const places = verses.length > 0 ? verses : parts.slice(0, 1);
  const each = Math.max(2 * verse, Math.ceil(told.length / places.length));
  for (const place of places) {
    const own = told.splice(0, each);
    const [heading = "", ...others] = place;
    place.splice(0, place.length, heading, ...own, ...(own.length < verse ? others : []));
  }
  return parts.map((part) => part.join("\n")).join("\n\n");
}
