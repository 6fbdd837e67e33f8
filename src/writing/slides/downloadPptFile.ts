import { endSession } from "@/core/net/accountClient";
import { MediaDownloadError, readMediaChunks } from "@/core/net/mediaTransfer";
import { session } from "@/core/session/session";
import { accountOrigin } from "@/core/settings";
import { sha256 } from "@/platform/random";
import { send } from "@/platform/requests";
import { type PptFile, pptFileScope, pptMime } from "./pptFileRecords";

function demandFile(condition: unknown, message: string): asserts condition {
  if (!condition) throw new MediaDownloadError(message);
}

/** Fetches a presentation. The check fails once it is no longer wanted, or no longer the user's. */
export async function downloadPptFile(accountId: string, file: PptFile, signal: AbortSignal) {
  const { teamId, requestId } = file;
  const { token, revision } = session;

  function check() {
    const isSame = session.token === token && session.revision === revision;
    const isOwner = token !== "" && session.accountId === accountId;
    demandFile(!signal.aborted && isSame && isOwner, "PPT下载已停止或账号已变化");
  }

  async function fetchFile(limit: AbortSignal) {
    check();
    const path = `${pptFileScope(teamId, requestId)}/file?teamId=${teamId}`;
    const headers = { Authorization: `Bearer ${token}` };
    const reply = await send(`${accountOrigin}/api/account/${path}`, { headers, signal: limit });
    check();
    if (reply.status === 401) await endSession(token);
    const [type] = reply.headers.get("content-type")?.split(";") ?? [];
    const isOurs = type === pptMime && reply.headers.get("x-content-sha256") === file.sha256;
    const isSuccess = reply.status >= 200 && reply.status < 300;
    demandFile(!isSuccess || isOurs, "PPT下载来源或摘要不同，未保存文件");
    return reply;
  }

  check();
  const bytes = new Uint8Array(file.bytes);
  let received = 0;
  const take = (piece: Uint8Array) => {
    check();
    bytes.set(piece, received);
    received += piece.length;
  };
  await readMediaChunks(file.bytes, fetchFile, take, signal);
  const digest = await sha256(bytes);
  check();
  demandFile(digest === file.sha256, "PPT下载内容校验失败，未保存文件");
  return { bytes, check };
}
