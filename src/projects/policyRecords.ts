/*
 * Checks whatever passes between phone and service about a project's settings, and gives it back
 * in one normal form. A change is read by configuration, on which policyIntent builds for stored
 * operations; policyInput reduces an intent to what is sent, and policyResult uses both to match a
 * receipt with the intent that was asked about. Answers of the service are also checked against
 * account and team, so that one meant for another place is refused with words of its own. The
 * history reads its records with policyResult, without an intent.
 */
import * as v from "valibot";
import { demand, reader, sameJson, wholeNumber } from "@/core/records";
import type { TeamPlace } from "./grantRecords";
import { projectId, projectName, readPage, requestId } from "./projectFields";

/**
 * From 1 to 200 letters, digits, underscores or hyphens.
 */
const memberId = v.pipe(v.string(), v.regex(/^[\w-]{1,200}$/));
const label = projectName(200);
export const mostMembers = 100;

/** Sorted, so that the same people are the same list. */
const memberIds = (value: unknown) =>
  reader(
    v.pipe(
      v.array(memberId),
      v.maxLength(mostMembers),
      v.check((ids) => new Set(ids).size === ids.length),
      v.transform((ids) => [...ids].sort()),
    ),
    "项目协作者名单无法核验",
  )(value);

/**
 * Accepts any value, or none. In a strict object it therefore checks only which keys may occur;
 * their values are read in a later step.
 */
const anything = v.optional(v.unknown());
const configurationKeys = { projectId: anything, expectedVersion: anything, action: anything };
const change = v.looseObject({ action: anything, teamVisible: anything, memberIds: anything });

/** What a control changes of a project, as long as its settings are still those of that version. */
export function configuration(value: unknown) {
  // Reads loosely at first, because the action decides which other keys are allowed.
  const {
    action,
    teamVisible,
    memberIds: members,
  } = reader(change, "原项目设置配置无法核验")(value);
  const isOfMembers = action === "members";
  const field = isOfMembers ? "memberIds" : "teamVisible";
  const head = v.object({ projectId, expectedVersion: wholeNumber() });
  // Only the field that belongs to the action may be there: a "members" change that also carries
  // teamVisible is refused. Any action other than "members" is taken as one of visibility here and
  // has to prove it below.
  const whole = v.strictObject({ ...head.entries, action: anything, [field]: anything });
  reader(whole, "原项目设置配置无法核验")(value);
  const project = reader(head, "原项目设置配置无法核验")(value);
  if (isOfMembers) return { ...project, action: "members" as const, memberIds: memberIds(members) };
  demand(action === "visibility" && typeof teamVisible === "boolean", "项目设置类型无法核验");
  return { ...project, action: "visibility" as const, teamVisible };
}

/** New settings for a project. */
export function policyIntent(value: unknown, teamId: number) {
  const head = v.object({
    version: v.literal(1),
    teamId: v.pipe(wholeNumber(1), v.literal(teamId)),
    requestId,
    projectName: label,
  });
  const foreign = "原项目设置与当前团队不匹配";
  const settings = { ...configurationKeys, teamVisible: anything, memberIds: anything };
  // Refuses keys that belong neither to the head nor to a change, before the parts are read one by
  // one.
  reader(v.strictObject({ ...head.entries, ...settings }), foreign)(value);
  const intent = reader(head, foreign)(value);
  // The head's fields are taken off because configuration refuses keys it doesn't know.
  const { version, teamId: _, requestId: id, projectName, ...rest } = Object(value);
  return { ...intent, ...configuration(rest) };
}
export type PolicyIntent = ReturnType<typeof policyIntent>;

/** What is sent of it, and what tells one from another. */
export function policyInput(intent: PolicyIntent) {
  // Reading the intent again brings the members into sorted order, so two inputs can be compared.
  // The project's name is left out, as it is only kept for display and isn't part of the change.
  const { version, teamId, projectName, ...input } = policyIntent(intent, intent.teamId);
  return input;
}

const scope = ({ accountId, teamId }: TeamPlace) => ({
  accountId: v.literal(accountId),
  teamId: v.literal(teamId),
});
const foreign = "项目权限结果与当前账号不匹配";
const readScope = (value: unknown, place: TeamPlace) =>
  reader(v.looseObject(scope(place)), foreign)(value);

const done = v.strictObject({
  accountId: v.string(),
  teamId: v.number(),
  requestId,
  status: v.literal("done"),
  configuration: v.unknown(),
  projectName: label,
  resultVersion: v.optional(v.unknown()),
  outcome: v.picklist(["saved", "unchanged", "conflict", "cancelled"]),
  current: v.picklist(["same", "changed", "unavailable", "not_checked"]),
  createdAt: wholeNumber(),
});

