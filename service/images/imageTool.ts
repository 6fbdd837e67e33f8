import type { Library } from "../library/library";
import type { Job } from "../studio/jobs";
import type { Examples } from "./examples";

/** A file of the team's library, as tools measure and bind it. */
export type TeamFile = ReturnType<Library["file"]>;

/** What one picture tool wants of the image tasks, which are the same for all of them. */
export interface ImageTool {
  /** How phones name the tool. Drawings go without a name. All that is said of a task repeats it. */
  name: { profileId?: number; purpose?: string };
  /** For the team's ledger and the names of the files. */
  title: string;
  /**
   * Reads a phone's order, or refuses it. `file` gives a file of the team that can be used, `example`
   * measures a picture of the catalogs.
   */
  readOrder(
    fields: unknown,
    file: (id: number) => TeamFile,
    example: Examples,
  ): ImageOrder | Promise<ImageOrder>;
}

export interface ImageOrder {
  model: string;
  prompt: string;
  ratio: string;
  /** The team's pictures that go to the studio. */
  references: TeamFile[];
  /** What the quote says of the order, beside the price. */
  quote: object;
  /** What every record of the task repeats: `input`, and what else the tool's records carry. */
  record: { input: object };
  /** What the studio is to paint; the contents of the references come in their order. */
  paint(seed: number, contents: Uint8Array[]): Job;
}
