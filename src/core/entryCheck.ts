import * as v from "valibot";
import { demand, reader, wholeNumber } from "./records";

const mobileEntryTargets = [
  "AIClip",
  "AIGC",
  "ScriptDrafts",
  "Academy",
  "VoiceClone",
  "DigitalAvatar",
  "AvatarComposition",
  "Analysis",
  "Matrix",
] as const;
export type EntryTarget = (typeof mobileEntryTargets)[number];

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
  };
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

/** Any one of its pages opens a screen; a screen without a row is open to every member. */
const pagesOfScreen: Record<string, TeamPage[] | undefined> = {
  Overview: ["Home"],
  Projects: ["CreativeProject"],
  CreativeLibrary: ["CreativeProject"],
  Workspace: ["CreativeProject"],
  Workbench: ["CreativeProject"],
  LegacyBatch: ["CreativeProject"],
  AIClip: ["CreativeProject"],
  ScriptEditor: ["CreativeProject"],
  Breakdown: ["CreativeProject"],
  AISlicing: ["SmartCut"],
  Templates: ["ClipTemplate"],
  Academy: ["FlowCollege"],
  DigitalAvatar: ["ImageCloning"],
  VoiceClone: ["SoundCloning"],
  FaceFusion: ["AIFace"],
  Publish: ["MatrixDistribution"],
  DataDashboard: ["DataBoard"],
  TeamSettings: ["TeamProfile", "MemberManagement", "TeamSetup", "StoreManagement"],
  AIGC: ["AIGC", "CreativeSpace"],
  ScriptDrafts: ["AIGC", "CreativeSpace"],
  AvatarComposition: ["DigitalDoppelganger"],
  CloudLibrary: ["LocalMaterial"],
};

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

export function canUseTeamPage(policy: TeamPagePolicy | undefined, screen: string): boolean {
  const pages = pagesOfScreen[screen];
  if (!policy || policy.isOwner || !pages) return true;
  return pages.some((page) => policy.pages.includes(teamPageIds[page]));
}

/** Whether the member may take the team's files out of the app. Older services don't limit that. */
export const mayDownload = (workspace?: TeamWorkspace): boolean =>
  workspace?.isOwner === true || workspace?.member?.download_material !== 0;

interface Need {
  right: "create" | "publish" | "none";
  /** The screen whose pages count, where it goes by another name. */
  screen?: string;
}

const needs: Record<EntryTarget, Need> = {
  AIClip: { right: "create" },
  AIGC: { right: "create" },
  ScriptDrafts: { right: "create" },
  Academy: { right: "none" },
  VoiceClone: { right: "create" },
  DigitalAvatar: { right: "create" },
  AvatarComposition: { right: "create" },
  Analysis: { right: "create", screen: "Workbench" },
  Matrix: { right: "publish", screen: "Publish" },
};

/** Gives the team under which the feature then runs, or refuses with the reason. */
export function assertEntry(
  workspace: TeamWorkspace | undefined,
  accountId: string,
  target: EntryTarget,
): number {
  const teamId = workspace?.teamId;
  const isOwn = workspace?.accountId === accountId && v.is(wholeNumber(1), teamId);
  if (!workspace || !isOwn) throw new Error("账号或团队信息不完整，请重新登录");
  demand(mobileEntryTargets.includes(target), "此入口尚未开放手机版流程");
  const { right, screen = target } = needs[target];
  const isPermitted = canUseTeamPage(teamPagePolicy({ team: workspace }), screen);
  demand(isPermitted, "当前成员没有此功能的访问权限，请联系团队管理员");
  const canPublish = workspace.isOwner === true || workspace.member?.publish_video === 1;
  demand(right !== "publish" || canPublish, "当前团队未授予发布权限，请联系团队管理员");
  const canCreate = workspace.canUseAI === true;
  demand(right !== "create" || canCreate, "当前团队未授予创作权限，请联系团队管理员");
  return teamId;
}
