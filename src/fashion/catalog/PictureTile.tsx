import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { usePageWidth } from "@/ui/pageWidth";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

export const tileGap = 8;
const margin = 12;

/** The size of a tile where several stand in a row. */
export function useTileSize(count: number, ratio = 1.34) {
  const room = usePageWidth() - 2 * margin - (count - 1) * tileGap;
  const width = Math.floor(room / count);
  return { width, height: Math.round(width * ratio) };
}

interface PictureTileProps {
  label: string;
  size: { width: number; height: number };
  /** Made by a machine, as has to be said of people. */
  isGenerated?: boolean;
  disabled?: boolean;
  /** The picture, or what stands in its place. */
  children: ReactNode;
  onPress(): void;
}

/** Something to be chosen by its picture. */
export function PictureTile({ size, isGenerated, children, ...touch }: PictureTileProps) {
  const { surface } = useTheme();
  return (
    <Touch {...touch} style={[styles.tile, size, { backgroundColor: surface }]}>
      {children}
      {isGenerated && <GeneratedMark />}
    </Touch>
  );
}

export const GeneratedMark = () => (
  <View style={styles.mark}>
    <Text kind="tiny" tone="onPrimary">
      AI生成
    </Text>
  </View>
);

export const tileRow = {
  flexDirection: "row",
  gap: tileGap,
  paddingHorizontal: margin,
  paddingBottom: tileGap,
} as const;

const styles = StyleSheet.create({
  tile: {
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    borderRadius: radii.card,
    overflow: "hidden",
  },
  mark: {
    position: "absolute",
    left: 0,
    top: 0,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderBottomRightRadius: radii.control,
    backgroundColor: veils.dark,
    pointerEvents: "none",
  },
});
