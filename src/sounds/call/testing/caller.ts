/*
 * Lets tests hold a voice call against a service in the same process. `callingDevice` routes the
 * phone's sockets to that service, and `openCall` opens a flow and returns the means to dial and
 * to feed the microphone.
 */
import { setImmediate as pass } from "node:timers/promises";
import { createService } from "@service/service";
import { openSocket, upgradeWebSocket } from "@service/testing/sockets";
import { openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Device } from "@/platform/testing/device";

export const newCallService = () =>
  createService({ now: Date.now, painter: quickPainter, upgradeWebSocket });

type CallService = ReturnType<typeof newCallService>;

export function callingDevice(service: CallService, token: string): Device {
  const device = signedInDevice(service, token);
  device.openSocket = (address, protocols) => openSocket(service, address, protocols);
  return device;
}

/** Opens the call page of the phone that was started last. */
export async function openCall() {
  const member = await openApp();
  // Imported after `openApp` and not at the top, so flow and sound come from the modules loaded at
  // that moment.
  const { createCallFlow } = await import("../callFlow");
  const { sound } = await import("@/platform/testing/realtimeAudio");
  const flow = createCallFlow(member);
  await flow.open();
  // Counts on across calls of `hear`, so speech and the silence after it form one stream.
  let sequence = 0;

  /** Lets the microphone hear someone, or nobody, for so many seconds. */
  async function hear(seconds: number, loudness: number) {
    // Ten pieces of 1,600 values make the 16,000 values of a second. `speak(1)` therefore sends
    // ten.
    for (let moment = 0; moment < seconds * 10; moment += 1) {
      // The sign alternates from value to value, so a loudness of 6000 swings between -6000 and
      // 6000, and 0 is silence.
      const values = Int16Array.from({ length: 1600 }, (_, at) => (at % 2 ? 1 : -1) * loudness);
      sequence += 1;
      const pcm = Buffer.from(values.buffer).toString("base64");
      sound.tell({ type: "pcm", sequence, pcm });
      await pass();
    }
  }

  return {
    flow,
    asked: sound.asked,
    tell: sound.tell,
    speak: (seconds: number) => hear(seconds, 6000),
    listen: (seconds: number) => hear(seconds, 0),
    /** Agrees to the budget and waits for the line. */
    async dial() {
      flow.setConsent(true);
      await flow.confirm();
      // `confirm` returns once the socket is being opened, before the service is ready. These
      // turns let its first frames arrive.
      for (let turn = 0; turn < 20; turn += 1) await pass();
    },
  };
}
