import { createPagedList } from "@/core/flow/pagedList";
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
