import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import type { Wallet } from "../teams/wallet";
import type { TeamFile } from "./family";
import { fileTypes } from "./fileTypes";
import type { Quotes } from "./quotes";
import type { Task } from "./taskStore";
import type { Words } from "./words";

/** Phones see a finished file being saved for so long. */
export const saving = 1000;

/** A task as it stands at this moment. */
export type TaskReading = ReturnType<ReturnType<typeof createTaskReadings>> & {
  /** How much of it is made, 0 to 1, where its maker tells. */
  done?: number;
};

interface Archive {
  status: "retry" | "copying" | "removed" | "ready";
  canRetry: boolean;
  message: string;
  file?: TeamFile;
}

interface Parts {
  library: Library;
  media: MediaStore;
  quotes: Quotes;
  wallet: Wallet;
  now(): number;
}

/** Reads tasks. Their state follows from the time, so nothing has to happen for it to change. */
export function createTaskReadings({ library, media, quotes, wallet, now }: Parts, words: Words) {
  function statusOf({ id, end, toldAt, isHeard }: Task) {
    if (end && now() >= toldAt) return end;
    if (id === null) return "preparing";
    return isHeard ? "processing" : "unconfirmed";
  }

  /** The copy in the team's library. */
  function archiveOf({ teamId, fileId, savingAt, saveProblem }: Task): Archive | undefined {
    if (savingAt === null) return undefined;
    if (saveProblem) return { status: "retry", canRetry: true, message: saveProblem };
    if (fileId === null || now() < savingAt + saving)
      return { status: "copying", canRetry: false, message: "正在保存到团队素材" };
    const isThere = library.items.isOpen(library.items.read(teamId, fileId));
    if (!isThere) return { status: "removed", canRetry: false, message: words.removed };
    const file = library.file(teamId, fileId);
    return { status: "ready", canRetry: false, message: "", file };
  }

  return (task: Task) => {
    const status = statusOf(task);
    const { teamId, requestId, type, content, quoteToken } = task;
    const isOver = status === task.end;
    const hasFile = status === "completed" && type !== null;
    const points = wallet.accountOf(teamId, requestId);
    return {
      task,
      status,
      /** None when the request was closed before it ever arrived. */
      quote: quoteToken ? quotes.find(quoteToken) : undefined,
      /** What became of the price, as far as phones know. */
      points: isOver ? points : { ...points, charged: 0, returned: 0 },
      /** Shows the finished file to anyone for half an hour. */
      url: hasFile ? media.link(content, fileTypes[type]).url : null,
      archive: hasFile ? archiveOf(task) : undefined,
    };
  };
}

/** For phones that know by the status alone how far a finished file is. */
export const savedStatus = ({ archive }: Pick<TaskReading, "archive">) =>
  archive?.status === "ready" || archive?.status === "removed" ? archive.status : "save_pending";

/** How most phones are told of a task. */
export const usualRecord = ({ task, status, archive, quote }: TaskReading) => ({
  ...JSON.parse(task.tool),
  teamId: task.teamId,
  requestId: task.requestId,
  id: task.id,
  status,
  ...(status === "processing" && { providerStatusVerified: true }),
  canCancel: status === "preparing",
  notSubmitted: task.id === null && status !== "preparing",
  createdAt: task.createdAt,
  message: status === "failed" ? task.message : "",
  ...(archive && { archive: { ...archive, file: archive.file?.record } }),
  ...quote?.record,
});
