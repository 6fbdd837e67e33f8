/*
 * Lets the user pick a speaker and background music, hear a sample of each, and ask what the
 * speech will cost. The choice is held in the inner component's own state and reaches the flow
 * only when the main button hands it to getQuote. Sample messages and flow errors share one notice
 * at the foot. Closing or cancelling withdraws the price request, while a quote that succeeds
 * closes the sheet and leaves that quote standing.
 */
import { type ReactNode, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { MainButton } from "@/paid/MainButton";
import { useWaiting } from "@/paid/toolControls";
import { useNativeAudition } from "@/paid/voices/useNativeAudition";
import { Button, ButtonRow } from "@/ui/Button";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { PlaySign } from "../PlaySign";
import type { SynthesisFlow } from "../synthesis/synthesisFlow";
import {
  defaultTextSpeechConfig,
  type TextSpeechMusic,
  type TextSpeechVoice,
  textSpeechAuditionUrl,
  textSpeechRegistry,
} from "./textSpeechRegistry";
import { readTextSpeechConfig } from "./textSpeechTool";

interface TextSpeechConfigSheetProps {
  flow: SynthesisFlow;
  visible: boolean;
  onClose(): void;
}

/** Who speaks the text, and what is heard under it. Each opening begins with the usual choice. */
export function TextSpeechConfigSheet({ visible, ...props }: TextSpeechConfigSheetProps) {
  const { flow, onClose } = props;
  /** Nor does a price come up that is still being asked for. */
  function close() {
    flow.cancelQuote();
    onClose();
  }
  // A successful quote gets the bare onClose, because close would cancel the price that was just
  // fetched.
  return (
    <Sheet name={visible ? "voices" : undefined} closeLabel="关闭配音生成配置" onClose={close}>
      <Config flow={flow} onQuoted={onClose} onCancel={close} />
    </Sheet>
  );
}

interface ConfigProps {
  flow: SynthesisFlow;
  onQuoted(): void;
  onCancel(): void;
}

function Config({ flow, onQuoted, onCancel }: ConfigProps) {
  // The function itself is handed over, so React calls it for the first render only. It gives
  // speaker 106 and track 2.
  const [config, setConfig] = useState(defaultTextSpeechConfig);
  const [message, setMessage] = useState("");
  // The id passed to audition comes back as `playing` and is compared with the tiles below. Only
  // addresses listed in the registry pass textSpeechAuditionUrl; it refuses others.
  const { playing, audition, stop } = useNativeAudition(setMessage, textSpeechAuditionUrl);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);

  function chooseVoice(voice: TextSpeechVoice) {
    // The spread keeps the music while the speaker changes. One press both chooses and plays.
    setConfig({ ...config, speakerId: voice.id });
    audition(voice);
  }

  /** Voices and tracks are numbered alike. */
  function chooseTrack({ id, url }: TextSpeechMusic) {
    // The form keeps the plain id, but the sample is played under its negative. Track 2 is heard
    // as -2, so a voice with id 2 isn't marked as playing along with it.
    setConfig({ ...config, bgmId: id });
    audition({ id: -id, tryUrl: url });
  }

  function chooseSilence() {
    // 0 is the id for no music, which readTextSpeechConfig accepts beside those of the tracks.
    // With nothing to hear, whatever sample is running is stopped, a voice's too.
    setConfig({ ...config, bgmId: 0 });
    stop();
  }

  async function generate() {
    stop();
    // The notice prefers `message` to `error`, so an old sample message would hide why a quote
    // failed.
    setMessage("");
    // Without a quote the sheet stays open with the choices as they were, so the user can try
    // again.
    if (await flow.getQuote(readTextSpeechConfig(config))) onQuoted();
  }

  return (
    <>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.column}>
        <Text kind="title" style={styles.title}>
          生成配置
        </Text>
        <Part title="配音" mark={<UIIcon name="microphone" size={16} />}>
          {textSpeechRegistry.voices.map((voice) => (
            <VoiceTile
              key={voice.id}
              voice={voice}
              isChosen={voice.id === config.speakerId}
              isPlaying={voice.id === playing}
              disabled={isWaiting}
              onPress={() => chooseVoice(voice)}
            />
          ))}
        </Part>
        <Part title="背景音乐" mark={<Text tone="muted">♫</Text>}>
          <Choice
            title="⊘"
            label="无背景音乐"
            isChosen={config.bgmId === 0}
            onPress={chooseSilence}
          />
          {textSpeechRegistry.music.map((track) => (
            <TrackChip
              key={track.id}
              track={track}
              isChosen={track.id === config.bgmId}
              isPlaying={-track.id === playing}
              onPress={() => chooseTrack(track)}
            />
          ))}
        </Part>
      </ScrollView>
      <View style={styles.foot}>
        <Notice text={message || error} />
        <ButtonRow>
          <Button title="取消" label="取消配音配置" onPress={onCancel} />
          <MainButton flow={flow} title="开始配音" onPress={generate} />
        </ButtonRow>
      </View>
    </>
  );
}

