import { readFile } from "node:fs/promises";
import { isReferenceFile, unusableFile } from "@/desktop/references/referenceRecords";
import type { Painter } from "../../../studio/studio";
import { lengthText } from "../../films/shownLength";
import type { Library } from "../../library/library";
import { refuse } from "../../refusal";
import type { DesktopAvatar } from "./avatars";

type Kind = DesktopAvatar["kind"];

/** Whether a likeness can be taken from a file of the team, as far as its measures tell. Gives its kind. */
export function measureLikeness(file: ReturnType<Library["file"]>): Kind {
  const { record, width, height, durationMs } = file;
  if (!isReferenceFile(record)) return refuse(409, unusableFile);
  const [shorter, longer] = [Math.min(width, height), Math.max(width, height)];
  if (record.mime.startsWith("image/")) {
    if (shorter < 400 || longer > 7000)
      refuse(409, `图片的宽和高需在400至7000像素之间，当前为${width}×${height}，请换一张图片。`);
    return "image";
  }
  if (!["video/mp4", "video/quicktime"].includes(record.mime))
    refuse(409, "参考视频仅支持mp4和mov格式，请换一段视频。");
  if (shorter < 640)
    refuse(409, `视频的宽和高需至少640像素，当前为${width}×${height}，请换一段视频。`);
  if (durationMs <= 2000 || durationMs > 8 * 60_000)
    refuse(409, `视频需大于2秒、至8分钟，当前为${lengthText(durationMs)}，请换一段视频。`);
  return "video";
}

/** Why nobody could speak from a picture or film; nothing when someone can. */
export async function findFault(
  { kind, path }: { kind: Kind; path: string },
  painter: Painter,
): Promise<string | undefined> {
  if (kind === "video") {
    const seen = await painter.draw({ kind: "face", film: path });
    return JSON.parse(String(seen)) < 0.5
      ? "视频开头没有看到清晰的正脸，请换一段人物正对镜头的视频。"
      : undefined;
  }
  const canSpeak = await painter.draw({ kind: "speaker", photo: await readFile(path) });
  return JSON.parse(String(canSpeak))
    ? undefined
    : "图片里没有看到清晰的正脸，请换一张人物正对镜头的照片。";
}
