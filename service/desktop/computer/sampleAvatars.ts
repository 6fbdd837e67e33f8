import type { Job } from "../../../studio/studio";
import { avatarPictures } from "../../assets/avatarPictures";
import type { Database } from "../../database";
import { type Avatars, type DesktopAvatar, newAvatarId } from "./avatars";

type Face = Pick<DesktopAvatar, "name" | "kind"> & { job: Job };

const photo = (name: string, text: string, seed: number): Face => ({
  name,
  kind: "image",
  job: { kind: "picture", text, seed, width: 900, height: 1600 },
});

/** Painted already where somebody has looked at the films of people who can be made to speak. */
const host = avatarPictures.get("1.mp4");

/** Who is saved in the sample projects for likenesses, one in each. */
const faces: Face[] = [
  photo("店长", "先生 毛衣 客厅 暖光 特写", 11),
  ...(host ? [{ name: "主播", kind: "video", job: host } as const] : []),
  photo("讲解员", "女生 汉服 竹林 特写", 7),
];

/** Stands where other avatars have their key in the media store. */
const keyOf = ({ name }: Face) => `sample-avatar:${name}`;

export const sampleFaces = new Map(faces.map((face) => [keyOf(face), face.job]));

/** Gives each team the faces that a desktop client comes with, once. */
export function createSampleAvatars(database: Database, avatars: Avatars) {
  database.define(
    "create table if not exists desktop_sample_avatars (team_id integer primary key references teams)",
  );

  return function addOnce(teamId: number) {
    if (!database.insertOnce("desktop_sample_avatars", { teamId })) return;
    for (const [index, face] of faces.entries()) {
      const projectId = `project-sample-${teamId}-avatar_reference-${index + 1}`;
      if (!database.find("desktop_projects", { id: projectId })) continue;
      const { name, kind } = face;
      avatars.add({ id: newAvatarId(), teamId, projectId, name, kind, key: keyOf(face) });
    }
  };
}
