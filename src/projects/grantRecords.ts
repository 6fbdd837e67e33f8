/*
 * Checks lists, controls and results of sharing grants against the account and team at hand. The
 * raw value is read several times: a strict object refuses unknown keys, then narrower readers
 * take out the identity and what is shown. The own team must stand at the right end, as source for
 * outgoing grants and revoking, as target for incoming grants and quitting. grantResult rebuilds
 * the intent from a reply through grantIntent, and grantHistory puts its items through
 * grantResult.
 */
import * as v from "valibot";
import { demand, reader, sameJson, wholeNumber } from "@/core/records";
import { projectId, projectName, readPage, requestId } from "./projectFields";

export interface TeamPlace {
  accountId: string;
  teamId: number;
}

/** Of this team's projects to others, or of others' to this one. */
export type GrantDirection = "outgoing" | "incoming";

const identityFields = {
  grantId: requestId,
  grantEpoch: wholeNumber(1),
  sourceTeamId: wholeNumber(1),
  targetTeamId: wholeNumber(1),
  projectId,
};
/**
 * Keys outside identityFields are dropped, not refused, so a whole item can be passed in. A grant
 * from team 5 to team 8 passes, one from 5 to 5 doesn't.
 */
const readIdentity = reader(
  v.pipe(
    v.object(identityFields),
    v.check(({ sourceTeamId, targetTeamId }) => sourceTeamId !== targetTeamId),
  ),
  "共享授权编号或代次无法核验",
);

/** What is shown of a grant: the project, and the team at the other end. */
const readShown = (value: unknown, peerId: number) =>
  reader(
    v.object({
      projectName: projectName(200),
      peer: v.strictObject({
        id: v.literal(peerId),
        name: projectName(200),
        no: v.pipe(v.string(), v.regex(/^\d{0,30}$/)),
      }),
    }),
    "共享授权的项目或团队资料无法核验",
  )(value);

/**
 * Admits a key without judging its value. Strict objects can then refuse unknown keys, while
 * missing or wrong values are left to readIdentity and readShown.
 */
const anything = v.optional(v.unknown());
const grantKeys = {
  grantId: anything,
  grantEpoch: anything,
  sourceTeamId: anything,
  targetTeamId: anything,
  projectId: anything,
  projectName: anything,
  peer: anything,
};

const scope = ({ accountId, teamId }: TeamPlace) => ({
  accountId: v.literal(accountId),
  teamId: v.literal(teamId),
});

export function grantList(
  value: unknown,
  place: TeamPlace,
  direction: GrantDirection,
  onlyProject?: string,
) {
  const other = "共享授权列表与当前账号不匹配";
  const item = v.strictObject({
    ...grantKeys,
    canControl: v.boolean(),
    available: v.boolean(),
  });
  const isOutgoing = direction === "outgoing";
  // The computed key ties the own team to the end the direction calls for: for team 5, outgoing
  // demands sourceTeamId 5 and incoming demands targetTeamId 5. The project is compared only if
  // onlyProject is given.
  const own = {
    [isOutgoing ? "sourceTeamId" : "targetTeamId"]: v.literal(place.teamId),
    projectId: onlyProject === undefined ? anything : v.literal(onlyProject),
  };
  return readPage(
    value,
    { ...scope(place), direction: v.literal(direction) },
    (given) => {
      const { canControl, available } = reader(item, other)(given);
      // Called for its check alone; the values are taken by the readers around it.
      reader(v.looseObject(own), "共享授权列表范围不匹配")(given);
      const identity = readIdentity(given);
      // The team at the other end. For an outgoing grant from 5 to 8 this is 8, and readShown then
      // insists that peer.id is 8, so the name on show belongs to the team in the grant.
      const peerId = isOutgoing ? identity.targetTeamId : identity.sourceTeamId;
      return { ...identity, ...readShown(given, peerId), canControl, available };
    },
    ({ grantId }) => grantId,
    { other, repeated: "共享授权列表包含重复记录" },
  );
}
export type ShareGrant = ReturnType<typeof grantList>["items"][number];

