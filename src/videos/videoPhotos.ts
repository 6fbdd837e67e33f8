import type { CloudFile } from "@/library/cloudRecords";
import { createPhotoInput } from "@/paid/photoInput";
import type { VideoForm } from "./videoForm";

type FormTask = Parameters<typeof createPhotoInput>[0] & {
  adopt(change: Partial<VideoForm>, isWanted: () => boolean): Promise<unknown>;
};

interface PicturedTool {
  /** How many pictures a film is made from at most. */
  photos: number;
  /** The film takes the shape of the first. */
  sourceAspect?: boolean;
}

/** The photos that a film is made from, each on its way into its place. `placed` is what changes there. */
export function createVideoPhotos(
  task: FormTask,
  { photos: count, sourceAspect }: PicturedTool,
  placed: (slot: number, file: CloudFile) => Partial<VideoForm>,
) {
  const photos = Array.from({ length: count }, (_, slot) =>
    createPhotoInput(task, async (file, isWanted) => {
      const { picked } = photos[slot]?.store.getState() ?? {};
      const size = sourceAspect &&
        slot === 0 &&
        picked && {
          sourceDimensions: {
            fileId: file.id,
            width: picked.imageWidth,
            height: picked.imageHeight,
          },
        };
      await task.adopt({ ...placed(slot, file), ...size }, isWanted);
    }),
  );
  return {
    photos,
    /** Forgets what was chosen for a form that has given way to another. */
    dropPhotos() {
      for (const photo of photos) photo.drop();
    },
  };
}
