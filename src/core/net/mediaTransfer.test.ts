import { createDevice, type Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

async function start(network: Device["network"]) {
  const device = createDevice(network);
  device.secrets.set("tarvo.mobile.session.v1", "token");
  startPhone(device);
  const sessions = await import("../session/session");
  await sessions.restoreSession();
  sessions.session.accountId = "acct7";
  return { device, ...sessions, ...(await import("./mediaTransfer")) };
}

const body = (...pieces: string[]) =>
  new Response(
    new ReadableStream({
      start(controller) {
        for (const piece of pieces) controller.enqueue(new TextEncoder().encode(piece));
        controller.close();
      },
    }),
  );

test("a team's file arrives piece by piece, with the share that has come", async () => {
  let sent: Request | undefined;
  const { streamCloudMedia } = await start((request) => {
    sent = request;
    return body("ab", "cd");
  });
  const taken: [string, number][] = [];
  await streamCloudMedia("acct7", 7, 5, 4, (bytes, progress) => {
    taken.push([new TextDecoder().decode(bytes), progress]);
  });
  expect(taken).toEqual([
    ["ab", 0.5],
    ["cd", 1],
  ]);
  expect([sent?.url, sent?.headers.get("Authorization")]).toEqual([
    "https://account.tarvo.test/api/account/mobile/cloud-library/files/5/content?workspaceId=7",
    "Bearer token",
  ]);
});

test.each<[string, number, () => Response, string]>([
  ["an empty record", 0, () => body("a"), "文件大小无效，未开始下载"],
  ["too little", 3, () => body("ab"), "下载不完整，请保留原作品后重试"],
  ["too much", 1, () => body("ab"), "文件大小与登记不符，未保存为完成文件"],
  ["nothing", 1, () => new Response(null), "服务器未返回文件内容"],
  [
    "a missing file",
    1,
    () => new Response("", { status: 404 }),
    "原文件无法下载（HTTP 404），未找到文件或读取接口",
  ],
  ["a broken service", 1, () => new Response("", { status: 500 }), "原文件无法下载（HTTP 500）"],
  [
    "no network",
    1,
    () => {
      throw new Error("offline");
    },
    "暂时无法读取原文件，请检查网络后重试。",
  ],
])("%s is no download", async (_, size, reply, message) => {
  const { streamCloudMedia, MediaDownloadError } = await start(reply);
  const reading = streamCloudMedia("acct7", 7, 5, size, () => {});
  await expect(reading).rejects.toEqual(new MediaDownloadError(message));
});

test("a stream ends with the session that it began in", async () => {
  const { streamCloudMedia, session } = await start(() => body("a", "b"));
  const take = jest.fn(() => {
    session.revision += 1;
  });
  const reading = streamCloudMedia("acct7", 7, 5, 2, take);
  await expect(reading).rejects.toMatchObject({
    status: 409,
    message: "登录归属已变化，请重新核对原作品",
  });
  expect(take).toHaveBeenCalledTimes(1);
});

test("a rejected session is cleared, and the app hears of it", async () => {
  const refused = () => new Response("", { status: 401 });
  const { streamCloudMedia, session, onSessionExpired } = await start(refused);
  const listener = jest.fn();
  onSessionExpired(listener);
  const reading = streamCloudMedia("acct7", 7, 5, 1, () => {});
  await expect(reading).rejects.toThrow("原文件无法下载（HTTP 401），请重新登录原账号");
  expect([session.token, listener.mock.calls.length]).toEqual(["", 1]);
});

test.each<[string, Response, unknown]>([
  ["file:///cache/a", Response.json({ id: 5 }), { id: 5 }],
  ["file:///cache/a", Response.json({ error: "空间不足" }, { status: 409 }), "空间不足"],
  ["file:///cache/a", new Response("<html>", { status: 502 }), "上传尚未确认"],
  ["content://a", Response.json({ id: 5 }), "无法读取本地文件，请重新选择"],
])("content from %s answered with %s", async (uri, reply, outcome) => {
  const { device, contentUpload } = await start(() => reply);
  device.files.set("file:///cache/a", new Uint8Array(3));
  const shares: number[] = [];
  const { completion } = contentUpload(7, 5, { uri }, (share) => shares.push(share));
  if (typeof outcome === "string") return expect(completion).rejects.toThrow(outcome);
  expect([await completion, shares]).toEqual([outcome, [0.99]]);
});

test("only the service's own courses and voice calls have addresses", async () => {
  const { accountMediaUrl, realtimeSocketUrl } = await start(() => new Response());
  const course = "/api/account/mobile/courses/3/film";
  expect(accountMediaUrl(course)).toBe(`https://account.tarvo.test${course}`);
  for (const path of [`${course}#a`, `/x${course}`]) {
    expect(() => accountMediaUrl(path)).toThrow("课程播放路径无效");
  }
  const call = "/api/account/mobile/realtime/stream";
  expect(realtimeSocketUrl(call)).toBe(`wss://account.tarvo.test${call}`);
  expect(() => realtimeSocketUrl(`${call}?a`)).toThrow("实时语音连接路径无效");
});
