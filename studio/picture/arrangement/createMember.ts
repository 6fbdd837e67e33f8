import type { Pose, Sides } from "../../figures/body";
import type { Expression } from "../../figures/face";
import { buildOf, createActor } from "../../figures/person";
import { mix, tone, white } from "../../renderer/colour";
import { createRandom } from "../../renderer/random";
import { box, form, type Material, type Part, partsOf } from "../../renderer/sculpt";
import { between, placed, put, turned, type Vec, within } from "../../renderer/space";
import { inCrystal } from "../../things/crystal";
import { isVessel } from "../../things/filled";
import { isFurniture, shapeThing, type ThingName } from "../../things/things";
import type { Arrangement, Member } from "../arrangement";
import type { Brief } from "../brief";
import { inHands, isGrasped } from "../inHands";
import { type Touch, touching } from "../reaching";
import { type Figure, isClose } from "../subject";
import { COLLAR, cape, cords, leash } from "./care";
import { carried } from "./child";
import { kitOf, ladderFor, stoolFor } from "./kit";
import { lyingOn } from "./poseOf";

/** A thing in the colour that words give to it. */
export function thingOf(
  name: ThingName,
  { colours, seed, crystal, isBirthday }: Brief,
  { tints, made }: Figure,
  shape = shapeThing,
  rolled?: number,
): Part[] {
  const formed = made?.get(name);
  if (formed) return partsOf(name, formed);
  const tint = tints?.get(name);
  const own = tint && { main: tint };
  // Nobody sits on a sofa in its own colour.
  const usual = isFurniture(name) ? { ...colours, main: mix(colours.accent, white, 0.3) } : colours;
  const parts = shape(name, {
    ...usual,
    ...own,
    tint,
    tints,
    isBirthday,
    rolled,
    random: createRandom(seed),
  });
  return crystal === name ? inCrystal(parts, colours.main) : parts;
}

/** All that someone has, each to be drawn wherever their hands are. */
function holdingsOf(
  { pose: own, build, doing }: Member,
  brief: Brief,
  figure: Figure,
  skin: Material,
  isScarfed: boolean,
) {
  const { holds, also, inside } = doing;
  const hold = (name: ThingName | undefined, pose: Partial<Pose> = {}) => {
    // On a pole all is carried in baskets.
    const isLoose = pose.grip === "yoke" && name && !isVessel(name);
    const content = isLoose ? name : inside;
    const full = content && name === holds ? (`${content} in basket` as const) : name;
    const parts = full && thingOf(full, brief, figure);
    return name && parts && inHands(name, parts, pose, build, skin);
  };
  const line = own.tends && holds && cords[holds];
  // They stand on a board.
  const held = own.on === "board" || own.tool === holds || line ? undefined : hold(holds, own);
  const [tool, second] = [hold(own.tool, { on: own.on }), hold(also, { hips: own.hips })];
  const wool = isScarfed &&
    figure.scarf && { main: figure.scarf, accent: figure.scarf, random: createRandom(1) };
  const warm = wool && inHands("scarf", shapeThing("scarf", wool), { hips: own.hips }, build, skin);
  const isOnSwing = own.on === "swing";
  const [left, right] = own.grips ?? [false, false];
  return {
    grips: [
      isOnSwing || Boolean(second) || left,
      isOnSwing || [held, tool].some((one) => isGrasped(one?.grip)) || right,
    ] as const,
    at: ([left, right]: Sides): Part[] => [
      ...[held, tool, warm].flatMap((one) => (one ? one.at([left, right]) : [])),
      ...(second?.at([right, left]) ?? []),
      ...(line?.([left, right], build) ?? []),
    ],
  };
}

/** Who of them has the child: "快递员把箱子交给抱着宝宝的妈妈". */
const bearerOf = ({ pose, acts = [] }: Figure) =>
  pose === "hug" ? 0 : acts.findIndex((act) => act.pose === "hug") + 1;

