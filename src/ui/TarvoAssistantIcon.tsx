import { StyleSheet, View } from "react-native";
import { Looping } from "@/platform/Looping";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { assistantIconFrames } from "./assistantIconFrames";
import { useReducedMotion } from "./useReducedMotion";

const orb = require("../../assets/assistant-ai-orb-open-v1.png");
const size = 50;
const poses = assistantIconFrames.keys.map(({ x, y, ...key }) => ({
  ...key,
  x: size * x,
  y: size * y,
}));

/** The assistant's mark, 50 points wide. For another size it is scaled as a whole. */
export function TarvoAssistantIcon() {
  const isStill = useReducedMotion();
  return (
    <View style={styles.icon}>
      <ShippedPicture picture={orb} style={styles.orb} />
      <Looping poses={poses} isStill={isStill} style={eyes}>
        <View style={styles.eye} />
        <View style={[styles.eye, { right: 0 }]} />
      </Looping>
    </View>
  );
}

const eyes = { position: "absolute", left: 16, top: 24, width: 17, height: 5 } as const;

const styles = StyleSheet.create({
  icon: { width: size, height: size, pointerEvents: "none" },
  orb: { width: size, height: size },
  eye: {
    position: "absolute",
    width: 3,
    height: 5,
    borderRadius: 20,
    backgroundColor: "#00e3ef",
    boxShadow: "0 0 2px #00ecffb3",
  },
});
