import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

const painter = { draw: async () => Buffer.from(picture()) };
const service = createService({ now: Date.now, painter });

/** Someone with the muscle tool, a photo in the library and a list of models. */
async function openTool() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  startPhone(device);
  const member = await openApp();
  const file = { name: "我.png", content: picture() };
  const photo = await addFile(service, token, member.teamId, file);
  const { createMuscleFlow } = await import("./muscleFlow");
  const flow = createMuscleFlow(member);
  return { device, flow, photo, error: () => flow.steps.state.getState().error };
}

test("a model that was withdrawn, or is too small for the photo, gives way to another", async () => {
  const { flow, photo, error } = await openTool();
  await flow.open();
  await flow.getQuote();
  expect(error()).toBe("请添加照片");
  flow.edit({ modelId: "tarvo-image-2" });
  await flow.selectSource(photo);
  await flow.getQuote();
  expect(error()).toBe("所选增肌模型目前不可用");
  expect(flow.choice.getState().needsModelChoice).toBe(true);
  await flow.chooseModel("tarvo-image-3");
  expect(flow.store.getState().quote).toMatchObject({ model: "tarvo-image-3" });
  flow.chooseSex(2);
  await flow.getQuote();
  expect(flow.store.getState().quote).toMatchObject({ operation: { sex: 2, strengthId: 1 } });

  const { list } = flow.models.getState();
  flow.models.setState({ list: list.map((model) => ({ ...model, maxImageBytes: 1 })) });
  await flow.getQuote();
  expect(flow.store.getState().quote).toBeDefined();
});

test("a list of models that could not be read is read again for a price", async () => {
  const { flow, photo, error } = await openTool();
  await control(service, "faults", { path: "mobile/image/models", kind: "status", status: 503 });
  await flow.open();
  expect(error()).not.toBe("");
  await flow.selectSource(photo);
  await flow.getQuote();
  expect(flow.store.getState().quote).toMatchObject({ model: "tarvo-image-3" });
});

test("a photo that the phone hands over late takes the place of the one that is on its way up", async () => {
  const { device, flow, photo } = await openTool();
  await flow.open();
  const offer = (name: string) =>
    device.offers.push({ name, type: "image/png", content: picture() });
  offer("先.png");
  await flow.photo.choose();
  offer("后.png");
  const later = flow.photo.choose();
  flow.generate();
  const { take } = flow.photo.uploader();
  await later;
  await expect(take(photo)).rejects.toThrow();
  expect(flow.photo.store.getState()).toMatchObject({
    picked: { name: "后.png" },
    isUploading: false,
  });
});
