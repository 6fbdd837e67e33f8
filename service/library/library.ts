import { randomUUID } from "node:crypto";
import type { Context } from "hono";
import type { CloudFile } from "@/library/cloudRecords";
import type { Database } from "../database";
import type { Arrival, Content, MediaStore } from "../mediaStore";
import { refusalOf, refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import { createItems, type Item, recordOf } from "./items";
import { type Measures, measure } from "./measure";

export type Library = ReturnType<typeof createLibrary>;

/** A file that is there to be used, with what tools price it by. */
interface LibraryFile extends Omit<Measures, "mime"> {
  /** As phones get it. */
  record: CloudFile;
  sha256: string;
  /** Where the content lies on this machine. It never changes. */
  path: string;
}

/** What a phone asks for. */
interface Wish {
  parentId: number;
  name: string;
  size: number;
}

interface NewFile {
  name: string;
  content: Content;
  /** With one, the file is added once, however often this is asked for. */
  requestId?: string;
  /** The root without one. */
  parentId?: number;
}

interface Parts {
  database: Database;
  media: MediaStore;
  teams: Teams;
  now(): number;
}

const mostFolders = 2000;

/** The files of every team: how they come in, and what others may know of them. */
export function createLibrary({ database, media, teams, now }: Parts) {
  const items = createItems(database, now);
  database.define(`
    create table if not exists item_requests (
      team_id integer not null references teams, request_id text not null,
      item_id integer not null unique references items,
      parent_id integer not null, name text not null, size integer not null,
      primary key (team_id, request_id)
    )`);
  finishDeleting();

  /** What takes the team's space beside its files. */
  const others: ((teamId: number) => number)[] = [];

  const usedBytes = (teamId: number) =>
    others.reduce((sum, bytesOf) => sum + bytesOf(teamId), items.usedBytes(teamId));

  const freeBytes = (teamId: number) =>
    (teams.find(teamId)?.storageQuotaBytes ?? 0) - usedBytes(teamId);

  function assertFits(teamId: number, size: number) {
    if (size > freeBytes(teamId)) refuse(409, "当前团队云空间剩余容量不足", "not_applied");
  }

  const requested = (teamId: number, requestId: string) =>
    database.find<Wish & { itemId: number }>("item_requests", { teamId, requestId });

  const isKnown = (teamId: number, requestId: string) => requested(teamId, requestId) !== undefined;

  /** The item that a request made. It is made once, however often the request comes. */
  const once = (teamId: number, requestId: string, wish: Wish, make: () => Item): Item =>
    database.whole(() => {
      const { parentId, name, size } = wish;
      const known = requested(teamId, requestId);
      if (known) {
        const isSame = known.parentId === parentId && known.name === name && known.size === size;
        return isSame
          ? items.read(teamId, known.itemId)
          : refuse(409, "该请求编号已用于另一项操作，请核对原记录");
      }
      const item = make();
      database.insert("item_requests", {
        teamId,
        requestId,
        itemId: item.id,
        parentId,
        name,
        size,
      });
      return item;
    });

  /**
   * The outcome of a request, in the words of the request. Phones keep asking until they see it, so it
   * stays the same when the item is renamed, moved or deleted later.
   */
  function outcome(item: Item): CloudFile {
    const asked = database.find<Wish>("item_requests", { itemId: item.id });
    if (!asked) refuse(404, "未找到该上传记录");
    const { parentId, name, size } = asked;
    const waiting = items.isGivenUp(item) ? "failed" : "pending";
    const status = item.status === "pending" ? waiting : "ready";
    return { ...recordOf(item), parentId, name, size, status };
  }

  function createPending(teamId: number, upload: Wish & { mime: string }): Item {
    const { parentId, name, size, mime } = upload;
    const folder = items.read(teamId, parentId);
    if (folder.kind !== "folder") refuse(400, "请选择文件夹");
    assertFits(teamId, size);
    return items.create({ teamId, parentId, kind: "file", name, size, mime, status: "pending" });
  }

  const register = (teamId: number, requestId: string, upload: Wish & { mime: string }) =>
    outcome(once(teamId, requestId, upload, () => createPending(teamId, upload)));

  function createFolder(teamId: number, requestId: string, wish: Wish) {
    const folder = { kind: "folder", mime: "", status: "ready" } as const;
    const make = () => {
      items.openFolder(teamId, wish.parentId);
      if (items.folderCount(teamId) > mostFolders)
        refuse(409, "团队文件夹数量已达上限", "not_applied");
      const name = items.freeName(teamId, wish.parentId, wish.name, folder.kind);
      return items.create({ teamId, ...wish, ...folder, name });
    };
    return outcome(once(teamId, requestId, wish, make));
  }

  /** An upload that was given up waits for its content again. */
  const reopen = (teamId: number, id: number, requestId: string) =>
    database.whole(() => {
      const item = items.read(teamId, id);
      if (requested(teamId, requestId)?.itemId !== id) refuse(409, "上传编号与原上传不一致");
      if (!items.isGivenUp(item)) return outcome(item);
      assertFits(teamId, item.size);
      // A change, even to the same, begins its day anew.
      return outcome(items.change(item, {}));
    });

  /** Content and record appear together. Of two that arrive for one upload, the first stays. */
  const settle = (item: Item, arrival: Arrival, measures: Measures) =>
    database.whole(() => {
      const { id, teamId, parentId, status } = items.read(item.teamId, item.id);
      if (status !== "pending") return;
      const folder = items.read(teamId, parentId);
      database.update(
        "items",
        { id },
        {
          status: "ready",
          parentId: items.isOpen(folder) ? parentId : items.root(teamId).id,
          size: arrival.size,
          mime: measures.mime,
          sha256: arrival.sha256,
          width: measures.width,
          height: measures.height,
          durationMs: measures.durationMs,
          content: media.keep(arrival, `team ${teamId}`),
          changedAt: now(),
        },
      );
    });

  async function receive(teamId: number, id: number, content: Content) {
    const item = items.read(teamId, id);
    if (outcome(item).status === "failed") refuse(409, "原上传已中断，请继续原上传");
    if (item.status !== "pending") return outcome(item);
    const arrival = await media.receive(content, item.size).catch((error) => {
      // Whoever breaks an upload off may never come back to it, and needs the space for the next.
      if (!refusalOf(error)) items.giveUp(item);
      throw error;
    });
    try {
      settle(item, arrival, await measure(arrival, item.name));
    } finally {
      media.drop(arrival);
    }
    return outcome(items.read(teamId, id));
  }

  const upload = (teamId: number, id: number) => outcome(items.read(teamId, id));

  const describe = (item: Item): LibraryFile => ({
    record: recordOf(item),
    sha256: item.sha256,
    width: item.width,
    height: item.height,
    durationMs: item.durationMs,
    path: media.pathOf(item.content),
  });

  /** Adds a file that was made here: a result that a tool saves for the team. */
  async function add(teamId: number, file: NewFile): Promise<LibraryFile> {
    const { content, requestId = randomUUID(), parentId = items.root(teamId).id } = file;
    const known = requested(teamId, requestId);
    if (known) return describe(items.read(teamId, known.itemId));
    const arrival = await media.receive(content);
    try {
      const measures = await measure(arrival, file.name);
      return database.whole(() => {
        const name = items.freeName(teamId, parentId, file.name);
        const upload = { parentId, name, size: arrival.size, mime: measures.mime };
        const item = once(teamId, requestId, upload, () => createPending(teamId, upload));
        settle(item, arrival, measures);
        return describe(items.read(teamId, item.id));
      });
    } finally {
      media.drop(arrival);
    }
  }

  function openFile(teamId: number, id: number): Item {
    const item = items.open(teamId, id);
    return item.kind === "file" ? item : refuse(400, "请选择文件");
  }

  /** A file that can be used now; any other is refused. */
  const file = (teamId: number, id: number) => describe(openFile(teamId, id));

  function link(teamId: number, id: number): { file: CloudFile; url: string } {
    const item = openFile(teamId, id);
    return { file: recordOf(item), url: media.link(item.content, item.mime).url };
  }

  function send(context: Context, teamId: number, id: number): Promise<Response> {
    const item = openFile(teamId, id);
    return media.send(context, item.content, item.mime);
  }

  /** Takes away the content of what was given up, also where a killed service had not come to it. */
  function finishDeleting() {
    const lost = database.rows<Item>("select id, content from items where status = 'deleting'");
    for (const { id, content } of lost) {
      if (content) media.remove(content);
      database.update("items", { id }, { status: "deleted" });
    }
  }

  function remove(teamId: number, id: number) {
    items.markDeleting(teamId, id);
    finishDeleting();
  }

  return {
    items,
    /** Says what else takes the space of a team. */
    countAlso: (bytesOf: (teamId: number) => number) => void others.push(bytesOf),
    usedBytes,
    freeBytes,
    isKnown,
    register,
    upload,
    reopen,
    receive,
    createFolder,
    remove,
    finishDeleting,
    add,
    file,
    link,
    send,
  };
}
