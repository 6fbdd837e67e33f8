/*
 * Stocks a test service for the paid checks, either with a recording in the team's library or also
 * with a voice cloned from it by quote and submit requests.
 */
import { randomUUID } from "node:crypto";
import { addFile } from "@service/testing/addFile";
import { caller } from "@service/testing/signIn";
import type { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { hum } from "./hum";

type Stock = NonNullable<Parameters<typeof testPaidOnce>[1]["stock"]>;

/**
 * Twelve seconds lie within the 10 to 30 that CloneNotice asks of a recording.
 */
export const addSample: Stock = (service, token, teamId) =>
  addFile(service, token, teamId, { name: "我.wav", content: hum(12) });

/** Also has a voice cloned, with which the team can speak. */
export const addVoice: Stock = async (service, token, teamId) => {
  const sample = await addSample(service, token, teamId);
  const call = caller(service, token);
  const order = { fileId: sample.id, name: "阿南", language: "中文", authorized: true };
  const requestId = randomUUID();
  const { quoteToken } = (await call("mobile/voice/quote", { teamId, requestId, ...order })).value;
  await call("mobile/voice/submit", { teamId, quoteToken });
  // Each round moves jest's clock on by 2000 ms and then asks after the request, 4 seconds in all,
  // so fake timers must be on.
  for (let time = 0; time < 2; time += 1) {
    await jest.advanceTimersByTimeAsync(2000);
    await call(`mobile/voice/requests/${requestId}?teamId=${teamId}`);
  }
  // The sample is the answer here too, as with addSample; the voice stays in the service.
  return sample;
};
