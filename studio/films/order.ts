import type { DanceName } from "../figures/poses";
import type { LayoutName } from "../pages/layouts";
import type { Wish } from "../picture/brief";
import type { Finish } from "../sounds/mix";
import type { Caption, Letters } from "./captions";

/** Something that the studio painted, as a picture or as a page. */
export type Painted = Wish & { layout?: LayoutName; title?: string };

/** What happens in a film. */
export type Action = {
  seconds: number;
  /** Dances to the music. */
  dance?: DanceName;
  /** Says this; the film is as long as the speech. */
  speech?: string;
  sings?: boolean;
  /** What it shows after its first picture, in words; its people stay the same. */
  scenes?: readonly string[];
  /** How one scene becomes the next. */
  change?: "magic" | "fade";
  /** What can be read at its foot, one line after the other. */
  lines?: readonly string[];
  /** What a user wants to see, in their own words. It decides what happens and what is said. */
  script?: string;
  /**
   * What the script's film shows: photos, or what was painted in the words it was painted from. With the
   * change "fade" it begins with the first and ends with the last, otherwise all come together.
   */
  pictures?: readonly (Uint8Array | Painted)[];
  /** Whoever is on the photos plays in the story, the first of them its hero. */
  casts?: true;
  /** What the photo shows that the script tells of. Whoever else is told of is seen with goods, or in the shop. */
  sells?: "goods" | "shop";
  /** A story that is told over finished pictures. It decides how long the film is. */
  narration?: Narration;
};

/** A part of a story, with its picture. */
export interface Told {
  picture: Uint8Array;
  /** What it shows; snow and rain fall in the film too. */
  text: string;
  seconds: number;
  /** The file of its narration, which begins with it. */
  sound?: Uint8Array;
  /** By the seconds of this part. */
  captions: readonly Caption[];
  /** Whole sentences, where they are known. */
  said?: readonly Caption[];
}

export type Narration = Pick<Finish, "music" | "musicVolume"> & {
  parts: readonly Told[];
  letters?: Letters;
};

export type Film = Wish & Action;
