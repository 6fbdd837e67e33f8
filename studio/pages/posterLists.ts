/** What is set as a list: the numbers of a programme, rules, steps. */
interface Listed {
  items: string[];
  /** The wish without them. */
  rest: string;
}

const signs = "一二三四五六七八九十";
const circled = "①②③④⑤⑥⑦⑧⑨⑩";
/** "1不要奔跑 2不要跳水" are counted too, but "1楼 2楼" and "1小时 2小时" aren't. */
const mark =
  /(?:(?<=^|[\s，,。；;：:、》）)])[(（]?(\d{1,2}|[一二三四五六七八九十])(?:[.．、)）](?!\d)|(?<=\d)(?=\p{Script=Han})(?!小时|分钟|等奖|[元块毛折年月日号点周天岁斤克只个件杯份支名位人楼层栋室期届次台套盒袋箱瓶条张双米寸路班款种]))|([①-⑩]))\s*/gu;

/** Which number stands there, from 1 on. */
const numberOf = ([, number = "", round = ""]: RegExpExecArray | RegExpMatchArray) =>
  Number(number) || signs.indexOf(number || "?") + 1 || circled.indexOf(round || "?") + 1;

/** Items that count from one on: "1.合唱 2.舞蹈". The last of them ends with its sentence or row. */
export function takeList(text: string): Listed {
  const marks = [...text.matchAll(mark)];
  const begin = marks.findIndex((one) => numberOf(one) === 1);
  const counted = marks.slice(begin).filter((one, index) => numberOf(one) === index + 1);
  const items = counted.map((one, index) => {
    const told = text.slice(one.index + one[0].length, counted[index + 1]?.index);
    return index + 1 < counted.length
      ? told
      : (/^(?:《[^》]*》|[^，。；;\n])*/u.exec(told)?.[0] ?? "");
  });
  const bare = items.map((item) => item.replace(/[\s，,。；;、]+$/u, ""));
  const [first, last] = [counted[0], counted.at(-1)];
  if (begin < 0 || !first || !last || items.length < 2 || bare.includes(""))
    return { items: [], rest: text };
  const end = last.index + last[0].length + (items.at(-1) ?? "").length;
  // All else stays where it is.
  const gap = " ".repeat(end - first.index);
  return { items: bare, rest: text.slice(0, first.index) + gap + text.slice(end) };
}

/** Below such a heading each sentence is a rule or a step of its own. */
export const isHeading = (about: string) =>
  /规[则定矩范]|须知|守则|公约|要求|步骤|流程|注意|提[示醒]|倡议|(?<![第元])[两几三四五六七八九十\d]条$/u.test(
    about,
  );

/** What has its price beside others: "油条1.5元", "狗狗美容128元起", "11朵99元", "C1 2980元". */
export const priced =
  /^((?:\d{1,3}(?![元块折])\p{Script=Han}|[A-Z]\d|\p{Script=Han}{2,9}?)(?<![价减满省返]))\s?([¥￥]?\d+(?:\.\d+)?(?:[元块].{0,4})?|[一二两三四五六七八九十]+[元块毛].{0,4})$/u;
