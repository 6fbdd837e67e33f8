import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { DirectUpload } from "@/library/upload/DirectUpload";
import { soundWords, type UploadEntry } from "@/library/upload/directUploadSource";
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

/** Where a sound of the phone gets into the team's library. */
const entry: UploadEntry = {
  ...soundWords,
  mark: { audioSourceProfile: profileId },
  voiceSample: true,
  allowedMediaKinds: ["audio"],
  foreign: "原声音上传不属于此照片数字人入口，请保留原回执核对",
};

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
          <DirectUpload {...place} entry={entry} onSelect={take} onPickerCancelled={onClose} />
        )}
      </VoiceSheet>
    </>
  );
}
