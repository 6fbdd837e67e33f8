/*
 * Describes the muscle tool to the shared remake code: how a form is read, which operation follows
 * from it, and how an operation that comes back is checked against that one.
 */
import * as v from "valibot";
import { reader } from "@/core/records";
import { createRemakeRecords } from "../remake/remakeRecords";
import type { RemakeTool } from "../remake/remakeTool";
import { type MuscleForm, readMuscleForm, strengthFields } from "./muscleForm";
import { muscleExample, muscleOperation, muscleTool } from "./muscleTool";

type MuscleOperation = ReturnType<typeof muscleOperation>;

const readStrength = reader(v.object(strengthFields), "原增肌强度缺失");

function readOperation(value: unknown): MuscleOperation {
  const { sex, strengthId } = readStrength(value);
  const operation = muscleOperation(sex, strengthId);
  // For sex 2 and strength 1 this demands exactly the six fields of muscleOperation(2, 1), so a
  // changed title or name is refused.
  const fields = Object.entries(operation).map(([name, field]) => [name, v.literal(field)]);
  reader(v.strictObject(Object.fromEntries(fields)), "原增肌强度身份不一致")(value);
  // The rebuilt operation has its keys in a fixed order, which the comparison as text needs.
  return operation;
}

export const muscleRemake: RemakeTool<MuscleForm, MuscleOperation> = {
  profileId: muscleTool.profileId,
  noun: muscleTool.noun,
  readForm: readMuscleForm,
  operationOf: ({ sex, strengthId }) => muscleOperation(sex, strengthId),
  readOperation,
  exampleOf: muscleExample,
  otherExample: "原增肌强度示例不匹配",
  otherOperation: "报价增肌强度与原选择不一致",
};

export const muscleRecords = (teamId: number) => createRemakeRecords(muscleRemake, teamId);
