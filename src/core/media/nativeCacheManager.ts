import { demand } from "../records";
import { createCacheAcquisition } from "./cacheAcquisition";
import type { NativeCacheAdapter } from "./cacheAdapter";
import { createCacheLeases } from "./cacheLeases";
import type { CacheLease } from "./nativeCacheJournal";

export type NativeCacheManager = ReturnType<typeof createNativeCacheManager>;

/**
 * Answers for every file that the app causes in the cache folders: each is written down before it
 * can exist and is forgotten only once it is gone, so nothing stays behind after a crash.
 */
export function createNativeCacheManager(adapter: NativeCacheAdapter) {
  const leases = createCacheLeases(adapter);
  const { read, work, bound, isNeeded, release } = leases;
  const acquisition = createCacheAcquisition(adapter, leases);

  /**
   * Deletes what earlier runs of the app left. Gives whether something has to wait, be it for space on
   * a full phone: only a journal that can't be read makes it fail.
   */
  const recover = (): Promise<boolean> =>
    acquisition.onPlatform(async () => {
      let isPending = false;
      const wait = () => {
        isPending = true;
      };
      await acquisition.recover().catch(wait);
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
    const { acquisition: run } = await read();
    if (run?.lease.accountId === accountId) await acquisition.finish(run.lease.id);
    const isOwn = (lease?: CacheLease) => lease?.accountId === accountId;
    for (const lease of (await read()).leases.filter(isOwn)) await release(accountId, lease.id);
    const left = await read();
    const isClear = !isOwn(left.acquisition?.lease) && !left.leases.some(isOwn);
    demand(isClear, "本机媒体清理仍待核对");
  }

  return {
    assertLive: leases.assertLive,
    stageUpload: acquisition.stageUpload,
    acquire: acquisition.acquire,
    reserveDownload: leases.reserveDownload,
    reserveExport: leases.reserveExport,
    get: leases.get,
    use: leases.use,
    release,
    releaseIfUnbound: leases.releaseIfUnbound,
    recover,
    erase,
  };
}
