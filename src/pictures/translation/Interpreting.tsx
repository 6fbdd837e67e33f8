/*
 * Shows the page for interpreting while someone speaks: a pane for the text, a pane for its
 * translation, and a row with the sound source, the start button and the sound output. The two
 * device buttons open one shared sheet, and the name of the open device decides which choices it
 * lists. A choice is written to local state, from which the button's caption is then read.
 * Starting is left to the parent through onStart.
 */
import { type ComponentProps, type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { IconButton } from "@/ui/IconButton";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

/**
 * The keys input and output must match those of devices, since one name looks up both the icon and
 * the words.
 */
const icons = {
  input: require("../../../assets/orlim-apk/translate/tscy_mic.png"),
  output: require("../../../assets/orlim-apk/translate/tscy_horn.png"),
  start: require("../../../assets/orlim-apk/translate/tscy_play.png"),
  audio: require("../../../assets/orlim-apk/translate/audio.png"),
};

/** Where the sound comes from and where it goes, with what the page and the sheet call it. */
const devices = {
  input: {
    label: "选择麦克风",
    title: "选择麦克风",
    choices: {
      phone: ["手机麦克风", "手机麦克风（适用于外部输入）"],
      internal: ["手机内部收音", "手机内部收音（适用于听书看剧等）"],
    },
  },
  output: {
    label: "选择播放方式",
    title: "选择听同传结果的方式",
    choices: { receiver: ["手机听筒", "听筒"], speaker: ["手机扬声器", "扬声器"] },
  },
} satisfies Record<string, { label: string; title: string; choices: Record<string, string[]> }>;

type Device = keyof typeof devices;
/**
 * Gives pairs of a choice's name and its two captions, the short one for the button and the long
 * one for the sheet. The type argument levels the differing keys of the two devices, so both can
 * be searched alike.
 */
const choicesOf = (device: Device) => Object.entries<string[]>(devices[device].choices);

/** What someone says, and the same in another language while they speak. */
export function Interpreting({ onStart }: { onStart(): void }) {
  // Undefined means that the sheet is closed, so one value says both whether it is open and for
  // which device.
  const [open, setOpen] = useState<Device>();
  // Each value must be a key in that device's choices, or the button's caption would be empty. The
  // state begins afresh with phone and speaker when the component is mounted anew.
  const [chosen, setChosen] = useState({ input: "phone", output: "speaker" });
  // For input the chosen "phone" finds its pair, and the first caption, 手机麦克风, goes on the button.
  const captionOf = (device: Device) =>
    choicesOf(device).find(([name]) => name === chosen[device])?.[1][0] ?? "";
  const device = (name: Device) => (
    <Control
      icon={icons[name]}
      title={captionOf(name)}
      label={devices[name].label}
      onPress={() => setOpen(name)}
    />
  );
  const close = () => setOpen(undefined);
  return (
    <View style={styles.page}>
      <Pane title="文本内容" />
      <Pane title="翻译结果">
        <IconButton picture={icons.audio} label="播放翻译结果" onPress={onStart} />
      </Pane>
      <View style={styles.controls}>
        {device("input")}
        <Control isMain icon={icons.start} title="点击开始" label="点击开始" onPress={onStart} />
        {device("output")}
      </View>
      <Sheet name={open} closeLabel="关闭设备选择" onClose={close}>
        {open && (
          <View accessibilityRole="radiogroup" style={styles.sheet}>
            <Text kind="section">{devices[open].title}</Text>
            {choicesOf(open).map(([name, [, title = ""]]) => (
              <DeviceRow
                key={name}
                title={title}
                isChosen={name === chosen[open]}
                onPress={() => {
                  // The spread keeps the other device's choice, and the computed key replaces just
                  // the one whose sheet is open.
                  setChosen({ ...chosen, [open]: name });
                  close();
                }}
              />
            ))}
          </View>
        )}
      </Sheet>
    </View>
  );
}

/**
 * Children go to the lower right corner, over the pane. Without any, the corner stays empty.
 */
function Pane({ title, children }: { title: string; children?: ReactNode }) {
  const { surface } = useTheme();
  return (
    <View style={[styles.pane, { backgroundColor: surface }]}>
      <Text kind="note">{title}</Text>
      <View style={styles.corner}>{children}</View>
    </View>
  );
}

interface ControlProps {
  icon: ComponentProps<typeof ShippedPicture>["picture"];
  title: string;
  label: string;
  isMain?: boolean;
  onPress(): void;
}

function Control({ icon, title, label, isMain = false, onPress }: ControlProps) {
  const { primary, raised } = useTheme();
  // The main circle is 72 wide with a picture of about 32, the others are 52 with about 23.
  const size = isMain ? 72 : 52;
  const look = { width: size, height: size, backgroundColor: isMain ? primary : raised };
  return (
    <Touch label={label} style={styles.control} onPress={onPress}>
      <View style={[styles.round, look]}>
        <ShippedPicture picture={icon} style={{ width: size * 0.44, height: size * 0.44 }} />
      </View>
      <Text kind="note">{title}</Text>
    </Touch>
  );
}

interface DeviceRowProps {
  title: string;
  isChosen: boolean;
  onPress(): void;
}

function DeviceRow({ title, isChosen, onPress }: DeviceRowProps) {
  const { raised, primary } = useTheme();
  // A row that isn't chosen keeps a transparent border of the same width, so nothing shifts when
  // the choice moves.
  const look = { backgroundColor: raised, borderColor: isChosen ? primary : "transparent" };
  return (
    <Touch
      accessibilityRole="radio"
      aria-checked={isChosen}
      style={[styles.device, look]}
      onPress={onPress}
    >
      <Text kind="entry" tone={isChosen ? "link" : "ink"}>
        {title}
      </Text>
    </Touch>
  );
}

/**
 * The controls align at their lower ends, which keeps the captions level although the middle
 * circle is larger.
 */
const styles = StyleSheet.create({
  page: { flex: 1, gap: 10, paddingHorizontal: 12, paddingBottom: 20 },
  pane: { flex: 1, padding: 14, borderRadius: radii.card },
  corner: { position: "absolute", right: 4, bottom: 4 },
  controls: { flexDirection: "row", alignItems: "flex-end", paddingTop: 10 },
  control: { flex: 1, alignItems: "center", gap: 8 },
  round: { alignItems: "center", justifyContent: "center", borderRadius: 999 },
  sheet: { gap: 12, padding: 16, paddingTop: 20 },
  device: {
    minHeight: 52,
    justifyContent: "center",
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: radii.card,
  },
});
