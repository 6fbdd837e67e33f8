import type { Database } from "../../database";
import { refuse } from "../../refusal";
import { createInviteCodes } from "../../teams/inviteCodes";

interface Place {
  accountId: string;
  teamId: number;
}

const ticketLife = 10 * 60_000;
const pairingLife = 30 * 24 * 3600_000;
const address = "https://www.tarvo.test/desktop-pair?ticket=";

/** Which accounts have let their phones use their desktop client, each for one team. */
export function createPairing(database: Database, now: () => number) {
  database.define(`
    create table if not exists desktop_tickets (
      account_id text not null references accounts, team_id integer not null references teams,
      made_at integer not null, is_used integer not null default 0, digest text not null unique
    );
    create table if not exists desktop_pairings (
      account_id text not null references accounts, team_id integer not null references teams,
      expires_at integer not null, primary key (account_id, team_id)
    )`);
  const { codeOf, digestOf } = createInviteCodes(database);

  const codeFor = ({ accountId, teamId }: Place, madeAt: number) =>
    codeOf(`desktop ${accountId} ${teamId} ${madeAt}`);

  /** The link that the desktop client shows: for one account and team, used once, soon over. */
  function ticketFor(place: Place): string {
    const { accountId, teamId } = place;
    const live = database.row<{ madeAt: number }>(
      `select made_at from desktop_tickets
       where account_id = ? and team_id = ? and is_used = 0 and made_at > ?`,
      accountId,
      teamId,
      now() - ticketLife / 2,
    );
    const madeAt = live?.madeAt ?? now();
    const code = codeFor(place, madeAt);
    if (!live)
      database.insertOnce("desktop_tickets", { accountId, teamId, madeAt, digest: digestOf(code) });
    return address + code;
  }

  /** When the pairing ends; nothing while there is none. */
  const expiryOf = ({ accountId, teamId }: Place) =>
    database.row<{ expiresAt: number }>(
      `select expires_at from desktop_pairings
       where account_id = ? and team_id = ? and expires_at > ?`,
      accountId,
      teamId,
      now(),
    )?.expiresAt;

  /** Phones send a link again when its answer was lost: that is no second use. */
  const hasPaired = (place: Place, digest: string) =>
    expiryOf(place) !== undefined &&
    database.find("desktop_tickets", {
      digest,
      accountId: place.accountId,
      teamId: place.teamId,
      isUsed: 1,
    }) !== undefined;

  function pair(place: Place, ticket: string) {
    const { accountId, teamId } = place;
    const digest = digestOf(ticket.trim().replace(address, ""));
    if (hasPaired(place, digest)) return;
    const isTaken = database.run(
      `update desktop_tickets set is_used = 1
       where digest = ? and account_id = ? and team_id = ? and is_used = 0 and made_at > ?`,
      digest,
      accountId,
      teamId,
      now() - ticketLife,
    );
    if (!isTaken) refuse(400, "连接链接无效或已过期，请在电脑客户端重新获取");
    database.replace("desktop_pairings", { accountId, teamId, expiresAt: now() + pairingLife });
  }

  return {
    ticketFor,
    pair,
    expiryOf,
    disconnect: ({ accountId, teamId }: Place) =>
      void database.remove("desktop_pairings", { accountId, teamId }),
  };
}
