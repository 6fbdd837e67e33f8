import { createHash } from "node:crypto";
import type { PipelinePlan } from "@/novels/pipeline/pipelinePlan";
import { type Character, createCast, dress, isOldStory } from "./cast";
import { divideStory } from "./divide";
import { describeScene, needsSomeone, settingOf } from "./scenery";

const mostCharacters = 8;

/** Divides a story into scenes and says what can be seen in each. The same topic gives the same plan. */
export function planStory(topic: string, story: string, isOldStyle: boolean): PipelinePlan {
  const isOld = isOldStyle || isOldStory(story);
  const { aboutWhom, nameOf } = createCast(story);
  let setting = settingOf(story, { place: "城市里", hour: "白天" }, isOld);
  let last: Character | undefined;
  const parts = divideStory(story).map((text) => {
    setting = settingOf(text, setting, isOld);
    const character = aboutWhom(text) ?? (needsSomeone(setting) ? last : undefined);
    last = character ?? last;
    return { text, setting, character };
  });
  const cast = leadsOf(parts.flatMap(({ character }) => character ?? []));
  const sceneList = parts.map(({ text, setting, character }, index) => {
    const characterId = character ? cast.indexOf(character) + 1 : 0;
    const characterName = character && characterId > 0 ? nameOf(character) : "";
    return {
      id: index + 1,
      originalText: text,
      characterId,
      characterName,
      pictureDescription: describeScene(text, setting, characterName, index),
      videoPrompt: "镜头缓缓移动",
    };
  });
  return {
    version: 1,
    sourceHash: createHash("sha256").update(topic).digest("hex"),
    characterList: cast.map((character, index) => ({
      id: index + 1,
      name: nameOf(character),
      gender: character.gender,
      paintingPrompt: dress(character, index, isOld),
    })),
    sceneList,
  };
}

/** Who is in most scenes, in the order in which they come. */
function leadsOf(seen: Character[]): Character[] {
  const everyone = [...new Set(seen)];
  const scenesOf = (one: Character) => seen.filter((other) => other === one).length;
  const leads = [...everyone]
    .sort((one, other) => scenesOf(other) - scenesOf(one))
    .slice(0, mostCharacters);
  return everyone.filter((one) => leads.includes(one));
}
