import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useEffect,
  useRef,
  useState,
} from "react";
import {
  type LayoutRectangle,
  ScrollView,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from "react-native";
import { mediaViewport } from "./mediaViewport";
import { usePageWidth } from "./pageWidth";
import { Text } from "./Text";
import { Touch } from "./Touch";
import { radii, useTheme } from "./theme";
import { whileScrolling } from "./whileScrolling";

interface ChoiceProps {
  title: string;
  label?: string;
  isChosen: boolean;
  role?: "radio" | "tab";
  disabled?: boolean;
  /** Above the title. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

/** Given by a row that scrolls: brings a place in it to the middle. */
const Centre = createContext((_place: LayoutRectangle) => {});

/** One of several that stand side by side. */
export function Choice({ title, label = title, isChosen, role = "radio", ...props }: ChoiceProps) {
  const { raised, primary } = useTheme();
  const look = { backgroundColor: raised, borderColor: isChosen ? primary : "transparent" };
  const centre = use(Centre);
  const [place, setPlace] = useState<LayoutRectangle>();
  useEffect(() => {
    if (isChosen && place) centre(place);
  }, [isChosen, place, centre]);
  return (
    <Touch
      onLayout={({ nativeEvent }) => setPlace(nativeEvent.layout)}
      accessibilityRole={role}
      label={label}
      aria-checked={role === "radio" ? isChosen : undefined}
      aria-selected={role === "tab" ? isChosen : undefined}
      disabled={props.disabled}
      style={[styles.choice, look, props.style]}
      onPress={props.onPress}
    >
      {props.children}
      <Text kind="small" tone={isChosen ? "link" : "ink"} numberOfLines={1}>
        {title}
      </Text>
    </Touch>
  );
}

/** More than there is room for, so the chosen one comes to the middle. */
export function ChoiceRow({ children }: { children: ReactNode }) {
  const row = useRef<ScrollView>(null);
  const width = usePageWidth();
  const centre = useCallback(
    (place: LayoutRectangle) => {
      const x = Math.max(0, place.x - (width - place.width) / 2);
      row.current?.scrollTo({ x, animated: false });
    },
    [width],
  );
  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.row}
      contentContainerStyle={styles.content}
      {...whileScrolling(mediaViewport.notify)}
    >
      <Centre value={centre}>{children}</Centre>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  choice: {
    minHeight: 40,
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: radii.card,
    borderWidth: 1.5,
  },
  row: { flexGrow: 0 },
  content: { gap: 8, paddingHorizontal: 12 },
});
