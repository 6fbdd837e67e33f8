import { useState } from "react";
import { appVersion } from "@/core/products";
import { feedbackFormUrl, websiteOrigin } from "@/core/settings";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import { Row } from "@/ui/Row";
import { projectSections } from "./settingsPages";

interface SettingsListProps {
  isGuest: boolean;
  canLogOut: boolean;
  busy: boolean;
  onOpen(section: string): void;
  onOpenPage(address: string): void;
  onErasure(): void;
  onLogout(): void;
}

export function SettingsList(props: SettingsListProps) {
  const { isGuest, canLogOut, busy, onOpen, onOpenPage } = props;
  const [isLeaving, setLeaving] = useState(false);
  const openWebsite = (page: string) => () => onOpenPage(websiteOrigin + page);
  return (
    <>
      <Group>
        <Row title="用户协议" icon="file" onPress={openWebsite("/terms.html")} />
        <Row title="隐私协议" icon="file" onPress={openWebsite("/privacy.html")} />
        <Row title="关于我们" icon="user" onPress={() => onOpen("关于我们")} />
        <Row
          title="版本更新"
          icon="download"
          value={appVersion}
          onPress={() => onOpen("版本更新")}
        />
        <Row title="投诉建议" icon="feedback" onPress={() => onOpenPage(feedbackFormUrl)} />
        {!isGuest && <Row title="注销账号" icon="logout" onPress={props.onErasure} />}
      </Group>
      {!isGuest && (
        <Group>
          {projectSections.map(({ title }) => (
            <Row key={title} title={title} icon="folder" onPress={() => onOpen(title)} />
          ))}
        </Group>
      )}
      {canLogOut && <Button title="退出登录" disabled={busy} onPress={() => setLeaving(true)} />}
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
