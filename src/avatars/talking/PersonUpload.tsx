/*
 * Shows the uploader for as long as flow.film has a picked file. Picking opens the sheet, and both
 * leaving and a successful takeover close it by clearing that file.
 */
import { useStore } from "zustand";
import { DirectUpload } from "@/library/upload/DirectUpload";
import type { UploadItem } from "@/library/upload/uploadMatching";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { personEntry } from "./personFilm";
import type { VideoAvatarFlow } from "./videoAvatarFlow";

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

/**
 * The taker is bound to this very pick, so an upload that ends after the user has left is refused.
 * The key on the uri gives another pick a new uploader.
 */
const Uploader = ({ flow, picked }: { flow: VideoAvatarFlow; picked: UploadItem }) => (
  <DirectUpload
    accountId={flow.accountId}
    teamId={flow.teamId}
    entry={personEntry}
    given={picked}
    onSelect={flow.film.taker(picked)}
  />
);
