/*
 * Calls the assistant with a generated sound as the microphone, and checks the order of the
 * frames, the release of the microphone and the entries in the ledger. Both watchers are set up
 * before the call, because they notice only sockets and streams opened after them. The ledger must
 * hold exactly one reservation, one charge and one return, in that order.
 */
import { execFileSync } from "node:child_process";
import type { Page } from "@playwright/test";
import { ffmpeg } from "../studio/studio";
import { expect, test } from "./phone";
import { readLedger } from "./service";

/** The kinds of frames that the service sends; those that follow one another count once. */
function listenTo(page: Page): string[] {
  const heard: string[] = [];
  page.on("websocket", (socket) =>
    socket.on("framereceived", ({ payload }) => {
      const { type } = JSON.parse(String(payload));
      // The frames audio, audio, speech-started, audio are kept as audio, speech-started, audio,
      // so the number of sound pieces does not matter.
      if (heard.at(-1) !== type) heard.push(type);
    }),
  );
  return heard;
}

/** Gives how many microphones the page has open. */
async function watchMicrophones(page: Page): Promise<() => Promise<number>> {
  await page.evaluate(() => {
    const tracks: MediaStreamTrack[] = [];
    const devices = navigator.mediaDevices;
    // Browsers refuse `getUserMedia` when it is called without its `MediaDevices` object, hence
    // the binding.
    const open = devices.getUserMedia.bind(devices);
    devices.getUserMedia = async (wish) => {
      const stream = await open(wish);
      tracks.push(...stream.getTracks());
      return stream;
    };
    Object.assign(window, {
      // A stopped track is `ended` and no longer counts. Loading the page anew would discard this
      // function and the list.
      openMicrophones: () => tracks.filter(({ readyState }) => readyState === "live").length,
    });
  });
  return () => page.evaluate("openMicrophones()");
}

test("someone calls the assistant, interrupts it, and pays once", async ({
  phone,
  service,
}, testInfo) => {
  const microphone = testInfo.outputPath("voice.wav");
  // A tone of 1.5 seconds, padded with silence to 220,500 samples, which is five seconds at 44,100
  // a second. Chromium repeats the file, so the voice returns and can interrupt an answer.
  const voice = "sine=f=180:d=1.5,volume=4,apad=whole_len=220500";
  execFileSync(ffmpeg, ["-v", "error", "-f", "lavfi", "-i", voice, microphone]);
  const page = await phone.start([`--use-file-for-fake-audio-capture=${microphone}`]);
  const heard = listenTo(page);
  const openMicrophones = await watchMicrophones(page);
  const tap = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await page.getByRole("button", { name: "更多功能" }).first().click();
  await page.getByRole("button", { name: "AI语音通话" }).click();
  await phone.signIn(page, "13700000148");

  await page.getByRole("checkbox", { name: "同意语音通话预算" }).click();
  // Waiting begins before the tap, since the request may leave at once.
  const submitted = page.waitForRequest(/mobile\/realtime\/submit$/);
  await tap("确认预算并开始语音通话");
  const { teamId } = (await submitted).postDataJSON();
  await expect(page.getByText(/^通话中/)).toBeVisible();
  expect(await openMicrophones()).toBe(1);
  // Sound from the assistant, then the caller's voice, then sound again: an answer was interrupted
  // and another followed.
  await expect.poll(() => heard.join(" ")).toContain("audio speech-started audio");
  await tap("结束语音通话");

  await expect.poll(openMicrophones).toBe(0);
  await expect.poll(() => readLedger(service, teamId)).toEqual(["reserve", "charge", "return"]);
});
