import type { Creature, Pet } from "../animals/pets";
import type { CostumeName } from "../clothes/costumes";
import type { Expression } from "../figures/face";
import type { Person } from "../figures/person";
import type { StandName } from "../places/furniture";
import type { RoomName } from "../places/rooms";
import type { Colour } from "../renderer/colour";
import type { Part } from "../renderer/sculpt";
import type { ThingName } from "../things/things";
import type { Word } from "../words/readWish";
import type { Doing } from "./doing";

/** From the face alone to a small figure in a wide scene. */
export type Shot = "face" | "close" | "half" | "full" | "far";

/** A thing or an animal that is no pet. */
export interface Shown {
  thing: ThingName;
  /** What stands beside it: more of them, or something else. */
  others?: readonly ThingName[];
  /** Some of them are on the first, or strewn all over its top. */
  isLaden?: boolean;
  isStrewn?: boolean;
  loads?: readonly ThingName[];
  /** What is told to be in little dishes. */
  small?: readonly ThingName[];
  /** Words ask for one alone. */
  isOne?: boolean;
  /** Birds that sit on a branch. */
  isPerched?: boolean;
  /** In the air or in the water. */
  isAfloat?: boolean;
  /** On the water. */
  swims?: boolean | undefined;
  /** Seen from the front. */
  isFront?: boolean | undefined;
  /** Each of several has a colour of its own; words may tell which. */
  isMixed?: boolean;
  each?: readonly Colour[];
  tint?: Colour;
  /** The colours that words give to what is beside it. */
  tints?: ReadonlyMap<ThingName | undefined, Colour>;
}

export const isClose = (shot: Shot) => shot === "face" || shot === "close";

export type Subject =
  | ({
      kind: "person";
      person: Person;
      shot: Shot;
      expression: Partial<Expression>;
      /** The colours that words give to what they hold or ride. */
      tints?: ReadonlyMap<ThingName | undefined, Colour | undefined>;
      /** Things that were formed after a photo. */
      made?: ReadonlyMap<ThingName, Part[]>;
      /** A small child in their arms. */
      baby?: Person;
      /** Their child sleeps. */
      hasAsleep?: boolean;
      /** Who stands at their side, children before the others. */
      beside?: readonly Person[];
      pet?: Creature;
      /** Beside it. */
      friends?: readonly Creature[];
      /** Their colours, where words tell them. */
      coats?: Pet["coats"];
      /** What it has in its mouth. */
      fetched?: ThingName | undefined;
      /** They have it in their arms. */
      hugs?: boolean;
      /** It sleeps at their feet. */
      dozes?: boolean;
      /** In a tree behind them, and above them. */
      perched?: readonly ThingName[];
      flying?: readonly ThingName[];
      /** What stands around them is on a table, and so may be their animal. */
      hasTable?: boolean;
      isPetUp?: boolean;
      /** What they have with them is in the basket of their bicycle. */
      hasBasket?: boolean;
      /** Around the neck of the first, in its colour. */
      scarf?: Colour;
      /** They are seen from behind. */
      isAway?: boolean;
      /** Which of them speaks, if it isn't the first. */
      speaker?: number;
      /** What the second one has who rides with the first. */
      takes?: Partial<Doing>;
      /** The words that name each of them. */
      called?: readonly (readonly Word[])[];
      /** What each of the others does, if it isn't the same. */
      acts?: readonly Partial<Doing>[];
    } & Doing)
  | { kind: "garment"; costume: CostumeName }
  | ({
      kind: "animal";
      shot?: Shot;
      on?: StandName | "rock";
      /** What lies below it: a keyboard, a cushion. */
      under?: ThingName | undefined;
      /** The colour that words give to what it is on. */
      seat?: Colour | undefined;
      /** It is seen from the side. */
      isAside?: boolean;
    } & Pet)
  | ({ kind: "thing" } & Shown)
  | { kind: "room"; room: RoomName }
  | { kind: "view" };

export type Figure = Extract<Subject, { kind: "person" }>;
export type Animal = Extract<Subject, { kind: "animal" }>;

/** Everyone who stands on a picture, its hero first. */
export const peopleOn = (subject: Subject): Person[] =>
  subject.kind === "person" ? [subject.person, ...(subject.beside ?? [])] : [];
