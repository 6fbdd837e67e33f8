import { createSerial } from "../flow/serial";
import { demand } from "../records";
import type { NativeCacheAdapter } from "./cacheAdapter";
import type { CacheLeases } from "./cacheLeases";
import {
  type CacheDirectory,
  type CacheKind,
  type CacheLease,
  type CacheRef,
  cacheFilename,
  cacheKindDirectories,
  cacheLease,
  cacheRefKey,
  mostEntries,
} from "./nativeCacheJournal";

interface AcquireRequest {
  accountId: string;
  purpose: CacheLease["purpose"];
  teamId?: number;
  kind: CacheKind;
}

/** Takes in the files that pickers, editors and the recorder leave in the cache folders. */
export function createCacheAcquisition(adapter: NativeCacheAdapter, leases: CacheLeases) {
  const { read, mutate, work, bound, assertLive, record, release } = leases;
  const serial = createSerial();

  /** One picker, copy or recovery at a time, so that none sees another's new files as its own. */
  const onPlatform = <T>(step: () => Promise<T>) => serial("platform", step);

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
  async function finish(leaseId: string): Promise<CacheLease | null> {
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
  async function recover() {
    const { acquisition } = await read();
    if (acquisition) await discard(acquisition.lease);
  }

  async function discard({ id, accountId }: CacheLease) {
    if (await finish(id)) await release(accountId, id);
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
        await recover();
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
      await recover();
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
          const found = await finish(lease.id);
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
          await discard(lease).catch(() => {});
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

  return { onPlatform, stageUpload, acquire, finish, recover };
}
