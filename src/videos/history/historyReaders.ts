import * as v from "valibot";
import { nativeReferenceProfiles } from "../profiles/nativeReferenceProfiles";
import { readVideoTask, type VideoTask } from "../protocol/videoTask";
import { readNativeReferenceTask } from "../reference/referenceTask";

interface HistoryReader {
  /** The tools whose films carry an input of their own. */
  profiles: number[];
  read(value: unknown, teamId: number, requestId?: string): VideoTask;
}

const readers: HistoryReader[] = nativeReferenceProfiles.map(({ profileId }) => ({
  profiles: [profileId],
  read: (value, teamId, requestId) => readNativeReferenceTask(value, teamId, profileId, requestId),
}));

const row = v.object({ profileId: v.number() });
const input = v.object({ input: row });

/** Reads a film of whatever tool. Its row, or else its input, says which one it was. */
export function readHistoryVideoTask(
  value: unknown,
  teamId: number,
  requestId?: string,
): VideoTask {
  const own = v.is(row, value) ? value.profileId : undefined;
  const profileId = own ?? (v.is(input, value) ? value.input.profileId : undefined);
  const reader = readers.find(({ profiles }) => profiles.some((id) => id === profileId));
  return (reader?.read ?? readVideoTask)(value, teamId, requestId);
}
