import * as v from "valibot";
import { reader } from "@/core/records";
import { canImport, importProfiles } from "@/desktop/imports/importProfiles";
import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { MediaStore } from "../../mediaStore";
import type { Operations } from "../../operations";
import { refusalOf, refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Desktop } from "../desktop";
import { soundFault } from "../tasks/avatarFilms";
import type { Asset } from "./assets";
import { createTransfers, type Transfer } from "./transfers";
import { addTransfers, transferFields } from "./transfersApi";

/** The analysis takes films too, by a page of its own. */
const profiles = {
  ...importProfiles,
  intelligent_analysis: importProfiles.matrix_publishing,
};
/** What a tool could do nothing with is refused before it lies in the project. */
const faults: Partial<Record<keyof typeof profiles, typeof soundFault>> = {
  digital_avatar: soundFault,
};
const capabilityId = v.optional(
  v.picklist(["ai_compose", "digital_avatar", "matrix_publishing", "intelligent_analysis"]),
  "ai_compose",
);

const wrongRequest = "素材传输请求无法核验，请重新核对原提交";
const readWish = reader(v.object({ ...transferFields, capabilityId }), wrongRequest);
type Wish = ReturnType<typeof readWish>;

/** For how long the computer is on until it has heard of a file, and until it has it. */
const times = { heard: 1000, done: 3000 };

const messages = {
  submitting: "已提交，等待电脑接收",
  syncing: "电脑正在核验并保存原文件",
  ready: "已加入电脑项目",
  retry: "传输中断，可恢复原传输",
  not_started: "电脑尚未连接，连接后可恢复原传输",
  stopping: "正在通知电脑停止传输",
  cancelled: "传输已停止",
};

interface Parts {
  database: Database;
  desktop: Desktop;
  library: Library;
  media: MediaStore;
  teams: Teams;
  now(): number;
}

/** How phones send files of the team into projects on the desktop. */
export function addImports(operations: Operations, parts: Parts) {
  const { desktop, library, teams } = parts;
  const { assets, computer, isReachable, projects } = desktop;
  const transfers = createTransfers<Asset["kind"]>("mobile/desktop/imports", parts);
  desktop.does(finish);

  function finish() {
    for (const transfer of transfers.select({ state: "working" })) {
      const { since, projectId, kind, name, content, bytes, durationMs } = transfer;
      if (!kind || computer.timeOn(since) < times.done) continue;
      const obstacle = desktop.obstacleFor(transfer, projectId);
      if (obstacle) {
        transfers.close(transfer, obstacle);
        continue;
      }
      const { id } = assets.add({ projectId, kind, name, content, bytes, durationMs });
      transfers.change(transfer, "ready", { resultId: id });
    }
  }

  /** In which form the project gets the file. */
  function kindOf(accountId: string, { teamId, projectId, fileId, capabilityId }: Wish) {
    teams.demandCreator(accountId, teamId);
    const project = projects.open(accountId, teamId, projectId);
    if (project.capabilityId !== capabilityId) refuse(409, "此项目不用于当前功能，请重新选择项目");
    const profile = profiles[capabilityId];
    const { record, durationMs } = library.file(teamId, fileId);
    const kind = profile.kinds.find((accepted) => record.mime.startsWith(`${accepted}/`));
    if (!kind || !canImport(profile, record)) return refuse(409, profile.refusal);
    const fault = faults[capabilityId]?.({ durationMs, bytes: record.size });
    return fault ? refuse(409, fault) : kind;
  }

  /** A file is sent once, unless that was stopped. */
  const earlier = (
    accountId: string,
    { teamId, projectId, fileId, capabilityId }: Wish,
  ): Transfer | undefined =>
    transfers
      .select({ accountId, teamId, projectId, fileId, capabilityId })
      .find(({ state }) => state !== "stopping" && state !== "cancelled");

  /** What is refused here was not begun, so phones may forget it. */
  function begin(accountId: string, wish: Wish) {
    const { teamId, projectId, fileId } = wish;
    const sent = earlier(accountId, wish);
    if (sent) return { status: "existing", teamId, projectId, fileId, requestId: sent.requestId };
    try {
      transfers.add({ ...wish, accountId }, kindOf(accountId, wish));
    } catch (error) {
      const refusal = refusalOf(error);
      if (!refusal) throw error;
      refuse(refusal.status, refusal.message, "not_applied");
    }
  }

  function statusOf({ state, since }: Transfer) {
    if (state !== "working") return state;
    return computer.timeOn(since) < times.heard ? "submitting" : "syncing";
  }

  function record(transfer: Transfer) {
    const { accountId, teamId, projectId, capabilityId, requestId, fileId } = transfer;
    const { name, kind, resultId } = transfer;
    const status = statusOf(transfer);
    return {
      teamId,
      projectId,
      capabilityId,
      requestId,
      fileId,
      status,
      ...(name && { name }),
      message: transfer.message || messages[status],
      computerOnline: isReachable(accountId, teamId),
      ...(resultId && { asset: { id: resultId, projectId, kind, name } }),
    };
  }

  const words = {
    wrongRequest,
    wrongPage: "素材传输查询条件无效",
    unknown: "未找到这项素材传输，请核对原提交",
  };
  addTransfers(operations, { desktop, transfers, capabilityId, readWish, words, begin, record });
}
