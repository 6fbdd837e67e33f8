import { isMale, type Person } from "../../figures/person";
import { type Brief, readBrief } from "../../picture/brief";
import { peopleOn } from "../../picture/subject";
import { seedOf } from "../../renderer/random";
import type { Role } from "../../words/people";
import type { Telling } from "../../words/readWish";
import type { Film } from "../order";

/** Someone from a photo who plays in a story, or whoever was painted in their place: they look as all others do. */
export interface Star {
  looks: Pick<Person, "skin" | "worn"> & Required<Pick<Person, "build">>;
  /** Known where a story doesn't say whose picture is whose. */
  sex?: "man" | "woman" | null;
}

/** "以图一为女主，图二为男主" */
export const namesPictures = (script: string) => /图[一二三四]/.test(script);

/** What someone keeps in other clothes. */
const looksOf = ({ worn, skin, build }: Person) => build && { worn, skin, build };

/**
 * Gives someone of a story the looks of a star. The first one told of is the first star, and so on; later he and she
 * stay who they are, whatever the story calls them. `met` were seen before, `beside` are on the same picture.
 */
function starred(
  person: Person,
  stars: readonly Star[],
  met: readonly Person[],
  beside: readonly Person[],
): Person {
  const playing = (people: readonly Person[], { looks }: Star) =>
    people.find(({ build }) => build === looks.build);
  const fits = ({ sex }: Star) =>
    !sex || stars.length === 1 || (sex === "man") === isMale(person.age);
  const free = stars.filter((star) => !playing(beside, star));
  const next = free.find((star) => !playing(met, star) && fits(star));
  const [known, ...others] = stars.filter((star) => playing(met, star)?.age === person.age);
  const isKnown = known && stars.length > 1 && others.length === 0 && free.includes(known);
  const star = next ?? (isKnown ? known : undefined);
  return star && !person.species ? { ...person, ...star.looks } : person;
}

const isTwin = (one: Person, other: Person) =>
  one.costume === other.costume &&
  one.colours.main.every((light, at) => Math.abs(light - other.colours.main[at]!) < 0.12);

/** "夫妻俩" are two. */
export const isOne = ({ word }: Role) => (word.draws.people?.length ?? 1) < 2;

/** Keeps everyone of a script as they were first seen. */
export function createActors(
  { seed }: Pick<Film, "seed">,
  lead: Brief | undefined,
  stars: readonly Star[],
) {
  const known = new Map<Role, Person>();
  /** Who was seen before they were named: "夫妻俩看电视", then "妻子：…". */
  const strangers: Person[] = [];
  const all = () => [...known.values(), ...strangers];
  const isHere = (person: Person, role: Role) => known.get(role) === person;

  /** Whom the first picture shows is the first in the script who can be meant. */
  function cast(role: Role, found: Person, seen: readonly Person[]): Person {
    const first = lead?.subject.kind === "person" ? [lead.subject.person] : strangers;
    const taken = [...known.values()];
    // Of some friends at a table nobody is the waiter.
    const { costume } = role.word.draws;
    const isOther = (one: Person) => !lead && costume !== undefined && one.costume !== costume;
    const free = first.find((one) => one.age === role.age && !taken.includes(one) && !isOther(one));
    return starred(free ?? { ...found, seed: seedOf(`${role.name} ${seed}`) }, stars, all(), seen);
  }

  /** "大家鼓掌": those who were there before, if they can be meant. */
  const familiar = (found: Person, seen: readonly Person[]) =>
    all().findLast((one) => one.age === found.age && !seen.includes(one)) ?? found;

  /** Whoever has no part on a picture is somebody who was seen before, or a stranger. */
  function meet(found: Person, seen: readonly Person[]) {
    const same = familiar(found, seen);
    if (same !== found) return same;
    const one = starred(found, stars, all(), seen);
    strangers.push(one);
    return one;
  }

  /** Gives everyone on a picture to the first of the roles who can be them. */
  function play(roles: readonly Role[], isDressed = false, isChanged = false) {
    const free = roles.filter(isOne);
    const seen: Person[] = [];
    function personFor(found: Person): Person {
      const role = free.find(({ age, word }) =>
        found.species ? word.draws.animal === found.species : age === found.age,
      );
      if (!role) return meet(found, seen);
      free.splice(free.indexOf(role), 1);
      const own = known.get(role);
      // "穿着西装" told again is the same suit.
      const isOther = isChanged || (isDressed && own?.costume !== found.costume);
      const changed = own && isOther ? { ...found, seed: own.seed, ...looksOf(own) } : own;
      const person = changed ?? cast(role, found, seen);
      known.set(role, person);
      return person;
    }
    return (found: Person) => {
      const person = personFor(found);
      seen.push(person);
      return person;
    };
  }

  /** A doctor who is "he" later is a man from the beginning. */
  function aged(telling: Telling, roles: readonly Role[]): Telling {
    for (const word of telling.words) {
      const [first, other] = word.draws.people ?? [];
      const isAlone = telling.words.filter(({ kind }) => kind === "person").length === 1;
      const role =
        roles.find(({ name, word: { text } }) => [name, text].includes(word.text)) ??
        (isAlone ? roles[0] : undefined);
      if (!first || other) continue;
      const age = role && role.age !== "animal" ? role.age : first;
      word.draws = { ...word.draws, people: [age] };
    }
    return telling;
  }

  /** Everyone has clothes or colours of their own, also where two emperors meet. */
  function unlike(telling: Telling, [role]: readonly Role[], from: number): Brief {
    const first = from + (seedOf(role?.name ?? "") % 97);
    const met = role && known.has(role) ? [] : [...known.values()];
    const twinsIn = ({ subject }: Brief) =>
      peopleOn(subject).filter((person, index, people) =>
        [...met, ...people.slice(0, index)].some((one) => isTwin(one, person)),
      ).length;
    let best = readBrief(telling, first);
    for (let turn = 1; turn < 6 && twinsIn(best) > 0; turn++) {
      const next = readBrief(telling, first + turn * 101);
      if (twinsIn(next) < twinsIn(best)) best = next;
    }
    return best;
  }

  return { play, familiar, aged, unlike, isHere };
}
