/** What a shop says of a product, taken apart. */
interface Selling {
  /** Only where the text says that it is one. */
  name: string;
  /** What is good about it, the main thing first. */
  points: string[];
  people: string[];
  places: string[];
}

const headings: [RegExp, keyof Selling][] = [
  [/^(?:商品|产品|店铺|门店)?名称?$|^product$/i, "name"],
  [
    /^(?:核心|商品|产品|主要?|次要?)?(?:卖点|特点|优势|亮点)$|^优惠(?:信息|活动)?$|^价格$|^highlights$/i,
    "points",
  ],
  [/^适[用合]人群$/, "people"],
  [/^(?:适用|使用)?场景$/, "places"],
];

const mark = /^[\s\-–—•·*✅✨🔥]+|^\d+[.、)）]\s*/gu;

/** "主卖点：轻便" by its heading, and what stands behind that. */
function readRow(row: string) {
  const [, title = row, rest = ""] = /^([^：:]{1,6})[：:]\s*(.*)$/.exec(row) ?? [];
  return { heading: headings.find(([sign]) => sign.test(title))?.[1], rest };
}

export const isHeaded = (row: string) => readRow(row.trim()).heading !== undefined;

/** Whether something is listed, or has a heading: so goods are described, and nobody tells a writer what to do. */
export const isListed = (clause: string) => /^\s*[-–—•·*]/.test(clause) || isHeaded(clause);

/** Reads what users write, with the headings that briefs have or without any. */
export function readSelling(text: string): Selling {
  const found: Record<keyof Selling, string[]> = { name: [], points: [], people: [], places: [] };
  let part: keyof Selling = "points";
  for (const row of text.split(/\n+/)) {
    const bare = row.replace(mark, "").trim();
    const { heading, rest } = readRow(bare);
    if (heading) part = heading;
    found[part].push(...sentencesOf(heading ? rest : bare));
  }
  const [name = ""] = found.name;
  return { ...found, name };
}

/** A full stop ends a sentence, but not the number "29.9". */
export const sentencesOf = (text: string) =>
  text
    .split(/[。！!？?；;\n]+|\.(?=\s|$)/)
    .map((one) => one.trim())
    .filter((one) => one !== "");

/** The part of a text that is spoken in a breath. */
export const clausesOf = (text: string) =>
  text
    .split(/[，,。！!？?；;\n]+/)
    .map((clause) => clause.trim())
    .filter((clause) => clause !== "");

/** How many signs are heard in a second. */
export const pace = 4.5;
/** The silence around a clause is as long, however fast somebody speaks. */
export const pause = 0.4;
/** Nobody follows a speaker who is faster than this. */
export const fastest = 1.6;

/** Latin letters take less time than Chinese signs. */
export const signsIn = (text: string) =>
  [...text.replace(/[^\p{L}\p{N}]/gu, "")].reduce(
    (sum, sign) => sum + (/[a-z]/i.test(sign) ? 0.28 : 1),
    0,
  );
