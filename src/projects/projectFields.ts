import * as v from "valibot";
import { demand, label, type Reader, reader, wholeNumber } from "@/core/records";
import { type ProjectCapability, projectCapabilities } from "./projectCapabilities";

/** Whose projects, and of which kind. */
export interface CapabilityPlace {
  accountId: string;
  teamId: number;
  capabilityId: ProjectCapability;
}

/** The part of an address that says what is asked for. What has no value is left out. */
export const queryOf = (fields: Record<string, string | number | undefined>) =>
  Object.entries(fields)
    .flatMap(([name, value]) => (value === undefined ? [] : `${name}=${encodeURIComponent(value)}`))
    .join("&");

/** Names an operation or a command. Computers write it in either case. */
export const requestId = v.pipe(
  v.string(),
  v.regex(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i),
);

export const projectId = v.pipe(v.string(), v.regex(/^[\w:-]{1,180}$/));
export const expectedProject = (id?: string) =>
  v.pipe(
    projectId,
    v.check((value) => id === undefined || value === id),
  );

/** The id of a project that the desktop client has made itself, in one of its ways. */
export const madeProjectId = (way: "mobile" | "cloud" | "copy") =>
  v.pipe(v.string(), v.regex(new RegExp(`^project-${way}-[0-9a-f]{40}$`)));

const isFilled = v.check((value: string) => value.trim() !== "");

/** Blanks at the ends belong to the name. */
export const projectName = (most = 100) => v.pipe(label(most), isFilled);

export const trimmedName = (most: number) =>
  v.pipe(
    projectName(most),
    v.check((value) => value === value.trim()),
  );

/** As long as people count it: a sign of two units is one. */
export const countedName = (most: number) =>
  v.pipe(
    projectName(2 * most),
    v.check((value) => [...value].length <= most),
  );

/** What the user wants of an operation that is pending, under an id of its own. */
const command = v.strictObject({ mode: v.picklist(["continue", "cancel"]), requestId });
export type Command = v.InferOutput<typeof command>;
export type CommandMode = Command["mode"];

const commandStates = ["pending", "completed", "expired", "not_found", "unconfirmed"] as const;
export type CommandState = (typeof commandStates)[number];

/** What every stored operation begins with. */
export const intentHead = ({ teamId, capabilityId }: Omit<CapabilityPlace, "accountId">) => ({
  version: v.literal(1),
  teamId: v.pipe(wholeNumber(1), v.literal(teamId)),
  capabilityId: v.pipe(v.picklist(projectCapabilities), v.literal(capabilityId)),
});

/** What it ends with. It is read by `withCommand`. */
export const intentTail = { command: v.optional(v.unknown()) };
/** The same for operations that can also say with null that there is none. */
export const nullableTail = {
  command: v.pipe(
    v.optional(v.unknown()),
    v.transform((command) => command ?? undefined),
  ),
};

/** Reads the command of an operation, which has another id than all that it is about. */
export function withCommand<Intent extends { requestId: string; command?: unknown }>(
  { command: given, ...intent }: Intent,
  message: string,
  ...otherIds: string[]
): Omit<Intent, "command"> & { command?: Command } {
  if (given === undefined) return intent;
  const read = reader(command, message)(given);
  demand(![intent.requestId, ...otherIds].includes(read.requestId), message);
  return { ...intent, command: read };
}

interface ResultRules<Status extends string, Made extends v.ObjectEntries> {
  statuses: readonly Status[];
  /** In which of them there is something to show for it, and what. */
  made: readonly Status[];
  fields: Made;
  words: { other: string; incomplete: string; early: string };
}

/** How an operation stands. */
export interface OperationResult<Status extends string = string, Made = unknown> {
  requestId: string;
  status: Status;
  /** Of the command that was asked about. */
  commandState?: CommandState;
  /** What has come of it. */
  made?: Made;
}

/** Reads how an operation stands, as the service tells it: of this very request, and with nothing beside. */
export function readResult<Status extends string, Made extends v.ObjectEntries>(
  value: unknown,
  accountId: string,
  intent: { teamId: number; requestId: string },
  { statuses, made, fields, words }: ResultRules<Status, Made>,
) {
  const known = Object.keys(fields).map((name) => [name, v.optional(v.unknown())]);
  const head = v.object({
    accountId: v.literal(accountId),
    teamId: v.literal(intent.teamId),
    requestId: v.pipe(requestId, v.literal(intent.requestId)),
    status: v.picklist(statuses),
    commandState: v.optional(v.picklist(commandStates)),
  });
  const whole = v.strictObject({ ...head.entries, ...Object.fromEntries(known) });
  reader(whole, words.other)(value);
  const { status, commandState } = reader(head, words.other)(value);
  const result: OperationResult<Status, v.InferOutput<v.ObjectSchema<Made, undefined>>> = {
    requestId: intent.requestId,
    status,
    ...(commandState && { commandState }),
  };
  if (made.includes(status))
    return { ...result, made: reader(v.object(fields), words.incomplete)(value) };
  const isEarly = Object.keys(fields).some((name) => Object.hasOwn(Object(value), name));
  demand(!isEarly, words.early);
  return result;
}

export const mostOnPage = 20;

/** A page of records, with who they are of. No record comes twice. */
export function readPage<Item>(
  value: unknown,
  owner: v.ObjectEntries,
  readItem: Reader<Item>,
  idOf: (item: Item) => string,
  words: { other: string; repeated: string },
) {
  const page = v.object({
    items: v.pipe(v.array(v.unknown()), v.maxLength(mostOnPage)),
    hasMore: v.boolean(),
  });
  reader(v.strictObject({ ...owner, ...page.entries }), words.other)(value);
  const { items, hasMore } = reader(page, words.other)(value);
  demand(!hasMore || items.length === mostOnPage, words.other);
  const read = items.map(readItem);
  demand(new Set(read.map(idOf)).size === read.length, words.repeated);
  return { items: read, hasMore };
}

export const ownedBy = ({ accountId, teamId, capabilityId }: CapabilityPlace) => ({
  accountId: v.literal(accountId),
  teamId: v.literal(teamId),
  capabilityId: v.literal(capabilityId),
});
