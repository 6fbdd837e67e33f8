import * as v from "valibot";
import { reader, uuid } from "@/core/records";
import { textLinkProfiles } from "@/links/linkContext";
import type { Family, Tool } from "../../orders/family";
import type { TaskReading } from "../../orders/taskReadings";
import type { LinkSources } from "./linkSources";

const readRequest = reader(v.object({ sourceRequestId: uuid }), "请先核对原链接完整音轨");
/** For each minute that was begun. */
const pointsAMinute = 1;

/** Writes down what is said in a video, for the tools that take texts from links. */
export const linkWords = (sources: LinkSources): Family => ({
  path: "mobile/link-text",
  noun: "视频文案",
  failsUnpaid: true,
  tools: textLinkProfiles.map((profileId) => toolOf(profileId, sources)),
  offers: [],
  recordOf: wordsRecord,
});

const toolOf = (profileId: number, sources: LinkSources): Tool => ({
  name: { profileId },
  title: "视频文案提取",
  readOrder(request, workshop) {
    const { sourceRequestId } = readRequest(request);
    const { source, seconds, words } = sources.wordsOf(workshop, sourceRequestId);
    const points = Math.ceil(seconds / 60) * pointsAMinute;
    const price = { points, bucket: "basic" } as const;
    const terms = { model: "qwen-audio-3.1-asr-flash", source, pricingVersion: "link-text-1" };
    return {
      prices: [price],
      quote: terms,
      record: { ...terms, ...price },
      make: async () => ({ text: words }),
    };
  },
});

function wordsRecord({ task, status, quote }: TaskReading) {
  const isOver = status === "completed" || status === "failed" || status === "cancelled";
  const messages = { completed: "", failed: task.message, cancelled: "未提交的识别已关闭" };
  return {
    ...JSON.parse(task.tool),
    ...quote?.record,
    teamId: task.teamId,
    requestId: task.requestId,
    id: status === "cancelled" ? null : task.id,
    status: isOver ? status : "unconfirmed",
    retryable: false,
    content: status === "completed" ? task.text : "",
    message: isOver ? messages[status] : "正在识别完整音轨，请稍候",
  };
}
