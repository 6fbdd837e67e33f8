import { useLayoutEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { mayDownload } from "@/core/entryCheck";
import type { Product } from "@/core/products";
import { MayDownload } from "@/library/MayDownload";
import { SystemBars } from "@/platform/SystemBars";
import { BusySign } from "@/ui/BusySign";
import { SafePage } from "@/ui/SafePage";
import { dark, light, Themed, useTheme } from "@/ui/theme";
import { useAndroidBack } from "@/ui/useAndroidBack";
import { AllTools } from "./AllTools";
import { BottomBar } from "./BottomBar";
import { EntryNotice } from "./EntryNotice";
import { ErrorBanner } from "./ErrorBanner";
import { Header } from "./Header";
import { PageScroller } from "./PageScroller";
import { frameOf, goBack, isRootPage, pageOf } from "./pages/pages";
import { pageKey } from "./shell/pageKey";
import { createShell, type Shell, type ShellState } from "./shell/shell";
import { start } from "./shell/startUp";
import { TapShield } from "./TapShield";

const white = { ...light, page: light.surface, surface: light.page, raised: light.line };
const grounds = { dark, light, white };

/** The root screen: one page at a time, with what lies around and over it. */
export function MobileApp({ product }: { product: Product }) {
  const [shell] = useState(() => createShell(product));
  // The phone's records are read while the first frame is painted, not after it.
  useLayoutEffect(() => start(shell), [shell]);
  useAndroidBack(() => goBack(shell));
  const { ground = "dark" } = useStore(shell.store, frameOf);
  const theme = grounds[ground];
  const canDownload = useStore(shell.store, ({ workspace }) => mayDownload(workspace));
  return (
    <SafePage style={{ backgroundColor: theme.page }}>
      <SystemBars isDark={theme.isDark} />
      <Themed value={theme}>
        <View style={styles.phone}>
          <Header shell={shell} />
          <MayDownload value={canDownload}>
            <Page shell={shell} />
          </MayDownload>
          <TapShield shell={shell} />
          <BottomBar shell={shell} />
          <Busy shell={shell} />
        </View>
      </Themed>
      <EntryNotice shell={shell} />
      <AllTools shell={shell} />
    </SafePage>
  );
}

function Page({ shell }: { shell: Shell }) {
  const key = useStore(shell.store, pageKey);
  const { page } = useStore(shell.store, frameOf);
  const content = useStore(shell.store, pageOf);
  const isRefreshing = useStore(shell.store, showsSpinner);
  const { muted } = useTheme();
  if (!content) return null;
  if (page) {
    return (
      <View key={key} style={styles.phone}>
        <View style={styles.banner}>
          <ErrorBanner shell={shell} />
        </View>
        <content.Page shell={shell} />
      </View>
    );
  }
  return (
    <PageScroller key={key} page={key} shell={shell}>
      <ErrorBanner shell={shell} />
      <content.Page shell={shell} />
      {isRefreshing && <ActivityIndicator color={muted} style={styles.spinner} />}
    </PageScroller>
  );
}

/** The pages with a pull to refresh have its sign; at the start and after a sign-in the page has its own. */
const showsSpinner = (state: ShellState) =>
  state.refreshing && state.restored && !isRootPage(state) && state.loginState !== "verifying";

/** The user waits for what was tapped. */
function Busy({ shell }: { shell: Shell }) {
  const isBusy = useStore(shell.store, isWaiting);
  const isSwitching = useStore(shell.store, ({ switchingTeam }) => switchingTeam);
  return isBusy && <BusySign text={isSwitching ? "正在切换团队…" : undefined} />;
}

function isWaiting(state: ShellState): boolean {
  const { checking, accountBusy, switchingTeam, loginState, loginIntent, refreshing } = state;
  const waitsForAccount = loginState === "closed" && loginIntent !== undefined && refreshing;
  return checking !== undefined || accountBusy || switchingTeam || waitsForAccount;
}

const styles = StyleSheet.create({
  phone: { flex: 1 },
  banner: { paddingHorizontal: 16 },
  spinner: { margin: 24 },
});
