import * as v from "valibot";
import { absent, demand, reader, sameJson, secureAddress } from "@/core/records";
import { readImageArchive } from "./imageFiles";
import { isConsistent, isOfReceipt, newest, taskFields } from "./taskStates";

interface PictureWords {
  otherOwner: string;
  badAddress: string;
  /** Parts of the task contradict each other. */
  unsound: string;
  /** A picture is saved before it is finished. */
  early: string;
}

const unread = v.optional(v.unknown());

/** Reads how a picture's task stands, and the picture. The first thing that is wrong with it speaks. */
export function readPicture(
  reply: unknown,
  words: PictureWords,
  teamId: number,
  requestId?: string,
) {
  const fields = v.object({ ...taskFields(teamId, requestId), imageUrl: unread, archive: unread });
  const { imageUrl: address, archive: saved, ...state } = reader(fields, words.otherOwner)(reply);
  const imageUrl = reader(v.nullish(secureAddress, null), words.badAddress)(address);
  demand(isConsistent(state, imageUrl !== null), words.unsound);
  const archive = saved == null ? undefined : readImageArchive(saved, teamId);
  demand(!archive || state.status === "completed", words.early);
  return { ...state, imageUrl, archive };
}

const verified = v.object({ providerStatusVerified: v.literal(true) });

/** Whether the state of a running task is fresh, or only the last one that the service knew. */
export const verification = ({ status }: { status: string }, reply: unknown) =>
  status === "processing" ? { providerStatusVerified: v.is(verified, reply) } : {};

interface PictureTool<Input, Receipt> {
  profileId: number;
  /** Reads what the service says that the picture is made from. */
  readInput(value: unknown): Input;
  isAsAgreed(input: Input, receipt: Receipt): boolean;
  words: PictureWords & {
    noInput: string;
    otherInput: string;
    otherTask: string;
    /** Of an earlier picture. */
    otherRow: string;
  };
}

/** Reads what becomes of a photo that a tool works on, and compares it with what was agreed to. */
export function pictureTasks<
  Input extends object,
  Receipt extends { requestId: string; id?: string },
>({ profileId, readInput, isAsAgreed, words }: PictureTool<Input, Receipt>, teamId: number) {
  const readOwner = reader(
    v.object({ profileId: v.literal(profileId), template: absent, input: unread }),
    words.otherOwner,
  );

  function readTask(reply: unknown, requestId?: string) {
    const { input } = readOwner(reply);
    const task = readPicture(reply, words, teamId, requestId);
    demand(input !== undefined || task.notSubmitted, words.noInput);
    return { profileId, ...task, input: input === undefined ? undefined : readInput(input) };
  }

  type Task = ReturnType<typeof readTask>;

  /** Takes a newer reading of the pending request if it is of what the user agreed to. */
  function acceptTask(known: Task | undefined, fresh: Task, receipt: Receipt): Task {
    const { input, notSubmitted } = fresh;
    const isAgreed = notSubmitted || (input && isAsAgreed(input, receipt));
    demand(isOfReceipt(fresh, receipt) && isAgreed, words.otherInput);
    return newest(known, fresh, words.otherTask);
  }

  /** Takes a newer reading of an earlier request into the history. */
  function acceptRow(known: Task, fresh: Task): Task {
    demand(sameJson(known.input, fresh.input), words.otherRow);
    return newest(known, fresh, words.otherRow);
  }

  return { readTask, acceptTask, acceptRow };
}
