import { useStore } from "zustand";
import { CloudScreen } from "@/library/CloudScreen";
import type { UploadItem } from "@/library/upload/uploadMatching";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import type { VideoAvatarFlow } from "./videoAvatarFlow";
import { profileId } from "./videoAvatarTool";

/** Covers the page while the film of a person gets into the team's library. */
export function PersonUpload({ flow }: { flow: VideoAvatarFlow }) {
  const picked = useStore(flow.film.store, (state) => state.picked);
  return (
    <VoiceSheet
      visible={picked !== undefined}
      title="添加视频"
      backLabel="返回口播数字人"
      onClose={flow.film.leave}
    >
      {picked && <Uploader key={picked.uri} flow={flow} picked={picked} />}
    </VoiceSheet>
  );
}

const Uploader = ({ flow, picked }: { flow: VideoAvatarFlow; picked: UploadItem }) => (
  <CloudScreen
    accountId={flow.accountId}
    teamId={flow.teamId}
    directVideoProfile={profileId}
    initialVideoAsset={picked}
    allowedMediaKinds={["video"]}
    onSelect={flow.film.taker(picked)}
  />
);
