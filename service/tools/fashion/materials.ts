import * as v from "valibot";
import { reader } from "@/core/records";
import { isPhoto } from "@/paid/photoFiles";
import { idNumber } from "../../operations";
import type { OwnOperations, ToolParts } from "../../orders/toolRow";
import { refuse } from "../../refusal";

const pageSize = 20;
const shelf = { teamId: idNumber, kind: v.picklist(["model", "cloth"]) };
const readPage = reader(v.object({ ...shelf, page: v.optional(idNumber, 1) }), "素材页码无效");
const readPicture = reader(v.object({ ...shelf, fileId: idNumber }), "请选择素材图片");

type Row = { fileId: number; createdAt: number };

/** The models and garments that a team has brought itself; the last one comes first. */
export function fashionMaterials({ database, library, teams, now }: ToolParts): OwnOperations {
  database.define(`
    create table if not exists fashion_materials (
      team_id integer not null references teams, kind text not null,
      file_id integer not null references items, created_at integer not null,
      primary key (team_id, kind, file_id)
    )`);

  /** What was deleted from the library stays listed, and can't be used. */
  function itemOf(teamId: number, { fileId, createdAt }: Row) {
    const item = library.items.read(teamId, fileId);
    const { name } = item;
    if (!library.items.isOpen(item)) return { fileId, name, createdAt, status: "unavailable" };
    return { fileId, name, createdAt, status: "ready", file: library.file(teamId, fileId).record };
  }

  return ({ get, post }) => {
    get("mobile/fashion/materials", readPage, ({ teamId, kind, page }, { id: accountId }) => {
      teams.memberOf(accountId, teamId);
      const rows = database.rows<Row>(
        `select file_id, created_at from fashion_materials
         where team_id = ? and kind = ? order by created_at desc, file_id desc limit ? offset ?`,
        teamId,
        kind,
        pageSize + 1,
        (page - 1) * pageSize,
      );
      const items = rows.slice(0, pageSize).map((row) => itemOf(teamId, row));
      return { accountId, teamId, kind, page, hasMore: rows.length > pageSize, items };
    });

    post("mobile/fashion/materials", readPicture, ({ teamId, kind, fileId }, { id: accountId }) => {
      teams.demandEntry(accountId, teamId, ["AIGC"]);
      const { record } = library.file(teamId, fileId);
      if (!isPhoto(record)) refuse(400, "请选择当前团队10M以内PNG/JPEG图片");
      database.insertOnce("fashion_materials", { teamId, kind, fileId, createdAt: now() });
      const row = database.find<Row>("fashion_materials", { teamId, kind, fileId });
      return { accountId, teamId, kind, item: row && itemOf(teamId, row) };
    });
  };
}
