import { changeForeground } from "@/platform/testing/foreground";
import { nativeUpdater, receive, updates } from "@/platform/testing/updater";
import { hasUpdate } from "./androidUpdater";
import { createUpdateFlow } from "./updateFlow";

const release = {
  version: "0.2.0",
  versionCode: 20,
  size: 5_242_880,
  sha256: "a".repeat(64),
  notes: "",
};
const half = release.size / 2;
const settled = () => new Promise(setImmediate);

beforeEach(() => {
  Object.assign(updates, { offered: release, downloadedBytes: 0, mayInstall: false });
  updates.isOffline = false;
});

async function openPanel() {
  const flow = createUpdateFlow(nativeUpdater);
  await flow.open();
  return { flow, state: flow.store.getState };
}

test("finds, downloads and installs a release", async () => {
  const { flow, state } = await openPanel();
  await flow.check();
  expect(state()).toMatchObject({ release, isReady: false, message: "发现新版本" });
  const download = flow.download(release);
  receive(half);
  expect([state().running, state().progress]).toEqual(["download", 0.5]);
  receive(half);
  await download;
  expect([state().isReady, state().progress]).toEqual([true, 1]);
  await flow.install(release);
  expect(state().message).toContain("请在系统页面允许");
  updates.mayInstall = true;
  await flow.install(release);
  expect(state().message).toContain("已打开系统安装确认");

  updates.offered = undefined;
  await flow.check();
  expect(state()).toMatchObject({ release: undefined, message: "当前已是最新版本" });
});

test("a download stops with its panel and goes on in the next one", async () => {
  const first = await openPanel();
  await first.flow.check();
  const download = first.flow.download(release);
  receive(half);
  first.flow.close();
  await download;
  const { flow, state } = await openPanel();
  expect([state().release, state().progress]).toEqual([release, 0.5]);

  const rest = flow.download(release);
  await flow.pause();
  await rest;
  expect(state()).toMatchObject({ message: "下载已暂停，稍后可继续", error: "", progress: 0.5 });
  updates.downloadedBytes = release.size;
  changeForeground(true);
  await settled();
  expect(state().isReady).toBe(true);
});

test("without a connection the start offers only what is downloaded", async () => {
  expect(await hasUpdate()).toBe(true);
  updates.isOffline = true;
  expect(await hasUpdate()).toBe(false);
  updates.downloadedBytes = release.size;
  expect(await hasUpdate()).toBe(true);
  const { flow, state } = await openPanel();
  await flow.check();
  expect(state()).toMatchObject({ error: "无法连接更新服务", isReady: true });
});
