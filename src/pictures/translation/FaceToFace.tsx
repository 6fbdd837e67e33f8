/*
 * Shows a talk between two people, with a microphone for each language and a button that splits
 * the page. The microphones and the button are built once and then placed in one of two layouts: a
 * single stage with a row of controls, or two halves with the language bar between them. The
 * component keeps no state of its own: the parent holds the pair and isSplit, and hears of presses
 * through the callbacks.
 */
import { StyleSheet, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { useDesignScale } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { LanguageBar } from "./LanguageBar";
import type { LanguagePair, Side } from "./languagePair";
import type { TranslationLanguage } from "./translationLanguages";

const microphone = require("../../../assets/orlim-apk/translate/microphone.png");
const splitIcon = require("../../../assets/orlim-apk/translate/split.png");

interface FaceToFaceProps {
  pair: LanguagePair;
  /** Each of the two has a half of the page, one of them upside down. */
  isSplit: boolean;
  onSplit(): void;
  onLanguage(side: Side): void;
  onSpeak(): void;
}

/** Two people talk, each in their own language. */
export function FaceToFace({ pair, isSplit, onSplit, onLanguage, onSpeak }: FaceToFaceProps) {
  const unit = useDesignScale();
  const { line } = useTheme();
  const { from, to } = pair;
  const own = <Microphone language={from} onPress={onSpeak} />;
  // Both microphones call the same onSpeak, which gets no side. What tells them apart here is the
  // language shown and the colour.
  const other = <Microphone language={to} isOther onPress={onSpeak} />;
  const toggle = <SplitToggle isSplit={isSplit} onPress={onSplit} />;
  // The language's own hint comes first, and the fixed Chinese one stands in when it is null or
  // undefined. An empty string would be kept, as ?? doesn't replace it.
  const hint = from.operationTips ?? "点击下方按钮开始";
  if (!isSplit)
    return (
      <View style={styles.page}>
        <View style={styles.stage}>
          <Text kind="section" style={styles.hint}>
            {hint}
          </Text>
        </View>
        <View style={[styles.controls, { gap: 75 * unit }]}>
          {own}
          {toggle}
          {other}
        </View>
      </View>
    );
  // The upper half is turned by 180 degrees, hint and microphone together, so that it reads
  // upright for the person opposite. Its hint is in the target language or else in English. The
  // language bar appears in this layout alone, and the toggle sits in the lower half, within reach
  // of the reader's side.
  return (
    <View style={styles.page}>
      <View style={[styles.half, styles.turned]}>
        <Text kind="section" style={styles.hint}>
          {to.operationTips ?? "Click the button below to start"}
        </Text>
        {other}
      </View>
      <View style={styles.divider}>
        <View style={[styles.dashes, { borderColor: line }]} />
        <View style={styles.bar}>
          <LanguageBar pair={pair} onPress={onLanguage} />
        </View>
      </View>
      <View style={styles.half}>
        <Text kind="section" style={styles.hint}>
          {hint}
        </Text>
        {own}
        <View style={styles.corner}>{toggle}</View>
      </View>
    </View>
  );
}

interface MicrophoneProps {
  language: TranslationLanguage;
  /** It is for the person opposite. */
  isOther?: boolean;
  onPress(): void;
}

/**
 * The spoken label uses the language's title, while the text below prefers its name and falls back
 * to the title.
 */
function Microphone({ language, isOther = false, onPress }: MicrophoneProps) {
  const unit = useDesignScale();
  const { primary, raised, ink, onPrimary } = useTheme();
  // With a scale of 0.5 the circle is 105 wide and the picture in it 0.42 of that, about 44.
  const size = 210 * unit;
  return (
    <Touch label={`开始${language.title}对话`} style={styles.speaker} onPress={onPress}>
      <View
        style={[
          styles.round,
          { width: size, height: size, backgroundColor: isOther ? primary : raised },
        ]}
      >
        <ShippedPicture
          picture={microphone}
          tint={isOther ? onPrimary : ink}
          style={{ width: size * 0.42, height: size * 0.42 }}
        />
      </View>
      <Text kind="small" numberOfLines={1}>
        {language.name ?? language.title}
      </Text>
    </Touch>
  );
}

function SplitToggle({ isSplit, onPress }: { isSplit: boolean; onPress(): void }) {
  const unit = useDesignScale();
  // The link colour marks the split state for the eye, as aria-pressed does for a screen reader.
  const { raised, link, ink } = useTheme();
  const size = 170 * unit;
  return (
    <Touch
      label="切换对话分屏"
      aria-pressed={isSplit}
      style={[styles.round, { width: size, height: size, backgroundColor: raised }]}
      onPress={onPress}
    >
      <ShippedPicture
        picture={splitIcon}
        tint={isSplit ? link : ink}
        style={{ width: size * 0.42, height: size * 0.42 }}
      />
    </Touch>
  );
}

/**
 * The dashed line is the upper border of a box without height, set 21 down in a divider 44 high,
 * so that it runs through the middle behind the bar. The large radius of round makes a circle of
 * any square used here.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  stage: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  hint: { textAlign: "center" },
  controls: { flexDirection: "row", justifyContent: "center", paddingBottom: 28 },
  half: { flex: 1, alignItems: "center", justifyContent: "space-evenly", padding: 16 },
  turned: { transform: [{ rotate: "180deg" }] },
  divider: { height: 44, justifyContent: "center" },
  dashes: {
    ...StyleSheet.absoluteFill,
    top: 21,
    height: 0,
    borderTopWidth: 1,
    borderStyle: "dashed",
  },
  bar: { width: "60%", alignSelf: "center" },
  corner: { position: "absolute", right: 16, bottom: 28 },
  speaker: { alignItems: "center", gap: 8 },
  round: { alignItems: "center", justifyContent: "center", borderRadius: 999 },
});
