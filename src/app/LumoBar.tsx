import { useStore } from "zustand";
import { LumoNavigation, lumoTabForWorkspace, lumoWorkspaceTab } from "@/home/LumoNavigation";
import { isOnTab } from "./pages/pages";
import { navigate } from "./shell/navigation";
import type { Shell } from "./shell/shell";

export function LumoBar({ shell }: { shell: Shell }) {
  const active = useStore(shell.store, (state) =>
    isOnTab(state) && state.categoryId === undefined
      ? lumoTabForWorkspace(state.selectedTab)
      : undefined,
  );
  if (!active) return null;
  return (
    <LumoNavigation active={active} onSelect={(id) => navigate(shell, lumoWorkspaceTab(id))} />
  );
}
