import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import { appVersion } from "@/core/products";
import { onForegroundChange } from "@/platform/foreground";
import type { TarvoUpdater, UpdateRelease } from "@/platform/updater";
import { updateProgress } from "./androidUpdater";

type Action = "check" | "download" | "install";

interface UpdateState {
  /** Of the installed app. */
  version: string;
  release?: UpdateRelease;
  /** The release was downloaded and found genuine. */
  isReady: boolean;
  /** How much of the release is on the device, from 0 to 1. */
  progress: number;
  running?: Action;
  message: string;
  error: string;
}

export type UpdateFlow = ReturnType<typeof createUpdateFlow>;

/** Checks for a newer release, downloads and installs it. The updater itself knows how far it is. */
export function createUpdateFlow(updater: TarvoUpdater) {
  const store = createStore<UpdateState>(() => ({
    version: appVersion,
    isReady: false,
    progress: 0,
    message: "",
    error: "",
  }));
  const { getState, setState } = store;
  let stopListening = () => {};
  /** Every reading and action makes an older reading give way. */
  const newest = createNewest();

  function select(release?: UpdateRelease | null, isReady = false, downloadedBytes = 0) {
    if (release) setState({ release, isReady, progress: downloadedBytes / release.size });
    else setState({ release: undefined, isReady: false, progress: 0 });
  }

  async function readBack() {
    if (getState().running) return;
    const isNewest = newest.begin();
    try {
      const { version, release, downloadReady, downloadedBytes } = await updater.getInfo();
      if (!isNewest()) return;
      setState({ version });
      select(release, downloadReady, downloadedBytes);
    } catch (error) {
      if (isNewest()) setState({ error: errorText(error, "无法读取当前版本") });
    }
  }

  /** One action at a time. It gives what to say afterwards. */
  async function act(running: Action, step: () => Promise<string>) {
    if (getState().running) return;
    newest.begin();
    setState({ running, message: "", error: "" });
    try {
      const message = await step();
      setState({ running: undefined, message });
    } catch (error) {
      const outcome = isPause(error)
        ? { message: "下载已暂停，稍后可继续" }
        : { error: errorText(error, "更新未完成，请重试") };
      setState({ running: undefined, ...outcome });
      await readBack();
    }
  }

  const check = () =>
    act("check", async () => {
      const { available, release, downloadReady, downloadedBytes } = await updater.checkForUpdate();
      select(available ? release : undefined, downloadReady, downloadedBytes);
      return available ? "发现新版本" : "当前已是最新版本";
    });

  const download = ({ sha256, versionCode }: UpdateRelease) =>
    act("download", async () => {
      const release = await updater.downloadRelease(sha256, versionCode);
      select(release, true, release.size);
      return "更新包已下载并通过完整性与签名校验";
    });

  const install = ({ sha256, versionCode }: UpdateRelease) =>
    act("install", async () => {
      const answer = await updater.installRelease(sha256, versionCode);
      return answer === "permission"
        ? "请在系统页面允许本应用安装更新，返回后点击安装更新。"
        : "已打开系统安装确认，完成后可直接打开新版。";
    });

  const pause = () =>
    updater.pauseDownload().catch((error) => setState({ error: errorText(error) }));

  function open() {
    const stopProgress = updateProgress((progress) => {
      if (getState().running === "download") setState({ progress });
    });
    const stopForeground = onForegroundChange((isForeground) => {
      if (isForeground) readBack();
    });
    stopListening = () => {
      stopProgress();
      stopForeground();
    };
    return readBack();
  }

  /** A download never runs on unseen; it can be taken up again. */
  function close() {
    newest.begin();
    stopListening();
    if (getState().running === "download") pause();
  }

  return { store, open, close, check, download, install, pause };
}

const isPause = (error: unknown) =>
  error instanceof Error && "code" in error && error.code === "E_CANCELLED";
