/*
 * Brings a film of a person into the form in two stages. First a file is picked on the phone or
 * downloaded as an example, checked and kept as picked; then the uploader puts it into the library
 * and calls the taker, which hands the library's file to adopt. The store carries picked and
 * isFetching between these stages and the page. Leaving or closing clears picked, which makes an
 * upload still under way count as foreign.
 */
import { createStore } from "zustand/vanilla";
import type { Steps } from "@/core/flow/steps";
import { nativeCache } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import { assetOrigin } from "@/core/settings";
import type { CloudFile } from "@/library/cloudRecords";
import {
  demandWithinLimit,
  filmWords,
  type UploadEntry,
} from "@/library/upload/directUploadSource";
import { itemMedia, type UploadItem } from "@/library/upload/uploadMatching";
import { files } from "@/platform/files";
import { type PickedFile, pickers } from "@/platform/pickers";
import { transfers } from "@/platform/transfers";
import type { AvatarExample } from "./avatarCatalogue";
import { mostBytes, profileId } from "./videoAvatarTool";

interface Task {
  accountId: string;
  steps: Steps;
  isOpen(): boolean;
  isLocked(): boolean;
}

/** Where a film of the phone gets into the team's library. */
export const personEntry: UploadEntry = {
  ...filmWords,
  mark: { videoSourceProfile: profileId },
  allowedMediaKinds: ["video"],
  foreign: "原视频上传不属于此口播入口，请保留原回执核对",
  limit: {
    type: "video/",
    most: mostBytes.video,
    refusal: "请选择300MB以内的人物视频，声音不能代替人物画面",
  },
};

/** The way of a film into the form: chosen, uploaded, taken over. */
export function createPersonFilm(task: Task, adopt: (film: CloudFile) => Promise<unknown>) {
  /** What was chosen stays until the team's library has it. */
  const store = createStore<{ picked?: UploadItem; isFetching: boolean }>(() => ({
    isFetching: false,
  }));
  const { getState, setState } = store;
  const { accountId } = task;
  // True only while adopt runs. It is not in the store because nothing is drawn from it; only
  // leave asks for it.
  let isApplying = false;
  // Does nothing until a download starts and puts its pause here.
  let stopFetching = () => {};

  async function bring(fetch: () => Promise<PickedFile | null>) {
    // One fetch at a time: isFetching is set before the first await, so a second press ends here.
    if (getState().isFetching || task.isLocked()) return;
    task.steps.clearError();
    setState({ isFetching: true });
    try {
      const film = await fetch();
      // A picker or a download can take long, so the state is asked for again. Null means that
      // nothing was chosen, which is no error.
      if (!film || !task.isOpen() || task.isLocked()) return;
      const { address: uri, name = "", size, file } = film;
      // The name decides and not the reported type: "a.MOV" passes, "a.wav" is refused even when
      // it is offered as a video.
      demand(/\.(?:mp4|mov)$/i.test(name), "仅支持mp4/mov格式");
      const picked = { uri, name, size, ...(file && { file }) };
      demandWithinLimit(personEntry, itemMedia(picked));
      setState({ picked });
    } catch (error) {
      task.steps.setError(error, "暂时无法读取视频");
    } finally {
      setState({ isFetching: false });
    }
  }

  // The picker runs inside the cache, which learns through addressOf which files came of it. A
  // cancelled pick has none and gives an empty list.
  async function pick(): Promise<PickedFile | null> {
    const request = { accountId, purpose: "tool", kind: "document" } as const;
    const addressOf = (film: PickedFile | null) => (film ? [film.address] : []);
    const launch = () => pickers.pickDocument(["video/mp4", "video/quicktime"]);
    return (await nativeCache().acquire(request, launch, addressOf)).value;
  }

  /** Pickers wait for one another but not for a download, which may take minutes. */
  async function fetchExample(example: AvatarExample): Promise<PickedFile | null> {
    const cache = nativeCache();
    // The place is reserved before the download, which needs its address to write to.
    const { id } = await cache.reserveDownload(accountId, "mp4");
    let film: PickedFile | null = null;
    const download = async ([address = ""]: string[]) => {
      const { run, pause } = transfers.download(exampleMedia(example, "mp4"), address, () => {});
      stopFetching = pause;
      if (!(await run())) return null;
      return { address, name: `${example.title}.mp4`, size: (await files.info(address))?.size };
    };
    try {
      // The stop is wrapped in a function so that it looks up stopFetching when called. Passed
      // directly, it would be the value from before this download began.
      film = await cache.use(accountId, id, download, () => stopFetching());
      return film;
    } finally {
      // A stopped or failed download gives its place back; a finished one keeps it, as the upload
      // still has to read the file.
      if (!film) await cache.release(accountId, id);
    }
  }

  /** What the uploader of a film hands it to. */
  const taker = (own: UploadItem) => async (film: CloudFile) => {
    // Compared as an object and not by its address: the same film picked again is a new pick, and
    // the taker of the first one no longer works.
    demand(getState().picked === own, "已离开本次人物视频选择");
    isApplying = true;
    try {
      await adopt(film);
      setState({ picked: undefined });
    } finally {
      isApplying = false;
    }
  };

  function leave() {
    // While the form takes the film over, leaving would announce a cancellation that does not
    // happen. If adopt fails, picked stays and leaving works again.
    if (isApplying) return;
    setState({ picked: undefined });
    task.steps.setError(new Error("本次选择已取消，原视频上传回执仍可核对"));
  }

  return {
    store,
    choose: () => bring(pick),
    chooseExample: (example: AvatarExample) => bring(() => fetchExample(example)),
    taker,
    leave,
    close() {
      stopFetching();
      setState({ picked: undefined });
    },
  };
}

/** Where the picture or the film of an example is. */
export const exampleMedia = ({ id }: AvatarExample, type: "jpg" | "mp4") =>
  `${assetOrigin}/avatars/${id}.${type}`;
