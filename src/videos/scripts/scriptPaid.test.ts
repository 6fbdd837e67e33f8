import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { killSweep, type User, usualMishaps } from "@/core/testing/killSweep";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Device } from "@/platform/testing/device";

const service = createService({ now: Date.now, painter: quickPainter });
const patience = 40;

/** Wants the words of one film, and taps what the sheet offers until they are in the form. */
async function createWriter(): Promise<User> {
  const { network, secrets } = signedInDevice(service, await newSession(service));
  let teamId = 0;
  let script = "";
  let taps = 0;

  async function use(device: Device, isOn: () => boolean) {
    device.secrets = secrets;
    // Where the app can't start, or only opening the sheet again helps, the user does that.
    for (; !script && isOn() && taps < patience; taps += 1) await visit(isOn).catch(() => {});
  }

  async function visit(isOn: () => boolean) {
    const member = await openApp();
    ({ teamId } = member);
    const { createScriptFlow } = await import("./scriptFlow");
    const { isScriptPending } = await import("./scriptState");
    const flow = createScriptFlow({ ...member, profileId: 405 }, async (content) => {
      script = content;
    });
    await flow.open();
    for (; !script && isOn() && taps < patience; taps += 1) {
      const state = flow.store.getState();
      if (!state.ready) return;
      if (state.quote) {
        flow.setConsent(true);
        await flow.confirm();
      } else if (state.result?.status === "completed") await flow.apply();
      else if (isScriptPending(state)) (await flow.query()) || (await flow.retrySubmit());
      else {
        flow.setTopic("外卖员的秘密");
        await flow.quoteScript();
      }
    }
  }

  async function complaint() {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    const kinds = entries.map(({ kind }: { kind: string }) => kind).join();
    return script !== "" && kinds === "reserve,charge" ? undefined : `${kinds}: "${script}"`;
  }

  return { network, use, complaint };
}

test("a script is paid once, and comes into the form", async () => {
  expect(await killSweep(createWriter, usualMishaps)).toEqual([]);
});
