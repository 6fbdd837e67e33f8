import type { PipelinePlan } from "@/novels/pipeline/pipelinePlan";
import type { Database } from "../../database";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import type { NovelSource } from "./novelPlans";

/** Who tells a story, and how. */
interface Narrator {
  mode: "original" | "system" | "team" | "none";
  speakerId?: number;
  voiceId?: string;
  speechRate: number;
  pitchRate: number;
}

/** What is written on a film and heard under it. */
interface Finish {
  subtitleId: number;
  subtitlePosition: "top" | "center" | "bottom";
  fontSize: number;
  bgmId: number;
  bgmVolume: number;
}

/** What users can still change in a divided story. */
interface Settings {
  plan: PipelinePlan;
  proportionId: number;
  audio: Narrator;
  composition: Finish;
}

interface Owner {
  teamId: number;
  accountId: string;
}

export interface Workflow extends Settings, Owner {
  workflowId: string;
  planRequestId: string;
  /** Moves with every change. */
  revision: number;
  source: NovelSource;
  createdAt: number;
  changedAt: number;
}

type Row = Omit<Workflow, keyof Settings | "source"> & { content: string };

const pageSize = 20;

const read = ({ content, ...row }: Row): Workflow => ({ ...row, ...JSON.parse(content) });

export const hashOf = (value: unknown) => sha256Of(JSON.stringify(value));

export type Workflows = ReturnType<typeof createWorkflows>;

/** Divided stories with their settings. */
export function createWorkflows(database: Database, now: () => number) {
  database.define(`
    create table if not exists novel_workflows (
      team_id integer not null references teams, workflow_id text not null,
      account_id text not null references accounts, plan_request_id text not null,
      revision integer not null default 1, created_at integer not null,
      changed_at integer not null, is_hidden integer not null default 0, content text not null,
      primary key (team_id, workflow_id)
    );
    create table if not exists novel_changes (
      team_id integer not null references teams, request_id text not null,
      primary key (team_id, request_id)
    )`);

  function find(teamId: number, workflowId: string): Workflow | undefined {
    const row = database.find<Row>("novel_workflows", { teamId, workflowId });
    return row && read(row);
  }

  /** Members see and touch their own stories only. */
  function open({ teamId, accountId }: Owner, workflowId: string): Workflow {
    const workflow = find(teamId, workflowId);
    return workflow?.accountId === accountId ? workflow : refuse(404, "未找到该故事流程");
  }

  type New = Omit<Workflow, "revision" | "createdAt" | "changedAt">;
  const add = ({ teamId, workflowId, accountId, planRequestId, ...content }: New) =>
    database.insertOnce("novel_workflows", {
      teamId,
      workflowId,
      accountId,
      planRequestId,
      createdAt: now(),
      changedAt: now(),
      content: JSON.stringify(content),
    });

  /** Does something once, however often the request comes. */
  const once = (teamId: number, requestId: string, act: () => void) =>
    database.whole(() => {
      const isNew = database.insertOnce("novel_changes", { teamId, requestId });
      if (isNew) act();
    });

  function change(workflow: Workflow, settings: Partial<Settings>) {
    const { teamId, workflowId, source, plan, proportionId, audio, composition } = {
      ...workflow,
      ...settings,
    };
    database.run(
      `update novel_workflows set revision = revision + 1, changed_at = ?, content = ?
       where team_id = ? and workflow_id = ?`,
      now(),
      JSON.stringify({ source, plan, proportionId, audio, composition }),
      teamId,
      workflowId,
    );
  }

  /** A page of what a member has made of stories; what was last worked on comes first. */
  function list(teamId: number, accountId: string, page: number) {
    const shown = `from novel_workflows where team_id = ? and account_id = ? and is_hidden = 0`;
    const rows = database.rows<Row>(
      `select * ${shown} order by changed_at desc, rowid desc limit ? offset ?`,
      teamId,
      accountId,
      pageSize,
      (page - 1) * pageSize,
    );
    const count = database.row<{ total: number }>(
      `select count(*) as total ${shown}`,
      teamId,
      accountId,
    );
    const total = count?.total ?? 0;
    return { total, hasMore: page * pageSize < total, workflows: rows.map(read) };
  }

  const hide = ({ teamId, workflowId }: Workflow) =>
    database.update("novel_workflows", { teamId, workflowId }, { isHidden: 1 });

  return { find, open, add, once, change, list, hide };
}
