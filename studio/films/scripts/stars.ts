import { isMale, type Person } from "../../figures/person";

/** Someone from a photo who plays in a story, or whoever was painted in their place: they look as all others do. */
export interface Star {
  looks: Pick<Person, "skin" | "worn"> & Required<Pick<Person, "build">>;
  /** Known where a story doesn't say whose picture is whose. */
  sex?: "man" | "woman" | null;
}

/** "以图一为女主，图二为男主" */
export const namesPictures = (script: string) => /图[一二三四]/.test(script);

/** What someone keeps in other clothes. */
export const looksOf = ({ worn, skin, build }: Person) => build && { worn, skin, build };

/**
 * Gives someone of a story the looks of a star. The first one told of is the first star, and so on; later he and she
 * stay who they are, whatever the story calls them. `met` were seen before, `beside` are on the same picture.
 */
export function starred(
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
