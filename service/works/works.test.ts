import { caller, openSession } from "../testing/signIn";
import { openWorkTeam, orders, pass } from "../testing/workTeam";

test("whatever a team makes stands in one list, the newest first", async () => {
  const { order, works, finished, trash, addPhoto } = await openWorkTeam();
  const { id: sourceId } = await addPhoto();
  const { model } = orders.drawing;
  await order(orders.drawing);
  await pass(1);
  const muscle = { path: "image", profileId: 308, model, sourceId, sex: 1, strengthId: 1 };
  await order(muscle);
  await pass(1);
  await order(orders.film);
  await pass(1);
  await order(orders.song);
  await pass(1);
  await order(orders.lyrics);

  const running = await works();
  expect(running.items.map(({ status, mediaKind }) => [status, mediaKind])).toEqual([
    ["completed", "text"],
    ["processing", undefined],
    ["processing", "image"],
    ["processing", "image"],
  ]);

  const items = await finished(4);
  expect(items).toMatchObject([
    { name: orders.lyrics.topic, mediaKind: "text", text: expect.stringContaining("【副歌】") },
    {
      name: "夏夜的海边",
      source: "music",
      mediaKind: "audio",
      status: "completed",
      fileId: expect.any(Number),
    },
    { name: "海浪拍打沙滩", videoUrl: expect.stringMatching("^https://"), originalVideo: true },
    { mediaKind: "image", status: "completed", fileId: expect.any(Number) },
    { name: "一只橘猫 在窗台上晒太阳", mediaKind: "image", originalImage: true },
  ]);
  expect((await works(2, 4)).items).toEqual([items[4]]);

  await trash(items[1]?.fileId);
  expect((await works()).items[1]?.status).toBe("removed");
});

test("a work that failed says why, also one that was never begun", async () => {
  const { order, works, trash, addPhoto } = await openWorkTeam();
  const { id } = await addPhoto();
  await order({ ...orders.drawing, referenceId: id });
  await trash(id);
  await pass(5000);
  expect((await works()).items).toMatchObject([
    { status: "failed", originalImage: false, toolId: 306 },
  ]);
  expect((await works()).items[0]?.message).toMatch("生成失败：参考图片已被删除");
});

test("colleagues see a work, but neither what was written for it nor its task", async () => {
  const { service, teamId, order } = await openWorkTeam("13800000001");
  const requestId = await order(orders.drawing);
  const call = caller(service, await openSession(service, "13900000104"));
  const { value } = await call(`mobile/works?teamId=${teamId}&page=1&size=20`);
  expect(value.items).toMatchObject([{ name: "AI绘图", originalImage: false }]);
  expect(JSON.stringify(value)).not.toContain(requestId);
  const stranger = caller(service, await openSession(service, "13655550199"));
  expect((await stranger(`mobile/works?teamId=${teamId}&page=1&size=20`)).status).toBe(403);
});
