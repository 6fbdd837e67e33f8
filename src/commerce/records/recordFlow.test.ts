/*
 * Takes one film through the record flow against a service created in the test: quote, receipt,
 * submit, then reading until the film is completed and saved. Time is moved by hand with fake
 * timers, so each wait advances the clock before it looks again. One fault is set on the way to
 * show that a failed reading leaves the task as it was.
 */
import { randomUUID } from "node:crypto";
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

const service = createService({ now: Date.now, painter: quickPainter });

test("a film of the history is read until it is saved, and a failed look changes nothing", async () => {
  const token = await newSession(service);
  startPhone(signedInDevice(service, token));
  const { accountId, teamId } = await openApp();
  const file = { name: "保温杯.png", content: picture() };
  const { id } = await addFile(service, token, teamId, file);
  const { videoCalls } = await import("@/films/videoCalls");
  const { readLumoVideoTask } = await import("../lumoVideoTask");
  const { createRecordFlow } = await import("./recordFlow");
  const { post, read } = videoCalls(accountId, teamId);
  const form = {
    nativeModelId: 1,
    duration: 10,
    ratio: "9:16",
    targetMarket: "1",
    targetLang: "1",
  };
  const lumo = { toolId: 8, ...form, sellingPoint: "晚上还烫口", images: [id], sampleId: 1 };
  const { quoteToken, binding } = Object((await post("quote", { lumo })).value);
  const requestId = randomUUID();
  // This receipt carries the request number of the film, and it is what leaving the record has to
  // clear at the end.
  const { creationReceipts } = await import("../creation/creationReceipts");
  const receipts = creationReceipts({ accountId, teamId, toolId: 8 });
  await receipts.create({ teamId, requestId, quoteToken, binding });
  await post("submit", { requestId, quoteToken });
  // Uses the reader that takes a film in whatever state. The stricter one of the flow refuses a
  // task without an id, which is why the loop below waits for it.
  const look = async () =>
    readLumoVideoTask(
      (await read(`mobile/video/requests/${requestId}?teamId=${teamId}`)).value,
      teamId,
    );
  let initialTask = await look();
  // The history shows only what the service has begun with.
  for (let count = 0; count < 60 && !initialTask.id; count += 1) {
    // At most 60 steps of 500 ms, which is 30 seconds of fake time.
    await jest.advanceTimersByTimeAsync(500);
    initialTask = await look();
  }

  const flow = createRecordFlow({ accountId, teamId, initialTask });
  const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });
  // The fault meets the reading that opening starts. The query after it has to go through and
  // empty the error.
  await control(service, "faults", { path: "mobile/video/requests", kind: "status" });
  await flow.open();
  expect(state()).toMatchObject({ failed: true, task: initialTask });
  await flow.query();
  expect(state().error).toBe("");

  // Gives up quietly after 60 rounds. A state that is never reached shows in the expectations at
  // the end.
  const until = async (isThere: () => boolean) => {
    for (let count = 0; count < 60 && !isThere(); count += 1) {
      await jest.advanceTimersByTimeAsync(500);
      await flow.query();
    }
  };
  await until(() => state().task.status === "completed");
  // Asks for the saving only if the service hasn't begun it by itself.
  if (!state().task.archive) await flow.archive();
  await until(() => state().task.archive?.status === "ready");
  flow.close();
  expect(state()).toMatchObject({
    error: "",
    task: { status: "completed", archive: { status: "ready" } },
  });
  // The page for the next film begins with its form.
  expect([await flow.leave(), await receipts.read()]).toEqual([true, undefined]);
});
