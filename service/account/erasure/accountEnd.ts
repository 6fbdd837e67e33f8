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
}

/** Takes an account away. Only what others or the law need stays, and names nobody any more. */
export function createAccountEnd({ database, accounts, avatars, library, teams }: Parts) {
  /** Nobody can sign in to the account any more; its number is free for a new one. */
  return (accountId: string) => {
    for (const { id } of teams.ofAccount(accountId)) {
      if (!teams.memberOf(accountId, id).isOwner) continue;
      database.run("update teams set name = '已注销团队' where id = ?", id);
      library.items.markAllDeleting(id);
    }
    database.run("delete from current_teams where account_id = ?", accountId);
    database.run("delete from members where account_id = ?", accountId);
    accounts.closeSessions(accountId);
    accounts.setPhone(accountId, null);
    accounts.rename(accountId, "已注销用户");
    avatars.remove(accountId);
  };
}
