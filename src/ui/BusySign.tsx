import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";
import { orlim } from "./palettes";

/** Turns in the middle of a page whose user has to wait for longer than a moment. */
export function BusySign({ text }: { text?: string }) {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), 250);
    return () => clearTimeout(timer);
  }, []);
  if (!isLate) return null;
  return (
    <View style={styles.layer}>
      <View style={styles.sign}>
        <ActivityIndicator color={orlim.ink} />
        {text && <Text style={styles.text}>{text}</Text>}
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
  sign: { gap: 12, padding: 20, borderRadius: orlim.cardRadius, backgroundColor: "#292c2eee" },
  text: { color: orlim.secondary, fontSize: 13 },
});
