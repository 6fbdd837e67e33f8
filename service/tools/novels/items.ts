import type { JobOf } from "../../../studio/studio";
import type { Result } from "./results";
import { characterPicture, type Speech, scenePicture, sceneSpeech } from "./wishes";
import { hashOf, type Workflow } from "./workflows";

/** What is drawn in one go. */
export type DrawnStage = "characters" | "scenes";

/** A picture that belongs to a story, and what is heard with it. */
export interface Item {
  kind: "character" | "scene";
  id: number;
  picture: JobOf<"drawing">;
  speech?: Speech;
}

export const itemsOf = (workflow: Workflow, kind: DrawnStage): Item[] =>
  kind === "characters"
    ? workflow.plan.characterList.map((character) => ({
        kind: "character",
        id: character.id,
        picture: characterPicture(workflow, character),
      }))
    : workflow.plan.sceneList.map((scene) => ({
        kind: "scene",
        id: scene.id,
        picture: scenePicture(workflow, scene),
        speech: sceneSpeech(workflow, scene),
      }));

/** What is there already for an item as it is described now. */
export function madeFor(item: Item, results: Result[]) {
  const find = (kind: Result["kind"], wish: object) => {
    const origin = hashOf(wish);
    return results.find(
      (one) => one.kind === kind && one.itemId === item.id && one.origin === origin,
    );
  };
  return {
    picture: find(item.kind, item.picture),
    recording: item.speech && find("speech", item.speech),
  };
}
