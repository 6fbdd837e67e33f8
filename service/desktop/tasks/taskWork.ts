import { createReadStream } from "node:fs";
import { readFile } from "node:fs/promises";
import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { MediaStore } from "../../mediaStore";
import { refusalOf, refuse } from "../../refusal";
import type { Analyses } from "../analysis/analyses";
import type { Desktop } from "../desktop";
import { type Budgets, type DraftPlace, type PaidStep, Paused } from "./budgets";
import type { Capabilities, Outcome, Work } from "./capabilities";
import type { Draft, Drafts } from "./drafts";
import { isTaken } from "./taskRecords";
import { type Film, type Result, resultOf, type Task, type TaskRows } from "./taskRows";

interface Parts {
  database: Database;
  desktop: Desktop;
  analyses: Analyses;
  budgets: Budgets;
  drafts: Drafts;
  capabilities: Capabilities;
  library: Library;
  media: MediaStore;
}

/**
 * The work itself, step by step: what a step has made is kept, so a machine that was switched off goes on where
 * it was. Each paid step is charged when it runs. Without a budget that has room for the next one the task waits.
 */
export function createTaskWork(rows: TaskRows, parts: Parts) {
  const { database, desktop, analyses, budgets, drafts, capabilities, library, media } = parts;
  const { computer } = desktop;
  const { find, change, stillWorking } = rows;
  const underway = new Set<string>();
  const progress = new Map<string, { done: number; label: string }>();

  /** Takes a task as far as it can go now, once for however many ask. */
  async function goOn({ accountId, requestId }: Task) {
    const key = `${accountId} ${requestId}`;
    if (underway.has(key)) return;
    underway.add(key);
    try {
      const begun = find(accountId, requestId);
      if (begun?.state === "working" && isTaken(begun, computer) && computer.isOn())
        await work(begun);
      const made = find(accountId, requestId);
      if (made?.state === "made" && computer.isOn()) await save(made);
    } catch (error) {
      // The next one who asks tries again.
      console.error(error);
    } finally {
      underway.delete(key);
    }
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

  function workOf(task: Task, place: DraftPlace, input: Draft["input"]): Work {
    const { accountId, teamId, requestId, title } = task;
    const show = (change: Partial<{ done: number; label: string }>) =>
      progress.set(requestId, { done: 0, label: "", ...progress.get(requestId), ...change });

    /** Nothing begins, and nothing that is done counts, once the task was stopped or its machine is off. */
    function demandGoing() {
      if (!stillWorking(task) || !computer.isOn()) throw new Paused("");
    }

    async function make({ name, label, price, make }: Parameters<Work["step"]>[0]) {
      const known = rows.made(task, name);
      if (known) return readFile(media.pathOf(known));
      const obstacle = desktop.obstacleFor(task, input.projectId);
      if (obstacle) rows.stop(task, obstacle);
      demandGoing();
      const paid: PaidStep | undefined = price && {
        ...place,
        requestId: rows.payerOf(task),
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
        rows.addMade(task, name, media.keep(arrival, `desktop of team ${teamId}`));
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

  return { goOn, progressOf: ({ requestId }: Task) => progress.get(requestId) };
}

const wordsOfFailure = ({ capabilityId }: Task) =>
  capabilityId === "intelligent_analysis"
    ? "处理未完成，未完成的步骤不收取算力。已完成的步骤保留，可继续原解析。"
    : "处理未完成，未完成的步骤不收取算力。请重新生成方案。";
