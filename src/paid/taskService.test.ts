import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

const sent: [string, string, unknown][] = [];

/** A signed-in phone that notes what it sends. */
async function start() {
  const device = createDevice(async (request) => {
    const path = request.url.split("/api/account/")[1] ?? "";
    const body = request.method === "POST" ? await request.json() : undefined;
    if (path !== "session") sent.push([request.method, path, body]);
    return Response.json({ user: { id: "a1" } });
  });
  device.secrets.set("tarvo.mobile.session.v1", "t".repeat(43));
  startPhone(device);
  const { restoreSession } = await import("@/core/session/session");
  const { request } = await import("@/core/net/accountClient");
  await restoreSession();
  await request("session");
  const { taskService } = await import("./taskService");
  const { imageRequest } = await import("./imageService");
  return { taskService, imageRequest };
}

const requestId = "r1";
const tool = { profileId: 320 };

test("each call of a service has its path, and names the team and the tool", async () => {
  const { taskService } = await start();
  const music = taskService({ accountId: "a1", teamId: 7, path: "mobile/music", noun: "音乐" });
  sent.length = 0;
  await music.quote({ text: "夏夜" });
  await music.submit({ requestId, quoteToken: "q" });
  await music.query({ requestId });
  await music.cancel({ requestId, ...tool });
  await music.finish({ requestId });
  await music.list(2, tool);
  await music.hide([requestId], tool);
  expect(sent).toEqual([
    ["POST", "mobile/music/quote", { teamId: 7, text: "夏夜" }],
    ["POST", "mobile/music/submit", { teamId: 7, requestId, quoteToken: "q" }],
    ["GET", "mobile/music/requests/r1?teamId=7", undefined],
    ["POST", "mobile/music/requests/r1/cancel", { teamId: 7, ...tool }],
    ["POST", "mobile/music/requests/r1/finish", { teamId: 7 }],
    ["GET", "mobile/music/requests?teamId=7&page=2&profileId=320", undefined],
    ["POST", "mobile/music/history/hide", { teamId: 7, ...tool, requestIds: [requestId] }],
  ]);
});

test("the image service lists tasks, which have ids of their own", async () => {
  const { imageRequest } = await start();
  const images = imageRequest("a1", 7);
  sent.length = 0;
  await images.models();
  await images.poll({ id: "t1" });
  await images.list(1, { ...tool, purpose: "fashion model" });
  await images.archive({ id: "t1" });
  expect(sent).toEqual([
    ["GET", "mobile/image/models?teamId=7", undefined],
    ["GET", "mobile/image/tasks/t1?teamId=7", undefined],
    ["GET", "mobile/image/tasks?teamId=7&page=1&profileId=320&purpose=fashion%20model", undefined],
    ["POST", "mobile/image/tasks/t1/archive", { teamId: 7 }],
  ]);
});
