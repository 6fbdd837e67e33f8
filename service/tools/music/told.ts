import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { toldPart } from "../../texts/instructions";
import { readWish } from "../../texts/wish";
import { setInLines } from "./breaths";
import { withRhymes } from "./rhymes";

/** What only wishes for songs say: whom one is for, what it is called, and how it is to sound. */
const readParts = createPartReader({
  marks: { sung: "", whom: "~", name: "@", vain: "!", order: "" },
  order: "order",
  quoted: ["sung", "name"],
  examples: readFileSync(join(__dirname, "songWishes.txt"), "utf8"),
  // An order that is sung is a smaller fault than a fact that is lost.
  doubt: 3,
});
type Part = ReturnType<typeof readParts>[number];

/** The same, without what is said to whoever writes, be it songs or anything else. */
const partsOf = (topic: string): Part[] =>
  readParts(topic).map((part) =>
    part.role === "sung" && toldPart(part.text) === "" ? { ...part, role: "order" } : part,
  );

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

/** Songs are sung to whom they are about: "她种了一院子丝瓜", "谢谢他陪我", and for "老爸" also "我爸不爱说话". */
function sungTo(whom: string, text: string): string {
  const [, own = ""] = /(?:我[的家]?|的|岁|^)老?(\p{Script=Han}+?)$/u.exec(whom) ?? [];
  // "爸", "爸爸" and "老爸" are one; "妈，我到家了" calls her.
  const name = own.replace(/^(.)\1?$/u, "老?$1{1,2}") || "$^";
  const called = new RegExp(
    `(?:^(?!${name}$)|(?<=[和跟给陪让对替谢是]))(?:我[的家]?)?${name}`,
    "gu",
  );
  return text.replace(called, "你").replace(/(?<![其吉])[他她它](?!们)/g, "你");
}

const occasionIn = (order: string) =>
  readWish(order).pieces.find(({ meaning }) => meaning?.kind === "occasion")?.text;

/** "老公" of "我的老公". */
export const withoutMe = (whom: string) => whom.replace(/^我(?:的|家)?(?!们)/, "");

/** Short names need an opening: "这首歌唱给我妈". */
const dedicatedTo = (whom: string) => `${whom.length < 5 ? "这首歌" : ""}唱给${whom}`;

/** All that users tell, in their own words, as lines that can be sung; what the song is about, and whom it names. */
export function toldIn(wish: string) {
  // What a song is called isn't sung.
  const topic = wish.replace(/《[^》]*》/g, "");
  const parts = partsOf(topic);
  const vain = textOf(parts, "vain");
  if (vain) refuse(400, `还做不到「${vain}」，请去掉。可以写男声或女声、快慢、风格和乐器`);
  const named = parts.flatMap(({ role, text }) => (role === "whom" ? text.trim() : []));
  const whom = [...new Set(named)].join("");
  const name = textOf(parts, "name");
  const clauses = clausesOf(parts);
  const meant = clauses.filter((clause) => clause.some(({ role }) => role !== "order"));
  const occasion = occasionIn(textOf(parts, "order"));
  // "写首情歌" says what a song is about, too; a "生日歌" for somebody is about nothing else.
  const subject =
    whom && occasion ? `${occasion}，${withoutMe(whom)}` : topic.slice(0, meant[2]?.[0]?.at);
  // Whoever is named belongs to whom the song is for: "女儿朵朵".
  const told = meant.flatMap((clause) =>
    textOf(clause, "sung", ...(whom ? [] : (["name"] as const))).split(/[、\s]+/),
  );
  const sung = told.filter((clause) => clause !== "").map((clause) => sungTo(whom, clause));
  const opening = whom ? [dedicatedTo(whom + name)] : [];
  return { lines: withRhymes(setInLines([...opening, ...sung])), subject, name: name || whom };
}
