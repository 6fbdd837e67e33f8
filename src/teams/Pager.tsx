import { StyleSheet, View } from "react-native";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

interface PagerProps {
  page: number;
  hasMore: boolean;
  disabled: boolean;
  /** Where the reader is. */
  text?: string;
  onPage(page: number): void;
}

/** Leads through a list that is shown one page at a time. */
export const Pager = ({ page, hasMore, disabled, text, onPage }: PagerProps) => (
  <View style={styles.row}>
    <Button title="上一页" disabled={disabled || page === 1} onPress={() => onPage(page - 1)} />
    {text && <Text kind="note">{text}</Text>}
    <Button title="下一页" disabled={disabled || !hasMore} onPress={() => onPage(page + 1)} />
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 8 },
});
