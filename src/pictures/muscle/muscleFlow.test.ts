import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

const painter = { draw: async () => Buffer.from(picture()) };
const service = createService({ now: Date.now, painter });

test("a model that was withdrawn stays chosen, refuses price and photo, and can be changed", async () => {
  const token = await newSession(service);
  startPhone(signedInDevice(service, token));
  const member = await openApp();
  const file = { name: "我.png", content: picture() };
  const photo = await addFile(service, token, member.teamId, file);
  const { createMuscleFlow } = await import("./muscleFlow");

  const before = createMuscleFlow(member);
  await before.open();
  await before.selectSource(photo);
  before.edit({ modelId: "tarvo-image-2" });
  before.close();

  const flow = createMuscleFlow(member);
  await flow.open();
  expect(flow.store.getState().form).toMatchObject({ modelId: "tarvo-image-2", source: photo });
  await flow.getQuote();
  expect(flow.steps.state.getState().error).toBe("当前没有可用的增肌模型");
  await expect(flow.selectSource(photo)).rejects.toThrow(
    "当前没有支持原图、效果示例及自动画幅的模型",
  );

  flow.showModels();
  await flow.chooseModel("tarvo-image-3");
  // There was no price, so none is asked for.
  expect(flow.store.getState().quote).toBe(undefined);
  flow.chooseSex(2);
  await flow.getQuote();
  expect(flow.store.getState().quote).toMatchObject({
    model: "tarvo-image-3",
    operation: { sex: 2, strengthId: 1 },
  });
});
