import type { Creature, OutfitName } from "../animals/pets";
import type { CostumeName } from "../clothes/costumes";
import type { Weave } from "../clothes/fabric";
import type { HeadwearName } from "../clothes/headwear";
import type { LookName } from "../drawings/looks";
import type { HairStyle } from "../figures/hair";
import type { Age, Shape } from "../figures/person";
import type { DanceName, PoseName } from "../figures/poses";
import type { PlayName } from "../films/plays";
import type { Weather } from "../picture/air/air";
import type { MoodName } from "../picture/mood";
import type { StyleName } from "../picture/styles";
import type { Shot } from "../picture/subject";
import type { LandName } from "../places/land";
import type { RoomName } from "../places/rooms";
import type { SettingName } from "../places/settings";
import type { ThingName } from "../things/things";

/**
 * What a word is. A feat is an act that nobody can be shown in, a view from how near something is seen, a style a
 * hand that pictures can be painted in; ideas speak of the picture itself, or of what can only be thought.
 */
// biome-ignore format: what belongs together
export const kinds = [
  "person", "animal", "plant", "food", "thing", "clothing", "hair", "body",
  "place", "hour", "season", "weather", "occasion",
  "act", "feat", "feeling", "colour", "view", "style", "idea",
] as const;
export type Kind = (typeof kinds)[number];

/** Dark, light and grey have no hue. */
export type Tint = number | "white" | "black" | "grey";

/** All that the studio draws for a word. */
export interface Draws {
  /** Who is there, the first in front. */ people?: readonly [Age, ...Age[]];
  /** How old they are. */
  years?: number;
  animal?: Creature;
  /** Other kinds beside it. */
  friends?: readonly Creature[];
  thing?: ThingName;
  setting?: SettingName;
  /** What it adds to a landscape. */
  land?: readonly LandName[];
  room?: RoomName;
  mood?: MoodName;
  weather?: Weather;
  costume?: CostumeName;
  headwear?: HeadwearName;
  /** The pattern of the clothes around it. */
  weave?: Weave;
  /** What animals wear. */
  outfit?: OutfitName;
  hair?: HairStyle;
  /** Dark ones hide the eyes. */
  glasses?: true | "dark" | "mask";
  /** How full it is: 1 is short, 2 is long. */
  beard?: number;
  /** So small that it is wrapped in a cloth. */
  isBaby?: true;
  tint?: Tint;
  shot?: Shot;
  /** How someone stands on a picture, and what they do in a film. */
  pose?: PoseName;
  play?: PlayName;
  dance?: DanceName;
  smile?: number;
  /** It lies there, as only animals do; whoever sleeps has their eyes shut. */
  lies?: true;
  sleeps?: true;
  /** Nobody would look for it in a picture: "站着" is how people are anyway. */
  isPlain?: true;
  /** Rooms aren't furnished so, wherever one lives. */
  isWanted?: true;
  look?: LookName;
  /** The same for a picture that is painted without a look. */
  style?: StyleName;
  /** Nobody is to be seen, only a place. */
  isView?: true;
  shape?: Shape;
  isStrong?: true;
  isBarefoot?: true;
  /** Seen only where the sky is. */
  isSky?: true;
  /** Flies or swims, which people don't. */
  isAfloat?: true;
  isCrystal?: true;
  /** It has a face and limbs, whatever it is. */
  isMascot?: true;
  /** Drops of water stand on what it tells of. */
  isWet?: true;
  /** The subject leaves one side free. */
  isAside?: true;
  /** Things are seen from the front, and not half from the side. */
  isFront?: true;
}

export interface Meaning {
  kind: Kind;
  draws: Draws;
}
