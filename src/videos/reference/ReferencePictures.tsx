import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useLocked } from "@/paid/toolControls";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { PicturePlaces } from "../page/PicturePlaces";
import { pictureNames } from "../page/pictureNames";
import type { ReferenceFlow } from "./referenceFlow";

/** All places for the pictures of a film, and the uploads that an earlier visit left behind. */
export function ReferencePictures({ flow }: { flow: ReferenceFlow }) {
  const { frames = [], pendingFrameUploads = [] } = useStore(flow.store, ({ form }) => form);
  const { accountId, teamId, profileId, photos, rememberUpload } = flow;
  const isSeveral = photos.length > 1;
  const namesOf = (slot: number) => {
    const names = pictureNames(profileId, slot);
    return { ...names, change: names.add };
  };
  return (
    <View style={styles.column}>
      {pendingFrameUploads.map(
        (id, slot) => id && <PendingUpload key={id} flow={flow} slot={slot} />,
      )}
      <PicturePlaces
        flow={flow}
        hasCamera={false}
        photos={photos}
        pictures={frames}
        namesOf={namesOf}
        rule={isSeveral ? "最少上传1张参考图，最多上传4张参考图" : undefined}
      />
      {photos.map((photo, slot) => (
        <PhotoUpload
          key={namesOf(slot).name}
          flow={{ photo, accountId, teamId }}
          profileId={profileId}
          slot={isSeveral ? slot : undefined}
          title={`上传参考图${slot + 1}`}
          backLabel="返回参考视频"
          upload={{
            id: pendingFrameUploads[slot] ?? undefined,
            remember: (id, isWanted) => rememberUpload(slot, id, isWanted),
          }}
        />
      ))}
    </View>
  );
}

function PendingUpload({ flow, slot }: { flow: ReferenceFlow; slot: number }) {
  const disabled = useLocked(flow);
  const name = `参考图${slot + 1}`;
  return (
    <View style={styles.pending}>
      <Notice kind="info" text={`${name}上传待确认`} />
      <ButtonRow>
        <Button
          title="取消本次换图"
          label={`取消${name}换图`}
          disabled={disabled}
          onPress={() => flow.dismissUpload(slot)}
        />
        <Button
          title="继续上传"
          label={`继续上传${name}`}
          disabled={disabled}
          onPress={() => flow.choosePicture(slot)}
        />
      </ButtonRow>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
  pending: { gap: 10 },
});
