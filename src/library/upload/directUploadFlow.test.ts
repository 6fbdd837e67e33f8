import { caller } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { CloudFile } from "../cloudRecords";
import {
  cutOff,
  newService,
  newSession,
  openApp,
  picture,
  signedInDevice,
} from "../testing/member";
import {
  type DirectInputs,
  pictureEntry,
  soundWords,
  type UploadEntry,
} from "./directUploadSource";

const service = newService();
const newDevice = async () => signedInDevice(service, await newSession(service));
const offer = (device: Device, name: string, content = picture()) =>
  device.offers.push({ name, type: "image/png", content });

type Wish = Omit<DirectInputs, "accountId" | "teamId">;

const start = (device: Device) => {
  startPhone(device);
  return openTool(device);
};

/** A tool in an app that has just started. */
async function openTool(device: Device) {
  const member = await openApp();
  const { createDirectUpload } = await import("./directUploadFlow");
  const { chooseReferenceImage } = await import("../chooseReferenceImage");
  const { uploadReceiptsOf } = await import("./uploadReceipts");
  const { cloudContext, cloudFiles } = await import("../cloudCalls");
  const { nativeCache } = await import("@/core/media/nativeCache");
  const { recorder } = await import("@/platform/recorder");
  const { root } = await cloudContext(member.accountId, member.teamId);
  const selected: CloudFile[] = [];
  const create = (wish: Wish) =>
    createDirectUpload({ ...member, onSelect: (file) => selected.push(file), ...wish });
  return {
    selected,
    create,
    receipts: () => uploadReceiptsOf(member.accountId, member.teamId).store.getState().receipts,
    names: async () => (await cloudFiles(member.teamId, root.id)).items.map(({ name }) => name),
    async upload(wish: Wish) {
      const flow = create(wish);
      await flow.open();
      const error = flow.uploads.store.getState().error || flow.steps.state.getState().error;
      return { flow, error };
    },
    async choosePicture(name = "春.png", content = picture()) {
      offer(device, name, content);
      return (await chooseReferenceImage("library")).assets?.[0];
    },
    async record(name: string) {
      offer(device, name);
      const request = { ...member, purpose: "upload", kind: "recorder" } as const;
      const launch = async () => {
        const recording = await recorder.start(30);
        recording.stop();
        return recording.file;
      };
      const { value: uri, lease } = await nativeCache().acquire(request, launch, (uri) => [uri]);
      return { asset: { uri, name, size: picture().length }, cacheLeaseId: lease?.id ?? "" };
    },
  };
}

type Tool = Awaited<ReturnType<typeof openTool>>;

const pictureOf = async (tool: Tool, change: Partial<Wish> = {}): Promise<Wish> => ({
  entry: pictureEntry({ sourceProfile: 306 }),
  given: await tool.choosePicture(),
  ...change,
});

const entryOf = (mark: UploadEntry["mark"], choice = {}): UploadEntry => ({
  ...soundWords,
  mark,
  foreign: "",
  ...choice,
});
const photo = { entry: pictureEntry({ sourceProfile: 338 }, "camera") };
const recording = { entry: entryOf({ recordedAudioProfile: 327 }) };
const film = { uri: "file:///cache/film", name: "人.mp4", size: picture().length };

test.each<[string, string, (tool: Tool, isAgain: boolean) => Promise<Wish>]>([
  ["a picture of the tool", "春.png", (tool) => pictureOf(tool)],
  ["a photo", "春.png", async () => photo],
  [
    "a person's film",
    "人.mp4",
    async () => ({ entry: entryOf({ videoSourceProfile: 327 }), given: film }),
  ],
  ["a voice file", "声.mp3", async () => ({ entry: entryOf({ audioSourceProfile: 346 }) })],
  ["a film's sound", "片.mp4", async () => ({ entry: entryOf({ audioExtractProfile: 327 }) })],
  [
    "a voice sample",
    "样.m4a",
    async (tool, isAgain) => {
      const entry = entryOf({ voiceSampleProfile: 327 }, { voiceSample: true });
      return isAgain ? { entry } : { entry, recorded: await tool.record("样.m4a") };
    },
  ],
  [
    "a recording",
    "录.m4a",
    async (tool, isAgain) =>
      isAgain ? recording : { ...recording, recorded: await tool.record("录.m4a") },
  ],
])("%s that was cut off goes on at the next start and reaches the tool", async (_, name, wish) => {
  const device = await newDevice();
  device.files.set(film.uri, picture());
  const first = await start(device);
  const mend = cutOff(device);
  const begun = await wish(first, false);
  offer(device, name);
  expect((await first.upload(begun)).error).toMatch("；回执已保存，可核对结果。");
  mend();
  device.offers.length = 0;

  const tool = await start(device);
  const saved: string[] = [];
  const onReceiptSaved = (requestId: string) => saved.push(requestId);
  const { error } = await tool.upload({ ...(await wish(tool, true)), onReceiptSaved });
  expect([error, tool.selected.map((file) => file.name)]).toEqual(["", [name]]);
  expect([await tool.names(), tool.receipts(), saved.length]).toEqual([[name], [], 1]);
});

