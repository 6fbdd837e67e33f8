/*
 * Checks that wishes turn into the right landscape, backdrop or studies, or into nothing, and that
 * named parts show in the finished picture. The tables call the readers alone, without painting;
 * one test paints small sheets and compares them as data URLs.
 */
import { backdropIn, landscapeIn } from "./landscapeIn";
import { paintInkwork } from "./painting";
import type { Part } from "./plan";
import { studiesIn } from "./studies";

test.each<[string, Partial<Record<Part, number>>]>([
  ["客厅挂的山水画，有瀑布有松树，大气一点", { mountains: 1, falls: 1, pine: 1 }],
  ["黄山云海迎客松，红日", { mountains: 1, karst: 1, clouds: 1, pine: 1, sun: 1 }],
  ["山水画，渔翁在小船上钓鱼，小桥，亭子", { fisher: 1, open: 1, bridge: 1, pavilion: 1 }],
  ["三棵松树，两只仙鹤，水墨画", { pine: 3, cranes: 2 }],
  ["荷塘月色，水墨荷花", { lotus: 3, moon: 1 }],
  ["两只仙鹤一棵松树，还有一盘寿桃", { cranes: 2, pine: 1, peaches: 1 }],
  ["爸妈新房客厅挂的，一幅山水，有小桥", { mountains: 1, bridge: 1 }],
  ["没有人的山水，不要亭子", { mountains: 1, rower: 0, pavilion: 0 }],
])("“%s” is a landscape with all of that", (wish, parts) => {
  // A wish that gives no landscape becomes an empty object here and fails the match. Parts beyond
  // those in the table are let through, as toMatchObject looks at the named ones.
  expect(Object.fromEntries(landscapeIn(wish)?.parts ?? [])).toMatchObject(parts);
});

test.each([
  "山水画，要有牛",
  "山水画，老人和孩子",
  "万里长城，山水画",
  "一只仙鹤，水墨画",
  "红色的亭子，山水画",
  "两只小鸟站在梅花枝头，水墨画",
  "松树、竹子、梅花、柳树，水墨画",
])("“%s” is no landscape that can be painted in ink", (wish) => {
  expect(landscapeIn(wish)).toBeUndefined();
});

test.each([
  ["竹林里一只熊猫", true],
  ["穿汉服的女子在桃花树下", true],
  // One wants to see the lake, and not only what grows there.
  ["爸爸妈妈在西湖边", false],
  ["爷爷在客厅看报纸", false],
])("“%s” shows somebody before a painted landscape: %s", (wish, isPainted) => {
  expect(backdropIn(wish) !== undefined).toBe(isPainted);
});

test("青绿 colours the mountains, and 金色 the sun that it is said of", () => {
  expect(landscapeIn("青绿山水，金色的太阳")).toMatchObject({ tint: 155, sun: 85 });
});

// biome-ignore format: what belongs together
const parts: readonly Part[] = [
  "pine", "plum", "bamboo", "willows", "cherry", "autumn", "leafy", "peonies", "peaches", "pavilion", "houses", "temple", "pagoda",
  "covered", "sailing", "raft", "open", "karst", "falls", "clouds", "lotus", "bridge", "fisher", "cranes", "birds",
  "sun", "moon", "snow", "rain",
];

test("each part that is named changes the painting, and so does each seed", () => {
  const margins = { top: 0, foot: 0, left: 0, right: 0 };
  const sheet = { width: 120, height: 90, paper: "#fff", ink: "#000", margins };
  const paint = (named: readonly Part[], seed = 1) => {
    const usual = [
      ["mountains", 1],
      ["pine", 0],
      ["pavilion", 0],
    ] as const;
    // A Map keeps the last value for a key, so a named pine or pavilion replaces the 0 from the
    // usual parts.
    const own = named.map((part) => [part, 1] as const);
    const landscape = { parts: new Map<Part, number>([...usual, ...own]) };
    return paintInkwork(landscape, { ...sheet, seed }).toDataURL();
  };
  const paintings = [paint([]), paint([], 2), ...parts.map((part) => paint([part]))];
  // Equal pictures fall together in the set: 29 parts and two bare paintings, with seeds 1 and 2,
  // must give 31. A new kind of part has to be added to the list by hand, as its type doesn't ask
  // for all of them.
  expect(new Set(paintings).size).toBe(parts.length + 2);
});

test.each([
  ["水墨虾，三只", 3],
  ["两条锦鲤配一枝梅花，水墨画", 3],
  // Nobody paints a basket so, or mountains around them.
  ["三只虾，旁边一个竹篮，国画", undefined],
  ["水墨画，虾在山上", undefined],
])("“%s” is painted by a few strokes, if all of it can be", (wish, count) => {
  expect(studiesIn(wish)?.length).toBe(count);
});
