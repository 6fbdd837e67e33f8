import { cut } from "../../../../studio/studio";
import type { Given } from "../../../texts/draft";
import { clausesOf, isOnlyNamed } from "../../../texts/wish";
import { namedListsIn } from "./lists";

const lists = namedListsIn("summaries.txt");
const signOf = (name: string) => `(?:${lists.get(name)?.join("|")})`;

const time = signOf("时间");
const startsInTime = new RegExp(`^${time}(?:${time}|${signOf("时间后面")})*`);
const isWhole = new RegExp(`${signOf("时间后面")}$`);
const goesOn = new RegExp(`^(?:${time}|${signOf("转入")})`);
const isNoTopic = new RegExp(`^${signOf("不算话头")}|${signOf("没说到头")}`);
const isDone = new RegExp(`^${signOf("做什么")}`);
const endsTopic = new RegExp(signOf("话头结尾"));
const isSaid = new RegExp(`^${signOf("冒号代替")}`);
const isJoined = new RegExp(`^${signOf("接着说")}`);
const isUnfinished = new RegExp(`^${signOf("没说完")}$`);
const isHeading = new RegExp(`${signOf("题头")}$`);
const ordinal = new RegExp(`^${signOf("序号")}`);
const opening = new RegExp(`^${signOf("开场")}`);
const numbers = new RegExp(signOf("数字"), "g");
const marks = (lists.get("标记") ?? []).map((row) => {
  const [mark = "", sign = ""] = row.split(" ");
  return [mark, new RegExp(sign)] as const;
});

/** In signs. */
const longestTopic = 12;

/** Where that ends what a clause is about, or when: behind "头盔" of "头盔必须戴". */
function topicEnd(clause: string): number {
  const [when = ""] = startsInTime.exec(clause) ?? [];
  // "下个月起" is whole, but "年底" may go on: "年底体检".
  if (isWhole.test(when)) return when.length;
  const ends = cut(clause).flatMap(({ at, tag }) => {
    const [topic, rest] = [clause.slice(when.length, at), clause.slice(at)];
    const edge = `${topic}|${rest}`;
    if (at <= when.length || at > longestTopic || isNoTopic.test(edge)) return [];
    const isNamed = isOnlyNamed(topic) && (topic.length > 1 || !!when);
    const isSure = goesOn.test(rest) || endsTopic.test(edge);
    return isSure || ((isNamed || topic.endsWith("的")) && isDone.test(tag + rest))
      ? { at, isSure }
      : [];
  });
  const end = (ends.find(({ isSure }) => isSure) ?? ends[0])?.at;
  const between = clause.slice(when.length, end);
  return end && (!when || between.length < 4 || isOnlyNamed(between)) ? end : when.length;
}

interface Point {
  topic: string;
  said: string;
}

/** "头盔：必须戴", so that it is found at a glance. */
function withTopic(point: string): Point {
  const end = topicEnd(point.replace(/，.*/, ""));
  const said = point.slice(end).replace(isSaid, "");
  return end === 0 || /^(?:的|.?(?:，|$))/.test(said)
    ? { topic: "", said: point }
    : { topic: point.slice(0, end), said };
}

/** In signs. */
const longestSentence = 45;

/** The sentences of a text or, where it has hardly any, its clauses, each with those that only go on with it. */
function pointsIn(text: string): string[] {
  const sentences = text.split(/[。；！？\n]+|(?<=^[^：]{2,20})：/).filter((each) => each.trim() !== "");
  const isWhole = (each: string) => sentences.length > 2 && each.length <= longestSentence;
  const parts = sentences.flatMap((each) => (isWhole(each) ? each : clausesOf(each)));
  const points: string[] = [];
  for (const part of parts.map((each) => each.trim().replace(ordinal, ""))) {
    const before = points.at(-1);
    if (before && (isJoined.test(part) || isUnfinished.test(before)))
      points.splice(-1, 1, `${before}，${part}`);
    else if (part) points.push(part);
  }
  return points;
}

/** "水温不能超过30度" without what has to be known by heart. */
const withGap = ({ topic, said }: Point) =>
  numbers.test(said) ? `${topic && `${topic}：`}${said.replace(numbers, "____")}` : `${topic}：____`;

const fewest = 3;

/** All that a text says, each point on a line of its own, behind what it is about. */
export function summarize(text: string): Given | undefined {
  const [first = "", ...others] = pointsIn(text.replace(opening, "$&，"));
  const hasTitle = isHeading.test(first) || (first.length < 12 && isOnlyNamed(first));
  const points = (hasTitle ? others : [first, ...others]).map(withTopic);
  if (points.length < fewest) return undefined;
  const lines = points.map(({ topic, said }) => (topic ? `${topic}：${said}` : said));
  const markOf = (line: string) => marks.find(([, sign]) => sign.test(line))?.[0] ?? "▫️";
  const asked = points.filter(({ topic, said }) => topic || numbers.test(said));
  return {
    题头: hasTitle ? [first] : [],
    条数: [String(points.length)],
    要点们: lines,
    带标记: lines.map((line) => `${markOf(line)} ${line}`),
    填空: asked.map(withGap),
  };
}