test("a tool that refuses its file gets the same one at the next start, without sending it again", async () => {
  const device = await newDevice();
  const tool = await start(device);
  const sent = countContents(device);
  const onSelect = () => {
    throw new Error("页面已更新");
  };
  const refused = await tool.upload(await pictureOf(tool, { onSelect }));
  expect(refused.error).toBe("页面已更新；回执已保存，可核对结果。");
  const [receipt] = tool.receipts();
  const { error } = await tool.upload({
    ...(await pictureOf(tool)),
    requestId: receipt?.requestId,
  });
  expect([error, tool.selected[0]?.id, sent()]).toEqual(["", receipt?.fileId, 1]);
  expect(tool.receipts()).toEqual([]);
});

test.each([
  ["is no sound", { allowedMediaKinds: ["audio"] }, "请选择完整音频"],
  ["was deleted since", {}, "此文件已从团队素材中删除，请重新选择"],
])("a file that %s makes way for another one", async (_, choice, refusal) => {
  const device = await newDevice();
  const tool = await start(device);
  const entry = entryOf({ audioSourceProfile: 346 }, choice);
  const onSelect = () => {
    throw new Error("请选择完整音频");
  };
  offer(device, "旧.mp3");
  let { error } = await tool.upload({ entry, onSelect });
  const [receipt] = tool.receipts();
  if (receipt) {
    const call = caller(service, device.secrets.get("tarvo.mobile.session.v1"));
    const path = `mobile/cloud-library/files/${receipt.fileId}/trash`;
    await call(path, { workspaceId: receipt.teamId });
    ({ error } = await tool.upload({ entry }));
  }
  expect([error, tool.receipts(), device.files.size]).toEqual([refusal, [], 0]);
  offer(device, "新.mp3", picture(1));
  expect((await tool.upload({ entry })).error).toBe("");
  expect(tool.selected.map(({ name }) => name)).toEqual(["新.mp3"]);
});

test("a picture that waits for one slot serves another one at once", async () => {
  const device = await newDevice();
  const tool = await start(device);
  const sent = countContents(device);
  const slot = (sourceSlot: number, change: Partial<Wish> = {}) =>
    pictureOf(tool, { entry: pictureEntry({ sourceProfile: 302, sourceSlot }), ...change });
  const onSelect = () => {
    throw new Error("页面已更新");
  };
  await tool.upload(await slot(0, { onSelect }));
  const before = tool.receipts();
  const { flow, error } = await tool.upload(await slot(1));
  expect([error, tool.selected[0]?.id, sent()]).toEqual(["", before[0]?.fileId, 1]);
  expect(tool.receipts()).toEqual(before);
  for (const receipt of before) await flow.uploads.resumeUpload(receipt);
  const refusal = "原上传不属于当前创作功能，已保留原回执";
  expect(flow.uploads.store.getState().error).toBe(refusal);
  expect([tool.selected.length, tool.receipts()]).toEqual([1, before]);
});

test("when the system has cleared the cache, the same picture given again is the source", async () => {
  const device = await newDevice();
  const first = await start(device);
  const mend = cutOff(device);
  await first.upload(await pictureOf(first));
  mend();
  device.files.clear();
  const tool = await start(device);
  const { error } = await tool.upload(await pictureOf(tool));
  expect([error, await tool.names(), tool.receipts()]).toEqual(["", ["春.png"], []]);
});

test.each<[string, (tool: Tool, name: string) => Promise<Wish>]>([
  ["a recording", async (tool, name) => ({ ...recording, recorded: await tool.record(name) })],
  ["a photo", async () => photo],
])("when %s is lost for good, a new one gets an upload of its own", async (_, wish) => {
  const device = await newDevice();
  const first = await start(device);
  let mend = cutOff(device);
  const begun = await wish(first, "旧.m4a");
  offer(device, "旧.png");
  await first.upload(begun);
  mend();
  device.files.clear();

  const second = await start(device);
  mend = cutOff(device);
  const renewed = await wish(second, "新.m4a");
  offer(device, "新.png", picture(1));
  await second.upload(renewed);
  mend();

  const third = await start(device);
  expect((await third.upload({ entry: begun.entry })).error).toBe("");
  expect([third.selected.map(({ name }) => name[0]), third.receipts()]).toEqual([["新"], []]);
});

test.each<[string, (tool: Tool) => Promise<Wish>]>([
  [
    "原图片与创作入口不一致",
    (tool) => pictureOf(tool, { entry: pictureEntry({ sourceProfile: 314 }, "camera") }),
  ],
  [
    "请选择小一些的视频",
    async () => {
      const limit = { type: "video/", most: film.size - 1, refusal: "请选择小一些的视频" };
      return { entry: entryOf({ videoSourceProfile: 327 }, { limit }), given: film };
    },
  ],
  ["原录音缓存不存在，请保留原上传回执核对", async () => recording],
  [
    "原录音不属于当前账号与团队",
    async (tool) => ({
      ...recording,
      recorded: { ...(await tool.record("录.m4a")), asset: film },
    }),
  ],
])("%s: nothing is kept or sent", async (message, wish) => {
  const device = await newDevice();
  const tool = await start(device);
  const { error } = await tool.upload(await wish(tool));
  expect([error, tool.receipts(), await tool.names()]).toEqual([message, [], []]);
});