/** A grant that is to end: its own team revokes it, the other one quits. */
export function grantIntent(value: unknown, teamId: number) {
  // Kept as a plain object so that its entries serve twice: spread beside grantKeys to refuse
  // extra keys, then alone to take out the typed fields.
  const head = v.object({
    version: v.literal(1),
    teamId: v.pipe(wholeNumber(1), v.literal(teamId)),
    requestId,
    action: v.picklist(["revoke", "quit"]),
  });
  const foreign = "原共享授权操作与当前团队不匹配";
  reader(v.strictObject({ ...head.entries, ...grantKeys }), foreign)(value);
  const intent = reader(head, foreign)(value);
  const isRevoke = intent.action === "revoke";
  // For team 5, quitting a grant from 8 to 5 passes, while revoking that same grant fails, since 5
  // isn't its source.
  const own = { [isRevoke ? "sourceTeamId" : "targetTeamId"]: v.literal(teamId) };
  reader(v.looseObject(own), foreign)(value);
  const identity = readIdentity(value);
  const peerId = isRevoke ? identity.targetTeamId : identity.sourceTeamId;
  return { ...intent, ...identity, ...readShown(value, peerId) };
}
export type GrantControlIntent = ReturnType<typeof grantIntent>;

/** What is sent of it, and what tells one from another. */
export const grantInput = (intent: GrantControlIntent) => {
  // The project name and the peer are left out, so a project or team renamed in the meantime
  // doesn't make two inputs differ.
  const { requestId, action, grantId, grantEpoch, sourceTeamId, targetTeamId, projectId } = intent;
  return { requestId, action, grantId, grantEpoch, sourceTeamId, targetTeamId, projectId };
};

const outcomes = ["revoked", "already_revoked", "stale", "cancelled"] as const;
const presents = ["same_active", "revoked", "replaced", "unavailable", "not_checked"] as const;

/**
 * Only the keys of operation are checked here; grantResult passes its values on to grantIntent.
 * Outcome and current are tied together: cancelled requires not_checked, and not_checked is
 * refused with any other outcome.
 */
const done = v.pipe(
  v.strictObject({
    accountId: v.string(),
    teamId: v.number(),
    requestId,
    status: v.literal("done"),
    operation: v.strictObject({ action: anything, ...grantKeys }),
    outcome: v.picklist(outcomes),
    current: v.picklist(presents),
    createdAt: wholeNumber(),
  }),
  v.check(({ outcome, current }) => (outcome === "cancelled") === (current === "not_checked")),
);

/** What became of a control. Without an intent any of the team's is meant. */
export function grantResult(value: unknown, place: TeamPlace, asked?: GrantControlIntent) {
  // With an intent at hand the reply must carry its request id; without one any well-formed id
  // will do.
  const head = v.looseObject({
    ...scope(place),
    requestId: asked ? v.pipe(requestId, v.literal(asked.requestId)) : requestId,
    status: v.picklist(["not_started", "done"]),
  });
  const { status, requestId: id } = reader(head, "原共享授权回执与当前账号不匹配")(value);
  if (status === "not_started") {
    // A control that hasn't started may bring nothing beyond the head, so a reply that also holds
    // an operation or outcome is refused.
    reader(v.strictObject(head.entries), "原操作尚未确认受理")(value);
    return { requestId: id, status };
  }
  const { operation, outcome, current } = reader(done, "原共享授权结果无法核验")(value);
  const { teamId } = place;
  // The spread comes last but can't replace version, teamId or requestId, because done admits only
  // the action and the grant keys in operation.
  const intent = grantIntent({ version: 1, teamId, requestId: id, ...operation }, teamId);
  // A matching request id isn't enough: the same grant with epoch 3 instead of the asked 2 is
  // refused too.
  const isAsked = !asked || sameJson(grantInput(asked), grantInput(intent));
  demand(isAsked, "原共享授权配置已变化，未接受其他操作回执");
  return { requestId: id, status, intent, outcome, current };
}
export type GrantControlResult = ReturnType<typeof grantResult>;

export const grantHistory = (value: unknown, place: TeamPlace) => {
  const repeated = "共享授权操作记录重复或尚未确认";
  return readPage(
    value,
    scope(place),
    (given) => {
      const result = grantResult(given, place);
      // Only finished controls belong in the history, so one that hasn't started is refused with
      // the same message as a repeated one.
      demand(result.status === "done", repeated);
      return result;
    },
    ({ requestId }) => requestId,
    { other: "共享授权操作记录与当前账号不匹配", repeated },
  );
};
export type DoneGrantControl = ReturnType<typeof grantHistory>["items"][number];
