import type { Database } from "../database";
import { refuse } from "../refusal";
import { createInviteCodes } from "./inviteCodes";
import { type Rights, readRights } from "./teams";

export type Invites = ReturnType<typeof createInvites>;

export interface Invite {
  id: number;
  teamId: number;
  inviterId: string;
  /** Of the change that made it. */
  requestId: string;
  /** It names an account. Any other is for whoever brings its code first. */
  isDirect: boolean;
  /** Who is invited, or who came with the code. */
  recipientId: string | null;
  rights: Rights;
  state: "pending" | "accepted" | "cancelled" | "rejected" | "expired";
  expiresAt: number;
  resentAt: number;
}

type InviteRow = Omit<Invite, "isDirect" | "rights"> & { isDirect: number; rights: string };

const life = 7 * 24 * 3600_000;
const shortestPause = 30 * 60_000;
export const invitesOnPage = 20;

/** Who was invited into which team, and with which rights. */
export function createInvites(database: Database, now: () => number) {
  database.define(`
    create table if not exists invites (
      id integer primary key autoincrement, team_id integer not null references teams,
      inviter_id text not null references accounts, request_id text not null,
      is_direct integer not null, recipient_id text references accounts, rights text not null,
      state text not null default 'pending', expires_at integer not null,
      resent_at integer not null default 0, code_digest text not null unique
    )`);
  const { codeOf, digestOf } = createInviteCodes(database);

  const readInvite = (row: InviteRow): Invite => ({
    ...row,
    isDirect: row.isDirect === 1,
    rights: readRights(JSON.parse(row.rights)),
    state: row.state === "pending" && row.expiresAt <= now() ? "expired" : row.state,
  });

  const select = (condition: string, ...values: (string | number)[]) =>
    database.rows<InviteRow>(`select * from invites where ${condition}`, ...values).map(readInvite);

  const codeFor = ({ inviterId, requestId }: Pick<Invite, "inviterId" | "requestId">) =>
    codeOf(`${inviterId} ${requestId}`);

  function add(
    invite: Pick<Invite, "teamId" | "inviterId" | "requestId" | "recipientId" | "rights">,
    expiresAt = now() + life,
  ): Invite {
    const row = database.insert<InviteRow>("invites", {
      ...invite,
      isDirect: Number(invite.recipientId !== null),
      rights: JSON.stringify(invite.rights),
      expiresAt,
      codeDigest: digestOf(codeFor(invite)),
    });
    return readInvite(row);
  }

  /** Only what is still open can be answered, withdrawn or prolonged. */
  function open(invite: Invite | undefined): Invite {
    if (invite?.state === "pending") return invite;
    return refuse(409, invite ? endings[invite.state] : "邀请不存在，请向邀请人核对");
  }

  const end = ({ id }: Invite, state: Invite["state"], recipientId: string | null) =>
    void database.update("invites", { id }, { state, recipientId });

  function prolong({ id, resentAt }: Invite) {
    if (now() - resentAt < shortestPause) refuse(429, "刚刚延长过有效期，请 30 分钟后再试");
    database.update("invites", { id }, { expiresAt: now() + life, resentAt: now() });
  }

  return {
    add,
    open,
    end,
    prolong,
    codeFor,
    /** Those to an account are answered by that account alone. */
    byCode: (code: string) => select("code_digest = ? and is_direct = 0", digestOf(code))[0],
    byId: (id: number) => select("id = ?", id)[0],
    byRequest: (inviterId: string, requestId: string) =>
      select("inviter_id = ? and request_id = ?", inviterId, requestId)[0],
    /** One row more than a page tells that there is another one. */
    list: (teamId: number, page: number) =>
      select(
        `team_id = ? order by id desc limit ${invitesOnPage + 1} offset ?`,
        teamId,
        (page - 1) * invitesOnPage,
      ),
    /** What an account has to answer. */
    received: (accountId: string) =>
      select("recipient_id = ? and is_direct = 1 and state = 'pending'", accountId).filter(
        ({ state }) => state === "pending",
      ),
  };
}

const endings: Record<Exclude<Invite["state"], "pending">, string> = {
  accepted: "该邀请已被使用，请向邀请人核对",
  cancelled: "该邀请已被撤销，请向邀请人核对",
  rejected: "该邀请已被拒绝，请重新发送邀请",
  expired: "该邀请已过期，请向邀请人核对",
};
