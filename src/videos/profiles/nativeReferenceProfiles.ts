import { tools } from "@/home/tools";
import { type OrlimTemplate, orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { type ExampleGroup, exampleGroup, examplesOf, type OrlimExampleCase } from "./exampleCase";
import { legacyImageVideo } from "./references/legacyImageVideo";
import { lifeTheatre } from "./references/lifeTheatre";
import type { ReferenceTool } from "./references/referenceTool";
import { wedding } from "./references/wedding";

export interface NativeReferenceProfile extends Omit<ReferenceTool, "groups"> {
  /** How many pictures a film is made from at most. */
  photos: number;
  exampleGroups: ExampleGroup[];
  /** The examples and templates whose pictures may stand in a form. */
  cases: OrlimExampleCase[];
  templates: OrlimTemplate[];
}

function withPictures({ groups, ...tool }: ReferenceTool): NativeReferenceProfile {
  const exampleGroups = groups.map((group) => exampleGroup(group, "references"));
  return {
    ...tool,
    photos: tools[tool.profileId]?.photos ?? 0,
    exampleGroups,
    cases: examplesOf({ exampleGroups }),
    templates: orlimTemplates.filter(({ insId }) => insId === tool.profileId),
  };
}

/** The tools that put the user's own pictures into a film that is shown as an example. */
export const nativeReferenceProfiles = [lifeTheatre, wedding, legacyImageVideo].map(withPictures);

export const nativeReferenceProfile = (profileId: unknown) =>
  nativeReferenceProfiles.find((profile) => profile.profileId === profileId);
