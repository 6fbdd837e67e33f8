import * as v from "valibot";
import { demand, reader, text, wholeNumber } from "@/core/records";
import { projectName, requestId } from "@/projects/projectFields";
import { type DesktopDraft, listOf, type RelayedRequest } from "../relay/relayRecords";

const label = projectName(180);
const avatarId = v.pipe(v.string(), v.regex(/^\d{1,16}$/));

/** Who is to speak, and which sound. */
const avatarInput = v.object({
  capabilityId: v.literal("digital_avatar"),
  projectId: label,
  assetIds: v.strictTuple([label]),
  parameters: v.object({
    avatarId,
    /** The user may use the likeness and the voice. */
    identityConsent: v.literal(true),
  }),
});
export type AvatarInput = v.InferOutput<typeof avatarInput>;
const unreadableInput = "原分身选择或使用授权无法核验";
export const readAvatarInput = reader(avatarInput, unreadableInput);

/** What was chosen when the request was made, by the names that were shown. */
const avatarSelection = v.pipe(
  v.object({
    projectId: label,
    authorized: v.boolean(),
    projectName: v.optional(label),
    avatarId: v.optional(avatarId),
    avatarName: v.optional(label),
    audioId: v.optional(label),
    audioName: v.optional(label),
  }),
  v.check(({ avatarId, avatarName }) => avatarId !== undefined || avatarName === undefined),
  v.check(({ audioId, audioName }) => audioId !== undefined || audioName === undefined),
);
export type AvatarSelection = v.InferOutput<typeof avatarSelection>;
const foreignSelection = "原分身素材快照与方案不一致";
const readSelection = reader(avatarSelection, foreignSelection);

export type AvatarRequest = RelayedRequest<AvatarInput, AvatarSelection>;

/** The last request of the page, as the phone stores it. */
export function avatarReceipt(value: unknown, teamId: number): AvatarRequest {
  const { input, selection, ...request } = reader(
    v.object({
      teamId: v.literal(teamId),
      requestId,
      action: v.picklist(["catalogue", "draft"]),
      projectId: v.optional(label),
      input: v.optional(v.unknown()),
      selection: v.optional(v.unknown()),
    }),
    "原分身方案记录无效，已暂停新操作",
  )(value);
  const isDraft = request.action === "draft";
  const read = isDraft ? readAvatarInput(input) : undefined;
  demand(read?.projectId === (isDraft ? request.projectId : undefined), unreadableInput);
  demand(isDraft || input === undefined, "原目录读取不能包含分身方案");
  return {
    ...request,
    ...(read && { input: read }),
    ...(selection !== undefined && { selection: selectionOf(request.projectId, selection, read) }),
  };
}

/** A selection says nothing else than what was asked for. */
function selectionOf(projectId: string | undefined, value: unknown, input?: AvatarInput) {
  const selection = readSelection(value);
  const isPlanned =
    !input ||
    (selection.authorized &&
      selection.avatarId === input.parameters.avatarId &&
      selection.audioId === input.assetIds[0]);
  demand(selection.projectId === projectId && isPlanned, foreignSelection);
  return selection;
}

const item = { id: label, name: label, projectId: v.optional(v.string()) };
const unreadableCatalogue = "分身目录信息无效或项目权限已变化";
const readLists = reader(
  v.object({
    available: v.boolean(),
    projects: listOf(v.object({ id: label, name: label })),
    media: listOf(v.object({ ...item, kind: v.literal("audio") })),
    /** Their kind is said in words. */
    avatars: listOf(v.object({ ...item, id: avatarId, kind: projectName(80) })),
  }),
  unreadableCatalogue,
);
export type AvatarCatalogue = ReturnType<typeof readLists>;

/** What the desktop client tells of its projects, and who can speak which sounds in the one asked for. */
export function avatarCatalogue(value: unknown, projectId?: string): AvatarCatalogue {
  const found = readLists(value);
  const isThere = !projectId || found.projects.some(({ id }) => id === projectId);
  const isOwn = [...found.media, ...found.avatars].every((entry) => entry.projectId === projectId);
  demand(isThere && isOwn, unreadableCatalogue);
  return found;
}

const unreadableDraft = "电脑分身方案回执无效";
const readPlan = reader(
  v.object({
    draft: v.object({
      id: label,
      revision: wholeNumber(1),
      title: projectName(500),
      summary: v.array(text(2000)),
      missing: v.array(text(2000)),
      estimate: v.object({ label: v.string() }),
      expiresAt: wholeNumber(1),
    }),
    executionReady: v.boolean(),
  }),
  unreadableDraft,
);

/** A plan of the desktop client, under the id of the request that it answers. */
export function avatarDraft(value: unknown, { requestId, input }: AvatarRequest): DesktopDraft {
  demand(input, unreadableDraft);
  const { draft, executionReady } = readPlan(value);
  return { ...draft, requestId, executionReady };
}
