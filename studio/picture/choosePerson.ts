import { type Creature, sizeOf } from "../animals/pets";
import type { Pose } from "../figures/body";
import { isChild, type Person } from "../figures/person";
import { poses } from "../figures/poses";
import type { Random } from "../renderer/random";
import { holdOf } from "../things/holding";
import type { ThingName } from "../things/things";
import type { Word } from "../words/readWish";
import { drawn } from "../words/seen";
import { coatsOf, isLap } from "./casting/creatures";
import { dresserOf } from "./casting/dresser";
import { actsBeside, type Party, partyOf, takenBy, togetherOf } from "./casting/party";
import { type Named, sexed } from "./casting/people";
import { isWatching, needsRoom, shotOf } from "./casting/shots";
import { tintsIn } from "./casting/still";
import { type Doing, idle } from "./doing";
import { dyed } from "./schemes";
import { fruitOf, isAt, thingsAt } from "./spots";
import { type Figure, isClose } from "./subject";
import { forMen, tellsOf } from "./wardrobe";

/** Whom a picture shows, with all that they do, have and wear. */
export function choosePerson(
  told: readonly Word[],
  random: Random,
  everyone: readonly Named[],
  hasSight = false,
): Figure {
  const isUp = (word: Word) => word.draws.thing && (isAt("tree")(word) || isAt("sky")(word));
  const words = told.filter((word) => !isUp(word));
  const [first = { age: "woman" as const, names: [] }, ...all] = everyone.map(suited(words));
  const party = partyOf(words, [first, ...all]);
  const { others, baby, pet, friends, own, fetched, dozes } = party;
  const sleeps = !dozes && (own[0] ?? words).some(({ draws }) => draws.sleeps);
  const doing = togetherOf(party, sleeps, random);
  const dress = dresserOf(party, random);
  const person = dress(first);
  seat(person, doing);
  const hugs =
    pet !== undefined && (words.some((word) => isHug(word) || isLap(word)) || isInArms(pet, party));
  if (person.shapes?.includes("expecting") && !hugs) turnAside(doing);
  const isAlone = !others[0] && !pet && !baby && !doing.near && !doing.holds && !doing.laid;
  const isWide = hasSight || words.some(isWatching) || needsRoom(party, doing);
  const near = shotOf(words, random, isWide, isAlone && !doing.pose);
  // Of whoever is behind a counter nobody sees the legs.
  const { at }: Pose = poses[doing.pose ?? "rest"](0);
  const isBehind = at === "counter" && !isWide;
  // What is in somebody's arms would be below the picture, and so would an animal that they bend down to.
  const seen = isBehind || ((baby || doing.holds) && isClose(near)) ? "half" : near;
  const shot = pet && !hugs && seen !== "far" ? "full" : seen;
  // Whoever has both hands free, and room for them, does something with them.
  const isIdle = isAlone && !isClose(shot);
  const pose =
    doing.pose ?? (hugs ? "hug" : isIdle ? idle(person, shot === "full", random) : "rest");
  const takes = takenBy(party, doing);
  const isAside = !isClose(shot) && (own[0] ?? words).some(({ draws }) => draws.pose === "aside");
  const act = { ...doing, pose, ...(isAside && { isAside }) };
  const acts = takes ? undefined : actsBeside(party, act);
  return {
    kind: "person",
    shot,
    person,
    ...act,
    expression: expressionOf(party, act, sleeps && !baby, random),
    ...aroundThem(told, words, act, hugs),
    ...(baby && sleeps && { hasAsleep: true }),
    baby: baby && { ...dress(baby), isBaby: words.some(isNewborn(baby)) },
    pet,
    friends,
    coats: pet && coatsOf([pet, ...friends], words),
    fetched: fetched?.draws.thing,
    hugs,
    dozes,
    beside: others.length > 0 ? others.map(dress) : undefined,
    called: [first, ...others].map(({ names }) => names),
    acts,
    scarf: scarfIn(words),
    isAway: isAway(party.words, act, Boolean(baby) || hugs),
    ...(takes && { takes }),
  };
}

/** "我家宝贝穿着裙子" is a girl. */
const suited = (words: readonly Word[]) => (one: Named) => {
  const isHers = (word: Word) =>
    word.kind === "clothing" &&
    (word.draws.costume ?? "") in forMen &&
    tellsOf(word, one.names, words);
  const isOpen = one.age === "boy" && !one.names.some(({ text }) => sexed.test(text));
  return isOpen && words.some(isHers) ? { ...one, age: "girl" as const } : one;
};

