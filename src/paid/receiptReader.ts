import * as v from "valibot";
import { amount, bucket, parseJson, quoteToken, readBy, reader, uuid } from "@/core/records";

/** Whose record it is, and which tool's. */
export const ownerFields = ({ teamId, profileId }: { teamId: number; profileId: number }) => ({
  teamId: v.literal(teamId),
  profileId: v.literal(profileId),
});

/** What every receipt says of its operation. */
export const receiptFields = (teamId: number) => ({
  teamId: v.literal(teamId),
  requestId: uuid,
  quoteToken,
});

/** What most prices say. */
export const priceFields = {
  points: amount,
  bucket,
  expiresAt: v.pipe(v.number(), v.finite()),
  quoteToken,
};

/** The service's own id of the task, once it has given one. */
export const taskId = v.optional(uuid);

/** A field with a refusal of its own, which also speaks where the field is missing. */
export const refusing = <Field extends v.GenericSchema>(field: Field, refusal: string) =>
  v.optional(readBy(reader(field, refusal)), null);

/** Reads the local record of a paid operation. It is stored with its fields in the order given here. */
export function receiptReader<Fields extends v.ObjectEntries>(fields: Fields, refusal: string) {
  const read = reader(v.object(fields), refusal);
  return (stored: string) => read(parseJson(stored));
}
