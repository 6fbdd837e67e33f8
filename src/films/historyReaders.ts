import * as v from "valibot";
import { demand } from "@/core/records";
import { readVideoTask, type VideoTask } from "./videoTask";

/** Reads a film whose tool says more of it, or something else, than the others do. */
export type VideoReader = (
  value: unknown,
  teamId: number,
  requestId: string | undefined,
  profileId: number,
) => VideoTask;

const readers: Partial<Record<number | "commerce", VideoReader>> = {};

/** Adds the readers of tools, by their ids. The commerce edition has one for all of its own. */
export const addVideoReaders = (added: typeof readers) => Object.assign(readers, added);

const row = v.object({ profileId: v.number() });
const rowInput = v.object({ input: row });
const commerceRow = v.object({ lumoEntry: v.object({}) });

/** Reads a film of whatever tool. Its row, or else its input, says which one it was. */
export function readHistoryVideoTask(
  value: unknown,
  teamId: number,
  requestId?: string,
): VideoTask {
  const own = v.is(row, value) ? value.profileId : undefined;
  const profileId = own ?? (v.is(rowInput, value) ? value.input.profileId : 0);
  const isCommerce = v.is(commerceRow, value);
  const read = readers[isCommerce ? "commerce" : profileId];
  demand(read || !isCommerce, "电商创作记录暂时无法核对，请在带货版查看");
  return (read ?? readVideoTask)(value, teamId, requestId, profileId);
}
