/*
 * Lets the user choose who reads the script, and set speed and pitch. The page's store says which
 * group is shown and which card is open, while the form in the flow's store says which voice is
 * used. Tabs switch between the team's own voices and the groups of anchors. Choosing a voice
 * edits the form and closes the sheet; hearing an anchor only plays it and opens its card.
 */
import { useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { PlaySign } from "@/sounds/PlaySign";
import { mediaViewport } from "@/ui/mediaViewport";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { Range } from "@/ui/Range";
import { Text } from "@/ui/Text";
import { whileScrolling } from "@/ui/whileScrolling";
import { type Speaker, speakerGroups } from "../photoAvatarCatalog";
import { speakerChange } from "./characterEntries";
import { GroupTabs } from "./GroupTabs";
import { ownGroup, type PhotoAvatarPartProps } from "./photoAvatarPage";
import { VoiceCard } from "./VoiceCard";

/**
 * The team's tab has id 0 and the anchor groups count from 1, so the ids can't clash.
 */
const groups = [{ id: ownGroup, name: "我的音色" }, ...speakerGroups];

/** Who reads the script: the team's own voices, and the anchors. */
export function SpeakerSheet({ page, service }: PhotoAvatarPartProps) {
  const groupId = useStore(page.store, ({ speakerGroup }) => speakerGroup);
  const message = useStore(page.store, (state) => state.message);
  const speakerId = useStore(service.flow.store, ({ form }) => form.speakerId);
  // Finds nothing for the team's own group: id 0 gives undefined, and the list below then shows
  // TeamVoices, while id 2 gives the second group of anchors.
  const group = speakerGroups.find(({ id }) => id === groupId);
  // A fixed share of the window, about 512 of 800, whatever the group's length. The list takes the
  // space that title, tabs and notice leave, and scrolls within it.
  const height = useWindowSize().height * 0.64;
  // The list is keyed by the group, so another tab mounts a new ScrollView that starts at the top,
  // and this ref then points to the new one.
  const scroller = useRef<ScrollView>(null);
  /** The list goes to the current anchor once, when the sheet comes up. */
  const isDue = useRef(true);

  function chooseGroup(id: number) {
    // Whoever picks a tab wants to look around, so a jump that is still due is dropped before the
    // new list is laid out.
    isDue.current = false;
    // Going through show also stops the sample of the group that is left and clears its message.
    page.show({ speakerGroup: id });
    if (id === ownGroup) service.onTeamVoices();
  }

  function arrive(y: number) {
    // Layout is reported again whenever a card moves or grows, for instance when the tuning opens.
    // Without the flag each report would pull the list back to the current anchor.
    if (isDue.current) scroller.current?.scrollTo({ y, animated: false });
    isDue.current = false;
  }

  return (
    <View style={[styles.sheet, { height }]}>
      <Text kind="title" style={styles.title}>
        选择配音员
      </Text>
      <GroupTabs groups={groups} chosenId={groupId} onChoose={chooseGroup} />
      <ScrollView
        key={groupId}
        ref={scroller}
        style={styles.scroller}
        contentContainerStyle={styles.content}
        {...whileScrolling(mediaViewport.notify)}
      >
        {group ? (
          group.speakerList.map((speaker) => (
            <View
              key={speaker.id}
              onLayout={({ nativeEvent }) => {
                // The position is relative to the list's content, which is what scrollTo expects.
                // If the current anchor is in another group, no row matches and the list stays at
                // the top.
                if (speaker.id === speakerId) arrive(nativeEvent.layout.y);
              }}
            >
              <Anchor page={page} service={service} speaker={speaker} />
            </View>
          ))
        ) : (
          <TeamVoices page={page} service={service} />
        )}
      </ScrollView>
      <View style={styles.notice}>
        <Notice text={message || service.error} />
      </View>
    </View>
  );
}

/**
 * Lists the voices of the team from the speech flow's catalog. They can't be heard here, so the
 * tuning opens under the chosen one and not under the one last played.
 */
function TeamVoices({ page, service }: PhotoAvatarPartProps) {
  const { flow, teamSpeech, disabled, onEdit } = service;
  const chosenId = useStore(flow.store, ({ form }) => form.teamVoiceId);
  const voices = useStore(teamSpeech.catalog, ({ options }) => options?.items);
  const isReading = useStore(teamSpeech.catalog, (state) => state.isReading);
  const error = useStore(teamSpeech.steps.state, (state) => state.error);
  // Only a list that was read and is empty says so; before that voices is undefined and nothing is
  // claimed. A running read hides both this text and an error, and an error goes before it.
  const found = voices?.length === 0 ? "暂无音色" : "";
  return (
    <>
      {voices?.map(({ id, name }) => (
        <VoiceCard
          key={id}
          name={name}
          useLabel={`使用我的音色 ${name}`}
          isUsed={id === chosenId}
          disabled={disabled}
          onUse={() => {
            // The id and the name are set together, and speakerId is left as it was. The voice of
            // the team wins over it for as long as teamVoiceId is set.
            onEdit({ teamVoiceId: id, teamVoiceName: name });
            page.closeSheet();
          }}
        >
          {id === chosenId && <Tuning service={service} />}
        </VoiceCard>
      ))}
      <Text tone="muted" style={styles.state}>
        {isReading ? "正在读取我的音色" : error || found}
      </Text>
    </>
  );
}

function Anchor({ page, service, speaker }: PhotoAvatarPartProps & { speaker: Speaker }) {
  const { flow, disabled, onEdit } = service;
  const { id, name, avatar } = speaker;
  // The form can hold an anchor and a team voice at once. With speakerId 3 and a teamVoiceId set,
  // anchor 3 is not marked as used.
  const isUsed = useStore(flow.store, ({ form }) => form.speakerId === id && !form.teamVoiceId);
  // The card opens for the anchor last heard, even if another one is used. No two anchors are open
  // together, because the store keeps a single id.
  const isOpen = useStore(page.store, ({ openSpeaker }) => openSpeaker === id);
  const isPlaying = useStore(page.playing, ({ playing }) => playing === id);
  return (
    <VoiceCard
      name={name}
      avatar={<OrlimCover url={avatar} height={42} />}
      sign={<PlaySign isPlaying={isPlaying} size={12} />}
      useLabel={`使用配音 ${name}`}
      isUsed={isUsed}
      disabled={disabled}
      onHear={() => page.hear(speaker)}
      onUse={() => {
        // Also clears the team's voice, which would otherwise still be the one that reads.
        onEdit(speakerChange(id));
        page.closeSheet();
      }}
    >
      {isOpen && <Tuning service={service} />}
    </VoiceCard>
  );
}

/** How fast and how high the script is read, whoever reads it. */
function Tuning({ service }: Pick<PhotoAvatarPartProps, "service">) {
  const { flow, disabled, onEdit } = service;
  // Rate and pitch belong to the form and not to a voice, so a change under one card holds for
  // every voice. Moving the speed to 1.3 edits only rate, and the label reads x1.3.
  const { rate, pitch } = useStore(flow.store, ({ form }) => form);
  return (
    <View style={styles.tuning}>
      <Range
        label="数字人语速设置"
        title="语速设置"
        value={rate}
        min={0.5}
        max={2}
        step={0.1}
        words={`x${rate}`}
        disabled={disabled}
        onChange={(value) => onEdit({ rate: value })}
      />
      <Range
        label="数字人语调设置"
        title="语调设置"
        value={pitch}
        min={-500}
        max={500}
        disabled={disabled}
        onChange={(value) => onEdit({ pitch: value })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { gap: 12, paddingTop: 20 },
  title: { paddingHorizontal: 16 },
  scroller: { flex: 1 },
  content: { gap: 4, paddingHorizontal: 16, paddingBottom: 16 },
  state: { paddingVertical: 24, textAlign: "center" },
  tuning: { gap: 4, paddingTop: 8, paddingHorizontal: 10 },
  notice: { paddingHorizontal: 16 },
});
