import { teamPageIds } from "@/core/entryCheck";
import { memberRole, viewerRole } from "@/teams/teamRights";
import type { Rights } from "./teams";

export const ownerRole = 1;
export const managerRole = 2;

/** What a role is called. Rights are given to each member; only the first two come with more. */
export const roles = [
  { id: ownerRole, name: "创建者" },
  { id: managerRole, name: "管理员" },
  { id: memberRole, name: "创作成员" },
  { id: 5, name: "运营成员" },
  { id: viewerRole, name: "只读成员" },
];

export const roleName = (roleId: number) =>
  roles.find(({ id }) => id === roleId)?.name ?? "团队成员";

export const allPages: number[] = Object.values(teamPageIds);

export const ownerRights: Rights = {
  roleId: ownerRole,
  creator_auth: 1,
  download_material: 1,
  publish_video: 1,
  page_access_permission: allPages,
  scope: "all",
  projectIds: [],
};
