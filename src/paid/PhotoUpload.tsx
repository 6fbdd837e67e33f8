import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { DirectUpload } from "@/library/upload/DirectUpload";
import { pictureEntry } from "@/library/upload/directUploadSource";
import { Picture } from "@/platform/Picture";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { radii, useTheme } from "@/ui/theme";
import type { PhotoInput } from "./photoInput";
import { useLastKnown } from "./toolControls";

interface PhotoUploadProps {
  flow: {
    photo: Pick<PhotoInput, "store" | "leave" | "uploader">;
    accountId: string;
    teamId: number;
  };
  /** The tool that the photo is for. */
  profileId: number;
  /** The photo's place, for a tool that takes several. */
  slot?: number;
  /** What it is for, where the tool takes photos for more than one thing. */
  purpose?: "photo-avatar-character";
  title: string;
  backLabel: string;
  /** For a form that notes its upload, to take it up again after a restart. */
  upload?: {
    id?: string;
    remember(id: string, isWanted: () => boolean): Promise<unknown>;
    /** There is nothing left of it to take up. */
    forget(): unknown;
  };
}

/** Covers a tool's page while a photo of the phone gets into the team's library. */
export function PhotoUpload({ title, backLabel, ...uploader }: PhotoUploadProps) {
  const { photo } = uploader.flow;
  const { picked, isUploading } = useStore(photo.store);
  const shown = useLastKnown(picked);
  const { surface } = useTheme();
  return (
    <VoiceSheet visible={isUploading} title={title} backLabel={backLabel} onClose={photo.leave}>
      {shown && (
        <View style={[styles.frame, { backgroundColor: surface }]}>
          <Picture address={shown.uri} fit="contain" style={styles.picture} />
        </View>
      )}
      {isUploading && <Uploader {...uploader} />}
    </VoiceSheet>
  );
}

type UploaderProps = Omit<PhotoUploadProps, "title" | "backLabel">;

/** It goes at once when the page closes, so that nothing late is taken over. */
function Uploader({ flow, profileId, slot, purpose, upload }: UploaderProps) {
  const { photo, accountId, teamId } = flow;
  // These belong to one opening of the page.
  const [{ take, isWanted }] = useState(photo.uploader);
  const picked = useStore(photo.store, (state) => state.picked);
  return (
    <DirectUpload
      accountId={accountId}
      teamId={teamId}
      entry={pictureEntry({
        sourceProfile: profileId,
        sourceSlot: slot,
        sourcePurpose: purpose,
      })}
      given={picked}
      requestId={upload?.id}
      onReceiptSaved={upload && ((id) => upload.remember(id, isWanted))}
      onReceiptGone={upload?.forget}
      onSelect={take}
      onPickerCancelled={photo.leave}
    />
  );
}

const styles = StyleSheet.create({
  frame: { height: 300, borderRadius: radii.card, overflow: "hidden" },
  picture: { width: "100%", height: "100%" },
});
