/*
 * Writes a review with a star rating, a long version and a short one from what a customer has
 * told. The subject is first split into the thing and whatever is already said about it, which
 * becomes the first point. The points are then divided into good and bad, and their numbers decide
 * the verdict, the stars and which side is told first. Without points, or without any sign of an
 * opinion, there is no review.
 */
import { cut, nounIn } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { remarksOn } from "../../../texts/remarks";
import { sortPhrases } from "../../../texts/sortPhrases";
import { isPraise } from "../../../texts/tone";

const complains = /差评|[写给打要]一?[个条份]?.{0,6}差评/;

/** How somebody came to what they review. */
const way =
  /^(?:(?:去|用|吃|住|穿|买)了[^，的]{1,5}的|给[^，]{1,6}(?:报|买|订|做|点)的|(?:外卖|网上)?(?:点|买|订|请|找)的|(?:今天|昨天|前天|上周|上个?月|周末|刚)?(?:在?[^的]{0,6}(?:买|订|点|住|吃|去|用|洗|修|拍)(?:了|的|过))(?:一?[个件双条台份家次间])?)(?![一两三几\d]+[个晚天次年月回])(?=.{2})/;
const aspects =
  /^(?:照片|图片|实物|泳池|设施|位置|床|隔音|味道|服务|态度|环境|老板|老板娘|教练|师傅|质量|做工|声音|包装|物流|客服|卫生|早餐|菜|分量|价格|续航|面料|颜色|尺码)$/;

/** "儿童书桌有味道" is a desk, and what is wrong with it. */
function apart(subject: string): [thing: string, told: string] {
  // "奶茶点了少冰" is tea.
  const [, ordered, how] = /^(.{2,4}?)(点了.{2,})$/.exec(subject) ?? [];
  // Splits only if everything before 点了 is itself a noun, so "奶茶点了少冰" gives "奶茶" and "点了少冰".
  if (ordered && how && nounIn(ordered) === ordered) return [ordered, how];
  const pieces = cut(subject.replace(way, ""));
  // The first piece is never taken as an aspect, or a review of "服务" itself would be left without
  // a thing.
  const aspect = pieces.findIndex(({ text }, index) => index > 0 && aspects.test(text));
  const predicate = pieces.findIndex(
    ({ tag, text, meaning }, index) =>
      index > 0 &&
      ((/^[vadpf]/.test(tag) && meaning?.kind !== "place") ||
        /^[有很太不没离]/.test(text) ||
        /weather|hour/.test(meaning?.kind ?? "")),
  );
  // An aspect moves the cut forward only if a predicate follows it. Without a predicate at is -1
  // and the whole subject stays a name.
  const at = aspect > 0 && aspect < predicate ? aspect : predicate;
  const words = (from: number, to?: number) =>
    pieces
      .slice(from, to)
      .map(({ text }) => text)
      .join("");
  // Signs that the cut would tear a name apart: a short subject without a telling word, a closing
  // verb of two or more signs, or a later piece such as 店 or 馆 with no 了 around it.
  const isName =
    at < 0 ||
    /(?:教练|老师|师傅|医生|阿姨)[小老]\p{Script=Han}$/u.test(subject) ||
    (subject.length < 5 && !/[有很太不没离了]/.test(subject)) ||
    // "儿童理发", "汽车维修"
    (at === pieces.length - 1 && pieces[at]?.tag === "v" && (pieces[at]?.text.length ?? 0) > 1) ||
    (pieces.slice(at).some(({ text }) => text === "的" || /[店馆班园摊铺院]$/.test(text)) &&
      !pieces.slice(at).some(({ text }) => text === "了"));
  return isName ? [words(0), ""] : [words(0, at), words(at).replace(/^[里上中]/, "")];
}

/** What follows from each point, nothing twice. */
function ended(points: string[], name: "felt" | "excused"): string[] {
  // Lives for one call, so a remark can't follow two points of the same list; a point whose
  // remarks are all used stands without one.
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
  // Nobody likes to wait, whatever they come for.
  const waits = sorted.good.filter((point) => /(?<!不用?|免)排队/.test(point));
  // For an angry customer the sorting is set aside: a point is good only if 但, 不过 or 虽然 is within
  // the three signs before it.
  const good = isAngry
    ? points.filter(isPraised)
    : sorted.good.filter((each) => !waits.includes(each));
  const bad = isAngry ? points.filter((each) => !isPraised(each)) : [...sorted.bad, ...waits];
  // Nobody is said to be pleased who hasn't said so.
  const isOpen = bad.length === 0 && !good.some(isPraise) && !/好评|五星/.test(brief.text);
  if (points.length === 0 || isOpen) return undefined;
  // "就是挂号难" takes little back.
  const isMild = /，(?:就是|可惜|美中不足)/.test(brief.text) && good.length >= bad.length;
  // Two bad points against one good make a bad review. Two against two do so only if no good point
  // is real praise, and one against one never does unless the customer is angry.
  const isBad =
    isAngry ||
    (!isMild && bad.length > good.length) ||
    (!isMild && bad.length > 1 && bad.length >= good.length && !good.some(isPraise));
  // Good points in a bad review get no added delight, while bad points get their "excused" remark
  // either way.
  const [praise, blame] = [isBad ? good : ended(good, "felt"), ended(bad, "excused")];
  const [first, second] = isBad ? [blame, praise] : [praise, blame];
  // Who tells much that is no praise isn't said to be delighted.
  const isMixed = bad.length > 0 || good.filter(isPraise).length * 2 <= good.length;
  // With three good points and no bad one, a single real praise is still mixed (2 <= 3) and gets
  // four stars; two praises (4 > 3) make it five.
  const verdict = isBad ? "这次不太满意" : isMixed ? "总的来说满意" : "很满意";
  const turn = isBad ? "好的地方也说一句：" : dice.pick(["就是", "要说不足，"]);
  const full = [
    `${thing}，${verdict}。`,
    ...first.map((sentence) => `${sentence}。`),
    second.length > 0 ? `${turn}${second.join("；")}。` : "",
  ].join("");
  // Kept to two points for a bad review, and to two good ones and one bad otherwise.
  const short = isBad
    ? bad.slice(0, 2)
    : [...good.slice(0, 2), ...bad.slice(0, 1).map((each) => `就是${each}`)];
  return [
    `建议打分：${"⭐".repeat(isBad ? 2 : isMixed ? 4 : 5)}`,
    `【详细版】\n${full}`,
    `【简短版】\n${thing}：${short.join("，")}。${isBad ? "" : "👍"}`,
  ].join("\n\n");
}
