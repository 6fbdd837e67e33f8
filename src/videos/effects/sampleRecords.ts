import * as v from "valibot";
import {
  absent,
  amount,
  demand,
  quoteToken,
  readBy,
  reader,
  sameJson,
  wholeNumber,
} from "@/core/records";
import type { VideoModel } from "@/films/videoModels";
import { latestVideoTask, readVideoTask } from "@/films/videoTask";
import type { CloudFile } from "@/library/cloudRecords";
import { receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { isOfReceipt } from "@/paid/taskStates";
import {
  canMake,
  hasPhotos,
  type InputWords,
  readSampleInput,
  type Sample,
  type SampleInput,
} from "./sampleInput";

/** A tool that makes films after finished ones, with the user's photos in them. */
export interface SampleTool<Form> {
  profileId: number;
  /** What it is called in what goes wrong with its receipts, and with the task that one names. */
  noun: string;
  title: string;
  /** The field that says what a film was made after. */
  field: string;
  readForm(value: unknown, teamId: number): Form;
  /** What a form asks for. */
  wishOf(form: Form): { id: number; photos: CloudFile[] };
  sampleOf(id: number): Sample;
  words: InputWords & {
    quote: string;
    receipt: string;
    /** Of a price or a receipt for other photos, where that has words of its own. */
    otherPhotos?: string;
    /** A film of another tool, one that doesn't say what it was made from, and one of another order. */
    otherTool: string;
    noInput: string;
    otherTask: string;
    rowChanged: string;
  };
}

/** Reads and compares all that such a tool and the service tell each other. */
export function createSampleRecords<Form extends object>(tool: SampleTool<Form>, teamId: number) {
  const { profileId, wishOf, sampleOf, words } = tool;
  const readForm = (value: unknown) => tool.readForm(value, teamId);

  /** What names no template is refused like a template that there isn't. */
  const templateId = v.fallback(
    v.pipe(
      v.object({ [tool.field]: v.object({ id: v.number() }) }),
      v.transform((value) => value[tool.field]?.id ?? 0),
    ),
    0,
  );

  const readInput = (value: unknown): SampleInput =>
    readSampleInput(value, profileId, sampleOf(v.parse(templateId, value)), words);

  function isFor(input: SampleInput, form: Form): boolean {
    const { id, photos } = wishOf(form);
    return input.references.at(-1)?.fileId === id && hasPhotos(input, photos);
  }

  const price = { points: amount, bucket: v.literal("aigc") };

  /** The price of exactly this form, from a model that can make it. */
  function readQuote(reply: unknown, form: Form, models: VideoModel[]) {
    const { binding, ...quote } = reader(
      v.object({
        teamId: v.literal(teamId),
        model: v.string(),
        ...price,
        expiresAt: wholeNumber(1),
        quoteToken,
        referenceCount: wholeNumber(),
        binding: readBy(readInput),
      }),
      words.quote,
    )(reply);
    demand(isFor(binding, form), words.otherPhotos ?? words.quote);
    const model = models.find(({ id }) => id === binding.model);
    const isGood =
      quote.model === binding.model &&
      quote.referenceCount === binding.references.length &&
      model !== undefined &&
      canMake(model, binding);
    demand(isGood, words.quote);
    return { ...quote, modelName: model.name, binding };
  }

  const readStored = receiptReader(
    {
      ...receiptFields(teamId),
      profileId: v.literal(profileId),
      id: taskId,
      form: readBy(readForm),
      binding: readBy(readInput),
      ...price,
    },
    words.receipt,
  );

  function readReceipt(text: string) {
    const receipt = readStored(text);
    demand(isFor(receipt.binding, receipt.form), words.otherPhotos ?? words.receipt);
    return receipt;
  }

  const readOwner = reader(
    v.looseObject({
      profileId: v.literal(profileId),
      template: absent,
      entryProfileId: absent,
      input: v.optional(v.unknown()),
    }),
    words.otherTool,
  );

  function readTask(record: unknown, requestId?: string) {
    const { input, ...state } = readOwner(record);
    const task = readVideoTask(state, teamId, requestId);
    demand(input !== undefined || task.id === null, words.noInput);
    return { ...task, profileId, ...(input !== undefined && { input: readInput(input) }) };
  }

  type Task = ReturnType<typeof readTask>;

  /** The task to keep. Refuses one that is not of exactly what was agreed to. */
  function acceptTask(
    known: Task | undefined,
    fresh: Task,
    receipt: ReturnType<typeof readReceipt>,
    keepPreview = false,
  ): Task {
    const { binding, points, bucket } = receipt;
    const isAgreed =
      !fresh.input ||
      sameJson([fresh.input, fresh.points, fresh.bucket], [binding, points, bucket]);
    demand(isOfReceipt(fresh, receipt) && isAgreed, words.otherTask);
    return latestVideoTask(known, fresh, { keepPreview });
  }

  /** Takes a newer reading of an earlier film into the history. */
  function acceptRow(known: Task, fresh: Task): Task {
    const isSame = !known.id || known.id === fresh.id;
    demand(isSame && sameJson(known.input, fresh.input), words.rowChanged);
    return latestVideoTask(known, fresh);
  }

  return { readForm, readInput, readQuote, readReceipt, readTask, acceptTask, acceptRow };
}

type Records<Form extends object> = ReturnType<typeof createSampleRecords<Form>>;
export type SampleQuote = ReturnType<Records<object>["readQuote"]>;
export type SampleReceipt<Form extends object> = ReturnType<Records<Form>["readReceipt"]>;
export type SampleTask = ReturnType<Records<object>["readTask"]>;
