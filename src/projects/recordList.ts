import type { StoreApi } from "zustand/vanilla";
import { createPagedList, type PagedList } from "@/core/flow/pagedList";
import { requestForAccount } from "@/core/net/accountClient";
import type { CapabilityPlace, Command } from "./projectFields";

/** An operation that the service has on record. */
export interface OperationRecord {
  intent: { requestId: string; command?: Command };
  state?: string;
}

/** The user's own operations of one kind. The filter names a project, or what was received. */
export const createRecordList = <Row extends OperationRecord>(
  { accountId, teamId, capabilityId }: CapabilityPlace,
  path: string,
  read: (value: unknown) => { items: Row[]; hasMore: boolean },
  filter = "",
) =>
  createPagedList<Row>({
    idOf: ({ intent }) => intent.requestId,
    async read(page) {
      const query = `teamId=${teamId}&capabilityId=${capabilityId}${filter}&page=${page}`;
      const reply = await requestForAccount(accountId, `mobile/desktop/${path}?${query}`);
      return read(reply.value);
    },
  });

/** Records that stand below an operation tell of it, too: they are read again when it stands otherwise. */
export function keepCurrent<Row extends OperationRecord>(
  history: PagedList<Row>,
  operation: Pick<StoreApi<{ outcome?: { status: string } }>, "subscribe">,
) {
  operation.subscribe(({ outcome }, { outcome: known }) => {
    const isChanged = outcome && outcome.status !== known?.status;
    // The user can read them later, too.
    if (isChanged && history.store.getState().isRead) history.renew().catch(() => {});
  });
}
