import { Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { orlim, orlimAccount } from "@/ui/palettes";
import { avatarImageUri } from "../avatar/avatarRecords";
import { ProfileAvatarImage } from "../avatar/ProfileAvatarImage";
import type { SettingsFlow } from "./settingsFlow";

interface ProfileEditorProps {
  flow: SettingsFlow;
  onSave(): void;
  onOpen(section: string): void;
}

export function ProfileEditor({ flow, onSave, onOpen }: ProfileEditorProps) {
  const { profile, name } = useStore(flow.store);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const isLocked = busy || !profile;
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="修改头像"
        disabled={isLocked}
        onPress={() => onOpen("修改头像")}
        style={styles.avatarRow}
      >
        <ProfileAvatarImage uri={avatarImageUri(profile?.avatar)} style={styles.avatar} />
        <Text style={styles.note}>修改头像　›</Text>
      </Pressable>
      <Group>
        <View style={styles.row}>
          <Text style={styles.label}>昵称</Text>
          <TextInput
            accessibilityLabel="账号昵称"
            maxLength={30}
            value={name}
            editable={!busy}
            onChangeText={flow.setName}
            style={styles.input}
          />
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="更换手机号"
          disabled={isLocked}
          onPress={() => onOpen("更换手机号")}
          style={[styles.row, styles.edge]}
        >
          <Text style={styles.label}>手机号</Text>
          <Text style={styles.value}>{bound(profile?.phone)}　›</Text>
        </Pressable>
        <View style={[styles.row, styles.edge]}>
          <Text style={styles.label}>邮箱</Text>
          <Text selectable style={styles.value}>
            {bound(profile?.email)}
          </Text>
        </View>
      </Group>
      <Button kind="main" title={busy ? "保存中…" : "保存"} disabled={isLocked} onPress={onSave} />
    </>
  );
}

/** Nothing is said before the profile was read. */
const bound = (value?: string) => (value === undefined ? "—" : value || "未绑定");

const styles = StyleSheet.create({
  avatarRow: { alignItems: "center", gap: 10, paddingVertical: 12 },
  avatar: { width: 49, height: 49, borderRadius: 24.5 },
  note: { color: orlimAccount.muted, fontSize: 13 },
  row: {
    flexDirection: "row",
    alignItems: "center",
    minHeight: 54,
    paddingHorizontal: 16,
    gap: 12,
  },
  edge: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: orlim.edge },
  label: { color: orlimAccount.ink, fontSize: 15 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    color: orlimAccount.body,
    fontSize: 15,
    textAlign: "right",
  },
  value: { flex: 1, color: orlimAccount.body, fontSize: 15, textAlign: "right" },
});
