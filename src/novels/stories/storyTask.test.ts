import { defaultNovelForm } from "../novelForm";
import { readStoryInput, storyTopic } from "./storyTask";

const form = { ...defaultNovelForm(339), storyTitle: " 海 ", storyContent: "一\n二\t " };

test("a topic holds what was written, without the space around it", () => {
  const topic = storyTopic(form);
  expect(topic).toBe(
    '{"root":339,"insId":340,"modeId":1,"styleId":1086,"title":"海","plot":"一\\n二"}',
  );
  expect(readStoryInput(topic, 339).plot).toBe("一\n二");
});

test.each([
  [{ storyTitle: " " }, "故事主题、情节或画风无法核验"],
  [{ storyContent: "a\u0001b" }, "故事主题、情节或画风无法核验"],
  [{ storyContent: "字".repeat(2001) }, "故事主题、情节或画风无法核验"],
  [{ styleId: 1077 }, "故事主题、情节或画风无法核验"],
  [{ modeId: 7 }, "原故事模式与分类不一致"],
])("no topic comes of %j", (change, message) => {
  expect(() => storyTopic({ ...form, ...change })).toThrow(message);
});

test("a topic that is written otherwise is another one", () => {
  const topic = storyTopic(form);
  expect(() => readStoryInput(topic.replace(":340", ": 340"), 339)).toThrow("故事输入格式无法核验");
  expect(() => readStoryInput(topic, 404)).toThrow("故事输入不属于当前入口");
});
