/** One template as it is written down. All else about it follows from its family and its id. */
interface TemplateRow {
  id: number;
  title: string;
  /** Stands among the popular templates too. */
  hot?: true;
  /** How many pictures a work made from it starts with. */
  references?: number;
  /** Width by height of its sample. */
  ratio?: number;
  duration?: number;
  proportion?: number;
  /** The effect, dance or song that its tool starts with. */
  templateId?: number;
}

/** Templates of one tool that are made alike. Its fields hold for each row that has none of its own. */
export interface TemplateFamily extends Omit<TemplateRow, "id" | "title" | "hot"> {
  insId: number;
  /** The kind of creation, where it isn't the one of the tool. */
  otherSupport?: number;
  categories: number[];
  ratio: number;
  /** Whether its samples are films. */
  isFilm?: boolean;
  mode?: number;
  cfg?: string;
  styleId?: number;
  modelId?: number;
  paramList?: string[];
  rows: TemplateRow[];
}

/** A row with all that its family says of it. */
export type TemplateSource = ReturnType<typeof withFamily>[number];

export const withFamily = ({ rows, ...family }: TemplateFamily) =>
  rows.map((row) => ({ ...family, ...row }));
