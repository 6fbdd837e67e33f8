/*
 * Checks that the portrait readers accept a task made by the service and refuse it once a part is
 * spoilt. A photo is added, quoted and submitted to a service run inside the test with a stub
 * painter, and the finished task is shared by the cases. The second table does the same for the
 * form, with the added photo as its source.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { caller } from "@service/testing/signIn";
import { newSession, picture } from "@/library/testing/member";
import { readPortraitForm } from "./portraitForm";
import { portraitRecords } from "./portraitTask";

const painter = { draw: async () => Buffer.from(picture()) };
const service = createService({ now: Date.now, painter });
const requestId = "6f1c1f0e-3f52-4a57-9d0e-1f2a3b4c5d6e";

/** A finished portrait as the service describes it. */
async function finishedPortrait() {
  const token = await newSession(service);
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const photo = await addFile(service, token, teamId, { name: "我.png", content: picture() });
  // Without a body the call gets undefined, not an object with just the team; the status request
  // below names the team in its path instead.
  const image = async (path: string, body?: object) =>
    (await call(`mobile/image/${path}`, body && { teamId, ...body })).value;
  const choices = { profileId: 307, model: "tarvo-image-3", originalModelId: 140024 };
  const { quoteToken } = await image("quote", { ...choices, sourceId: photo.id });
  await image("submit", { requestId, quoteToken });
  let task = {};
  // Each round moves the mocked clock on by 2 seconds and asks again, 6 seconds in all; only the
  // last answer is kept.
  for (let round = 0; round < 3; round += 1) {
    await jest.advanceTimersByTimeAsync(2000);
    task = await image(`requests/${requestId}?teamId=${teamId}`);
  }
  return { teamId, photo, task };
}

// biome-ignore lint/suspicious/noExplicitAny: each case spoils another part of the record
type Spoil = (task: any) => unknown;

test.each<[string, Spoil]>([
  ["写真任务不属于原功能、团队或提交", (task) => Object.assign(task, { profileId: 308 })],
  ["写真任务不属于原功能、团队或提交", (task) => Object.assign(task, { template: {} })],
  ["写真结果地址无效", (task) => Object.assign(task, { imageUrl: "https://media.tarvo.test:8/a" })],
  ["写真状态缺少对应回执", (task) => Object.assign(task, { imageUrl: null })],
  ["写真状态缺少对应回执", (task) => Object.assign(task, { canCancel: true })],
  ["图片保存回执无效", (task) => Object.assign(task.archive, { canRetry: true })],
  [
    "写真未完成，不能接受归档回执",
    (task) => Object.assign(task, { status: "processing", imageUrl: null }),
  ],
  ["原写真任务缺少输入绑定", (task) => delete task.input],
  ["原写真任务配置无效", (task) => Object.assign(task.input, { count: 2 })],
  ["原写真任务配置无效", (task) => Object.assign(task.input, { style: null })],
  ["写真图片指纹或尺寸无效", (task) => Object.assign(task.input.references[0], { width: 0 })],
  ["写真参考图片回执无效", (task) => Object.assign(task.input.references[0], { source: {} })],
  ["写真参考图片回执无效", (task) => Object.assign(task.input.references[1], { fileId: 120001 })],
  ["原写真效果示例不匹配", (task) => Object.assign(task.input.references[1].source, { index: 1 })],
  ["写真任务原图编号不一致", (task) => Object.assign(task.input, { sourceId: 99 })],
  [
    "原写真效果身份不一致",
    ({ input }) => {
      // The operation keeps its values, but profileId moves to the end. That alone is refused, as
      // operations are compared as text.
      const { profileId, ...rest } = input.operation;
      input.operation = { ...rest, profileId };
    },
  ],
])("%s", async (message, spoil) => {
  const { teamId, task } = await finished;
  const { readTask } = portraitRecords(teamId);
  // The untouched task has to be readable first, so that the error below can only come from the
  // spoiling. Spoiling a clone keeps the shared task whole for the next case.
  expect(readTask(task, requestId).archive).toMatchObject({ status: "ready" });
  const spoilt = structuredClone(task);
  spoil(spoilt);
  expect(() => readTask(spoilt, requestId)).toThrow(message);
});

/**
 * Started once, when the module loads. The cases above name it only inside their callbacks, which
 * run after this line.
 */
const finished = finishedPortrait();

test.each<[string, object]>([
  ["写真原照片或模板配置记录无效", { templateId: 140099 }],
  ["写真原照片或模板配置记录无效", { prompt: "" }],
  ["云素材信息不完整或不属于当前团队", { source: null }],
  ["写真原图须为本团队已核验的10M以内PNG/JPEG图片", { source: { size: 10_485_761 } }],
  ["写真原图须为本团队已核验的10M以内PNG/JPEG图片", { source: { mime: "image/webp" } }],
])("a form is refused: %s", async (message, { source, ...change }: { source?: object | null }) => {
  const { teamId, photo } = await finished;
  const read = (photoNow: unknown, more: object) =>
    readPortraitForm(
      { profileId: 307, modelId: "", templateId: 140024, source: photoNow, ...more },
      teamId,
    );
  // 10 × 1024 × 1024 = 10,485,760 bytes is still accepted; the 10,485,761 in the table is one byte
  // too many.
  expect(read({ ...photo, size: 10_485_760 }, {}).source?.size).toBe(10_485_760);
  expect(() => read(source === null ? null : { ...photo, ...source }, change)).toThrow(message);
});
