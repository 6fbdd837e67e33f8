/** For tools whose users set options: the instruction is written from them. */
interface EditOptions {
  first(): object;
  read(value: unknown): object;
  /** An order has to be complete; a form may still lack something. */
  describe(options: unknown, isOrder: boolean): string;
}

/** A tool that changes one photo as it is told. App and service both read it. */
export interface EditTool {
  profileId: number;
  /** What the service calls it. Records name it, so it never changes. */
  title: string;
  /** What it does, as its pages call it. */
  noun: string;
  options?: EditOptions;
  /** How long the instruction in a form can be. */
  mostCharacters?: number;
  /** Checks the larger canvas, for tools that give the photo one. It counts as a second picture. */
  readCanvas?(given: unknown, photo: PhotoSize, options: unknown): PhotoSize;
  /** It makes a page of the photo, with words to read. */
  isPage?: true;
}

interface PhotoSize {
  width: number;
  height: number;
}

/** How many pictures a model has to take. */
export const picturesOf = ({ readCanvas }: EditTool) => (readCanvas ? 2 : 1);
