import { useEffect, useRef, useState } from "react";
import type { TextInput } from "react-native";

/** For the text field of a sheet that opens to be written in. */
export function useSheetFocus(isWanted: boolean) {
  const field = useRef<TextInput>(null);
  const [wasWanted] = useState(isWanted);
  useEffect(() => {
    if (!wasWanted) return;
    // A new window takes the keyboard only a moment after it has come up.
    const timer = setTimeout(() => field.current?.focus(), 120);
    return () => clearTimeout(timer);
  }, [wasWanted]);
  return field;
}
