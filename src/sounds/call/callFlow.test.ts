/*
 * Plays calls from the budget to the settlement against a test service. Each test compares some of
 * three views: the state on the page, the ledger of the service, and the receipts in the phone's
 * storage. `start` opens the first visit, and `visit` opens another on the same device to show
 * what a later start of the app finds.
 */
import { control } from "@service/testing/signIn";
import { newSession } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { Socket } from "@/platform/testing/sockets";
import { callingDevice, newCallService, openCall } from "./testing/caller";

interface Entry {
  kind: string;
  points: number;
}

/** Someone on the call page, with the budget before them. */
async function start() {
  const service = newCallService();
  const device = callingDevice(service, await newSession(service));
  const call = await visit(device);
  // Read once, so that `ledger` still knows the team after the quote is gone.
  const { teamId } = call.state().quote ?? { teamId: 0 };
  const ledger = async (): Promise<Entry[]> =>
    (await control(service, `ledger?teamId=${teamId}`)).entries;
  return { ...call, service, device, ledger };
}

/**
 * Storage belongs to the device and not to the phone's run, so a second visit finds the receipts
 * that the first one left.
 */
async function visit(device: Device) {
  const phone = startPhone(device);
  const call = await openCall();
  return { ...call, phone, state: () => call.flow.store.getState() };
}

/**
 * A receipt is there while a call's outcome is open; an empty list means that nothing is left to
 * look up.
 */
const receiptsOf = ({ storage }: Device) =>
  [...storage.keys()].filter((key) => key.includes("realtime-receipt"));

const kinds = (entries: Entry[]) => entries.map(({ kind }) => kind);
/**
 * The budget is set aside, the use is charged and the rest goes back. A call that costs nothing
 * has no charge in between.
 */
const onePaidCall = ["reserve", "charge", "return"];

test("the user is answered, interrupts, and pays for what was heard", async () => {
  const { flow, asked, state, ledger, device, ...call } = await start();
  expect(state()).toMatchObject({ phase: "请确认本次通话预算", quote: { points: 30 } });
  await call.dial();
  expect(state()).toMatchObject({ phase: "通话中", error: "" });

  await call.speak(2);
  expect(asked.slice(asked.indexOf("clear"))).not.toContain("play");
  await call.listen(2);
  expect(asked.slice(asked.indexOf("clear"))).toContain("play");
  // Emptied so that the next `indexOf` finds the clearing caused by this interruption and not the
  // earlier one.
  asked.length = 0;
  await call.speak(1);
  expect(asked).toContain("clear");
  expect(asked.slice(asked.indexOf("clear"))).not.toContain("play");
  await call.listen(2);
  expect(asked).toContain("play");

  // Losing the sound to another call changes the phase but doesn't end this call.
  call.tell({ type: "held" });
  expect(state().phase).toBe("其他通话正在使用声音，结束后继续");
  call.tell({ type: "free" });
  expect(state().phase).toBe("通话中");

  await flow.stop();
  expect(asked.at(-1)).toBe("stop");
  expect(state()).toMatchObject({ phase: "通话已结束", task: { settlementStatus: "settled" } });
  const entries = await ledger();
  expect(kinds(entries)).toEqual(onePaidCall);
  const [, charge] = entries;
  expect(charge?.points).toBe(state().task?.points);
  // Far below the 30 points of the budget: what is charged is the use, not the sum set aside.
  expect(charge?.points).toBeGreaterThan(0.3);
  expect(charge?.points).toBeLessThan(1.5);
  expect(receiptsOf(device)).toEqual([]);
});

test("a budget that ran out gives way to a new one, with a consent of its own", async () => {
  const { dial, state, ledger } = await start();
  // After eleven minutes the quote no longer holds. The first dial brings a new one and takes the
  // consent back, without reserving anything; the second goes through.
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await dial();
  expect(state()).toMatchObject({ error: "报价已更新，请重新核对", consent: false });
  expect(await ledger()).toEqual([]);
  await dial();
  expect(state()).toMatchObject({ phase: "通话中", error: "" });
});