/** From the front nobody would see that she expects a child. */
function turnAside(doing: Partial<Doing>) {
  const { pose, holds } = doing;
  if (holds || !/^(?:rest|walk|join|sit)$/.test(pose ?? "rest")) return;
  Object.assign(doing, { pose: "expect", ...(pose && { legs: pose === "sit" ? "sit" : "walk" }) });
}

/** What is above them and on their table, and the colours of all that they have. */
function aroundThem(
  told: readonly Word[],
  words: readonly Word[],
  { pose, near, holds }: Doing,
  hugs: boolean,
) {
  const [perched, flying] = [thingsAt("tree", told), thingsAt("sky", told)];
  const fruit = fruitOf(perched[0] ?? holds);
  return {
    tints: new Map([["fruitTree", fruit] as const, ...tintsIn(words, near)]),
    ...(perched.length > 0 && { perched }),
    ...(flying.length > 0 && { flying }),
    hasTable: !hugs && words.some((word) => word.kind !== "person" && isAt("table")(word)),
    isPetUp:
      !hugs &&
      words.some((word) => word.draws.animal && (isAt("table")(word) || isAt("sofa")(word))),
    hasBasket: /ride/.test(pose) && words.some(isAt("basket")),
  };
}

/** Only long legs in trousers are crossed, and on the ground a long dress would be a sack. */
function seat(person: Person, doing: Partial<Doing>) {
  const { age, costume } = person;
  // A skirt would come through the blanket.
  if (doing.pose === "sleep" && costume === "dress") person.costume = "shirt";
  if (!isChild(age) && !/dress|gown|hanfu|fairy|qipao|sarong|robe/.test(costume)) return;
  const low = costume === "dress" ? "lounge" : "sit";
  if (doing.legs === "meditate") doing.legs = low;
  if (doing.pose === "meditate") doing.pose = low;
}

/** Who has flowers in their arms has no dog there. */
const isHug = ({ draws, what }: Word) => draws.pose === "hug" && !what?.draws.thing;

/** "奶奶和她的猫": of who does nothing one sees most with it in their arms. */
const isInArms = (pet: Creature, { words, others, baby, friends }: Party) =>
  sizeOf(pet) < 0.8 &&
  others.length + friends.length === 0 &&
  !baby &&
  words.every(({ kind = "", spot = "", draws }) => !/act|feat/.test(kind) && !spot && !draws.thing);

/** "刚出生的外孙" is a baby, whatever he is called. */
const isNewborn =
  ({ names }: Named) =>
  (word: Word) =>
    word.draws.isBaby === true && names.some((name) => name === word || name === word.by);

/** Whoever has something or somebody is glad, and whoever sings opens their mouth. */
function expressionOf(
  { words, first: { age }, others }: Party,
  { pose, holds }: Doing,
  isAsleep: boolean,
  random: Random,
): Figure["expression"] {
  const isCalm = others.length === 0 && !holds && /^(?:man|woman)$/.test(age);
  const usual = isCalm ? random.between(0.55, 0.85) : random.between(0.75, 1);
  const isBlind = isAsleep || pose === "pray" || words.some(({ text }) => /^[闭眯]/.test(text));
  return {
    smile: drawn(words, "smile") ?? usual,
    ...(holds === "toy 🎤" && { open: 0.5 }),
    ...(isBlind && { blink: 1 }),
  };
}

/** The colour of a scarf that someone wears; that of an animal is its outfit. */
function scarfIn(words: readonly Word[]): Figure["scarf"] {
  const scarf = words.find(({ text, kind }) => kind === "clothing" && text.endsWith("围巾"));
  const own = words.find(({ kind, of }) => kind === "colour" && of === scarf);
  return scarf && dyed(own?.draws.tint ?? 25);
}

/** Whether one sees what they hold only from the front. */
const isBeforeThem = (thing?: ThingName) =>
  thing !== undefined && thing !== "umbrella" && /^(?:fist|both|open)$/.test(holdOf(thing).grip);

/** Whether they turn their backs to the viewer. */
function isAway(words: readonly Word[], { pose, near, holds }: Doing, hugs: boolean): boolean {
  // Nor would one see what they pick.
  if (/^(?:away|pick)$/.test(pose ?? "") || near) return false;
  // A child or a cat in their arms would be hidden, and so would a cup.
  const watches = words.some(isWatching) && !hugs && !isBeforeThem(holds);
  // From the front one would see no satchel.
  const hasSatchel = pose === "join" && holds === "toy 🎒";
  return watches || hasSatchel || words.some(({ draws }) => draws.pose === "away");
}
