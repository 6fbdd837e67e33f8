import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader, cut } from "../../studio/studio";

const partsOf = createPartReader({
  marks: { told: "", order: "" },
  order: "order",
  quoted: ["told"],
  examples: readFileSync(join(__dirname, "instructions.txt"), "utf8").replace(/[，：]/g, "\n"),
  doubt: 12,
});

const measures = "[家款条双件瓶支台把套间盒辆箱袋罐批]";
const goods = `(?:一下|一${measures}(?!人)|(?=(?:我们?|咱们?|自|本)[家店的]|这${measures}|新到))`;
/** "推广一家水果店" begins with what is said to the writer. */
const selling = new RegExp(
  `^(?:请|我?想|我?要|帮忙|帮我)*(?:带货|宣传|推广|介绍|种草|安利|推荐)${goods}(.+)`,
);
/** "帮我卖我们店的包子" does too, while sellers say "卖包子" themselves. */
const helping = new RegExp(`^请?帮[我忙](?=卖${goods})`);

const stress =
  /^(?:(?:重点|着重|主要)(?:[说讲提写]{1,2}|突出|强调)|突出|强调)(?:一下)?(?![了过着])(.+)/;

/** "重点说分量足" has a fact, while "重点说质量" and "突出我们的手艺" leave the words to the writer. */
function factIn(clause: string): string | undefined {
  const fact = stress.exec(clause)?.[1] ?? "";
  const words = cut(fact);
  // "不漏水" is one word, as "优惠" is, which only names what is to be spoken of.
  const isLong = words.length > 1 || fact.length > 2;
  const isFact = isLong && words.some(({ tag }) => !/^(?:n|vn|[cu])/.test(tag));
  return isFact && !fact.includes("的") ? fact : undefined;
}

/** The part that a clause tells, without what is said to the tool: "我爸学跳舞" of "拍了我爸学跳舞的视频", and nothing of "帮我改改". */
export function toldPart(clause: string): string {
  if (helping.test(clause)) return clause.replace(helping, "");
  const own = selling.exec(clause)?.[1] ?? factIn(clause);
  if (own) return own;
  const told = partsOf(clause).filter(({ role }) => role === "told");
  const [first, last] = [told[0], told.at(-1)];
  return first && last ? clause.slice(first.at, last.at + last.text.length) : "";
}
