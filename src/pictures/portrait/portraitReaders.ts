/*
 * Holds the readers for portrait forms, operations, receipts and tasks. The form and operation
 * readers go into one tool object, from which createRemakeRecords makes the record readers for a
 * team. The receipt and task types are taken from those readers, so they change along with them.
 */
import * as v from "valibot";
import { demand, label, readBy, reader, sameJson, wholeNumber } from "@/core/records";
import { createRemakeRecords, type RemakeTool, remakeFile } from "../remake/remakeRecords";
import { portraitCatalog, portraitExample, portraitOperation } from "./portraitCatalog";

const { profileId } = portraitCatalog;
const noun = "写真";

/**
 * 0 means that no template is chosen yet; another id has to be that of a catalog row.
 */
const isStyle = (id: number) => id === 0 || portraitCatalog.rows.some((row) => row.id === id);

/** The choices of the user; the template is 0 until there is one. */
export const readPortraitForm = (value: unknown, teamId: number) =>
  reader(
    v.strictObject({
      profileId: v.literal(profileId),
      modelId: v.union([v.literal(""), label()]),
      templateId: v.pipe(wholeNumber(), v.check(isStyle)),
      source: v.optional(readBy((file) => remakeFile(file, teamId, noun))),
    }),
    "写真原照片或模板配置记录无效",
  )(value);

export type PortraitForm = ReturnType<typeof readPortraitForm>;
type PortraitOperation = ReturnType<typeof portraitOperation>;

const otherOperation = "原写真效果身份不一致";
const readIdentity = reader(v.object({ originalModelId: wholeNumber(1) }), otherOperation);

function readOperation(value: unknown): PortraitOperation {
  // The record supplies just the id. The operation is built anew from it and compared with the
  // whole record, so a difference in anything else is refused as well.
  const operation = portraitOperation(readIdentity(value).originalModelId);
  demand(sameJson(value, operation), otherOperation);
  return operation;
}

export const portraitTool: RemakeTool<PortraitForm, PortraitOperation> = {
  profileId,
  noun,
  readForm: readPortraitForm,
  operationOf: ({ templateId }) => portraitOperation(templateId),
  readOperation,
  exampleOf: portraitExample,
  otherExample: "原写真效果示例不匹配",
  otherOperation,
};

export const portraitRecords = (teamId: number) => createRemakeRecords(portraitTool, teamId);
type PortraitRecords = ReturnType<typeof portraitRecords>;
export type PortraitReceipt = ReturnType<PortraitRecords["readReceipt"]>;
export type PortraitTask = ReturnType<PortraitRecords["readTask"]>;
