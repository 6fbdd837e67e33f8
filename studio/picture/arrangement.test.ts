import { createBody } from "../figures/body";
import { less, put, turned, type Vec } from "../renderer/space";
import { readWish } from "../words/readWish";
import { arrange, type Member } from "./arrangement";
import { readBrief } from "./brief";
import type { Figure } from "./subject";

const placed = (text: string) => {
  const brief = readBrief(readWish(text), 1);
  return arrange(brief, brief.subject as Figure);
};
const arranged = (text: string) => placed(text).members;

/** Where the head, the wrists and the feet of somebody are on the picture. */
function jointsOf({ build, pose, place, way }: Member) {
  const { head, arms, legs } = createBody(build, pose);
  const seen = (point: Vec) => put(place, put(turned((pose.facing ?? 0) * way), point));
  const ends = [...arms, ...legs].map((limb) => seen(limb[2])) as [Vec, Vec, Vec, Vec];
  const [left, right, ...feet] = ends;
  return { head: seen(put(head, [0, 0, 0])), hands: [left, right], feet };
}

const far = (one: Vec, other: Vec) => Math.hypot(...less(one, other));

test.each<[string, "head" | "hands" | "feet", number]>([
  ["理发师给男顾客剪头发", "head", 1.6],
  ["妈妈给女儿扎辫子", "head", 1.6],
  ["按摩师给客人按肩膀", "head", 1.8],
  ["奶奶喂宝宝喝粥", "head", 2.3],
  ["爷爷摸着孙子的头", "head", 1.6],
  ["中医给病人把脉", "hands", 0.8],
  ["店员给顾客试穿鞋子", "feet", 1.3],
])("%s: a hand is there, and no head is before another", (text, part, reach) => {
  const [first, other] = arranged(text);
  const [own, theirs] = [jointsOf(first), jointsOf(other!)];
  const spots = [theirs[part]].flat(part === "head" ? 0 : 1) as Vec[];
  const gaps = own.hands.flatMap((hand) => spots.map((spot) => far(hand, spot)));
  expect(Math.min(...gaps)).toBeLessThan(reach);
  expect(Math.abs(own.head[0] - theirs.head[0])).toBeGreaterThan(1.2);
});

test.each([
  ["爸爸妈妈牵着女儿", [false, true, false]],
  ["妈妈牵着两个孩子过马路", [true, false, true]],
])("%s: whoever is alone of their size walks in the middle", (text, small) => {
  const row = arranged(text).toSorted((one, other) => one.place[9] - other.place[9]);
  expect(row.map(({ build }) => build.soleY < 9)).toEqual(small);
  const hands = row.map((member) => jointsOf(member).hands);
  expect(far(hands[0]![1]!, hands[1]![0]!)).toBeLessThan(0.8);
});

test.each(["两个老人下象棋，旁边有人围观", "全家人吃年夜饭，爷爷举杯"])(
  "%s: all are at one table",
  (text) => {
    expect(placed(text).boards).toHaveLength(1);
  },
);

test("whoever proposes kneels before the other", () => {
  const [man, woman] = arranged("男生单膝跪地向女生求婚");
  expect(Math.sign(man.pose.facing ?? 0)).toBe(Math.sign(woman!.place[9]));
});

test("whoever sits across from another has a hand on the pot that pours", () => {
  const { members, items } = placed("爸妈坐在院子里泡茶");
  const pot = put(items.find(({ name }) => name === "pouring")!.place, [0.55, -1.75, 0]);
  const gaps = members.flatMap((member) => jointsOf(member).hands.map((hand) => far(hand!, pot)));
  expect(Math.min(...gaps)).toBeLessThan(1.3);
});
