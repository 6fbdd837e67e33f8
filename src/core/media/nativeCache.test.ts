/*
 * Runs the cache keeper and the pickers on a simulated device and checks which files remain after
 * picks, crashes, a full disk, damaged records and an erasure. A test boots a phone on its device
 * with start, queues files with offer and acquires them with pick. Files and storage belong to the
 * device, so a second start on the same device plays the next launch of the app over what the
 * first one left.
 */
import { createDevice, type Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

const account = "acct7";
const picked = { accountId: account, purpose: "upload", teamId: 7, kind: "document" } as const;
const receiptKey = `tarvo.mobile.upload-receipts.v1:${account}:7`;
const journalKey = "tarvo.mobile.native-cache.v1";
/**
 * Lies in the document picker's own folder under a name that cacheFilename accepts, so only having
 * been there before a run tells it from a picked file.
 */
const oldFile = "file:///cache/DocumentPicker/0a1b2c3d-0000-4000-8000-000000000001.mp4";

const newDevice = () => {
  const device = createDevice(() => new Response("{}"));
  device.files.set(oldFile, new Uint8Array(3));
  return device;
};

async function start(device: Device) {
  const phone = startPhone(device);
  const core = await import("./nativeCache");
  const { pickers } = await import("@/platform/pickers");
  const cache = core.nativeCache();
  const offer = (name = "片.mp4", size = 8) =>
    device.offers.push({ name, type: "video/mp4", content: new Uint8Array(size) });
  // The last function names the addresses that the lease is to hold; with nothing offered the
  // picker gives no file, the list is empty and the lease is null.
  const pick = () =>
    cache.acquire(
      picked,
      () => pickers.pickDocument(["video/*"]),
      (file) => (file ? [file.address] : []),
    );
  return { ...core, phone, cache, offer, pick };
}

const files = ({ files }: Device) => [...files.keys()].filter((address) => address !== oldFile);

test("a pick holds just its own file until it is given back", async () => {
  const device = newDevice();
  const { cache, pick, offer } = await start(device);
  expect((await pick()).lease).toBeNull();
  offer();
  const { value, lease } = await pick();
  const held = lease && (await cache.get(account, lease.id));
  expect(held?.uris).toEqual([value?.address]);
  await expect(cache.get("other", lease?.id ?? "")).rejects.toThrow("不能使用其他账号的缓存");
  await expect(cache.release("other", lease?.id ?? "")).rejects.toThrow("不能清理其他账号的缓存");
  await cache.releaseIfUnbound(account, lease?.id ?? "");
  expect([files(device), device.files.has(oldFile)]).toEqual([[], true]);
});

test("what a picker leaves when nothing of it is chosen, or when it fails, is deleted", async () => {
  const device = newDevice();
  const { cache, offer } = await start(device);
  const { pickers } = await import("@/platform/pickers");
  const launch = () => pickers.pickDocument(["video/*"]);
  offer();
  expect((await cache.acquire(picked, launch, () => ["content://far/away"])).lease).toBeNull();
  offer();
  const stale = cache.acquire(picked, launch, () => [oldFile]);
  await expect(stale).rejects.toThrow("所选缓存文件不属于本次采集");
  offer();
  // The launch fails after the picker has already left its file, so the clean-up has to happen on
  // the failing path too.
  const broken = cache.acquire(
    picked,
    async () => {
      await launch();
      throw new Error("broken");
    },
    () => [],
  );
  await expect(broken).rejects.toThrow("broken");
  expect(files(device)).toEqual([]);
});

test("a phone killed while a picker is open deletes what the picker left, and nothing else", async () => {
  const device = newDevice();
  const first = await start(device);
  const { pickers } = await import("@/platform/pickers");
  first.offer();
  const hasPicked = new Promise<void>((resolve) => {
    const launch = async () => {
      await pickers.pickDocument(["video/*"]);
      resolve();
      // Never settles, so the acquisition is still open in the journal when the phone is killed.
      await new Promise(() => {});
    };
    void first.cache.acquire(picked, launch, () => []);
  });
  await hasPicked;
  first.phone.kill();
  expect(files(device)).toHaveLength(1);

  const { recoverNativeCache } = await start(device);
  // The journal's list of files from before the run names the old file but not the picked one,
  // which is how recovery tells them apart.
  expect(await recoverNativeCache()).toBe(false);
  expect([files(device), device.files.has(oldFile)]).toEqual([[], true]);
});

test("across a start only the source of an unfinished upload is kept", async () => {
  const device = newDevice();
  const first = await start(device);
  first.offer();
  const { lease } = await first.pick();
  const staged = { uri: oldFile, name: "旧片.MP4", size: 3 };
  await first.stageSelectedUpload(account, 7, staged);
  await first.cache.reserveDownload(account, "mp4");
  await first.recoverNativeCache();
  // The two are the picked file and the staged copy; the download has only reserved a name.
  // Recovery passes over leases that the running app has bound, so neither goes yet.
  expect(files(device)).toHaveLength(2);
  // A receipt with the same team and the lease's id is what keepUpload looks for; the staged copy
  // has none and goes at the next start.
  device.storage.set(receiptKey, JSON.stringify([{ teamId: 7, cacheLeaseId: lease?.id }]));

  const second = await start(device);
  expect(await second.recoverNativeCache()).toBe(false);
  expect(files(device)).toEqual([expect.stringContaining("DocumentPicker")]);
  device.storage.delete(receiptKey);
  await second.recoverNativeCache();
  expect(files(device)).toEqual([]);
});

// Neither text is a list, so it can't be told which sources are still needed: checking the lease
// fails, recovery reports something pending, and the file stays.
test.each(["not json", "{}"])(
  "receipts that read %s keep every source, and the app starts",
  async (text) => {
    const device = newDevice();
    const first = await start(device);
    first.offer();
    await first.pick();
    device.storage.set(receiptKey, text);
    const { recoverNativeCache } = await start(device);
    expect(await recoverNativeCache()).toBe(true);
    expect(files(device)).toHaveLength(1);
  },
);

test("a full phone that was killed while a picker was open starts, and clears up later", async () => {
  const device = newDevice();
  const first = await start(device);
  const opened = new Promise<void>((resolve) => {
    const launch = () => {
      resolve();
      return new Promise<never>(() => {});
    };
    void first.cache.acquire(picked, launch, () => []);
  });
  await opened;
  first.phone.kill();

  const journal = device.storage.get(journalKey);
  const full = await start(device);
  device.storage.set = () => {
    throw new Error("database or disk is full");
  };
  expect(await full.recoverNativeCache()).toBe(true);
  expect(device.storage.get(journalKey)).toBe(journal);
  await expect(full.pick()).rejects.toThrow("本机暂时无法保存记录，请检查剩余空间后重试");
  // The copy has the same entries but the ordinary set, so writing works again, as after space was
  // freed.
  device.storage = new Map(device.storage);
  full.offer();
  expect((await full.pick()).lease).not.toBeNull();
});

test.each(["{", "{}"])(
  "a journal that reads %s is set aside, and no file is lost",
  async (text) => {
    const device = newDevice();
    const first = await start(device);
    first.offer();
    await first.pick();
    device.storage.set(journalKey, text);
    const { recoverNativeCache, pick, offer } = await start(device);
    const { takeUnsaid } = await import("../storage/setAside");
    expect(await recoverNativeCache()).toBe(false);
    expect(takeUnsaid()).toBe("原媒体缓存日志无法读取，已另存并重新开始");
    expect([files(device).length, device.storage.get(`${journalKey}.unreadable`)]).toEqual([
      1,
      text,
    ]);
    offer();
    expect([(await pick()).lease?.files.length, takeUnsaid()]).toEqual([1, ""]);
  },
);

test("an erasure cancels the work with an account's files, waits for it, and refuses more", async () => {
  const device = newDevice();
  const { cache, pick, offer, eraseNativeCache } = await start(device);
  offer();
  const { lease } = await pick();
  const cancelling = new AbortController();
  const cancelled = new Promise((resolve) => {
    cancelling.signal.addEventListener("abort", resolve);
  });
  let left: string[] = [];
  let work: Promise<void> | undefined;
  await new Promise<void>((begin) => {
    const step = async () => {
      begin();
      await cancelled;
      // Counted after the cancelling: one file still there shows that the erasure waits for the
      // step to end before it deletes.
      left = files(device);
    };
    work = cache.use(account, lease?.id ?? "", step, () => cancelling.abort());
  });
  const erased = eraseNativeCache(account);
  await expect(work).rejects.toThrow("原账号已注销，已停止本机媒体操作");
  await erased;
  expect([left.length, files(device)]).toEqual([1, []]);
  await expect(pick()).rejects.toThrow("原账号已注销，已停止本机媒体操作");
});
