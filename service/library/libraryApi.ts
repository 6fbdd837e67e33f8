import * as v from "valibot";
import { teamPageIds } from "@/core/entryCheck";
import { reader, text, wholeNumber } from "@/core/records";
import { uploadMedia } from "@/library/uploadRules";
import type { Account } from "../account/accounts";
import { idNumber, type Operations } from "../operations";
import { refuse } from "../refusal";
import type { Member, Teams } from "../teams/teams";
import { type Item, recordOf } from "./items";
import type { Library } from "./library";

const team = { workspaceId: idNumber };
const item = { ...team, id: idNumber };
const request = { requestId: v.pipe(v.string(), v.uuid()) };
// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
const name = v.pipe(v.string(), v.trim(), v.regex(/^[^\u0000-\u001f/\\]{1,160}$/));

const readTeam = reader(v.object(team), "请选择团队");
const readItem = reader(v.object(item), "请选择素材");
const readRetry = reader(v.object({ ...item, ...request }), "上传编号无效");
const readRename = reader(v.object({ ...item, name }), "请输入160字以内的名称");
const readMove = reader(v.object({ ...item, parentId: idNumber }), "请选择目标文件夹");
const readFolder = reader(
  v.object({ ...team, ...request, parentId: idNumber, name }),
  "请输入160字以内的文件夹名称",
);
const readUploadFields = reader(
  v.object({ ...team, ...request, parentId: idNumber, name: v.string(), size: wholeNumber() }),
  "上传信息不完整，请重新选择文件",
);
function readUpload(value: unknown) {
  const upload = readUploadFields(value);
  return { ...upload, ...uploadMedia(upload.name, upload.size) };
}
const pageNumber = v.pipe(v.optional(idNumber, 1), v.maxValue(100_000));
const readListing = reader(
  v.object({
    ...team,
    parentId: v.optional(idNumber),
    trash: v.optional(v.literal("true")),
    page: pageNumber,
    size: v.pipe(v.optional(idNumber, 30), v.maxValue(100)),
    q: v.optional(text(160), ""),
  }),
  "素材查询条件无效",
);

interface Parts {
  library: Library;
  teams: Teams;
  /** Lets a team that begins with sample files have them. */
  openSamples?: (teamId: number, folderId?: number) => Promise<void>;
}

/** The team library as phones use it. It holds media only, so their wish for media alone is met. */
export function addLibrary({ get, post, put }: Operations, { library, teams, openSamples }: Parts) {
  const { items } = library;
  const mayEdit = ({ isOwner, canCreate }: Member) => isOwner || canCreate;

  /** Members without the page may still see single files: the tools that they use show them. */
  function visitor({ id }: Account, teamId: number): Member {
    const member = teams.memberOf(id, teamId);
    const mayVisit = member.isOwner || member.pages.includes(teamPageIds.LocalMaterial);
    return mayVisit ? member : refuse(403, "当前成员没有素材页面访问权限，请联系团队管理员");
  }

  function editor(account: Account, teamId: number) {
    if (!mayEdit(visitor(account, teamId))) refuse(403, "当前成员没有素材编辑权限");
  }

  get("mobile/cloud-library/summary", readTeam, ({ workspaceId }, account) => {
    const canEdit = mayEdit(visitor(account, workspaceId));
    return {
      workspaceId,
      storageBytes: library.usedBytes(workspaceId),
      storageQuotaBytes: teams.find(workspaceId)?.storageQuotaBytes,
      canUpload: canEdit && library.freeBytes(workspaceId) > 0,
      canEdit,
      root: recordOf(items.root(workspaceId)),
    };
  });

  get("mobile/cloud-library/files", readListing, async (listing, account) => {
    const { workspaceId, parentId, trash, page, size, q } = listing;
    visitor(account, workspaceId);
    await openSamples?.(workspaceId, parentId);
    const folderId = trash ? undefined : items.openFolder(workspaceId, parentId ?? 0).id;
    const found = items.list(workspaceId, { folderId, search: q, page, size });
    return { ...found, items: found.items.map(recordOf) };
  });

  get("mobile/cloud-library/folders", readTeam, ({ workspaceId }, account) => {
    visitor(account, workspaceId);
    return { items: items.folders(workspaceId).map(recordOf) };
  });

  get("mobile/cloud-library/files/:id/info", readItem, ({ id, workspaceId }, account) => {
    teams.memberOf(account.id, workspaceId);
    return recordOf(items.open(workspaceId, id));
  });

  get("mobile/cloud-library/files/:id/download", readItem, ({ id, workspaceId }, account) => {
    teams.memberOf(account.id, workspaceId);
    return library.link(workspaceId, id);
  });

  get("mobile/cloud-library/files/:id/content", readItem, (input, account, context) => {
    teams.memberOf(account.id, input.workspaceId);
    return library.send(context, input.workspaceId, input.id);
  });

  post("mobile/cloud-library/uploads", readUpload, (upload, account) => {
    const { workspaceId, requestId, ...file } = upload;
    editor(account, workspaceId);
    return library.register(workspaceId, requestId, file);
  });

  get("mobile/cloud-library/uploads/:id", readItem, ({ id, workspaceId }, account) => {
    visitor(account, workspaceId);
    return library.upload(workspaceId, id);
  });

  post("mobile/cloud-library/uploads/:id/retry", readRetry, (upload, account) => {
    editor(account, upload.workspaceId);
    return library.reopen(upload.workspaceId, upload.id, upload.requestId);
  });

  put("mobile/cloud-library/files/:id/content", readItem, (input, account, { req }) => {
    editor(account, input.workspaceId);
    return library.receive(input.workspaceId, input.id, req.raw.body ?? []);
  });

  post("mobile/cloud-library/folders", readFolder, (folder, account) => {
    const { workspaceId, requestId, parentId, name } = folder;
    editor(account, workspaceId);
    return library.createFolder(workspaceId, requestId, { parentId, name, size: 0 });
  });

  post(
    "mobile/cloud-library/files/:id/rename",
    readRename,
    ({ id, workspaceId, name }, account) => {
      editor(account, workspaceId);
      return recordOf(items.rename(workspaceId, id, name));
    },
  );

  post(
    "mobile/cloud-library/files/:id/move",
    readMove,
    ({ id, workspaceId, parentId }, account) => {
      editor(account, workspaceId);
      return recordOf(items.move(workspaceId, id, parentId));
    },
  );

  const addAction = (action: string, act: (teamId: number, id: number) => Item) =>
    post(`mobile/cloud-library/files/:id/${action}`, readItem, ({ id, workspaceId }, account) => {
      editor(account, workspaceId);
      return recordOf(act(workspaceId, id));
    });
  addAction("trash", items.trash);
  addAction("restore", items.restore);

  post("mobile/cloud-library/files/:id/delete", readItem, ({ id, workspaceId }, account) => {
    editor(account, workspaceId);
    library.remove(workspaceId, id);
    return { id, deleted: true };
  });
}