interface PartProps {
  title: string;
  mark: ReactNode;
  children: ReactNode;
}

/**
 * Each part is a radio group of its own for screen readers, since one voice and one kind of music
 * are chosen independently.
 */
const Part = ({ title, mark, children }: PartProps) => (
  <View style={styles.part}>
    <View style={styles.heading}>
      {mark}
      <Text kind="section">{title}</Text>
    </View>
    <View accessibilityRole="radiogroup" style={styles.choices}>
      <ChoiceRow>{children}</ChoiceRow>
    </View>
  </View>
);

/**
 * Chosen and playing are separate: a tile stays chosen after its sample has stopped.
 */
interface ChoiceState {
  isChosen: boolean;
  isPlaying: boolean;
  onPress(): void;
}

interface VoiceTileProps extends ChoiceState {
  voice: TextSpeechVoice;
  disabled: boolean;
}

/**
 * `isPlaying` is taken out because only the cover's overlay needs it. `disabled` stays in the rest
 * and reaches Choice with the others.
 */
const VoiceTile = ({ voice: { name, avatar }, isPlaying, ...choice }: VoiceTileProps) => (
  <Choice {...choice} title={name} label={`文本配音员${name}`} style={styles.voice}>
    <View style={styles.face}>
      <OrlimCover url={avatar} height={56} />
      {isPlaying && (
        <View style={styles.playing}>
          <PlaySign isPlaying size={16} />
        </View>
      )}
    </View>
  </Choice>
);

/**
 * Unlike a voice, a track has no cover, so its play sign is there all the time and the colour
 * behind it shows whether the track is chosen.
 */
function TrackChip({ track, isPlaying, ...choice }: ChoiceState & { track: TextSpeechMusic }) {
  const { primary, faint } = useTheme();
  return (
    <Choice
      {...choice}
      title={track.title}
      label={`配音背景音乐${track.title}`}
      style={styles.track}
    >
      <View style={[styles.mark, { backgroundColor: choice.isChosen ? primary : faint }]}>
        <PlaySign isPlaying={isPlaying} size={9} />
      </View>
    </Choice>
  );
}

/**
 * The scroller may shrink, so a long list gives way to the buttons at the foot. A voice tile of 74
 * less 6 on either side leaves 62 for the 56 wide face, and a mark of 20 by 20 with radius 10 is a
 * circle.
 */
const styles = StyleSheet.create({
  scroller: { flexShrink: 1 },
  column: { gap: 20, paddingTop: 18, paddingBottom: 16 },
  title: { textAlign: "center" },
  part: { gap: 10 },
  heading: { flexDirection: "row", alignItems: "center", gap: 6, paddingHorizontal: 16 },
  choices: { marginLeft: 4 },
  voice: { width: 74, paddingHorizontal: 6, paddingVertical: 6 },
  face: { width: 56 },
  playing: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    backgroundColor: veils.dark,
  },
  track: { flexDirection: "row" },
  mark: { width: 20, height: 20, alignItems: "center", justifyContent: "center", borderRadius: 10 },
  foot: { gap: 10, padding: 16, paddingTop: 8 },
});
