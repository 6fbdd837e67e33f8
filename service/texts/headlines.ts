import type { Brief } from "./brief";
import { isPraise } from "./tone";

const price = /^(?:只[要卖]?|才|售?价|一口价)?(\d+(?:\.\d+)?)[元块]钱?$/;
/** Where, when and for whom is told below, and what has a fault isn't told on top. */
const plain =
  /^(?:老板|要|在|送|只送|适合|地址|离|周[一二三四五六日末]|[早晚上下]|人均)|[路街用]$|[点号楼]$|元|块钱|排队|营业|预约/;
/** In characters. */
const longestPoint = 12;
const shortName = 9;
const longest = 22;

/** The more of these a point has, the sooner somebody stops at it. */
const striking = [/\d|[两三四五六七八九十百]/, /免费|送|包|刻/, /能|可以|不|现|足/];
/** What is good about it comes before a reservation: "不太甜". */
const weigh = (point: string) =>
  striking.filter((sign) => sign.test(point)).length +
  (isPraise(point) ? 2 : 0) -
  (/不太|不怎么|有点|还行|一般/.test(point) ? 3 : 0);

/** What stands above a recommendation: what it is about, and what speaks for it most. */
export function headlinesFor({ subject, thing }: Brief, good: string[]): string[] {
  const [best, next] = good
    .filter((point) => point.length <= longestPoint && !plain.test(point))
    .sort((one, other) => weigh(other) - weigh(one));
  const cost = good.map((point) => price.exec(point)?.[1]).find(Boolean);
  const isLong = subject.length > shortName && thing.length > 1 && subject.endsWith(thing);
  const name = (isLong ? thing : subject).replace(/^.*的?一[家个款间](?=..)/, "");
  const fitting = [
    best && `${name}｜${best}`,
    best && next && `${name}：${best}，${next}`,
    cost && best && !/的/.test(name) && `${cost}元的${name}，${best}`,
  ].flatMap((line) => (line && line.length <= longest ? line : []));
  return fitting.length > 0 ? fitting : [subject];
}
