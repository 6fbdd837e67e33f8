/*
 * Binds the service's video calls to one account, team and tool. Prices, cancelling and archiving
 * are plain posts, while submitting looks for the order before it sends anything.
 */
import { RequestError } from "@/core/net/accountClient";
import { videoCalls } from "@/films/videoCalls";
import { readVideoModels } from "@/films/videoModels";
import { queryOriginalVideo } from "@/films/videoRequests";
import type { OperationReceipt } from "@/paid/operationReceipts";
import type { Accept } from "@/paid/paidTool";
import type { SampleTask } from "./sampleRecords";

interface Scope {
  accountId: string;
  teamId: number;
  profileId: number;
}

type Pending = OperationReceipt & { teamId: number };

/** What the service is asked about films that are made after samples. */
export function sampleCalls({ accountId, teamId, profileId }: Scope) {
  const { read, post } = videoCalls(accountId, teamId);

  // What is found reaches the caller through `accept`, not through the returned value.
  async function query(pending: Pending, accept: Accept<SampleTask>) {
    await queryOriginalVideo(pending, read, accept);
    return undefined;
  }

  return {
    async models() {
      const path = `mobile/video/models?teamId=${teamId}&profileId=${profileId}`;
      return readVideoModels((await read(path)).value, teamId);
    },
    quote: (wish: Record<string, unknown>) => post("quote", { profileId, ...wish }),
    query,
    /** Only what the service never received is sent. */
    async submit(pending: Pending, accept: Accept<SampleTask>) {
      try {
        // The `await` is needed: without it a failed query would skip the `catch` below.
        return await query(pending, accept);
      } catch (error) {
        // Only a 404 for an order without an id counts as never received. Other failures leave
        // open whether it arrived, so they are thrown on and nothing is posted.
        const isUnknown = error instanceof RequestError && error.status === 404 && !pending.id;
        if (!isUnknown) throw error;
      }
      const { requestId, quoteToken } = pending;
      return post("submit", { requestId, quoteToken });
    },
    /** Looks for an earlier film wherever it can be found, like for the pending one. */
    async queryRow(row: SampleTask, readTask: (record: unknown) => SampleTask) {
      let value: unknown;
      // Keeps the raw record while `readTask` checks it, because the caller wants the record
      // itself.
      await queryOriginalVideo(row, read, async (record) => {
        value = record;
        return readTask(record);
      });
      return { value };
    },
    cancel: (requestId: string) => post(`requests/${requestId}/cancel`, { profileId }),
    archive: (id: string) => post(`tasks/${id}/archive`),
  };
}
