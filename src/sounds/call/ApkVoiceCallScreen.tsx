/*
 * Draws the call page from the plain values in `service` and hands taps back through its
 * callbacks. The one state it keeps is the measured size of the page, from which the avatar, the
 * round buttons, their gap and the large letters are scaled. Heights on the page are percentages
 * instead, so they follow the page's height and not its width.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { AssistantAvatar } from "@/assistant/AssistantAvatar";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { BackButton } from "@/ui/BackButton";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { pageWide } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";

/**
 * The bundler resolves `require` ahead of time, so each path has to be written out as a literal.
 */
const pictures = {
  background: require("../../../assets/orlim-apk/voice-call/ic_bg.png"),
  mute: require("../../../assets/orlim-apk/voice-call/ic_mute.png"),
  muted: require("../../../assets/orlim-apk/voice-call/ic_muted.png"),
  hangUp: require("../../../assets/orlim-apk/voice-call/ic_phone_close.png"),
};

interface ApkVoiceCallScreenProps {
  /**
   * `onAgain` also decides whether the button for another call is drawn. `elapsed` is split into
   * hours, minutes and seconds: 3725 is shown as "01:02:05".
   */
  service: {
    muted: boolean;
    /** Whole seconds. */
    elapsed: number;
    /**
     * Read out as an alert, so errors can be put here as well as the phase of the call.
     */
    status: string;
    onMute(): void;
    onEnd(): void;
    /** Once there is no call any more. */
    onAgain?(): void;
  };
  onBack(): void;
}

/** A call with the assistant, drawn for a page 1080 wide. */
export function ApkVoiceCallScreen({ service, onBack }: ApkVoiceCallScreenProps) {
  // Zero elapsed seconds are announced as a call that hasn't begun, though "00:00:00" is drawn.
  const { muted, elapsed, status, onMute, onEnd, onAgain } = service;
  // This size serves for the first drawing, until `onLayout` brings the real one.
  const [page, setPage] = useState({ width: 390, height: 780 });
  // On a page 390 wide this is about 0.36: the avatar's 336 become about 121, a button's 180
  // become 65 and the letters' 64 about 23.
  const unit = page.width / 1080;
  const large = { fontSize: 64 * unit, lineHeight: 84 * unit };
  return (
    <View style={styles.page} onLayout={({ nativeEvent }) => setPage(nativeEvent.layout)}>
      <ShippedPicture picture={pictures.background} fit="stretch" style={styles.background} />
      <BackButton label="返回更多AI功能" style={styles.back} onPress={onBack} />
      <View style={[styles.line, { top: "26%", height: 336 * unit }]}>
        <AssistantAvatar size={336 * unit} />
      </View>
      <Text
        accessibilityRole="header"
        tone="ink"
        style={[styles.line, styles.words, large, { top: "52%" }]}
      >
        AI语音通话
      </Text>
      <Text
        accessibilityLabel={elapsed > 0 ? "通话时间" : "尚未开始通话"}
        tone="ink"
        style={[styles.line, styles.words, styles.time, large, { top: "57.5%" }]}
      >
        {timeOf(elapsed)}
      </Text>
      {onAgain && (
        <View style={[styles.line, { top: "65%" }]}>
          <Button title="再次通话" onPress={onAgain} />
        </View>
      )}
      <Text accessibilityRole="alert" style={[styles.line, styles.words, { top: "75.5%" }]}>
        {status}
      </Text>
      <View style={[styles.line, styles.buttons, { gap: 132 * unit }]}>
        <IconButton
          picture={muted ? pictures.muted : pictures.mute}
          label={muted ? "取消静音" : "静音"}
          aria-selected={muted}
          size={180 * unit}
          onPress={onMute}
        />
        <IconButton
          picture={pictures.hangUp}
          label="结束语音通话"
          size={180 * unit}
          onPress={onEnd}
        />
      </View>
    </View>
  );
}

/** As "00:05:00". */
const timeOf = (seconds: number) =>
  [seconds / 3600, (seconds / 60) % 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, "0"))
    .join(":");

/**
 * The lines are placed absolutely, each with a `top` or `bottom` of its own, so the button for
 * another call can come and go without moving the rest. Digits of equal width keep the time from
 * shifting as it counts.
 */
const styles = StyleSheet.create({
  page: { ...pageWide, flex: 1, minHeight: 400, overflow: "hidden" },
  background: { position: "absolute", width: "100%", height: "100%" },
  back: { marginLeft: 12 },
  line: { position: "absolute", left: 0, right: 0, alignItems: "center" },
  words: { paddingHorizontal: 24, textAlign: "center" },
  time: { fontVariant: ["tabular-nums"] },
  buttons: { bottom: "9.5%", flexDirection: "row", justifyContent: "center" },
});
