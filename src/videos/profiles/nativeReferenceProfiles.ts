import { assetOrigin } from "@/core/settings";
import { tools } from "@/home/tools";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { examplesOf, type OrlimExampleCase, type OrlimVideoProfile } from "./orlimVideoProfiles";
import { legacyImageVideo } from "./references/legacyImageVideo";
import { lifeTheatre } from "./references/lifeTheatre";
import type { ReferenceCaseRow, ReferenceTool } from "./references/referenceTool";
import { wedding } from "./references/wedding";

interface ReferencePictures {
  id: number;
  title: string;
  images: string[];
}

export interface NativeReferenceProfile extends Omit<ReferenceTool, "groups"> {
  /** How many pictures a film is made from at most. */
  photos: number;
  exampleGroups: OrlimVideoProfile["exampleGroups"];
  /** The examples and templates whose pictures may stand in a form. */
  cases: ReferencePictures[];
  templates: ReferencePictures[];
}

const media = (id: number, name: string) => `${assetOrigin}/references/${id}/${name}`;

function complete(source: ReferenceCaseRow, categoryId: number): OrlimExampleCase {
  const { pictures = 0, picturesOf = source.id, ...row } = source;
  const imageList = Array.from({ length: pictures }, (_, index) =>
    media(picturesOf, `picture-${index}.jpg`),
  );
  return {
    ...row,
    imageUrl: media(row.id, "cover.jpg"),
    videoUrl: media(row.id, "film.mp4"),
    ...(pictures > 0 && { imageList }),
    categoryId,
  };
}

function withPictures({ groups, ...tool }: ReferenceTool): NativeReferenceProfile {
  const exampleGroups = groups.map(({ cases, ...group }) => ({
    ...group,
    details: cases.map((row) => complete(row, group.id)),
  }));
  return {
    ...tool,
    photos: tools[tool.profileId]?.photos ?? 0,
    exampleGroups,
    cases: examplesOf({ exampleGroups }).map(({ id, name, imageList = [] }) => ({
      id,
      title: name,
      images: imageList,
    })),
    templates: orlimTemplates
      .filter(({ insId }) => insId === tool.profileId)
      .map(({ id, title, imageList = [] }) => ({ id, title, images: imageList })),
  };
}

/** The tools that put the user's own pictures into a film that is shown as an example. */
export const nativeReferenceProfiles = [lifeTheatre, wedding, legacyImageVideo].map(withPictures);

export const nativeReferenceProfile = (profileId: unknown) =>
  nativeReferenceProfiles.find((profile) => profile.profileId === profileId);

export const isNativeReferenceProfile = (value: unknown): value is 300 | 427 | 428 =>
  nativeReferenceProfile(value) !== undefined;
