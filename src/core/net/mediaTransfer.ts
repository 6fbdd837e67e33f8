import * as v from "valibot";
import { ConnectionLost, type Reply, send } from "@/platform/requests";
import { transfers } from "@/platform/transfers";
import { demand } from "../records";
import { session } from "../session/session";
import { accountOrigin } from "../settings";
import { endSession, RequestError } from "./accountClient";
import { withRequestDeadline } from "./deadline";

/** A file could not be fetched; its message is for the user. */
export class MediaDownloadError extends Error {}

/** Takes a piece of a file, and how much of the file has come with it, up to 1. */
type TakeChunk = (bytes: Uint8Array<ArrayBuffer>, progress: number) => void | Promise<void>;

const longestDownload = 120_000;

const reasons = new Map([
  [401, "，请重新登录原账号"],
  [403, "，当前账号无权读取此文件"],
  [404, "，未找到文件或读取接口"],
  [409, "，请核对当前团队及文件状态"],
]);

function demandMedia(condition: unknown, message: string): asserts condition {
  if (!condition) throw new MediaDownloadError(message);
}

/** Hands a download over piece by piece, and succeeds only with exactly as many bytes as declared. */
export async function readMediaChunks(
  size: number,
  fetchMedia: (signal: AbortSignal) => Promise<Reply>,
  take: TakeChunk,
  signal?: AbortSignal,
): Promise<void> {
  demandMedia(Number.isSafeInteger(size) && size >= 1, "文件大小无效，未开始下载");
  await withRequestDeadline(
    async (limit) => {
      try {
        await receive(await fetchMedia(limit), size, take, limit);
      } catch (error) {
        if (!(error instanceof ConnectionLost)) throw error;
        demandMedia(!limit.aborted, "已停止读取成片");
        throw new MediaDownloadError("暂时无法读取原文件，请检查网络后重试。");
      }
    },
    longestDownload,
    signal,
  );
}

async function receive(
  { status, read }: Reply,
  size: number,
  take: TakeChunk,
  signal: AbortSignal,
) {
  const isSuccess = status >= 200 && status < 300;
  demandMedia(isSuccess, `原文件无法下载（HTTP ${status}）${reasons.get(status) ?? ""}`);
  let received = 0;
  await read(async (bytes) => {
    demandMedia(!signal.aborted, "已停止读取成片");
    received += bytes.length;
    demandMedia(received <= size, "文件大小与登记不符，未保存为完成文件");
    await take(bytes, received / size);
  });
  demandMedia(!signal.aborted, "已停止读取成片");
  demandMedia(received > 0, "服务器未返回文件内容");
  demandMedia(received === size, "下载不完整，请保留原作品后重试");
}

const contentAddress = (teamId: number, fileId: number) =>
  `${accountOrigin}/api/account/mobile/cloud-library/files/${fileId}/content?workspaceId=${teamId}`;

/** Reads a team's file from the service, for as long as the session stays the same. */
export async function streamCloudMedia(
  accountId: string,
  teamId: number,
  fileId: number,
  size: number,
  take: TakeChunk,
  signal?: AbortSignal,
): Promise<void> {
  const { token, revision } = session;
  function demandOwner() {
    const isSame = session.token === token && session.revision === revision;
    const isOwner = accountId !== "" && token !== "" && session.accountId === accountId;
    if (!isSame || !isOwner) {
      throw new RequestError("登录归属已变化，请重新核对原作品", 409);
    }
  }
  async function fetchContent(limit: AbortSignal) {
    demandOwner();
    const headers = { Authorization: `Bearer ${token}` };
    const reply = await send(contentAddress(teamId, fileId), { headers, signal: limit });
    if (reply.status === 401) await endSession(token);
    else demandOwner();
    return reply;
  }

  demandOwner();
  const isId = (id: number) => Number.isSafeInteger(id) && id >= 1;
  demand(isId(teamId) && isId(fileId), "文件归属无效");
  const takeOwn: TakeChunk = (bytes, progress) => {
    demandOwner();
    return take(bytes, progress);
  };
  await readMediaChunks(size, fetchContent, takeOwn, signal);
  demandOwner();
}

interface MediaUpload {
  /** The service's record of the file, not yet read. */
  completion: Promise<unknown>;
  cancel(): void;
}

/**
 * Sends a file of the phone as the content of a team's file. It has no deadline; after a failure
 * only the service can tell what arrived.
 */
export function contentUpload(
  teamId: number,
  fileId: number,
  file: { uri: string },
  onProgress: (share: number) => void,
): MediaUpload {
  const { token } = session;
  demand(token, "请先登录账号");
  const stopping = new AbortController();
  const headers = {
    Authorization: `Bearer ${token}`,
    "Content-Type": "application/octet-stream",
  };
  async function sendContent() {
    demand(file.uri.startsWith("file://"), "无法读取本地文件，请重新选择");
    const options = {
      headers,
      // All sent is not yet all confirmed.
      onProgress: (sent: number, total: number) => {
        if (total > 0) onProgress(Math.min(sent / total, 0.99));
      },
      signal: stopping.signal,
    };
    const reply = await transfers
      .upload(file.uri, contentAddress(teamId, fileId), options)
      .catch(() => undefined);
    demand(reply, "上传已中断，结果仍需核对");
    return readUploadReply(reply);
  }
  return { completion: sendContent(), cancel: () => stopping.abort() };
}

const refusal = v.object({ error: v.pipe(v.string(), v.minLength(1)) });

function readUploadReply({ status, body }: { status: number; body: string }): unknown {
  const isSuccess = status >= 200 && status < 300;
  let value: unknown;
  try {
    value = JSON.parse(body);
  } catch {
    throw new Error(isSuccess ? "服务返回的内容无法读取，请稍后核对" : "上传尚未确认");
  }
  demand(isSuccess, v.is(refusal, value) ? value.error : "上传尚未确认");
  return value;
}

/** Where the film or sound of a course plays from. */
export function accountMediaUrl(path: string): string {
  const isCourse = path.startsWith("/api/account/mobile/courses/") && !/[\r\n#]/.test(path);
  demand(isCourse, "课程播放路径无效");
  return accountOrigin + path;
}

/** The socket of a voice call. */
export function realtimeSocketUrl(path: string): string {
  demand(path === "/api/account/mobile/realtime/stream", "实时语音连接路径无效");
  demand(accountOrigin.startsWith("https://"), "实时语音连接须使用自己的安全服务");
  return accountOrigin.replace("https:", "wss:") + path;
}
