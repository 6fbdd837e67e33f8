/*
 * Describes the portrait tool to the shared remake code: how its form, operation and example are
 * read or built. The record readers are made from this description for one team, and the receipt
 * and task types carry the portrait's own form and operation.
 */
import * as v from "valibot";
import { demand, reader, sameJson, wholeNumber } from "@/core/records";
import type { RemakeReceipt } from "../remake/remakeOrders";
import { createRemakeRecords, type RemakeTask } from "../remake/remakeRecords";
import type { RemakeTool } from "../remake/remakeTool";
import { type PortraitForm, readPortraitForm } from "./portraitForm";
import { portraitExample, portraitOperation, portraitTool } from "./portraitTool";

type PortraitOperation = ReturnType<typeof portraitOperation>;

const otherOperation = "原写真效果身份不一致";
const readIdentity = reader(v.object({ originalModelId: wholeNumber(1) }), otherOperation);

function readOperation(value: unknown): PortraitOperation {
  // The record supplies just the id, from which the operation is built anew. A record whose title,
  // channels or order of keys differ from that is refused.
  const operation = portraitOperation(readIdentity(value).originalModelId);
  demand(sameJson(value, operation), otherOperation);
  return operation;
}

export const portraitRemake: RemakeTool<PortraitForm, PortraitOperation> = {
  profileId: portraitTool.profileId,
  noun: portraitTool.noun,
  readForm: readPortraitForm,
  operationOf: ({ templateId }) => portraitOperation(templateId),
  readOperation,
  exampleOf: portraitExample,
  otherExample: "原写真效果示例不匹配",
  otherOperation,
};

export const portraitRecords = (teamId: number) => createRemakeRecords(portraitRemake, teamId);
export type PortraitReceipt = RemakeReceipt<PortraitForm, PortraitOperation>;
export type PortraitTask = RemakeTask<PortraitOperation>;
