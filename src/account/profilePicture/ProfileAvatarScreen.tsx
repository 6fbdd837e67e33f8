import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { Headline } from "../Headline";
import { StepButton } from "../StepButton";
import { StepMessages } from "../StepMessages";
import { type AvatarState, avatarImageUri, avatarTerminal } from "./avatarRecords";
import { ProfileAvatarImage } from "./ProfileAvatarImage";
import { createProfileAvatarFlow, type ProfileAvatarFlow } from "./profileAvatarFlow";

interface ProfileAvatarScreenProps {
  accountId: string;
  onChanged(): Promise<unknown>;
  onBack(): void;
}

export function ProfileAvatarScreen({ accountId, onChanged, onBack }: ProfileAvatarScreenProps) {
  const flow = useFlow(() => createProfileAvatarFlow(accountId, onChanged));
  const { avatar, pending, outcome, picked } = useStore(flow.store);
  const { error } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isEnded = outcome !== undefined && avatarTerminal(outcome);
  const { ink, shade } = useTheme();
  return (
    <View style={styles.page}>
      <View style={styles.preview}>
        <ProfileAvatarImage
          uri={picked?.uri ?? avatarImageUri(avatar)}
          style={styles.picture}
          onRefresh={picked ? undefined : flow.readProfile}
        />
        {busy && !avatar && (
          <View style={[styles.picture, styles.busy, { backgroundColor: shade }]}>
            <ActivityIndicator color={ink} />
          </View>
        )}
        <Text kind="note">{picked ? "头像预览" : "当前头像"}</Text>
      </View>
      <StepMessages error={error} />
      {isEnded && <Result flow={flow} outcome={outcome} busy={busy} onBack={onBack} />}
      {!isEnded && (
        <View style={styles.actions}>
          {avatar?.available === false && (
            <Text kind="note" style={styles.centred}>
              头像保存服务暂不可用，可稍后重新读取。
            </Text>
          )}
          {pending ? <PendingSave flow={flow} busy={busy} /> : <Choice flow={flow} busy={busy} />}
          <StepButton title="重新读取当前头像" disabled={busy} onPress={flow.readProfile} />
        </View>
      )}
    </View>
  );
}

interface PartProps {
  flow: ProfileAvatarFlow;
  busy: boolean;
}

function Result({
  flow,
  outcome,
  busy,
  onBack,
}: PartProps & { outcome: AvatarState; onBack(): void }) {
  const leave = async () => {
    if (await flow.finish()) onBack();
  };
  return (
    <View style={styles.actions}>
      <Headline {...resultWords(outcome)} />
      <StepButton kind="main" title="返回账号资料" disabled={busy} onPress={leave} />
      {outcome.state !== "saved" && (
        <StepButton title="重新选择头像" disabled={busy} onPress={flow.chooseAnew} />
      )}
    </View>
  );
}

function resultWords({ state, action, isCurrent, error }: AvatarState) {
  if (state !== "saved") {
    const title = state === "cancelled" ? "头像保存操作已关闭" : "头像尚未保存";
    return { title, note: error ?? "当前账号头像保持不变。" };
  }
  const isReset = action === "reset";
  const title = isReset ? "已恢复默认头像" : "头像已保存";
  if (!isCurrent) {
    return { title, note: "此操作已完成，头像后来已更新，请以当前资料为准。" };
  }
  return { title, note: isReset ? "当前账号已使用默认头像。" : "新头像已用于当前账号。" };
}

/** A save whose end is not known: it can be asked about, sent again or closed. */
function PendingSave({ flow, busy }: PartProps) {
  const { pending, outcome, picked, isReady } = useStore(flow.store);
  if (!pending) return null;
  const { action, closing = false, sourceHash } = pending;
  const isLocked = busy || !isReady || closing;
  const isImage = action === "image";
  const mayChoose = isImage && !closing && (!outcome || outcome.state === "retry");
  const hasOriginal = !isImage || picked?.sourceHash === sourceHash;
  return (
    <>
      <Headline
        title={closing ? "原关闭结果待核对" : "原头像保存结果待核对"}
        note={outcome?.error ?? "已保留原操作，重新进入只核对结果，不会自动上传。"}
      />
      {!closing && (
        <StepButton
          kind="main"
          title={isImage ? "按原图片重试保存" : "重试原恢复默认头像"}
          disabled={isLocked || !hasOriginal}
          onPress={() => flow.save(action)}
        />
      )}
      {mayChoose && <StepButton title="重新选择原图片" disabled={isLocked} onPress={flow.choose} />}
      <StepButton title="核对原头像保存" disabled={busy} onPress={flow.query} />
      <StepButton
        title={closing ? "重试关闭原头像操作" : "关闭原头像保存"}
        disabled={busy}
        onPress={flow.closeRequest}
      />
    </>
  );
}

function Choice({ flow, busy }: PartProps) {
  const { avatar, picked, isReady } = useStore(flow.store);
  const [isResetting, setResetting] = useState(false);
  const isLocked = busy || !isReady;
  const isClosed = isLocked || !avatar?.available;
  return (
    <>
      <StepButton
        title={picked ? "重新选择照片" : "从相册选择照片"}
        disabled={isClosed}
        onPress={flow.choose}
      />
      <Text kind="note" style={styles.centred}>
        选择后预览正方形头像，点击保存后才会更新。
      </Text>
      <StepButton
        kind="main"
        title="保存头像"
        disabled={isClosed || !picked}
        onPress={() => flow.save("image")}
      />
      {avatar?.custom && (
        <StepButton title="恢复默认头像" disabled={isLocked} onPress={() => setResetting(true)} />
      )}
      <ConfirmDialog
        visible={isResetting}
        title="恢复默认头像"
        note="确认移除当前自定义头像？"
        confirmLabel="确认恢复默认头像"
        disabled={busy}
        onCancel={() => setResetting(false)}
        onConfirm={() => {
          setResetting(false);
          flow.save("reset");
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: 20 },
  actions: { gap: 12 },
  preview: { alignItems: "center", gap: 12, paddingTop: 20 },
  picture: { width: 144, height: 144, borderRadius: 72 },
  busy: {
    position: "absolute",
    top: 20,
    alignItems: "center",
    justifyContent: "center",
  },
  centred: { textAlign: "center" },
});
