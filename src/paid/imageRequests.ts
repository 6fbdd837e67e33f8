import * as v from "valibot";
import { mediaPollDeadline, requestForAccount, type ServiceReply } from "@/core/net/accountClient";
import { transientMediaRequest } from "@/core/net/mediaFailures";
import { demand, reader } from "@/core/records";
import type { OperationReceipt } from "./operationReceipts";
import type { TaskCall } from "./paidTask";

type Fields = Record<string, unknown>;
export type ImageRequest = (operation: string, fields?: Fields) => Promise<ServiceReply>;

/** One call of the image service, by the name of its operation. */
export function imageRequest(
  accountId: string,
  teamId: number,
  operation: string,
  fields: Fields = {},
): Promise<ServiceReply> {
  const { requestId, id, page = 1, profileId, purpose } = fields;
  const call = (operationPath: string, body?: Fields, deadline?: number) => {
    const path = `mobile/image/${operationPath}`;
    return requestForAccount(accountId, path, body, deadline ?? mediaPollDeadline(path) ?? 30_000);
  };
  const scoped = `teamId=${teamId}`;
  switch (operation) {
    case "models":
      return call(`models?${scoped}`);
    case "query":
      return call(`requests/${requestId}?${scoped}`);
    case "poll":
      return call(`tasks/${id}?${scoped}`);
    case "list": {
      const profile = profileId === undefined ? "" : `&profileId=${profileId}`;
      const use = purpose === undefined ? "" : `&purpose=${encodeURIComponent(String(purpose))}`;
      return call(`tasks?${scoped}&page=${page}${profile}${use}`);
    }
    case "archive":
      return call(`tasks/${id}/archive`, { teamId }, 120_000);
    case "cancel":
      return call(`requests/${requestId}/cancel`, {
        teamId,
        ...(profileId !== undefined && { profileId, ...(purpose !== undefined && { purpose }) }),
      });
    case "history-hide":
      return call("history/hide", { teamId, ...fields });
    default:
      return call(operation, { teamId, ...fields }, operation === "submit" ? 120_000 : undefined);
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

/** What every picture tool asks about its pending request. */
export function imageTaskCalls<Receipt extends OperationReceipt & { teamId: number }, Task>(
  request: ImageRequest,
  identity: { profileId?: number; purpose?: string } = {},
) {
  const call =
    (send: (receipt: Receipt) => Promise<ServiceReply>): TaskCall<Receipt, Task> =>
    async (receipt, accept) =>
      accept((await send(receipt)).value);
  return {
    submit: call(({ requestId, quoteToken }) => request("submit", { requestId, quoteToken })),
    query: call((receipt) => queryOriginalImage(receipt, request)),
    cancel: call(({ requestId }) => request("cancel", { requestId, ...identity })),
    archive: call(({ id }) => request("archive", { id })),
  };
}
