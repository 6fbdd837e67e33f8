import * as v from "valibot";
import { label, text } from "@/core/records";
import type { TeamOperation } from "@/teams/teamOperations";
import { permissionFields, scopeFields, withRole } from "@/teams/teamRights";
import type { Account, Accounts } from "../account/accounts";
import { idNumber } from "../operations";
import { refuse } from "../refusal";
import type { Invite, Invites } from "./invites";
import type { Members } from "./members";
import { allPages, ownerRights } from "./roles";
import { readRights, type Teams } from "./teams";

interface Parts {
  accounts: Accounts;
  teams: Teams;
  members: Members;
  invites: Invites;
}

/** Carries out a change for an account, or refuses it. */
type Change = (account: Account, fields: unknown, requestId: string) => void;

const change =
  <Schema extends v.GenericSchema>(
    schema: Schema,
    message: string,
    act: (account: Account, fields: v.InferOutput<Schema>, requestId: string) => void,
  ): Change =>
  (account, fields, requestId) => {
    const given = v.safeParse(schema, fields);
    act(account, given.success ? given.output : refuse(400, message), requestId);
  };

const teamId = idNumber;
const name = v.pipe(v.string(), v.trim(), label(100));
const nameMessage = "请输入 1 至 100 个字的团队名称";
const ofTeam = v.object({ teamId });
const teamMessage = "请选择团队后重试";
const inviteId = idNumber;
const ofInvite = v.object({ teamId, inviteId });
const inviteMessage = "请选择邀请后重试";
const uid = v.string();
const memberMessage = "请选择成员后重试";
const pages = v.array(v.picklist(allPages));
const permissions = { ...permissionFields, page_access_permission: pages };
const settings = v.pipe(
  v.record(label(60), v.boolean()),
  v.check((record) => Object.keys(record).length <= 40),
);
const code = v.pipe(v.string(), v.regex(/^[0-9a-f]{48}$/));

