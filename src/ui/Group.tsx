/*
 * Clips its rows to rounded corners on the theme's surface colour; the caller's style comes last
 * and wins.
 */
import { View, type ViewProps } from "react-native";
import { radii, useTheme } from "./theme";

/** Rows that belong together. */
export function Group({ style, ...group }: ViewProps) {
  const { surface } = useTheme();
  const look = { borderRadius: radii.group, overflow: "hidden", backgroundColor: surface } as const;
  return <View {...group} style={[look, style]} />;
}
