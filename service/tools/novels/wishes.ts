import { voices } from "@/paid/voices/voices";
import type { JobOf } from "../../../studio/studio";
import { lookOf } from "../../assets/novelLooks";
import { optionsFor } from "./options";
import { storyVoice } from "./storyVoices";
import type { Workflow } from "./workflows";

/** Films are larger than the frames that forms count letters in. */
const scale = 2;

export function frameOf({ source, proportionId }: Workflow) {
  const { proportionList } = optionsFor(source);
  const proportion = proportionList.find(({ id }) => id === proportionId) ?? proportionList[0];
  const { name = "", width = 512, high = 288 } = proportion ?? {};
  return { id: proportionId, name, high, size: { width: width * scale, height: high * scale } };
}

/** Numbers that follow from words, so that the same words are painted alike. */
const seedOf = (text: string) =>
  [...text].reduce((sum, sign) => (Math.imul(sum, 31) + (sign.codePointAt(0) ?? 0)) >>> 0, 7) >>> 1;

type Drawing = JobOf<"drawing">;

const drawing = (workflow: Workflow, text: string, seed: number): Drawing => ({
  kind: "drawing",
  look: lookOf(workflow.source.styleId),
  text,
  seed,
  ...frameOf(workflow).size,
});

type Character = Workflow["plan"]["characterList"][number];
type Scene = Workflow["plan"]["sceneList"][number];

/** Someone looks alike in every picture. */
const whoIs = ({ id, name, paintingPrompt }: Character) => ({
  text: paintingPrompt,
  seed: seedOf(`${id} ${name}`),
});

export function characterPicture(workflow: Workflow, character: Character): Drawing {
  const who = whoIs(character);
  return { ...drawing(workflow, `${who.text}，影棚，半身`, who.seed), who };
}

export function scenePicture(workflow: Workflow, scene: Scene): Drawing {
  const { characterId, pictureDescription, id } = scene;
  const { characterList } = workflow.plan;
  const character = characterList.find((one) => one.id === characterId);
  const others = characterList.filter(
    ({ id, name }) => character && id !== characterId && pictureDescription.includes(`，${name}，`),
  );
  return {
    ...drawing(workflow, pictureDescription, seedOf(`${id} ${pictureDescription}`)),
    ...(character && { who: whoIs(character) }),
    ...(others.length > 0 && { others: others.map(whoIs) }),
  };
}

const voiceNamed = (speakerId?: number) => voices.find(({ id }) => id === speakerId)?.name;

export type Speech = NonNullable<ReturnType<typeof sceneSpeech>>;

/** What is heard with a scene; nothing where nobody tells the story, or nothing can be said. */
export function sceneSpeech({ audio }: Workflow, { originalText }: Scene) {
  const { mode, speakerId, voiceId, speechRate, pitchRate } = audio;
  const voice = mode === "original" ? voiceNamed(speakerId) : storyVoice(voiceId)?.name;
  if (mode === "none" || !voice || !/[\p{Script=Han}A-Za-z0-9]/u.test(originalText))
    return undefined;
  return { text: originalText, voice, speed: speechRate, pitch: pitchRate };
}
