import * as v from "valibot";
import type { ServiceReply } from "@/core/net/accountClient";
import { transientMediaRequest } from "@/core/net/mediaFailures";
import { demand, reader } from "@/core/records";
import { type TaskService, taskService } from "./taskService";

/** What all picture tools ask of the account service, as it answers. */
export const imageRequest = (accountId: string, teamId: number, noun = "图片") =>
  taskService({
    accountId,
    teamId,
    path: "mobile/image",
    noun,
    deadline: 30_000,
    deadlines: { submit: 120_000, poll: 45_000, archive: 120_000 },
    listed: "tasks",
  });

interface PendingTask {
  requestId: string;
  teamId: number;
  id?: string | null;
}

/** Reads a pending request again: by its task, or by its own id while the task is out of reach. */
async function queryOriginalImage(
  receipt: PendingTask,
  { poll, query }: Pick<TaskService, "poll" | "query">,
): Promise<ServiceReply> {
  if (!receipt.id) return query(receipt);
  let unreachable: unknown;
  try {
    const reply = await poll(receipt);
    readStatus(reply, receipt);
    return reply;
  } catch (error) {
    if (!transientMediaRequest(error)) throw error;
    unreachable = error;
  }
  const reply = await query(receipt).catch((error: unknown) => {
    throw transientMediaRequest(error) ? unreachable : error;
  });
  if (["completed", "failed", "cancelled"].includes(readStatus(reply, receipt))) return reply;
  throw unreachable;
}

const otherTask = "图片查询返回了不同任务，请保留原回执";
const readIdentity = reader(
  v.object({ id: v.unknown(), requestId: v.unknown(), teamId: v.unknown(), status: v.unknown() }),
  otherTask,
);

function readStatus({ value }: ServiceReply, { id, requestId, teamId }: PendingTask): string {
  const task = readIdentity(value);
  const isSame = task.id === id && task.requestId === requestId && task.teamId === teamId;
  demand(isSame, otherTask);
  return String(task.status);
}

/** The same calls for a paid task, whose pending request is looked for wherever it can be found. */
export function imageService(accountId: string, teamId: number, noun: string) {
  const service = imageRequest(accountId, teamId, noun);
  return {
    ...service,
    query: (receipt: PendingTask) => queryOriginalImage(receipt, service),
  };
}

export type ImageService = ReturnType<typeof imageService>;
