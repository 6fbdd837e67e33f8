import { randomUUID } from "node:crypto";
import { linkSync } from "node:fs";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import type { Database, Fields } from "../../database";
import type { Library } from "../../library/library";
import type { MediaStore } from "../../mediaStore";
import type { Desktop } from "../desktop";
import type { Asker } from "../tasks/capabilities";
import type { Asset } from "./assets";

type Kind = Asset["kind"];
export type Transfers<K extends Kind = Kind> = ReturnType<typeof createTransfers<K>>;

/** A file of the team that a phone sends to the desktop client. */
export interface Transfer<K extends Kind = Kind> extends Asker {
  requestId: string;
  projectId: string;
  capabilityId: ProjectCapability;
  fileId: number;
  name: string;
  /** What was refused, or stopped before it came, has neither kind nor content. */
  kind: K | "";
  content: string;
  bytes: number;
  durationMs: number;
  state: "working" | "retry" | "not_started" | "stopping" | "cancelled" | "ready";
  /** When that state began. */
  since: number;
  /** Why it has ended or waits, where there is more to say than that. */
  message: string;
  /** What has become of the file there. */
  resultId: string | null;
}

export type NewTransfer = Pick<
  Transfer,
  "accountId" | "teamId" | "requestId" | "projectId" | "capabilityId" | "fileId"
> & { name?: string };

interface Parts {
  database: Database;
  desktop: Desktop;
  library: Library;
  media: MediaStore;
  now(): number;
}

/** For how long the computer is on until it has stopped. */
const stopping = 500;

/**
 * The files that phones send to the desktop client by one path. How far they are follows from how long the
 * computer was on; what becomes of them there is the affair of whoever has opened the path.
 */
export function createTransfers<K extends Kind>(path: string, parts: Parts) {
  const { database, desktop, library, media, now } = parts;
  const { computer, pairing } = desktop;
  database.define(`
    create table if not exists desktop_transfers (
      path text not null, account_id text not null references accounts, request_id text not null,
      team_id integer not null references teams, project_id text not null,
      capability_id text not null, file_id integer not null, name text not null,
      kind text not null, content text not null, bytes integer not null,
      duration_ms integer not null, state text not null, since integer not null,
      message text not null, result_id text, primary key (path, account_id, request_id)
    )`);
  desktop.does(closeStopped);

  /** The newest first. */
  const select = (fields: Fields) =>
    database.newest<Transfer<K>>("desktop_transfers", { path, ...fields });

  function change(
    { accountId, requestId }: Transfer<K>,
    state: Transfer["state"],
    { message = "", resultId = null }: Partial<Pick<Transfer, "message" | "resultId">> = {},
  ) {
    database.update(
      "desktop_transfers",
      { path, accountId, requestId },
      { state, since: now(), message, resultId },
    );
  }

  function close(transfer: Transfer<K>, message?: string) {
    media.remove(transfer.content);
    change(transfer, "cancelled", { message });
  }

  /** Nobody has to wait for a computer that is off: it hears of the stop before it goes on. */
  function closeStopped() {
    for (const transfer of select({ state: "stopping" }))
      if (!computer.isOn() || computer.timeOn(transfer.since) >= stopping) close(transfer);
  }

  /** Interrupted work waits for the user; other mishaps are left to whom they can happen. */
  function firstState(asker: Asker): Transfer["state"] {
    if (pairing.expiryOf(asker) === undefined) return "not_started";
    if (computer.nextMishap() !== "interrupted") return "working";
    computer.takeMishap();
    return "retry";
  }

  /** The computer keeps the content, whatever becomes of the file in the library. Gives its key. */
  function keep(teamId: number, file: ReturnType<Library["file"]>): string {
    const { record, sha256 } = file;
    const copy = { path: `${file.path}.${randomUUID()}`, size: record.size, sha256 };
    linkSync(file.path, copy.path);
    return media.keep(copy, `desktop ${teamId}`);
  }

  function insert(wish: NewTransfer, transfer: Partial<Transfer<K>> & Pick<Transfer, "state">) {
    const { accountId, requestId, teamId, projectId, capabilityId, fileId } = wish;
    database.insert("desktop_transfers", {
      ...{ path, accountId, requestId, teamId, projectId, capabilityId, fileId },
      ...{ name: "", kind: "", content: "", bytes: 0, durationMs: 0, message: "", since: now() },
      ...transfer,
    });
  }

  return {
    path,
    select,
    find: (accountId: string, teamId: number, requestId: string): Transfer<K> | undefined =>
      select({ accountId, teamId, requestId })[0],
    change,
    close,
    add(wish: NewTransfer, kind: K) {
      const file = library.file(wish.teamId, wish.fileId);
      const { size: bytes, name } = file.record;
      insert(wish, {
        name: wish.name ?? name,
        kind,
        content: keep(wish.teamId, file),
        bytes,
        durationMs: file.durationMs,
        state: firstState(wish),
      });
    },
    /** One that was refused, or stopped before it came, won't begin when it comes again. */
    addClosed: (wish: NewTransfer, message = "") =>
      insert(wish, { name: wish.name ?? "", state: "cancelled", message }),
    resume(transfer: Transfer<K>) {
      if (["retry", "not_started"].includes(transfer.state)) change(transfer, firstState(transfer));
    },
    stop(transfer: Transfer<K>) {
      if (["working", "retry", "not_started"].includes(transfer.state))
        change(transfer, "stopping");
    },
  };
}
