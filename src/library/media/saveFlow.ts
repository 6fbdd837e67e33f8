import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { RequestAborted } from "@/core/net/deadline";
import { MediaDownloadError } from "@/core/net/mediaTransfer";
import { onForegroundChange } from "@/platform/foreground";
import { type SharedFile, sharing } from "@/platform/sharing";
import type { CloudFile } from "../cloudRecords";
import { withNativeCloudFile } from "./teamFile";

/** Its message is for the user. */
class SaveError extends Error {}

export type SaveTarget = "photos" | "share";

interface SaveState {
  busy: boolean;
  /** From 0 to 1. */
  progress: number;
  notice: string;
  error: string;
}

const idle: SaveState = { busy: false, progress: 0, notice: "", error: "" };

/** Hands files of a team over to the phone, one at a time. */
export function createSaveFlow(accountId: string) {
  const store = createStore<SaveState>(() => idle);
  let isOpen = false;
  let isForeground = true;
  let download: AbortController | undefined;

  const show = (change: Partial<SaveState>) => {
    if (isOpen) store.setState(change);
  };
  const demandOpen = () => demandSave(isOpen, "已停止当前保存");

  async function save(file: CloudFile, target: SaveTarget) {
    if (store.getState().busy) return;
    show({ ...idle, busy: true });
    try {
      const isReady = file.workspaceId > 0 && file.status === "ready" && file.size >= 1;
      demandSave(isReady, "原文件尚未就绪");
      await downloadAndHandOver(file, target);
    } catch (error) {
      show({ error: explain(error) });
    }
    show({ busy: false });
  }

  async function downloadAndHandOver(file: CloudFile, target: SaveTarget) {
    demandOpen();
    await demandPlace(target);
    demandOpen();
    const controller = new AbortController();
    download = controller;
    let isHandedOver = false;

    async function handOver(address: string) {
      demandOpen();
      demandSave(!controller.signal.aborted, "已停止保存原文件");
      demandSave(isForeground, "请回到应用后重新选择保存。");
      const use = await hand({ address, name: file.name, type: file.mime }, target);
      isHandedOver = true;
      show({ notice: target === "photos" ? "已添加到系统相册。" : "已打开系统导出面板。" });
      return use;
    }

    try {
      const onProgress = (progress: number) => show({ progress });
      await withNativeCloudFile(accountId, file, controller, onProgress, handOver, true);
    } catch (error) {
      demandSave(!isHandedOver, "系统保存操作已完成，临时下载文件清理待核对。");
      throw error;
    } finally {
      download = undefined;
    }
  }

  return {
    store,
    save,
    open() {
      isOpen = true;
      const stopListening = onForegroundChange((isNow) => {
        isForeground = isNow;
      });
      return () => {
        isOpen = false;
        stopListening();
        download?.abort();
      };
    },
  };
}

function demandSave(condition: boolean, message: string) {
  if (!condition) throw new SaveError(message);
}

async function demandPlace(target: SaveTarget) {
  if (target === "share") {
    demandSave(await sharing.canShare(), "当前系统暂不能打开导出面板。");
  } else {
    const isAllowed = await sharing.allowPhotoLibrary();
    demandSave(isAllowed, "未获得相册添加权限，可使用“导出到文件或分享”。");
  }
}

const hand = (file: SharedFile, target: SaveTarget) =>
  target === "photos"
    ? sharing.addToPhotoLibrary(file)
    : sharing.share(file, `保存或分享 ${file.name}`);

function explain(error: unknown): string {
  if (error instanceof SaveError || error instanceof MediaDownloadError) return errorText(error);
  return error instanceof RequestAborted
    ? "下载超时，请保留原作品后重试。"
    : "文件未保存完成，请重新打开预览后重试。";
}
