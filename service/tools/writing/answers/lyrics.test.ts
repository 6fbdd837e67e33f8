import { writeLyrics } from "./lyrics";

const sing = (topic: string) =>
  [1, 2, 3, 4].map((seed) => writeLyrics({ topic, seed, seconds: 60 }));

test.each([
  ["给爸爸的六十岁生日，他当了三十年老师", ["爸爸", "六十岁", "粉笔写了三十年"]],
  ["爷爷的橘子园", ["今年的果子"]],
  ["给女儿朵朵写一首摇篮曲，睡觉要抱着小兔子", ["朵朵", "小兔子也闭上了眼", "睡"]],
  ["闺蜜小美要结婚了，我们认识十五年", ["一晃就是十五年", "小美"]],
  ["教师节送给张老师的歌，嗓子总是哑的", ["张老师", "嗓子哑了"]],
  ["给我们家豆豆六岁生日，他喜欢恐龙", ["六根蜡烛", "恐龙"]],
  ["面包店三周年，店名麦子香，感谢老顾客", ["麦子香今天三周年", "老朋友"]],
  ["牙科诊所开业，叫笑口常开", ["牙齿", "笑口常开"]],
  ["我家的猫叫汤圆，三岁了", ["汤圆", "三岁"]],
  ["送给马上要退休的公交司机老周，开了三十五年车", ["老周", "三十五年", "睡到几点都行"]],
])("%s is sung with what it tells", (topic, told) => {
  const songs = sing(topic).join();
  for (const words of told) expect(songs).toContain(words);
});

test("nobody's order is sung word by word", () => {
  for (const lyrics of sing("短片片尾曲，一个女孩在北京漂了八年，决定回老家")) {
    expect(lyrics).toContain("八年");
    expect(lyrics).not.toMatch(/一个女孩|决定/);
  }
});

test.each(["教小朋友背圆周率的儿歌", "奶奶会开挖掘机，还养了一只鹦鹉"])(
  "%s is refused, because nothing would be sung of it",
  (topic) => {
    expect(() => sing(topic)).toThrow("唱不好");
  },
);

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
