/*
 * Shows the team's sounds as a list to hear and choose from, and leads to the ways of making a new
 * one. The list comes from one flow, the recorded, filmed and linked sources from another hook,
 * and the two dubbings slide over the page. Whichever way a sound is found, the same `onSelect`
 * takes it; only a choice from the list passes through `flow.select`, which silences the sample
 * first.
 */
import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { Notice } from "@/ui/Notice";
import { Sliding } from "@/ui/overlays/PageOverlay";
import { ListPage } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { NativeCloneDubbingScreen } from "../../clones/phone/NativeCloneDubbingScreen";
import { DubbingServiceScreen } from "../../dubbing/DubbingServiceScreen";
import { ApkAudioSourceSheet } from "../ApkAudioSourceSheet";
import { SoundSources } from "../SoundSources";
import type { SelectSound, SoundPlace } from "../soundPlace";
import { useSoundSources } from "../useSoundSources";
import { SoundRow } from "./SoundRow";
import { createSoundLibrary, type SoundLibraryFlow } from "./soundLibraryFlow";

interface AudioLibraryServiceScreenProps extends SoundPlace {
  /** The template in whose style the avatar speaks. */
  template?: { id: number; text: string };
  /** The same for a photo that speaks. */
  photoTemplateId?: number;
  /** The sound that the page has now. */
  selectedId?: number;
  onBack(): void;
  onSelect: SelectSound;
}

/**
 * The keys are also the type of the `dubbing` state below, so a new way to dub starts with an
 * entry here.
 */
const dubbings = { clone: NativeCloneDubbingScreen, ai: DubbingServiceScreen };

/** The sounds of the team, and every way to a new one. Another account, team or template is another page. */
export function AudioLibraryServiceScreen(props: AudioLibraryServiceScreenProps) {
  const { accountId, teamId, profileId, template, photoTemplateId } = props;
  // `join` leaves an empty place for a missing id, so the two template ids can't be mixed up:
  // template 5 gives "a,1,327,5," and photo template 5 gives "a,1,327,,5". A changed key mounts
  // the library anew, with fresh state.
  const place = [accountId, teamId, profileId, template?.id, photoTemplateId];
  return <SoundLibrary key={place.join()} {...props} />;
}

function SoundLibrary(props: AudioLibraryServiceScreenProps) {
  const { accountId, teamId, profileId, template, selectedId, onBack, onSelect } = props;
  const flow = useFlow(() => createSoundLibrary({ accountId, teamId }));
  // The photo profile, 346, has a template id of its own; 327 uses that of the avatar's template.
  const templateId = profileId === 346 ? props.photoTemplateId : template?.id;
  const sources = useSoundSources({ accountId, teamId, profileId }, templateId);
  const [isAdding, setAdding] = useState(false);
  const [dubbing, setDubbing] = useState<keyof typeof dubbings>();
  const rows = useStore(flow.store, (state) => state.rows);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  // The capital matters: JSX would take a lower-case name for a built-in element instead of this
  // variable.
  const Dubbing = dubbing && dubbings[dubbing];

  // Ends the sample that plays or is still awaited, so it doesn't sound on beneath the sheet.
  function add() {
    flow.stop();
    setAdding(true);
  }

  // Both the sliding page and the dubbing screen go back through here, so the list is read again
  // whichever of them is left.
  function leaveDubbing() {
    setDubbing(undefined);
    flow.refresh();
  }

  return (
    <>
      <ListPage
        title="我的音频"
        backLabel="返回数字人制作"
        onBack={onBack}
        entries={rows}
        keyOf={({ id }) => String(id)}
        show={(file) => (
          <SoundRow
            flow={flow}
            file={file}
            isSelected={file.id === selectedId}
            disabled={isWaiting}
            onPress={(sound) => flow.select(sound, onSelect)}
          />
        )}
        empty={<NoSounds flow={flow} />}
        onNearEnd={flow.more}
        foot={
          <View style={styles.foot}>
            <Notice text={error} />
            <Button kind="main" title="立即创建" disabled={isWaiting} onPress={add} />
          </View>
        }
      />
      <ApkAudioSourceSheet
        visible={isAdding}
        sources={sources}
        ways={[
          { title: "复刻音色配音", icon: "face", onPress: () => setDubbing("clone") },
          { title: "AI主播配音", icon: "user", onPress: () => setDubbing("ai") },
        ]}
        onClose={() => setAdding(false)}
      />
      <SoundSources sources={sources} onSelect={onSelect} />
      <Sliding visible={Dubbing !== undefined} onBack={leaveDubbing}>
        {Dubbing && (
          <Dubbing
            accountId={accountId}
            teamId={teamId}
            template={template}
            onBack={leaveDubbing}
            onSelect={onSelect}
          />
        )}
      </Sliding>
    </>
  );
}

/** Stands in the place of the list, until there is one. */
function NoSounds({ flow }: { flow: SoundLibraryFlow }) {
  // An empty list can mean three things: read and without sounds, being read now, or not read and
  // idle, as after a failed first read. Only the last offers another try.
  const isRead = useStore(flow.store, (state) => state.isRead);
  const isBusy = useStore(flow.steps.state, ({ busy }) => busy);
  return (
    <View style={styles.empty}>
      {isRead && <EmptyList text="暂无内容" width={76} height={76} />}
      {!isRead && isBusy && <ActivityIndicator />}
      {!isRead && !isBusy && <Button kind="link" title="重新读取音频" onPress={flow.refresh} />}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
  empty: { minHeight: 360, justifyContent: "center" },
});
