/*
 * Lets a simulated user make a voice and have it speak while the phone dies or the page closes on
 * the way, and expects no complaint at the end.
 */
import { createService } from "@service/service";
import { killSweep } from "@/core/testing/killSweep";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { createSpeaker } from "../testing/speaker";

const service = createService({ now: Date.now, painter: quickPainter });

test("a voice and what it says are paid once each, wherever the phone dies", async () => {
  expect(await killSweep(() => createSpeaker(service), ["killed after"])).toEqual([]);
});

/** Gives how many requests it took, and what there is to complain about. */
async function speakOnce(closesAt?: number) {
  const user = await createSpeaker(service, closesAt);
  const device = createDevice(user.network);
  await user.use(device, startPhone(device).isAlive);
  return [user.requests(), await user.complaint()] as const;
}

test("they are also when the page closes in the middle of any request", async () => {
  const [requests, complaint] = await speakOnce();
  expect(complaint).toBeUndefined();
  // The undisturbed run tells how many places there are: after 3 requests, the page closes at 1, 2
  // and 3 in turn. The number stands in the compared pair so that a failure names the request.
  for (let at = 1; at <= requests; at += 1) {
    expect([at, (await speakOnce(at))[1]]).toEqual([at, undefined]);
  }
});
