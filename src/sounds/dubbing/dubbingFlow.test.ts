/*
 * Takes the dubbing flow from the first text to the hand-over, against a service created in the
 * test itself. openTool signs in a new session on a device and returns a flow together with open,
 * which makes another flow on the same device and so shows what was really kept. order, follow and
 * finish bring a flow to the state a test starts from, moving jest's fake clock as they go.
 */
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import type { DubbingFlow } from "./dubbingFlow";

/**
 * Shared by all tests here; each openTool brings a session of its own.
 */
const service = createService({ now: Date.now, painter: quickPainter });
const script = "大家好，欢迎来到直播间。今天给大家带来一款好茶！";
const fault = (path: string, kind: string) => control(service, "faults", { path, kind });

async function openTool(template?: { id: number; text: string }) {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  // The import at the top is for types only, so the flow's module is first asked for here, after
  // the phone has started and the app is open.
  const { createDubbingFlow } = await import("./dubbingFlow");
  const open = async () => {
    const flow = createDubbingFlow({ ...member, template });
    await flow.open();
    return flow;
  };
  return { device, open, flow: await open() };
}

async function order(flow: DubbingFlow) {
  flow.write(script);
  await flow.getQuote();
  flow.setConsent(true);
  await flow.confirm();
}

const statusOf = ({ store }: DubbingFlow) => store.getState().task?.status;
const errorOf = ({ steps }: DubbingFlow) => steps.state.getState().error;
const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);

/** The service needs moments that no timer of the app knows of. */
async function follow(flow: DubbingFlow, status: string) {
  // At most 20 rounds of 1600 ms, or 32 seconds on the app's clock. If the status never comes, the
  // check below shows where the task stood.
  for (let time = 0; time < 20 && statusOf(flow) !== status; time += 1) {
    await pass(1600);
    await flow.query();
  }
  expect(statusOf(flow)).toBe(status);
}

async function finish(flow: DubbingFlow) {
  await order(flow);
  await follow(flow, "ready");
}

test("a finished sound is handed over, and only then its receipt goes", async () => {
  const { open, flow } = await openTool();
  await finish(flow);
  const onBack = jest.fn();
  // When the taker refuses, the error is shown and the receipt stays, so the same sound can be
  // offered again.
  await flow.handOver({ onSelect: () => Promise.reject(new Error("素材已满")), onBack });
  expect(errorOf(flow)).toBe("素材已满");
  expect(flow.store.getState().receipt).toBeDefined();

  await flow.handOver({
    // This check runs inside the hand-over and proves that the receipt outlives the taker's work.
    onSelect: async () => expect(flow.store.getState().receipt).toBeDefined(),
    onBack,
  });
  expect(onBack).toHaveBeenCalledTimes(1);
  // A new flow on the same device finds no receipt, but the script is still in the form.
  expect((await open()).store.getState()).toMatchObject({
    receipt: undefined,
    form: { text: script },
  });
});

test("who takes the sound may close the page first", async () => {
  const { open, flow } = await openTool();
  await finish(flow);
  const onBack = jest.fn();
  // The flow is closed before the hand-over ends. onBack must then stay silent, yet the receipt
  // has to be gone when the page opens again.
  await flow.handOver({ onSelect: async () => flow.close(), onBack });
  expect(onBack).not.toHaveBeenCalled();
  expect((await open()).store.getState().receipt).toBeUndefined();
});

test.each([
  ["lost", "awaiting_resume"],
  ["status", "blocked"],
])("a speech that stops part-way goes on later: %s", async (kind, status) => {
  const { flow } = await openTool();
  // Set before the order, so that the speech meets the fault on its way.
  await fault("studio/speech", kind);
  await order(flow);
  await follow(flow, status);
  // Asking once more, with no time passing, must not move a stopped speech.
  await flow.query();
  expect(statusOf(flow)).toBe(status);
  // Only the first kind waits for the user's word.
  if (status === "awaiting_resume") await flow.resume();
  await follow(flow, "ready");
});

test("a script of a tool takes the place of its subject only", async () => {
  const { flow } = await openTool({ id: 7, text: "模板文案" });
  expect(flow.store.getState().form.text).toBe("模板文案");
  // The second argument is the text that the writing was meant to replace. The form holds another
  // one, so nothing is changed.
  expect(await flow.applyWriting("新文案", "别的文案")).toBe(false);
  expect(await flow.applyWriting("新文案", "模板文案")).toBe(true);
  // The form already holds the new text and no longer the old one, but applying the same writing
  // again still counts as done.
  expect(await flow.applyWriting("新文案", "模板文案")).toBe(true);
  // One character more than the 500 allowed; the refused text leaves the form as it was.
  expect(() => flow.write("长".repeat(501))).toThrow("不能超过500字");
  expect(flow.store.getState().form.text).toBe("新文案");
});

test("a draft that can't be read is set aside", async () => {
  const { device, open, flow } = await openTool();
  flow.write(script);
  // Lets the saving of the draft finish, so that its key can be found in the storage.
  await pass(0);
  const [key = ""] = [...device.storage.keys()].filter((name) => name.includes("dubbing-form"));
  // Valid JSON with a number where the text belongs, so it is the reading of the form that fails
  // and not the parsing.
  device.storage.set(key, '{"text":1}');
  const next = await open();
  expect(errorOf(next)).toContain("已另存并重新开始");
  // The fresh form must be fit for a whole order, not just for display.
  await order(next);
  expect(statusOf(next)).toBe("processing");
});
