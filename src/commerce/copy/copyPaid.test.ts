import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { caller, control } from "@service/testing/signIn";
import { killSweep, type User, usualMishaps } from "@/core/testing/killSweep";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Device } from "@/platform/testing/device";

const service = createService({ now: Date.now, painter: quickPainter });
const patience = 40;

/** Wants to know what is good about a product, and taps what the sheet offers until it stands in the form. */
async function createSeller(): Promise<User> {
  const token = await newSession(service);
  const { network, secrets } = signedInDevice(service, token);
  const { teamId } = (await caller(service, token)("commerce/workspace")).value;
  const file = { name: "保温杯.png", content: picture() };
  const { id } = await addFile(service, token, teamId, file);
  let sellingPoint = "";
  let taps = 0;

  async function use(device: Device, isOn: () => boolean) {
    device.secrets = secrets;
    // Where the app can't start, or only opening the sheet again helps, the user does that.
    for (; !sellingPoint && isOn() && taps < patience; taps += 1) await visit(isOn).catch(() => {});
  }

  async function visit(isOn: () => boolean) {
    const member = await openApp();
    const { createCopyFlow } = await import("./copyFlow");
    const onUse = (content: string) => {
      sellingPoint = content;
    };
    const scope = { ...member, toolId: 1, input: { imageIds: [id] } };
    const flow = createCopyFlow(scope, { onUse, onClose() {} });
    await flow.open();
    for (; !sellingPoint && isOn() && taps < patience; taps += 1) {
      const { quote, receipt, result } = flow.store.getState();
      if (quote) await flow.confirm();
      else if (!receipt) await flow.getQuote();
      else if (result?.status === "completed") await flow.use();
      else (await flow.query()) || (await flow.retrySubmit());
    }
  }

  async function complaint() {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    const kinds = entries.map(({ kind }: { kind: string }) => kind).join();
    const isSold = sellingPoint.includes("保温杯") && kinds === "reserve,charge";
    return isSold ? undefined : `${kinds}: "${sellingPoint}"`;
  }

  return { network, use, complaint };
}

test("a selling point is paid once, and comes into the form", async () => {
  expect(await killSweep(createSeller, usualMishaps)).toEqual([]);
});
