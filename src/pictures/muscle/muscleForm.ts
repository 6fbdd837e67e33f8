/*
 * Reads an unknown value into a muscle form: first the two choices alone, then the whole record.
 */
import * as v from "valibot";
import { label, readBy, reader, wholeNumber } from "@/core/records";
import { remakeFile } from "../remake/remakeTool";
import { muscleOperation, muscleTool } from "./muscleTool";

const { profileId, noun } = muscleTool;

export const strengthFields = { sex: v.picklist([1, 2]), strengthId: wholeNumber() };
const readStrength = reader(v.object(strengthFields), "原增肌选择缺失");

/** The choices of the user, which the phone also keeps as a draft. */
export function readMuscleForm(value: unknown, teamId: number) {
  const { sex, strengthId } = readStrength(value);
  // Called only to refuse: strength 9 is a whole number and gets past readStrength, but no row has
  // that id.
  muscleOperation(sex, strengthId);
  // Being strict, it refuses an additional key such as prompt.
  const form = v.strictObject({
    profileId: v.literal(profileId),
    ...strengthFields,
    modelId: v.union([v.literal(""), label()]),
    source: v.optional(readBy((file) => remakeFile(file, teamId, noun))),
  });
  return reader(form, "增肌原图配置记录无效")(value);
}

export type MuscleForm = ReturnType<typeof readMuscleForm>;
