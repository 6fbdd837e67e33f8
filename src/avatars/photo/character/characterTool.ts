/*
 * Holds the fixed terms of a character order and builds the operation from them, the prompt and
 * the optional ids. A blank prompt or an unknown example throws before anything is returned.
 */
import * as v from "valibot";
import { demand, wholeNumber } from "@/core/records";
import { characterExampleGroups } from "./characterExamples";

export const characterPurpose = "photo-avatar-character";

export const characterTool = { profileId: 346, noun: "角色", title: "AI生成角色" } as const;

/** The shape of every character. */
export const characterRatio = "3:4";

export const characterExamples = characterExampleGroups.flatMap(
  ({ characterList }) => characterList,
);

/** What the service prices and paints. Both sides compare it as text, so the order counts. */
export function characterOperation(prompt: string, exampleId?: number, referenceFileId?: number) {
  // Only the check trims; the prompt goes out as written, spaces and line breaks included.
  demand(prompt.trim() !== "", "请输入角色描述词");
  const example = characterExamples.find(({ id }) => id === exampleId);
  const isKnown =
    (exampleId === undefined || example) &&
    (referenceFileId === undefined || v.is(wholeNumber(1), referenceFileId));
  demand(isKnown, "角色案例或参考图无效");
  // A choice that wasn't made leaves out its key, which keeps the text comparison equal.
  return {
    profileId: characterTool.profileId,
    purpose: characterPurpose,
    title: characterTool.title,
    prompt,
    ...(example && { example: { id: example.id, name: example.name } }),
    ...(referenceFileId !== undefined && { referenceFileId }),
  };
}
