/*
 * Turns unknown values into checked records of sharing a project by code: the state before it, the
 * intent, the result with its code, and the history pages. History rows are rebuilt into intents
 * and pass the same strict check as a single intent, and a result is read against the project that
 * its intent names.
 */
import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";
import {
  type CapabilityPlace,
  expectedProject,
  intentHead,
  intentTail,
  ownedBy,
  projectName,
  readPage,
  readResult,
  requestId,
  withCommand,
} from "./projectFields";

type Place = Omit<CapabilityPlace, "accountId"> & { projectId?: string };

/** A share code that is to be made for a project. The code itself is never stored on the phone. */
export function shareIntent(value: unknown, place: Place) {
  const intent = v.strictObject({
    ...intentHead(place),
    projectId: expectedProject(place.projectId),
    requestId,
    ...intentTail,
  });
  return withCommand(reader(intent, "原工程共享记录无法核验")(value), "原共享控制记录无法核验");
}
export type ShareIntent = ReturnType<typeof shareIntent>;

const sharedProject = (id: string, leastRevision: number) =>
  v.strictObject({
    id: expectedProject(id),
    name: projectName(),
    revision: wholeNumber(leastRevision),
  });

/**
 * A request id may come only with `blocked`: `blocked: false` together with an id is refused,
 * while `blocked: true` passes with or without one.
 */
export const sharePreflight = (value: unknown, place: CapabilityPlace & { projectId: string }) =>
  reader(
    v.pipe(
      v.strictObject({
        ...ownedBy(place),
        project: sharedProject(place.projectId, 1),
        blocked: v.boolean(),
        requestId: v.optional(requestId),
      }),
      v.check(({ blocked, requestId }) => blocked || requestId === undefined),
    ),
    "工程共享权限或同步版本无法核验",
  )(value);

/**
 * Looks at one field before the full read, because the check of the project depends on it. With a
 * prepared revision of 7, a project at 6 is refused and one at 7 or 8 passes. Where the field is
 * absent or malformed, the least revision falls back to 1.
 */
const isSynced = v.object({ preparedRevision: wholeNumber(1) });

export const shareResult = (value: unknown, accountId: string, intent: ShareIntent) =>
  readResult(value, accountId, intent, {
    statuses: [
      "not_started",
      "pending",
      "retry",
      "unconfirmed",
      "ready",
      "stopped",
      "expired",
      "superseded",
      "completed",
    ],
    made: ["ready"],
    fields: {
      code: v.pipe(v.string(), v.regex(/^[0-9a-f]{48}$/)),
      expiresAt: wholeNumber(1),
      preparedRevision: wholeNumber(1),
      project: sharedProject(intent.projectId, v.is(isSynced, value) ? value.preparedRevision : 1),
    },
    words: {
      other: "原共享结果与当前账号不匹配",
      incomplete: "共享码或工程同步版本无法核验",
      early: "原共享尚未返回可用共享码",
    },
  });

/**
 * The name may be empty here, unlike in a result or a preflight.
 */
const item = v.looseObject({
  state: v.picklist(["accepted", "ready", "stopped"]),
  name: v.union([v.literal(""), projectName()]),
  createdAt: wholeNumber(),
});

export const shareHistory = (value: unknown, place: CapabilityPlace & { projectId?: string }) =>
  readPage(
    value,
    ownedBy(place),
    (given) => {
      // `state`, `name` and `createdAt` are split off before the strict intent check. The time has
      // to be valid but isn't passed on.
      const { state, name, createdAt, ...intent } = reader(item, "原工程共享记录无法核验")(given);
      const { teamId } = place;
      return { state, name, intent: shareIntent({ version: 1, teamId, ...intent }, place) };
    },
    ({ intent }) => intent.requestId,
    { other: "原工程共享记录与当前账号不匹配", repeated: "原工程共享记录重复" },
  );
