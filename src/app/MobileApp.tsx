import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { Product } from "@/core/products";
import { SystemBars } from "@/platform/SystemBars";
import { BusySign } from "@/ui/BusySign";
import { FloatingLayer } from "@/ui/Floating";
import { SafePage } from "@/ui/SafePage";
import { dark, light, Themed, useTheme } from "@/ui/theme";
import { useAndroidBack } from "@/ui/useAndroidBack";
import { AllTools } from "./AllTools";
import { BottomBar } from "./BottomBar";
import { EntryNotice } from "./EntryNotice";
import { ErrorBanner } from "./ErrorBanner";
import { LibraryHeader, WritingHeader } from "./headers";
import { MainContent } from "./MainContent";
import { PageScroller } from "./PageScroller";
import { goBack } from "./shell/backOrder";
import { isDarkPage, isFullPage, pageColor } from "./shell/layout";
import { pageKey } from "./shell/pageKey";
import { createShell, type Shell } from "./shell/shell";
import { start } from "./shell/startUp";

/** The root screen: one page at a time, with what lies around and over it. */
export function MobileApp({ product }: { product: Product }) {
  const [shell] = useState(() => createShell(product));
  useEffect(() => start(shell), [shell]);
  useAndroidBack(() => goBack(shell));
  const { store } = shell;
  const isDark = useStore(store, isDarkPage);
  const isChecking = useStore(store, ({ checking }) => checking !== undefined);
  return (
    <SafePage style={{ backgroundColor: useStore(store, pageColor) }}>
      <SystemBars isDark={isDark} />
      <Themed value={isDark ? dark : light}>
        <View style={styles.phone}>
          <WritingHeader shell={shell} />
          <Page shell={shell} />
          <BottomBar shell={shell} />
          {isChecking && <BusySign />}
        </View>
      </Themed>
      <EntryNotice shell={shell} />
      <AllTools shell={shell} />
    </SafePage>
  );
}

function Page({ shell }: { shell: Shell }) {
  const page = useStore(shell.store, pageKey);
  const isFull = useStore(shell.store, isFullPage);
  const isRefreshing = useStore(shell.store, ({ refreshing }) => refreshing);
  const { muted } = useTheme();
  if (isFull) {
    return (
      <View key={page} style={styles.phone}>
        <View style={styles.banner}>
          <ErrorBanner shell={shell} />
        </View>
        <MainContent shell={shell} />
      </View>
    );
  }
  return (
    <FloatingLayer key={page}>
      <PageScroller page={page} shell={shell}>
        <LibraryHeader shell={shell} />
        <ErrorBanner shell={shell} />
        <MainContent shell={shell} />
        {isRefreshing && <ActivityIndicator color={muted} style={styles.spinner} />}
      </PageScroller>
    </FloatingLayer>
  );
}

const styles = StyleSheet.create({
  phone: { flex: 1 },
  banner: { paddingHorizontal: 16 },
  spinner: { margin: 24 },
});
