import { leaveLogin } from "./login";
import { closeFeature, navigate } from "./navigation";
import { uncover } from "./overlays";
import type { Shell, ShellState } from "./shell";

interface BackStep {
  applies(state: ShellState): unknown;
  /** Without an action the press is left to whoever listens next, at last to the system. */
  go?(shell: Shell, state: ShellState): void;
}

/** What the back button closes: the first step that applies. */
const backOrder: BackStep[] = [
  { applies: ({ loginState }) => loginState === "verifying", go: leaveLogin },
  { applies: ({ loginState, erasureAccountId }) => loginState === "form" || erasureAccountId },
  {
    applies: ({ historyOpen }) => historyOpen,
    go: ({ store }) => store.setState({ historyOpen: false }),
  },
  { applies: ({ openFeature }) => openFeature, go: closeFeature },
  { applies: ({ overlay }) => overlay, go: uncover },
  {
    applies: ({ teamList }) => teamList,
    go: ({ store }) => store.setState({ teamList: undefined }),
  },
  { applies: ({ categoryId }) => categoryId, go: (shell) => navigate(shell, "首页") },
  {
    applies: ({ selectedTab }) => selectedTab === "更多AI功能",
    go: (shell) => navigate(shell, "全部"),
  },
  { applies: ({ selectedTab }) => selectedTab === "全部", go: (shell) => navigate(shell, "首页") },
  {
    applies: ({ selectedTab }) => selectedTab === "任务" || selectedTab === "素材",
    go: (shell, { returnTab }) => navigate(shell, returnTab),
  },
  { applies: ({ selectedTab }) => selectedTab === "收藏", go: (shell) => navigate(shell, "我的") },
];

/** Gives whether the press was used up. */
export function goBack(shell: Shell): boolean {
  const state = shell.store.getState();
  const step = backOrder.find(({ applies }) => applies(state));
  step?.go?.(shell, state);
  return step?.go !== undefined;
}
