import { StyleSheet, TextInput } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { largestLetters, texts, useTheme } from "@/ui/theme";
import { avatarImageUri } from "../profilePicture/avatarRecords";
import { ProfileAvatarImage } from "../profilePicture/ProfileAvatarImage";
import { StepButton } from "../StepButton";
import { type SettingsFlow, shownName } from "./settingsFlow";

interface ProfileEditorProps {
  flow: SettingsFlow;
  onSave(): void;
  onOpen(section: string): void;
}

export function ProfileEditor({ flow, onSave, onOpen }: ProfileEditorProps) {
  const profile = useStore(flow.store, (state) => state.profile);
  const name = useStore(flow.store, shownName);
  const hasFailed = useStore(flow.steps.state, (state) => state.failed);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isLocked = busy || !profile;
  const { body } = useTheme();
  const bound = (value = hasFailed ? "—" : "正在读取…") => value || "未绑定";
  return (
    <>
      <Touch
        label="修改头像"
        disabled={isLocked}
        faded={false}
        onPress={() => onOpen("修改头像")}
        style={styles.avatarRow}
      >
        <ProfileAvatarImage uri={avatarImageUri(profile?.avatar)} style={styles.avatar} />
        <Text kind="small" tone="muted">
          修改头像　›
        </Text>
      </Touch>
      <Group>
        <Row
          title="昵称"
          trailing={
            <TextInput
              maxFontSizeMultiplier={largestLetters}
              accessibilityLabel="账号昵称"
              maxLength={30}
              value={name}
              editable={!busy}
              onChangeText={flow.setName}
              style={[styles.name, { color: body }]}
            />
          }
        />
        <Row
          title="手机号"
          label="更换手机号"
          value={bound(profile?.phone)}
          disabled={isLocked}
          onPress={() => onOpen("更换手机号")}
        />
        <Row
          title="邮箱"
          trailing={
            <Text kind="small" tone="muted" selectable>
              {bound(profile?.email)}
            </Text>
          }
        />
      </Group>
      <Button kind="main" title={busy ? "保存中…" : "保存"} disabled={isLocked} onPress={onSave} />
      {!profile && hasFailed && (
        <StepButton title="重新读取资料" disabled={busy} onPress={flow.open} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  avatarRow: { alignItems: "center", gap: 10, paddingVertical: 12 },
  avatar: { width: 49, height: 49, borderRadius: 24.5 },
  name: { width: "70%", minHeight: 44, textAlign: "right", ...texts.body },
});
