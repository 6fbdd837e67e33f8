import type { Painter } from "../../studio/studio";
import type { Database } from "../database";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import { type DesktopAvatar, newAvatarId } from "./avatars";
import type { Desktop } from "./desktop";
import { findFault } from "./likeness";
import { createSending } from "./sending";

export type References = ReturnType<typeof createReferences>;

/** A likeness that the desktop client is to keep, taken from a file of the team. */
export interface Reference {
  accountId: string;
  requestId: string;
  teamId: number;
  projectId: string;
  fileId: number;
  /** Nothing is known of one that was stopped before it came. */
  name: string;
  /** What was refused has neither kind nor content. */
  kind: DesktopAvatar["kind"] | "";
  content: string;
  state: "working" | "retry" | "not_started" | "stopping" | "cancelled" | "ready";
  /** Why it has ended or waits, where there is more to say than that. */
  message: string;
  /** When that state began. */
  since: number;
  avatarId: string | null;
}

type NewReference = Pick<
  Reference,
  "accountId" | "requestId" | "teamId" | "projectId" | "fileId" | "name"
>;

interface Parts {
  database: Database;
  desktop: Desktop;
  library: Library;
  media: MediaStore;
  painter: Painter;
  now(): number;
}

const columns = `account_id as accountId, request_id as requestId, team_id as teamId,
  project_id as projectId, file_id as fileId, name, kind, content, state, message, since,
  avatar_id as avatarId`;

/** How long the computer needs to hear of a likeness, to have its file, and to stop. */
const times = { heard: 700, arrived: 2000, stopped: 500 };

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

/**
 * The likenesses that phones have the desktop client keep. How far they are follows from how long the
 * computer was on. Once it has a file it looks for the person on it, who then joins its avatars.
 */
export function createReferences(parts: Parts) {
  const { database, desktop, media, painter, now } = parts;
  const { avatars, computer, projects } = desktop;
  const sending = createSending(parts);
  const underway = new Set<string>();
  database.define(`
    create table if not exists desktop_references (
      account_id text not null references accounts, request_id text not null,
      team_id integer not null references teams, project_id text not null,
      file_id integer not null, name text not null, kind text not null, content text not null,
      state text not null, message text not null, since integer not null, avatar_id text,
      primary key (account_id, request_id)
    )`);
  desktop.does(finish);

  /** The newest first. */
  const select = (condition: string, ...values: (string | number)[]) =>
    database.rows<Reference>(
      `select ${columns} from desktop_references where ${condition} order by rowid desc`,
      ...values,
    );

  const find = (accountId: string, teamId: number, requestId: string): Reference | undefined =>
    select("account_id = ? and team_id = ? and request_id = ?", accountId, teamId, requestId)[0];

  function change(
    { accountId, requestId }: Reference,
    state: Reference["state"],
    { message = "", avatarId = null }: Partial<Pick<Reference, "message" | "avatarId">> = {},
  ) {
    database.run(
      `update desktop_references set state = ?, message = ?, since = ?, avatar_id = ?
       where account_id = ? and request_id = ?`,
      state,
      message,
      now(),
      avatarId,
      accountId,
      requestId,
    );
  }

  function close(reference: Reference, message?: string) {
    media.remove(reference.content);
    change(reference, "cancelled", { message });
  }

  function finish() {
    const isOn = computer.isOn();
    for (const reference of select("state in ('working', 'stopping')")) {
      const { state, since } = reference;
      const time = computer.timeOn(since);
      // Nobody has to wait for a computer that is off: it hears of the stop before it goes on.
      if (state === "stopping" && (time >= times.stopped || !isOn)) close(reference);
      if (state === "working" && time >= times.arrived && isOn) void examine(reference);
    }
  }

  /** Looks for the person, once for however many ask. */
  async function examine(reference: Reference) {
    const { accountId, requestId, content, kind } = reference;
    const key = `${accountId} ${requestId}`;
    if (underway.has(key) || kind === "") return;
    underway.add(key);
    try {
      const fault = await findFault({ kind, path: media.pathOf(content) }, painter);
      settle(reference, (current) => (fault ? close(current, fault) : save(current, kind)));
    } catch (error) {
      console.error(error);
      const message = "素材暂时无法核验。可恢复原任务，或换用JPEG、PNG图片和MP4视频。";
      settle(reference, (current) => change(current, "retry", { message }));
    } finally {
      underway.delete(key);
    }
  }

  /** What was stopped meanwhile stays so, and a computer that was switched off looks again. */
  function settle({ accountId, teamId, requestId }: Reference, end: (current: Reference) => void) {
    const current = find(accountId, teamId, requestId);
    if (current?.state === "working" && computer.isOn()) database.whole(() => end(current));
  }

  /** From now on the person can speak in films. */
  function save(reference: Reference, kind: DesktopAvatar["kind"]) {
    const { teamId, projectId, name, content: key } = reference;
    const id = newAvatarId();
    avatars.add({ id, teamId, projectId, name, kind, key });
    change(reference, "ready", { avatarId: id });
  }

  function insert(
    reference: NewReference & Pick<Reference, "kind" | "content" | "state" | "message">,
  ) {
    const { accountId, requestId, teamId, projectId, fileId, name } = reference;
    database.run(
      "insert into desktop_references values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, null)",
      accountId,
      requestId,
      teamId,
      projectId,
      fileId,
      name,
      reference.kind,
      reference.content,
      reference.state,
      reference.message,
      now(),
    );
  }

  function statusOf({ state, since, teamId, projectId, avatarId }: Reference) {
    if (state === "ready") {
      const isThere = projects.find(projectId) && avatars.find(teamId, avatarId ?? "");
      return isThere ? "ready" : "removed";
    }
    if (state !== "working") return state;
    const time = computer.timeOn(since);
    if (time < times.heard) return "submitting";
    return time < times.arrived ? "transferring" : "preparing";
  }

  return {
    select,
    find,
    add(wish: NewReference, kind: DesktopAvatar["kind"]) {
      const content = sending.keep(wish.teamId, wish.fileId);
      insert({ ...wish, kind, content, state: sending.firstState(wish), message: "" });
    },
    /** One that was refused, or stopped before it came, won't begin when it comes again. */
    addClosed: (wish: NewReference, message = "") =>
      insert({ ...wish, kind: "", content: "", state: "cancelled", message }),
    resume(reference: Reference) {
      const { state } = reference;
      if (state === "retry" || state === "not_started")
        change(reference, sending.firstState(reference));
    },
    stop(reference: Reference) {
      const { state } = reference;
      if (state === "working" || state === "retry" || state === "not_started")
        change(reference, "stopping");
    },
    /** As phones get it. */
    record(reference: Reference) {
      const { teamId, requestId, projectId, fileId, name, kind, message, avatarId } = reference;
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
        ...(avatarId && { model: { id: avatarId, projectId, kind, name } }),
      };
    },
  };
}
