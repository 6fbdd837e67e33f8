/*
 * Drives a journaled operation against a simulated device, with a query whose answers each test
 * sets. The answers are plain step numbers, of which 3 ends the operation, so order and end can be
 * read off directly. The tests look at the store and at the device's storage side by side, because
 * a request has to survive in the latter until its end is known.
 */
import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { OperationState } from "./journaledOperation";

interface Wish {
  requestId: string;
  stopping?: boolean;
}
interface Answer {
  step: number;
}

const key = "tarvo.mobile.work-share.v1:a1:12";

/** An operation that is over with its third step; the test gives the answers. */
async function start() {
  // The modules are loaded after startPhone has run; the type import at the top is erased and
  // loads none of them early.
  const device = createDevice(() => new Response("{}"));
  startPhone(device);
  const { createJournaledOperation } = await import("./journaledOperation");
  const { createSteps } = await import("./steps");
  const { storedRecord } = await import("../storage/storedRecord");
  const { reader } = await import("../records");
  const readWish = reader(
    v.object({ requestId: v.string(), stopping: v.optional(v.boolean()) }),
    "无法核验",
  );
  const store = createStore<OperationState<Wish, Answer>>(() => ({ isReady: false }));
  // An object, so that a test can close and reopen the page after the operation was created.
  const page = { isOpen: true };
  // Answers step 1 unless a test queues something else, which makes it outdated once step 2 is
  // known.
  const query = jest.fn(async (): Promise<Answer> => ({ step: 1 }));
  const onAnswer = jest.fn();
  const operation = createJournaledOperation(store, {
    record: storedRecord(key, readWish, { name: "操作", unsaved: "尚未保存" }),
    words: { other: "请先核对原操作", changed: "原操作已变化" },
    query,
    isNewer: (known, fresh) => fresh.step >= known.step,
    isOver: ({ step }) => step === 3,
    onAnswer,
    isOpen: () => page.isOpen,
  });
  const stored = () => device.storage.get(key);
  return { ...operation, store, state: store.getState, page, query, onAnswer, stored, createSteps };
}

// Step 1 from `ask` is older than the known 2, and step 3 belongs to request "0", which isn't
// pending, so neither changes the outcome.
test("what was asked for is pending until its end is known, and never steps back", async () => {
  const { send, ask, accept, restore, state, query, stored, onAnswer } = await start();
  await restore();
  await send({ requestId: "1" }, async () => ({ step: 2 }));
  await ask();
  await accept({ step: 3 }, { requestId: "0" });
  expect(state()).toMatchObject({
    isReady: true,
    pending: { requestId: "1" },
    outcome: { step: 2 },
  });
  // Step 3 clears the journal, so the second `ask` finds nothing pending and sends no query.
  // `onAnswer` still heard the outdated 1, but not the answer to the foreign request.
  query.mockResolvedValueOnce({ step: 3 });
  await ask();
  await ask();
  expect([state().pending, state().outcome, stored()]).toEqual([undefined, { step: 3 }, undefined]);
  expect(onAnswer.mock.calls.map(([{ step }]) => step)).toEqual([2, 1, 3]);
  // What is known of the last request says nothing of the next.
  await send({ requestId: "2" }, async () => ({ step: 1 }));
  // Step 1 would lose against the known 3, but that was the outcome of request "1" and isn't
  // compared with the answer to "2".
  expect(state().outcome).toEqual({ step: 1 });
});

test("what the user wants of a request is noted before it is sent", async () => {
  const { send, tell, state, stored } = await start();
  await send({ requestId: "1" }, async () => ({ step: 1 }));
  const lost = tell(
    async (wish) => {
      // Checked within the call itself: the changed wish is in storage before anything goes out,
      // so it outlasts the lost connection.
      expect(stored()).toBe(JSON.stringify(wish));
      throw new Error("断线");
    },
    (wish) => ({ ...wish, stopping: true }),
  );
  await expect(lost).rejects.toThrow("断线");
  expect(state().pending).toEqual({ requestId: "1", stopping: true });
});

test("whoever has left the page finds the request again, on this phone or another", async () => {
  const { send, adopt, restore, state, page, stored } = await start();
  // With the page closed even the final step 3 is dropped, and the request stays in storage to be
  // asked about later.
  page.isOpen = false;
  await send({ requestId: "1" }, async () => ({ step: 3 }));
  expect([state().outcome, stored()]).toEqual([undefined, '{"requestId":"1"}']);
  page.isOpen = true;
  await restore();
  await expect(adopt({ requestId: "2" })).rejects.toThrow("请先核对原操作");
  // The same id as the pending one is let in, and without a known outcome it is asked about at
  // once, hence step 1.
  await adopt({ requestId: "1" });
  expect(state().outcome).toEqual({ step: 1 });
});

test("it is asked about as often as the rule says, and anew after a step of the user", async () => {
  const { send, ask, follow, query, createSteps } = await start();
  const steps = createSteps("失败");
  await send({ requestId: "1" }, async () => ({ step: 1 }));
  jest.useFakeTimers();
  // Two questions at most, a second apart, until a step of the user sets the count back to 0.
  const stop = follow(steps, (_, asked) => (asked < 2 ? 1000 : undefined));
  await jest.advanceTimersByTimeAsync(9000);
  expect(query).toHaveBeenCalledTimes(2);
  await steps.run(ask);
  await jest.advanceTimersByTimeAsync(9000);
  // The 2 from before, 1 by the user and 2 more by itself.
  expect(query).toHaveBeenCalledTimes(5);
  await steps.run(ask);
  // Stopped before the pause is over, so only the user's own question is added, the sixth.
  stop();
  await jest.advanceTimersByTimeAsync(9000);
  expect(query).toHaveBeenCalledTimes(6);
  jest.useRealTimers();
});
