import type { CloudFile } from "@/library/cloudRecords";
import type { OrlimExampleCase } from "../profiles/exampleCase";
import { createVideoPhotos } from "../videoPhotos";
import {
  applyNativeReferenceCase,
  bindFrameUpload,
  type ReferenceForm,
  referenceProfile,
} from "./referenceForm";
import type { ReferenceOrder } from "./referenceOrder";

const unfinished = "请先继续或取消待确认的参考图上传";

/** The pictures that a film is made from, each in its place. */
export function createReferencePictures(order: ReferenceOrder) {
  const { store, steps, profileId } = order;
  const profile = referenceProfile(profileId);
  const formNow = () => store.getState().form;

  /** What changes when a place gets another picture, or none. An upload for it is over then. */
  const placed = (slot: number, picture: CloudFile | null): Partial<ReferenceForm> => ({
    ...bindFrameUpload(formNow(), slot, null),
    frames: formNow().frames?.map((old, at) => (at === slot ? picture : old)),
    sourceDimensions: undefined,
  });

  const { photos, dropPhotos } = createVideoPhotos(order, profile, placed);
  const uploadOf = (slot: number) => formNow().pendingFrameUploads?.[slot] ?? undefined;

  /** A picture whose upload did not end goes on; else the user chooses one. */
  async function choosePicture(slot: number) {
    const photo = photos[slot];
    const isWaiting = uploadOf(slot) || photo?.store.getState().picked;
    if (isWaiting || (await photo?.choose())) photo?.upload();
  }

  /** Notes the upload, so that it can be taken up again after a restart. One that was cut off for good makes way. */
  const rememberUpload = (slot: number, id: string, isWanted: () => boolean) =>
    order.adopt(bindFrameUpload(formNow(), slot, id), isWanted);

  /** Pictures that are still on their way go up first. */
  function generate(): unknown {
    const waiting = photos.find((photo, slot) => photo.store.getState().picked && !uploadOf(slot));
    return waiting ? waiting.upload(generate) : order.getQuote();
  }

  return {
    photos,
    choosePicture,
    rememberUpload,
    dismissUpload(slot: number) {
      if (order.edit(bindFrameUpload(formNow(), slot, null))) photos[slot]?.drop();
    },
    dropPicture(slot: number) {
      if (order.edit(placed(slot, null))) photos[slot]?.drop();
    },
    /** Starts from an example, which leaves the template behind. */
    tryExample(example: OrlimExampleCase) {
      if (formNow().pendingFrameUploads) return steps.setError(new Error(unfinished));
      const change = applyNativeReferenceCase(profileId, formNow(), example);
      if (order.edit(change) && example.imageList) dropPhotos();
    },
    generate,
  };
}
