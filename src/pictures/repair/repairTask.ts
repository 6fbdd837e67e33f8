/*
 * Describes photo repair to the shared remake code. The profile number picks a fixed operation,
 * and the readers accept only forms and operations that belong to that number. The same
 * description also yields the record readers for a team.
 */
import * as v from "valibot";
import { label, readBy, reader } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createRemakeRecords } from "../remake/remakeRecords";
import { type RemakeTool, remakeFile } from "../remake/remakeTool";
import { type PhotoRepairOperation, photoOperation, repairExample } from "./repairTool";

export const noun = "修复";

interface PhotoRepairForm {
  profileId: number;
  modelId: string;
  source?: CloudFile;
}

export function readPhotoForm(value: unknown, teamId: number, profileId: number): PhotoRepairForm {
  // Strict, so an unknown field is refused and not dropped. An empty modelId passes, since a new
  // form has no model yet.
  const form = v.strictObject({
    profileId: v.literal(profileId),
    modelId: v.union([v.literal(""), label()]),
    source: v.optional(readBy((file) => remakeFile(file, teamId, noun))),
  });
  return reader(form, "修复原图配置记录无效")(value);
}

export function photoRepair(profileId: number): RemakeTool<PhotoRepairForm, PhotoRepairOperation> {
  const operation = photoOperation(profileId);
  const otherOperation = "原修复效果身份不一致";
  return {
    profileId,
    noun,
    readForm: (value, teamId) => readPhotoForm(value, teamId, profileId),
    operationOf: () => operation,
    readOperation(value) {
      // Each field must equal the tool's own value: for 309 an effectId of 30207 is refused, as is
      // a missing or additional field.
      const fields = Object.entries(operation).map(([name, field]) => [name, v.literal(field)]);
      reader(v.strictObject(Object.fromEntries(fields)), otherOperation)(value);
      return operation;
    },
    exampleOf: () => repairExample(profileId),
    otherExample: "原修复效果示例不匹配",
    otherOperation,
  };
}

export const photoRepairRecords = (teamId: number, profileId: number) =>
  createRemakeRecords(photoRepair(profileId), teamId);
