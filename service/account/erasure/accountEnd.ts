import type { Database } from "../../database";
import type { Library } from "../../library/library";
import { type MediaStore, worksOf } from "../../mediaStore";
import type { Teams } from "../../teams/teams";
import type { Accounts } from "../accounts";
import type { Avatars } from "../profilePictures";

interface Parts {
  database: Database;
  accounts: Accounts;
  avatars: Avatars;
  library: Library;
  media: MediaStore;
  teams: Teams;
  now(): number;
}

/** Takes an account away. Only what others or the law need stays, and names nobody any more. */
export function createAccountEnd(parts: Parts) {
  const { database, accounts, avatars, library, media, teams, now } = parts;

  function endTeam(id: number) {
    database.update("teams", { id }, { name: "已注销团队" });
    library.items.markAllDeleting(id);
    // Who pays such an order later gets the money back.
    database.run(
      "update purchases set closed_at = ? where team_id = ? and paid_at is null and closed_at is null",
      now(),
      id,
    );
  }

  /** Nobody can sign in to the account any more; its number is free for a new one. */
  function end(accountId: string) {
    for (const { id } of teams.ofAccount(accountId))
      if (teams.memberOf(accountId, id).isOwner) endTeam(id);
    database.remove("current_teams", { accountId });
    database.remove("members", { accountId });
    accounts.closeSessions(accountId);
    accounts.setPhone(accountId, null);
    accounts.rename(accountId, "已注销用户");
    avatars.remove(accountId);
  }

  /** Takes away what tools have made for ended teams, also where a killed service had not come to it. */
  function removeWorks() {
    const ended = database.rows<{ id: number }>(
      "select id from teams where id not in (select team_id from members)",
    );
    for (const { id } of ended) media.removeAllOf(worksOf(id));
  }
  removeWorks();

  return { end, removeWorks };
}
