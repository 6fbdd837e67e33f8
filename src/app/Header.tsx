import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PageHeader } from "@/ui/PageHeader";
import { frameOf, goBack, titleOf } from "./pages/pages";
import type { Shell } from "./shell/shell";

/** Stays above the pages that have none of their own. */
export function Header({ shell }: { shell: Shell }) {
  const { store } = shell;
  const { backLabel = "返回首页", page } = useStore(store, frameOf);
  const title = useStore(store, titleOf);
  if (title === undefined || page === "whole") return null;
  return (
    <View style={styles.header}>
      <PageHeader title={title} backLabel={backLabel} onBack={() => goBack(shell)} />
    </View>
  );
}

const styles = StyleSheet.create({ header: { paddingHorizontal: 16 } });