/** What became of a control. Without an intent any of the team's is meant. */
export function policyResult(value: unknown, place: TeamPlace, asked?: PolicyIntent) {
  // Scope and request id are checked before the rest, so a receipt for another account or
  // operation gets its own message and not that of a malformed one.
  readScope(value, place);
  const head = v.looseObject({
    requestId: asked ? v.pipe(requestId, v.literal(asked.requestId)) : requestId,
  });
  const { requestId: id } = reader(head, "原项目设置回执编号不匹配")(value);
  const notStarted = v.strictObject({
    ...scope(place),
    requestId,
    status: v.literal("not_started"),
  });
  // Has to match exactly; a "not_started" with further keys falls through and is refused below for
  // its status.
  if (v.is(notStarted, value)) return { requestId: id, status: "not_started" as const };

  const result = reader(done, "原项目设置结果无法核验")(value);
  const { status, projectName, resultVersion, outcome, current } = result;
  const isUnchecked = current === "not_checked";
  // A cancelled change has no resulting version and nothing to check. The other outcomes need
  // both: "saved", "same" and version 2 is sound, while "saved" with "not_checked" is not.
  const isSound =
    outcome === "cancelled"
      ? isUnchecked && resultVersion === undefined
      : !isUnchecked && v.is(wholeNumber(), resultVersion);
  demand(isSound, "原项目设置状态无法核验");
  const settings = configuration(result.configuration);
  // The receipt has to describe the very change that was asked for, not just bear its id. Names
  // aren't compared, so a project renamed meanwhile still matches.
  const isAsked = !asked || sameJson(policyInput(asked), { requestId: id, ...settings });
  demand(isAsked, "原项目设置配置已变化，未接受其他回执");
  const { teamId } = place;
  // Built from the receipt, so a record from the history has the same form as an operation stored
  // on the phone.
  const intent = policyIntent(
    { version: 1, teamId, requestId: id, projectName, ...settings },
    teamId,
  );
  return { requestId: id, status, intent, outcome, current };
}
export type PolicyResult = ReturnType<typeof policyResult>;

const pageWords = {
  other: "项目权限分页结果无法核验",
  repeated: "项目权限结果包含重复记录",
};

const readProject = reader(
  v.strictObject({
    id: projectId,
    name: label,
    policyVersion: wholeNumber(),
    teamVisible: v.boolean(),
    collaboratorCount: wholeNumber(),
  }),
  "项目权限列表无法核验",
);
export type PolicyProject = ReturnType<typeof readProject>;

export function policyCatalog(value: unknown, place: TeamPlace) {
  readScope(value, place);
  return readPage(value, scope(place), readProject, ({ id }) => id, pageWords);
}

export function policySnapshot(value: unknown, place: TeamPlace, id: string) {
  readScope(value, place);
  // The lists are let through unread here and checked by memberIds below, which also refuses
  // duplicates and sorts them.
  const snapshot = v.strictObject({
    ...scope(place),
    project: v.strictObject({
      id: v.literal(id),
      name: label,
      policyVersion: wholeNumber(),
      teamVisible: v.boolean(),
      memberIds: v.unknown(),
      unavailableMemberIds: v.unknown(),
    }),
  });
  const { project } = reader(snapshot, "项目权限快照无法核验")(value);
  const members = memberIds(project.memberIds);
  const unavailable = memberIds(project.unavailableMemberIds);
  // Unavailable members have to be among the members: with members a and b, an unavailable c is
  // refused.
  const areListed = unavailable.every((member) => members.includes(member));
  demand(areListed, "项目失效成员名单无法核验");
  return { ...project, memberIds: members, unavailableMemberIds: unavailable };
}
export type PolicySnapshot = ReturnType<typeof policySnapshot>;

const readMember = reader(
  v.strictObject({
    id: memberId,
    name: label,
    role: v.picklist(["owner", "team_admin", "admin", "member", "viewer"]),
    creatorEnabled: v.boolean(),
    downloadEnabled: v.boolean(),
    implicitAccess: v.boolean(),
  }),
  "项目成员资料无法核验",
);
export type PolicyMember = ReturnType<typeof readMember>;

export function policyMembers(
  value: unknown,
  place: TeamPlace,
  { id, policyVersion }: Pick<PolicySnapshot, "id" | "policyVersion">,
) {
  // Members are accepted only for the version of the snapshot at hand. If that was version 2 and
  // the page says 3, the project has to be read again, so lists of two versions are never mixed.
  const project = { projectId: v.literal(id), policyVersion: v.literal(policyVersion) };
  reader(v.looseObject(project), "项目或团队权限已有更新，请重新读取项目")(value);
  readScope(value, place);
  const owner = { ...scope(place), ...project };
  return readPage(value, owner, readMember, ({ id }) => id, pageWords);
}

export function policyHistory(value: unknown, place: TeamPlace) {
  readScope(value, place);
  return readPage(
    value,
    scope(place),
    (given) => {
      const result = policyResult(given, place);
      // policyResult also accepts "not_started", but a history holds only what is done.
      demand(result.status === "done", "原项目设置尚未确认");
      return result;
    },
    ({ requestId }) => requestId,
    pageWords,
  );
}
export type DonePolicy = ReturnType<typeof policyHistory>["items"][number];
