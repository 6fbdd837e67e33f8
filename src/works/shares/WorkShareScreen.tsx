import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Notice } from "@/ui/Notice";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { NewShare } from "./NewShare";
import { ShareDetail } from "./ShareDetail";
import { ShareHistory } from "./ShareHistory";
import { ShareSettings } from "./ShareSettings";
import { createWorkShareFlow, type WorkShareFlow, type WorkShareScope } from "./workShareFlow";

interface WorkShareScreenProps extends WorkShareScope {
  onClose(): void;
}

export type ShareQuestion = "revoke" | "stop";

/** Shares a work by a link, and looks after the links of the team. */
export function WorkShareScreen({ onClose, ...scope }: WorkShareScreenProps) {
  const flow = useFlow(() => createWorkShareFlow(scope));
  const { work } = scope;
  const { view, isEditing, pending } = useStore(flow.store);
  const { busy, error } = useStore(flow.steps.state);
  const notice = useStore(flow.store, (state) => state.notice);
  const [question, ask] = useState<ShareQuestion>();
  const { primary } = useTheme();
  const shown = isEditing ? "settings" : view === "form" && pending ? "detail" : view;
  const back = () => {
    if (!flow.goBack()) onClose();
  };
  return (
    <>
      <PageOverlay
        visible
        title={titles[shown]}
        backLabel={backLabelOf(shown, work !== undefined)}
        onBack={back}
        corner={busy && <ActivityIndicator color={primary} />}
        foot={
          <View style={styles.foot}>
            <Notice text={error} />
            <Notice kind="info" text={notice} />
          </View>
        }
      >
        <View style={styles.content}>
          {shown === "settings" && <ShareSettings flow={flow} />}
          {shown === "form" && work && <NewShare flow={flow} work={work} />}
          {shown === "history" && <ShareHistory flow={flow} />}
          {shown === "detail" && <ShareDetail flow={flow} hasWork={work !== undefined} ask={ask} />}
        </View>
      </PageOverlay>
      <Questions flow={flow} question={question} onClose={() => ask(undefined)} />
    </>
  );
}

const titles = {
  settings: "分享设置",
  history: "分享记录",
  form: "分享成片",
  detail: "分享详情",
};

function backLabelOf(shown: keyof typeof titles, hasWork: boolean) {
  if (shown === "settings") return "返回分享详情";
  return shown === "detail" && !hasWork ? "返回分享记录" : "返回成片";
}

interface QuestionsProps {
  flow: WorkShareFlow;
  question?: ShareQuestion;
  onClose(): void;
}

/** What can't be taken back is asked once more. */
function Questions({ flow, question, onClose }: QuestionsProps) {
  const disabled = useStore(flow.steps.state, ({ busy }) => busy);
  const confirm = (act: () => unknown) => () => {
    onClose();
    act();
  };
  return (
    <>
      <ConfirmDialog
        visible={question === "revoke"}
        title="撤销分享"
        note="确认撤销这条分享链接？接收人将无法继续通过原链接访问，已下载的文件由接收人自行保管。"
        confirmLabel="确认撤销分享"
        disabled={disabled}
        onConfirm={confirm(flow.revoke)}
        onCancel={onClose}
      />
      <ConfirmDialog
        visible={question === "stop"}
        title="停止本次分享"
        note="如果这次分享已经创建，将撤销原链接；尚未创建则关闭原请求，迟到的请求也不能重新创建。"
        confirmLabel="确认停止本次分享"
        disabled={disabled}
        onConfirm={confirm(flow.stop)}
        onCancel={onClose}
      />
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16, paddingHorizontal: 16 },
  foot: { gap: 8, paddingHorizontal: 16, paddingBottom: 12 },
});
