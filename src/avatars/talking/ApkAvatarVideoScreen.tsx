/*
 * Opens the video avatar tool with a guide, or with the form once something has begun. That step
 * goes one way: the start button or a video in the form takes it, and nothing here takes it back.
 * The form reads mode, video and sound from the flow's store and writes the mode through the flow.
 * Ways to other pages and the start of generation are left to the callbacks in the props.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { homeTools } from "@/home/tools";
import { ToolFoot } from "@/paid/ToolFoot";
import { ToolNotice } from "@/paid/ToolNotice";
import { useLocked } from "@/paid/toolControls";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { AvatarGuide } from "./AvatarGuide";
import { avatarModes } from "./avatarCatalogue";
import { PersonChoice } from "./PersonChoice";
import { VoiceCards } from "./VoiceCards";
import type { VideoAvatarFlow } from "./videoAvatarFlow";

/** Where the page leads. */
interface VideoAvatarPageService {
  onCloneDubbing(): void;
  onDubbing(): void;
  /** A link, a recording, or the sound of a film. */
  onAudioSource(): void;
  /**
   * Called by the button beside the heading, which shows the name of the chosen sound once there
   * is one.
   */
  onAudio(): void;
  onRecords(): void;
  /**
   * The result is left open, so a promise may be returned; the foot gets this callback as it is.
   */
  onGenerate(): unknown;
}

interface ApkAvatarVideoScreenProps {
  flow: VideoAvatarFlow;
  service: VideoAvatarPageService;
  onBack(): void;
  onBilling(): void;
}

/**
 * Guide and form share this title, so it doesn't change when one gives way to the other.
 */
const title = homeTools[327].title;
const rules = {
  text: "算力以Tarvo当前团队的实际报价为准。请在生成前核对原人物视频、完整配音和当前模式的报价。",
};

/** Who speaks, and what is heard. Before there is anything, a film shows what comes of it. */
export function ApkAvatarVideoScreen(props: ApkAvatarVideoScreenProps) {
  const { flow, service, onBack } = props;
  // Lives as long as the screen is mounted: opened anew without a video, the page starts with the
  // guide again.
  const [isPassed, setPassed] = useState(false);
  // Selects a yes or no rather than the video, so replacing one video with another doesn't render
  // this component again.
  const hasVideo = useStore(flow.store, ({ form }) => form.video !== undefined);
  // What was begun goes on at once, also when the film is taken out later.
  if (hasVideo && !isPassed) setPassed(true);
  // Setting the state while rendering makes React start this component over before it goes on to
  // its children, so a form that already has a video doesn't flash the guide. The check of
  // `isPassed` above keeps that from repeating endlessly.
  if (isPassed) return <AvatarForm {...props} />;
  return (
    <AvatarGuide
      title={title}
      onStart={() => setPassed(true)}
      onBack={onBack}
      onRecords={service.onRecords}
    />
  );
}

function AvatarForm({ flow, service, onBack, onBilling }: ApkAvatarVideoScreenProps) {
  const { mode, video, audio } = useStore(flow.store, ({ form }) => form);
  // One lock covers the modes, the sound button and the voice cards, so the choices on this page
  // can't change while the flow is locked. The person choice and the foot get the flow itself.
  const disabled = useLocked(flow);
  return (
    <Page
      title={title}
      backLabel="返回全部"
      onBack={onBack}
      corner={<HeaderButton title="生成记录" onPress={service.onRecords} />}
      foot={
        <ToolFoot
          flow={flow}
          notice={<ToolNotice flow={flow} />}
          title="立即生成"
          disabled={!video}
          rules={rules}
          onGenerate={service.onGenerate}
          onBilling={onBilling}
        />
      }
    >
      <View style={styles.column}>
        <PersonChoice flow={flow} />
        <Section title="生成模式">
          <Group accessibilityRole="radiogroup">
            {avatarModes.map((row) => (
              <Row
                key={row.mode}
                title={row.title}
                note={row.content}
                selected={row.mode === mode}
                disabled={disabled}
                onPress={() => flow.editMode(row.mode)}
              />
            ))}
          </Group>
        </Section>
        <View style={styles.voice}>
          <View style={styles.heading}>
            <Text kind="section" style={styles.title}>
              添加配音
            </Text>
            <Touch
              label="我的音频"
              disabled={disabled}
              style={styles.sounds}
              onPress={service.onAudio}
            >
              <Text numberOfLines={1} tone={audio ? "link" : "body"}>
                {audio?.name ?? "我的音频"} ›
              </Text>
            </Touch>
          </View>
          <VoiceCards
            disabled={disabled}
            cards={[
              {
                title: "复刻音色配音",
                note: "用自己的声音念",
                icon: "face",
                onPress: service.onCloneDubbing,
              },
              {
                title: "AI主播配音",
                note: "选一位主播来念",
                icon: "microphone",
                onPress: service.onDubbing,
              },
              {
                title: "通过链接提取",
                note: "也可录音或取原声",
                icon: "globe",
                onPress: service.onAudioSource,
              },
            ]}
          />
        </View>
      </View>
    </Page>
  );
}

/**
 * A long sound name gives way to the heading: the title doesn't shrink, the button does, and its
 * text is cut to one line.
 */
const styles = StyleSheet.create({
  column: { gap: 24, paddingHorizontal: 16 },
  voice: { gap: 12 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 16 },
  title: { flexShrink: 0 },
  sounds: { minHeight: 44, flexShrink: 1, justifyContent: "center" },
});
