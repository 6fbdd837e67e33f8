/*
 * Lets the user pick one value for a setting of the film, in a sheet that is open while it has a
 * name. There are two ways through it: with confirmation a press only marks an option, and the
 * check button hands it over; without it the press itself does. Either way the option is reported
 * first and the sheet is closed after, and the caller applies the change to the form.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { IconButton } from "@/ui/IconButton";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { VideoForm } from "../videoForm";

export interface VideoOption {
  /**
   * Must be unique within the list: it is the key of the option and also what a pending choice is
   * remembered by.
   */
  title: string;
  note?: string;
  isChosen: boolean;
  /** No model could make the film then. */
  isOff?: boolean;
  /** What changes in the form. */
  change: Partial<VideoForm>;
}

interface OptionSheetProps {
  /** What is chosen; none closes the sheet. */
  name?: string;
  /**
   * The current choice is read from isChosen, so the caller has to build these anew when the form
   * changes.
   */
  options: VideoOption[];
  /** The choice counts once it is confirmed. */
  isConfirmed: boolean;
  onChoose(option: VideoOption): void;
  /**
   * Also called right after onChoose, so the caller needn't close the sheet there.
   */
  onClose(): void;
}

/** All that a setting of the film can be. */
export const OptionSheet = ({ name, onClose, ...props }: OptionSheetProps) => (
  <Sheet name={name} closeLabel="关闭选项" onClose={onClose}>
    {name && <Options {...props} name={name} onClose={onClose} />}
  </Sheet>
);

function Options(props: OptionSheetProps & { name: string }) {
  const { name, options, isConfirmed, onChoose, onClose } = props;
  // Undefined until an option is pressed, so that the form's own choice stays marked at first.
  const [pending, setPending] = useState<string>();
  const isPending = ({ title, isChosen }: VideoOption) =>
    pending === undefined ? isChosen : title === pending;
  // An option that is off can't be confirmed, even if the form holds it now. The check button then
  // stays disabled until another is pressed.
  const wanted = options.find((option) => isPending(option) && !option.isOff);
  const { link, faint } = useTheme();

  // Without an option this only closes the sheet.
  function choose(option?: VideoOption) {
    if (option) onChoose(option);
    onClose();
  }

  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text kind="section">选择{name}</Text>
        {isConfirmed && (
          <IconButton
            icon="check"
            label={`确认${name}`}
            color={wanted ? link : faint}
            disabled={!wanted}
            onPress={() => choose(wanted)}
          />
        )}
      </View>
      <ScrollView style={styles.scroller}>
        <View accessibilityRole="radiogroup" style={styles.options}>
          {options.map((option) => (
            <Option
              key={option.title}
              {...option}
              isChosen={isPending(option)}
              isNarrow={isConfirmed && option.change.ratio !== undefined && options.length > 3}
              hasShape={isConfirmed && option.change.ratio !== undefined}
              onPress={() => (isConfirmed ? setPending(option.title) : choose(option))}
            />
          ))}
        </View>
      </ScrollView>
    </View>
  );
}

/**
 * What isChosen means is settled before it comes here: with a pending choice it is the pressed
 * option, not the one in the form.
 */
interface OptionProps extends VideoOption {
  /** Three stand side by side, not two. */
  isNarrow: boolean;
  /**
   * Set for ratios in a sheet with confirmation. Such a list turns narrow from four options on;
   * three still stand in halves.
   */
  hasShape: boolean;
  onPress(): void;
}

function Option({ title, note, isChosen, isOff, change, ...props }: OptionProps) {
  const { isNarrow, hasShape, onPress } = props;
  const { raised, primary } = useTheme();
  // The border is there even when it can't be seen, so choosing an option doesn't shift its
  // content.
  const look = { backgroundColor: raised, borderColor: isChosen ? primary : "transparent" };
  return (
    <Touch
      accessibilityRole="radio"
      label={title}
      aria-checked={isChosen}
      disabled={isOff}
      style={[styles.option, isNarrow ? styles.third : styles.half, look]}
      onPress={onPress}
    >
      {hasShape && <Shape ratio={change.ratio} />}
      <Text tone={isChosen ? "link" : "ink"} style={styles.title}>
        {title}
      </Text>
      {note && (
        <Text kind="tiny" style={styles.title}>
          {note}
        </Text>
      )}
    </Touch>
  );
}

/** A small frame that lies, stands or is a square. */
function Shape({ ratio }: { ratio?: string }) {
  const { body } = useTheme();
  // "16:9" and "4:3" lie and "1:1" is a square. Everything else stands, "9:16" as well as a ratio
  // that is missing or not known here.
  const isWide = ratio === "16:9" || ratio === "4:3";
  const size = ratio === "1:1" ? square : isWide ? wide : tall;
  return (
    <View style={styles.place}>
      <View style={[styles.shape, size, { borderColor: body }]} />
    </View>
  );
}

const wide = { width: 30, height: 18 };
/**
 * Its height of 30 is also that of the place around each shape, so the titles below line up
 * whatever the shape.
 */
const tall = { width: 18, height: 30 };
const square = { width: 26, height: 26 };

/**
 * The column and the scroller may shrink, so a long list scrolls under a heading that stays.
 * Options start from their basis and grow up to maxWidth: in a row 300 wide two halves of 135 and
 * the gap of 10 become 145 each, and a last one left alone stops at 145.5 instead of filling the
 * row.
 */
const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, padding: 16 },
  heading: {
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  scroller: { flexShrink: 1 },
  options: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  option: {
    minHeight: 52,
    flexGrow: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    padding: 10,
    borderRadius: radii.card,
    borderWidth: 1.5,
  },
  half: { flexBasis: "45%", maxWidth: "48.5%" },
  third: { flexBasis: "30%", maxWidth: "31.5%" },
  title: { textAlign: "center" },
  place: { height: 30, alignItems: "center", justifyContent: "center" },
  shape: { borderRadius: 3, borderWidth: 1.5 },
});
