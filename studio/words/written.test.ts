import { undrawable } from "../picture/canDraw";
import { readWish } from "./readWish";
import { unwritten, writtenIn } from "./written";

test.each([
  ["一只小熊，写上“早安”", [{ text: "早安" }]],
  ["一辆车，下面写老周汽修，蓝色", [{ text: "老周汽修", down: "foot" }]],
  [
    "左上角大标题“冰一夏”，右下角写“第二件半价”",
    [
      { text: "冰一夏", down: "top", side: "left" },
      { text: "第二件半价", down: "foot", side: "right" },
    ],
  ],
  ["荷花，左边竖着写“清心”两个字", [{ text: "清心", side: "left", runsDown: true }]],
  ["竖排题字：万里赴戎机，关山度若飞。", [{ text: "万里赴戎机，关山度若飞", runsDown: true }]],
  ["讲台上一束花，写：老师您辛苦了，粉色背景", [{ text: "老师您辛苦了" }]],
  ["课文《司马光》的插图", []],
  ["女孩坐在窗边，写信给奶奶", []],
  ["旁边写作业的男孩", []],
  ["标题大一点", []],
  ["一只小狗，写上“ ”", []],
  [`一只小狗，写上“${"岁岁平安".repeat(20)}”`, [{ text: "岁岁平安".repeat(20) }]],
])("“%s” tells what is to be read", (wish, written) => {
  const found = writtenIn(wish);
  expect(found).toEqual(written.map((one) => expect.objectContaining(one)));
  expect(found).toHaveLength(written.length);
  for (const { text } of found) expect(unwritten(wish)).not.toContain(text);
});

test.each([
  ["杯子上写着“早安”，旁边一本书", "杯子上的“早安”"],
  ["女孩举着写有“加油”的旗子", "旗子的“加油”"],
  ["一棵树，标出“根”“茎”“叶”", "各处标出的“根”"],
  ["新年贺卡上写着“新年快乐”，一只小狗", undefined],
])("“%s” is written on what the picture shows: %s", (wish, name) => {
  expect(undrawable(readWish(wish))?.name).toBe(name);
});
