import { randomUUID } from "node:crypto";
import { createReadStream } from "node:fs";
import { readFile } from "node:fs/promises";
import type { DesktopTaskState } from "@/desktop/execution/desktopTask";
import type { ProjectCapability } from "@/desktop/projects/projectCapabilities";
import type { Database } from "../database";
import { recordOf } from "../library/items";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import { refusalOf, refuse } from "../refusal";
import type { Analyses } from "./analyses";
import { type Budgets, type DraftPlace, type PaidStep, Paused } from "./budgets";
import type { Capabilities, Outcome, Work } from "./capabilities";
import type { Continuations } from "./continuations";
import type { Desktop } from "./desktop";
import type { Drafts } from "./drafts";

export type Tasks = ReturnType<typeof createTasks>;

/** A plan that the desktop client carries out. */
export interface Task {
  accountId: string;
  /** The phone's name for it. */
  requestId: string;
  teamId: number;
  /** Nothing is known of the plan of a task that was stopped before it came. */
  draftRequestId: string | null;
  budgetId: string;
  capabilityId: ProjectCapability;
  /** The desktop client's name for it. */
  jobId: string;
  title: string;
  /** "lost" is an analysis that has its result, but nobody heard of it. */
  state: "working" | "made" | "lost" | "failed" | "stopped";
  /** What it waits for, or why it has ended. */
  message: string;
  /** What it has come to, as JSON. */
  result: string;
  createdAt: number;
  /** When it came into its state. */
  changedAt: number;
}

interface Film {
  name: string;
  /** The key in the media store. */
  content: string;
  /** In the team's library. */
  fileId?: number;
}

interface Result {
  films: Film[];
}

type TaskChange = Partial<Pick<Task, "state" | "message" | "result" | "budgetId">>;

const columns = `account_id as accountId, request_id as requestId, team_id as teamId,
  draft_request_id as draftRequestId, budget_id as budgetId, capability_id as capabilityId,
  job_id as jobId, title, state, message, result, created_at as createdAt, changed_at as changedAt`;

/** For how long the desktop client is on until it has heard of something, and until it begins. */
const hearing = 700;
const queueing = 1600;
/** What rests is tried again this often, also when nobody asks. */
const round = 5000;

interface Parts {
  database: Database;
  desktop: Desktop;
  analyses: Analyses;
  budgets: Budgets;
  continuations: Continuations;
  drafts: Drafts;
  capabilities: Capabilities;
  library: Library;
  media: MediaStore;
  now(): number;
}

/**
 * What the desktop client works on for phones. It works only while it is on, and step by step: what a step
 * has made is kept, so a machine that was switched off goes on where it was. Each paid step is charged when
 * it runs. Without a budget that has room for the next one the task waits.
 */
