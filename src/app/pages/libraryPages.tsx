import { useStore } from "zustand";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import { mobile, orlim } from "@/ui/palettes";
import * as screens from "../screens";
import type { VideoWorkLink } from "../shell/destination";
import { askLogin } from "../shell/login";
import { editOriginalDrawing, openOriginalVideo } from "../shell/reopening";
import type { Shell } from "../shell/shell";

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
    return (
      <screens.GuestLibrary
        shell={shell}
        title="成片"
        description={description}
        color={orlim.ink}
      />
    );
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
    return (
      <screens.GuestLibrary
        shell={shell}
        title="素材"
        description={description}
        color={mobile.ink}
      />
    );
  }
  return <screens.CloudScreen accountId={accountId} teamId={teamId} />;
}

const reopening = (shell: Shell) => ({
  product: shell.product,
  onEditDrawing: (restore: DrawingRestore) => editOriginalDrawing(shell, restore),
  onOpenVideo: (link: VideoWorkLink) => openOriginalVideo(shell, link),
});
