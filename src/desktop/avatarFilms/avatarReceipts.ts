/*
 * Keeps the last avatar request of an account and team under one key. A change goes through only
 * if its caller names the request that is stored, so two open pages can't overwrite each other's.
 * `avatarReceipts` remembers that request for its page between reads and writes.
 */
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import type { RelayPlace } from "../relay/relayRecords";
import { type AvatarRequest, avatarReceipt } from "./avatarRecords";

const recordOf = (key: string, teamId: number) =>
  storedRecord(key, (value) => avatarReceipt(value, teamId), {
    name: "分身方案记录",
    unsaved: "原分身方案记录保存尚未确认，未发送新操作",
  });

export const readAvatarReceipt = (key: string, teamId: number) =>
  recordOf(key, teamId).readOrSetAside();

/** Takes the place of the request that the caller knows of, and of no other. */
export const saveAvatarReceipt = (key: string, request: AvatarRequest, replacedId?: string) =>
  recordOf(key, request.teamId).change((stored) => {
    // Put through the reader that will later load it, so an unreadable request throws here and
    // isn't stored.
    const next = avatarReceipt(request, request.teamId);
    demand(stored || !replacedId, "原分身记录已关闭，请重新进入核对");
    // A first save passes as well, as both sides are undefined.
    demand(stored?.requestId === replacedId, "原分身操作已变化，请重新进入核对");
    return next;
  });

export const clearAvatarReceipt = (key: string, { teamId, requestId }: AvatarRequest) =>
  recordOf(key, teamId).change((stored) => {
    demand(!stored || stored.requestId === requestId, "原分身记录已变化，请重新进入核对");
    // Returning nothing empties the record.
    return undefined;
  });

/** The stored request of a page, which changes only what that page has found or put there. */
export function avatarReceipts({ accountId, teamId }: RelayPlace) {
  const key = `tarvo.mobile.avatar-composition.v1:${accountId}:${teamId}`;
  let held: AvatarRequest | undefined;
  return {
    async readOrSetAside() {
      const found = await readAvatarReceipt(key, teamId);
      held = found.record;
      return found;
    },
    async write(request: AvatarRequest) {
      // Set only after the save went through: a refused write still claims the old id next time.
      held = await saveAvatarReceipt(key, request, held?.requestId);
    },
    async remove() {
      // A page that holds nothing leaves the storage alone.
      if (held) await clearAvatarReceipt(key, held);
      held = undefined;
    },
  };
}