/** One of them with what they have, wherever their hands are. */
export function createMember(
  brief: Brief,
  figure: Figure,
  { members, pet }: Arrangement,
  index: number,
  zoom: number,
) {
  const member = members[index]!;
  const { person, build, place, pose: own, way, doing } = member;
  const { near, holds } = doing;
  const actor = createActor(person, zoom, isClose(figure.shot));
  // Small ones sit higher at a table than they would on the floor.
  const soleY = buildOf(figure.person).soleY - put(place, [0, 0, 0])[1];
  const kitAt = (rolled?: number) => {
    const made = near ? thingOf(near, brief, figure, shapeThing, rolled) : [];
    return kitOf(own, { ...build, soleY }, brief, actor.skin, near, made);
  };
  const kit = kitAt();
  // Whoever is helped into a scarf has it then.
  const isScarfed = index === (members[0].pose.tends ? 1 : 0);
  const holdings = holdingsOf(member, brief, figure, actor.skin, isScarfed);
  const baby = index === bearerOf(figure) ? figure.baby : undefined;
  const child = baby && carried(baby, zoom, doing.pose, own.on === "seat", figure.hasAsleep);
  const below = standFor(member, soleY);
  const isShorn = index === 1 && members[0].pose.tends && figure.holds === "toy ✂";
  if (isShorn) below.push(cape(build, own, brief.colours.accent));
  return (told: Pose, expression: Expression, touch?: Touch) => {
    const usual = settled(member, told);
    const pose = touch ? touching(member, usual, touch) : usual;
    const lying = lyingOn(own, build);
    const body = actor.pose({ ...pose, grips: holdings.grips }, expression);
    const [left, right] = [put(lying, body.hands[0]), put(lying, body.hands[1])];
    const facing = (pose.facing ?? 0) * way;
    const all = [
      ...(holds === "leash" && pet ? [leash(right, put(turned(-facing), put(pet, COLLAR)))] : []),
      ...placed(partsOf(`${index}`, body.parts), lying),
      ...holdings.at([left, right]),
      ...below,
      ...(child?.([left, right]) ?? []),
      ...(near === "toy 🚲" && pose.rolled ? kitAt(pose.rolled) : kit)(body.feet),
    ];
    const stood = within(place, turned(facing));
    return {
      parts: placed(all, stood),
      head: within(stood, within(lying, body.head)),
      hold: put(stood, between(left, right, 0.5)),
      wear: person.worn,
    };
  };
}

/** Their ladder, or the box on which children stand at a table for grown-ups. */
function standFor({ build, pose: { on, feet } }: Member, soleY: number): Part[] {
  if (on) return on !== "ladder" ? [] : feet[0][2] === 0 ? stoolFor(build) : ladderFor(build);
  const step = (soleY - build.soleY) / 2;
  return step > 0.4 ? [form(box([0, build.soleY + step, 0], [1.5, step, 1.1], 0.08), crate)] : [];
}

const crate = { colour: tone(0.6, 0.08, 60), gloss: 0.2 };

/** Whoever sits, rides or has their hands full goes on with it, whatever else they do. */
function settled({ pose: own }: Member, told: Pose): Pose {
  if (told.isOwn) return told;
  if (own.isWatching) return { ...told, head: own.head, facing: own.facing ?? 0 };
  const { on, at, grip, isMet, isJoined, tends, hips, feet, facing = 0 } = own;
  // Children squat as low as their legs are long.
  const isLow = hips.move[1] > 2;
  if (!on && !at && !grip && !isMet && !isJoined && !tends && !isLow) return told;
  const [left, right] = own.hands;
  const hands =
    on && !grip && !at && !isJoined
      ? told.hands
      : ([between(left, told.hands[0], 0.07), between(right, told.hands[1], 0.07)] as const);
  // Whoever walks goes on with their hands full.
  if (told.isShared && !on && !at && !isMet && !isLow) return { ...told, hands };
  const isHolding = /mount|deck|swing/.test(on ?? "");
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
