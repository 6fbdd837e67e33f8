import { useStore } from "zustand";
import { usesEditionPreference } from "@/core/products";
import * as screens from "../screens";
import { leaveErasure, openErasure, submittedErasure } from "../shell/erasure";
import { askLogin, finishLogin, leaveLogin, logout } from "../shell/login";
import { navigate, switchEdition } from "../shell/navigation";
import { billing, manageTeam, requireTeam, settings, stores, uncover } from "../shell/overlays";
import { sync } from "../shell/refresh";
import type { Shell } from "../shell/shell";
import { showTeams } from "../shell/teams";

export const LoginPage = ({ shell }: { shell: Shell }) => (
  <screens.PhoneLogin onBack={() => leaveLogin(shell)} onSignedIn={() => finishLogin(shell)} />
);

export function ErasurePage({ shell }: { shell: Shell }) {
  const accountId = useStore(shell.store, ({ erasureAccountId }) => erasureAccountId);
  if (accountId === undefined) return null;
  return (
    <screens.AccountErasureScreen
      key={accountId}
      accountId={accountId}
      onSubmitted={() => submittedErasure(shell, accountId)}
      onBack={() => leaveErasure(shell, true)}
      onDone={() => leaveErasure(shell)}
      onLogin={() => askLogin(shell)}
    />
  );
}

export function AccountPage({ shell }: { shell: Shell }) {
  const { store, product } = shell;
  return (
    <screens.MyAccountScreen
      user={useStore(store, ({ user }) => user)}
      workspace={useStore(store, ({ workspace }) => workspace)}
      busy={useStore(store, ({ accountBusy, switchingTeam }) => accountBusy || switchingTeam)}
      commerceEdition={useStore(store, ({ commerceEdition }) => commerceEdition)}
      canSwitchEdition={usesEditionPreference(product)}
      onSwitchEdition={() => switchEdition(shell)}
      onLogin={() => askLogin(shell)}
      onEdit={() => settings(shell, "编辑资料")}
      onSettings={() => settings(shell, "设置")}
      onSupport={() => settings(shell, "技术支持")}
      onPromotion={() => settings(shell, "推广用户")}
      onBilling={(section, bucket) => billing(shell, section, bucket)}
      onStores={() => stores(shell)}
      onTeam={(tab) => manageTeam(shell, tab)}
      onSwitchTeam={() => showTeams(shell)}
      onWorks={() => navigate(shell, "任务")}
      onFavorites={() => requireTeam(shell, () => navigate(shell, "收藏"))}
      onAvatarRefresh={() => sync(shell)}
    />
  );
}

/** The page that covers the account page. */
export function OverlayPage({ shell }: { shell: Shell }) {
  const { store } = shell;
  const overlay = useStore(store, (state) => state.overlay);
  const scope = useStore(store, (state) => state.scope);
  const onBack = () => uncover(shell);
  const onChanged = () => sync(shell);
  switch (overlay?.kind) {
    case "billing":
      return (
        <screens.BillingScreen
          {...scope}
          initialSection={overlay.initialSection}
          initialBucket={overlay.initialBucket}
          onBack={() => {
            uncover(shell);
            sync(shell);
          }}
          onChanged={onChanged}
        />
      );
    case "stores":
      return <screens.StoresScreen {...scope} onBack={onBack} />;
    case "team":
      return (
        <screens.TeamScreen
          {...scope}
          initialTab={overlay.initialTab}
          onBack={onBack}
          onChanged={onChanged}
        />
      );
    case "settings":
      return (
        <screens.AccountSettingsScreen
          accountId={scope.accountId ?? ""}
          teamId={scope.teamId}
          initialSection={overlay.initialSection}
          onBack={onBack}
          onChanged={onChanged}
          onLogout={() => logout(shell)}
          onErasure={() => scope.accountId && openErasure(shell, scope.accountId)}
        />
      );
    default:
      return null;
  }
}
