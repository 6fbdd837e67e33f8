import { Fragment } from "react";
import { useStore } from "zustand";
import type { BillingSection } from "@/account/AccountCard";
import type { EntryTarget } from "@/core/entryCheck";
import { PageHeader } from "@/ui/PageHeader";
import { isDarkPage } from "../shell/layout";
import { closeFeature, navigate } from "../shell/navigation";
import { billing } from "../shell/overlays";
import type { Shell } from "../shell/shell";
import { featureRows } from "./featureRows";

/** Creation tools have headers of their own. */
const titles: Record<Exclude<EntryTarget, "AIGC">, string> = {
  ScriptDrafts: "脚本草稿",
  AIClip: "AI 成片",
  AvatarComposition: "分身成片",
  DigitalAvatar: "形象克隆",
  VoiceClone: "声音克隆",
  Academy: "教学课程",
  Analysis: "智能解析",
  Matrix: "矩阵分发",
};

export function FeaturePage({ shell }: { shell: Shell }) {
  const { store } = shell;
  const feature = useStore(store, ({ openFeature }) => openFeature);
  const accountId = useStore(store, ({ user }) => user?.id);
  const _isDark = useStore(store, isDarkPage);
  const isInWorks = useStore(store, ({ selectedTab }) => selectedTab === "任务");
  if (!feature || !accountId) return null;

  const { target, teamId } = feature;
  const row = featureRows.find(
    ({ target: own, fits }) => own === target && (!fits || fits(feature)),
  );
  const onBack = () => closeFeature(shell);
  const openBilling = (section: BillingSection) => {
    navigate(shell, "我的");
    billing(shell, section);
  };
  return (
    <>
      {target !== "AIGC" && (
        <PageHeader title={titles[target]} backLabel="返回首页" onBack={onBack} />
      )}
      <Fragment key={JSON.stringify(row?.freshPer?.(feature))}>
        {row?.show({
          shell,
          feature,
          team: { accountId, teamId },
          returnLabel: isInWorks ? "返回作品" : "返回消息",
          onBack,
          openBilling,
        })}
      </Fragment>
    </>
  );
}
