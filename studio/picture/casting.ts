import { isMale } from "../figures/person";
import { isWhole, shownAt } from "../places/settings";
import type { Random } from "../renderer/random";
import { isFire, isFurniture, isInSky, isVehicle } from "../things/things";
import type { Word } from "../words/readWish";
import { drawn } from "../words/seen";
import { animalsIn, choosePet, isBreed, isHuman, isVessel } from "./casting/creatures";
import { anyone, peopleIn } from "./casting/people";
import {
  garmentIn,
  isAfterThing,
  isSold,
  isSummary,
  shownIn,
  thingIn,
  tintsIn,
} from "./casting/still";
import { isService } from "./casting/unnamed";
import { doerFirst } from "./casting/whoDoesWhat";
import { choosePerson } from "./choosePerson";
import { isAt } from "./spots";
import type { Subject } from "./subject";
import { forMen } from "./wardrobe";

/** People come first; without one the words may name an animal, clothes, a product, a room or a view. */
export function chooseSubject(told: readonly Word[], random: Random): Subject {
  // What hangs on a wall is a part of the room that they are in.
  const isHung = (word: Word) =>
    (word.draws.thing || word.kind === "clothing") && isAt("wall")(word);
  const isBefore = (word: Word) =>
    /person|animal/.test(word.kind ?? "") || (word.draws.thing && !isHung(word));
  const all = told.some(isBefore) ? told.filter((word) => !isHung(word)) : told;
  const people = peopleIn(all, random);
  // Animals of tales have boats as people do.
  const words = withoutLand(all, people.length > 0 || all.some(isHuman));
  if (people.length > 0)
    return choosePerson(words, random, doerFirst(people, words), all.some(isSight));
  const [animal, ...friends] = animalsIn(words);
  const players = [animal, ...friends].filter((one) => one !== undefined).filter(isBreed);
  // "兔子老师" is a rabbit who is dressed so.
  const names = words.filter(
    ({ kind, draws }) =>
      draws.costume && (kind === "person" || (kind === "clothing" && !draws.outfit)),
  );
  const isLady = names.some(({ draws: { people, costume = "tee" } }) =>
    people?.[0] ? !isMale(people[0]) : costume in forMen,
  );
  if (players.length > 0 && (names.length > 0 || words.some(isHuman)))
    return choosePerson(
      words,
      random,
      players.map((species) => ({ age: isLady ? "girl" : "boy", names, species })),
    );
  // Nobody is named who does it to them: "给泰迪剪毛".
  const isTreated = words.some(({ kind, part }) => kind === "animal" && part === "for");
  if (isTreated && words.some(({ kind, by, draws }) => kind === "act" && !by && draws.thing))
    return choosePerson(words, random, anyone(random));
  return animal
    ? { ...choosePet(words, animal, friends, random), tints: tintsIn(words) }
    : chooseStill(words, all, random);
}

/** Boats on a lake and palms on a beach belong to the landscape, unless someone has them or sells them. */
function withoutLand(all: readonly Word[], isPeopled: boolean): readonly Word[] {
  // The door of a house that is seen from afar is no place by itself.
  const isFar = all.some(({ kind, draws }) => kind === "place" && draws.land);
  const isElsewhere = ({ draws: { setting } }: Word) =>
    setting !== undefined &&
    isWhole(setting) &&
    !/alley|street/.test(setting) &&
    !(isFar && setting === "doorway");
  const isLand =
    !isPeopled &&
    all.some(({ draws }) => draws.setting || draws.mood) &&
    !all.some(
      (word) => (isSold(word) && word.text !== "挂着") || isElsewhere(word) || isVessel(word),
    );
  const isHeld = (word: Word) => all.some(({ what, draws }) => what === word && draws.pose);
  // Chairs would hide a tent that is further off; a fire burns before it.
  const isAmong = ({ draws }: Word) =>
    draws.thing === "toy ⛺" &&
    all.some(({ draws: { thing, land } }) => thing && !isFire(thing) && !land);
  const shown = all.flatMap(({ draws: { setting } }) => (setting && shownAt(setting)) ?? []);
  return all.filter((word) => {
    const { thing, land } = word.draws;
    if (!thing) return true;
    if (shown.includes(thing)) return word.kind === "act" || isHeld(word);
    const isThere = isLand || isAt("far")(word) || word.kind === "place" || isInSky(thing);
    // "海上一艘渔船" is about that very boat.
    const isMeant = word.isOne && isVehicle(thing);
    return !isThere || !land || word.kind === "act" || isHeld(word) || isAmong(word) || isMeant;
  });
}

/** Without people and animals: what is done by somebody, a thing, clothes, a room or a view. */
function chooseStill(words: readonly Word[], all: readonly Word[], random: Random): Subject {
  const thing = thingIn(words),
    // On a "海盗船" nobody has to be a pirate.
    costume = drawn(
      words.filter(({ part }) => part !== "of"),
      ...(["costume", "clothing", "person"] as const),
    );
  const isThing = words.some(({ kind, draws }) => draws.thing && kind !== "occasion");
  // Nobody is named who does it.
  const isAct = (word: Word) => {
    const { kind, at, draws, by, what } = word;
    return (
      kind === "act" &&
      !isSummary(word, words) &&
      !isAfterThing(words, at) &&
      !by?.kind &&
      (isThing ? draws.thing && !what : draws.thing || (draws.pose && draws.pose !== "give"))
    );
  };
  if (words.some(isAct)) {
    const isForSomeone = words.some((word) => isAct(word) && isService(word));
    const guests = isForSomeone ? anyone(random) : [];
    return choosePerson(words, random, [...anyone(random, costume), ...guests]);
  }
  // A room is furnished by itself.
  const [about] = words.filter(({ part }) => part === "subject");
  const inside = all.find(({ kind, draws }) => kind === "place" && draws.room)?.draws.room;
  const isMore = ({ count, isOne, draws }: Word) =>
    draws.thing && (isOne || count > 1 || !isFurniture(draws.thing));
  if (about?.kind === "place" && inside && isFurniture(thing) && !words.some(isMore))
    return { kind: "room", room: inside };
  if (drawn(words, "isView") && !isThing) return { kind: "view" };
  // "白族小院" tells how a house is built.
  const clothes = words.filter(({ kind, of }) => kind === "clothing" && of?.kind !== "place");
  const sold = thing ? undefined : garmentIn(clothes, all, costume);
  if (sold) return sold;
  const isPlace = all.some(({ kind }) => kind === "place" || kind === "plant");
  // Of a feast a place is more to see than its cake.
  if (thing && (isThing || !isPlace)) return { kind: "thing", ...shownIn(words, thing) };
  // "招聘" and "古风" tell how people are dressed; where a place is named too, that is enough to see.
  if (clothes.length > 0 || (costume && !isPlace))
    return choosePerson(words, random, anyone(random, costume));
  const named = words.filter(({ part }) => part !== "where");
  const room = drawn(named, "room") ?? drawn(words, "room");
  return room ? { kind: "room", room } : { kind: "view" };
}

/** A church or a castle is seen beside those who are there, and not out of focus behind them. */
export const isSight = ({ kind, draws: { land } }: Word) =>
  kind === "place" && /castle|church|ironTower|lighthouse|windmill|pagoda/.test(land?.[0] ?? "");
