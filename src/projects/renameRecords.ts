/*
 * Turns unknown values into checked records of a project's renaming: the state before it, the
 * intent, the result and the pages of its history. The intent is the centre of it: a result is
 * read against the intent's project, new name and revision, and each history row goes through the
 * same intent check as a single record.
 */
import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";
import {
  type CapabilityPlace,
  expectedProject,
  intentHead,
  intentTail,
  ownedBy,
  readPage,
  readResult,
  requestId,
  trimmedName,
  withCommand,
} from "./projectFields";

type Place = Omit<CapabilityPlace, "accountId"> & { projectId?: string };

/** A project that is to have another name, for as long as nobody else has changed it. */
export function renameIntent(value: unknown, place: Place) {
  // `from` takes the same 100 as the name in the preflight, so a name that passed there passes
  // here too, while a new name is held to 60. Renaming "A" to "A" is refused.
  const intent = v.pipe(
    v.strictObject({
      ...intentHead(place),
      requestId,
      projectId: expectedProject(place.projectId),
      from: trimmedName(100),
      to: trimmedName(60),
      expectedRevision: wholeNumber(1),
      ...intentTail,
    }),
    v.check(({ from, to }) => from !== to),
  );
  return withCommand(reader(intent, "原项目改名记录无法核验")(value), "原改名控制记录无法核验");
}
export type RenameIntent = ReturnType<typeof renameIntent>;

export const renamePreflight = (value: unknown, place: CapabilityPlace & { projectId: string }) =>
  reader(
    v.strictObject({
      ...ownedBy(place),
      project: v.strictObject({
        id: expectedProject(place.projectId),
        name: trimmedName(100),
        revision: wholeNumber(1),
      }),
      blocked: v.boolean(),
    }),
    "当前项目名称或版本无法核验",
  )(value);

/**
 * The project has to carry the new name and a later revision: an intent that expected 4 takes 5 or
 * more, but not 4.
 */
export const renameResult = (value: unknown, accountId: string, intent: RenameIntent) =>
  readResult(value, accountId, intent, {
    statuses: [
      "not_started",
      "pending",
      "retry",
      "conflict",
      "unconfirmed",
      "ready",
      "completed",
      "stopped",
    ],
    made: ["ready"],
    fields: {
      project: v.strictObject({
        id: v.literal(intent.projectId),
        name: v.literal(intent.to),
        revision: wholeNumber(intent.expectedRevision + 1),
      }),
    },
    words: {
      other: "原改名结果与当前账号不匹配",
      incomplete: "改名尚未返回有效工程版本",
      early: "原改名尚未返回可用工程",
    },
  });

/**
 * Loose, so that the other fields survive this read and reach the strict check of the intent.
 */
const item = v.looseObject({ state: v.picklist(["accepted", "stopped", "ready"]) });

export const renameHistory = (value: unknown, place: CapabilityPlace & { projectId?: string }) =>
  readPage(
    value,
    ownedBy(place),
    (given) => {
      // `state` is split off because it is no part of the strict intent.
      const { state, ...intent } = reader(item, "原改名记录无法核验")(given);
      // The spread comes last: version and team are filled in for a row without them, but a row's
      // own values win and are checked.
      return {
        state,
        intent: renameIntent({ version: 1, teamId: place.teamId, ...intent }, place),
      };
    },
    ({ intent }) => intent.requestId,
    { other: "原改名记录与当前账号不匹配", repeated: "原改名记录重复" },
  );
