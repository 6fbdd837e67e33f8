import { type Colour, mix, tone } from "../renderer/colour";
import {
  ball,
  box,
  form,
  lathe,
  type Material,
  type Part,
  range,
  type Vec,
} from "../renderer/sculpt";
import { birds } from "./birds";
import { cosmetics } from "./cosmetics";
import { crafts } from "./crafts";
import { drinks } from "./drinks";
import { food } from "./food";
import { goods } from "./goods";
import { household } from "./household";
import { leafy, type Make, type Making, white } from "./making";
import { orchard } from "./orchard";
import { plants } from "./plants";
import { props } from "./props";
import { snacks } from "./snacks";
import { shapeToy, type Toy } from "./toys";
import { travel } from "./travel";
import { treats } from "./treats";

/** Every thing that can stand on a podium or lie in a hand. */
export const things = {
  ...birds,
  ...cosmetics,
  ...crafts,
  ...drinks,
  ...food,
  ...goods,
  ...household,
  ...orchard,
  ...plants,
  ...props,
  ...snacks,
  ...travel,
  ...treats,
};

export type ThingName = keyof typeof things | Toy;

const isToy = (name: ThingName): name is Toy => name.includes(" ");

export function shapeThing(name: ThingName, making: Making): Part[] {
  if (isToy(name)) return shapeToy(name);
  const make: Make = things[name];
  return make(making);
}

const vehicles = /^(?:car|van|motorbike|train|plane|toy [🚲🛵🚤⛵🚢🚀🛸🚁🚜🚒🚑🚓🚚])$/u;
export const isVehicle = (name: ThingName) => vehicles.test(name);

/** Animals that fit into a hand. */
export const isSmall = (name: ThingName) =>
  /^beast [🐟🐠🐢🦋🐝🐞🐌🦀🦐🐛🐦🕊🦜🐿🐁🦔🦎🐍🦇🦉🐓🦆]/u.test(name);

/** They stand on the ground, and not on a podium. */
export const isLarge = (name: ThingName) =>
  isVehicle(name) || /^(?:beast|sofa|piano|tree|crane|toy [🎡🎠🎢🏰🗼🗽🌋⛪⛺🪑])/u.test(name);

/** A flat stone, for what stands outdoors. */
export const stone = (wide: number): Part[] => [
  form(ball([0, 0.5, 0], [wide * 1.5, 0.52, wide * 1.1], 0.35), {
    colour: tone(0.62, 0.015, 80),
    soft: 0.4,
  }),
];

/** Round steps for a product to stand on. */
export function podium(colour: Colour, wide: number): Part[] {
  const stone: Material = { colour, soft: 0.3, gloss: 0.1 };
  const step = (size: number, top: number, bottom: number): Part =>
    form(
      lathe(
        [
          [0, top],
          [size * 0.5, top],
          [size * 0.94, top],
          [size, top + 0.01],
          [size + 0.03, top + 0.04],
          [size + 0.03, bottom],
        ],
        60,
      ),
      top === 0 ? stone : { ...stone, colour: mix(colour, white, 0.15) },
    );
  return [step(wide, 0, 0.45), step(wide * 1.45, 0.42, 1.3)];
}

/** What lies and grows around a product: leaves, pearls, blocks or petals. */
export function garnish({ main, accent, random }: Making): Part[] {
  const kind = random.pick(["leaves", "pearls", "blocks"] as const);
  const around = (turn: number, far: number): Vec => [
    Math.sin(turn) * far,
    0.42,
    Math.cos(turn) * far,
  ];
  if (kind === "leaves") {
    return range(9).map((leaf) => {
      const side = leaf % 2 ? 1 : -1,
        up = random.between(0.5, 2.3);
      return leafy(
        tone(random.between(0.42, 0.62), 0.1, random.pick([140, 150, 165])),
        [side * 1.1, 0.4, -0.9],
        [side * random.between(0.5, 1.5), -up - 0.4, random.between(-0.3, 0.5)],
        random.between(0.2, 0.34),
      );
    });
  }
  return range(8).map((piece): Part => {
    const size = random.between(0.1, 0.32),
      [x, y, z] = around(piece * 0.785 + random.between(-0.2, 0.2), random.between(2.05, 2.3));
    const material: Material = {
      colour: random.pick([accent, mix(main, white, 0.5), white]),
      gloss: 0.5,
      mirror: kind === "pearls" ? 0.4 : 0.05,
      soft: 0.3,
    };
    return form(
      kind === "pearls"
        ? ball([x, y - size, z], [size, size, size], 0, 16)
        : box([x, y - size, z], [size, size, size], 0.05),
      material,
    );
  });
}
