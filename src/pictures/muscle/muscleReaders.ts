/*
 * Reads muscle forms and the operations that come back for them, and joins both readers into the
 * tool that createRemakeRecords takes. Each reader checks the shape of sex and strength, then asks
 * muscleOperation for that pair, and only then checks the whole value.
 */
import * as v from "valibot";
import { label, readBy, reader, wholeNumber } from "@/core/records";
import { createRemakeRecords, type RemakeTool, remakeFile } from "../remake/remakeRecords";
import { muscleCatalog, muscleExample, muscleOperation } from "./muscleCatalog";

const { profileId } = muscleCatalog;
const noun = "增肌";

const choice = { sex: v.picklist([1, 2]), strengthId: wholeNumber() };
const readChoice = reader(v.object(choice), "原增肌选择缺失");
const readEchoedChoice = reader(v.object(choice), "原增肌强度缺失");

export function readMuscleForm(value: unknown, teamId: number) {
  const { sex, strengthId } = readChoice(value);
  // The result is dropped; the call matters only because it can throw before the whole form is
  // read.
  muscleOperation(sex, strengthId);
  const form = v.strictObject({
    profileId: v.literal(profileId),
    ...choice,
    modelId: v.union([v.literal(""), label()]),
    source: v.optional(readBy((file) => remakeFile(file, teamId, noun))),
  });
  return reader(form, "增肌原图配置记录无效")(value);
}

export type MuscleForm = ReturnType<typeof readMuscleForm>;
type MuscleOperation = ReturnType<typeof muscleOperation>;

function readOperation(value: unknown): MuscleOperation {
  const { sex, strengthId } = readEchoedChoice(value);
  const operation = muscleOperation(sex, strengthId);
  // Each field of the expected operation becomes a literal, so the strict object below accepts the
  // same fields with the same values and nothing more.
  const fields = Object.entries(operation).map(([name, field]) => [name, v.literal(field)]);
  reader(v.strictObject(Object.fromEntries(fields)), "原增肌强度身份不一致")(value);
  // Returns the operation made here, not the value, so the order of its keys doesn't depend on the
  // input.
  return operation;
}

export const muscleTool: RemakeTool<MuscleForm, MuscleOperation> = {
  profileId,
  noun,
  readForm: readMuscleForm,
  operationOf: ({ sex, strengthId }) => muscleOperation(sex, strengthId),
  readOperation,
  exampleOf: muscleExample,
  otherExample: "原增肌强度示例不匹配",
  otherOperation: "报价增肌强度与原选择不一致",
};

export const muscleRecords = (teamId: number) => createRemakeRecords(muscleTool, teamId);
export type MuscleTask = ReturnType<ReturnType<typeof muscleRecords>["readTask"]>;
