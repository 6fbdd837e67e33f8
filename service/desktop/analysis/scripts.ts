import * as v from "valibot";
import { readBy, reader } from "@/core/records";
import {
  type AnalysisScriptChange,
  analysisScriptChange,
  type MobileAnalysisResult,
  readMobileAnalysisResult,
} from "@/desktop/analysis/analysisRecords";
import type { Database } from "../../database";
import { refuse } from "../../refusal";
import type { Desktop } from "../desktop";
import { requestPlace, type TaskRequests, wrongRequest } from "../tasks/taskRequests";
import type { Task } from "../tasks/taskRows";
import { type Analyses, versionOf } from "./analyses";

const readWish = reader(
  v.variant("mode", [
    v.object({ ...requestPlace, mode: v.literal("read"), change: v.optional(v.undefined()) }),
    v.object({ ...requestPlace, mode: v.literal("save"), change: readBy(analysisScriptChange) }),
  ]),
  wrongRequest,
);

/** The script with a change in it; nothing where phones couldn't read that any more. */
function changed(
  script: MobileAnalysisResult,
  { title = script.title, scene }: AnalysisScriptChange,
) {
  if (scene && scene.index > script.scenes.length) return undefined;
  const scenes = script.scenes.map((known) =>
    known.index === scene?.index ? { ...known, ...scene } : known,
  );
  const next = { ...script, scriptVersion: versionOf([title, scenes]), title, scenes };
  try {
    return readMobileAnalysisResult(next);
  } catch {
    return undefined;
  }
}

interface Saved {
  status: "ready" | "applied" | "conflict";
  savedScriptVersion?: string;
}

interface Parts {
  database: Database;
  desktop: Desktop;
  analyses: Analyses;
  requests: TaskRequests;
  now(): number;
}

/**
 * How phones read and correct the scripts of analyses. A change is made only to the version that it names:
 * whoever comes second is told so, and gets the script as it is by then.
 */
export function addScripts({ database, desktop, analyses, requests, now }: Parts) {
  database.define(`
    create table if not exists desktop_script_saves (
      account_id text not null references accounts, task_id text not null,
      saved_at integer not null, primary key (account_id, task_id)
    )`);
  const { projects } = desktop;

  const scriptOf = (task: Task) =>
    analyses.find(task)?.result ?? refuse(409, "原解析尚未完成，暂无脚本", "not_applied");

  function mayEdit({ accountId }: Task, { projectId }: MobileAnalysisResult) {
    const project = projects.find(projectId);
    return project !== undefined && projects.mayReach(accountId, project);
  }

  function demandProject(task: Task, script: MobileAnalysisResult) {
    if (!mayEdit(task, script)) refuse(403, "原解析工程已不存在或无权编辑，未保存", "not_applied");
  }

  function save(task: Task, change: AnalysisScriptChange): Saved {
    const script = scriptOf(task);
    const isLatest = versionOf(script) === change.expectedEditVersion;
    // Until the desktop client hears of it, its sender may have lost the project.
    const next = isLatest && mayEdit(task, script) && changed(script, change);
    if (!next) return { status: "conflict" };
    analyses.rewrite(task, next);
    database.replace("desktop_script_saves", {
      accountId: task.accountId,
      taskId: task.requestId,
      savedAt: now(),
    });
    return { status: "applied", savedScriptVersion: next.scriptVersion };
  }

  function documentOf(task: Task) {
    const analysis = scriptOf(task);
    const saved = database.find<{ savedAt: number }>("desktop_script_saves", {
      accountId: task.accountId,
      taskId: task.requestId,
    });
    return {
      editVersion: versionOf(analysis),
      savedAt: saved?.savedAt ?? task.changedAt,
      analysis,
    };
  }

  requests.add<ReturnType<typeof readWish>, Saved>({
    path: "analysis-script",
    readWish,
    receive(task, { change }) {
      const script = scriptOf(task);
      if (!change) return;
      demandProject(task, script);
      if (!changed(script, change))
        refuse(400, "脚本文字总量超过上限或分镜已变化，请调整后再保存", "not_applied");
    },
    answer: (task, { wish: { change } }) => (change ? save(task, change) : { status: "ready" }),
    show: (task, { wish: { mode }, answer }) => ({
      mode,
      ...(answer ? { ...answer, document: documentOf(task) } : { status: "pending" }),
    }),
  });
}
