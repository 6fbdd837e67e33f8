import { cut } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { remarksOn } from "../../../texts/remarks";
import { sortPhrases } from "../../../texts/sortPhrases";
import { isPraise } from "../../../texts/tone";

const complains = /差评|[写给打要]一?[个条份]?.{0,6}差评/;

/** How somebody came to what they review. */
const way =
  /^(?:(?:今天|昨天|前天|上周|上个?月|周末|刚)?(?:在?[^的]{0,6}(?:买|订|点|住|吃|去|用|洗|修|拍)(?:了|的|过))(?:一?[个件双条台份家次间])?)(?![一两三几\d]+[个晚天次年月回])(?=.{2})/;
const aspects =
  /^(?:泳池|设施|位置|床|隔音|味道|服务|态度|环境|老板|老板娘|教练|师傅|质量|做工|声音|包装|物流|客服|卫生|早餐|菜|分量|价格|续航|面料|颜色|尺码)$/;

/** "儿童书桌有味道" is a desk, and what is wrong with it. */
function apart(subject: string): [thing: string, told: string] {
  const pieces = cut(subject.replace(way, ""));
  const aspect = pieces.findIndex(({ text }, index) => index > 0 && aspects.test(text));
  const predicate = pieces.findIndex(
    ({ tag, text, meaning }, index) =>
      index > 0 &&
      (/^[vadpf]/.test(tag) ||
        /^[有很太不没离]/.test(text) ||
        /weather|hour/.test(meaning?.kind ?? "")),
  );
  const at = aspect > 0 && aspect < predicate ? aspect : predicate;
  const words = (from: number, to?: number) =>
    pieces
      .slice(from, to)
      .map(({ text }) => text)
      .join("");
  const isName =
    at < 0 ||
    (pieces.slice(at).some(({ text }) => text === "的" || /[店馆]$/.test(text)) &&
      !pieces.slice(at).some(({ text }) => text === "了"));
  return isName ? [words(0), ""] : [words(0, at), words(at).replace(/^[里上中]/, "")];
}

/** What follows from each point, nothing twice. */
function ended(points: string[], name: "felt" | "excused"): string[] {
  const used = new Set<string>();
  return points.map((point) => {
    const next = remarksOn(name, point).find((remark) => !used.has(remark)) ?? "";
    used.add(next);
    return `${point}${next}`;
  });
}

/** What a customer thinks of something, in their own words. */
export function writeReview(brief: Brief, dice: Dice): string | undefined {
  const [thing, told] = apart(brief.subject);
  const points = [...(told ? [told] : []), ...brief.points];
  const sorted = sortPhrases({ ...brief, subject: thing, points });
  // Who complains means every point that no "但是" stands before.
  const isPraised = (point: string) =>
    /(?:但是?|不过|虽然)/.test(brief.text.split(point)[0]?.slice(-3) ?? "");
  const isAngry = complains.test(brief.text);
  const good = isAngry ? points.filter(isPraised) : sorted.good;
  const bad = isAngry ? points.filter((point) => !isPraised(point)) : sorted.bad;
  // Nobody is said to be pleased who hasn't said so.
  const isOpen = bad.length === 0 && !good.some(isPraise);
  if (points.length === 0 || isOpen) return undefined;
  const isBad = isAngry || bad.length > good.length;
  const [praise, blame] = [ended(good, "felt"), ended(bad, "excused")];
  const [first, second] = isBad ? [blame, praise] : [praise, blame];
  const verdict = isBad ? "这次不太满意" : bad.length > 0 ? "总的来说满意" : "很满意";
  const turn = isBad ? "好的地方也说一句：" : dice.pick(["就是", "要说不足，"]);
  const full = [
    `${thing}，${verdict}。`,
    ...first.map((sentence) => `${sentence}。`),
    second.length > 0 ? `${turn}${second.join("；")}。` : "",
  ].join("");
  const short = isBad
    ? bad.slice(0, 2)
    : [...good.slice(0, 2), ...bad.slice(0, 1).map((each) => `就是${each}`)];
  return [
    `建议打分：${"⭐".repeat(bad.length === 0 ? 5 : isBad ? 2 : 4)}`,
    `【详细版】\n${full}`,
    `【简短版】\n${thing}：${short.join("，")}。${isBad ? "" : "👍"}`,
  ].join("\n\n");
}
