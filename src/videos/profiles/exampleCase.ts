import { assetOrigin } from "@/core/settings";
import type { CaseRow } from "./profileRow";

/** A finished film that shows what a tool can do, with all that it was made from. */
export interface OrlimExampleCase {
  id: number;
  name: string;
  prompt: string;
  imageUrl: string;
  videoUrl: string;
  /** The pictures that it was made from, in their order. */
  imageList?: string[];
  categoryId: number;
  /** Width by height of the cover. */
  ratio: number;
  duration?: number;
  proportion?: number;
}

export interface ExampleGroup {
  id: number;
  name: string;
  details: OrlimExampleCase[];
}

interface GroupRow {
  id: number;
  name: string;
  cases: CaseRow[];
}

/** Completes a group of examples with their addresses on one of the shelves of media. */
export function exampleGroup({ cases, ...group }: GroupRow, shelf: "videos" | "references") {
  const media = (id: number, name: string) => `${assetOrigin}/${shelf}/${id}/${name}`;

  function complete({ pictures = 0, picturesOf, ...row }: CaseRow): OrlimExampleCase {
    const imageList = Array.from({ length: pictures }, (_, index) =>
      media(picturesOf ?? row.id, `picture-${index}.jpg`),
    );
    // A film between two pictures is shown by its first.
    const [first] = shelf === "videos" && pictures === 2 ? imageList : [];
    return {
      ...row,
      imageUrl: first ?? media(row.id, "cover.jpg"),
      videoUrl: media(row.id, "film.mp4"),
      ...(pictures > 0 && { imageList }),
      categoryId: group.id,
    };
  }

  return { ...group, details: cases.map(complete) };
}

export const examplesOf = ({ exampleGroups }: { exampleGroups: ExampleGroup[] }) =>
  exampleGroups.flatMap(({ details }) => details);
