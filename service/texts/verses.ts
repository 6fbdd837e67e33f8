import { cut, readWish } from "../../studio/studio";
import { remarksOn } from "./remarks";

/** In characters. */
const longestLine = 8;
const given = /^(?:写|送|献|唱)?给(?:(.+)的)?([^的]{1,5})$/;

/** What is told of somebody, as it is said to them: "写给守灯塔的爷爷" begins with "你守灯塔". */
export function saidTo(account: readonly string[]): { name?: string; said: string[] } {
  const [, told, name] = account.map((phrase) => given.exec(phrase)).find(Boolean) ?? [];
  // "去世的外公" is only called by his name.
  const isDeed = told && told.length > 2 && cut(told).some(({ tag }) => tag.startsWith("v"));
  // "妈妈的手" is nobody's but hers.
  const isHers = told !== undefined && !isDeed && readWish(told).head?.kind === "person";
  if (isHers)
    return { name: `${told}的${name}`, said: account.map((each) => each.replace(/^.*给/, "")) };
  const called = isDeed ? `你${told}` : name;
  const said = account.flatMap((phrase) => (given.test(phrase) ? (called ?? []) : phrase));
  return {
    ...(name && { name }),
    said: name ? said.map((each) => each.replace(/[她他]/g, "你")) : said,
  };
}

/** Breaks a sentence between its words into lines of a poem. */
export function inLines(sentence: string): string {
  const lines = [""];
  for (const { text, tag } of cut(sentence)) {
    const last = lines.at(-1) ?? "";
    const isFull = last.length + text.length > longestLine && !/^[ux]/.test(tag);
    if (isFull && last !== "") lines.push(text);
    else lines[lines.length - 1] = last + text;
  }
  // Nothing so short stands alone.
  const last = lines.at(-1) ?? "";
  if (last.length < 3 && lines.length > 1) lines.splice(-2, 2, `${lines.at(-2)}${last}`);
  return lines.join("\n");
}

/** What is said on a line or two, and what is thought of it on the last. */
export function inThreeLines(said: string): string {
  const [first = "", ...others] = inLines(said).split("\n");
  const verse = remarksOn("verse", said)[0] ?? "";
  const lines =
    others.length > 0 ? [first, others.join(""), verse.replace("\n", "")] : [first, verse];
  return `${lines.map((line) => line.replace(/[，。]$/, "")).join("，\n")}。`;
}
