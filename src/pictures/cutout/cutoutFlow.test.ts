import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { caller, control } from "@service/testing/signIn";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

const service = createService({ now: Date.now, painter: quickPainter });

/** Someone who has the tool open, with all that it asks the service for. */
async function openTool() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  const asked: string[] = [];
  const { network } = device;
  device.network = async (request) => {
    const body = await request.clone().text();
    if (request.url.includes("/mobile/cutout/")) asked.push(`${request.url} ${body}`);
    return network(request);
  };
  startPhone(device);
  const member = await openApp();
  const { createCutoutFlow } = await import("./cutoutFlow");
  const flow = createCutoutFlow(member);
  const add = (name: string) =>
    addFile(service, token, member.teamId, { name, content: picture() });
  const call = caller(service, token);
  return { flow, asked, add, call, error: () => flow.steps.state.getState().error };
}

test("a deleted photo makes way for another one, most likely of a person", async () => {
  const { flow, add, call, error } = await openTool();
  await flow.open();
  await flow.getQuote();
  expect(error()).toBe("请先添加原照片");
  const photo = await add("鞋.png");
  await flow.selectFile(photo);
  flow.editMode("product");
  const workspaceId = photo.workspaceId;
  await call(`mobile/cloud-library/files/${photo.id}/trash`, { workspaceId });
  await flow.readPreview();
  expect(error()).toBe("原照片已被删除，请重新添加图片");
  await flow.selectFile(await add("人.png"));
  await flow.getQuote();
  expect(flow.store.getState().quote).toMatchObject({ mode: "human", points: 0 });
});

test("the service is told of the newer way if it knows it, and a price waits for its answer", async () => {
  const { flow, asked, add, error } = await openTool();
  await flow.open();
  await flow.selectFile(await add("鞋.png"));
  await control(service, "faults", { path: "mobile/cutout/options", kind: "status", status: 503 });
  await flow.refreshHistory();
  expect(asked.at(-1)).not.toContain("matting-v1");
  await control(service, "faults", { path: "mobile/cutout/options", kind: "status", status: 503 });
  await flow.getQuote();
  expect(error()).not.toBe("");
  await flow.getQuote();
  expect(asked.at(-1)).toContain('"features":"matting-v1"');
  await flow.refreshHistory();
  expect(asked.at(-1)).toContain("features=matting-v1");
  expect(asked.filter((call) => call.includes("/options?"))).toHaveLength(3);
});
