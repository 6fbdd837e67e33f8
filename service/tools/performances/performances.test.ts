import { picture } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller, openSession } from "../../testing/signIn";

test("a price doesn't wait for the film of its template", async () => {
  const painter: typeof quickPainter = {
    draw: (job) =>
      job.kind === "performance" ? new Promise(() => {}) : quickPainter.draw(job, false),
  };
  const service = createService({ now: Date.now, painter });
  const token = await openSession(service, "13800000001");
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const { id } = await addFile(service, token, teamId, { name: "我.png", content: picture() });
  const order = { teamId, profileId: 347, templateId: 100_528, sourceIds: [id] };
  const { value } = await call("mobile/video/quote", order);
  expect(value.binding.references.at(-1)).toMatchObject({ fileId: 100_528, kind: "video" });
});
