import { type Kind, nounIn, readWish } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { type Choice, phrase } from "./phrases";
import { type Plot, plots } from "./plots";

const numbers = ["一", "二", "三", "四"];

/** A short drama about a topic, as long as its film. What the topic tells happens in it. */
export function writeDrama(topic: string, seconds: number, choose: Choice): string {
  const { words } = readWish(topic);
  const find = (...kinds: (Kind | undefined)[]) =>
    words.flatMap(({ isDenied, kind, text }) => (!isDenied && kinds.includes(kind) ? text : []));
  const people = [...new Set(find("person"))].filter(isNamed);
  const [plot, isFitting] = plotFor(topic, choose);
  const [hero = plot.hero, other = "朋友"] = people;
  const [doer] = find("person", "animal");
  if (!doer && !isFitting) refuse(400, "请说说谁遇到了什么事，例如“外卖员送错餐，却救了一个老人”");
  const [title = ""] = topic.split(/[，,。：:；;！!？?]/);
  const steps = doer ? stepsOf(topic, doer) : [];
  // "老板娘和欠账二十年的客人" only tells who is there.
  const name = nounIn(title);
  const isWho = name === title || people.includes(name ?? "");
  const isEvent = steps.length > 1 || (steps.length > 0 && !isWho);
  const place = find("place")[0] ?? choose(plot.places);
  const shots = isEvent
    ? happening(steps)
    : people.length > 1
      ? happening(["<hero>和<other>面对面站着，谁也没有先开口"])
      : plot.shots;
  const told = shots
    .filter((_, index) => seconds > 10 || index !== 1)
    .map((shot, index) => `镜头${numbers[index]}${phrase(shot, { hero, other }, choose)}`);
  return [`《${title.slice(0, 14)}》\n场景：${place}，${choose(plot.hours)}。`, ...told].join("\n");
}

/** Nobody is called "him" in a script. */
const isNamed = (name: string) => !/^[我你他她它]们?$|^人$/.test(name);

function plotFor(topic: string, choose: Choice): [Plot, isFitting: boolean] {
  const count = ({ about }: Plot) => topic.match(new RegExp(about, "g"))?.length ?? 0;
  const most = Math.max(...plots.map(count));
  return [choose(plots.filter((one) => count(one) === most)), most > 0];
}

const turns = /[，,。；;！!？?]|(?=却|但是|最后|结果|没想到)/;

/** The steps that a topic tells, each with who does it. */
const stepsOf = (topic: string, doer: string) =>
  topic
    .split(turns)
    .map((step) => step.replace(/^(?:却|但是?|最后|结果|没想到)/, "").trim())
    .filter((step) => step.length > 2)
    .map((step) => {
      const isTold = readWish(step).words.some(
        ({ at, kind }) => at < 6 && (kind === "person" || kind === "animal"),
      );
      return isTold ? step : `${doer}${step}`;
    });

/** What happens, and what others make of it. */
function happening([first = "", ...rest]: string[]): string[] {
  const turn = rest.join("，") || "<other>{愣住了，眼眶慢慢红了|从怀里拿出一件旧东西，轻轻放下}";
  return [
    `（中景）：${first}。`,
    "（近景）：<other>{停下脚步|抬起头}，{神情惊讶|半天没有说话}。\n<other>说：“{这到底是怎么回事？|你怎么从来没有说过？|这是真的吗？}”",
    `（特写）：${turn}。`,
    "（近景）：<hero>{轻轻笑了|点了点头}，画面定格。\n<hero>说：“{有些事，总要有人先做。|现在说，也不算晚。|我只是做了该做的。}”",
  ];
}
