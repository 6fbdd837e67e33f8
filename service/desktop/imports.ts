import type { ProjectCapability } from "@/desktop/projects/projectCapabilities";
import type { Database } from "../database";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import type { Asset } from "./assets";
import type { Desktop } from "./desktop";
import { createSending } from "./sending";

export type Imports = ReturnType<typeof createImports>;

/** A file of the team on its way into a project. */
export interface Import {
  accountId: string;
  requestId: string;
  teamId: number;
  projectId: string;
  capabilityId: ProjectCapability;
  fileId: number;
  name: string;
  /** What was stopped before it came has neither kind nor content. */
  kind: Asset["kind"] | "";
  content: string;
  bytes: number;
  durationMs: number;
  state: "working" | "retry" | "not_started" | "stopping" | "cancelled" | "ready";
  /** When that state began. */
  since: number;
  assetId: string | null;
}

type NewImport = Pick<
  Import,
  "accountId" | "requestId" | "teamId" | "projectId" | "capabilityId" | "fileId"
>;

interface Parts {
  database: Database;
  desktop: Desktop;
  library: Library;
  media: MediaStore;
  now(): number;
}

const columns = `account_id as accountId, request_id as requestId, team_id as teamId,
  project_id as projectId, capability_id as capabilityId, file_id as fileId, name, kind, content,
  bytes, duration_ms as durationMs, state, since, asset_id as assetId`;

/** How long the computer needs to hear of a file, to have it, and to stop. */
const times = { heard: 1000, done: 3000, stopped: 500 };

const messages = {
  submitting: "已提交，等待电脑接收",
  syncing: "电脑正在核验并保存原文件",
  ready: "已加入电脑项目",
  retry: "传输中断，可恢复原传输",
  not_started: "电脑尚未连接，连接后可恢复原传输",
  stopping: "正在通知电脑停止传输",
  cancelled: "传输已停止",
};

/** The files that phones send into projects. How far they are follows from how long the computer was on. */
export function createImports(parts: Parts) {
  const { database, desktop, library, media, now } = parts;
  const { assets, computer } = desktop;
  const sending = createSending(parts);
  database.define(`
    create table if not exists desktop_imports (
      account_id text not null references accounts, request_id text not null,
      team_id integer not null references teams, project_id text not null,
      capability_id text not null, file_id integer not null, name text not null,
      kind text not null, content text not null, bytes integer not null,
      duration_ms integer not null, state text not null, since integer not null, asset_id text,
      primary key (account_id, request_id)
    )`);
  desktop.does(finish);

  const select = (condition: string, ...values: (string | number)[]) =>
    database.rows<Import>(
      `select ${columns} from desktop_imports where ${condition} order by rowid desc`,
      ...values,
    );

  function change(
    { accountId, requestId }: Import,
    state: Import["state"],
    assetId: string | null = null,
  ) {
    database.run(
      `update desktop_imports set state = ?, since = ?, asset_id = ?
       where account_id = ? and request_id = ?`,
      state,
      now(),
      assetId,
      accountId,
      requestId,
    );
  }

  function finish() {
    for (const transfer of select("state in ('working', 'stopping')")) {
      const { state, since, projectId, kind, name, content, bytes, durationMs } = transfer;
      const time = computer.timeOn(since);
      if (state === "stopping" && time >= times.stopped) {
        media.remove(content);
        change(transfer, "cancelled");
      }
      if (state === "working" && kind && time >= times.done) {
        const { id } = assets.add({ projectId, kind, name, content, bytes, durationMs });
        change(transfer, "ready", id);
      }
    }
  }

  function insert(transfer: Omit<Import, "since" | "assetId">) {
    const { accountId, requestId, teamId, projectId, capabilityId, fileId, name } = transfer;
    database.run(
      "insert into desktop_imports values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, null)",
      accountId,
      requestId,
      teamId,
      projectId,
      capabilityId,
      fileId,
      name,
      transfer.kind,
      transfer.content,
      transfer.bytes,
      transfer.durationMs,
      transfer.state,
      now(),
    );
  }

  function add(wish: NewImport, kind: Asset["kind"]) {
    const { record, durationMs } = library.file(wish.teamId, wish.fileId);
    const { name, size: bytes } = record;
    const content = sending.keep(wish.teamId, wish.fileId);
    const state = sending.firstState(wish);
    insert({ ...wish, name, kind, content, bytes, durationMs, state });
  }

  function statusOf({ state, since }: Import) {
    if (state !== "working") return state;
    return computer.timeOn(since) < times.heard ? "submitting" : "syncing";
  }

  return {
    select,
    find: (accountId: string, teamId: number, requestId: string): Import | undefined =>
      select("account_id = ? and team_id = ? and request_id = ?", accountId, teamId, requestId)[0],
    add,
    /** One that never came won't begin when it comes. */
    addStopped: (wish: NewImport) =>
      insert({
        ...wish,
        name: "",
        kind: "",
        content: "",
        bytes: 0,
        durationMs: 0,
        state: "cancelled",
      }),
    resume(transfer: Import) {
      const { state } = transfer;
      if (state === "retry" || state === "not_started")
        change(transfer, sending.firstState(transfer));
    },
    stop(transfer: Import) {
      const { state } = transfer;
      if (state !== "ready" && state !== "cancelled" && state !== "stopping")
        change(transfer, "stopping");
    },
    /** As phones get it. */
    record(transfer: Import) {
      const { accountId, teamId, projectId, capabilityId, requestId, fileId, name } = transfer;
      const { kind, assetId } = transfer;
      const status = statusOf(transfer);
      return {
        teamId,
        projectId,
        capabilityId,
        requestId,
        fileId,
        status,
        ...(name && { name }),
        message: messages[status],
        computerOnline: desktop.isReachable(accountId, teamId),
        ...(assetId && { asset: { id: assetId, projectId, kind, name } }),
      };
    },
  };
}
