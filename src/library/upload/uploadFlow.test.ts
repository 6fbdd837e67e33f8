import { control } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import {
  cutOff,
  newService,
  newSession,
  openApp,
  picture,
  signedInDevice,
} from "../testing/member";

const service = newService();
const day = 24 * 3600_000;
const newDevice = async () => signedInDevice(service, await newSession(service));
const offer = (device: Device, name = "春.png", content = picture()) =>
  device.offers.push({ name, type: "image/png", content });

/** The team's library, in an app that has just started. */
async function openLibrary() {
  const member = await openApp();
  const { createUploadFlow } = await import("./uploadFlow");
  const { librarySource } = await import("./uploadSource");
  const { cloudContext, cloudFiles } = await import("../cloudCalls");
  const { root } = await cloudContext(member.accountId, member.teamId);
  const openUploads = async () => {
    const uploads = createUploadFlow(member, librarySource(member, {}));
    await uploads.open();
    return uploads;
  };
  const uploads = await openUploads();
  return {
    member,
    root,
    uploads,
    openUploads,
    receipts: () => uploads.receipts.getState().receipts,
    names: async () => (await cloudFiles(member.teamId, root.id)).items.map(({ name }) => name),
  };
}

function start(device: Device) {
  startPhone(device);
  return openLibrary();
}

test("a file is uploaded, and the phone keeps nothing of it", async () => {
  const device = await newDevice();
  const { uploads, root, names, receipts } = await start(device);
  offer(device);
  expect(await uploads.upload(root.id)).toBeGreaterThan(0);
  expect(uploads.store.getState()).toMatchObject({ status: "上传完成", progress: 1, error: "" });
  expect([await names(), receipts(), device.files.size]).toEqual([["春.png"], [], 0]);
});

test("two screens that upload at once keep each other's receipts, also over a restart", async () => {
  const device = await newDevice();
  const first = await start(device);
  const mend = cutOff(device);
  offer(device, "春.png");
  offer(device, "夏.png", picture(1));
  const other = await first.openUploads();
  await Promise.all([first.uploads.upload(first.root.id), other.upload(first.root.id)]);
  expect(other.store.getState()).toMatchObject({
    status: "上传未确认",
    error: "上传已中断，结果仍需核对；回执已保存，可核对结果。",
  });
  mend();

  const { uploads, names, receipts } = await start(device);
  expect(receipts()).toHaveLength(2);
  for (const receipt of receipts()) await uploads.resumeUpload(receipt);
  expect([(await names()).sort(), receipts(), device.files.size]).toEqual([
    ["夏.png", "春.png"],
    [],
    0,
  ]);
});

test("a file that the system has cleared away is picked again, and must be the same", async () => {
  const device = await newDevice();
  const { uploads, root, names, receipts } = await start(device);
  const mend = cutOff(device);
  offer(device);
  await uploads.upload(root.id);
  mend();
  device.files.clear();

  const resume = async (pickAgain: boolean) => {
    const [receipt] = receipts();
    if (receipt) await uploads.resumeUpload(receipt, pickAgain);
    return uploads.store.getState().error;
  };
  const kept = "；原上传编号和回执继续保留。";
  expect(await resume(false)).toBe(`原文件缓存不可用，请选择原文件重试${kept}`);
  offer(device, "夏.png");
  expect(await resume(true)).toBe(`请选择与原上传回执名称和大小一致的原文件${kept}`);
  offer(device, "春.png", picture(1));
  expect(await resume(true)).toBe(`所选文件与原上传内容不一致，请选择原文件${kept}`);
  expect([receipts().length, device.files.size]).toEqual([1, 0]);
  offer(device);
  expect(await resume(true)).toBe("");
  expect([await names(), receipts(), device.files.size]).toEqual([["春.png"], [], 0]);
});

test("an upload that the service gave up is taken up again", async () => {
  const device = await newDevice();
  const { uploads, root, names, receipts } = await start(device);
  const mend = cutOff(device);
  offer(device);
  await uploads.upload(root.id);
  mend();
  await control(service, "clock", { advanceMs: 2 * day });
  const [receipt] = receipts();
  expect(receipt && (await uploads.reconcile(receipt))).toBeUndefined();
  expect(uploads.store.getState().error).toMatch("上传尚未确认；未重新传输文件，回执继续保留。");
  expect(receipt && (await uploads.resumeUpload(receipt))).toBe(receipt?.fileId);
  expect([await names(), receipts()]).toEqual([["春.png"], []]);
});

test("an upload that is stopped while it is being sent forgets itself", async () => {
  const device = await newDevice();
  const { uploads, root, names, receipts } = await start(device);
  const mend = cutOff(device, uploads.stop);
  offer(device);
  await uploads.upload(root.id);
  mend();
  expect(uploads.store.getState()).toMatchObject({ notice: "已停止上传。", error: "" });
  expect([await names(), receipts(), device.files.size]).toEqual([[], [], 0]);
});

test("an upload without a file is forgotten once the service has given it up", async () => {
  const device = await newDevice();
  const { uploads, root, receipts } = await start(device);
  const mend = cutOff(device);
  offer(device);
  await uploads.upload(root.id);
  mend();
  device.files.clear();
  const check = async () => {
    const [receipt] = receipts();
    if (receipt) await uploads.reconcile(receipt);
    return receipts().length;
  };
  expect(await check()).toBe(1);
  await control(service, "clock", { advanceMs: 2 * day });
  expect(await check()).toBe(0);
  expect(uploads.store.getState().notice).toMatch("请重新选择文件上传");
});

