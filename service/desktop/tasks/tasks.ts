import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { MediaStore } from "../../mediaStore";
import type { Analyses } from "../analysis/analyses";
import type { Desktop } from "../desktop";
import type { Budgets } from "./budgets";
import type { Capabilities } from "./capabilities";
import type { Continuations } from "./continuations";
import type { Drafts } from "./drafts";
import { createTaskRecords } from "./taskRecords";
import { createTaskRows, type Task } from "./taskRows";
import { createTaskWork } from "./taskWork";

export type Tasks = ReturnType<typeof createTasks>;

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

/** What the desktop client works on for phones. It works only while it is on. */
export function createTasks(parts: Parts) {
  const { computer } = parts.desktop;
  const rows = createTaskRows(parts);
  const { select, find, add, change, stop } = rows;
  const { goOn, progressOf } = createTaskWork(rows, parts);
  const { statusOf, remainsOf, record } = createTaskRecords({ ...parts, computer, progressOf });

  function takeUp() {
    for (const task of rows.unfinished())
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
      const known = select({ accountId, teamId, draftRequestId });
      return known.find(({ state }) => state !== "stopped") ?? known[0];
    },
  };
}
