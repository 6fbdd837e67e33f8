/*
 * Lays out one part of a form: a heading with icon, title and perhaps a note, and the controls
 * below. The heading can also be used alone, and then brings no side margins of its own.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";

/**
 * All but the children is handed on to the heading, so a new field here reaches it too.
 */
interface FormPartProps {
  icon: string;
  title: string;
  note?: string;
  children: ReactNode;
}

/** A part of the form, under its heading. */
export const FormPart = ({ children, ...heading }: FormPartProps) => (
  <View style={styles.part}>
    <PartHeading {...heading} />
    {children}
  </View>
);

export function PartHeading({ icon, title, note }: Omit<FormPartProps, "children">) {
  const { link } = useTheme();
  return (
    <View style={styles.heading}>
      <View style={styles.title}>
        <UIIcon name={icon} size={18} color={link} />
        <Text kind="section">{title}</Text>
      </View>
      {note && <Text kind="note">{note}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 12, paddingHorizontal: 12 },
  heading: { gap: 4 },
  title: { flexDirection: "row", alignItems: "center", gap: 8 },
});
