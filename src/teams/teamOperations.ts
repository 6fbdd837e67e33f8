import type { ProjectScope, TeamPermissions } from "./teamRights";

type Id = string | number;
interface OfTeam {
  teamId: number;
}
interface OfMember extends OfTeam {
  uid: Id;
}
interface OfInvite extends OfTeam {
  inviteId: Id;
}

/** All that can be changed about teams, with what each change has to say. */
export interface TeamChanges {
  create: { name: string };
  switch: OfTeam;
  join: { code: string } | { inviteId: Id };
  reject: { inviteId: Id };
  leave: OfTeam;
  rename: OfTeam & { name: string };
  settings: OfTeam & { settings: Record<string, unknown> };
  invite: OfTeam & { account: string } & TeamPermissions & ProjectScope;
  cancelInvite: OfInvite;
  resendInvite: OfInvite;
  memberUpdate: OfMember & { remark: string } & TeamPermissions;
  memberScope: OfMember & ProjectScope;
  removeMember: OfMember;
}

export type TeamOperation = keyof TeamChanges;

interface OperationRow {
  /** Said when it is done. */
  done: string;
  /** The user's teams, or the one that they work in, are others now. */
  changesTeams?: true;
  /** Where the team then stands in the list. */
  list?: TeamListName;
}

/** The teams that the user made, or those of others. */
export type TeamListName = "created" | "joined";

const operations: Record<TeamOperation, OperationRow> = {
  create: { done: "团队已创建", changesTeams: true, list: "created" },
  switch: { done: "已切换团队", changesTeams: true },
  join: { done: "已加入团队", changesTeams: true, list: "joined" },
  reject: { done: "已拒绝邀请" },
  leave: { done: "已退出团队", changesTeams: true },
  rename: { done: "团队名称已保存" },
  settings: { done: "团队设置已保存" },
  invite: { done: "邀请已创建" },
  cancelInvite: { done: "邀请已撤销" },
  resendInvite: { done: "邀请有效期已延长" },
  memberUpdate: { done: "成员权限已保存" },
  memberScope: { done: "项目范围已保存" },
  removeMember: { done: "成员已移出" },
};

const rows: Record<string, OperationRow | undefined> = operations;

/** A pending change may be one that only another version of the app knows. */
export const operationRow = (operation: string): OperationRow =>
  rows[operation] ?? { done: "操作已完成" };
