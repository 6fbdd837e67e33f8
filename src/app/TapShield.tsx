import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { goneWindows } from "@/ui/overlays/goneWindows";
import { pageKey } from "./shell/pageKey";
import type { Shell } from "./shell/shell";

/** As long as two taps still count as one double tap. */
const doubleTap = 300;

/** Keeps the second tap of a quick pair from the page that the first one has opened or uncovered. */
export function TapShield({ shell }: { shell: Shell }) {
  const page = useStore(shell.store, pageKey);
  const gone = useStore(goneWindows);
  return <Shield key={`${page} ${gone}`} />;
}

function Shield() {
  const [isUp, setUp] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setUp(false), doubleTap);
    return () => clearTimeout(timer);
  }, []);
  // The system would leave a view out that shows nothing.
  return isUp && <View collapsable={false} style={StyleSheet.absoluteFill} />;
}
