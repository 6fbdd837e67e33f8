import type { BillingSection } from "@/account/AccountCard";
import {
  currentScope,
  type Overlay,
  type PointsBucket,
  type SettingsSection,
  type Shell,
  type TeamTab,
} from "./shell";

/** These cover the account page. */
export const billing = (
  shell: Shell,
  initialSection: BillingSection,
  initialBucket: PointsBucket = "basic",
) => requireTeam(shell, () => cover(shell, { kind: "billing", initialSection, initialBucket }));

export const stores = (shell: Shell) => requireTeam(shell, () => cover(shell, { kind: "stores" }));

export const manageTeam = (shell: Shell, initialTab: TeamTab) =>
  requireTeam(shell, () => cover(shell, { kind: "team", initialTab }));

export const settings = (shell: Shell, initialSection: SettingsSection) =>
  cover(shell, { kind: "settings", initialSection });

export function requireTeam({ store }: Shell, act: () => void) {
  if (currentScope(store.getState()).teamId !== undefined) act();
  else store.setState({ bannerError: "团队信息尚未读取，请重新连接" });
}

const cover = ({ store }: Shell, overlay: Overlay) =>
  store.setState((state) => ({ overlay, scope: currentScope(state) }));

export const uncover = ({ store }: Shell) => store.setState({ overlay: undefined });
