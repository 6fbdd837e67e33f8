import * as v from "valibot";
import { parseJson, quoteToken, reader, uuid } from "@/core/records";

/** What every receipt says of its operation. */
export const receiptFields = (teamId: number) => ({
  teamId: v.literal(teamId),
  requestId: uuid,
  quoteToken,
});

/** The service's own id of the task, once it has given one. */
export const taskId = v.optional(uuid);

/** Reads the local record of a paid operation. It is stored with its fields in the order given here. */
export function receiptReader<Fields extends v.ObjectEntries>(fields: Fields, refusal: string) {
  const read = reader(v.object(fields), refusal);
  return (stored: string) => read(parseJson(stored));
}
