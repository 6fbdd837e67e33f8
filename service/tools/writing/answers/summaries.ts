import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { clausesOf, isOnlyNamed } from "../../../texts/wish";
import { readLists } from "./lists";

const { rowsOf, signOf, rewriterOf } = readLists("summaries.txt");

const [time, more] = [signOf("时间").source, signOf("时间", "时间后面").source];
const startsInTime = new RegExp(`^${time}${more}*`, "u");
const isWhole = new RegExp(`${signOf("时间后面").source}$`, "u");
// With a stroke where a topic may end, and a space before its last word.
const endsTopic = signOf("话头结尾");
const isWithin = signOf("还没说完");
const isNoSentence = signOf("不成一句");
const joined = rewriterOf("接着说");
const isHeading = new RegExp(`${signOf("题头").source}$`, "u");
const withHeading = rewriterOf("开场");
const withoutCount = rewriterOf("序号");
const withoutVerb = rewriterOf("冒号代替");
const withGaps = rewriterOf("填空");

/** Puts the first sign of rows such as "☎️ 电话|联系" before a line that speaks of it. */
export const marked = (line: string, rows: readonly string[], other: string) => {
  const row = rows.find((each) => new RegExp(each.replace(/^\S+ /, ""), "u").test(line));
  return `${row?.split(" ")[0] ?? other} ${line}`;
};

/** In signs. */
const longestTopic = 12;

/** Where that ends what a clause is about, or when: behind "头盔" of "头盔必须戴". */
function topicEnd(clause: string): number {
  const [when = ""] = startsInTime.exec(clause) ?? [];
  // "下个月起" is whole, but "年底" may go on: "年底体检".
  if (isWhole.test(when)) return when.length;
  const ends = cut(clause).flatMap(({ at, tag }, index, pieces) => {
    const word = pieces[index - 1];
    const last = Math.max(when.length, word?.at ?? 0);
    const edge = `${clause.slice(when.length, last)} ${clause.slice(last, at)}|${clause.slice(at)}`;
    if (at <= when.length || at > longestTopic || isWithin.test(edge)) return [];
    // In "签三年" the years belong to what is done.
    const isTimed = word?.tag !== "v" && !startsInTime.test(word?.text ?? "");
    const isSure = endsTopic.test(edge) || (isTimed && startsInTime.test(clause.slice(at)));
    const topic = clause.slice(when.length, at);
    // Whether "食堂外|包" is so or "食堂|外包" can't be told.
    const isNamed =
      topic.endsWith("的") || (isOnlyNamed(topic) && at > 1 && !/[里外上下]$/.test(topic));
    // "空气放电" is the name of what "打8千伏".
    const isDeed = /^[vp]/.test(tag) && !pieces[index + 1]?.tag.startsWith("v");
    return isSure || (isNamed && isDeed) ? { at, isSure } : [];
  });
  const end = (ends.find(({ isSure }) => isSure) ?? ends[0])?.at;
  const between = clause.slice(when.length, end);
  return end && (!when || between.length < 4 || isOnlyNamed(between)) ? end : when.length;
}

/** "头盔" and "必须戴", so that it is found at a glance. */
function withTopic(point: string): [topic: string, said: string] {
  const end = topicEnd(point.replace(/，.*/, ""));
  const said = withoutVerb(point.slice(end));
  return end === 0 || isNoSentence.test(said) ? ["", point] : [`${point.slice(0, end)}：`, said];
}

/** In signs. */
const longestSentence = 45;

/** The sentences of a text or, where it has hardly any, its clauses, each with those that only go on with it. */
export function pointsIn(text: string): string[] {
  const sentences = text
    .split(/[。；！？\n]+|(?<=^[^：]{2,20})：|\s+(?=\d+、)/)
    .filter((each) => each.trim());
  const isShort = (each: string) => sentences.length > 2 && each.length <= longestSentence;
  const parts = sentences.flatMap((each) => (isShort(each) ? each : clausesOf(each)));
  const told = parts.map((each) => each.replace(/^[，\s]+|\s+$/g, "")).filter(Boolean);
  // "第一，" leaves its comma, or nothing.
  const uncounted = withoutCount(told.join("|")).replace(/(^|\|)[，\s|]+/g, "$1");
  return joined(uncounted).split("|").filter(Boolean);
}

/** Nobody can tell for sure where those clauses end that run on without a mark. */
export const isBreathless = (text: string) => /[^\s\p{P}]{29}/u.test(text);

/** All that a text says, each point on a line of its own, behind what it is about. */
export function summarize(text: string): Given | undefined {
  const [first = "", ...others] = pointsIn(withHeading(text));
  const hasTitle =
    isHeading.test(first) || (first.length < 12 && isOnlyNamed(first) && !startsInTime.test(first));
  const points = (hasTitle ? others : [first, ...others]).map(withTopic);
  if (points.length < 3 || isBreathless(text)) return undefined;
  const lines = points.map((point) => point.join(""));
  return {
    题头: hasTitle ? [first] : [],
    条数: [String(points.length)],
    要点们: lines,
    带标记: lines.map((line) => marked(line, rowsOf("标记"), "▫️")),
    // What has to be known by heart: the numbers, or else all that is said of a topic.
    填空: points.flatMap(([topic, said]) => {
      const asked = withGaps(said);
      return asked === said ? (topic && `${topic}____`) || [] : topic + asked;
    }),
  };
}
