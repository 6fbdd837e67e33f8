import { demand } from "../records";
import { createAccountWork } from "./accountWork";
import type { NativeCacheAdapter } from "./cacheAdapter";
import {
  type CacheDirectory,
  type CacheLease,
  type CacheRef,
  cacheLease,
  cacheRefKey,
  createCacheJournal,
  type NativeCacheJournal,
} from "./nativeCacheJournal";

export type CacheLeases = ReturnType<typeof createCacheLeases>;

/** The system has cleared away what a lease held. */
export class FilesGone extends Error {}

/** Which files the app holds in the cache folders, for whom, and until when. */
export function createCacheLeases(adapter: NativeCacheAdapter) {
  const journal = createCacheJournal(adapter);
  const { read, mutate } = journal;
  const work = createAccountWork();
  /** Leases that a caller in this process holds; recovery leaves them alone. */
  const bound = new Set<string>();

  async function assertLive(accountId: string) {
    const isErased = await adapter.isErased(accountId);
    demand(!isErased && !work.isErasing(accountId), "原账号已注销，已停止本机媒体操作");
  }

  const isFile = async (ref: CacheRef) => (await adapter.stat(ref))?.isFolder === false;

  async function demandFiles({ files }: CacheLease, message: string) {
    for (const file of files) if (!(await isFile(file))) throw new FilesGone(message);
  }

  const record = (lease: CacheLease) =>
    mutate(({ leases }) => {
      leases.push(lease);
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

  return {
    ...journal,
    work,
    bound,
    assertLive,
    record,
    reserveDownload,
    reserveExport,
    get,
    use,
    release,
    releaseIfUnbound,
    isNeeded,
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
