import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { isPhoto } from "@/paid/photoFiles";
import type { VideoForm } from "../videoForm";
import { createVideoPhotos } from "../videoPhotos";
import { profileOf } from "./rules/orlimVideoRules";
import type { VideoOrder } from "./videoOrder";

/** The pictures that a film is made from, each in its place. Tools that take one have one place. */
export function createPictureInputs(order: VideoOrder) {
  const { store, profileId } = order;

  /** What changes when a place gets another picture, or none. */
  function placed(slot: number, file?: CloudFile): Partial<VideoForm> {
    demand(!file || isPhoto(file), "图片支持jpg/png格式，文件大小不超过10M");
    const { frames } = store.getState().form;
    if (frames) return { frames: frames.map((old, at) => (at === slot ? (file ?? null) : old)) };
    return { references: file ? [file] : [], preset: undefined, scriptImage: undefined };
  }

  const tool = profileId ? profileOf(profileId) : { photos: 0 };
  const { photos, dropPhotos } = createVideoPhotos(order, tool, placed);

  /** Lets the user choose a picture, which then goes up at once. */
  async function choosePicture(slot: number, from: "camera" | "library") {
    const photo = photos[slot];
    const isChosen = await (from === "camera" ? photo?.photograph() : photo?.choose());
    if (!isChosen) return;
    // The new picture takes the place of one whose upload never ended.
    if (store.getState().form.pendingProductUpload) order.edit({ pendingProductUpload: undefined });
    photo?.upload();
  }

  function dropPicture(slot: number) {
    if (order.edit(placed(slot))) photos[slot]?.drop();
  }

  /** Goes on once all pictures that are still on their way have arrived. */
  function withPictures(goOn: () => unknown): unknown {
    const [first] = photos;
    const isPending = store.getState().form.pendingProductUpload !== undefined;
    const waiting =
      photos.find((photo) => photo.store.getState().picked) ?? (isPending ? first : undefined);
    return waiting ? waiting.upload(() => withPictures(goOn)) : goOn();
  }

  return {
    photos,
    choosePicture,
    dropPicture,
    withPictures,
    dropPhotos,
    /** Notes the upload, so that it can be taken up again after a restart. */
    rememberUpload: (id: string, isWanted?: () => boolean) =>
      order.adopt({ pendingProductUpload: id }, isWanted),
    forgetUpload() {
      if (order.edit({ pendingProductUpload: undefined })) photos[0]?.drop();
    },
  };
}

export type PictureInputs = ReturnType<typeof createPictureInputs>;
