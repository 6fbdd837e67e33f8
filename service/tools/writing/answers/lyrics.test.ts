import { writeLyrics } from "./lyrics";

const sing = (topic: string) =>
  [1, 2, 3, 4].map((seed) => writeLyrics({ topic, seed, seconds: 60 }));

test.each([
  ["给爸爸的六十岁生日，他当了三十年老师", ["你当了三十年老师", "爸爸"]],
  ["爷爷的橘子园", ["爷爷的橘子园"]],
  ["给陪我考研的男朋友", ["你陪我考研", "男朋友"]],
  ["闺蜜小美要结婚了，我们认识十五年", ["我们认识十五年", "小美"]],
  ["送给即将退伍的班长", ["班长"]],
  ["给我们家豆豆六岁生日，他喜欢恐龙", ["豆豆六岁啦", "你喜欢恐龙"]],
  ["面包店三周年，店名麦子香，感谢老顾客", ["麦子香今天三周年"]],
  ["中秋回不了家，在工厂加班", ["中秋", "在工厂加班"]],
  ["牙科诊所开业，叫笑口常开", ["牙科诊所", "笑口常开"]],
  ["我家的猫叫汤圆，三岁了", ["汤圆三岁啦"]],
  ["给女朋友的道歉歌，我忘了她生日", ["我忘了你生日"]],
])("%s is sung with what it tells", (topic, told) => {
  for (const lyrics of sing(topic)) for (const words of told) expect(lyrics).toContain(words);
});

test("nobody but who asks for it is proposed to", () => {
  for (const topic of ["婚礼祝福歌，送给表姐", "婚礼上感谢父母", "三十岁还没结婚"])
    for (const lyrics of sing(topic)) expect(lyrics).not.toContain("跟我走");
});

test("a line that the user told doesn't part two that belong together", () => {
  const [plain = "", told = ""] = ["给爸爸的生日", "给爸爸的生日，他爱喝茶"].map((topic) =>
    writeLyrics({ topic, seed: 2, seconds: 60 }),
  );
  const [, first, second] = plain.split("\n");
  expect(told).toContain(`${first}\n${second}`);
});
