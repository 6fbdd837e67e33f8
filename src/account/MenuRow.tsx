import { Pressable, StyleSheet, Text, View } from "react-native";
import { orlimAccount } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";

interface MenuRowProps {
  title: string;
  icon: string;
  action(): void;
  detail?: string;
}

export function MenuRow({ title, icon, action, detail }: MenuRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      onPress={action}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.icon}>
        <UIIcon name={icon} size={20} color={orlimAccount.icon} />
      </View>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      {detail !== undefined && (
        <Text numberOfLines={1} style={styles.detail}>
          {detail}
        </Text>
      )}
      <Text style={styles.arrow}>›</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", minHeight: 54, paddingHorizontal: 16 },
  pressed: { opacity: 0.6 },
  icon: { width: 32 },
  title: { flex: 1, color: orlimAccount.ink, fontSize: 15 },
  detail: { maxWidth: "36%", color: orlimAccount.muted, fontSize: 13 },
  arrow: { width: 18, color: orlimAccount.faint, fontSize: 20, lineHeight: 24, textAlign: "right" },
});
