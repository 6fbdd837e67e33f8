import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/ui/Button";
import type { LumoTemplate } from "../catalog/catalogRows";
import { lumoFeedColumns, tile } from "./feedLayout";
import { LumoTile } from "./LumoTile";

const pageSize = 24;
const side = 12;
const gap = 10;

interface LumoFeedProps {
  templates: readonly LumoTemplate[];
  /** Of the page. */
  width: number;
  onOpen(item: LumoTemplate): void;
}

/** Two columns of covers, page after page. */
export function LumoFeed({ templates, width, onOpen }: LumoFeedProps) {
  const [size, setSize] = useState(pageSize);
  const columnWidth = Math.max(1, (width - 2 * side - gap) / 2);
  const [left, right] = lumoFeedColumns(templates.slice(0, size), columnWidth);
  return (
    <View>
      <View style={styles.columns}>
        {[left, right].map((column) => (
          <View
            key={column === left ? "left" : "right"}
            style={[styles.column, { width: columnWidth }]}
          >
            {column.map(({ item, height }) => (
              <LumoTile key={item.id} item={item} height={height} onOpen={onOpen} />
            ))}
          </View>
        ))}
      </View>
      {templates.length > size && (
        <Button kind="link" title="加载更多" onPress={() => setSize(size + pageSize)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  columns: { flexDirection: "row", gap, paddingHorizontal: side, paddingBottom: tile.gap },
  column: { gap: tile.gap },
});
