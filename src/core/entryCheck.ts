import * as v from "valibot";
import { demand, reader, wholeNumber } from "./records";

/** The service's reply about the user's current team. Only what the entry check reads is checked. */
export interface TeamWorkspace {
  accountId?: unknown;
  teamId?: unknown;
  isOwner?: unknown;
  canUseAI?: unknown;
  membershipActive?: unknown;
  permissionPolicyVersion?: unknown;
  member?: {
    download_material?: unknown;
    publish_video?: unknown;
    page_access_permission?: unknown;
  } | null;
}

/** The numbers by which a team grants its members the pages of all the product's clients. */
export const teamPageIds = {
  Home: 1,
  CreativeSpace: 2,
  CreativeProject: 3,
  DigitalDoppelganger: 4,
  ImageCloning: 5,
  SoundCloning: 6,
  FlowCollege: 7,
  ClipTemplate: 8,
  ExplosiveCopy: 9,
  ExplosiveTitle: 10,
  WorkDistribution: 11,
  MatrixDistribution: 12,
  DataBoard: 13,
  MyTeam: 14,
  TeamProfile: 15,
  MemberManagement: 16,
  TeamSetup: 17,
  LocalMaterial: 18,
  StoreManagement: 19,
  AIFace: 20,
  SmartCut: 21,
  AIGC: 22,
  TaskSquare: 23,
} as const;
type TeamPage = keyof typeof teamPageIds;

interface Entry {
  title: string;
  icon: string;
  /** What the team has to allow besides. */
  right: "create" | "publish" | "none";
  /** Any one of these pages opens it. */
  pages: TeamPage[];
}

/** What a team opens or closes for its members, a row each; "AIGC" stands for all creation tools. */
export const entries = {
  AIClip: { title: "AI成片", icon: "spark", right: "create", pages: ["CreativeProject"] },
  AIGC: {
    title: "AI视频生成",
    icon: "video-spark",
    right: "create",
    pages: ["AIGC", "CreativeSpace"],
  },
  Analysis: { title: "智能解析", icon: "layers", right: "create", pages: ["CreativeProject"] },
  AvatarComposition: {
    title: "分身成片",
    icon: "user",
    right: "create",
    pages: ["DigitalDoppelganger"],
  },
  DigitalAvatar: { title: "形象克隆", icon: "face", right: "create", pages: ["ImageCloning"] },
  VoiceClone: { title: "声音克隆", icon: "microphone", right: "create", pages: ["SoundCloning"] },
  Matrix: { title: "矩阵分发", icon: "send", right: "publish", pages: ["MatrixDistribution"] },
  Academy: { title: "教学课程", icon: "book", right: "none", pages: ["FlowCollege"] },
  ScriptDrafts: {
    title: "脚本草稿",
    icon: "file",
    right: "create",
    pages: ["AIGC", "CreativeSpace"],
  },
} satisfies Record<string, Entry>;

export type EntryTarget = keyof typeof entries;

interface TeamPagePolicy {
  teamId: number;
  isOwner: boolean;
  pages: number[];
}

const readTeamId = reader(wholeNumber(1), "团队权限编号无效");
const readPages = reader(v.array(v.picklist(Object.values(teamPageIds))), "团队页面权限格式无效");

/** Nothing when the team does not limit its members' pages. */
export function teamPagePolicy({ team }: { team: TeamWorkspace }): TeamPagePolicy | undefined {
  if (team.permissionPolicyVersion !== 1) return undefined;
  return {
    teamId: readTeamId(team.teamId),
    isOwner: team.isOwner === true,
    pages: readPages(team.member?.page_access_permission),
  };
}

/** Whether a member may visit any of these pages. */
export const canUseTeamPage = (policy: TeamPagePolicy | undefined, ...pages: TeamPage[]): boolean =>
  !policy || policy.isOwner || pages.some((page) => policy.pages.includes(teamPageIds[page]));

/** Whether the member may take the team's files out of the app. Older services don't limit that. */
export const mayDownload = (workspace?: TeamWorkspace): boolean =>
  workspace?.isOwner === true || workspace?.member?.download_material !== 0;

/** Gives the team under which the feature then runs, or refuses with the reason. */
export function assertEntry(
  workspace: TeamWorkspace | undefined,
  accountId: string,
  target: EntryTarget,
): number {
  const teamId = workspace?.teamId;
  const isOwn = workspace?.accountId === accountId && v.is(wholeNumber(1), teamId);
  if (!workspace || !isOwn) throw new Error("账号或团队信息不完整，请重新登录");
  demand(Object.hasOwn(entries, target), "此入口尚未开放手机版流程");
  const { right, pages } = entries[target];
  const isPermitted = canUseTeamPage(teamPagePolicy({ team: workspace }), ...pages);
  demand(isPermitted, "当前成员没有此功能的访问权限，请联系团队管理员");
  const canPublish = workspace.isOwner === true || workspace.member?.publish_video === 1;
  demand(right !== "publish" || canPublish, "当前团队未授予发布权限，请联系团队管理员");
  const canCreate = workspace.canUseAI === true;
  demand(right !== "create" || canCreate, "当前团队未授予创作权限，请联系团队管理员");
  return teamId;
}
