import * as v from "valibot";
import { demand, reader, wholeNumber } from "@/core/records";

/** Whose desktop client it is, and for which team. */
export interface RelayPlace {
  accountId: string;
  teamId: number;
}

/** Something that the desktop client is asked for. It answers when it comes to it. */
export interface RelayedRequest<Input extends object = object, Selection extends object = object> {
  teamId: number;
  /** Made on the phone. */
  requestId: string;
  action: "catalogue" | "draft";
  projectId?: string;
  /** What a plan is to be made of. */
  input?: Input;
  /** What was chosen on the page, to be shown there again. It is not sent. */
  selection?: Selection;
}

const isNamed = { id: v.pipe(v.string(), v.minLength(1)), name: v.string() };

/** Whether a desktop client works for this account and team, and whether it is there now. */
export const connectionReader = ({ accountId, teamId }: RelayPlace, message: string) => {
  const place = { teamId: v.literal(teamId), accountId: v.literal(accountId) };
  const device = v.object({ name: v.string(), online: v.boolean() });
  return reader(
    v.variant("connected", [
      v.object({ ...place, connected: v.literal(false) }),
      v.object({
        ...place,
        connected: v.literal(true),
        device,
        expiresAt: v.nullish(v.number()),
      }),
    ]),
    message,
  );
};
export type DesktopConnection = ReturnType<ReturnType<typeof connectionReader>>;

export const isOnline = (connection?: DesktopConnection) =>
  connection?.connected === true && connection.device.online;

export type MediaKind = "video" | "image" | "audio";

/** No two of them are the same. */
export const listOf = <Item extends { id: string }>(item: v.GenericSchema<unknown, Item>) =>
  v.pipe(
    v.array(item),
    v.check((rows: Item[]) => new Set(rows.map(({ id }) => id)).size === rows.length),
  );

/**
 * What the desktop client tells of its projects, and of what lies in the one that was asked for. A project
 * that is missing then may no longer be used. Each tool says which media it takes.
 */
export function catalogueReader<const Kind extends MediaKind>(
  kinds: readonly Kind[],
  message: string,
) {
  const item = v.object({
    ...isNamed,
    kind: v.picklist(kinds),
    projectId: v.optional(v.string()),
  });
  const catalogue = v.object({
    available: v.boolean(),
    projects: listOf(v.object(isNamed)),
    media: listOf(item),
    voices: listOf(v.object(isNamed)),
  });
  const read = reader(catalogue, message);
  return (value: unknown, projectId?: string) => {
    const found = read(value);
    const isThere = !projectId || found.projects.some(({ id }) => id === projectId);
    demand(isThere && found.media.every((item) => item.projectId === projectId), message);
    return found;
  };
}
type DesktopCatalogue = ReturnType<ReturnType<typeof catalogueReader<MediaKind>>>;
export type DesktopProject = DesktopCatalogue["projects"][number];

const plan = v.object({
  id: v.string(),
  revision: wholeNumber(1),
  title: v.string(),
  summary: v.array(v.string()),
  /** What the desktop client still lacks for it. */
  missing: v.array(v.string()),
  estimate: v.object({ label: v.string() }),
  expiresAt: v.pipe(v.number(), v.safeInteger()),
});

/** A plan of the desktop client, under the id of the request that it answers. */
export const draftReader =
  (message: string) =>
  (value: unknown, { requestId }: Pick<RelayedRequest, "requestId">) => {
    const read = reader(
      v.object({ draft: plan, executionReady: v.optional(v.unknown()) }),
      message,
    )(value);
    return { ...read.draft, requestId, executionReady: read.executionReady === true };
  };
export type DesktopDraft = ReturnType<ReturnType<typeof draftReader>>;
