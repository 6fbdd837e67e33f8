/*
 * Builds the lists that the page chooses from: characters, examples, styles and anchors. Each
 * takes plain rows from another module and adds the addresses of its media. Everything is computed
 * once, when the module loads.
 */
import { assetOrigin } from "@/core/settings";
import { voiceMedia } from "@/paid/voices/dubbingVoiceCatalog";
import { voices } from "@/paid/voices/voices";
import { characterExampleGroups } from "./character/characterExamples";
import { photoCharacterGroups, photoStyleNames } from "./photoCharacters";

/**
 * All pictures share one folder. The prefixes keep example 3, style 3 and character 3 apart.
 */
const picture = (name: string) => `${assetOrigin}/characters/${name}.jpg`;

/** Faces that can speak at once, each with its picture. */
export const characterGroups = photoCharacterGroups.map((group) => ({
  ...group,
  characterList: group.characterList.map((character) => ({
    ...character,
    imageUrl: picture(`${character.id}`),
  })),
}));

const photoAvatarCharacters = characterGroups.flatMap(({ characterList }) => characterList);

/**
 * Takes any value and compares strictly: the text "3" or undefined finds nothing, and the caller
 * gets undefined.
 */
export const photoAvatarCharacter = (id: unknown) =>
  photoAvatarCharacters.find((character) => character.id === id);

/** Descriptions from which a character can be made, each with what came of it. */
export const exampleGroups = characterExampleGroups.map((group) => ({
  ...group,
  characterList: group.characterList.map((example) => ({
    ...example,
    imageUrl: picture(`example-${example.id}`),
  })),
}));

export type CharacterExample = (typeof exampleGroups)[number]["characterList"][number];

/**
 * The id is the place in the list, so a new style belongs at the end. Put first, it would shift
 * each id that a form may have stored.
 */
export const photoStyles = photoStyleNames.map((name, index) => ({
  id: index + 1,
  name,
  imageUrl: picture(`style-${index + 1}`),
}));

/** The anchors that read a script. */
export const speakers = voices.map(({ id, name, categoryId }) => ({
  id,
  name,
  categoryId,
  ...voiceMedia(id),
}));

export type Speaker = (typeof speakers)[number];

/**
 * The order must follow categoryId: the first name takes category 1, the third category 3. Ids
 * start at 1 because the page uses 0 for the team's own group.
 */
export const speakerGroups = ["女声", "男声", "童声"].map((name, index) => ({
  id: index + 1,
  name,
  speakerList: speakers.filter(({ categoryId }) => categoryId === index + 1),
}));

export const photoAvatarConfig = {
  txtPersonContent:
    "请描述角色的年龄、发型、服装、表情和所在的地方，例如：一位年轻女士，长发，穿白衬衫，在办公室里，正面微笑。",
  popupTitle: "请选择一张清晰的单人正面照片",
  popupContent:
    "五官完整露出，光线均匀，看着镜头，头部上方留有空间。请勿使用多人合照、侧脸、低头、戴口罩或墨镜、过暗或模糊的照片。",
  popupUrl: picture("guide"),
};
