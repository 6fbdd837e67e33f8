import { StyleSheet, View } from "react-native";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { PageHeader } from "@/ui/PageHeader";

interface ComingScreenProps {
  onBack?(): void;
  /** The page has a header already. */
  showHeader?: boolean;
  /** What the feature's own screen will be given. */
  [input: string]: unknown;
}

/** Stands where a feature is still to come. */
export function ComingScreen({ onBack, showHeader = true }: ComingScreenProps) {
  return (
    <View style={styles.page}>
      {onBack && showHeader && <PageHeader title="" backLabel="返回" onBack={onBack} />}
      <LibraryEmptyState title="此功能正在接入" description="原任务与作品会继续保留" />
    </View>
  );
}

const styles = StyleSheet.create({ page: { paddingHorizontal: 12 } });
