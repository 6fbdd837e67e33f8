import type { FileInfo } from "@/platform/files";
import { createSerial } from "../flow/serial";
import { demand } from "../records";
import {
  type CacheDirectory,
  type CacheKind,
  type CacheLease,
  type CacheRef,
  cacheFilename,
  cacheKindDirectories,
  cacheLease,
  cacheRefKey,
  createCacheJournal,
  mostEntries,
  type NativeCacheJournal,
} from "./nativeCacheJournal";

/** What the manager needs of the device. */
export interface NativeCacheAdapter {
  load(): Promise<string | null>;
  save(journal: string): Promise<void>;
  setAside(journal: string): Promise<void>;
  /** The names in a folder; none when there is no such folder. */
  list(directory: CacheDirectory): Promise<string[]>;
  stat(ref: CacheRef): Promise<FileInfo | null>;
  remove(ref: CacheRef): Promise<void>;
  uri(ref: CacheRef): string;
  /** Nothing for a file outside the cache folders. */
  reference(uri: string): CacheRef | null;
  uuid(): string;
  isErased(accountId: string): Promise<boolean>;
  /** Whether an upload that is not yet seen through still needs the lease. */
  keepUpload(lease: CacheLease): Promise<boolean>;
  /** Whether the receipts that may have named the lease were lost. */
  hasLostReceipts(lease: CacheLease): Promise<boolean>;
}

interface AcquireRequest {
  accountId: string;
  purpose: CacheLease["purpose"];
  teamId?: number;
  kind: CacheKind;
}

export type NativeCacheManager = ReturnType<typeof createNativeCacheManager>;

/**
 * Answers for every file that the app causes in the cache folders: each is written down before it
 * can exist and is forgotten only once it is gone, so nothing stays behind after a crash.
 */
