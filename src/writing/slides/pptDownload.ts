import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { nativeCache } from "@/core/media/nativeCache";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { files } from "@/platform/files";
import { onForegroundChange } from "@/platform/foreground";
import { sharing } from "@/platform/sharing";
import { downloadPptFile } from "./downloadPptFile";
import { type PptFile, pptFileScope, pptMime, readPptFile } from "./pptFileRecords";
import type { PptScope } from "./pptStores";

interface DownloadState {
  busy: boolean;
  notice: string;
  error: string;
}

/** So that a download can't fill the phone up. */
const spareBytes = 32 * 1024 * 1024;

export interface PptDownloadOptions extends PptScope {
  requestId: string;
}

/** Hands the presentation of a finished request over to the phone. */
export function createPptDownload({ accountId, teamId, requestId }: PptDownloadOptions) {
  const store = createStore<DownloadState>(() => ({ busy: false, notice: "", error: "" }));
  let isShown = false;
  let isForeground = true;
  let running: AbortController | undefined;
  let stopListening = () => {};

  const show = (change: Partial<DownloadState>) => {
    if (isShown) store.setState(change);
  };

  async function download() {
    if (running) return;
    const controller = new AbortController();
    running = controller;
    show({ busy: true, notice: "", error: "" });
    try {
      await handOver(controller);
      show({ notice: "已打开系统文件导出面板。" });
    } catch (error) {
      show({ error: errorText(error, "PPT文件下载中断，请重试原文件") });
    }
    running = undefined;
    show({ busy: false });
  }

  async function handOver(controller: AbortController) {
    const { signal } = controller;
    const demandHere = () =>
      demand(isShown && isForeground && !signal.aborted, "请回到原PPT页面重新下载");
    const { value } = await requestForAccount(
      accountId,
      pptFileScope(teamId, requestId),
      { teamId },
      60_000,
    );
    demandHere();
    const file = readPptFile(value, teamId, requestId);
    const { bytes, check } = await downloadPptFile(accountId, file, signal);
    demandHere();
    demand(await sharing.canShare(), "当前系统不能打开文件导出面板");
    await share(file, bytes, controller, () => {
      demandHere();
      check();
    });
  }

  /** Other apps may read the file later than they took it, so the cache keeps it for a while. */
  async function share(
    { fileName }: PptFile,
    bytes: Uint8Array<ArrayBuffer>,
    controller: AbortController,
    check: () => void,
  ) {
    const cache = nativeCache();
    const { id } = await cache.reserveExport(accountId, fileName);
    let use = "done";
    const writeAndShare = async ([address = ""]: string[]) => {
      check();
      const hasRoom = (await files.freeSpace()) >= bytes.length + spareBytes;
      demand(hasRoom, "手机剩余空间不足");
      const writer = await files.write(address);
      await writer.append(bytes).finally(writer.close);
      demand((await files.info(address))?.size === bytes.length, "PPT临时文件不完整");
      await cache.assertLive(accountId);
      check();
      use = await sharing.share({ address, name: fileName, type: pptMime }, "下载PPT");
    };
    try {
      await cache.use(accountId, id, writeAndShare, () => controller.abort());
    } finally {
      if (use === "done") await cache.release(accountId, id);
      else await cache.releaseIfUnbound(accountId, id);
    }
  }

  return {
    store,
    download,
    open() {
      isShown = true;
      stopListening = onForegroundChange((isNow) => {
        isForeground = isNow;
      });
    },
    close() {
      isShown = false;
      stopListening();
      running?.abort();
    },
  };
}
