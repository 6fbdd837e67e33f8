import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PageHeader } from "@/ui/PageHeader";
import { featureTitle } from "./features/features";
import { frameOf, goBack } from "./pages/pages";
import type { Shell } from "./shell/shell";

/** Stays above the pages that have none of their own. */
export function Header({ shell }: { shell: Shell }) {
  const { store } = shell;
  const { title, backLabel = "返回首页", page } = useStore(store, frameOf);
  const feature = useStore(store, ({ openFeature }) => openFeature);
  if (title === undefined || page === "whole") return null;
  return (
    <View style={styles.header}>
      <PageHeader
        title={feature ? featureTitle(feature) : title}
        backLabel={backLabel}
        onBack={() => goBack(shell)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ header: { paddingHorizontal: 16 } });
