/*
 * Ends an account in two steps. `close` changes the rows and gives back the ids of the teams the
 * account owned; `deleteFiles` takes those ids, resets the avatar and empties each team's library.
 * `close` comes first, and its result has to be kept, because the membership rows are gone
 * afterwards.
 */
import { randomUUID } from "node:crypto";
import type { Accounts } from "../accounts";
import type { Avatars } from "../avatars";
import type { Database } from "../database";
import type { Library } from "../library/library";
import type { Teams } from "../teams";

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
  const close = (accountId: string) =>
    database.whole(() => {
      const isOwned = ({ id }: { id: number }) => teams.memberOf(accountId, id).isOwner;
      // Ownership is looked up before the membership rows are deleted below.
      const owned = teams.ofAccount(accountId).filter(isOwned);
      for (const { id } of owned)
        database.run("update teams set name = '已注销团队' where id = ?", id);
      database.run("delete from current_teams where account_id = ?", accountId);
      database.run("delete from members where account_id = ?", accountId);
      accounts.closeSessions(accountId);
      accounts.setPhone(accountId, null);
      accounts.rename(accountId, "已注销用户");
      return owned.map(({ id }) => id);
    });

  async function deleteFiles(accountId: string, teamIds: number[]) {
    // The version shown now goes along as the one that the reset expects to replace.
    const { version: expectedVersion } = avatars.shown(accountId);
    const reset = { action: "reset", expectedVersion, sourceHash: "" } as const;
    await avatars.save({ accountId, requestId: randomUUID(), ...reset });
    // Comes after the avatar: if that save rejects, no library is emptied.
    for (const teamId of teamIds) empty(teamId);
  }

  function empty(teamId: number) {
    const { items } = library;
    // One page of the largest size, so there is no paging while items disappear.
    const all = { search: "", page: 1, size: Number.MAX_SAFE_INTEGER };
    const folderId = items.root(teamId).id;
    for (const { id } of items.list(teamId, { folderId, ...all }).items) items.trash(teamId, id);
    // Without a folder this time, and the items listed are removed instead of put in the trash.
    for (const { id } of items.list(teamId, all).items) library.remove(teamId, id);
  }

  return { close, deleteFiles };
}
