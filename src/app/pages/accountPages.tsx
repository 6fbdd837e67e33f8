import { View } from "react-native";
import { useStore } from "zustand";
import { usesEditionPreference } from "@/core/products";
import { lazyScreen } from "@/ui/lazyScreen";
import { Notice } from "@/ui/Notice";
import { leaveErasure, openErasure, submittedErasure } from "../shell/erasure";
import { askLogin, changeAccount, finishLogin, leaveLogin, logout } from "../shell/login";
import { closePage, navigate, showSettings, switchEdition } from "../shell/navigation";
import { open } from "../shell/opening";
import { sync } from "../shell/refresh";
import { openBilling } from "../shell/routing";
import type { Shell, ShellState } from "../shell/shell";
import { showTeams } from "../shell/teams";

interface PageProps {
  shell: Shell;
}

const PhoneLogin = lazyScreen(async () => (await import("../later")).PhoneLogin);

export const LoginPage = ({ shell }: PageProps) => (
  <View style={{ gap: 4, paddingTop: 8 }}>
    <Notice kind="info" text={useStore(shell.store, ({ loginReason }) => loginReason)} />
    <PhoneLogin onBack={() => leaveLogin(shell)} onSignedIn={() => finishLogin(shell)} />
  </View>
);

const AccountErasureScreen = lazyScreen(
  async () => (await import("../later")).AccountErasureScreen,
);

export function ErasurePage({ shell }: PageProps) {
  const accountId = useStore(shell.store, ({ erasureAccountId }) => erasureAccountId);
  if (accountId === undefined) return null;
  return (
    <AccountErasureScreen
      key={accountId}
      accountId={accountId}
      onSubmitted={() => submittedErasure(shell, accountId)}
      onBack={() => leaveErasure(shell, true)}
      onDone={() => leaveErasure(shell)}
      onLogin={() => changeAccount(shell)}
    />
  );
}

const waitingText = ({ hasSession, refreshing }: ShellState) =>
  hasSession ? (refreshing ? "正在读取账号…" : "账号尚未读取") : undefined;

const MyAccountScreen = lazyScreen(async () => (await import("../later")).MyAccountScreen);

export function AccountPage({ shell }: PageProps) {
  const { store, product } = shell;
  return (
    <MyAccountScreen
      user={useStore(store, ({ user }) => user)}
      waiting={useStore(store, waitingText)}
      workspace={useStore(store, ({ workspace }) => workspace)}
      busy={useStore(store, ({ accountBusy, switchingTeam }) => accountBusy || switchingTeam)}
      commerceEdition={useStore(store, ({ commerceEdition }) => commerceEdition)}
      canSwitchEdition={usesEditionPreference(product)}
      onSwitchEdition={() => switchEdition(shell)}
      onLogin={() => askLogin(shell)}
      onEdit={() => showSettings(shell, "编辑资料")}
      onSettings={() => showSettings(shell, "设置")}
      onSupport={() => showSettings(shell, "技术支持")}
      onPromotion={() => showSettings(shell, "推广用户")}
      onBilling={(section, bucket) => openBilling(shell, section, bucket)}
      onStores={() => open(shell, { kind: "Stores" })}
      onTeam={(initialTab) => open(shell, { kind: "Team", initialTab })}
      onSwitchTeam={() => showTeams(shell)}
      onWorks={() => navigate(shell, "任务")}
      onFavorites={() => navigate(shell, "收藏")}
      onAvatarRefresh={() => sync(shell)}
    />
  );
}

const Settings = lazyScreen(async () => (await import("../later")).SettingsFeature);

export function SettingsPage({ shell }: PageProps) {
  const { accountId, teamId } = useStore(shell.store, ({ scope }) => scope);
  return (
    <Settings
      key={accountId}
      accountId={accountId ?? ""}
      teamId={teamId}
      isUnread={useStore(shell.store, ({ hasSession, user }) => hasSession && !user)}
      initialSection={useStore(shell.store, ({ settingsSection }) => settingsSection)}
      onBack={() => closePage(shell)}
      onChanged={() => sync(shell)}
      onLogout={() => logout(shell)}
      onErasure={() => accountId && openErasure(shell, accountId)}
    />
  );
}
