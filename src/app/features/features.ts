import type { ReactNode } from "react";
import type { BillingSection } from "@/account/AccountCard";
import { type EntryTarget, entries } from "@/core/entryCheck";
import { apkToolPages, homeTools, tools } from "@/home/tools";
import type { Frame } from "../frame";
import type { FeatureDestination, FeatureKind, FeatureOf } from "../shell/destination";

/** What every feature's screen is given, besides what it was opened with. */
interface FeatureInputs {
  accountId: string;
  teamId: number;
  onBack(): void;
  /** Leads to plans and points. */
  onBilling(): void;
  /**
   * The account or its team is no longer as the app knows it, which may close the page: the notice says why.
   * Until the app knows, the page stays busy, so that nothing is done for another team than the user means.
   */
  onChanged(notice?: string): Promise<unknown>;
  /** Opens another feature in the place of this one. */
  open(feature: FeatureDestination): void;
}

interface FeatureRow<Inputs> extends Frame {
  /** What the team has to allow. Without it the feature opens at once. */
  target?: EntryTarget;
  /** Where its target says nothing better. */
  title?: string;
  /** In place of the title, where that depends on what is open. */
  titleOf?(feature: Inputs): string | undefined;
  /** Where its way to plans and points leads, if not to the plans. */
  billing?: BillingSection;
  /** Reads the code of its screen. */
  load(): Promise<Screen<FeatureInputs & Inputs>>;
}

/** Written as a method, so that a table can hold screens with different inputs. */
type Screen<Inputs> = { show(inputs: Inputs): ReactNode }["show"];

/** Features that need to know nothing but whom they work for. */
const plainFeatures = {
  Assistant: {
    target: "AIGC",
    title: "Tarvo AI 助手",
    page: "whole",
    load: async () => (await import("../later")).ApkAssistantScreen,
  },
  ScriptDrafts: {
    target: "ScriptDrafts",
    page: "list",
    load: async () => (await import("../later")).ScriptEditor,
  },
  AIClip: {
    target: "AIClip",
    title: "AI 成片",
    ground: "white",
    load: async () => (await import("../later")).AIClipScreen,
  },
  AvatarComposition: {
    target: "AvatarComposition",
    ground: "white",
    load: async () => (await import("../later")).AvatarCompositionScreen,
  },
  DigitalAvatar: {
    target: "DigitalAvatar",
    ground: "white",
    load: async () => (await import("../later")).AvatarReferenceScreen,
  },
  VoiceClone: {
    target: "VoiceClone",
    ground: "white",
    load: async () => (await import("../later")).VoiceCloneScreen,
  },
  Academy: {
    target: "Academy",
    ground: "white",
    load: async () => (await import("../later")).CoursesScreen,
  },
  Analysis: {
    target: "Analysis",
    ground: "white",
    load: async () => (await import("../later")).AnalysisScreen,
  },
  Matrix: {
    target: "Matrix",
    ground: "white",
    load: async () => (await import("../later")).MatrixScreen,
  },
  Stores: {
    title: "门店管理",
    page: "whole",
    load: async () => (await import("../later")).StoresScreen,
  },
} satisfies Record<string, FeatureRow<object>>;

export type PlainFeature = keyof typeof plainFeatures;

/** All that can be opened over the tabs. */
const rows: { [Kind in FeatureKind]: FeatureRow<FeatureOf<Kind>> } = {
  ...plainFeatures,
  Tool: {
    target: "AIGC",
    title: "创作工具",
    titleOf: ({ profileId }) => apkToolPages[profileId]?.title,
    page: "whole",
    load: async () => (await import("../later")).ApkToolScreen,
  },
  Drawing: {
    target: "AIGC",
    title: homeTools[306].title,
    page: "whole",
    billing: "算力明细",
    load: async () => (await import("../later")).ImageGenerationScreen,
  },
  Video: {
    target: "AIGC",
    title: "AI视频生成",
    titleOf: ({ profileId = 0 }) => tools[profileId]?.title,
    page: "whole",
    load: async () => (await import("../later")).VideoGenerationScreen,
  },
  ReferenceVideo: {
    target: "AIGC",
    title: "参考视频",
    titleOf: ({ profileId }) => tools[profileId]?.title,
    page: "whole",
    load: async () => (await import("../later")).ReferenceVideoFeature,
  },
  Novel: {
    target: "AIGC",
    title: homeTools[339].title,
    titleOf: ({ root }) => tools[root]?.title,
    page: "whole",
    load: async () => (await import("../later")).NovelFeature,
  },
  Writing: {
    target: "AIGC",
    title: "更多AI功能",
    titleOf: ({ profile }) => profile.title,
    page: "whole",
    load: async () => (await import("../later")).WritingFeature,
  },
  Commerce: {
    target: "AIGC",
    title: "带货创作",
    page: "whole",
    load: async () => (await import("../later")).CommerceFeature,
  },
  CommerceVideo: {
    target: "AIGC",
    title: homeTools[348].title,
    page: "whole",
    load: async () => (await import("../later")).CommerceVideoFeature,
  },
  Billing: {
    title: "套餐与账单",
    page: "whole",
    load: async () => (await import("../later")).BillingScreen,
  },
  Team: {
    title: "团队管理",
    page: "whole",
    load: async () => (await import("../later")).TeamScreen,
  },
};

export const features: Record<FeatureKind, FeatureRow<FeatureDestination>> = rows;

export const featureRow = ({ kind }: FeatureDestination) => features[kind];

export function featureTitle(feature: FeatureDestination): string {
  const row = featureRow(feature);
  return row.titleOf?.(feature) ?? row.title ?? (row.target ? entries[row.target].title : "");
}
