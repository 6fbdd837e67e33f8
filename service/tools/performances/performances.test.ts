import { createCanvas } from "@napi-rs/canvas";
import { picture } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller, openSession } from "../../testing/signIn";

/** A team that asks what it costs to let as many photos dance as are wanted. */
async function openTeam(painter = quickPainter) {
  const service = createService({ now: Date.now, painter });
  const token = await openSession(service, "13800000001");
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  return async (templateId: number, photos: number) => {
    const sourceIds: number[] = [];
    while (sourceIds.length < photos)
      sourceIds.push(
        (await addFile(service, token, teamId, { name: "我.png", content: picture() })).id,
      );
    return call("mobile/video/quote", { teamId, profileId: 347, templateId, sourceIds });
  };
}

test("a price doesn't wait for the film of its template", async () => {
  const askPrice = await openTeam({
    draw: (job) =>
      job.kind === "performance" ? new Promise(() => {}) : quickPainter.draw(job, false),
  });
  const { value } = await askPrice(100_528, 1);
  expect(value.binding.references.at(-1)).toMatchObject({ fileId: 100_528, kind: "video" });
});

test("nobody is filmed beside themselves", async () => {
  const askPrice = await openTeam();
  const reply = { status: 400, value: { error: "此模版需要2张不同的照片" } };
  expect(await askPrice(91_930, 2)).toMatchObject(reply);
});

test("a photo on which nobody sees anything has no price", async () => {
  const service = createService({ now: Date.now, painter: quickPainter });
  const token = await openSession(service, "13800000001");
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const content = Uint8Array.from(createCanvas(1, 1000).toBuffer("image/png"));
  const { id: sourceId } = await addFile(service, token, teamId, { name: "细.png", content });
  const wish = { teamId, profileId: 347, templateId: 100_528, sourceIds: [sourceId] };
  const reply = await call("mobile/video/quote", wish);
  expect(reply).toMatchObject({
    status: 413,
    value: { error: expect.stringContaining("照片太小") },
  });
});
