import { useState } from "react";
import { Pressable, StyleSheet, Text } from "react-native";
import { appVersion } from "@/core/products";
import { feedbackFormUrl, websiteOrigin } from "@/core/settings";
import { Group } from "@/ui/Group";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import { orlimAccount } from "@/ui/palettes";
import { MenuRow } from "../MenuRow";
import { projectSections } from "./settingsPages";

interface SettingsListProps {
  isGuest: boolean;
  busy: boolean;
  onOpen(section: string): void;
  onOpenPage(address: string): void;
  onErasure(): void;
  onLogout(): void;
}

export function SettingsList({ isGuest, busy, onOpen, onOpenPage, ...props }: SettingsListProps) {
  const [isLeaving, setLeaving] = useState(false);
  const openWebsite = (page: string) => () => onOpenPage(websiteOrigin + page);
  return (
    <>
      <Group>
        <MenuRow title="用户协议" icon="file" action={openWebsite("/terms.html")} />
        <MenuRow title="隐私协议" icon="file" action={openWebsite("/privacy.html")} />
        <MenuRow title="关于我们" icon="user" action={() => onOpen("关于我们")} />
        <MenuRow
          title="版本更新"
          icon="download"
          detail={appVersion}
          action={() => onOpen("版本更新")}
        />
        <MenuRow title="投诉建议" icon="feedback" action={() => onOpenPage(feedbackFormUrl)} />
        {!isGuest && <MenuRow title="注销账号" icon="logout" action={props.onErasure} />}
      </Group>
      {!isGuest && (
        <>
          <Group>
            {projectSections.map(({ title }) => (
              <MenuRow key={title} title={title} icon="folder" action={() => onOpen(title)} />
            ))}
          </Group>
          <Pressable
            accessibilityRole="button"
            disabled={busy}
            onPress={() => setLeaving(true)}
            style={({ pressed }) => [styles.leave, (busy || pressed) && styles.dimmed]}
          >
            <Text style={styles.leaveText}>退出登录</Text>
          </Pressable>
        </>
      )}
      <ConfirmDialog
        visible={isLeaving}
        title="退出登录"
        note="确认退出当前手机账号？"
        confirmLabel="确认退出"
        disabled={busy}
        onCancel={() => setLeaving(false)}
        onConfirm={() => {
          setLeaving(false);
          props.onLogout();
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  leave: {
    height: 52,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: orlimAccount.groupRadius,
    backgroundColor: orlimAccount.surface,
  },
  leaveText: { color: orlimAccount.ink, fontSize: 15 },
  dimmed: { opacity: 0.6 },
});
