import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import type { DrawingRestore } from "@/tools/image/drawing/drawingFlow";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { mobile, orlim } from "@/ui/palettes";
import * as screens from "./screens";
import type { VideoWorkLink } from "./shell/destination";
import { askLogin } from "./shell/login";
import { editOriginalDrawing, openOriginalVideo } from "./shell/reopening";
import type { Shell } from "./shell/shell";
import { MainButton } from "./startPages";

interface PageProps {
  shell: Shell;
}

export const MessagesPage = ({ shell }: PageProps) => (
  <screens.OrlimMessagesScreen
    {...useStore(shell.store, ({ scope }) => scope)}
    {...reopening(shell)}
    onLogin={() => askLogin(shell)}
  />
);

export function WorksPage({ shell }: PageProps) {
  const { accountId, teamId } = useStore(shell.store, ({ scope }) => scope);
  if (!accountId || !teamId) {
    const description = "你的成片作品会保存在这里";
    return <EmptyPage shell={shell} title="成片" description={description} color={orlim.ink} />;
  }
  return (
    <screens.WorksScreen
      accountId={accountId}
      teamId={teamId}
      {...reopening(shell)}
      dark
      showTitle={false}
    />
  );
}

export function CloudPage({ shell }: PageProps) {
  const { accountId, teamId } = useStore(shell.store, ({ scope }) => scope);
  if (!accountId || !teamId) {
    const description = "上传与管理团队素材";
    return <EmptyPage shell={shell} title="素材" description={description} color={mobile.ink} />;
  }
  return <screens.CloudScreen accountId={accountId} teamId={teamId} />;
}

const reopening = (shell: Shell) => ({
  product: shell.product,
  onEditDrawing: (restore: DrawingRestore) => editOriginalDrawing(shell, restore),
  onOpenVideo: (link: VideoWorkLink) => openOriginalVideo(shell, link),
});

interface EmptyPageProps extends PageProps {
  title: string;
  description: string;
  color: string;
}

const EmptyPage = ({ shell, title, description, color }: EmptyPageProps) => (
  <View style={styles.page}>
    <Text accessibilityRole="header" style={[styles.title, { color }]}>
      {title}
    </Text>
    <LibraryEmptyState title="登录后查看你的创作内容" description={description} />
    <MainButton label="手机验证码登录" onPress={() => askLogin(shell)} />
  </View>
);

const styles = StyleSheet.create({
  page: { alignItems: "center", paddingTop: 12 },
  title: { alignSelf: "flex-start", fontSize: 22, fontWeight: "700" },
});