export function createNativeCacheManager(adapter: NativeCacheAdapter) {
  const serial = createSerial();
  const { read, mutate } = createCacheJournal(adapter);
  const work = createAccountWork();
  /** Leases that a caller in this process holds; recovery leaves them alone. */
  const bound = new Set<string>();

  /** One picker, copy or recovery at a time, so that none sees another's new files as its own. */
  const onPlatform = <T>(step: () => Promise<T>) => serial("platform", step);

  async function assertLive(accountId: string) {
    const isErased = await adapter.isErased(accountId);
    demand(!isErased && !work.isErasing(accountId), "原账号已注销，已停止本机媒体操作");
  }

  const isFile = async (ref: CacheRef) => (await adapter.stat(ref))?.isFolder === false;

  async function demandFiles({ files }: CacheLease, message: string) {
    for (const file of files) demand(await isFile(file), message);
  }

  async function snapshot(kind: CacheKind) {
    const before: Partial<Record<CacheDirectory, string[]>> = {};
    for (const directory of cacheKindDirectories[kind]) {
      const names = (await adapter.list(directory)).filter(cacheFilename).sort();
      demand(names.length <= mostEntries, "缓存目录较多，请先核对本机空间");
      before[directory] = names;
    }
    return before;
  }

  /** Turns the files that a run left into its lease. Gives the lease as recorded when it is done. */
  async function finishAcquisition(leaseId: string): Promise<CacheLease | null> {
    const { acquisition, leases } = await read();
    if (acquisition?.lease.id !== leaseId) return leases.find(({ id }) => id === leaseId) ?? null;
    const files: CacheRef[] = [];
    for (const directory of cacheKindDirectories[acquisition.kind]) {
      const before = new Set(acquisition.before[directory]?.map((name) => name.toLowerCase()));
      for (const name of (await adapter.list(directory)).filter(cacheFilename)) {
        if (before.has(name.toLowerCase())) continue;
        const info = await adapter.stat({ directory, name });
        demand(!info?.isFolder, "缓存采集出现目录，未执行删除");
        if (info) files.push({ directory, name });
      }
    }
    const lease = cacheLease({ ...acquisition.lease, files });
    await mutate((journal) => {
      demand(journal.acquisition?.lease.id === leaseId, "缓存采集记录已变化");
      journal.acquisition = null;
      if (files.length > 0) journal.leases.push(lease);
    });
    return lease;
  }

  /** Removes what a run left that never came to its end. */
  async function recoverAcquisition() {
    const { acquisition } = await read();
    if (acquisition) await discardAcquisition(acquisition.lease);
  }

  async function discardAcquisition({ id, accountId }: CacheLease) {
    if (await finishAcquisition(id)) await release(accountId, id);
  }

  /** Keeps a copy of a picked file for an upload. */
  async function stageUpload(
    accountId: string,
    teamId: number,
    extension: string,
    size: number,
    copy: (target: string) => Promise<void>,
  ): Promise<{ lease: CacheLease; uri: string }> {
    const isValid = /^[a-z0-9]{1,8}$/.test(extension) && Number.isSafeInteger(size) && size >= 1;
    demand(isValid, "所选文件类型或大小无效");
    return onPlatform(() => {
      const id = adapter.uuid();
      const file: CacheRef = { directory: "picker-root", name: `${id}.${extension}` };
      const lease = cacheLease({ id, accountId, purpose: "upload", teamId, files: [file] });
      const uri = adapter.uri(file);
      return work.run(accountId, async () => {
        await assertLive(accountId);
        await recoverAcquisition();
        demand(!(await adapter.stat(file)), "临时文件名已被占用，请重试");
        await record(lease);
        try {
          await copy(uri);
          const info = await adapter.stat(file);
          demand(info && !info.isFolder && info.size === size, "所选文件复制不完整，请重试");
          await assertLive(accountId);
        } catch (error) {
          await release(accountId, id);
          throw error;
        }
        bound.add(id);
        return { lease, uri };
      });
    });
  }

  const record = (lease: CacheLease) =>
    mutate(({ leases }) => {
      leases.push(lease);
    });

  /**
   * Opens a picker, the picture editor or the recorder, and gives what came of it with a lease on
   * the files that it made, the chosen ones first. Nothing chosen gives no lease.
   */
  const acquire = <T>(
    request: AcquireRequest,
    launch: () => Promise<T>,
    selected: (value: T) => string[],
  ): Promise<{ value: T; lease: CacheLease | null }> =>
    onPlatform(async () => {
      const { kind, ...owner } = request;
      await assertLive(owner.accountId);
      await recoverAcquisition();
      const lease = cacheLease({ id: adapter.uuid(), ...owner, files: [] });
      const before = await snapshot(kind);
      await mutate((journal) => {
        demand(!journal.acquisition, "另有缓存采集待核对");
        journal.acquisition = { lease, kind, before };
      });
      return work.run(owner.accountId, async () => {
        try {
          await assertLive(owner.accountId);
          const value = await launch();
          const found = await finishAcquisition(lease.id);
          const chosen = chosenFiles(selected(value), kind, found);
          if (found && chosen.length > 0) {
            const files = await putFirst(lease.id, chosen);
            await assertLive(owner.accountId);
            bound.add(lease.id);
            return { value, lease: { ...found, files } };
          }
          await assertLive(owner.accountId);
          if (found) await release(owner.accountId, lease.id);
          return { value, lease: null };
        } catch (error) {
          // The next recovery repeats a clean-up that fails here.
          await discardAcquisition(lease).catch(() => {});
          throw error;
        }
      });
    });

  function chosenFiles(uris: string[], kind: CacheKind, found: CacheLease | null): string[] {
    const known = new Set(found?.files.map(cacheRefKey));
    const directories: readonly CacheDirectory[] = cacheKindDirectories[kind];
    return uris.flatMap((uri) => {
      const ref = adapter.reference(uri);
      if (!ref) return [];
      const isNew = directories.includes(ref.directory) && known.has(cacheRefKey(ref));
      demand(isNew, "所选缓存文件不属于本次采集");
      return [cacheRefKey(ref)];
    });
  }

  const putFirst = (leaseId: string, chosen: string[]) =>
    mutate(({ leases }) => {
      const lease = leases.find(({ id }) => id === leaseId);
      demand(lease, "本次缓存记录已变化");
      const place = (file: CacheRef) => {
        const index = chosen.indexOf(cacheRefKey(file));
        return index < 0 ? chosen.length : index;
      };
      lease.files.sort((one, other) => place(one) - place(other));
      return lease.files;
    });

  /** Names a file that the caller then writes, inside `use`. */
  async function reserveDownload(accountId: string, extension: string): Promise<CacheLease> {
    await assertLive(accountId);
    demand(/^[a-z0-9]{1,8}$/i.test(extension), "临时文件类型无法核验");
    return reserve(accountId, "download", extension);
  }

  /**
   * Like a download, for a file that other apps get to see under its own name. Given back with
   * `releaseIfUnbound`, it stays for an hour: they may read it later than they took it.
   */
  async function reserveExport(accountId: string, fileName: string): Promise<CacheLease> {
    await assertLive(accountId);
    return reserve(accountId, "export", exportName(fileName));
  }

  async function reserve(accountId: string, directory: CacheDirectory, name: string) {
    const id = adapter.uuid();
    const file: CacheRef = { directory, name: `${id}.${name}` };
    const lease = cacheLease({ id, accountId, purpose: "download", files: [file] });
    await record(lease);
    await assertLive(accountId);
    bound.add(id);
    return lease;
  }

  async function get(
    accountId: string,
    leaseId: string,
  ): Promise<(CacheLease & { uris: string[] }) | null> {
    await assertLive(accountId);
    const lease = await find(leaseId);
    if (!lease) return null;
    demand(lease.accountId === accountId, "不能使用其他账号的缓存");
    await demandFiles(lease, "原文件缓存已不可用，请重新选择原文件");
    return { ...lease, uris: lease.files.map(adapter.uri) };
  }

  const find = async (leaseId: string) => (await read()).leases.find(({ id }) => id === leaseId);

  /** Works with the files of a lease; an erasure of the account cancels that and waits for it. */
  async function use<T>(
    accountId: string,
    leaseId: string,
    step: (uris: string[]) => Promise<T>,
    cancel?: () => void,
  ): Promise<T> {
    await assertLive(accountId);
    const lease = await find(leaseId);
    demand(lease?.accountId === accountId, "原缓存操作无法核验");
    await assertLive(accountId);
    demand(!work.isErasing(accountId), "原账号媒体清理已开始");
    return work.run(
      accountId,
      async () => {
        const isWritten = lease.purpose !== "download";
        if (isWritten) await demandFiles(lease, "原文件缓存已不可用，请重新选择");
        const result = await step(lease.files.map(adapter.uri));
        await assertLive(accountId);
        return result;
      },
      cancel,
    );
  }

  /** Deletes the files of a lease, and the lease with the last of them. */
  async function release(accountId: string, leaseId: string) {
    const lease = await find(leaseId);
    demand(!lease || lease.accountId === accountId, "不能清理其他账号的缓存");
    try {
      for (const file of lease?.files ?? []) {
        await removeFile(file);
        await mutate((journal) => dropFile(journal, accountId, leaseId, file));
      }
    } finally {
      bound.delete(leaseId);
    }
  }

  async function removeFile(file: CacheRef) {
    const info = await adapter.stat(file);
    if (!info) return;
    demand(!info.isFolder, "缓存文件范围已变化，未递归删除");
    await adapter.remove(file).catch(() => {});
    demand(!(await adapter.stat(file)), "临时媒体缓存清理待核对");
  }

  /** Ends a caller's hold; the files of an upload that is not yet seen through stay. */
  async function releaseIfUnbound(accountId: string, leaseId: string) {
    const lease = await find(leaseId);
    demand(!lease || lease.accountId === accountId, "缓存账号不一致");
    try {
      if (lease && !(await isNeeded(lease))) await release(accountId, leaseId);
    } finally {
      bound.delete(leaseId);
    }
  }

  async function isNeeded(lease: CacheLease): Promise<boolean> {
    if (await adapter.isErased(lease.accountId)) return false;
    return lease.purpose === "upload" ? adapter.keepUpload(lease) : isFreshExport(lease);
  }

  async function isFreshExport({ files: [file] }: CacheLease): Promise<boolean> {
    if (file?.directory !== "export") return false;
    const info = await adapter.stat(file);
    return info !== null && info.changedAt > Date.now() - exportLife;
  }

  /**
   * Deletes what earlier runs of the app left. Gives whether something has to wait, be it for space on
   * a full phone: only a journal that can't be read makes it fail.
   */
  const recover = (): Promise<boolean> =>
    onPlatform(async () => {
      let isPending = false;
      const wait = () => {
        isPending = true;
      };
      await recoverAcquisition().catch(wait);
      for (const lease of (await read()).leases) {
        if (bound.has(lease.id) || work.isBusy(lease.accountId)) continue;
        await releaseLeftOver(lease).catch(wait);
      }
      return isPending;
    });

  async function releaseLeftOver(lease: CacheLease) {
    const isKept = (await isNeeded(lease)) || (await adapter.hasLostReceipts(lease));
    if (!isKept) await release(lease.accountId, lease.id);
  }

  /** Refuses all further work for the account and deletes all its files. */
  async function erase(accountId: string) {
    await work.endAll(accountId);
    const { acquisition } = await read();
    if (acquisition?.lease.accountId === accountId) await finishAcquisition(acquisition.lease.id);
    const isOwn = (lease?: CacheLease) => lease?.accountId === accountId;
    for (const lease of (await read()).leases.filter(isOwn)) await release(accountId, lease.id);
    const left = await read();
    const isClear = !isOwn(left.acquisition?.lease) && !left.leases.some(isOwn);
    demand(isClear, "本机媒体清理仍待核对");
  }

  return {
    assertLive,
    stageUpload,
    acquire,
    reserveDownload,
    reserveExport,
    get,
    use,
    release,
    releaseIfUnbound,
    recover,
    erase,
  };
}

