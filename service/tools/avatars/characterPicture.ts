import { readFile } from "node:fs/promises";
import type * as v from "valibot";
import type { characterChoice } from "@/avatars/photo/film/photoAvatarTool";
import { photoCharacter } from "@/avatars/photo/photoCharacters";
import { isPhoto } from "@/paid/photoFiles";
import { jobAt } from "../../assets/shelves";
import type { TeamFile, Workshop } from "../../orders/family";
import { exampleFingerprint, pictureFingerprint, usedFile } from "../../orders/usedFile";
import { refuse } from "../../refusal";

interface Character {
  /** What phones are told of it. */
  image: Record<string, unknown> & { sha256: string };
  originalCharacter?: { id: number; name: string; speakerId: number };
  /** The photo, where it is the team's. */
  files: TeamFile[];
  read(): Promise<Uint8Array>;
}

/** Finds the face that is to speak. */
export const findCharacter = (choice: v.InferOutput<typeof characterChoice>, workshop: Workshop) =>
  choice.kind === "file"
    ? ofTeam(usedFile(workshop, choice.fileId, "角色照片"))
    : ofCatalog(choice.id, workshop);

const ofTeam = (photo: TeamFile): Character => ({
  image: measurePhoto(photo),
  files: [photo],
  read: () => readFile(photo.path),
});

const again = "请换一张照片，或先在相册里编辑后重新添加";

/** Refuses a photo that no character can be made of, with what would help. */
export function measurePhoto(photo: TeamFile) {
  const { record, width, height } = photo;
  if (!isPhoto(record)) refuse(400, `角色照片需为10MB以内的PNG或JPEG图片，${again}`);
  if (Math.min(width, height) < 400 || Math.max(width, height) > 7000)
    refuse(400, `角色照片的宽和高需在400至7000像素之间，当前为${width}×${height}，${again}`);
  return pictureFingerprint(photo);
}

async function ofCatalog(id: number, { example, draw }: Workshop): Promise<Character> {
  const character = photoCharacter(id);
  const job = jobAt(`/characters/${id}.jpg`);
  if (!character || !job || !("width" in job)) return refuse(409, "所选角色已下架，请重新选择");
  const { name, speakerId } = character;
  const source = { kind: "photo-avatar", id, index: 0 };
  const measures = await example(job);
  return {
    image: exampleFingerprint(source, measures),
    originalCharacter: { id, name, speakerId },
    files: [],
    read: () => draw(job),
  };
}
