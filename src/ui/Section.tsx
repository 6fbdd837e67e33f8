import type { ReactNode } from "react";
import { View } from "react-native";
import { Text } from "./Text";

/** A titled part of a page. */
export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={{ gap: 12 }}>
    <Text kind="section">{title}</Text>
    {children}
  </View>
);
