import type { CloudFile } from "@/library/cloudRecords";
import type { Database } from "../database";
import { refuse } from "../refusal";
import type { Measures } from "./measure";

export interface Item extends Measures {
  id: number;
  teamId: number;
  /** 0 for the root folder of a team. */
  parentId: number;
  kind: "file" | "folder";
  name: string;
  size: number;
  /** What lies in a trashed folder keeps its own status, so that it comes back with the folder. */
  status: "pending" | "ready" | "trashed" | "deleting" | "deleted";
  changedAt: number;
  sha256: string;
  /** The key in the media store. */
  content: string;
}

type NewItem = Pick<Item, "teamId" | "parentId" | "kind" | "name" | "size" | "mime" | "status">;

interface Listing {
  /** Without one, the trash is listed. */
  folderId?: number;
  search: string;
  page: number;
  size: number;
}

/** An upload that brings no content for so long is given up, and its space is free again. */
const uploadLife = 24 * 3600_000;

/** The files and folders of every team: a tree each, and its trash. */
export function createItems(database: Database, now: () => number) {
  database.define(`
    create table if not exists items (
      id integer primary key autoincrement, team_id integer not null references teams,
      parent_id integer not null, kind text not null, name text not null,
      size integer not null, mime text not null, status text not null,
      changed_at integer not null, sha256 text not null default '',
      width integer not null default 0, height integer not null default 0,
      duration_ms integer not null default 0, content text not null default ''
    );
    create index if not exists items_of_folder on items (team_id, parent_id)`);

  const read = (teamId: number, id: number) =>
    database.find<Item>("items", { teamId, id }) ?? refuse(404, "素材不存在或不属于当前团队");

  const create = (item: NewItem) => database.insert<Item>("items", { ...item, changedAt: now() });

  function root(teamId: number): Item {
    const known = database.find<Item>("items", { teamId, parentId: 0 });
    const folder = {
      kind: "folder",
      name: "团队素材",
      size: 0,
      mime: "",
      status: "ready",
    } as const;
    return known ?? create({ teamId, parentId: 0, ...folder });
  }

  /** Neither the item nor a folder above it is in the trash. */
  const isOpen = ({ teamId, parentId, status }: Item): boolean =>
    status === "ready" && (parentId === 0 || isOpen(read(teamId, parentId)));

  function open(teamId: number, id: number): Item {
    const item = read(teamId, id);
    if (item.status === "deleted") refuse(404, "素材已永久删除");
    return isOpen(item) ? item : refuse(409, "素材尚未就绪或已在回收站");
  }

  function openFolder(teamId: number, id: number): Item {
    const folder = open(teamId, id);
    return folder.kind === "folder" ? folder : refuse(400, "请选择文件夹");
  }

  /** Folders come first, by name; then the newest files. */
  function list(teamId: number, { folderId, search, page, size }: Listing) {
    const place =
      folderId === undefined
        ? "parent_id >= ? and status in ('trashed', 'deleting')"
        : "parent_id = ? and status = 'ready'";
    const found = `from items where team_id = ? and ${place} and instr(lower(name), lower(?)) > 0`;
    const values = [teamId, folderId ?? 0, search];
    const items = database.rows<Item>(
      `select * ${found}
       order by kind = 'file', case kind when 'folder' then name end, id desc limit ? offset ?`,
      ...values,
      size,
      (page - 1) * size,
    );
    const count = database.row<{ total: number }>(`select count(*) as total ${found}`, ...values);
    return { items, total: count?.total ?? 0, page };
  }

  /** All sounds of a team, from whichever folder; the newest first. */
  function sounds(teamId: number, page: number, size: number) {
    const found = `with recursive tree (branch) as (
         select ? union all
         select id from items join tree on parent_id = branch
         where kind = 'folder' and status = 'ready'
       )
       select items.* from items join tree on parent_id = branch
       where kind = 'file' and status = 'ready' and mime like 'audio/%'`;
    const { id } = root(teamId);
    const items = database.rows<Item>(
      `${found} order by id desc limit ? offset ?`,
      id,
      size,
      (page - 1) * size,
    );
    const count = database.row<{ total: number }>(`select count(*) as total from (${found})`, id);
    return { items, total: count?.total ?? 0 };
  }

  /** Every folder that can be opened, from the root down. */
  const folders = (teamId: number) =>
    database.rows<Item>(
      `with recursive tree (branch, path) as (
         select id, '' from items where id = ?
         union all
         select id, path || '/' || name from items join tree on parent_id = branch
         where kind = 'folder' and status = 'ready'
       )
       select items.* from items join tree on id = branch order by path, id`,
      root(teamId).id,
    );

  /** Next to "夏夜.mp3", another one is called "夏夜 2.mp3". */
  function freeName(teamId: number, parentId: number, name: string, kind = "file"): string {
    const end = kind === "file" ? /(?=\.[^.]*$)|$/ : /$/;
    const isTaken = (wanted: string) =>
      database.find("items", { teamId, parentId, status: "ready", name: wanted }) !== undefined;
    let free = name;
    for (let count = 2; isTaken(free); count += 1) free = name.replace(end, ` ${count}`);
    return free;
  }

  const folderCount = (teamId: number) =>
    database.row<{ count: number }>(
      "select count(*) as count from items where team_id = ? and kind = 'folder' and status <> 'deleted'",
      teamId,
    )?.count ?? 0;

  const isGivenUp = ({ status, changedAt }: Item) =>
    status === "pending" && changedAt <= now() - uploadLife;

  const giveUp = ({ id }: Item) =>
    database.update("items", { id, status: "pending" }, { changedAt: 0 });

  /** The trash counts, and so does what is on its way. */
  const usedBytes = (teamId: number) =>
    database.row<{ bytes: number }>(
      `select coalesce(sum(size), 0) as bytes from items
       where team_id = ? and status <> 'deleted' and (status <> 'pending' or changed_at > ?)`,
      teamId,
      now() - uploadLife,
    )?.bytes ?? 0;

  function change(item: Item, changes: Partial<Pick<Item, "parentId" | "name" | "status">>): Item {
    const { id, parentId, name, status } = { ...item, ...changes };
    database.update("items", { id }, { parentId, name, status, changedAt: now() });
    return read(item.teamId, id);
  }

  /** The root stays as it is. */
  function openForChange(teamId: number, id: number): Item {
    const item = open(teamId, id);
    return item.parentId === 0 ? refuse(400, "团队素材根目录不能更改") : item;
  }

  const rename = (teamId: number, id: number, name: string) =>
    change(openForChange(teamId, id), { name });

  function move(teamId: number, id: number, parentId: number): Item {
    const item = openForChange(teamId, id);
    let place = openFolder(teamId, parentId);
    while (place.parentId !== 0 && place.id !== id) place = read(teamId, place.parentId);
    if (place.id === id) refuse(409, "不能移动到自身或其中的文件夹");
    return change(item, { parentId });
  }

  function trash(teamId: number, id: number): Item {
    const item = read(teamId, id);
    const isThere = item.status === "trashed";
    return isThere ? item : change(openForChange(teamId, id), { status: "trashed" });
  }

  function restore(teamId: number, id: number): Item {
    const item = read(teamId, id);
    if (item.status !== "trashed") return open(teamId, id);
    if (!isOpen(read(teamId, item.parentId))) refuse(409, "请先恢复上级文件夹");
    return change(item, { status: "ready" });
  }

  /**
   * Gives an item up for good, with all that went into the trash with it. What had been trashed by
   * itself stays there, and can be restored to the root.
   */
  const markDeleting = (teamId: number, id: number) =>
    database.whole(() => {
      const { status } = read(teamId, id);
      if (status === "deleting" || status === "deleted") return;
      if (status !== "trashed") refuse(409, "请先将素材移入回收站");
      database.run(
        `with recursive lost (item) as (
           select ? union all
           select id from items join lost on parent_id = item where status = 'ready'
         )
         update items set status = 'deleting' where id in (select item from lost)`,
        id,
      );
      database.run(
        `update items set parent_id = ? where status = 'trashed'
         and parent_id in (select id from items where team_id = ? and status = 'deleting')`,
        root(teamId).id,
        teamId,
      );
    });

  /** The same for all that a team has, also for what is still on its way. */
  const markAllDeleting = (teamId: number) =>
    database.run(
      `update items set status = 'deleting'
       where team_id = ? and parent_id <> 0 and status <> 'deleted'`,
      teamId,
    );

  return {
    read,
    create,
    root,
    isOpen,
    open,
    openFolder,
    list,
    sounds,
    folders,
    freeName,
    folderCount,
    isGivenUp,
    giveUp,
    usedBytes,
    change,
    rename,
    move,
    trash,
    restore,
    markDeleting,
    markAllDeleting,
  };
}

/** An item as phones get it. They keep the record and compare it as text, so it holds nothing else. */
export const recordOf = (item: Item): CloudFile => ({
  id: item.id,
  workspaceId: item.teamId,
  parentId: item.parentId,
  kind: item.kind,
  name: item.name,
  size: item.size,
  mime: item.mime,
  status: item.status,
});
