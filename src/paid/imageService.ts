import * as v from "valibot";
import type { ServiceReply } from "@/core/net/accountClient";
import { transientMediaRequest } from "@/core/net/mediaFailures";
import { demand, reader } from "@/core/records";
import { taskService } from "./taskService";

interface ImageFields {
  requestId?: string;
  quoteToken?: string;
  id?: string | null;
  page?: number;
  profileId?: number;
  purpose?: string;
  requestIds?: string[];
  [field: string]: unknown;
}

export type ImageRequest = (operation: string, fields?: ImageFields) => Promise<ServiceReply>;

const calls = (accountId: string, teamId: number, noun = "图片") =>
  taskService({
    accountId,
    teamId,
    path: "mobile/image",
    noun,
    deadline: 30_000,
    deadlines: { submit: 120_000, poll: 45_000, archive: 120_000 },
    listed: "tasks",
  });

/** One call of the image service, by the name of its operation. */
export function imageRequest(
  accountId: string,
  teamId: number,
  operation: string,
  fields: ImageFields = {},
): Promise<ServiceReply> {
  const service = calls(accountId, teamId);
  const { requestId = "", page = 1, requestIds = [] } = fields;
  switch (operation) {
    case "models":
      return service.models();
    case "submit":
      return service.submit({ quoteToken: "", ...fields, requestId });
    case "query":
      return service.query({ requestId });
    case "poll":
      return service.poll(fields);
    case "list":
      return service.list(page, fields);
    case "archive":
      return service.archive(fields);
    case "cancel":
      return service.cancel({ ...fields, requestId });
    case "history-hide":
      return service.hide(requestIds, fields);
    default:
      return service.post(operation, fields);
  }
}

interface PendingTask {
  requestId: string;
  teamId: number;
  id?: string | null;
}

/** Reads a pending request again: by its task, or by its own id while the task is out of reach. */
export async function queryOriginalImage(
  receipt: PendingTask,
  request: ImageRequest,
): Promise<ServiceReply> {
  const { requestId, id } = receipt;
  if (!id) return request("query", { requestId });
  let unreachable: unknown;
  try {
    const reply = await request("poll", { id });
    readStatus(reply, receipt);
    return reply;
  } catch (error) {
    if (!transientMediaRequest(error)) throw error;
    unreachable = error;
  }
  const reply = await request("query", { requestId }).catch((error: unknown) => {
    throw transientMediaRequest(error) ? unreachable : error;
  });
  if (["completed", "failed", "cancelled"].includes(readStatus(reply, receipt))) return reply;
  throw unreachable;
}

const readIdentity = reader(
  v.object({ id: v.unknown(), requestId: v.unknown(), teamId: v.unknown(), status: v.unknown() }),
  "图片查询返回了不同任务，请保留原回执",
);

function readStatus({ value }: ServiceReply, { id, requestId, teamId }: PendingTask): string {
  const task = readIdentity(value);
  const isSame = task.id === id && task.requestId === requestId && task.teamId === teamId;
  demand(isSame, "图片查询返回了不同任务，请保留原回执");
  return String(task.status);
}

/** What all picture tools ask of the account service. */
export function imageService(accountId: string, teamId: number, noun: string) {
  const request: ImageRequest = (operation, fields) =>
    imageRequest(accountId, teamId, operation, fields);
  return {
    ...calls(accountId, teamId, noun),
    query: (receipt: PendingTask) => queryOriginalImage(receipt, request),
  };
}

export type ImageService = ReturnType<typeof imageService>;
