/*
 * Checks, wish by wish, that a Chinese sentence becomes the right brief for a picture. Each row
 * pairs a text with the part of the brief that it has to settle, and one shared body runs the text
 * through readWish and then readBrief. The rows keep no state between them, so one can be added or
 * moved without touching the others.
 */
import { readWish } from "../words/readWish";
import { readBrief } from "./brief";
import { dyed } from "./schemes";

// Several rows come in pairs that differ in a few words, so that a rule can't be widened
// unnoticed: "新鲜的苹果" gives two more apples, but "一个苹果" gives none. Lists must fit in length too: a
// family of four is the first person and exactly three beside them, while arrayContaining lets a
// breakfast have more on it.
test.each([
  ["橘猫趴在窗台上晒太阳，窗外下着雪", { room: "window", mood: "snow" }],
  ["海边的灯塔，海浪拍打礁石", { subject: { kind: "view" }, land: ["sea", "lighthouse", "rocks"] }],
  ["绿皮火车穿过麦田", { subject: { thing: "toy 🚂", tint: expect.anything() } }],
  ["一杯热咖啡冒着热气，窗外下雨", { room: "window", weather: "steam", falls: "rain" }],
  [
    "赛博朋克风格的城市夜景，霓虹灯，下雨的街道",
    { setting: "street", mood: "neon", weather: "rain" },
  ],
  ["一辆红色跑车停在海边公路上", { setting: "sea", land: ["sea", "road"] }],
  ["夜晚的老街挂满红灯笼", { setting: "alley", subject: { kind: "view" } }],
  ["雪花飘落，古老的寺庙屋顶积满白雪", { setting: "palace" }],
  ["粉色天空，月亮", { skyHue: 5 }],
  ["情侣在天台上看星星", { subject: { isAway: true } }],
  ["妈妈给女儿戴围巾", { subject: { pose: "rub", scarf: expect.anything() } }],
  ["一只大白狗", { subject: { coats: [expect.anything()] } }],
  ["光着脚的女孩在沙滩上跑", { subject: { person: { isBarefoot: true } } }],
  ["小鸭子在池塘里游来游去", { subject: { swims: true } }],
  ["我开花店的，想要一张头像：一束郁金香", { setting: "studio", subject: { thing: "tulips" } }],
  ["给女儿画一张贺卡：小兔子抱着蛋糕", { subject: { kind: "animal", animal: "rabbit" } }],
  ["女装店，一位女生站在咖啡馆门口", { setting: "shopfront", sign: "咖啡馆" }],
  ["女孩撑着雨伞牵着小狗", { subject: { holds: "leash", also: "umbrella" } }],
  ["玻璃花瓶里插着郁金香", { crystal: "toy 🏺" }],
  ["石桥、小船", { land: ["bridge", "boats"] }],
  ["新鲜的苹果", { subject: { others: ["toy 🍎", "toy 🍎"] } }],
  ["一个苹果", { subject: { others: [] } }],
  ["一箱新鲜的橙子", { subject: { thing: "carton", isFilled: true } }],
  ["一杯西瓜汁", { subject: { tint: dyed(25) } }],
  ["红色的金鱼", { subject: { tint: dyed(25) } }],
  ["老师讲课，学生举手", { subject: { beside: [expect.anything()] } }],
  ["女孩拿着手机聊天", { subject: { beside: undefined } }],
  ["早餐是牛奶面包和煎蛋", { subject: { others: expect.arrayContaining(["toy 🍞", "toy 🍳"]) } }],
  [
    "60岁的奶奶和孙女在公园",
    { subject: { person: { years: 60 }, beside: [{ years: undefined }] } },
  ],
  ["一块草莓蛋糕", { subject: { thing: "cakeSlice" } }],
  ["小男孩在草原上，天上有彩虹", { land: ["meadow", "rainbow"] }],
  ["公司团建：四个年轻人站在山顶", { setting: "mountains" }],
  ["女孩背着吉他走在街上", { subject: { pose: "sling", holds: "toy 🎸" } }],
  ["小兔子打着伞走路", { subject: { kind: "person", holds: "umbrella" } }],
  ["一家人在野餐，爸爸妈妈和两个孩子", { subject: { beside: Array(3).fill(expect.anything()) } }],
  ["一碗牛肉面，旁边有一碟辣椒油", { subject: { others: [expect.stringMatching(/^dip/)] } }],
  ["一碗牛肉面，加了辣椒油", { subject: { others: [] } }],
  ["一个男孩荡秋千，给孩子做故事封面", { subject: { beside: undefined } }],
  ["阳光小学运动会", { land: ["school"], subject: { pose: "run", person: { costume: "sport" } } }],
])("%s is seen as it is told", (text, brief) => {
  // Only the fields named in a row are compared, so whatever else the brief holds may change
  // freely. The 3 is the same for every row, which leaves the text as the only input that differs.
  expect(readBrief(readWish(text), 3)).toMatchObject(brief);
});
