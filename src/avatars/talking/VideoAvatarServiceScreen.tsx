/*
 * Puts the whole tool for talking films together around one flow. The template is settled first by
 * FromTemplate; then the main page, the upload, the ways to a voice, the price and the records all
 * work on that same flow. Sounds from each way end in flow.selectAudio, and films reach the form
 * through flow.film. Which voice page is open and whether the sheet of audio sources is shown are
 * the only states held here.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { homeTools } from "@/home/tools";
import type { CloudFile } from "@/library/cloudRecords";
import { useRecords } from "@/paid/records/useRecords";
import { NativeCloneDubbingScreen } from "@/sounds/clones/phone/NativeCloneDubbingScreen";
import { DubbingServiceScreen } from "@/sounds/dubbing/DubbingServiceScreen";
import { ApkAudioSourceSheet } from "@/sounds/sources/ApkAudioSourceSheet";
import { AudioLibraryServiceScreen } from "@/sounds/sources/library/AudioLibraryServiceScreen";
import { SoundSources } from "@/sounds/sources/SoundSources";
import { useSoundSources } from "@/sounds/sources/useSoundSources";
import { avatarTemplate } from "@/templates/avatarTemplates";
import { FromTemplate } from "@/templates/FromTemplate";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { Sliding } from "@/ui/overlays/PageOverlay";
import { useFlow } from "@/ui/useFlow";
import { ApkAvatarVideoScreen } from "./ApkAvatarVideoScreen";
import { AvatarQuote } from "./AvatarQuote";
import { AvatarRecords } from "./AvatarRecords";
import { PersonUpload } from "./PersonUpload";
import { createVideoAvatarFlow, type VideoAvatarScope } from "./videoAvatarFlow";
import { profileId } from "./videoAvatarTool";

interface VideoAvatarProps extends VideoAvatarScope {
  onBack(): void;
  onBilling(): void;
}

/**
 * The caller may give a template of the catalogue to begin with. The template of the inner
 * component is left out because FromTemplate supplies it, after reading it with avatarTemplate.
 */
interface VideoAvatarServiceScreenProps extends Omit<VideoAvatarProps, "template"> {
  initialTemplate?: OrlimTemplate;
}

/** What slides over the page to bring a voice. */
const voicePages = {
  library: AudioLibraryServiceScreen,
  clone: NativeCloneDubbingScreen,
  ai: DubbingServiceScreen,
};

const useVideoAvatar = (scope: VideoAvatarScope) => useFlow(() => createVideoAvatarFlow(scope));

/** A film on which someone says what the user wants. */
export const VideoAvatarServiceScreen = ({
  initialTemplate,
  ...place
}: VideoAvatarServiceScreenProps) => (
  <FromTemplate
    title={homeTools[327].title}
    initial={initialTemplate}
    read={avatarTemplate}
    onBack={place.onBack}
  >
    {(template) => <VideoAvatar {...place} template={template} />}
  </FromTemplate>
);

function VideoAvatar({ accountId, teamId, template, onBack, onBilling }: VideoAvatarProps) {
  // The flow is made from the account, the team and the template, which is why this component is
  // rendered inside FromTemplate and not around it.
  const flow = useVideoAvatar({ accountId, teamId, template });
  const records = useRecords(flow);
  const sources = useSoundSources({ accountId, teamId, profileId }, template?.id);
  // Undefined means that no page is open. Its other values are the keys of voicePages, so a new
  // page needs an entry there and a call that shows it.
  const [voicePage, showVoicePage] = useState<keyof typeof voicePages>();
  const [isAdding, setAdding] = useState(false);
  const audioId = useStore(flow.store, ({ form }) => form.audio?.id);
  // The name starts with a capital because JSX takes a lower-case tag for a built-in element and
  // not for a variable.
  const VoicePage = voicePage && voicePages[voicePage];

  const closeVoicePage = () => showVoicePage(undefined);
  /** The library stays open when it can't hand the sound over. */
  async function takeFromPage(file: CloudFile) {
    // The sound has to be in the form before anything closes; a rejection leaves this function
    // here and reaches the page that called it. Only the library is closed from here. The cloning
    // and dubbing pages stay until their own onBack is called.
    await flow.selectAudio(file);
    if (voicePage === "library") closeVoicePage();
  }

  // The sheets and pages after the main one are siblings, each with its own condition for being
  // seen. The main page only sets those conditions through service and does not know which
  // component answers.
  return (
    <>
      <ApkAvatarVideoScreen
        flow={flow}
        onBack={onBack}
        onBilling={onBilling}
        service={{
          // Cloning, dubbing and the library share one state, so opening one replaces the other.
          // The sheet of audio sources has a flag of its own, and what it starts is carried on by
          // SoundSources through the shared sources.
          onCloneDubbing: () => showVoicePage("clone"),
          onDubbing: () => showVoicePage("ai"),
          onAudioSource: () => setAdding(true),
          onAudio: () => showVoicePage("library"),
          onRecords: records.open,
          onGenerate: records.isPending ? records.open : () => flow.getQuote(),
        }}
      />
      <PersonUpload flow={flow} />
      <ApkAudioSourceSheet visible={isAdding} sources={sources} onClose={() => setAdding(false)} />
      <SoundSources sources={sources} onSelect={flow.selectAudio} />
      <Sliding visible={VoicePage !== undefined} onBack={closeVoicePage}>
        {VoicePage && (
          <VoicePage
            accountId={accountId}
            teamId={teamId}
            profileId={profileId}
            template={template}
            selectedId={audioId}
            onBack={closeVoicePage}
            onSelect={takeFromPage}
          />
        )}
      </Sliding>
      <AvatarQuote flow={flow} />
      <AvatarRecords flow={flow} view={records} />
    </>
  );
}
