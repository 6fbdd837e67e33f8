import { posterExamples } from "@/pictures/poster/posterExamples";
import type { Job } from "../../studio/studio";

/** Every picture of the poster page, by its address below "/poster/". */
export const posterPictures = new Map<string, Job>(
  posterExamples.map(({ id, prompt }) => [
    `${id}.jpg`,
    { kind: "poster", text: prompt, seed: id, width: 600, height: 800 },
  ]),
);
