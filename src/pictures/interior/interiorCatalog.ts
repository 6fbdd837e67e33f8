import { houseBrief, planBrief, roomBrief, type StyleName, yardBrief } from "./interiorBriefs";

/** The styles of a scene in their order, by their ids. What a few scenes call otherwise has its own name. */
type Styles = readonly (readonly [id: number, style: StyleName, name?: string])[];

const scene = (id: number, name: string, brief: (style: StyleName) => string, styles: Styles) => ({
  id,
  name,
  styles: styles.map(([styleId, style, called = style]) => ({
    id: styleId,
    name: called as string,
    prompt: brief(style),
  })),
});

const room = (id: number, name: string, furniture: string, styles: Styles) =>
  scene(id, name, (style) => roomBrief(style, name, furniture), styles);

const usual: readonly StyleName[] = [
  "新中式",
  "轻奢风",
  "现代简约",
  "原木风",
  "北欧风",
  "奶油风",
  "美式",
  "中式科技",
  "中式禅意",
  "工业风",
];
const from = (first: number) => usual.map((style, index) => [first + index, style] as const);

/**
 * All that a place can be made into. Orders repeat the names and briefs word for word, so none of them
 * changes once it is out.
 */
export const interiorCatalog = {
  title: "家装设计",
  scenes: [
    scene(1, "别墅外观", houseBrief, [
      [101, "新中式"],
      [102, "轻奢风"],
      [104, "现代简约"],
      [105, "原木风"],
      [106, "北欧风"],
      [107, "奶油风"],
      [108, "美式"],
      [109, "中式科技"],
      [103, "工业风"],
      [110, "中式禅意"],
    ]),
    scene(1103, "户型图渲染", planBrief, [
      [129, "轻奢风"],
      [130, "工业风"],
      [131, "现代简约"],
      [132, "原木风"],
      [133, "北欧风"],
      [134, "奶油风"],
      [135, "美式", "美式风格"],
      [136, "中式科技"],
      [137, "中式禅意"],
    ]),
    scene(2, "庭院", yardBrief, [
      [71, "新中式"],
      [72, "轻奢风"],
      [74, "现代简约"],
      [75, "原木风"],
      [76, "北欧风"],
      [77, "奶油风"],
      [78, "美式"],
      [79, "中式科技"],
      [73, "工业风"],
      [80, "中式禅意"],
    ]),
    room(3, "卧室", "双人床、两只床头柜和一组衣柜", [
      [91, "新中式"],
      [92, "轻奢风"],
      [94, "现代简约"],
      [95, "原木风"],
      [96, "北欧风"],
      [97, "奶油风"],
      [98, "美式"],
      [99, "中式科技"],
      [100, "中式禅意"],
      [93, "工业风"],
    ]),
    room(4, "客厅", "沙发、茶几和一组矮柜", from(141)),
    room(5, "餐厅", "餐桌、几把餐椅和一组餐边柜", from(151)),
    room(6, "书房", "书桌、一把椅子和整面书架", from(161)),
  ],
};
