import { useStore } from "zustand";
import { CloudScreen } from "@/library/CloudScreen";
import type { CloudFile } from "@/library/cloudRecords";
import { AudioLibraryServiceScreen } from "@/sounds/sources/library/AudioLibraryServiceScreen";
import { Sliding } from "@/ui/overlays/PageOverlay";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import type { PhotoAvatarFlow } from "../film/photoAvatarFlow";
import { profileId } from "../film/photoAvatarTool";

interface OwnSoundsProps {
  flow: PhotoAvatarFlow;
  templateId?: number;
  /** The sounds of the team, or the way of one from the phone into them. */
  shown?: "library" | "upload";
  onClose(): void;
}

/** Covers the page while a sound is chosen. It stays open when that can't be taken over. */
export function OwnSounds({ flow, templateId, shown, onClose }: OwnSoundsProps) {
  const audioId = useStore(flow.store, ({ form }) => form.audio?.id);
  const { accountId, teamId, selectAudio } = flow;
  const place = { accountId, teamId };

  async function take(file: CloudFile) {
    await selectAudio(file);
    onClose();
  }

  return (
    <>
      <Sliding visible={shown === "library"} onBack={onClose}>
        <AudioLibraryServiceScreen
          {...place}
          profileId={profileId}
          photoTemplateId={templateId}
          selectedId={audioId}
          onBack={onClose}
          onSelect={take}
        />
      </Sliding>
      <VoiceSheet
        visible={shown === "upload"}
        title="选择音频文件"
        backLabel="返回照片数字人"
        onClose={onClose}
      >
        {shown === "upload" && (
          <CloudScreen
            {...place}
            voiceSample
            directAudioProfile={profileId}
            allowedMediaKinds={["audio"]}
            onSelect={take}
            onPickerCancelled={onClose}
          />
        )}
      </VoiceSheet>
    </>
  );
}
