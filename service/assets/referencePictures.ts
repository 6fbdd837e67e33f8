import type { CaseRow } from "@/videos/profiles/profileRow";
import { legacyImageVideo } from "@/videos/profiles/references/legacyImageVideo";
import { lifeTheatre } from "@/videos/profiles/references/lifeTheatre";
import { wedding } from "@/videos/profiles/references/wedding";
import type { Job, JobOf } from "../../studio/studio";
import { referenceWords } from "./samples/references";
import { sized } from "./videoPictures";

const cases = [lifeTheatre, wedding, legacyImageVideo].flatMap(({ groups }) =>
  groups.flatMap((group) => group.cases),
);

export const isReferenceExample = (prompt: string) => cases.some((one) => one.prompt === prompt);

function examplePictures({ picturesOf, ...example }: CaseRow): [string, Job][] {
  const { id, ratio, prompt, pictures = 0, duration = 5 } = example;
  const [look, ...pair] = referenceWords[id] ?? [];
  if (!look) throw new Error(`nothing says what the example ${id} shows`);
  const wish = { text: look, seed: id };
  const cover: Job = { kind: "picture", ...wish, ...sized(400, ratio) };
  const used = (pair.length > 0 ? pair : [look]).slice(0, pictures).map(
    (text, index): JobOf<"picture"> => ({
      kind: "picture",
      text,
      seed: id + index,
      ...sized(720, pictures === 1 ? ratio : 0.75),
    }),
  );
  const film: Job = {
    kind: "film",
    ...wish,
    script: prompt,
    seconds: duration,
    ...sized(480, ratio),
    // A film of two begins with both.
    ...(pictures === 1 && { pictures: used }),
  };
  const own = picturesOf === undefined || picturesOf === id ? used : [];
  return [
    [`${id}/film.mp4`, film],
    [`${id}/cover.jpg`, cover],
    ...own.map((job, index): [string, Job] => [`${id}/picture-${index}.jpg`, job]),
  ];
}

/** What the examples with the user's own pictures show, by its address below "/references/". */
export const referencePictures = new Map<string, Job>(cases.flatMap(examplePictures));

/** Where a picture lies that an example was made from. */
export function referencePicture(id: number, index: number): string {
  const { picturesOf = id } = cases.find((one) => one.id === id) ?? {};
  return `/references/${picturesOf}/picture-${index}.jpg`;
}
