import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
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

  const running = await works();
  expect(running.items.map(({ status, mediaKind }) => [status, mediaKind])).toEqual([
    ["processing", undefined],
    ["processing", "image"],
    ["processing", "image"],
  ]);

  const items = await finished(4);
  expect(items).toMatchObject([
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
  expect((await works(2, 3)).items).toEqual([items[3]]);

  await trash(items[0]?.fileId);
  expect((await works()).items[0]?.status).toBe("removed");
});

test("a drawing after a template has its title, until its maker wishes for something else", async () => {
  const { order, works } = await openWorkTeam();
  const template = { id: 95001, title: "林姓头像", kind: "image-generation" };
  const prompt = orlimTemplatePrompts[template.id]?.prompt ?? "";
  await order({ ...orders.drawing, template, prompt });
  await pass(1);
  await order({ ...orders.drawing, template, prompt: prompt.replace("林”", "欧阳”") });
  expect((await works()).items.map(({ name }) => name)).toEqual([
    expect.stringContaining("大大的“欧阳”字"),
    "林姓头像",
  ]);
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

test("colleagues see a work, but no texts: neither its wish and task nor what was written", async () => {
  const { service, teamId, order, call: ask } = await openWorkTeam("13800000001");
  const requestId = await order(orders.drawing);
  const textId = await order(orders.lyrics);
  await pass(60_000);
  const written = await ask(`writing/requests/${textId}?teamId=${teamId}&profileId=317`);
  expect(written.content).toContain("【副歌】");
  const call = caller(service, await openSession(service, "13900000104"));
  const { value } = await call(`mobile/works?teamId=${teamId}&page=1&size=20`);
  expect(value).toMatchObject({ total: 1, items: [{ name: "AI绘图", originalImage: false }] });
  expect(JSON.stringify(value)).not.toContain(requestId);
  const stranger = caller(service, await openSession(service, "13655550199"));
  expect((await stranger(`mobile/works?teamId=${teamId}&page=1&size=20`)).status).toBe(403);
});
