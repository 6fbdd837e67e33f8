import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Text } from "./Text";
import { radii, useTheme } from "./theme";

/** Turns in the middle of a page whose user has to wait for longer than a moment. */
export function BusySign({ text }: { text?: string }) {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), 250);
    return () => clearTimeout(timer);
  }, []);
  const { raised, ink } = useTheme();
  if (!isLate) return null;
  return (
    <View style={styles.layer}>
      <View style={[styles.sign, { backgroundColor: raised }]}>
        <ActivityIndicator color={ink} />
        {text && <Text kind="small">{text}</Text>}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    pointerEvents: "none",
  },
  sign: { gap: 12, padding: 20, borderRadius: radii.group },
});
