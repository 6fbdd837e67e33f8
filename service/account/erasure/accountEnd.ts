import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { Teams } from "../../teams/teams";
import type { Accounts } from "../accounts";
import type { Avatars } from "../profilePictures";

interface Parts {
  database: Database;
  accounts: Accounts;
  avatars: Avatars;
  library: Library;
  teams: Teams;
  now(): number;
}

/** Takes an account away. Only what others or the law need stays, and names nobody any more. */
export function createAccountEnd(parts: Parts) {
  const { database, accounts, avatars, library, teams, now } = parts;

  function endTeam(id: number) {
    database.run("update teams set name = '已注销团队' where id = ?", id);
    library.items.markAllDeleting(id);
    // Who pays such an order later gets the money back.
    database.run(
      "update purchases set closed_at = ? where team_id = ? and paid_at is null and closed_at is null",
      now(),
      id,
    );
  }

  /** Nobody can sign in to the account any more; its number is free for a new one. Gives its teams. */
  return (accountId: string): number[] => {
    const teamIds = teams.ofAccount(accountId).map(({ id }) => id);
    const owned = teamIds.filter((id) => teams.memberOf(accountId, id).isOwner);
    owned.forEach(endTeam);
    database.run("delete from current_teams where account_id = ?", accountId);
    database.run("delete from members where account_id = ?", accountId);
    accounts.closeSessions(accountId);
    accounts.setPhone(accountId, null);
    accounts.rename(accountId, "已注销用户");
    avatars.remove(accountId);
    return owned;
  };
}