test("a gateway that finds nothing doesn't make the phone forget an upload and its file", async () => {
  const device = await newDevice();
  const { uploads, root, names, receipts } = await start(device);
  const { network } = device;
  const mend = cutOff(device);
  offer(device);
  await uploads.upload(root.id);
  const [receipt] = receipts();
  device.network = (request) =>
    /uploads\/\d/.test(request.url) ? new Response("<html>", { status: 404 }) : network(request);
  if (receipt) await uploads.reconcile(receipt);
  expect(uploads.store.getState().error).toMatch("（HTTP 404）；未重新传输文件，回执继续保留。");
  expect([receipts().length, device.files.size]).toEqual([1, 1]);
  mend();
  if (receipt) await uploads.resumeUpload(receipt);
  expect([await names(), receipts()]).toEqual([["春.png"], []]);
});

test("twenty unfinished uploads leave no room, until the service has given them up", async () => {
  const device = await newDevice();
  const { uploads, root, names, receipts } = await start(device);
  const mend = cutOff(device);
  for (let count = 1; count <= 20; count += 1) {
    offer(device, `${count}.png`, picture(count));
    await uploads.upload(root.id);
  }
  mend();
  offer(device);
  await uploads.upload(root.id);
  expect(uploads.store.getState().error).toBe("未确认上传较多，请先核对回执");
  expect(receipts()).toHaveLength(20);
  await control(service, "clock", { advanceMs: 2 * day });
  offer(device);
  await uploads.upload(root.id);
  expect([await names(), receipts()]).toEqual([["春.png"], []]);
});

const receipt = {
  requestId: "r",
  parentId: 1,
  name: "冬.png",
  size: picture().length,
  createdAt: 1,
};

test.each([
  ["冬.png", "此文件有未确认的上传回执，请先核对原上传结果，避免重复占用空间"],
  ["冬.txt", "请选择支持的视频、音频或图片文件"],
])("beside an unfinished upload of 冬.png, %s is refused: %s", async (name, message) => {
  const device = await newDevice();
  const { member, root } = await start(device);
  const { accountId, teamId } = member;
  const stored = [{ ...receipt, teamId, parentId: root.id }];
  const key = `tarvo.mobile.upload-receipts.v1:${accountId}:${teamId}`;
  device.storage.set(key, JSON.stringify(stored));
  const { uploads, receipts } = await start(device);
  offer(device, name);
  await uploads.upload(root.id);
  expect(uploads.store.getState().error).toBe(message);
  expect([receipts(), device.files.size]).toEqual([stored, 0]);
});

/** Wants one picture in the library, and taps what the page offers until it is there. */
async function uploader(): Promise<User> {
  const token = await newSession(service);
  const network = (request: Request) => service.fetch(request);
  let taps = 0;

  async function visit(device: Device): Promise<boolean> {
    const { uploads, root, names, receipts } = await openLibrary();
    const [receipt] = receipts();
    if (receipt) {
      const isDone = (await uploads.reconcile(receipt)) ?? (await uploads.resumeUpload(receipt));
      if (isDone) return true;
    } else if ((await names()).length === 0) {
      device.offers.length = 0;
      offer(device);
      await uploads.upload(root.id);
    }
    return receipts().length === 0 && (await names()).length > 0;
  }

  return {
    network,
    async use(device, isOn) {
      device.secrets.set("tarvo.mobile.session.v1", token);
      let isDone = false;
      while (!isDone && isOn() && taps < 9) {
        taps += 1;
        isDone = await visit(device).catch(() => false);
      }
    },
    async complaint(device) {
      const { names, receipts } = await start(signedInOn(device, network));
      const left = { files: await names(), receipts: receipts().length, cache: device.files.size };
      const isFine = left.files.length === 1 && left.receipts === 0 && left.cache === 0;
      return isFine ? undefined : `${JSON.stringify(left)} after ${taps} visits`;
    },
  };
}

/** The same phone, with nothing going wrong any more. */
const signedInOn = (device: Device, network: Device["network"]): Device =>
  Object.assign(device, { network, mishap: undefined });

test("whatever goes wrong once, an upload ends with exactly one file", async () => {
  expect(await killSweep(uploader)).toEqual([]);
}, 300_000);

test("half a list of receipts is set aside, and neither files nor further uploads are lost", async () => {
  const device = await newDevice();
  const first = await start(device);
  const mend = cutOff(device);
  offer(device);
  await first.uploads.upload(first.root.id);
  mend();
  const [[key = "", text = ""] = []] = [...device.storage].filter(([name]) =>
    name.includes("upload-receipts"),
  );
  device.storage.set(key, text.slice(0, text.length / 2));

  const { uploads, root, names } = await start(device);
  expect(uploads.store.getState().error).toBe("原上传回执无法读取，已另存并重新开始");
  offer(device, "夏.png", picture(1));
  await uploads.upload(root.id);
  expect(await names()).toEqual(["夏.png"]);
  const again = await start(device);
  expect([again.uploads.store.getState().error, device.files.size]).toEqual(["", 1]);
});
