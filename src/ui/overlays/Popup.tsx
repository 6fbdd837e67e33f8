import type { ReactNode } from "react";
import { Animated, KeyboardAvoidingView, StyleSheet } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { mediaViewport } from "../mediaViewport";
import { Overlay } from "./Overlay";

interface PopupProps {
  visible: boolean;
  /** What the shade around the content is called. */
  closeLabel: string;
  onClose(): void;
  /** Where the content stands. */
  place: "middle" | "foot";
  children: ReactNode;
}

/** Dims the page for something that fades in over it. */
export const Popup = ({ place, children, ...overlay }: PopupProps) => (
  <Overlay {...overlay} onShow={mediaViewport.notify}>
    {(openness) => (
      <KeyboardAvoidingView behavior="padding" style={[styles.page, styles[place]]}>
        <SafeAreaView edges={["bottom"]} style={place === "foot" && styles.margin}>
          <Animated.View style={{ opacity: openness }}>{children}</Animated.View>
        </SafeAreaView>
      </KeyboardAvoidingView>
    )}
  </Overlay>
);

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: "center", pointerEvents: "box-none" },
  middle: { justifyContent: "center" },
  foot: { justifyContent: "flex-end" },
  margin: { paddingBottom: 12 },
});
