import { shapePet } from "../animals/pets";
import { acts } from "../figures/acts";
import { type Pose, same, standing } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, createActor, isChild, type Person } from "../figures/person";
import type { PoseName } from "../figures/poses";
import { stands } from "../places/furniture";
import { indoors } from "../places/indoors";
import { decorOf } from "../places/rooms";
import { type Colour, hex, mix, scale, tone, white } from "../renderer/colour";
import { vecs } from "../renderer/curves";
import { createRandom } from "../renderer/random";
import { ball, box as boxOf, form, type Part, partsOf, tube } from "../renderer/sculpt";
import {
  add,
  between,
  moved,
  type Place,
  placed,
  put,
  setAt,
  stretched,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { inCrystal } from "../things/crystal";
import { heaped, shapeServed, shapeThing, type ThingName } from "../things/things";
import type { Arrangement, Figure, Member } from "./arrangement";
import type { Brief } from "./brief";
import type { Doing } from "./doing";
import { lyingOn } from "./furnish";
import { inHands, type Sides } from "./inHands";
import { kitOf } from "./kit";
import { isClose } from "./subject";

/** Everyone with all that they have and what is around them, to be seen in any pose. */
export function createCompany(
  brief: Brief,
  figure: Figure,
  arrangement: Arrangement,
  zoom: number,
) {
  const { members, pet, friends, tilt } = arrangement;
  const acting = members.map((_, index) => createMember(brief, figure, arrangement, index, zoom));
  const still = standingAbout(brief, figure, arrangement);
  return (told: Pose, expression: Expression) => {
    // Whoever does something else doesn't sleep.
    const awake = figure.acts ? { ...expression, blink: 0 } : expression;
    const all = acting.map((act, index) =>
      act(
        index === 0 || (told.isShared && !figure.acts) ? told : members[index]!.pose,
        index === 0 ? expression : awake,
      ),
    );
    const animal = pet ? petAt(pet, brief, figure, told, zoom) : [];
    const [next, ...rest] = figure.friends ?? [];
    const others =
      friends && next
        ? petAt(
            friends,
            brief,
            {
              ...figure,
              pet: next,
              friends: rest,
              coats: figure.coats?.slice(1),
              fetched: undefined,
              hugs: false,
            },
            told,
            zoom,
          )
        : [];
    const parts = all.flatMap((one) => one.parts);
    return {
      parts: placed([...parts, ...still, ...animal, ...others], tilt),
      /** Where heads from photos belong. */
      heads: all.flatMap(({ wear, head }) => (wear ? [{ wear, place: within(tilt, head) }] : [])),
    };
  };
}

/** A thing in the colour that words give to it. */
function thingOf(
  name: ThingName,
  { colours, seed, crystal, isBirthday }: Brief,
  { tints }: Figure,
  shape = shapeThing,
  rolled?: number,
): Part[] {
  const tint = tints?.get(name);
  const own = tint && { main: tint };
  const parts = shape(name, {
    ...colours,
    ...own,
    tint,
    isBirthday,
    rolled,
    random: createRandom(seed),
  });
  return crystal === name ? inCrystal(parts, colours.main) : parts;
}

/** Tables, and all that nobody has in their hands. */
function standingAbout(brief: Brief, figure: Figure, { items, boards }: Arrangement): Part[] {
  const random = () => createRandom(brief.seed);
  const decor = decorOf(brief.colours, random());
  return [
    ...items.flatMap(({ name, place }) => placed(thingOf(name, brief, figure, shapeServed), place)),
    ...boards.flatMap(({ name, place, top: high, wide }) => {
      // Nobody has a counter under the sky.
      const own = name === "counter" && !(brief.setting in indoors) ? "table" : name;
      const { parts, top, half } = stands[own](decor, random());
      // Low ones for children are as deep as others.
      const tall = high / top,
        size = Math.max(tall, 2.5);
      const long = (wide ?? Math.min(half[0] * size, 4.4)) / half[0];
      return placed(parts, within(place, stretched(long, tall, size)));
    }),
  ];
}

/** One of them with what they have, wherever their hands are. */
function createMember(
  brief: Brief,
  figure: Figure,
  { members, pet }: Arrangement,
  index: number,
  zoom: number,
) {
  const member = members[index]!;
  // "快递员把箱子交给抱着宝宝的妈妈": she has it.
  const isHugging = ({ pose }: Partial<Doing>) => pose === "hug";
  const bearer = isHugging(figure) ? 0 : (figure.acts?.findIndex(isHugging) ?? -1) + 1;
  const { baby } = index === bearer ? figure : {};
  const { person, build, place, pose: own, way, doing } = member;
  const { near, holds, also } = doing;
  const actor = createActor(person, zoom, isClose(figure.shot));
  // Small ones sit higher at a table than they would on the floor.
  const soleY = buildOf(figure.person).soleY - put(place, [0, 0, 0])[1];
  const kitAt = (rolled?: number) =>
    kitOf(
      own,
      { ...build, soleY },
      brief,
      actor.skin,
      near && thingOf(near, brief, figure, shapeThing, rolled),
    );
  const kit = kitAt();
  const hold = (name: ThingName | undefined, pose: Partial<Pose> = {}) => {
    const made = name && thingOf(name, brief, figure);
    const full = made && doing.inside && name === holds;
    const parts = full ? heaped(made, [thingOf(doing.inside!, brief, figure)]) : made;
    return name && parts && inHands(name, parts, pose, build, actor.skin);
  };
  // They stand on a board.
  const held = own.on === "board" ? undefined : hold(holds, own);
  const tool = hold(own.tool),
    second = hold(also);
  // Whoever is helped into a scarf has it then.
  const { scarf } = index === (members[0].pose.tends ? 1 : 0) ? figure : {};
  const wool = scarf && { main: scarf, accent: scarf, random: createRandom(1) };
  const warm =
    wool && inHands("scarf", shapeThing("scarf", wool), { hips: own.hips }, build, actor.skin);
  const { hasAsleep } = figure;
  const child = baby && carried(baby, zoom, doing.pose, own.on === "seat", hasAsleep);
  // At a table for grown-ups children stand on a box.
  const step = (soleY - build.soleY) / 2;
  const box =
    step > 0.4 && !own.on
      ? [form(boxOf([0, build.soleY + step, 0], [1.5, step, 1.1], 0.08), crate)]
      : [];
  const isOnSwing = own.on === "swing";
  const grips = [
    isOnSwing || Boolean(second),
    isOnSwing || [held, tool].some((one) => /fist|lips/.test(one?.grip ?? "")),
  ] as const;
  return (told: Pose, expression: Expression) => {
    const pose = settled(member, told);
    const lying = lyingOn(own, build);
    const { parts, feet, head, ...body } = actor.pose({ ...pose, grips }, expression);
    const [left, right] = [put(lying, body.hands[0]), put(lying, body.hands[1])];
    const hands = [left, right] as const;
    const facing = (pose.facing ?? 0) * way;
    const all = [
      ...(holds === "leash" && pet ? [leash(right, put(turned(-facing), put(pet, NECK)))] : []),
      ...placed(partsOf(`${index}`, parts), lying),
      ...[held, tool].flatMap((one) => one?.at(hands) ?? []),
      ...(second?.at([right, left]) ?? []),
      ...(warm?.at(hands) ?? []),
      ...box,
      ...(child?.(hands) ?? []),
      ...(near === "toy 🚲" && pose.rolled ? kitAt(pose.rolled) : kit)(feet),
    ];
    const stood = within(place, turned(facing));
    return {
      parts: placed(all, stood),
      head: within(stood, within(lying, head)),
      wear: person.worn,
    };
  };
}

/** Where an animal has its collar. */
const NECK: Vec = [0, 1.05, 0.5];
const leash = (hand: Vec, neck: Vec) =>
  form(tube([hand, add(between(hand, neck, 0.5), [0, 0.7, 0]), neck], 0.05), {
    colour: hex("#c8201c"),
  });

/** Whoever sits, rides or has their hands full goes on with it, whatever else they do. */
function settled({ pose: own }: Member, told: Pose): Pose {
  const { on, at, grip, isMet, isJoined, tends, hips, feet, facing = 0 } = own;
  // Children squat as low as their legs are long.
  const isLow = hips.move[1] > 2;
  if (!on && !at && !grip && !isMet && !isJoined && !tends && !isLow) return told;
  const [left, right] = own.hands;
  const hands =
    on && !grip && !at
      ? told.hands
      : ([between(left, told.hands[0], 0.07), between(right, told.hands[1], 0.07)] as const);
  // Whoever walks goes on with their hands full.
  if (told.isShared && !on && !at && !isMet && !isLow) return { ...told, hands };
  const isHolding = /mount|swing/.test(on ?? "");
  const round = on === "mount" ? treading(feet, told.rolled) : feet;
  return { ...told, hips, feet: round, hands: isHolding ? own.hands : hands, facing };
}

/** Feet on pedals go round with them; on a horse or a scooter both are as high, and stay there. */
function treading([left, right]: Pose["feet"], rolled = 0): Pose["feet"] {
  const [x, y, z] = between(left, right, 0.5);
  const far = (right[1] - left[1]) / 2;
  const round = (side: number): Vec => [
    x,
    y + side * far * Math.cos(rolled),
    z + side * far * Math.sin(rolled),
  ];
  return far === 0 ? [left, right] : [round(-1), round(1)];
}

/** An animal that looks where its friend looks: on the floor, in their arms, or running at their side. */
function petAt(
  place: Place,
  { colours, seed }: Brief,
  { pet: animal, friends, coats, fetched, tints, hugs, dozes, isAboard, pose: own, legs }: Figure,
  { head: [yaw, , roll], feet, facing = 0, isShared }: Pose,
  detail: number,
): Part[] {
  if (!animal) return [];
  const making = { ...colours, random: createRandom(seed) };
  const isOnTheWay = isShared && !hugs && !isAboard && /walk|lead|run|ride/.test(`${own} ${legs}`);
  const gait = isOnTheWay && !dozes ? stepsOf(feet) : undefined;
  const pose = {
    wave: 0,
    blink: dozes ? 1 : 0,
    head: [yaw * 0.6, 0.03, -roll] as const,
    gait,
    lies: dozes,
  };
  const carrying = fetched && { beside: [fetched], holds: "mouth" as const, tints };
  const pet = { animal, friends: hugs ? [] : friends, coats, ...carrying };
  const parts = partsOf(animal, shapePet(pet, making, seed, pose, detail));
  return placed(parts, within(place, turned(gait === undefined ? -0.2 : facing)));
}

/** How many steps someone has made, by the place of their left foot. */
function stepsOf([[, up, ahead]]: Pose["feet"]): number {
  const part = Math.max(-1, Math.min(1, ahead / 1.35));
  const rest = Math.sqrt(1 - part * part);
  return Math.atan2(part, up > 0 ? rest : -rest) / (2 * Math.PI);
}

/** How a child sits on someone's back or shoulders. */
const loads: Partial<Record<PoseName, Partial<Pose> & { place: Place }>> = {
  bear: {
    hands: same([-0.15, 0.25, 0.95]),
    feet: same([1.9, 1.4, 2.3]),
    place: setAt([1.15, -0.35, -1], 0, 0, 0.22, 0.84),
  },
  hoist: {
    hands: same([0.9, 0, 0.2]),
    feet: same([0.6, 0.3, 0.4]),
    place: setAt([0, -3.9, -0.3], 0, 0, 0, 0.62),
  },
  shoulder: {
    hands: same([0, 0.75, 0.6]),
    feet: same([1.5, 0.1, 1.5]),
    place: setAt([0, -2.9, -0.55], 0, 0, 0, 0.72),
  },
};

const crate = { colour: tone(0.6, 0.08, 60), gloss: 0.2 };

const jeans = tone(0.66, 0.08, 240);

/** A cloth around the head and the body of a baby, narrow at its feet, one edge laid over the other. */
function swaddled(main: Colour): Part[] {
  const wool = { colour: main, fuzz: 0.6, soft: 0.4 };
  const hem = { ...wool, colour: scale(main, 0.7) };
  const wide = (at: number) => 1.75 - 0.85 * at ** 1.6 - 0.5 * Math.max(0, 0.15 - at) * 4;
  return [
    form(
      tube(vecs`0 0.8 0.1, 0 2.6 0.3, 0 4.6 0.3, 0 6 0.2`, wide, { rows: 30, flat: 0.85 }),
      wool,
    ),
    form(ball([0, 5.9, 0.2], [0.9, 0.5, 0.75]), wool),
    form(ball([0, -0.15, -0.5], [1.25, 1.35, 1], 0.1, 30), wool),
    form(tube(vecs`-1.5 1.1 0.9, -0.4 2.2 1.75, 0.7 3.4 1.5, 1.3 4.4 0.5`, 0.14), hem),
    form(tube(vecs`1.5 1.1 0.9, 0.7 1.7 1.6, -0.2 2.4 1.8`, 0.14), hem),
  ];
}

/** A child on someone's back, or held before the chest; a small one is wrapped in a cloth. */
function carried(
  someone: Person,
  zoom: number,
  by: PoseName = "hug",
  isOnLap = false,
  isAsleep = someone.isBaby,
) {
  const face = { ...calm, smile: 0.8, blink: isAsleep ? 1 : 0 };
  // Nobody sits on a back in a long coat; and dark legs beside a face would be taken for hair.
  const colours = { ...someone.colours, second: jeans };
  // Knees may show through a cloth.
  const cloth = mix(someone.colours.main, white, 0.55);
  const wrapped = { ...colours, main: cloth, second: cloth };
  const child: Person = loads[by]
    ? { ...someone, costume: "tee", colours }
    : someone.isBaby
      ? { ...someone, costume: "tee", colours: wrapped }
      : someone;
  const { pose } = createActor(child, zoom, false);
  const load = loads[by];
  if (load) {
    const { parts } = pose({ ...standing, ...load }, face);
    const size = turned(0, 0, 0, isChild(child.age) ? 1 : 1.25);
    return () => placed(parts, within(load.place, size));
  }
  const { isBaby } = child;
  // The smallest draw up their legs.
  const curled = { ...standing, feet: same([0, 3.5, 0]) };
  const own = { ...(isBaby ? curled : acts.sit(0)), hands: same([-0.1, 0.4, 0.4]) };
  const { parts } = pose(own, face);
  if (isBaby) parts.push(...swaddled(cloth));
  const held = isBaby
    ? setAt([0.9, -0.7, 0.25], -0.2, 0.1, 1.05, 0.46)
    : isOnLap
      ? setAt([0.3, -3.4, -0.2], -0.3, 0, 0, 0.62)
      : setAt([0.75, -4.1, 0.5], -0.5, 0, 0.08, 0.62);
  return ([left, right]: Sides): Part[] =>
    placed(parts, within(moved(...between(left, right, 0.5)), held));
}