export function createTasks(parts: Parts) {
  const { database, desktop, analyses, budgets, continuations, drafts, capabilities } = parts;
  const { library, media, now } = parts;
  database.define(`
    create table if not exists desktop_tasks (
      account_id text not null references accounts, request_id text not null,
      team_id integer not null references teams, draft_request_id text, budget_id text not null,
      capability_id text not null, job_id text not null, title text not null, state text not null,
      message text not null default '', result text not null default '{"films":[]}',
      created_at integer not null, changed_at integer not null, primary key (account_id, request_id)
    );
    create index if not exists tasks_of_draft on desktop_tasks (draft_request_id);
    create table if not exists desktop_made_steps (
      account_id text not null references accounts, request_id text not null, name text not null,
      content text not null, primary key (account_id, request_id, name)
    )`);
  const { computer } = desktop;
  const underway = new Set<string>();
  const progress = new Map<string, { done: number; label: string }>();

  /** The newest first. */
  const select = (condition: string, ...values: (string | number)[]) =>
    database.rows<Task>(
      `select ${columns} from desktop_tasks where ${condition} order by rowid desc`,
      ...values,
    );
  const find = (accountId: string, requestId: string): Task | undefined =>
    select("account_id = ? and request_id = ?", accountId, requestId)[0];
  const resultOf = ({ result }: Task): Result => JSON.parse(result);

  /** Its steps are paid under the id of the start, or of the continuation that it runs under. */
  const payerOf = (task: Task) => continuations.of(task)?.requestId ?? task.requestId;

  function change(task: Task, changes: TaskChange) {
    const { accountId, teamId, requestId, draftRequestId } = task;
    const { state, message, result, budgetId } = { ...task, ...changes };
    if (draftRequestId && (state === "failed" || state === "stopped"))
      budgets.release({ accountId, teamId, requestId: payerOf(task), draftRequestId });
    database.run(
      `update desktop_tasks set state = ?, message = ?, result = ?, budget_id = ?, changed_at = ?
       where account_id = ? and request_id = ?`,
      state,
      message,
      result,
      budgetId,
      state === task.state ? task.changedAt : now(),
      accountId,
      requestId,
    );
  }

  function add(task: Omit<Task, "jobId" | "result" | "createdAt" | "changedAt">) {
    const { accountId, requestId, teamId, draftRequestId, budgetId, capabilityId } = task;
    database.run(
      `insert into desktop_tasks (account_id, request_id, team_id, draft_request_id, budget_id,
         capability_id, job_id, title, state, message, created_at, changed_at)
       values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      accountId,
      requestId,
      teamId,
      draftRequestId,
      budgetId,
      capabilityId,
      randomUUID(),
      task.title,
      task.state,
      task.message,
      now(),
      now(),
    );
  }

  const isTaken = ({ createdAt }: Task) => computer.timeOn(createdAt) >= queueing;

  /** Takes a task as far as it can go now, once for however many ask. */
  async function goOn({ accountId, requestId }: Task) {
    const key = `${accountId} ${requestId}`;
    if (underway.has(key)) return;
    underway.add(key);
    try {
      const begun = find(accountId, requestId);
      if (begun?.state === "working" && isTaken(begun) && computer.isOn()) await work(begun);
      const made = find(accountId, requestId);
      if (made?.state === "made" && computer.isOn()) await save(made);
    } catch (error) {
      // The next one who asks tries again.
      console.error(error);
    } finally {
      underway.delete(key);
    }
  }

  /** The task as it is now, unless it was stopped meanwhile, and maybe continued after that. */
  function stillWorking({ accountId, requestId, budgetId }: Task): Task | undefined {
    const current = find(accountId, requestId);
    return current?.state === "working" && current.budgetId === budgetId ? current : undefined;
  }

  async function work(task: Task) {
    const { accountId, requestId, draftRequestId, capabilityId } = task;
    const draft = draftRequestId ? drafts.find(accountId, draftRequestId) : undefined;
    const capability = capabilities[capabilityId];
    if (!draft || !capability || !draftRequestId)
      return change(task, { state: "failed", message: "原方案已不存在，请重新生成方案。" });
    try {
      const place = { accountId, teamId: task.teamId, draftRequestId };
      const outcome = await capability.carryOut(workOf(task, place, draft.input));
      await keep(task, outcome);
    } catch (error) {
      const current = stillWorking(task);
      if (!current) return;
      if (error instanceof Paused) return change(current, { message: error.message });
      const refusal = refusalOf(error);
      if (!refusal) console.error(error);
      change(current, { state: "failed", message: refusal?.message ?? wordsOfFailure(task) });
    } finally {
      progress.delete(requestId);
    }
  }

  function workOf(task: Task, place: DraftPlace, input: unknown): Work {
    const { accountId, teamId, requestId, title } = task;
    const show = (change: Partial<{ done: number; label: string }>) =>
      progress.set(requestId, { done: 0, label: "", ...progress.get(requestId), ...change });

    /** Nothing begins, and nothing that is done counts, once the task was stopped or its machine is off. */
    function demandGoing() {
      if (!stillWorking(task) || !computer.isOn()) throw new Paused("");
    }

    async function make({ name, label, price, make }: Parameters<Work["step"]>[0]) {
      const known = database.row<{ content: string }>(
        `select content from desktop_made_steps
         where account_id = ? and request_id = ? and name = ?`,
        accountId,
        requestId,
        name,
      );
      if (known) return readFile(media.pathOf(known.content));
      demandGoing();
      const paid: PaidStep | undefined = price && {
        ...place,
        requestId: payerOf(task),
        name,
        label: `${title} · ${label}`,
        price,
      };
      if (paid) budgets.begin(paid);
      show({ label });
      if (task.message) change(task, { message: "" });
      if (computer.takeStepFailure()) refuse(503, wordsOfFailure(task));
      const made = await make();
      demandGoing();
      const arrival = await media.receive([made]);
      database.whole(() => {
        database.run(
          "insert or ignore into desktop_made_steps values (?, ?, ?, ?)",
          accountId,
          requestId,
          name,
          media.keep(arrival, `desktop of team ${teamId}`),
        );
        if (paid) budgets.end(paid);
      });
      return made;
    }

    const seed = Number.parseInt(requestId.slice(0, 7), 16);
    return { accountId, teamId, title, input, seed, step: make, tell: (done) => show({ done }) };
  }

  async function keep(task: Task, { films = [], analysis }: Outcome) {
    const kept: Film[] = [];
    for (const { name, content } of films) {
      const arrival = await media.receive([content]);
      kept.push({ name, content: media.keep(arrival, `desktop of team ${task.teamId}`) });
    }
    const current = stillWorking(task);
    if (!current) return;
    if (analysis) analyses.add(task, analysis);
    const result = JSON.stringify({ films: kept } satisfies Result);
    const isLost = analysis !== undefined && computer.takeResultLoss();
    change(current, { state: isLost ? "lost" : "made", message: "", result });
  }

  /** Brings the films into the team's library, each once. */
  async function save(task: Task) {
    const result = resultOf(task);
    for (const [index, film] of result.films.entries()) {
      if (film.fileId !== undefined) continue;
      try {
        const { record } = await library.add(task.teamId, {
          name: film.name,
          content: createReadStream(media.pathOf(film.content)),
          requestId: `desktop ${task.requestId} ${index}`,
        });
        film.fileId = record.id;
        change(task, { message: "", result: JSON.stringify(result) });
      } catch (error) {
        const refusal = refusalOf(error);
        if (!refusal) console.error(error);
        const message = refusal?.message ?? "文件暂时无法同步到团队素材，稍后自动重试。";
        return change(task, { message });
      }
    }
  }

  /** The films that are still in the team's library. */
  function filesOf(task: Task) {
    const { items } = library;
    return resultOf(task).films.flatMap(({ fileId }) => {
      if (fileId === undefined) return [];
      const item = items.read(task.teamId, fileId);
      return items.isOpen(item) ? [recordOf(item)] : [];
    });
  }

  /** The desktop client had heard of a task before that was stopped. */
  const wasHeard = ({ createdAt, changedAt }: Task) =>
    computer.timeOn(createdAt, changedAt) >= hearing;

  /** What the desktop client says when it is asked what has become of a task. */
  function remainsOf(task: Task) {
    const { state } = task;
    if (state === "working") return "waiting";
    if (state === "stopped") return wasHeard(task) ? "cancelled" : "missing";
    return state === "failed" ? "failed" : "ready";
  }

  function statusOf(task: Task): DesktopTaskState {
    const { state, createdAt, changedAt } = task;
    const timeOn = computer.timeOn(createdAt);
    if (state === "failed") return "failed";
    if (state === "lost") return "interrupted";
    if (state === "stopped")
      return wasHeard(task) && computer.timeOn(changedAt) < hearing ? "stopping" : "cancelled";
    if (state === "working")
      return timeOn < hearing ? "submitting" : timeOn < queueing ? "queued" : "running";
    const { films } = resultOf(task);
    if (analyses.find(task)) return "analysis_ready";
    if (films.some(({ fileId }) => fileId === undefined)) return "awaiting_archive";
    return filesOf(task).length > 0 ? "ready" : "removed";
  }

  /** As phones are told of it. */
  function record(task: Task) {
    const { accountId, teamId, requestId, draftRequestId, budgetId, title, message } = task;
    const status = statusOf(task);
    const current = progress.get(requestId);
    const place = draftRequestId ? { accountId, teamId, draftRequestId } : undefined;
    const isWorking = status === "running";
    const isSaving = status === "awaiting_archive";
    const hasBegun = status !== "submitting" && task.changedAt !== task.createdAt;
    return {
      teamId,
      capabilityId: task.capabilityId,
      requestId,
      ...(draftRequestId && { draftRequestId }),
      budgetId,
      status,
      archived: status === "ready",
      files: status === "ready" ? filesOf(task) : [],
      ...((hasBegun || isWorking || status === "queued") && {
        job: {
          id: task.jobId,
          title,
          ...(isWorking && { message: message || current?.label }),
          ...(isWorking && !message && current && { progress: Math.round(current.done * 100) }),
          ...(status === "failed" && { error: message }),
          ...(isSaving && { archiveSync: { message: message || "正在同步到团队素材…" } }),
          ...(status === "analysis_ready" && { analysis: analyses.find(task)?.result }),
        },
      }),
      ...(status === "cancelled" && message && { controlMessage: message }),
      analysisContinuation: continuations.of(task),
      budgetStopped: place !== undefined && budgets.ofDraft(place)?.state === "cancelled",
      computerOnline: computer.isOn(),
    };
  }

  /** Ends it, with all that it may still cost. */
  function stop(task: Task) {
    const { accountId, teamId, draftRequestId } = task;
    const budget = draftRequestId && budgets.ofDraft({ accountId, teamId, draftRequestId });
    if (budget) budgets.stop(budget);
    if (task.state === "working") change(task, { state: "stopped" });
  }

  function takeUp() {
    for (const task of select("state = 'working' or (state = 'made' and result like '%content%')"))
      if (task.state === "working" || statusOf(task) === "awaiting_archive") void goOn(task);
  }
  takeUp();
  setInterval(takeUp, round).unref();

  return {
    select,
    find,
    add,
    change,
    stop,
    goOn,
    statusOf,
    remainsOf,
    record,
    ofDraft: (accountId: string, teamId: number, draftRequestId: string): Task | undefined => {
      const known = select(
        "account_id = ? and team_id = ? and draft_request_id = ?",
        accountId,
        teamId,
        draftRequestId,
      );
      return known.find(({ state }) => state !== "stopped") ?? known[0];
    },
  };
}

const wordsOfFailure = ({ capabilityId }: Task) =>
  capabilityId === "intelligent_analysis"
    ? "处理未完成，未完成的步骤不收取算力。已完成的步骤保留，可继续原解析。"
    : "处理未完成，未完成的步骤不收取算力。请重新生成方案。";
