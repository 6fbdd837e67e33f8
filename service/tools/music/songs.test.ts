import { planOrlimMusic } from "@/sounds/music/musicPlan";
import { writeLyrics } from "./lyrics";
import { secondsOf } from "./songs";

test.each([
  ["钢琴曲，时长80秒", 80],
  ["学习时听的轻音乐，一小时", 3600],
  ["适合睡前一小时听的音乐", 75],
])("a piece is as long as its words ask: %s", (userPrompt, seconds) => {
  const plan = planOrlimMusic({ insId: 320, prefabTag: [], title: "纯音乐", userPrompt });
  expect(secondsOf(plan)).toBe(seconds);
});

test.each([
  ["唱给宝宝的摇篮曲，歌里有月亮和星星", "唱给宝宝", "月亮和星星"],
  ["爸爸六十岁生日，他开了三十年大货车", "爸爸六十岁生日", "你开了三十年大货车"],
  ["我娘八十大寿，女声", "我娘八十大寿"],
  ["写给妈妈，她总说路上慢点，妈，我到家了", "妈 我到家了"],
  ["给女儿朵朵写一首生日歌，她今天五岁了", "唱给女儿朵朵", "你今天五岁了"],
  ["给室友写首生日歌，她打呼噜，还爱抢我零食", "生日快乐亲爱的室友", "你打呼噜"],
  ["给男友深情唱一首歌，我们在一起三年了", "唱给男友\n", "我们在一起三年了"],
  ["写一首怀念外婆的歌，小时候在院子里吃西瓜，要欢快", "怀念外婆", "小时候在院子里吃西瓜"],
  ["给火锅店写一首广告歌，店名小满火锅，开到凌晨两点", "小满火锅", "开到凌晨两点"],
  [
    "给我媳妇写首歌，她每天凌晨四点起来做红油抄手，卖了十二年，辛苦了",
    "唱给我媳妇",
    "凌晨四点\n起来做红油抄手",
    "卖了十二年 辛苦了",
  ],
  ["我送外卖，下雨天摔了一跤也没敢跟妈妈说", "下雨天摔了一跤\n也没敢跟妈妈说"],
  [
    "给我师傅写一首，他教我焊接，脾气大，心肠好",
    "唱给我师傅",
    "你教我焊接",
    "心肠好\n走过多少个季节",
  ],
  ["给老爸写首生日歌《早晨》，我爸每天五点起床扫院子", "唱给老爸", "你每天五点起床扫院子"],
])("a song begins with all that was told: %s", (topic, ...told) => {
  const lyrics = writeLyrics({ topic, seed: 7, seconds: 120 });
  for (const words of told) expect(lyrics).toContain(words);
  expect(lyrics).not.toMatch(/要欢快|女声|写一?首/);
});

test.each([
  ["我对象打冰球，每次比赛我都在场边捧着热奶茶等他", /小店|打烊|三分糖/],
  ["爸爸戒酒一年了，他以前喝多了会骂人", /不送|垃圾/],
  ["写给我爷爷，他夏天给我留最甜的西瓜，去年他走了", /往后我陪你|常回来/],
])(
  "a song isn't about what is told in passing, and minds what is told last: %s",
  (topic, other) => {
    for (const seed of [0, 1, 2])
      expect(writeLyrics({ topic, seed, seconds: 120 })).not.toMatch(other);
  },
);

test("what nobody here can sing is refused by its name", () => {
  const topic = "我奶奶养大了五个孩子，粤语唱";
  expect(() => writeLyrics({ topic, seed: 7, seconds: 120 })).toThrow("粤语唱");
});
