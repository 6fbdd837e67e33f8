import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

test("nobody waits for the upload of a photo that no model can change", async () => {
  const service = createService({ now: Date.now, painter: quickPainter });
  const device = signedInDevice(service, await newSession(service));
  startPhone(device);
  const member = await openApp();
  const { createEditFlow } = await import("./editFlow");
  const { instructionTools } = await import("../instruction/instructionTools");
  await control(service, "faults", {
    method: "GET",
    path: "mobile/image/models",
    times: 2,
    kind: "status",
    status: 503,
  });
  const flow = createEditFlow(instructionTools[311], member);
  await flow.open();
  device.offers.push({ name: "猫.png", type: "image/png", content: picture() });
  await flow.photo.choose();
  const isUploading = () => flow.photo.store.getState().isUploading;
  await flow.generate();
  expect([isUploading(), flow.steps.state.getState().failed]).toEqual([false, true]);
  await flow.generate();
  expect(isUploading()).toBe(true);
  flow.close();
});
