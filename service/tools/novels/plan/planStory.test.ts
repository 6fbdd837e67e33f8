import { readPipelinePlan } from "@/novels/pipeline/pipelinePlan";
import { planStory } from "./planStory";
import { isVisible } from "./scenery";

const plan = (story: string) =>
  readPipelinePlan(planStory("topic", story, false), { content: story });

test.each([
  ["one sign", "雪"],
  ["no mark at all", "啊".repeat(2000)],
  ["signs of two units", "😀".repeat(1000)],
  ["families, which are several signs in one", "👨‍👩‍👧".repeat(200)],
  ["a sentence in every second sign", "好。".repeat(1000)],
  ["empty lines around it", "\n\n开头。\n\n\n结尾\n"],
])("a story with %s is divided and stays whole", (_, story) => {
  const { sceneList } = plan(story);
  expect(sceneList.length).toBeLessThanOrEqual(40);
  const signs = [...new Intl.Segmenter("zh").segment(story)].map(({ segment }) => segment);
  const parts = sceneList.flatMap(({ originalText }) =>
    [...new Intl.Segmenter("zh").segment(originalText)].map(({ segment }) => segment),
  );
  expect(parts).toEqual(signs);
});

const tale = `腊月里，老魏在街边收摊。一个小女孩站在对面看了很久，她口袋里只有三块钱。
老魏把最后一串糖葫芦递给她，笑着说：“正好三块。”她摇摇头，说奶奶教过她不能白拿别人的东西。
第二天清晨，小女孩又来了，手里捧着一碗热汤。老魏低头喝了一口，眼睛就红了。`;

test("a story in one sentence has a scene in each of its clauses", () => {
  const { sceneList } = plan("小男孩在森林里迷了路，遇到一只会发光的狐狸，狐狸带他回家");
  expect(sceneList.map(({ characterName }) => characterName)).toEqual(["小男孩", "狐狸", "小男孩"]);
});

test("its people are found, also where only he or she is said", () => {
  const { characterList, sceneList } = plan(tale);
  expect(characterList.map(({ name, gender }) => [name, gender])).toEqual([
    ["老魏", "男"],
    ["小女孩", "女"],
  ]);
  expect(sceneList.at(-1)?.pictureDescription).toContain("清晨");
  expect(new Set(characterList.map(({ paintingPrompt }) => paintingPrompt)).size).toBe(2);
});

test.each([
  ["林凡睁开眼睛。林凡看着墙上的日历，母亲推开门。", ["母亲女", "林凡男"]],
  ["温以宁站在婚礼现场。温以宁扯下头纱，转身就走。", ["温以宁女"]],
  ["沈清秋入宫三年。这一夜，皇帝忽然来了。她跪在地上，不敢抬头。", ["皇帝男", "沈清秋女"]],
])("whoever opens one sentence after the other is its hero: %s", (story, people) => {
  const { characterList } = plan(story);
  expect(characterList.map(({ name, gender }) => name + gender)).toEqual(people);
});

test("talk alone and English show nothing", () => {
  const stories = ["“你来了？”“来了。”“坐吧。”", "She walked in. He was waiting.", tale];
  expect(stories.map(isVisible)).toEqual([false, false, true]);
});

test("scenes show what is done there, where it is done, and by whom", () => {
  const { sceneList } =
    plan(`周雨桐是一名女教师。清晨，她背着一个生病的学生走过独木桥，去镇上的医院。
医生说再晚一小时就危险了。周雨桐坐在走廊里，鞋上全是泥。
夜里，老郭在火车站接到一个抱着吉他的年轻人。年轻人说他明天就回老家种苹果。`);
  const seen = sceneList.map(({ pictureDescription }) => pictureDescription);
  expect(seen[0]).toMatch(/^周雨桐，背着一个生病的学生，独木桥，清晨/);
  expect(seen[1]).toMatch(/^周雨桐，坐在走廊里，医院/);
  expect(seen[2]).toMatch(/^年轻人，老郭，抱着吉他，火车站，夜里/);
});

test("animals are beside those who care for them, and keep their colour", () => {
  const { characterList, sceneList } = plan(
    `从前，山脚下住着一个年轻的猎人。冬天，他在雪地里看见一只受伤的白狐。
猎人把白狐抱回木屋，给它包扎伤口，又煮了一锅热粥。`,
  );
  expect(characterList.map(({ paintingPrompt }) => paintingPrompt)).toContain("白色的狐");
  expect(sceneList.at(-1)?.pictureDescription).toMatch(/^猎人，狐，/);
});

test("nothing is shown that somebody doesn't do", () => {
  const { sceneList } = plan(
    "朝阳站在楼下，没有打伞，浑身都湿透了。他没有回头，一个人走进了雨里。",
  );
  expect(sceneList.map(({ pictureDescription }) => pictureDescription).join()).not.toMatch(
    /打伞|回头/,
  );
});
