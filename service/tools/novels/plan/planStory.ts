import type { PipelinePlan } from "@/novels/pipeline/pipelinePlan";
import { createPeople, isOldTimes, type Role } from "../../../../studio/studio";
import { sha256Of } from "../../../sha256";
import { clothesIn, genderOf, lookOf } from "./characters";
import { divideStory } from "./divide";
import { deedsOf, describeScene, openingOf, seenNow, settingOf } from "./scenery";

const mostCharacters = 8;
/** They have no face of their own. */
const nobody = /^(?:人|[他她它]们|人家|大家|别人|有人|谁|[好小]?(?:朋友|伙伴))$/;

/** Divides a story into scenes and says what can be seen in each. The same topic gives the same plan. */
export function planStory(topic: string, story: string, isOldStyle: boolean): PipelinePlan {
  const isOld = isOldStyle || isOldTimes(story);
  const { read, rolesIn, latest, isNamed } = createPeople(story);
  const worn = new Map<Role, string>();
  const met = new Set<Role>();
  let setting = openingOf(read(story));
  let last: Role | undefined;
  const parts = divideStory(story).map((text) => {
    const telling = read(text.replace(/“[^”]*”/g, ""));
    const now = read(seenNow(text));
    setting = settingOf(now, setting, isOld);
    // "有人敲门" is nobody whom one gets to know.
    const named = rolesIn(telling).filter(({ name }) => !nobody.test(name));
    const told = named.length > 0 ? named : [...met].filter(({ name }) => text.includes(name));
    for (const role of named) met.add(role);
    // "她们一起走到海边" are the two who were met last.
    const roles = /[她他它我]们|两个?人|俩/.test(text)
      ? [...new Set([...told, ...latest()])]
      : told;
    const deeds = deedsOf(now, roles);
    for (const role of roles) {
      const clothes = worn.get(role) ?? clothesIn(telling, role, roles);
      if (clothes) worn.set(role, clothes);
    }
    last = leadOf(roles, deeds) ?? last;
    return { text, telling: now, setting, character: last, roles, deeds };
  });
  const leads = parts.flatMap(({ character }) => character ?? []);
  const seen = parts.flatMap(({ character, roles }) => [
    ...new Set([...(character ? [character] : []), ...roles]),
  ]);
  // Who is only told of once beside others has no part of their own, unless they have a name.
  const isPart = (role: Role) =>
    leads.includes(role) || isNamed(role) || story.split(role.name.slice(-2)).length > 2;
  const cast = leadsOf(seen.filter(isPart));
  const sceneList = parts.map(({ text, telling, setting, character, roles, deeds }, index) => {
    const characterId = character ? cast.indexOf(character) + 1 : 0;
    const characterName = character && characterId > 0 ? character.name : "";
    const others = roles.filter((role) => role !== character && cast.includes(role));
    const names = [characterName, ...others.slice(0, 2).map(({ name }) => name)];
    return {
      id: index + 1,
      originalText: text,
      characterId,
      characterName,
      pictureDescription: describeScene(
        telling,
        setting,
        names,
        character && deedFor(character, others, deeds),
        index,
      ),
      videoPrompt: "镜头缓缓移动",
    };
  });
  return {
    version: 1,
    sourceHash: sha256Of(topic),
    characterList: cast.map((role, index) => ({
      id: index + 1,
      name: role.name,
      gender: genderOf(role),
      paintingPrompt: lookOf(role, index, isOld, worn.get(role)),
    })),
    sceneList,
  };
}

/** Animals are beside people, and who tells a story as their own is in all that they saw. */
function leadOf(roles: readonly Role[], deeds: ReadonlyMap<Role, string>) {
  const people = roles.filter(({ age }) => age !== "animal");
  const some = people.length > 0 ? people : roles;
  return some.find(({ name }) => name === "我") ?? some.find((role) => deeds.has(role)) ?? some[0];
}

/** What is done in a scene: by its lead, or by an animal that is with them. */
function deedFor(lead: Role, others: readonly Role[], deeds: ReadonlyMap<Role, string>) {
  const doer = others.find((role) => role.age === "animal" && deeds.has(role));
  return deeds.get(lead) ?? (doer && `${doer.name}${deeds.get(doer)}`);
}

/** Who is in most scenes, in the order in which they come. */
function leadsOf(seen: Role[]): Role[] {
  const everyone = [...new Set(seen)];
  const scenesOf = (one: Role) => seen.filter((other) => other === one).length;
  const leads = [...everyone]
    .sort((one, other) => scenesOf(other) - scenesOf(one))
    .slice(0, mostCharacters);
  return everyone.filter((one) => leads.includes(one));
}
