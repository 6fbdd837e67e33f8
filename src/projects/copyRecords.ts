/*
 * Checks the records about turning a received project into an editable copy and gives them types.
 * copyIntent is the base: copyResult holds a reply against such an intent, and copyHistory
 * rebuilds one from each listed record. Each check carries the message that belongs to its
 * failure.
 */
import * as v from "valibot";
import { demand, reader, wholeNumber } from "@/core/records";
import {
  type CapabilityPlace,
  intentHead,
  intentTail,
  madeProjectId,
  ownedBy,
  projectName,
  readPage,
  readResult,
  requestId,
  trimmedName,
  withCommand,
} from "./projectFields";

/** A received project that is to become an editable one of the team's own. */
export function copyIntent(value: unknown, place: Omit<CapabilityPlace, "accountId">) {
  const message = "原可编辑副本记录无法核验";
  // Unknown keys are refused, and so is a copy that reuses the request id of the receipt it starts
  // from.
  const intent = v.pipe(
    v.strictObject({
      ...intentHead(place),
      requestId,
      receiveRequestId: requestId,
      name: trimmedName(60),
      ...intentTail,
    }),
    v.check(({ requestId, receiveRequestId }) => requestId !== receiveRequestId),
  );
  const read = reader(intent, message)(value);
  return withCommand(read, message, read.receiveRequestId);
}
export type CopyIntent = ReturnType<typeof copyIntent>;

/**
 * Feeds both the CopyIssue type and the runtime check in hasIssue, so the two can't drift apart.
 */
const copyIssues = [
  "local_conflict",
  "quota",
  "source_unavailable",
  "interrupted",
  "computer_offline",
] as const;
export type CopyIssue = (typeof copyIssues)[number];

/**
 * Loose, so the other fields survive for readResult to check. A missing issue is fine, one outside
 * the list isn't.
 */
const hasIssue = v.looseObject({ issue: v.optional(v.picklist(copyIssues)) });

export function copyResult(value: unknown, accountId: string, intent: CopyIntent) {
  const other = "原副本结果与当前账号不匹配";
  // The issue is split off so that readResult gets the reply without it, and is joined to the
  // checked result at the end.
  const { issue, ...told } = reader(hasIssue, other)(value);
  const result = readResult(told, accountId, intent, {
    statuses: [
      "not_started",
      "pending",
      "retry",
      "unconfirmed",
      "conflict",
      "archived",
      "ready",
      "stopped",
      "completed",
    ],
    made: ["archived", "ready"],
    fields: {
      project: v.strictObject({
        id: madeProjectId("copy"),
        name: projectName(),
        revision: wholeNumber(1),
        readOnly: v.literal(false),
      }),
    },
    words: {
      other,
      incomplete: "原副本未返回有效自有工程",
      early: "原副本尚未确认归档",
    },
  });
  return { ...result, issue };
}

/**
 * Checks the whole reply but returns only its source. The size limit works out at 268435456 bytes.
 */
export const copyPreflight = (
  value: unknown,
  place: CapabilityPlace & { receiveRequestId: string },
) =>
  reader(
    v.strictObject({
      ...ownedBy(place),
      receiveRequestId: v.pipe(requestId, v.literal(place.receiveRequestId)),
      storageCheckedOnUpload: v.literal(true),
      source: v.strictObject({
        name: v.pipe(v.string(), v.maxLength(100), v.regex(/\S/)),
        revision: wholeNumber(1),
        bytes: wholeNumber(1, 256 * 1024 ** 2),
      }),
    }),
    "原工程副本预检无法核验",
  )(value).source;

const item = v.looseObject({
  state: v.picklist(["accepted", "published", "ready", "stopped"]),
  createdAt: wholeNumber(),
});

export const copyHistory = (
  value: unknown,
  place: CapabilityPlace & { receiveRequestId?: string },
) =>
  readPage(
    value,
    ownedBy(place),
    (given) => {
      // State and createdAt belong to the listing, and the strict copyIntent gets only the rest.
      // Version and teamId are written after the spread, so they win over any the record brings.
      const { state, createdAt, ...fields } = reader(item, "原副本记录无法核验")(given);
      const intent = copyIntent({ ...fields, version: 1, teamId: place.teamId }, place);
      // Without a receiveRequestId in place, the record's own is the default and the comparison
      // below holds by itself. With one, a record of another receipt is refused.
      const { receiveRequestId = intent.receiveRequestId } = place;
      demand(intent.receiveRequestId === receiveRequestId, "原副本来源或编号不匹配");
      return { state, intent };
    },
    ({ intent }) => intent.requestId,
    { other: "原副本记录与当前账号不匹配", repeated: "原副本来源或编号不匹配" },
  );
