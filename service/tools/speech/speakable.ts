import * as v from "valibot";
import { longestForPhotos } from "@/avatars/photo/speech/anchorSpeechTool";
import type { JobOf } from "../../../studio/studio";
import type { Workshop } from "../../orders/family";
import { refuse } from "../../refusal";

const readLength = v.object({ seconds: v.number() });

/** Refuses what would take too long to say, before it has a price. */
export async function demandSpeakable(of: JobOf<"cues">["of"], draw: Workshop["draw"]) {
  const cues = await draw({ kind: "cues", of });
  const seconds = Math.ceil(v.parse(readLength, JSON.parse(cues.toString())).seconds);
  if (seconds > longestForPhotos)
    refuse(
      400,
      `这段文案要说${seconds}秒，照片数字人最多${longestForPhotos}秒，请加快语速或精简文案`,
    );
}
