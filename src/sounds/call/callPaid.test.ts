/*
 * Gives `killSweep` a user who wants a single call, and expects no complaint. `use` repeats visits
 * until one learns that the call ended, `isOn` turns false or twelve visits are used up.
 * `complaint` then compares the talks counted here with the service's ledger and looks for
 * leftovers on the device.
 */
import { control } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import { newSession } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { callingDevice, newCallService, openCall } from "./testing/caller";

const service = newCallService();
const patience = 12;

/** Wants to talk with the assistant once, from the first word to hanging up. */
async function createCaller(): Promise<User> {
  const { network, secrets, openSocket } = callingDevice(service, await newSession(service));
  let teamId = 0;
  let talks = 0;
  let visits = 0;
  let isDone = false;

  async function use(device: Device, isOn: () => boolean) {
    // The same secrets and socket go onto whichever device is handed in, so the user stays signed
    // in as one person.
    Object.assign(device, { secrets, openSocket });
    while (!isDone && isOn() && visits < patience) {
      visits += 1;
      // Where the app can't start, the user tries again.
      await visit(isOn).catch(() => {});
    }
  }

  async function visit(isOn: () => boolean) {
    const { flow, dial, speak, listen } = await openCall();
    const state = () => flow.store.getState();
    // A visit that just asks about an old call has no quote, so the last known team is kept for
    // the ledger.
    teamId = state().quote?.teamId ?? teamId;
    if (state().quote) await dial();
    if (isOn() && state().phase === "通话中") {
      talks += 1;
      await speak(1);
      await listen(2);
      await flow.stop();
    }
    // Where the last visit broke off, this one may have found out how the call ended.
    if (isOn()) isDone = state().task?.state === "ended";
    // `close` doesn't wait for the end it starts, so `stop` is awaited to let it finish.
    flow.close();
    await flow.stop();
  }

  async function complaint(device: Device) {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    const sum = (kind: string) =>
      entries
        .filter((entry: { kind: string }) => entry.kind === kind)
        .reduce((total: number, { points }: { points: number }) => total + points, 0);
    const charges = entries.filter((entry: { kind: string }) => entry.kind === "charge").length;
    // What was reserved must equal charges plus returns, for example 30 = 12.5 + 17.5. The margin
    // absorbs rounding in the sums.
    const isSettled = Math.abs(sum("reserve") - sum("charge") - sum("return")) < 0.001;
    // The flow's receipt key contains this word, so a match means a receipt was never cleared.
    const isLeft = [...device.storage.keys()].some((key) => key.includes("realtime"));
    if (isDone && charges === talks && isSettled && !isLeft) return undefined;
    return `${talks} talks, ${charges} charges, done: ${isDone}, settled: ${isSettled}, left: ${isLeft}`;
  }

  return { network, use, complaint };
}

test("a call is paid for once if it was one, and leaves nothing behind", async () => {
  expect(await killSweep(createCaller)).toEqual([]);
});
