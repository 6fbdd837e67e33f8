/*
 * Connects the form's pictures to their places and uploads. The pictures come from the form, the
 * photo objects from the flow, and both are matched by slot. A product upload left pending in the
 * form brings up a notice with two ways on: forget it, or upload the first photo again. The same
 * pending id is handed to the upload pages of commerce profiles, so that they can take it up.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useLocked } from "@/paid/toolControls";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { isOrlimCommerceProfile } from "../profiles/orlimVideoProfiles";
import { PicturePlaces } from "./PicturePlaces";
import { pictureNames } from "./pictureNames";
import type { VideoFormPartProps } from "./videoFlow";

const rules: Partial<Record<number, string>> = {
  302: "添加首尾帧图片，AI将根据提示词自动生成过渡视频",
  303: "最少上传1张参考图，最多上传4张参考图",
};

/** All places for the pictures of a film. */
export function VideoPictures({ flow, profileId }: VideoFormPartProps) {
  const { frames, preset, references } = useStore(flow.store, ({ form }) => form);
  // Frames, where the form has them, already are the list by place. Otherwise there is a single
  // place, filled by the preset, else by the first reference; with neither, the list is [null],
  // one empty place.
  const pictures = frames ?? [preset ?? references[0] ?? null];
  return (
    <View style={styles.column}>
      <PicturePlaces
        flow={flow}
        hasCamera
        photos={flow.photos}
        pictures={pictures}
        namesOf={(slot) => pictureNames(profileId, slot)}
        rule={rules[profileId]}
      />
      <PendingUpload flow={flow} profileId={profileId} />
      <Uploads flow={flow} profileId={profileId} />
    </View>
  );
}

/** An upload that an earlier visit left behind. */
function PendingUpload({ flow }: VideoFormPartProps) {
  // Only the first photo takes part in a pending upload; if there is none, continuing does
  // nothing.
  const [photo] = flow.photos;
  const isPending = useStore(flow.store, ({ form }) => form.pendingProductUpload !== undefined);
  const disabled = useLocked(flow);
  // Stands after the hooks, which React needs to run in the same order on every render.
  if (!isPending) return null;
  return (
    <View style={styles.pending}>
      <Notice kind="info" text="上次上传的图片待确认" />
      <ButtonRow>
        <Button title="取消本次换图" disabled={disabled} onPress={flow.forgetUpload} />
        <Button title="继续原图片上传" disabled={disabled} onPress={() => photo?.upload()} />
      </ButtonRow>
    </View>
  );
}

/** The pages on which pictures of the phone get into the team's library. */
function Uploads({ flow, profileId }: VideoFormPartProps) {
  // The id itself is needed here, where the notice above only asks whether there is one.
  const id = useStore(flow.store, ({ form }) => form.pendingProductUpload);
  // rememberUpload goes along with the id only for commerce profiles; other profiles get no upload
  // prop. A slot is passed only where there are several photos to tell apart.
  const { accountId, teamId, photos, rememberUpload } = flow;
  return photos.map((photo, slot) => (
    <PhotoUpload
      key={pictureNames(profileId, slot).name}
      flow={{ photo, accountId, teamId }}
      profileId={profileId}
      slot={photos.length > 1 ? slot : undefined}
      title="上传图片"
      backLabel="返回视频生成"
      upload={isOrlimCommerceProfile(profileId) ? { id, remember: rememberUpload } : undefined}
    />
  ));
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  pending: { gap: 10 },
});
