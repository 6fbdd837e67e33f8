import * as v from "valibot";
import { lengthText } from "../../films/shownLength";
import { ask } from "../../library/measure";
import type { TeamFile, Workshop } from "../../orders/family";
import { refuse } from "../../refusal";

const readStreams = v.object({
  streams: v.tuple([v.object({ codec_name: v.string(), avg_frame_rate: v.string() })]),
});

const again = "请换一段，或先在相册里剪辑后重新添加";

type Person = ReturnType<typeof measure>;

/** By their content: who wants another voice for the same film need not wait for its measures again. */
const known = new Map<string, Person>();

/** Measures a film of someone who is to speak, or refuses it with what would help. */
export function measurePerson(film: TeamFile, draw: Workshop["draw"]): Person {
  const person = known.get(film.sha256) ?? measure(film, draw);
  known.set(film.sha256, person);
  person.catch(() => known.delete(film.sha256));
  return person;
}

async function measure({ record, path, ...film }: TeamFile, draw: Workshop["draw"]) {
  const { width, height, durationMs } = film;
  if (!["video/mp4", "video/quicktime"].includes(record.mime))
    refuse(400, "人物视频仅支持mp4和mov格式，请换一段视频");
  if (Math.min(width, height) < 640 || Math.max(width, height) > 2048)
    refuse(400, `人物视频的宽和高需在640至2048像素之间，当前为${width}×${height}，${again}`);
  if (durationMs <= 2000 || durationMs >= 120_000)
    refuse(400, `人物视频需长于2秒、短于2分钟，当前为${lengthText(durationMs)}，${again}`);
  const asked = "stream=codec_name,avg_frame_rate";
  const told = await ask(path, "-of", "json", "-select_streams", "v:0", "-show_entries", asked);
  const { codec_name: codec, avg_frame_rate: rate } = v.parse(readStreams, JSON.parse(told))
    .streams[0];
  const [pictures = 0, seconds = 1] = rate.split("/").map(Number);
  const fps = Math.round((10 * pictures) / seconds) / 10;
  if (codec !== "h264" && codec !== "hevc")
    refuse(400, "人物视频的编码需为H.264或H.265，请用手机相机重新录制或转换格式");
  if (!(fps >= 15 && fps <= 60))
    refuse(400, `人物视频需为每秒15至60帧，当前为${fps || 0}帧，${again}`);
  if (JSON.parse(String(await draw({ kind: "face", film: path }))) < 0.5)
    refuse(400, "视频开头没有看到清晰的正脸，请换一段人物正对镜头的视频");
  // As it is shown: a film that was taken upright is turned before anything is drawn on it.
  return { width, height, durationUs: durationMs * 1000, fps, codec, rotation: 0 };
}
