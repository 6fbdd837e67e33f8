import * as v from "valibot";
import { type RecordOf, reader, wholeNumber } from "@/core/records";
import {
  noFunctions,
  noProjects,
  permissionFields,
  scopeFields,
  type TeamPermissions,
} from "./teamRights";

/** Reads what is told of a team, or of an account. When it is of another one, nothing in it counts. */
function readerFor<Schema extends v.GenericSchema>(owner: "teamId" | "accountId", schema: Schema) {
  const read = reader(schema, "团队资料暂不可用");
  return (ownerId: number | string) => {
    const owned = v.looseObject({ [owner]: v.literal(ownerId) });
    const readOwned = reader(owned, "账号或当前团队已变化");
    return (value: unknown) => read(readOwned(value));
  };
}

const id = v.union([v.string(), v.number()]);
const label = v.nullish(v.string(), "");
const right = v.nullish(v.boolean(), false);
/** Milliseconds, or a date in words. */
const time = v.nullish(v.union([v.number(), v.string()]));

export const readTeamList = readerFor(
  "accountId",
  v.object({
    teams: v.array(v.object({ id: wholeNumber(1), name: v.string(), owned: v.boolean() })),
    received: v.nullish(
      v.array(v.object({ id, team_name: label, inviter_nickname: label, role_name: label })),
      [],
    ),
    access: v.object({ profile: right, members: right }),
  }),
);
export type TeamList = RecordOf<ReturnType<typeof readTeamList>>;

const granted = v.fallback(v.picklist([0, 1]), 0);

export const readTeamOptions = readerFor(
  "teamId",
  v.object({
    roles: v.nullish(v.array(v.object({ id: wholeNumber(1), name: v.string() })), []),
    /** The functions that the team lets anyone have; clients after this one may know more of them. */
    permissions: v.nullish(
      v.looseObject({
        creator_auth: granted,
        download_material: granted,
        publish_video: granted,
      }),
      noFunctions,
    ),
    pages: v.nullish(v.array(v.number()), []),
    projects: v.nullish(v.array(v.object({ id, name: v.string() })), []),
    canInvite: right,
  }),
);
export type TeamOptions = RecordOf<ReturnType<typeof readTeamOptions>>;

const { roleId: _, ...functions } = permissionFields;

const member = v.object({
  uid: id,
  nickname: label,
  name: label,
  remark: label,
  roles: v.nullish(v.array(v.object({ name: v.string() })), []),
  /** 0 for someone without one. */
  role: wholeNumber(),
  canEdit: right,
  ...functions,
  projectScope: v.nullish(v.object(scopeFields), noProjects),
});
export type TeamMember = v.InferOutput<typeof member>;

export const memberName = ({ nickname, name }: TeamMember) => nickname || name;

export const permissionsOf = ({ role: roleId, ...member }: TeamMember): TeamPermissions => ({
  roleId,
  creator_auth: member.creator_auth,
  download_material: member.download_material,
  publish_video: member.publish_video,
  page_access_permission: member.page_access_permission,
});

export const readTeamMembers = readerFor(
  "teamId",
  v.object({ items: v.array(member), total: wholeNumber() }),
);

export const readTeamProfile = readerFor(
  "teamId",
  v.object({
    name: v.string(),
    number: id,
    membershipTitle: label,
    membershipExpiresAt: time,
    memberCount: wholeNumber(),
    memberLimit: wholeNumber(),
    storageQuotaBytes: wholeNumber(),
    settings: v.nullish(v.record(v.string(), v.unknown()), {}),
    canManage: right,
    canEditSettings: right,
    canLeave: right,
  }),
);
export type TeamProfileRecord = RecordOf<ReturnType<typeof readTeamProfile>>;

const invite = v.object({
  id,
  recipient: label,
  status: v.string(),
  roleName: label,
  expiresAt: time,
  requestId: v.nullish(v.string()),
  direct: right,
  /** 0 for never. */
  lastResendAt: v.nullish(v.number(), 0),
});
export type TeamInvite = v.InferOutput<typeof invite>;

export const readTeamInvites = readerFor(
  "teamId",
  v.object({ canInvite: right, items: v.array(invite), hasMore: right }),
);

/** The change that an answer has to be of. */
interface AskedFor {
  requestId: string;
  operation: string;
  /** The team that it was for, where it was for one. */
  teamId?: number;
}

const inviteCode = v.object({
  code: v.pipe(v.string(), v.regex(/^[0-9a-f]{48}$/)),
  teamId: wholeNumber(1),
  expiresAt: time,
});
export type InviteCode = v.InferOutput<typeof inviteCode>;

export interface TeamAnswer {
  operation: string;
  state: "confirmed" | "cancelled";
  /** With an invitation for whoever brings its code. */
  invited?: InviteCode;
}

const hasCode = v.object({ result: v.object({ code: v.pipe(v.string(), v.minLength(1)) }) });

/** Reads what became of a change. A code has to be of the team that it was asked for. */
export function readTeamAnswer(
  value: unknown,
  { requestId, operation, teamId }: AskedFor,
): TeamAnswer {
  const readState = reader(
    v.object({
      requestId: v.literal(requestId),
      operation: v.literal(operation),
      state: v.picklist(["confirmed", "cancelled"]),
    }),
    "原团队回执与请求不一致",
  );
  const { state } = readState(value);
  if (!v.is(hasCode, value)) return { operation, state };
  const readCode = reader(
    v.object({ operation: v.literal("invite"), result: inviteCode }),
    "原邀请码不属于当前团队",
  );
  const { result: invited } = readCode(value);
  reader(v.literal(teamId ?? 0), "原邀请码不属于当前团队")(invited.teamId);
  return { operation, state, invited };
}
