/*
 * Checks that readTask accepts a sound picture record and refuses it after a single change, with
 * the message for that change. Each case reads the unchanged record first, so the refusal can come
 * from the change alone.
 */
import { ids, teamId, videoTask } from "@/films/testing/videoFixtures";
import { createDanceImageRecords } from "./danceImageRecords";
import { danceImageSource, orlimPlayImageSample } from "./danceTool";

const id = 100_711;
const { operation, instruction } = orlimPlayImageSample(id);
const picture = {
  kind: "image",
  mime: "image/png",
  bytes: 1000,
  sha256: "a".repeat(64),
  width: 600,
  height: 800,
};
/**
 * The order matters: the user's photo first, then the example, whose file number is the
 * template's.
 */
const references = [
  { ...picture, fileId: 9 },
  { ...picture, fileId: id, source: danceImageSource(id) },
];
const input = {
  profileId: 347,
  operation,
  model: "model",
  prompt: "",
  modelPrompt: instruction,
  sourceId: 9,
  aspect_ratio: "auto",
  quality: "high",
  resolution: "2K",
  count: 1,
  references,
};
/**
 * The film fixture loses its videoUrl, which a picture record may not have.
 */
const { videoUrl: _, ...state } = videoTask;
const record = { ...state, profileId: 347, imageUrl: null, input };
const { readTask } = createDanceImageRecords(teamId);

test.each<[string, object]>([
  ["原任务不属于347图片效果", { videoUrl: "https://media.tarvo.test/film.mp4" }],
  ["原图片效果的身份或生成规格不同", { input: { ...input, modelPrompt: "别的" } }],
  ["原图片效果的主体照片不同", { input: { ...input, sourceId: 8 } }],
  ["原图片效果的身份或生成规格不同", { input: { ...input, references: [...references, picture] } }],
  ["原效果示例来源不同", { input: { ...input, references: [references[0], references[0]] } }],
  ["原图片效果缺少确认输入或归档状态不同", { input: undefined }],
])("a picture is refused: %s", (message, change) => {
  expect(readTask(record, ids.request)).toMatchObject({ imageUrl: null, input });
  expect(() => readTask({ ...record, ...change }, ids.request)).toThrow(message);
});