const exportLife = 3600_000;

/** A name that every file system takes, which ends as the whole one does. */
function exportName(fileName: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it replaces
  const name = fileName.replace(/[\u0000-\u001f\u007f/\\:*?"<>|]/g, "_");
  const ending = /\.[^.]{1,8}$/.exec(name)?.[0] ?? "";
  const title = name.slice(0, name.length - ending.length).slice(0, 70);
  // Half a character has no address.
  return title.replace(/[\ud800-\udbff]$/, "") + ending;
}

function dropFile(journal: NativeCacheJournal, accountId: string, leaseId: string, file: CacheRef) {
  const lease = journal.leases.find(({ id }) => id === leaseId);
  if (!lease) return;
  demand(lease.accountId === accountId, "缓存账号已变化");
  lease.files = lease.files.filter((other) => cacheRefKey(other) !== cacheRefKey(file));
  if (lease.files.length === 0) journal.leases = journal.leases.filter((other) => other !== lease);
}

/** Knows what runs for each account, so that its erasure can end that and wait for it. */
function createAccountWork() {
  const erasing = new Set<string>();
  const running = new Map<Promise<unknown>, { accountId: string; cancel?(): void }>();
  const of = (accountId: string) =>
    [...running].filter(([, owner]) => owner.accountId === accountId);
  return {
    isErasing: (accountId: string) => erasing.has(accountId),
    isBusy: (accountId: string) => of(accountId).length > 0,
    async run<T>(accountId: string, step: () => Promise<T>, cancel?: () => void): Promise<T> {
      const result = step();
      running.set(result, { accountId, cancel });
      try {
        return await result;
      } finally {
        running.delete(result);
      }
    },
    async endAll(accountId: string) {
      erasing.add(accountId);
      const ending = of(accountId);
      for (const [, { cancel }] of ending) {
        try {
          cancel?.();
        } catch {
          // The erasure waits for the work's end all the same.
        }
      }
      await Promise.allSettled(ending.map(([result]) => result));
    },
  };
}
