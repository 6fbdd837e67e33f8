import type { ReactNode } from "react";
import { useStore } from "zustand";
import type { BillingSection } from "@/account/AccountCard";
import type { EntryTarget } from "@/core/entryCheck";
import * as screens from "../screens";
import type { OpenFeature, WritingProfile } from "../shell/destination";
import { open } from "../shell/opening";
import { openWriting } from "../shell/routing";
import type { Shell } from "../shell/shell";

interface FeatureInputs {
  shell: Shell;
  feature: OpenFeature;
  /** Whom the screen works for. */
  team: { accountId: string; teamId: number };
  /** What the way back from a task that was opened again is called. */
  returnLabel: string;
  onBack(): void;
  openBilling(section: BillingSection): void;
}

interface FeatureRow {
  target: EntryTarget;
  fits?(feature: OpenFeature): unknown;
  /** Another value of these begins the screen anew, as another account or team does. */
  freshPer?(feature: OpenFeature): unknown[];
  show(inputs: FeatureInputs): ReactNode;
}

/** Which screen shows an open feature: the first row that fits. */
export const featureRows: FeatureRow[] = [
  { target: "Analysis", show: ({ team }) => <screens.AnalysisScreen {...team} /> },
  { target: "Matrix", show: ({ team }) => <screens.MatrixScreen {...team} /> },
  {
    target: "AvatarComposition",
    show: ({ team }) => <screens.AvatarCompositionScreen {...team} />,
  },
  { target: "DigitalAvatar", show: ({ team }) => <screens.AvatarReferenceScreen {...team} /> },
  { target: "AIClip", show: ({ team }) => <screens.AIClipScreen {...team} /> },
  { target: "VoiceClone", show: ({ team }) => <screens.VoiceCloneScreen {...team} /> },
  { target: "Academy", show: ({ team }) => <screens.CoursesScreen teamId={team.teamId} /> },
  {
    target: "ScriptDrafts",
    show: ({ team }) => <screens.ScriptEditor dark scope={`${team.accountId}:${team.teamId}`} />,
  },
  {
    target: "AIGC",
    fits: ({ lumo, lumoHistoryTask }) => lumo && lumoHistoryTask,
    freshPer: ({ lumoHistoryTask }) => [lumoHistoryTask?.requestId],
    show: ({ shell, feature: { lumo, lumoHistoryTask }, team, onBack }) => (
      <screens.LumoVideoRecordScreen
        {...team}
        initialTask={lumoHistoryTask}
        onBack={onBack}
        onContinue={() => open(shell, "AIGC", { lumo })}
      />
    ),
  },
  {
    target: "AIGC",
    fits: ({ lumo }) => lumo,
    freshPer: ({ lumo }) => [lumo?.toolId, lumo?.templateId],
    show: ({ shell, feature, team, onBack }) => (
      <screens.LumoCreationScreen
        {...team}
        {...feature.lumo}
        onTemplate={(templateId: number) =>
          open(shell, "AIGC", { lumo: { toolId: 11, templateId } })
        }
        onBack={onBack}
      />
    ),
  },
  {
    target: "AIGC",
    fits: ({ historyTask, apkProfileId }) => historyTask && apkProfileId,
    freshPer: ({ historyTask }) => [historyTask?.requestId],
    show: ({ shell, feature, team, returnLabel, onBack }) => {
      const { historyTask, apkProfileId, apkTemplate } = feature;
      return (
        <screens.NativeReferenceRecordScreen
          accountId={team.accountId}
          original={historyTask}
          profileId={apkProfileId}
          backLabel={returnLabel}
          onBack={onBack}
          onOpenForm={() => open(shell, "AIGC", { apkProfileId, apkTemplate })}
        />
      );
    },
  },
  {
    target: "AIGC",
    fits: ({ assistant }) => assistant,
    show: ({ team, onBack }) => <screens.ApkAssistantScreen {...team} onBack={onBack} />,
  },
  {
    target: "AIGC",
    fits: ({ apkProfileId }) => apkProfileId,
    freshPer: ({ apkProfileId, apkTemplate }) => [apkProfileId, apkTemplate?.id],
    show: ({ feature: { apkProfileId, apkTemplate }, team, onBack, openBilling }) =>
      apkProfileId && (
        <screens.ApkToolScreen
          {...team}
          profileId={apkProfileId}
          initialTemplate={apkTemplate}
          onBack={onBack}
          onBilling={() => openBilling("套餐")}
        />
      ),
  },
  {
    target: "AIGC",
    fits: ({ novelRoot }) => novelRoot,
    freshPer: ({ novelRoot, apkTemplate }) => [novelRoot, apkTemplate?.id],
    show: ({ feature, team, onBack, openBilling }) => (
      <screens.NovelCreationScreen
        {...team}
        root={feature.novelRoot}
        initialTemplate={feature.apkTemplate}
        onBack={onBack}
        onBilling={() => openBilling("套餐")}
      />
    ),
  },
  {
    target: "AIGC",
    fits: ({ writing }) => writing,
    freshPer: ({ writing }) => [writing?.id],
    show: (inputs) => <WritingFeature {...inputs} />,
  },
  {
    target: "AIGC",
    fits: ({ drawing }) => drawing,
    freshPer: ({ imageTemplate, drawingRestore }) => [
      imageTemplate?.id ?? 306,
      drawingRestore?.requestId,
    ],
    show: ({ feature, team, onBack, openBilling }) => (
      <screens.ImageGenerationScreen
        {...team}
        restore={feature.drawingRestore}
        initialTemplate={feature.imageTemplate}
        onBack={onBack}
        onBilling={() => openBilling("算力明细")}
      />
    ),
  },
  {
    target: "AIGC",
    freshPer: ({ profileId, template }) => [profileId ?? "general", template?.id],
    show: ({ feature, team, returnLabel, onBack, openBilling }) => (
      <screens.VideoGenerationScreen
        {...team}
        profileId={feature.profileId}
        initialTemplate={feature.template}
        initialHistoryTask={feature.historyTask}
        historyReturnLabel={returnLabel}
        legacyOrigin={feature.legacyOrigin}
        onBack={onBack}
        onBilling={() => openBilling("套餐")}
      />
    ),
  },
];

/** The page's own header stands above it. */
function WritingFeature({ shell, feature, team, onBack }: FeatureInputs) {
  const { store } = shell;
  const { writing, writingRootId } = feature;
  return (
    <screens.WritingScreen
      {...team}
      showHeader={false}
      profileId={writing?.id}
      relatedRootId={writingRootId}
      historyOpen={useStore(store, ({ historyOpen }) => historyOpen)}
      onHistoryClose={() => store.setState({ historyOpen: false })}
      onBack={onBack}
      onOpen={(profile: WritingProfile) => openWriting(shell, profile, writingRootId)}
    />
  );
}
