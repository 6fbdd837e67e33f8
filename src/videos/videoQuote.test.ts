/*
 * Tests that a quote is taken only for the form it was asked for, and that a finished order's task
 * is held to the same form. Both start from one form and one matching input, and each case bends a
 * single part of the reply or the task.
 */
import {
  ids,
  videoInput as input,
  teamId,
  teamPicture,
  videoModel,
  videoTask,
} from "@/films/testing/videoFixtures";
import { defaultVideoForm, type VideoForm } from "./videoForm";
import { readVideoQuote } from "./videoQuote";
import { acceptFormVideo } from "./videoReceipts";

/**
 * The prompt has spaces around it for the last test, where they must not count as a difference.
 */
const form: VideoForm = { ...defaultVideoForm(videoModel()), prompt: " 橘猫晒太阳 " };
const quote = {
  teamId,
  binding: input,
  model: "model",
  points: 30,
  bucket: "aigc",
  expiresAt: 1,
  quoteToken: "token",
  referenceCount: 0,
};

// The rows follow the order of the checks in readVideoQuote. From the third on they carry the
// expected entry 301, or they would be stopped by the entry check before reaching their own.
test.each<[string, object]>([
  ["电商报价不能用于标准版创作", { lumoEntry: {} }],
  ["视频报价与当前创作入口不一致", { entryProfileId: 302 }],
  ["视频报价缺少本次输入绑定，请更新服务后重试", { entryProfileId: 301, binding: undefined }],
  ["报价与当前视频配置不一致", { entryProfileId: 301, referenceCount: 1 }],
  ["报价与当前视频配置不一致", { entryProfileId: 301, referenceMode: "all" }],
])("a quote is refused: %s", (message, change) => {
  expect(() => readVideoQuote({ ...quote, ...change }, teamId, form, 301)).toThrow(message);
});

test("pictures between which a film runs are named in their order", () => {
  const [one, two] = [teamPicture(1), teamPicture(2)];
  const wish: VideoForm = { ...form, mode: "reference", frames: [one, two] };
  const references = [one, two].map(({ id }) => ({ fileId: id, kind: "image" }));
  const reply = (list: object[]) => ({
    ...quote,
    binding: { ...input, referenceMode: "startEnd", references: list },
    referenceCount: 2,
    referenceMode: "startEnd",
  });
  expect(readVideoQuote(reply(references), teamId, wish).points).toBe(30);
  // Both files are still there and the count of 2 still fits, so only their order can be the
  // reason.
  expect(() => readVideoQuote(reply(references.toReversed()), teamId, wish)).toThrow("有序素材");
});

test("a film is of exactly the form that was agreed to, but for spaces around its words", () => {
  const receipt = { teamId, requestId: ids.request, quoteToken: "token", form };
  const task = { ...videoTask, input };
  expect(acceptFormVideo(undefined, task, receipt)).toBe(task);
  const longer = { ...task, input: { ...input, duration: 10 } };
  expect(() => acceptFormVideo(undefined, longer, receipt)).toThrow("原视频任务与确认的模型");
  const placed = { ...task, frameSlots: [0] };
  expect(() => acceptFormVideo(undefined, placed, receipt)).toThrow("参考图位置");
});