test("a photo that is left while it uploads leaves nothing behind, and can be chosen again", async () => {
  const device = await newDevice();
  const tool = await start(device);
  const saved: string[] = [];
  const onReceiptSaved = (requestId: string) => saved.push(requestId);
  const wish = await pictureOf(tool, { onReceiptSaved });
  const mend = cutOff(device, () => flow.close());
  const flow = tool.create(wish);
  await flow.open();
  mend();
  expect([saved.length, tool.receipts()]).toEqual([1, []]);
  // The tool still names the upload that is gone. After a restart it has no photo either, and none is asked for.
  const onReceiptGone = jest.fn();
  offer(device, "夏.png");
  const late = await tool.upload({ entry: wish.entry, requestId: saved[0], onReceiptGone });
  expect([late.error, onReceiptGone.mock.calls.length, await tool.names()]).toEqual([
    "未找到这张图片的原上传回执，请返回后重新选图",
    1,
    [],
  ]);
  const { error } = await tool.upload({ ...wish, requestId: saved[0] });
  expect([error, await tool.names(), tool.receipts()]).toEqual(["", ["春.png"], []]);
});

test("a recording that is left while it uploads goes on at the next start", async () => {
  const device = await newDevice();
  const tool = await start(device);
  const recorded = await tool.record("录.m4a");
  const mend = cutOff(device, () => flow.close());
  const flow = tool.create({ ...recording, recorded });
  await flow.open();
  mend();
  const { error } = await tool.upload(recording);
  expect([error, await tool.names(), tool.receipts()]).toEqual(["", ["录.m4a"], []]);
});

test("a recording isn't given up because the phone can't look for it at the moment", async () => {
  const device = await newDevice();
  const first = await start(device);
  const mend = cutOff(device);
  await first.upload({ ...recording, recorded: await first.record("录.m4a") });
  mend();
  const tool = await start(device);
  const { storage } = device;
  const lock = jest.spyOn(storage, "get").mockImplementation((key) => {
    if (key.includes("native-cache")) throw new Error("locked");
    return Map.prototype.get.call(storage, key);
  });
  expect((await tool.upload(recording)).error).toBe("本机记录暂时无法读取，请解锁设备后重试");
  lock.mockRestore();
  const again = await start(device);
  const { error } = await again.upload(recording);
  expect([error, await again.names(), again.receipts()]).toEqual(["", ["录.m4a"], []]);
});

test("a cancelled picker tells the tool, and the retry opens it again", async () => {
  const device = await newDevice();
  const tool = await start(device);
  const onPickerCancelled = jest.fn();
  const onComplete = jest.fn();
  const wish = { entry: pictureEntry({ sourceProfile: 315 }) };
  const { flow } = await tool.upload({ ...wish, onPickerCancelled, onComplete });
  expect(onPickerCancelled).toHaveBeenCalledTimes(1);
  expect(onComplete).not.toHaveBeenCalled();
  offer(device, "春.png");
  await flow.retry();
  expect(onComplete).toHaveBeenCalledTimes(1);
  expect(tool.selected).toHaveLength(1);
});

/** Wants one picture in a tool, which keeps the upload's id and the file with its draft. */
async function drawer(): Promise<User> {
  const token = await newSession(service);
  const network = (request: Request) => service.fetch(request);
  let pending: string | undefined;
  let file: CloudFile | undefined;
  let visits = 0;

  async function visit(device: Device) {
    const tool = await openTool(device);
    device.offers.length = 0;
    const { error } = await tool.upload({
      ...(await pictureOf(tool)),
      requestId: pending,
      onReceiptSaved: (requestId) => {
        pending = requestId;
      },
      onSelect: (selected) => {
        file = selected;
      },
    });
    if (error.startsWith("未找到这张图片")) pending = undefined;
  }

  return {
    network,
    async use(device, isOn) {
      device.secrets.set("tarvo.mobile.session.v1", token);
      for (; !file && isOn() && visits < 9; visits += 1) await visit(device).catch(() => {});
    },
    async complaint(device) {
      const tool = await start(Object.assign(device, { network, mishap: undefined }));
      const names = await tool.names();
      const isFine = file !== undefined && names.length === 1 && tool.receipts().length <= 1;
      return isFine ? undefined : `${names.length} files after ${visits} visits`;
    },
  };
}

test("whatever goes wrong once, a tool gets its picture, and the library one file", async () => {
  expect(await killSweep(drawer)).toEqual([]);
}, 300_000);

/** How often content was sent. */
function countContents(device: Device): () => number {
  const { network } = device;
  let count = 0;
  device.network = (request) => {
    if (request.method === "PUT") count += 1;
    return network(request);
  };
  return () => count;
}
