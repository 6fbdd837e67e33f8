import * as v from "valibot";
import { teamPageIds } from "@/core/entryCheck";
import { label, reader, text, uuid } from "@/core/records";
import type { Account, Accounts } from "../account/accounts";
import type { Database } from "../database";
import { idNumber, type Operations } from "../operations";
import { refuse } from "../refusal";
import { type Invite, type Invites, invitesOnPage } from "./invites";
import { createMembers, membersOnPage, type Project } from "./members";
import { allPages, roleName } from "./roles";
import { createTeamChanges } from "./teamChanges";
import type { TeamRequests } from "./teamRequests";
import type { Member, Teams } from "./teams";

const readNothing = () => undefined;
const readTeamId = reader(v.object({ teamId: idNumber }), "请选择团队后重试");
const page = v.optional(idNumber, 1);
const readMemberSearch = reader(
  v.object({ teamId: idNumber, page, query: v.optional(text(100), "") }),
  "成员查询条件无效",
);
const readInvitePage = reader(v.object({ teamId: idNumber, page }), "邀请查询条件无效");
const operation = label(40);
const readChange = reader(v.looseObject({ requestId: uuid, operation }), "团队操作格式无效");
const readRequest = reader(v.object({ requestId: uuid }), "团队操作编号无效");
const readStop = reader(v.object({ requestId: uuid, operation }), "团队操作编号无效");

interface Parts {
  database: Database;
  accounts: Accounts;
  teams: Teams;
  invites: Invites;
  requests: TeamRequests;
  /** The projects that members can be given, as far as a team's computers have told of them. */
  projectsOf?(teamId: number): Project[];
}

const { MemberManagement, TeamProfile, TeamSetup } = teamPageIds;
const path = "mobile/teams";

/** The team pages of phones: what they show, and the one way to change it. */
export function addTeams({ get, post }: Operations, parts: Parts) {
  const { database, accounts, teams, invites, requests, projectsOf = () => [] } = parts;
  const members = createMembers(database, projectsOf);
  const change = createTeamChanges({ accounts, teams, members, invites });

  const mayOpen = ({ canManage, pages }: Member, ...any: number[]) =>
    canManage || any.some((page) => pages.includes(page));
  const mayOpenMembers = (member: Member) => mayOpen(member, MemberManagement);
  const mayOpenProfile = (member: Member) => mayOpen(member, TeamProfile, TeamSetup);

  /** The account's place in the team whose page it opens. */
  function visitor({ id }: Account, teamId: number, may: (member: Member) => boolean): Member {
    const member = teams.memberOf(id, teamId);
    return may(member) ? member : refuse(403, "当前成员没有此页面的访问权限，请联系团队管理员");
  }

  /** Not to members, and not when the inviter no longer looks after the team. */
  const isOpenTo =
    (accountId: string) =>
    ({ teamId, inviterId }: Invite) =>
      !teams.placeOf(accountId, teamId) && teams.placeOf(inviterId, teamId)?.canManage === true;

  get(path, readNothing, (_, { id: accountId }) => {
    const member = teams.memberOf(accountId, teams.current(accountId).id);
    return {
      accountId,
      teams: teams.ofAccount(accountId).map(({ id, name }) => ({
        id,
        name,
        owned: teams.memberOf(accountId, id).isOwner,
      })),
      received: invites
        .received(accountId)
        .filter(isOpenTo(accountId))
        .map(({ id, teamId, inviterId, rights }) => ({
          id,
          team_name: teams.read(teamId).name,
          inviter_nickname: accounts.nameOf(inviterId),
          role_name: roleName(rights.roleId),
        })),
      access: { profile: mayOpenProfile(member), members: mayOpenMembers(member) },
    };
  });

  get(`${path}/options`, readTeamId, ({ teamId }, account) => {
    const member = visitor(account, teamId, mayOpenMembers);
    const { settings } = teams.read(teamId);
    return {
      teamId,
      roles: members.rolesFor(member),
      permissions: {
        creator_auth: 1,
        download_material: Number(settings.download_material !== false),
        publish_video: Number(settings.publish_video !== false),
      },
      pages: allPages,
      projects: members.projectsOf(teamId),
      canInvite: member.canManage,
    };
  });

  get(`${path}/members`, readMemberSearch, ({ teamId, page, query }, account) => {
    const visiting = visitor(account, teamId, mayOpenMembers);
    const { people, total } = members.list(teamId, page, query.trim());
    const items = people.map((person) => {
      const { accountId, name, remark, rights } = person;
      const { roleId, scope, projectIds, ...permissions } = rights;
      return {
        uid: accountId,
        nickname: name,
        name,
        remark,
        roles: [{ name: roleName(rights.roleId) }],
        role: roleId,
        canEdit: members.mayEdit(visiting, person),
        ...permissions,
        projectScope: { scope, projectIds },
      };
    });
    return { teamId, page, size: membersOnPage, total, items };
  });

  get(`${path}/profile`, readTeamId, ({ teamId }, account) => {
    const { isOwner, canManage } = visitor(account, teamId, mayOpenProfile);
    const team = teams.read(teamId);
    return {
      teamId,
      name: team.name,
      number: team.number,
      membershipTitle: teams.plans.nameOf(teamId),
      membershipExpiresAt: team.planEndsAt,
      memberCount: teams.memberCount(teamId),
      memberLimit: team.memberLimit,
      storageQuotaBytes: team.storageQuotaBytes,
      settings: team.settings,
      canManage,
      canEditSettings: canManage,
      canLeave: !isOwner,
    };
  });

  get(`${path}/invites`, readInvitePage, ({ teamId, page }, account) => {
    const { canManage: canInvite } = visitor(account, teamId, mayOpenMembers);
    const found = invites.list(teamId, page);
    return {
      teamId,
      canInvite,
      items: found.slice(0, invitesOnPage).map((invite) => inviteRecord(invite, account.id)),
      hasMore: found.length > invitesOnPage,
    };
  });

  /** A code is shown again to whoever made it, and to nobody else. */
  function inviteRecord(invite: Invite, accountId: string) {
    const { id, inviterId, requestId, isDirect, recipientId, rights, state } = invite;
    const name = recipientId ? accounts.nameOf(recipientId) : undefined;
    return {
      id,
      recipient: name ?? `邀请码 尾号 ${invites.codeFor(invite).slice(-4)}`,
      status: state,
      roleName: roleName(rights.roleId),
      expiresAt: invite.expiresAt,
      direct: isDirect,
      ...(!isDirect && inviterId === accountId && { requestId }),
      ...(invite.resentAt > 0 && { lastResendAt: invite.resentAt }),
    };
  }

  post(path, readChange, ({ requestId, operation, ...fields }, account) =>
    requests.apply(account, { requestId, operation }, () =>
      change(operation, account, fields, requestId),
    ),
  );

  get(`${path}/requests/:requestId`, readRequest, ({ requestId }, account) =>
    requests.read(account, requestId),
  );

  post(`${path}/requests/:requestId/stop`, readStop, (request, account) =>
    requests.stop(account, request),
  );
}
