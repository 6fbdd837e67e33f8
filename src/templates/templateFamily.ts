/** One template as it is written down. All else about it follows from its family and its id. */
export interface TemplateRow {
  id: number;
  title: string;
  /** What its sample shows, in words that the studio knows. */
  look: string;
  /** Another number gives another picture of the same words. */
  seed?: number;
  /** Stands among the popular templates too. */
  hot?: true;
  /** What the pictures show that a work made from it starts with. */
  references?: string[];
  /** What its film shows after that, in words. */
  scenes?: string[];
  /** Width by height of its sample. */
  ratio?: number;
  duration?: number;
  proportion?: number;
  /** The effect, dance or song that its tool starts with. */
  templateId?: number;
}

/** Templates of one tool that are made alike. Its fields hold for each row that has none of its own. */
export interface TemplateFamily
  extends Omit<TemplateRow, "id" | "title" | "look" | "seed" | "hot"> {
  insId: number;
  /** The kind of creation, where it isn't the one of the tool. */
  otherSupport?: number;
  categories: number[];
  ratio: number;
  sample: TemplateSample;
  mode?: number;
  cfg?: string;
  styleId?: number;
  modelId?: number;
  paramList?: string[];
  rows: TemplateRow[];
}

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
  /** One scene turns into another. */
  "passing",
  /** The figure goes with the wind. */
  "parting",
] as const;
export type FilmSample = (typeof films)[number];

/** A film, a picture, or a page that puts type or several pictures together. */
export type TemplateSample =
  FilmSample | "picture" | "surname" | "poster" | "comic" | "exposure" | "card" | "petals";

export const isFilm = (sample: TemplateSample): sample is FilmSample =>
  films.some((film) => film === sample);

/** A row with all that its family says of it. */
export type TemplateSource = ReturnType<typeof withFamily>[number];

export const withFamily = ({ rows, ...family }: TemplateFamily) =>
  rows.map((row) => ({ ...family, ...row }));
