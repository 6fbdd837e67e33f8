import { createContext, type ReactNode, use, useRef } from "react";
import { View, type ViewProps } from "react-native";
import { useWindowSize } from "@/platform/frame";

/** Given by whatever scrolls a page. */
export const ScrollTo = createContext((_top: number) => {});

/** A part of a page. What arrives in it tells its place from the top of the part. */
export function ScrollPart({ onLayout, children, ...view }: ViewProps) {
  const scrollTo = use(ScrollTo);
  const top = useRef(0);
  return (
    <View
      {...view}
      onLayout={(event) => {
        top.current = event.nativeEvent.layout.y;
        onLayout?.(event);
      }}
    >
      <ScrollTo value={(y) => scrollTo(top.current + y)}>{children}</ScrollTo>
    </View>
  );
}

interface ArrivalProps {
  /** Keeps its place at the top while it grows. */
  isTall?: boolean;
  children: ReactNode;
}

/** A part of the page that comes up during use: the page scrolls to it once. */
export function Arrival({ isTall = false, children }: ArrivalProps) {
  const scrollTo = use(ScrollTo);
  const { height } = useWindowSize();
  const hasArrived = useRef(false);
  return (
    <ScrollPart
      style={[{ gap: 12 }, isTall && { minHeight: height - headerHeight - 2 * margin }]}
      onLayout={({ nativeEvent }) => {
        if (!hasArrived.current) scrollTo(nativeEvent.layout.y - margin);
        hasArrived.current = true;
      }}
    >
      {children}
    </ScrollPart>
  );
}

const headerHeight = 52;
const margin = 12;
