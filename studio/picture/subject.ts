import type { Creature, Pet } from "../animals/pets";
import type { CostumeName } from "../clothes/costumes";
import type { Expression } from "../figures/face";
import type { Person } from "../figures/person";
import type { PoseName } from "../figures/poses";
import type { RoomName } from "../places/rooms";
import type { Colour } from "../renderer/colour";
import type { ThingName } from "../things/things";

/** From the face alone to a small figure in a wide scene. */
export type Shot = "face" | "close" | "half" | "full" | "far";

/** A thing or an animal that is no pet. */
export interface Shown {
  thing: ThingName;
  /** What stands beside it: more of them, or something else. */
  others?: readonly ThingName[];
  /** In the air or in the water. */
  isAfloat?: boolean;
  tint?: Colour;
}

export const isClose = (shot: Shot) => shot === "face" || shot === "close";

export type Subject =
  | {
      kind: "person";
      person: Person;
      shot: Shot;
      pose: PoseName;
      expression: Partial<Expression>;
      holds?: ThingName;
      /** The colour that words give to what they hold or ride. */
      tint?: Colour;
      /** Who stands at their side, children before the others. */
      beside?: readonly Person[];
      pet?: Creature;
      /** They have it in their arms. */
      hugs?: boolean;
      /** It sleeps at their feet. */
      dozes?: boolean;
      /** Too large to be held: it stands there, or carries them. */
      near?: ThingName;
      /** What else there is: on a table before them, on the ground, or further off. */
      laid?: readonly ThingName[];
    }
  | { kind: "garment"; costume: CostumeName }
  | ({ kind: "animal"; shot?: Shot } & Pet)
  | ({ kind: "thing" } & Shown)
  | { kind: "room"; room: RoomName }
  | { kind: "view" };
