import { languageIds } from "@/commerce/catalog/lumoDictionary";
import { refuse } from "../../refusal";

/** What films can say: in these languages, or nothing. */
const spoken: readonly string[] = [languageIds.chinese, languageIds.english, languageIds.none];

export function demandSpoken(language: string) {
  if (!spoken.includes(language))
    refuse(400, "目前可以生成中文、英文口播或纯音乐视频，请更换目标语言");
}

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
