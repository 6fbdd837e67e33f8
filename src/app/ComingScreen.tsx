import { StyleSheet, View } from "react-native";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { PageHeader } from "@/ui/PageHeader";
import { Text } from "@/ui/Text";

interface ComingScreenProps {
  title?: string;
  /** Only for a page without a header. */
  onBack?(): void;
  /** What the real screen will be given. */
  [input: string]: unknown;
}

/** Stands where something is still to come, and names it. */
export const ComingScreen = ({ title = "", onBack }: ComingScreenProps) => (
  <View style={onBack && styles.page}>
    {onBack && <PageHeader title={title} onBack={onBack} />}
    {!onBack && title !== "" && (
      <Text kind="heading" style={styles.title}>
        {title}
      </Text>
    )}
    <LibraryEmptyState title="此功能正在接入" description="原任务与作品会继续保留" />
  </View>
);

const styles = StyleSheet.create({
  page: { paddingHorizontal: 12 },
  title: { paddingTop: 12 },
});
