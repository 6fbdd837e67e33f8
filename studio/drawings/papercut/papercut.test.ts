import { readBrief } from "../../picture/brief";
import { createRandom } from "../../renderer/random";
import { lookFor } from "../briefOf";
import { undrawnOnSheet } from "../frameIn";
import { partsOn } from "../ink";
import { cutPaper } from "./papercut";
import { inkOn } from "./room";
import { subjectIn } from "./subjects";

const cut = (text: string, seed: number, words?: string) =>
  cutPaper(subjectIn(text, readBrief(text, seed)), createRandom(seed), words);

test.each([
  ["一条鲤鱼", "大吉"],
  ["一个福字", undefined],
  ["窗花", undefined],
])("%s is cut from one piece of paper, with holes all over it", (text, words) => {
  const side = 400;
  const ink = inkOn(cut(text, 3, words), side);
  const parts = partsOn(side, side, (dot) => ink[dot]!).filter((dots) => dots.length > 4);
  expect(parts).toHaveLength(1);
  expect(partsOn(side, side, (dot) => !ink[dot]).length).toBeGreaterThan(60);
});

test("another seed gives another sheet", () => {
  const [one, other] = [4, 5].map((seed) => cut("窗花", seed).toBuffer("image/png"));
  expect(one!.equals(other!)).toBe(false);
});

test.each([
  ["羊年剪纸，一只小羊，红红火火的，贴窗子用", true],
  ["小狗剪纸", true],
  ["剪纸孔雀", true],
  ["窗花，中间一条鲤鱼", true],
  ["贴窗子用的小兔子", true],
  ["结婚用的剪纸，中间一个喜字", true],
  ["奶奶在剪纸", false],
  ["奶奶剪窗花，孙子在看", false],
])("“%s” asks for a paper cut: %s", (text, isCut) => {
  expect(undrawnOnSheet(text)).toBeUndefined();
  expect(lookFor("clear", text).hand === "papercut").toBe(isCut);
});
