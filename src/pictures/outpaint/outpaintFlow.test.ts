/*
 * Runs the outpaint flow against a service created in this file, from the side of a member with a
 * phone. openTool signs the member in and gives each test the means to open the tool, add photos
 * and delete them. The tests then follow the flow up to a quote or to the message that refuses
 * one.
 */
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { caller, control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { defaultOutpaintOptions } from "./outpaintOptions";

/** On its first canvas a photo of one dot has nothing around it. */
const twice = { ...defaultOutpaintOptions(), scale: 200 };

/**
 * One service for all tests here; each test has its own session through openTool.
 */
const service = createService({ now: Date.now, painter: quickPainter });

/** Someone with the tool on their phone, and photos in the team's library. */
async function openTool() {
  const token = await newSession(service);
  startPhone(signedInDevice(service, token));
  const member = await openApp();
  const open = async () => {
    // Imported only when the tool is opened, so this file first asks for the flow after the phone
    // has started.
    const { createOutpaintFlow } = await import("./outpaintFlow");
    const flow = createOutpaintFlow(member);
    await flow.open();
    // A function, so that a test reads the error of that moment and not the one from opening.
    return { flow, error: () => flow.steps.state.getState().error };
  };
  const add = (name: string) =>
    addFile(service, token, member.teamId, { name, content: picture() });
  const trash = (id: number) =>
    caller(service, token)(`mobile/cloud-library/files/${id}/trash`, {
      workspaceId: member.teamId,
    });
  return { open, add, trash };
}

test("a model that is gone or too small gives way to the first that fits", async () => {
  const { open, add } = await openTool();
  // The fault is set before the flow opens. The first request for a price must still name the
  // missing photo, not the models.
  await control(service, "faults", { path: "mobile/image/models", kind: "status", status: 503 });
  const { flow, error } = await open();
  await flow.getQuote();
  expect(error()).toBe("请先添加原图");
  await flow.selectSource(await add("原图.png"));
  flow.setOptions(twice);
  flow.edit({ modelId: "withdrawn" });
  await flow.getQuote();
  expect(flow.store.getState().quote).toMatchObject({ model: "tarvo-image-3" });

  const { list } = flow.models.getState();
  flow.models.setState({ list: list.map((model) => ({ ...model, maxImageBytes: 1 })) });
  await flow.getQuote();
  expect(flow.store.getState().quote).toMatchObject({ model: "tarvo-image-3" });
});

test("a deleted photo makes way for another one, which lies on a canvas of its own", async () => {
  const { open, add, trash } = await openTool();
  const first = await open();
  const photo = await add("先.png");
  await first.flow.selectSource(photo);
  first.flow.setOptions({ ...twice, mode: "free", ratio: "16:9", offsetX: 1 });
  expect(first.flow.store.getState().form.prompt).toBe("自由扩图 · 16:9 · 原图位置(1,0)");
  first.flow.close();

  await trash(photo.id);
  // No photo was selected in this second flow, so the message below shows that the form outlived
  // the first one.
  const { flow, error } = await open();
  await flow.readPreview();
  expect(error()).toBe("原图已被删除，请重新添加图片");
  await flow.selectSource(await add("后.png"));
  // The new photo starts at 120% again: mode, ratio and offset of the deleted one are gone.
  expect(flow.store.getState().form.prompt).toBe("等比例扩图 · 幅度120%");
  // Needed before a price can be asked: 120% of one dot is 1.2, which rounds to 1 and leaves
  // nothing to paint.
  flow.setOptions(twice);
  await flow.getQuote();
  expect(flow.store.getState().quote).toBeDefined();
});

test("a canvas that is no larger than its photo has no price", async () => {
  const { open, add } = await openTool();
  const { flow, error } = await open();
  await flow.selectSource(await add("原图.png"));
  // At 100% the canvas equals the photo whatever its size, so this refusal doesn't hang on the
  // photo being one dot.
  flow.setOptions({ ...twice, scale: 100 });
  await flow.getQuote();
  expect(error()).toContain("画布与原图一样大");
});
