import * as v from "valibot";
import { profileId } from "@/avatars/photo/film/photoAvatarTool";
import { reader } from "@/core/records";
import type { Database } from "../../database";
import type { Library } from "../../library/library";
import { idNumber } from "../../operations";
import type { Offer } from "../../orders/offers";
import { pageOf } from "../../pageOf";
import type { Teams } from "../../teams/teams";
import { measurePhoto } from "./characterPicture";

const pageSize = 30;
const readPage = reader(
  v.object({ teamId: idNumber, page: v.optional(idNumber, 1) }),
  "角色页码无效",
);
const readPhoto = reader(v.object({ teamId: idNumber, fileId: idNumber }), "请选择角色照片");

interface Parts {
  database: Database;
  library: Library;
  teams: Teams;
}

/** The photos that a team has made characters of; the last one comes first. */
export function teamCharacters({ database, library, teams }: Parts): Offer {
  database.define(`
    create table if not exists photo_characters (
      id integer primary key autoincrement, team_id integer not null references teams,
      file_id integer not null references items, unique (team_id, file_id)
    )`);

  const itemOf = (teamId: number, fileId: number) => {
    const { record: file } = library.file(teamId, fileId);
    return { status: "ready", fileId, file };
  };

  /** Who deletes a photo from the library deletes the character too. */
  const list = (teamId: number) =>
    database
      .rows<{ fileId: number }>(
        "select file_id from photo_characters where team_id = ? order by id desc",
        teamId,
      )
      .filter(({ fileId }) => library.items.isOpen(library.items.read(teamId, fileId)));

  return ({ get, post }) => {
    get("characters", readPage, ({ teamId, page }) => {
      const told = pageOf(list(teamId), page, ({ fileId }) => itemOf(teamId, fileId), pageSize);
      return { profileId, teamId, page, ...told };
    });

    post("characters", readPhoto, ({ teamId, fileId }, account) => {
      teams.demandEntry(account.id, teamId, ["AIGC"]);
      measurePhoto(library.file(teamId, fileId));
      database.replace("photo_characters", { teamId, fileId });
      return { profileId, teamId, item: itemOf(teamId, fileId) };
    });
  };
}
