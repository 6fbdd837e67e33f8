/*
 * Pins down which word of a wish, if any, its picture would leave unseen, with undefined where
 * nothing named is lost.
 */
import { readWish } from "../words/readWish";
import { readBrief } from "./brief";
import { hiddenOn } from "./sight";

/**
 * At 300 by 400 the picture is tried 75 dots wide and 100 high.
 */
const hidden = (text: string) => hiddenOn(readBrief(text, 1), readWish(text), 300, 400)?.text;

test.each([
  ["一只大象站在蒙古包前", "蒙古包"],
  ["小女孩抱着泰迪熊睡着了", undefined],
  ["草原上的羊群", undefined],
  ["海边的灯塔", undefined],
  ["花瓶里插着一束郁金香", undefined],
  ["爷爷教孙子下象棋", undefined],
  ["小男孩站在石桥上", undefined],
  ["一家三口在海边看日出", undefined],
  ["一家四口在院子里吃晚饭，黑猫蹲在旁边", undefined],
  ["女孩拖着红色行李箱，大黄狗在路上接她", undefined],
  ["女孩拿着灯笼，旁边一只兔子", undefined],
  ["两个女孩在山上采茶，旁边一只小狗", undefined],
])("on a picture of “%s” nobody would see %s", (text, word) => {
  expect(hidden(text)).toBe(word);
});
