import { useStore } from "zustand";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import { lazyScreen } from "@/ui/lazyScreen";
import type { VideoWorkLink } from "@/works/detail/videoWorkLink";
import { askLogin } from "../shell/login";
import { pageKey } from "../shell/pageKey";
import {
  editOriginalDrawing,
  openOriginalVideo,
  openOriginalWork,
  type ToolWork,
} from "../shell/reopening";
import type { Shell } from "../shell/shell";
import { awaitsTeam, ForTeam, TeamWait } from "./ForTeam";

interface PageProps {
  shell: Shell;
}

/** How lists of works open again what stands in them. The commerce build has no pages but those of its films. */
const reopening = (shell: Shell) => ({
  product: shell.product,
  onOpenVideo: (link: VideoWorkLink) => openOriginalVideo(shell, link),
  ...(shell.product !== "lumo" && {
    onEditDrawing: (restore: DrawingRestore) => editOriginalDrawing(shell, restore),
    onOpenWork: (work: ToolWork) => openOriginalWork(shell, work),
  }),
});

const placeOf = (shell: Shell) => shell.placeOf(pageKey(shell.store.getState()));

const OrlimMessagesScreen = lazyScreen(async () => (await import("../later")).OrlimMessagesScreen);

export function MessagesPage({ shell }: PageProps) {
  const scope = useStore(shell.store, (state) => state.scope);
  const isAwaited = useStore(shell.store, awaitsTeam);
  if (isAwaited) return <TeamWait shell={shell} />;
  return (
    <OrlimMessagesScreen
      {...scope}
      {...reopening(shell)}
      place={placeOf(shell)}
      onLogin={() => askLogin(shell)}
    />
  );
}

const WorksScreen = lazyScreen(async () => (await import("../later")).WorksScreen);

export const WorksPage = ({ shell }: PageProps) => (
  <ForTeam shell={shell} title="成片" description="你的成片作品会保存在这里">
    {(team) => (
      <WorksScreen {...team} {...reopening(shell)} place={placeOf(shell)} showTitle={false} />
    )}
  </ForTeam>
);

const CloudScreen = lazyScreen(async () => (await import("../later")).CloudScreen);

export const CloudPage = ({ shell }: PageProps) => (
  <ForTeam shell={shell} title="素材" description="上传与管理团队素材">
    {(team) => <CloudScreen {...team} place={placeOf(shell)} />}
  </ForTeam>
);