/** All that phones can change about teams, by the names that they use. */
export function createTeamChanges({ accounts, teams, members, invites }: Parts) {
  /** Who was taken out could come back by a code of their own, so it ends with their rights. */
  const isBacked = ({ inviterId, teamId }: Invite) =>
    teams.placeOf(inviterId, teamId)?.canManage === true;

  function enter(account: Account, invite: Invite) {
    const { teamId, rights } = invites.open(invite);
    const team = teams.read(teamId);
    if (teams.placeOf(account.id, teamId)) refuse(409, "你已在该团队中，无需重复加入");
    if (!isBacked(invite)) refuse(409, "邀请人已不再管理该团队，请联系团队管理员重新邀请");
    if (teams.memberCount(teamId) >= team.memberLimit)
      refuse(409, "该团队席位已满，请联系团队管理员");
    teams.join(teamId, account.id, rights);
    invites.end(invite, "accepted", account.id);
  }

  const received = ({ id }: Account, inviteId: number): Invite => {
    const invite = invites.byId(inviteId);
    return invite?.isDirect && invite.recipientId === id
      ? invite
      : refuse(404, "邀请不存在，请刷新后重试");
  };

  function sent(account: Account, fields: v.InferOutput<typeof ofInvite>): Invite {
    teams.demandManager(account.id, fields.teamId);
    const invite = invites.byId(fields.inviteId);
    return invites.open(invite?.teamId === fields.teamId ? invite : undefined);
  }

  /** Whom an invitation names; nobody when it is for whoever has its code. */
  function recipient(teamId: number, phone: string): string | null {
    if (phone === "") return null;
    // Address books write a number with its country and with gaps.
    const account = accounts.byPhone(phone.replace(/^\+?86|[\s-]/g, ""));
    if (!account) return refuse(404, "该账号尚未注册，可改用邀请码邀请");
    if (teams.placeOf(account.id, teamId)) refuse(409, "该账号已在团队中");
    if (invites.received(account.id).some((invite) => invite.teamId === teamId && isBacked(invite)))
      refuse(409, "已邀请过该账号，请等待对方确认");
    return account.id;
  }

  const changes: Record<TeamOperation, Change> = {
    create: change(v.object({ name }), nameMessage, ({ id }, { name }) =>
      teams.join(teams.create(name).id, id, ownerRights),
    ),
    switch: change(ofTeam, teamMessage, ({ id }, { teamId }) => teams.choose(id, teamId)),
    join: change(
      v.union([v.object({ code }), v.object({ inviteId })]),
      "请输入有效的团队邀请码",
      (account, wish) => {
        const invite =
          "code" in wish ? invites.byCode(wish.code) : received(account, wish.inviteId);
        enter(account, invites.open(invite));
      },
    ),
    reject: change(v.object({ inviteId }), inviteMessage, (account, { inviteId }) =>
      invites.end(invites.open(received(account, inviteId)), "rejected", account.id),
    ),
    leave: change(ofTeam, teamMessage, ({ id }, { teamId }) => {
      if (teams.memberOf(id, teamId).isOwner) refuse(409, "创建者不能退出自己的团队");
      teams.remove(teamId, id);
    }),
    rename: change(v.object({ teamId, name }), nameMessage, ({ id }, { teamId, name }) => {
      teams.demandManager(id, teamId);
      teams.change(teamId, { name });
    }),
    settings: change(
      v.object({ teamId, settings }),
      "团队设置格式无效",
      ({ id }, { teamId, settings }) => {
        teams.demandManager(id, teamId);
        teams.change(teamId, { settings });
      },
    ),
    invite: change(
      v.object({ teamId, account: text(180), ...permissions, ...scopeFields }),
      "请核对受邀账号、角色与权限",
      ({ id }, { teamId, account, ...wish }, requestId) => {
        const manager = teams.demandManager(id, teamId);
        members.demandRole(manager, wish.roleId);
        const rights = readRights({
          ...withRole(wish, wish.roleId),
          ...members.scopeOf(teamId, wish),
        });
        const recipientId = recipient(teamId, account.trim());
        invites.add({ teamId, inviterId: id, requestId, recipientId, rights });
      },
    ),
    cancelInvite: change(ofInvite, inviteMessage, (account, fields) => {
      const invite = sent(account, fields);
      invites.end(invite, "cancelled", invite.recipientId);
    }),
    resendInvite: change(ofInvite, inviteMessage, (account, fields) => {
      const invite = sent(account, fields);
      if (!invite.isDirect) refuse(409, "邀请码不能延长有效期，请重新生成");
      if (!isBacked(invite)) refuse(409, "邀请人已不再管理该团队，请撤销后重新邀请");
      invites.prolong(invite);
    }),
    memberUpdate: change(
      v.object({ teamId, uid, remark: text(100), ...permissions }),
      "请核对成员角色与权限",
      ({ id }, { teamId, uid, remark, ...wish }) => {
        const manager = teams.demandManager(id, teamId);
        const { rights } = members.editable(manager, uid);
        members.demandRole(manager, wish.roleId);
        members.change(teamId, uid, { ...rights, ...withRole(wish, wish.roleId) }, remark);
      },
    ),
    memberScope: change(
      v.object({ teamId, uid, ...scopeFields }),
      "请核对成员的项目范围",
      ({ id }, { teamId, uid, ...scope }) => {
        const { rights, remark } = members.editable(teams.demandManager(id, teamId), uid);
        members.change(teamId, uid, { ...rights, ...members.scopeOf(teamId, scope) }, remark);
      },
    ),
    removeMember: change(v.object({ teamId, uid }), memberMessage, ({ id }, { teamId, uid }) => {
      members.editable(teams.demandManager(id, teamId), uid);
      teams.remove(teamId, uid);
    }),
  };

  const known = new Map<string, Change>(Object.entries(changes));
  return (operation: string, ...wish: Parameters<Change>) =>
    (known.get(operation) ?? refuse(400, "暂不支持这项团队操作"))(...wish);
}
