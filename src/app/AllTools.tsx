import { useState } from "react";
import { useStore } from "zustand";
import { lazyScreen } from "@/ui/lazyScreen";
import { isOnTab } from "./pages/pages";
import { askLogin } from "./shell/login";
import { navigate } from "./shell/navigation";
import { open } from "./shell/opening";
import { openOrlimFeature } from "./shell/routing";
import type { Shell, ShellState } from "./shell/shell";

const WorksScreen = lazyScreen(async () => (await import("./later")).WorksScreen);
const OrlimAllToolsSheet = lazyScreen(async () => (await import("./later")).OrlimAllToolsSheet);

const isVisible = (state: ShellState) =>
  isOnTab(state) && state.selectedTab === "全部" && state.notice === undefined;

/**
 * The sheet of all tools is the tab "全部". Its code is read when it first opens; from then on it stays
 * and keeps its place in the list.
 */
export function AllTools({ shell }: { shell: Shell }) {
  const visible = useStore(shell.store, isVisible);
  const [wasOpened, setWasOpened] = useState(false);
  if (visible && !wasOpened) setWasOpened(true);
  return wasOpened && <Sheet shell={shell} visible={visible} />;
}

function Sheet({ shell, visible }: { shell: Shell; visible: boolean }) {
  const { store, product } = shell;
  const workspace = useStore(store, (state) => state.workspace);
  const checking = useStore(store, (state) => state.checking);
  const isSignedIn = useStore(store, ({ hasSession }) => hasSession);
  const { accountId, teamId } = useStore(store, ({ scope }) => scope);
  const isMember = workspace && workspace.membershipActive === true;
  return (
    <OrlimAllToolsSheet
      visible={visible}
      product={product}
      checking={checking}
      isSignedIn={isSignedIn}
      accountId={accountId}
      teamId={teamId}
      membershipActive={isMember}
      canViewWorks={isMember === true && workspace?.canUseAI === true}
      onClose={() => navigate(shell, "首页")}
      onCloud={() => navigate(shell, "素材")}
      onWorks={() => navigate(shell, "任务")}
      onViewAll={() => navigate(shell, "任务")}
      onOpen={(target) => open(shell, { kind: target === "AIGC" ? "Video" : target })}
      onFeature={(entry) => openOrlimFeature(shell, entry)}
      onLogin={() => askLogin(shell)}
      recentWorks={(owner) => <WorksScreen {...owner} compact />}
    />
  );
}
