import { nativeCache } from "@/core/media/nativeCache";
import { MediaDownloadError, streamCloudMedia } from "@/core/net/mediaTransfer";
import { files } from "@/platform/files";
import { transfers } from "@/platform/transfers";
import { cloudPreview } from "../cloudCalls";
import type { CloudFile } from "../cloudRecords";

function demandMedia(condition: unknown, message: string): asserts condition {
  if (!condition) throw new MediaDownloadError(message);
}

const demandWanted = ({ aborted }: AbortSignal) => demandMedia(!aborted, "已停止读取原文件");

/** So that a download can't fill the phone up. */
const spareBytes = 32 * 1024 * 1024;

const extensions = new Map([
  ["video/mp4", "mp4"],
  ["video/quicktime", "mov"],
  ["audio/mpeg", "mp3"],
  ["audio/wav", "wav"],
  ["image/jpeg", "jpg"],
  ["image/png", "png"],
  ["image/webp", "webp"],
  ["image/gif", "gif"],
]);

function extensionOf({ mime, name }: CloudFile): string {
  const ending = name.slice(name.lastIndexOf(".") + 1);
  return extensions.get(mime) ?? (/^[a-z0-9]{1,8}$/i.test(ending) ? ending : "bin");
}

/** Phones tell by its ending what a file is, and who renames one may leave that out. */
function exportName({ mime, name }: CloudFile): string {
  const ending = extensions.get(mime);
  const isTold = !ending || new RegExp(`\\.(${ending}|jpeg)$`, "i").test(name);
  return isTold ? name : `${name}.${ending}`;
}

/**
 * Fetches a team's file to the phone and keeps it there until `consume` is done with it, or longer when
 * that says that someone may still read it. An erasure of the account aborts the controller. A file
 * for other apps bears its own name and comes from the media store, which has no time limit; only what
 * is not to be had there comes through the service.
 */
export async function withNativeCloudFile(
  accountId: string,
  file: CloudFile,
  controller: AbortController,
  onProgress: (progress: number) => void,
  consume: (uri: string) => Promise<"done" | "still read">,
  isExport = false,
): Promise<void> {
  const { signal } = controller;
  const { size } = file;
  let use = "done";
  demandWanted(signal);
  demandMedia(Number.isSafeInteger(size) && size >= 1, "文件大小无效，未开始下载");
  const hasRoom = (await files.freeSpace()) >= size + spareBytes;
  demandMedia(hasRoom, "设备剩余空间不足，请释放空间后重试。");
  const cache = nativeCache();
  const lease = isExport
    ? await cache.reserveExport(accountId, exportName(file))
    : await cache.reserveDownload(accountId, extensionOf(file));

  async function fetchAndConsume([uri = ""]: string[]) {
    demandWanted(signal);
    const isFetched = isExport && (await fetchSigned(accountId, file, uri, signal, onProgress));
    if (!isFetched) await fetchStream(accountId, file, uri, signal, onProgress);
    const isWhole = (await files.info(uri))?.size === size;
    demandMedia(isWhole, "下载文件不完整，请重新读取原文件。");
    await cache.assertLive(accountId);
    demandWanted(signal);
    onProgress(1);
    use = await consume(uri);
  }

  try {
    await cache.use(accountId, lease.id, fetchAndConsume, () => controller.abort());
  } finally {
    if (use === "done") await cache.release(accountId, lease.id);
    else await cache.releaseIfUnbound(accountId, lease.id);
  }
}

/** Gives whether the media store handed the file over. */
async function fetchSigned(
  accountId: string,
  { workspaceId, id }: CloudFile,
  uri: string,
  signal: AbortSignal,
  onProgress: (progress: number) => void,
): Promise<boolean> {
  const signed = await cloudPreview(workspaceId, id, accountId).catch(() => null);
  demandWanted(signal);
  if (!signed) return false;
  const download = transfers.download(signed.url, uri, (received, total) => {
    // Whether all has come is known only once the file is measured.
    if (!signal.aborted && total > 0) onProgress(Math.min(received / total, 0.99));
  });
  signal.addEventListener("abort", download.pause, { once: true });
  const isComplete = await download.run().catch(() => false);
  signal.removeEventListener("abort", download.pause);
  demandWanted(signal);
  return isComplete;
}

async function fetchStream(
  accountId: string,
  { workspaceId, id, size }: CloudFile,
  uri: string,
  signal: AbortSignal,
  onProgress: (progress: number) => void,
) {
  const writer = await files.write(uri);
  async function append(bytes: Uint8Array<ArrayBuffer>, progress: number) {
    demandWanted(signal);
    await writer.append(bytes);
    onProgress(progress);
  }
  try {
    await streamCloudMedia(accountId, workspaceId, id, size, append, signal);
  } finally {
    await writer.close();
  }
}
