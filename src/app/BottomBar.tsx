import { useStore } from "zustand";
import { OrlimNavigation } from "@/home/OrlimNavigation";
import { LumoBar } from "./LumoBar";
import { isRootPage } from "./pages/pages";
import { navigate } from "./shell/navigation";
import { open } from "./shell/opening";
import type { Shell } from "./shell/shell";

/** The commerce build has a bar of its own; the merged app keeps the standard one in both editions. */
export const BottomBar = ({ shell }: { shell: Shell }) =>
  shell.product === "lumo" ? <LumoBar shell={shell} /> : <OrlimBar shell={shell} />;

function OrlimBar({ shell }: { shell: Shell }) {
  const isShown = useStore(shell.store, isRootPage);
  const selected = useStore(shell.store, ({ selectedTab }) => selectedTab);
  if (!isShown) return null;
  return (
    <OrlimNavigation
      selected={selected}
      onChange={(tab) => navigate(shell, tab)}
      onAssistant={() => open(shell, { kind: "Assistant" })}
    />
  );
}
