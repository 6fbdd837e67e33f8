import { toClassical } from "./classical";
import { translate } from "./translations";

test.each([
  // Whose sleeves, child and wallet they are, Chinese leaves open.
  [
    "请把袖子卷起来，我给您量一下血压",
    "Please roll up your sleeves. I'll take your blood pressure.",
  ],
  [
    "请家长下午四点半准时来接孩子，迟到请提前打电话。",
    "Parents, please come and pick up your child on time at 4:30 p.m. If you are late, please call in advance.",
  ],
  ["他把钱包落在出租车上了", "He left his wallet in the taxi."],
  // What is told of a thing was done to it, and an "it" stands between the words of a verb.
  ["您的车修好了，随时可以来取", "Your car has been repaired. You can pick it up at any time."],
  ["老板，再来两瓶啤酒", "Sir, two more bottles of beer, please."],
  [
    "如果尺码不合适，七天之内可以换",
    "If the size doesn't fit, you can change it within seven days.",
  ],
  ["燕麦奶卖完了，可以换成豆奶吗？", "The oat milk is sold out. Would soy milk be OK instead?"],
  ["书架坏了", "The bookshelf is broken."],
  ["我要买一件红色的裙子", "I'm going to buy a red skirt."],
  ["帮我跟客人说：小心烫", "Careful, it's hot."],
  ["Please take off your shoes before you come in.", "脱鞋再进来。"],
  // Who needs to practice isn't said, and a word that nobody knows isn't guessed.
  ["他的数学有点差，需要多练习", undefined],
  ["请把阿巴卷起来", undefined],
])("%s is %s in the other language", (text, said) => {
  expect(translate(text)?.译文).toEqual(said && [said]);
});

test("a page of clauses is refused as soon as a sentence is", () => {
  expect(translate("第一，".repeat(160))).toBeUndefined();
});

test.each([
  ["今天下大雨，送快递送到半夜，鞋都湿透了", "今日大雨滂沱，送驿递之物至夜半，履尽湿"],
  ["妹妹偷吃了我的蛋糕", "舍妹窃食余之糕饵"],
  ["我在阿巴阿巴", undefined],
])("%s is %s in old Chinese", (text, old) => {
  expect(toClassical(text)?.文言).toEqual(old && [old]);
});