test("who says nothing is greeted all the same, and pays nothing", async () => {
  const { flow, asked, dial, listen, state, ledger } = await start();
  await dial();
  await listen(3);
  expect(asked).toContain("play");
  await flow.stop();
  // The greeting was played, yet the whole reserve is returned.
  expect(state()).toMatchObject({ phase: "原通话已结束，预占已退回", task: { points: 0 } });
  expect(kinds(await ledger())).toEqual(["reserve", "return"]);
});

test("a phone that dies in a call finds it settled, and doesn't dial again", async () => {
  const { phone, dial, speak, ledger, device } = await start();
  await dial();
  await speak(1);
  phone.kill();
  // Gives the service a turn to settle the broken call before the ledger is read.
  await new Promise(setImmediate);
  expect(kinds(await ledger())).toEqual(onePaidCall);
  const next = await visit(device);
  expect(next.state()).toMatchObject({ phase: "通话已结束", isOver: true });
  // The outcome was looked up without touching the sound, so no new call was begun.
  expect(next.asked).toEqual([]);
  expect(receiptsOf(device)).toEqual([]);
});

test("a lost network ends the call, and the next visit tells what it came to", async () => {
  const { dial, speak, state, ledger, device, asked, flow } = await start();
  const { openSocket, network } = device;
  let socket: Socket | undefined;
  // Wrapped to keep hold of the socket, which the test has to close itself.
  device.openSocket = (...address) => {
    socket = openSocket(...address);
    return socket;
  };
  await dial();
  await speak(1);
  // Requests fail before the socket closes, so the phone can't learn the settlement in this visit
  // and shows the network error.
  device.network = () => {
    throw new Error("no network");
  };
  socket?.close();
  await new Promise(setImmediate);
  await flow.stop();
  expect(asked.at(-1)).toBe("stop");
  expect(state().error).toBe("网络连接中断，请稍后重试");
  // With the network back, the next visit gets the outcome.
  device.network = network;
  expect((await visit(device)).state()).toMatchObject({ phase: "通话已结束", error: "" });
  expect(kinds(await ledger())).toEqual(onePaidCall);
});

test("whoever hangs up before the call has arrived never pays for it", async () => {
  const { flow, dial, ledger, device } = await start();
  const { network } = device;
  // The promise runs its function at once, so `submit` already releases the held request by the
  // time it is called.
  let submit = () => {};
  const held = new Promise<void>((resolve) => {
    submit = resolve;
  });
  device.network = async (request) => {
    if (request.url.endsWith("/submit")) await held;
    return network(request);
  };
  // Not awaited yet: dialling can't finish while its submit is held back.
  const dialling = dial();
  // The receipt is written before the submit gets through, so its presence shows that dialling has
  // come that far.
  while (receiptsOf(device).length === 0) await new Promise(setImmediate);
  await new Promise(setImmediate);
  await flow.stop();
  // The submit arrives after the user has hung up, and still nothing is reserved.
  submit();
  await dialling;
  await flow.stop();
  expect(await ledger()).toEqual([]);
  expect(receiptsOf(device)).toEqual([]);
});

test("the service ends a call after five minutes", async () => {
  const { dial, speak, state, service, ledger } = await start();
  await dial();
  await speak(1);
  // The service's clock and the phone's timers move separately: 300,000 ms bring the service to
  // its five minutes, and 11 more seconds on the phone let it notice.
  await control(service, "clock", { advanceMs: 300_000 });
  await jest.advanceTimersByTimeAsync(11_000);
  expect(state().phase).toBe("通话已结束");
  expect(kinds(await ledger())).toEqual(onePaidCall);
});

test("leaving the app drops the budget, and nothing is sent", async () => {
  const { state, ledger, flow, asked } = await start();
  const { changeForeground } = await import("@/platform/testing/foreground");
  // Going to the background ends the visit by itself; the `stop` that follows doesn't change the
  // message.
  changeForeground(false);
  await flow.stop();
  expect(state()).toMatchObject({ error: "应用已进入后台，原通话已停止", quote: undefined });
  expect(asked.at(-1)).toBe("stop");
  expect(await ledger()).toEqual([]);
});
