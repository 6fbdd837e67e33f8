import * as v from "valibot";
import { expectedId, text, wholeNumber } from "@/core/records";

/** How a task stands whose status tells of the saving too. The others have an archive beside it. */
const savedStatus = v.picklist([
  "processing",
  "awaiting_resume",
  "unconfirmed",
  "save_pending",
  "blocked",
  "failed",
  "ready",
  "removed",
  "cancelled",
]);
export type SavedStatus = v.InferOutput<typeof savedStatus>;

/** What every record of such a task says. */
export const savedFields = (profileId: number, teamId: number, requestId?: string) => ({
  profileId: v.literal(profileId),
  teamId: v.literal(teamId),
  requestId: expectedId(requestId),
  status: savedStatus,
  inFlight: v.boolean(),
  createdAt: wholeNumber(1),
  message: text(500),
});
