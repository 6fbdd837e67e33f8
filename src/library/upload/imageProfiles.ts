import { tools } from "@/home/tools";

interface ImageProfile {
  /** The tool takes this many pictures, each in a slot of its own; without it, just one picture. */
  slots?: number;
  /** The tool may hand over a picture from the camera. */
  camera?: true;
}

/** Every tool that takes pictures, under the profile id that its uploads carry. */
export const imageProfiles = new Map<number, ImageProfile>(
  Object.entries(tools).flatMap(([id, { photos = 0, camera } = {}]) =>
    photos > 0 ? [[Number(id), { ...(photos > 1 && { slots: photos }), camera }]] : [],
  ),
);
