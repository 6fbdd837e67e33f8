import { createReadStream } from "node:fs";
import { mkdir, rm } from "node:fs/promises";
import { join } from "node:path";
import * as v from "valibot";
import { reader } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import type { Database } from "../../database";
import { recordOf } from "../../library/items";
import type { Library } from "../../library/library";
import { idNumber, type Operations } from "../../operations";
import { refusalOf, refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import { temporaryFolder } from "../../temporaryFolder";
import type { Mishap } from "../computer/computer";
import type { LendMedium } from "../computer/sampleMedia";
import type { Desktop } from "../desktop";
import type { Task } from "../tasks/taskRows";
import type { Tasks } from "../tasks/tasks";
import type { Analyses, Analysis } from "./analyses";
import { writePhoneCopy } from "./filmFacts";

const readWish = reader(
  v.object({
    teamId: idNumber,
    taskId: requestId,
    requestId,
    storageConsent: v.literal(true),
    /** The copy that was removed is wanted again. */
    rebuild: v.optional(v.literal(true)),
  }),
  "请确认占用团队云空间后再准备预览",
);
const readPlace = reader(
  v.object({ teamId: idNumber, taskId: requestId }),
  "请返回原解析任务重新核对",
);
type Place = ReturnType<typeof readPlace>;

/** A film of an analysis on its way into the team's library. */
interface Preview {
  accountId: string;
  taskId: string;
  requestId: string;
  /** When it was last begun. */
  since: number;
  /** Why it has come to a halt; empty if it hasn't. */
  reason: string;
  fileId: number | null;
}

/** For how long the desktop client is on until it begins. */
const hearing = 1000;
const halts: Partial<Record<Mishap, string>> = {
  interrupted: "connection",
  quota: "space",
  source_unavailable: "source",
};

interface Parts {
  database: Database;
  desktop: Desktop;
  analyses: Analyses;
  lendMedium: LendMedium;
  library: Library;
  tasks: Tasks;
  teams: Teams;
  now(): number;
}

/** How phones get to see the film that was analysed: the desktop client brings a copy to the team's library. */
export function addSourcePreviews({ get, post }: Operations, parts: Parts) {
  const { database, desktop, analyses, lendMedium, library, tasks, teams, now } = parts;
  const { computer, forMembers, isReachable } = desktop;
  database.define(`
    create table if not exists desktop_source_previews (
      account_id text not null references accounts, task_id text not null, request_id text not null,
      since integer not null, reason text not null default '', file_id integer,
      primary key (account_id, task_id)
    )`);
  const root = "mobile/desktop/tasks/:taskId/source-preview";
  /** What is being sent to the library, and what is still being written. */
  const underway = new Map<string, "preparing" | "uploading">();

  const find = ({ accountId, requestId: taskId }: Task) =>
    database.find<Preview>("desktop_source_previews", { accountId, taskId });

  /** One preparation for each task: another one takes its place. */
  const write = (preview: Preview) => database.replace("desktop_source_previews", { ...preview });

  function fileOf(teamId: number, { fileId }: Preview) {
    if (fileId === null) return undefined;
    const item = library.items.read(teamId, fileId);
    return library.items.isOpen(item) ? recordOf(item) : undefined;
  }

  const isDue = ({ fileId, reason, since }: Preview) =>
    fileId === null && !reason && computer.isOn() && computer.timeOn(since) >= hearing;

  /** Makes the copy, once for however many ask. After a restart the next who asks begins it anew. */
  async function goOn({ teamId }: Task, preview: Preview, { film, result }: Analysis) {
    const { requestId } = preview;
    if (!isDue(preview) || underway.has(requestId)) return;
    if (desktop.obstacleFor({ accountId: preview.accountId, teamId }, result.projectId))
      return write({ ...preview, reason: "permission" });
    underway.set(requestId, "preparing");
    const folder = temporaryFolder();
    try {
      await mkdir(folder, { recursive: true });
      const copy = join(folder, "copy.mp4");
      await lendMedium({ content: film }, (path) => writePhoneCopy(path, copy));
      underway.set(requestId, "uploading");
      const { record } = await library.add(teamId, {
        name: `${result.title.replace(/[\\/:*?"<>|\n]/g, " ")}-原视频预览.mp4`,
        content: createReadStream(copy),
        requestId: `preview ${requestId}`,
      });
      write({ ...preview, fileId: record.id });
    } catch (error) {
      const isFull = refusalOf(error) !== undefined;
      if (!isFull) console.error(error);
      write({ ...preview, reason: isFull ? "space" : "encoding" });
    } finally {
      underway.delete(requestId);
      await rm(folder, { recursive: true, force: true });
    }
  }

  function open(accountId: string, { teamId, taskId }: Place) {
    const task = tasks.find(accountId, taskId);
    const analysis = task && analyses.find(task);
    if (task?.teamId !== teamId || !analysis) refuse(404, "未查到已完成的原解析任务");
    return { task, analysis };
  }

  function statusOf(teamId: number, preview: Preview) {
    if (preview.reason) return "retry";
    if (preview.fileId === null) return underway.get(preview.requestId) ?? "preparing";
    return fileOf(teamId, preview) ? "ready" : "removed";
  }

  function show(accountId: string, place: Place) {
    const { task, analysis } = open(accountId, place);
    const preview = find(task);
    if (preview) void goOn(task, preview, analysis);
    const { projectId, sessionId, analysisJobId, analysisVersion } = analysis.result;
    return {
      teamId: place.teamId,
      taskId: place.taskId,
      ...{ projectId, sessionId, analysisJobId, analysisVersion },
      durationMs: analysis.durationMs,
      computerOnline: isReachable(accountId, place.teamId),
      status: "not_started",
      ...(preview && {
        requestId: preview.requestId,
        status: statusOf(place.teamId, preview),
        ...(preview.reason && { reason: preview.reason }),
        file: fileOf(place.teamId, preview),
      }),
    };
  }

  /** What goes wrong with what begins now, if anything. */
  function firstReason(): string {
    const mishap = computer.nextMishap();
    const reason = mishap && halts[mishap];
    if (reason) computer.takeMishap();
    return reason ?? "";
  }

  post(
    root,
    readWish,
    forMembers(({ id: accountId }, wish) => {
      const { teamId, taskId, requestId, rebuild } = wish;
      const { task } = open(accountId, wish);
      teams.demandCreator(accountId, teamId);
      const known = find(task);
      const isRemoved = known && statusOf(teamId, known) === "removed";
      const isNew = !known || (isRemoved && rebuild && known.requestId !== requestId);
      if (isNew || known.reason)
        write({
          accountId,
          taskId,
          requestId: isNew ? requestId : known.requestId,
          since: now(),
          reason: firstReason(),
          fileId: null,
        });
      return show(accountId, wish);
    }),
  );

  get(
    root,
    readPlace,
    forMembers(({ id }, place) => show(id, place)),
  );
}
