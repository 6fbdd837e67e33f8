/*
 * Shows the picture places that the form describes and, while an upload is noted in the form, an
 * offer to continue or dismiss it. Continuing goes through the first photo of the flow; dismissing
 * clears the note by forgetUpload.
 */
import { useStore } from "zustand";
import { PendingUpload } from "../page/PendingUpload";
import { PicturePlaces } from "../page/PicturePlaces";
import { pictureNames } from "../page/pictureNames";
import { profileOf } from "./rules/orlimVideoRules";
import type { VideoFormPartProps } from "./videoFlow";

/** All places for the pictures of a film. */
export function VideoPictures({ flow, profileId }: VideoFormPartProps) {
  const form = useStore(flow.store, (state) => state.form);
  // Without frames there is a single place: the preset wins over the first reference, and null
  // stands for an empty place.
  const { frames, preset, references, pendingProductUpload: id } = form;
  const profile = profileOf(profileId);
  const upload = { id, remember: flow.rememberUpload, forget: flow.forgetUpload };
  return (
    <PicturePlaces
      flow={flow}
      profileId={profileId}
      hasCamera
      pictures={frames ?? [preset ?? references[0] ?? null]}
      namesOf={(slot) => pictureNames(profile, slot)}
      uploadOf={() => ({
        title: "上传图片",
        backLabel: "返回视频生成",
        upload: profile.isCommerce ? upload : undefined,
      })}
      end={
        id && (
          <PendingUpload
            flow={flow}
            onDismiss={flow.forgetUpload}
            onContinue={() => flow.photos[0]?.upload()}
          />
        )
      }
    />
  );
}
