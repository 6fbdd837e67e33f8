import * as v from "valibot";
import { reader } from "@/core/records";
import { longestName } from "@/desktop/references/referenceRecords";
import { countedName } from "@/projects/projectFields";
import type { Painter } from "../../../studio/studio";
import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { MediaStore } from "../../mediaStore";
import type { Operations } from "../../operations";
import { refusalOf, refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Desktop } from "../desktop";
import { type DesktopAvatar, newAvatarId } from "./avatars";
import { findFault, measureLikeness } from "./likeness";
import { createTransfers, type Transfer } from "./transfers";
import { addTransfers, transferFields } from "./transfersApi";

const capability = "avatar_reference";
const capabilityId = v.optional(v.literal(capability), capability);

const wrongRequest = "形象创建请求无法核验，请重新核对原任务";
const readWish = reader(
  v.object({
    ...transferFields,
    capabilityId,
    name: countedName(longestName),
    consent: v.literal(true),
  }),
  wrongRequest,
);

type Reference = Transfer<DesktopAvatar["kind"]>;

/** For how long the computer is on until it has heard of a likeness, and until it has its file. */
const times = { heard: 700, arrived: 2000 };

const messages = {
  submitting: "已提交，等待电脑接收",
  transferring: "电脑正在接收原素材",
  preparing: "电脑正在核对素材中的人物",
  ready: "",
  removed: "",
  retry: "任务中断，可恢复原任务",
  not_started: "电脑尚未连接，连接后可恢复原任务",
  stopping: "正在通知电脑停止",
  cancelled: "",
};

interface Parts {
  database: Database;
  desktop: Desktop;
  library: Library;
  media: MediaStore;
  painter: Painter;
  teams: Teams;
  now(): number;
}

/**
 * How phones have the desktop client keep a likeness from a file of the team. Once it has the file it looks
 * for the person on it, who then joins its avatars.
 */
export function addReferences(operations: Operations, parts: Parts) {
  const { database, desktop, library, media, painter, teams } = parts;
  const { avatars, computer, isReachable, projects } = desktop;
  const transfers = createTransfers<DesktopAvatar["kind"]>("mobile/avatar-references", parts);
  const underway = new Set<string>();
  desktop.does(finish);

  function finish() {
    if (!computer.isOn()) return;
    for (const reference of transfers.select({ state: "working" }))
      if (computer.timeOn(reference.since) >= times.arrived) void examine(reference);
  }

  /** Looks for the person, once for however many ask. */
  async function examine(reference: Reference) {
    const { accountId, requestId, projectId, content, kind } = reference;
    const key = `${accountId} ${requestId}`;
    if (underway.has(key) || kind === "") return;
    underway.add(key);
    try {
      const fault =
        desktop.obstacleFor(reference, projectId) ??
        (await findFault({ kind, path: media.pathOf(content) }, painter));
      settle(reference, (current) =>
        fault ? transfers.close(current, fault) : save(current, kind),
      );
    } catch (error) {
      console.error(error);
      const message = "素材暂时无法核验。可恢复原任务，或换用JPEG、PNG图片和MP4视频。";
      settle(reference, (current) => transfers.change(current, "retry", { message }));
    } finally {
      underway.delete(key);
    }
  }

  /** What was stopped meanwhile stays so, and a computer that was switched off looks again. */
  function settle({ accountId, teamId, requestId }: Reference, end: (current: Reference) => void) {
    const current = transfers.find(accountId, teamId, requestId);
    if (current?.state === "working" && computer.isOn()) database.whole(() => end(current));
  }

  /** From now on the person can speak in films. */
  function save(reference: Reference, kind: DesktopAvatar["kind"]) {
    const { teamId, projectId, name, content: key } = reference;
    const id = newAvatarId();
    avatars.add({ id, teamId, projectId, name, kind, key });
    transfers.change(reference, "ready", { resultId: id });
  }

  /** Phones ask until they know the end, so a refusal is one too. */
  function begin(accountId: string, wish: ReturnType<typeof readWish>) {
    const { teamId, projectId, fileId } = wish;
    try {
      teams.demandCreator(accountId, teamId);
      const project = projects.open(accountId, teamId, projectId);
      if (project.capabilityId !== capability) refuse(409, "此项目不用于保存形象，请重新选择项目");
      transfers.add({ ...wish, accountId }, measureLikeness(library.file(teamId, fileId)));
    } catch (error) {
      const refusal = refusalOf(error);
      if (!refusal) throw error;
      transfers.addClosed({ ...wish, accountId }, refusal.message);
    }
  }

  function statusOf({ state, since, teamId, projectId, resultId }: Reference) {
    if (state === "ready") {
      const isThere = projects.find(projectId) && avatars.find(teamId, resultId ?? "");
      return isThere ? "ready" : "removed";
    }
    if (state !== "working") return state;
    const time = computer.timeOn(since);
    if (time < times.heard) return "submitting";
    return time < times.arrived ? "transferring" : "preparing";
  }

  function record(reference: Reference) {
    const { accountId, teamId, requestId, projectId, fileId, name, kind } = reference;
    const { message, resultId } = reference;
    const status = statusOf(reference);
    const isHeard = reference.state !== "working" || computer.isOn();
    return {
      teamId,
      requestId,
      projectId,
      fileId,
      status,
      trained: false,
      ...(name && { name }),
      message: isHeard ? message || messages[status] : "电脑当前离线，开机后自动继续",
      computerOnline: isReachable(accountId, teamId),
      ...(resultId && { model: { id: resultId, projectId, kind, name } }),
    };
  }

  const words = {
    wrongRequest,
    wrongPage: "形象创建记录的查询条件无效",
    unknown: "未找到这项形象创建，可按原配置再次提交",
  };
  addTransfers(operations, { desktop, transfers, capabilityId, readWish, words, begin, record });
}
