import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { newService, newSession, openApp, picture, signedInDevice } from "../testing/member";

const service = newService();

/** A phone whose team has one picture. */
async function start() {
  const device = signedInDevice(service, await newSession(service));
  startPhone(device);
  const member = await openApp();
  const { createUploadFlow } = await import("../upload/uploadFlow");
  const { librarySource } = await import("../upload/uploadSource");
  const { cloudContext, cloudFileInfo } = await import("../cloudCalls");
  const { withNativeCloudFile } = await import("./teamFile");
  const { eraseNativeCache } = await import("@/core/media/nativeCache");
  const { accountId, teamId } = member;
  device.offers.push({ name: "春.png", type: "image/png", content: picture() });
  const uploads = createUploadFlow(member, librarySource(member, {}));
  await uploads.open();
  const id = await uploads.upload((await cloudContext(accountId, teamId)).root.id);
  const file = await cloudFileInfo(teamId, id ?? 0);
  const controller = new AbortController();
  const seen: unknown[] = [];
  const look = async (uri: string) => {
    seen.push(uri.split(".").pop(), device.files.get(uri));
    return "done" as const;
  };
  const fetchFile = (consume = look, isExport = false) =>
    withNativeCloudFile(accountId, file, controller, () => {}, consume, isExport);
  return { device, accountId, controller, seen, fetchFile, eraseNativeCache };
}

/** Where the file's bytes came from. */
function watch(device: Device, answer: (url: string) => Response | undefined = () => undefined) {
  const { network } = device;
  const hosts: string[] = [];
  device.network = (request) => {
    const { hostname, pathname } = new URL(request.url);
    if (!pathname.endsWith("/download")) hosts.push(hostname);
    return answer(request.url) ?? network(request);
  };
  return hosts;
}

test.each([
  [false, 200, ["account.tarvo.test"]],
  [true, 200, ["team.media-local.tarvo.test"]],
  [true, 403, ["team.media-local.tarvo.test", "account.tarvo.test"]],
])("a file, exported %s, with a link that answers %i", async (isExport, status, hosts) => {
  const { device, seen, fetchFile } = await start();
  const used = watch(device, (url) =>
    url.includes("media-local") && status !== 200 ? new Response("", { status }) : undefined,
  );
  await fetchFile(undefined, isExport);
  expect([seen, used, device.files.size]).toEqual([["png", picture()], hosts, 0]);
});

test("the file stays while it is shown, and an erasure of the account ends that", async () => {
  const { device, accountId, controller, fetchFile, eraseNativeCache } = await start();
  let showing: Promise<void> | undefined;
  await new Promise<void>((show) => {
    showing = fetchFile(async () => {
      show();
      await new Promise((close) => controller.signal.addEventListener("abort", close));
      return "done";
    });
  });
  expect(device.files.size).toBe(1);
  const erased = eraseNativeCache(accountId);
  await expect(showing).rejects.toThrow("原账号已注销，已停止本机媒体操作");
  await erased;
  expect(device.files.size).toBe(0);
});

test("a download that nobody wants any more writes nothing", async () => {
  const { device, controller, seen, fetchFile } = await start();
  const hosts = watch(device);
  controller.abort();
  await expect(fetchFile()).rejects.toThrow("已停止读取原文件");
  expect([hosts, seen]).toEqual([[], []]);
});
