import { useRef } from "react";
import { type GestureResponderEvent, ScrollView, StyleSheet, View } from "react-native";
import { measureInFrame, useWindowSize } from "@/platform/frame";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { LanguageBar } from "./LanguageBar";
import type { LanguagePair, Side } from "./languagePair";

interface LanguageSheetProps {
  pair: LanguagePair;
  /** Whose language is chosen; none closes the sheet. */
  side?: Side;
  /** Why the last choice was not taken. */
  error: string;
  onSide(side?: Side): void;
}

/** All languages for one side, by their first letters. It stays open, so that both sides can be set. */
export function LanguageSheet({ pair, side, error, onSide }: LanguageSheetProps) {
  const { height } = useWindowSize();
  const close = () => onSide(undefined);
  return (
    <Sheet name={side && "languages"} closeLabel="关闭语言选择" onClose={close}>
      <View style={[styles.sheet, { height: height * 0.8 }]}>
        <View style={styles.bar}>
          <LanguageBar
            pair={pair}
            open={side}
            onPress={(pressed) => onSide(pressed === side ? undefined : pressed)}
          />
        </View>
        <View style={styles.notice}>
          <Notice text={error} />
        </View>
        {side && <Languages key={side} pair={pair} side={side} />}
      </View>
    </Sheet>
  );
}

function Languages({ pair, side }: { pair: LanguagePair; side: Side }) {
  const scroller = useRef<ScrollView>(null);
  const tops = useRef<Record<string, number>>({});
  const { raised, line } = useTheme();
  const shown = pair.languages.filter(({ code }) => side === "from" || code !== "auto");
  const letters = [...new Set(shown.map(({ initials }) => initials))].sort();
  const jump = (letter: string) =>
    scroller.current?.scrollTo({ y: tops.current[letter] ?? 0, animated: false });
  return (
    <View style={styles.body}>
      <ScrollView ref={scroller} style={styles.scroller} contentContainerStyle={styles.list}>
        {letters.map((letter) => (
          <View
            key={letter}
            onLayout={({ nativeEvent }) => {
              tops.current[letter] = nativeEvent.layout.y;
            }}
          >
            <Text kind="note" style={styles.letter}>
              {letter}
            </Text>
            <View accessibilityRole="radiogroup" style={[styles.card, { backgroundColor: raised }]}>
              {shown
                .filter(({ initials }) => initials === letter)
                .map(({ id, title }, index) => (
                  <Touch
                    key={id}
                    accessibilityRole="radio"
                    label={`翻译语言 ${title}`}
                    aria-checked={id === pair[side].id}
                    style={[styles.row, index > 0 && [styles.next, { borderTopColor: line }]]}
                    onPress={() => pair.choose(side, id)}
                  >
                    <Text kind="entry" tone={id === pair[side].id ? "link" : "ink"}>
                      {title}
                    </Text>
                  </Touch>
                ))}
            </View>
          </View>
        ))}
      </ScrollView>
      <LetterRail letters={letters} onJump={jump} />
    </View>
  );
}

interface LetterRailProps {
  letters: string[];
  onJump(letter: string): void;
}

/** Leads to a letter by a tap, or along all of them with the finger. */
function LetterRail({ letters, onJump }: LetterRailProps) {
  const rail = useRef<View>(null);
  const height = Math.min(390, 20 * letters.length);
  async function slide({ nativeEvent: { pageY } }: GestureResponderEvent) {
    if (!rail.current) return;
    const { y } = await measureInFrame(rail.current);
    const place = Math.floor(((pageY - y) / height) * letters.length);
    const letter = letters[Math.min(letters.length - 1, Math.max(0, place))];
    if (letter) onJump(letter);
  }
  return (
    <View
      ref={rail}
      collapsable={false}
      style={[styles.rail, { height }]}
      // A letter would keep the finger that goes on to others.
      onStartShouldSetResponderCapture={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={(event) => {
        slide(event);
        return true;
      }}
      onResponderMove={slide}
    >
      {letters.map((letter) => (
        <Touch
          key={letter}
          label={`定位语言 ${letter}`}
          hitSlop={{ left: 12, right: 8 }}
          style={styles.mark}
          onPress={() => onJump(letter)}
        >
          <Text kind="tiny" tone="link">
            {letter}
          </Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { paddingTop: 16 },
  bar: { width: "64%", alignSelf: "center" },
  notice: { marginVertical: 8, marginHorizontal: 16 },
  body: { flex: 1, minHeight: 0, flexDirection: "row" },
  scroller: { flex: 1 },
  list: { paddingLeft: 16, paddingBottom: 24 },
  letter: { paddingTop: 14, paddingBottom: 6 },
  card: { borderRadius: radii.card, overflow: "hidden" },
  row: { minHeight: 48, justifyContent: "center", paddingHorizontal: 16 },
  next: { borderTopWidth: StyleSheet.hairlineWidth },
  rail: { alignSelf: "center", width: 20, marginHorizontal: 6 },
  mark: { flex: 1, alignItems: "center", justifyContent: "center" },
});
