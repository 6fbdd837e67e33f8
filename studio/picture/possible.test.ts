import { readWish } from "../words/readWish";
import { undrawable } from "./canDraw";
import { refusalOf } from "./possible";

const refusal = (wish: string) => refusalOf(wish, (text) => undrawable(readWish(text)));

test.each([
  // All of it is named at once, and what remains can be drawn.
  ["女孩在草地上，远处是金字塔，旁边一只鸵鸟", "金字塔、鸵鸟", "女孩在草地上"],
  ["小女孩在走廊里跳绳", "走廊", "小女孩在跳绳"],
  ["航拍大草原，一群羊", "航拍", "大草原，一群羊"],
  ["一把紫砂壶和两个茶杯放在竹席上", "竹席", "一把紫砂壶和两个茶杯"],
  // What remains is a sentence.
  ["宇航员在月球上放鸵鸟", "鸵鸟", "宇航员在月球上"],
  ["一只蓝眼睛的猫趴在窗台上", "蓝眼睛", "一只猫趴在窗台上"],
  ["护士坐在桌前，墙上的钟指着三点", "指着", "护士坐在桌前，墙上的钟"],
  ["厨房里挂着锅铲和围裙", "围裙", "厨房里挂着锅铲"],
  ["女孩弹古筝，旁边站着一只鸵鸟", "鸵鸟", "女孩弹古筝"],
  ["小刺猬背着苹果过桥，桥下有两条小鱼", "两条小鱼", "小刺猬背着苹果过桥"],
  ["爸爸拉着鸵鸟，妈妈在笑", "鸵鸟", undefined],
  ["女孩在滑冰，冰碴子都飞起来了", "冰碴子", "女孩在滑冰"],
  // A building with a name of its own is no other, and who plays a sport does so.
  ["索菲亚教堂的雪夜，一个女孩打着伞", "索菲亚教堂", "雪夜，一个女孩打着伞"],
  ["一个女孩站在灵隐寺门口", "灵隐寺门口", "一个女孩"],
  ["冰球运动员和一个女孩", "冰球运动员", "一个女孩"],
  // Half of those who were to be there are too few.
  ["牙医在给病人看牙", "看牙", undefined],
  // Without whom or what it is about, nothing remains.
  ["一只麒麟踏着祥云，旁边是小猫", "麒麟", undefined],
  // There is no bee in a hat against bees.
  ["男人戴着防蜂帽，站在蜂箱旁边", "防蜂帽", "男人站在蜂箱旁边"],
  // What a wish is about is never lost between the words that are known.
  ["梅兰竹菊四幅画，挂在堂屋里", "梅兰竹菊", undefined],
  ["花好月圆，挂在客厅里", "花好月圆", undefined],
])("%s is refused for %s", (wish, name, rest) => {
  expect(refusal(wish)).toMatchObject({ name, rest });
});
