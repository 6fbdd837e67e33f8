import type { ComponentType } from "react";
import { lazyScreen } from "@/ui/lazyScreen";

export interface SettingsPageProps {
  accountId: string;
  teamId?: number;
  onBack(): void;
  onChanged(): Promise<unknown>;
}

/** Pages that are read when they are first opened. One without a screen is still to come. */
export const settingsPages: Record<string, ComponentType<SettingsPageProps> | undefined> = {
  修改头像: lazyScreen(
    async () => (await import("../avatar/ProfileAvatarScreen")).ProfileAvatarScreen,
  ),
  更换手机号: lazyScreen(
    async () => (await import("../phoneChange/PhoneChangeScreen")).PhoneChangeScreen,
  ),
  版本更新: lazyScreen(
    async () => (await import("../update/AndroidUpdatePanel")).AndroidUpdatePanel,
  ),
};

interface ProjectSection {
  title: string;
  /** What stands in place of a page that makes no sense without a team. */
  withoutTeam?: string;
}

/** The pages about the projects of the user's desktop client, as the settings list them. */
export const projectSections: ProjectSection[] = [
  { title: "项目创建记录" },
  { title: "可编辑副本记录" },
  { title: "工程接收记录" },
  { title: "工程共享授权", withoutTeam: "请先选择当前团队，再核对共享授权。" },
  { title: "项目权限与协作", withoutTeam: "请先选择当前团队，再管理项目权限。" },
  { title: "工程共享记录" },
  { title: "项目改名记录" },
];

export type ProjectPages = Record<
  string,
  ComponentType<Pick<SettingsPageProps, "accountId" | "teamId">> | undefined
>;
