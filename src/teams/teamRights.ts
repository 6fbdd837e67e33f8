import * as v from "valibot";
import { wholeNumber } from "@/core/records";

/** What a member may do with the team's work. The team can hold each of them back. */
export const teamFunctions = [
  { name: "creator_auth", label: "创作" },
  { name: "download_material", label: "下载素材" },
  { name: "publish_video", label: "发布" },
] as const;

/** The pages that the phone offers to grant. Members may have others, by the same numbers. */
export const mobileTeamPages = [
  { id: 1, name: "剪辑首页" },
  { id: 3, name: "AI成片、智能解析" },
  { id: 4, name: "分身成片" },
  { id: 5, name: "形象克隆" },
  { id: 6, name: "声音克隆" },
  { id: 7, name: "教学课程" },
  { id: 12, name: "矩阵分发" },
  { id: 14, name: "我的团队" },
  { id: 15, name: "团队资料" },
  { id: 16, name: "成员管理" },
  { id: 17, name: "团队设置" },
  { id: 18, name: "素材" },
  { id: 19, name: "门店管理" },
  { id: 22, name: "AI视频生成" },
];

/** What a team lets its members do at all. */
export const teamSettings = [
  { name: "default_private", label: "项目默认私密" },
  { name: "allow_member_share", label: "允许成员共享" },
  { name: "download_material", label: "允许素材下载" },
  { name: "publish_video", label: "允许发布" },
];

/** What someone is who was invited without another choice. */
export const memberRole = 3;
/** Looks around, and has none of the functions. */
export const viewerRole = 4;

export const noFunctions = { creator_auth: 0, download_material: 0, publish_video: 0 } as const;

const granted = v.picklist([0, 1]);
const functionFields = {
  creator_auth: granted,
  download_material: granted,
  publish_video: granted,
};

/** The rights of one member, apart from the projects. */
export const permissionFields = {
  roleId: wholeNumber(1),
  ...functionFields,
  page_access_permission: v.nullish(v.array(wholeNumber(1)), []),
};
const permissions = v.object(permissionFields);
export type TeamPermissions = v.InferOutput<typeof permissions>;

const projectId = v.union([v.string(), v.number()]);

/** The projects of one member. Those that were ticked are kept while another scope is chosen. */
export const scopeFields = {
  scope: v.picklist(["none", "all", "specified"]),
  projectIds: v.array(projectId),
};
const projectScope = v.object(scopeFields);
export type ProjectScope = v.InferOutput<typeof projectScope>;
export const noProjects: ProjectScope = { scope: "none", projectIds: [] };

/** Who looks around only has no functions, whatever was ticked before. */
export const withRole = <Rights extends TeamPermissions>(rights: Rights, roleId: number): Rights =>
  roleId === viewerRole ? { ...rights, roleId, ...noFunctions } : { ...rights, roleId };

/** Who only looked around has no functions yet: they are given with the new role. */
export const awaitsFunctions = ({ roleId }: TeamPermissions, newRoleId: number) =>
  roleId === viewerRole && newRoleId !== viewerRole;
