import { planOrlimMusic } from "@/sounds/music/musicPlan";
import { secondsOf } from "./songs";
import { writeTold } from "./told";

test.each([
  ["钢琴曲，时长80秒", 80],
  ["学习时听的轻音乐，一小时", 3600],
  ["适合睡前一小时听的音乐", 75],
])("a piece is as long as its words ask: %s", (userPrompt, seconds) => {
  const plan = planOrlimMusic({ insId: 320, prefabTag: [], title: "纯音乐", userPrompt });
  expect(secondsOf(plan)).toBe(seconds);
});

test.each([
  ["唱给宝宝的摇篮曲，歌里有月亮和星星", /星星/, /月亮/],
  ["爸爸六十岁生日，他开了三十年大货车", /生日/, /你开了三十年大货车/],
  ["我娘八十大寿", /亲爱的娘|娘生日快乐/, /娘的八十大寿/],
  ["给女儿朵朵写一首生日歌，她今天五岁了", /亲爱的朵朵/, /五岁/],
  ["老伴六十岁生日，谢谢她陪我四十年", /亲爱的老伴/, /谢谢你陪我四十年/],
  ["班主任王老师退休了", /王老师退休了/],
  ["好朋友小美结婚了，祝她幸福", /^好朋友小美结婚了$/m],
  ["写给我家小狗豆豆，它陪了我十二年", /豆豆/, /十二年/],
  ["写一首怀念外婆的歌，小时候在院子里吃西瓜，要欢快", /外婆/, /在院子里吃西瓜/, /^(?!.*要欢快)/s],
  [
    "给孙子写一首背乘法口诀的儿歌，二二得四，二三得六，快一点",
    /二二得四/,
    /二三得六/,
    /^(?!.*快一点)/s,
  ],
  ["给火锅店写一首广告歌，店名小满火锅，开到凌晨两点", /小满火锅/, /开到凌晨两点/],
])("a song speaks of all that was told: %s", (topic, ...told) => {
  const lyrics = writeTold({ topic, seed: 7, seconds: 120 });
  for (const words of told) expect(lyrics).toMatch(words);
});
