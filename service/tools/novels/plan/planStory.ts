import { createHash } from "node:crypto";
import type { PipelinePlan } from "@/novels/pipeline/pipelinePlan";
import { createPeople, isOldTimes, type Role } from "../../../../studio/studio";
import { clothesIn, genderOf, lookOf } from "./characters";
import { divideStory } from "./divide";
import { deedsOf, describeScene, openingOf, seenNow, settingOf } from "./scenery";

const mostCharacters = 8;
/** They have no face of their own. */
const nobody = /^(?:人|[他她它]们|人家|大家|别人|有人|谁)$/;

/** Divides a story into scenes and says what can be seen in each. The same topic gives the same plan. */
export function planStory(topic: string, story: string, isOldStyle: boolean): PipelinePlan {
  const isOld = isOldStyle || isOldTimes(story);
  const { read, rolesIn, latest } = createPeople(story);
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
    // Who tells a story as their own is in all that they saw.
    last =
      roles.find(({ name }) => name === "我") ??
      roles.find((role) => deeds.has(role)) ??
      roles[0] ??
      last;
    return { text, telling: now, setting, character: last, roles, deeds };
  });
  const leads = parts.flatMap(({ character }) => character ?? []);
  const seen = parts.flatMap(({ character, roles }) => [
    ...new Set([...(character ? [character] : []), ...roles]),
  ]);
  // Who is only told of once beside others has no part of their own.
  const isPart = (role: Role) =>
    leads.includes(role) || seen.indexOf(role) !== seen.lastIndexOf(role);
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
        character && deeds.get(character),
        index,
      ),
      videoPrompt: "镜头缓缓移动",
    };
  });
  return {
    version: 1,
    sourceHash: createHash("sha256").update(topic).digest("hex"),
    characterList: cast.map((role, index) => ({
      id: index + 1,
      name: role.name,
      gender: genderOf(role),
      paintingPrompt: lookOf(role, index, isOld, worn.get(role)),
    })),
    sceneList,
  };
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
