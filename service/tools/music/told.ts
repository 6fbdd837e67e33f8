import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { setInLines } from "./breaths";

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

/** The parts of each clause of a wish. */
function clausesOf(parts: readonly Part[]): Part[][] {
  const clauses: Part[][] = [];
  let end = 0;
  for (const part of parts) {
    if (part.at === end && end > 0) clauses.at(-1)?.push(part);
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

/** Short names need an opening: "这首歌唱给我妈". */
const dedicatedTo = (whom: string) => `${whom.length < 5 ? "这首歌" : ""}唱给${whom}`;

/** All that users tell, in their own words, as lines that can be sung; what the song is about, and whom it names. */
export function toldIn(topic: string) {
  const parts = partsOf(topic);
  const vain = textOf(parts, "vain");
  if (vain) refuse(400, `还做不到「${vain}」，请去掉。可以写男声或女声、快慢、风格和乐器`);
  const whom = textOf(parts, "whom");
  const name = textOf(parts, "name");
  const clauses = clausesOf(parts);
  const meant = clauses.filter((clause) => clause.some(({ role }) => role !== "order"));
  // "写首情歌" says what a song is about, too.
  const subject = topic.slice(0, meant[2]?.[0]?.at);
  // Whoever is named belongs to whom the song is for: "女儿朵朵".
  const told = meant.flatMap((clause) =>
    textOf(clause, "sung", ...(whom ? [] : (["name"] as const))).split(/[、\s]+/),
  );
  const sung = told.filter((clause) => clause !== "").map(sungTo);
  const opening = whom ? [dedicatedTo(whom + name)] : [];
  return { lines: setInLines([...opening, ...sung]), subject, name: name || whom };
}
