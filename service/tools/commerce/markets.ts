import { languageIds } from "@/commerce/catalog/lumoDictionary";

/** What films can say: in these languages, or nothing. */
const spoken: readonly string[] = [languageIds.chinese, languageIds.english, languageIds.none];

export const isSpoken = (language: string) => spoken.includes(language);

/** Where people of a market come from, as the studio can paint them. Elsewhere they look like those of the samples. */
const origins: Record<string, string | undefined> = {
  // 北美、欧洲、东南亚、巴西
  2: "欧美",
  3: "欧美",
  6: "东南亚",
  7: "混血",
};

export const originIn = (market = "") => origins[market] ?? "";

/** Who is painted for a film is from where it is to be seen. */
export const fromMarket = (person: string, market?: string) =>
  `${originIn(market)} ${person}`.trim();
