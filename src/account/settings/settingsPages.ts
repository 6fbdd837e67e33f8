import type { ReactNode } from "react";
import { PhoneChangeScreen } from "../phoneChange/PhoneChangeScreen";
import { ProfileAvatarScreen } from "../profilePicture/ProfileAvatarScreen";
import { AndroidUpdatePanel } from "../update/AndroidUpdatePanel";

export interface SettingsPageProps {
  accountId: string;
  teamId?: number;
  onBack(): void;
  onChanged(): Promise<unknown>;
}

type SettingsPage<Props = SettingsPageProps> = (page: Props) => ReactNode;

export const settingsPages: Record<string, SettingsPage | undefined> = {
  修改头像: ProfileAvatarScreen,
  更换手机号: PhoneChangeScreen,
  版本更新: AndroidUpdatePanel,
};

export interface ProjectSection {
  title: string;
  /** What stands in place of a page that makes no sense without a team. */
  withoutTeam?: string;
}

/** The pages about the projects of the user's desktop client, as the settings list them. */
export const projectSections = [
  { title: "项目创建记录" },
  { title: "可编辑副本记录" },
  { title: "工程接收记录" },
  { title: "工程共享授权", withoutTeam: "请先选择当前团队，再核对共享授权。" },
  { title: "项目权限与协作", withoutTeam: "请先选择当前团队，再管理项目权限。" },
  { title: "工程共享记录" },
  { title: "项目改名记录" },
] as const satisfies ProjectSection[];

/** The screen of each. */
export type ProjectPages = Record<
  (typeof projectSections)[number]["title"],
  SettingsPage<Pick<SettingsPageProps, "accountId" | "teamId">>
>;
