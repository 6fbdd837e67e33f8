import * as v from "valibot";
import { absent, demand, label, reader, sameJson, secureAddress, text } from "@/core/records";
import { readImageArchive } from "./imageFiles";
import { canFollow, isConsistent, isFinal, taskFields } from "./taskStates";

interface PersonTool<Binding> {
  profileId: number;
  /** Tells these tasks from others of the same tool. */
  purpose: string;
  ratio: string;
  /** The person may be painted after a photo. */
  hasReference?: boolean;
  /** Reads what was agreed to. */
  readBinding(input: unknown): Binding;
  words: {
    otherOwner: string;
    otherProcess: string;
    noInput: string;
    badAddress: string;
    /** Parts of the task contradict each other. */
    unsound: string;
  };
}

const unread = v.optional(v.unknown());

/** Whose picture of a person it is, and how it stands. Its parts are read one by one. */
export const personFields = (profileId: number, teamId: number, requestId?: string) => ({
  profileId: v.literal(profileId),
  ...taskFields(teamId, requestId),
  message: text(500),
  template: absent,
  imageUrl: unread,
  input: unread,
  archive: unread,
});

/** Reads what becomes of people who are painted from words, to speak or to wear something. */
export function personTasks<Binding extends object>(tool: PersonTool<Binding>) {
  const { words, readBinding } = tool;
  const purpose = v.literal(tool.purpose);
  const readInputFields = reader(
    v.strictObject({
      profileId: v.literal(tool.profileId),
      purpose,
      operation: v.looseObject({ prompt: v.unknown() }),
      model: label(),
      prompt: v.unknown(),
      modelPrompt: v.unknown(),
      aspect_ratio: v.literal(tool.ratio),
      quality: unread,
      resolution: unread,
      count: v.literal(1),
      references: tool.hasReference ? unread : absent,
    }),
    words.otherProcess,
  );

  /** What the person is painted from, as far as it has to be what was agreed to. */
  function readInput(value: unknown) {
    const { model, operation, prompt, modelPrompt } = readInputFields(value);
    demand(prompt === operation.prompt && modelPrompt === prompt, words.otherProcess);
    return { model, ...readBinding(value) };
  }

  const isOrder = (input: unknown) => v.is(v.object({ operation: v.unknown() }), input);
  const readAddress = reader(v.nullish(secureAddress, null), words.badAddress);

  return (reply: unknown, teamId: number, requestId?: string) => {
    const fields = v.object({
      ...personFields(tool.profileId, teamId, requestId),
      purpose: unread,
    });
    const { template, purpose: named, ...task } = reader(fields, words.otherOwner)(reply);
    const input = isOrder(task.input) ? readInput(task.input) : undefined;
    // Of a request that was closed before it arrived, the service knows no more than its purpose.
    const isClosed =
      task.notSubmitted && v.is(v.object({ purpose }), task.input ?? { purpose: named });
    demand(input || isClosed, words.noInput);
    const imageUrl = readAddress(task.imageUrl);
    const archive = task.archive == null ? undefined : readImageArchive(task.archive, teamId);
    // What failed before it had an id may have been sent.
    const notSubmitted = task.notSubmitted || (task.id === null && task.status === "failed");
    const isWhole =
      isConsistent({ ...task, notSubmitted, archive }, imageUrl !== null) &&
      (imageUrl !== null) === !!archive;
    demand(isWhole, words.unsound);
    return { ...task, imageUrl, input, archive };
  };
}

type PersonTask<Binding extends object = object> = ReturnType<
  ReturnType<typeof personTasks<Binding>>
>;

interface Agreed {
  id?: string;
  form: { modelId: string };
  binding: object;
}

/** Whether a task is the one that was agreed to. */
export const isAgreed = (
  { id, input }: Pick<PersonTask, "id" | "input">,
  { id: known, form, binding }: Agreed,
) => (!known || id === known) && (!input || sameJson(input, { model: form.modelId, ...binding }));

/** Also while nobody knows whether it was taken up, or its picture waits to be saved. */
export const personGoesOn = (task: PersonTask) =>
  !isFinal(task) || ["pending", "copying", "retry"].includes(task.archive?.status ?? "");

/** Whether one reading can come after the other. A picture that was saved stays so, or is removed. */
export function personMayFollow(known: PersonTask, fresh: PersonTask): boolean {
  const { archive: saved } = known;
  const staysSaved =
    saved?.status !== "ready" ||
    fresh.archive?.status === "removed" ||
    fresh.archive?.file?.id === saved.file?.id;
  return canFollow(known, fresh) && sameJson(known.input, fresh.input) && staysSaved;
}
