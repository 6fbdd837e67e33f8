import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { reader } from "@/core/records";
import { idNumber } from "../../operations";
import type { Family, TeamFile, Tool } from "../../orders/family";
import { closing } from "../../orders/offers";
import { savedStatus, type TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";

const longest = 180;
const mostBytes = 300 * 1024 * 1024;

const readOrder = reader(v.object({ fileId: idNumber }), "请选择视频文件");

function demandFitting({ record, durationMs }: TeamFile) {
  const isFilm = record.mime.startsWith("video/") && record.size <= mostBytes;
  if (!isFilm) refuse(400, "请选择300MB以内的完整视频文件");
  const seconds = durationMs / 1000;
  if (seconds < 1 || seconds > longest)
    refuse(400, `视频时长须为1–${longest}秒，当前为${seconds.toFixed(1)}秒`);
}

/** The head of the file tells how many bytes a second has. */
const secondsOf = (wav: Buffer) => (wav.length - 44) / wav.readUInt32LE(28);

const extracting = (profileId: number): Tool => ({
  name: { profileId },
  title: "提取音频",
  readOrder(request, { file, draw }) {
    const film = file(readOrder(request).fileId);
    demandFitting(film);
    const { id: fileId, size: bytes, mime } = film.record;
    const { durationMs, sha256 } = film;
    const source = { fileId, kind: "video", bytes, mime, durationMs, sha256 };
    return {
      prices: [],
      files: [film],
      quote: {},
      record: { source },
      async make() {
        const content = await draw({ kind: "track", film: await readFile(film.path) });
        const sound = {
          duration: secondsOf(content),
          bytes: content.length,
          sha256: sha256Of(content),
        };
        return { file: { content, type: "wav" }, text: JSON.stringify(sound) };
      },
    };
  },
});

const unfinished: Record<string, string | undefined> = { failed: "failed", cancelled: "cancelled" };

function recordOf(reading: TaskReading) {
  const { task, status, quote, archive } = reading;
  const { teamId, requestId, text, message } = task;
  const isMade = status === "completed";
  return {
    ...JSON.parse(task.tool),
    teamId,
    requestId,
    status: isMade ? savedStatus(reading) : (unfinished[status] ?? "processing"),
    points: 0,
    bucket: "basic",
    message: status === "failed" ? message.replace(/^生成失败：/, "") : (archive?.message ?? ""),
    ...quote?.record,
    ...(isMade && JSON.parse(text)),
    file: archive?.file?.record ?? null,
  };
}

/** The whole sound of a film in the team's library, as a file of its own. */
export const filmSound: Family = {
  path: "mobile/video-audio",
  noun: "音频",
  isFree: true,
  tools: [327, 346].map(extracting),
  offers: [closing("cancel")],
  recordOf,
  words: { fileGone: "所选视频已被删除，请重新选择。" },
};
