import type { TemplateSource } from "@/templates/templateFamily";
import type { JobOf } from "../../studio/studio";
import { dramas } from "./samples/dramas";
import { goods } from "./samples/goods";
import { motions } from "./samples/motions";
import { people } from "./samples/people";
import { pictures } from "./samples/pictures";
import { portraits } from "./samples/portraits";
import { stories } from "./samples/stories";
import { words } from "./samples/words";

/** Films by what happens in them. */
const films = [
  "film",
  /** Sells what its first reference shows. */
  "offer",
  "drama",
  "story",
  "dance",
  "song",
  "speech",
  /** Several pictures become one film. */
  "blend",
  /** The figure becomes another. */
  "change",
  /** The figure becomes one of clay. */
  "clay",
  /** One scene turns into another. */
  "passing",
  /** The figure goes with the wind. */
  "parting",
] as const;
export type FilmKind = (typeof films)[number];

/** A film, a picture, or a page that puts type or several pictures together. */
type SampleKind = FilmKind | "picture" | "poster" | JobOf<"page">["layout"];

export const isFilm = (kind: SampleKind): kind is FilmKind => films.some((film) => film === kind);

/** What a sample shows, all in words that the studio knows. */
interface SampleWords {
  look: string;
  /** It is chosen for its clothes, so nobody keeps their own. */
  isWorn?: true;
  /** Another number gives another picture of the same words. */
  seed?: number;
  /** What the pictures show that a work made from it starts with. */
  references?: string[];
  /** What its film shows after that. */
  scenes?: string[];
}

/** Samples that are made alike, by the id of their template or portrait style. */
export interface SampleFamily<Kind = SampleKind> {
  kind: Kind;
  samples: Record<number, SampleWords>;
}

function finder<Kind>(families: SampleFamily<Kind>[]) {
  const samples = new Map(
    families.flatMap(({ kind, samples }) =>
      Object.entries(samples).map(([id, words]) => [Number(id), { kind, ...words }]),
    ),
  );
  return (id: number) => {
    const sample = samples.get(id);
    if (!sample) throw new Error(`nothing says what the sample of ${id} shows`);
    return sample;
  };
}

export const portraitSample = finder(portraits);
const findSample = finder<SampleKind>([
  ...dramas,
  ...goods,
  ...motions,
  ...people,
  ...pictures,
  ...portraits,
  ...stories,
  ...words,
]);

/** What the sample of a template shows, with what the catalog says of it. */
export const templateSample = ({ id, title, ratio }: TemplateSource) => ({
  id,
  title,
  ratio,
  ...findSample(id),
});
export type TemplateSample = ReturnType<typeof templateSample>;
