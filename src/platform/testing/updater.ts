/*
 * Plays the native updater under a test's control. A check takes the offered release as found, a
 * download of it then waits, and receive or pauseDownload ends that wait. The state belongs to the
 * module, so it carries over from one call to the next.
 */
import type { TarvoUpdater, UpdateRelease } from "../updater";

/** What the update site offers and how far its release has come; a test changes it. */
export const updates: {
  offered?: UpdateRelease;
  downloadedBytes: number;
  mayInstall: boolean;
  isOffline: boolean;
} = { downloadedBytes: 0, mayInstall: false, isOffline: false };

const listeners = new Set<(event: unknown) => void>();
let found: UpdateRelease | undefined;
let endDownload: ((error?: Error) => void) | undefined;

/** Goes on with a running download; with its last byte it is done. */
export function receive(bytes: number) {
  updates.downloadedBytes += bytes;
  const total = found?.size ?? 0;
  for (const listener of listeners) listener({ downloaded: updates.downloadedBytes, total });
  // The sum has to meet the size exactly: for 100 bytes, receiving 60 and then 40 ends the
  // download.
  if (updates.downloadedBytes === total) endDownload?.();
}

function held() {
  const { downloadedBytes } = updates;
  // With nothing found the size is undefined, so even 0 bytes don't count as ready.
  return { release: found, downloadedBytes, downloadReady: downloadedBytes === found?.size };
}

export const nativeUpdater: TarvoUpdater = {
  async checkForUpdate() {
    if (updates.isOffline) throw new Error("无法连接更新服务");
    found = updates.offered;
    return { ...held(), available: found !== undefined };
  },
  getInfo: async () => ({ ...held(), version: "0.1.8" }),
  async downloadRelease(sha256) {
    if (found?.sha256 !== sha256) throw new Error("更新包已变化");
    // Kept here because another check may replace found while this download waits.
    const release = found;
    await new Promise<void>((resolve, reject) => {
      endDownload = (error) => (error ? reject(error) : resolve());
    });
    return release;
  },
  installRelease: async () => (updates.mayInstall ? "opened" : "permission"),
  async pauseDownload() {
    endDownload?.(Object.assign(new Error("cancelled"), { code: "E_CANCELLED" }));
  },
  addListener(_, listener) {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  },
};
