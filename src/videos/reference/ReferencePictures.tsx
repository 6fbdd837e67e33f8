/*
 * Shows the picture places of the form and, above them, the uploads that are still pending. The
 * slot number ties everything together: the same index selects the frame, its pending upload, its
 * names and the flow calls that change it.
 */
import { useStore } from "zustand";
import { PendingUpload } from "../page/PendingUpload";
import { PicturePlaces } from "../page/PicturePlaces";
import { pictureNames } from "../page/pictureNames";
import type { ReferenceFlow } from "./referenceFlow";
import { referenceProfile } from "./referenceForm";

/** All places for the pictures of a film, and the uploads that an earlier visit left behind. */
export function ReferencePictures({ flow }: { flow: ReferenceFlow }) {
  // Both lists may be absent from the form, and the defaults then show no pictures and no pending
  // uploads.
  const { frames = [], pendingFrameUploads = [] } = useStore(flow.store, ({ form }) => form);
  const { profileId } = flow;
  // The words for adding a picture are used for changing one too.
  const namesOf = (slot: number) => {
    const names = pictureNames(referenceProfile(profileId), slot);
    return { ...names, change: names.add };
  };
  return (
    <PicturePlaces
      flow={flow}
      profileId={profileId}
      hasCamera={false}
      pictures={frames}
      namesOf={namesOf}
      uploadOf={(slot) => ({
        title: `上传参考图${slot + 1}`,
        backLabel: "返回参考视频",
        upload: {
          id: pendingFrameUploads[slot] ?? undefined,
          // The slot is bound here, so the upload itself needs to know only its own id.
          remember: (id, isWanted) => flow.rememberUpload(slot, id, isWanted),
          forget: () => flow.dismissUpload(slot),
        },
      })}
      top={pendingFrameUploads.map(
        (id, slot) =>
          id && (
            <PendingUpload
              key={id}
              flow={flow}
              name={`参考图${slot + 1}`}
              onDismiss={() => flow.dismissUpload(slot)}
              onContinue={() => flow.choosePicture(slot)}
            />
          ),
      )}
    />
  );
}
