/*
 * Runs the sound library against a service and a simulated phone, and checks that leaving the app
 * silences both a sample still on its way and one that already plays.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { hum } from "../../clones/testing/hum";

test("a sound plays when it is tapped, unless the user has left the app by then", async () => {
  const service = createService({ now: Date.now, painter: quickPainter });
  const token = await newSession(service);
  startPhone(signedInDevice(service, token));
  const member = await openApp();
  const file = await addFile(service, token, member.teamId, { name: "声.wav", content: hum(1) });
  const { createSoundLibrary } = await import("./soundLibraryFlow");
  const { changeForeground } = await import("@/platform/testing/foreground");
  const flow = createSoundLibrary(member);
  await flow.open();
  expect(flow.store.getState().rows).toEqual([file]);

  // Not awaited yet, so the app goes to the background while the address is still being asked for.
  // When the answer comes, it must not start the sound.
  const late = flow.listen(file);
  changeForeground(false);
  await late;
  expect(flow.playing.getState().playing).toBeNull();

  await flow.listen(file);
  expect(flow.playing.getState().playing).toBe(file.id);
  changeForeground(false);
  expect(flow.playing.getState().playing).toBeNull();
});
