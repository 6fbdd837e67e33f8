import * as v from "valibot";
import { reader, text } from "@/core/records";
import { textModels } from "@/paid/textModels";
import type { Family, Order, Tool } from "../orders/family";
import { models, type Offer } from "../orders/offers";
import type { TaskReading } from "../orders/taskReadings";
import { firstOf, refuse } from "../refusal";
import { onlyRepeats } from "./added";

type ModelId = (typeof textModels)[number];

/** What a model is called and costs, and how far it goes into a subject: from 0 to 1. */
export const writers: Record<ModelId, { name: string; points: number; room: number }> = {
  "qwen-plus": { name: "标准创作", points: 2, room: 0.5 },
  "deepseek-v4-flash": { name: "快速创作", points: 1, room: 0.3 },
  "deepseek-v4-pro": { name: "深度创作", points: 4, room: 0.8 },
};

export interface TextTool {
  profileId: number;
  title: string;
  /** How much its form takes; tools that are sent more than words have a reader of their own. */
  mostCharacters?: number;
  /** Users get their own words back, in better order. */
  edits?: boolean;
  /** Stands below each of its texts. */
  ending?: string;
  /** Opens what its writer needs, while others are answered. */
  prepare?(): Promise<void>;
  /** Refuses, with a reason for the user, what can't be written. The same seed gives the same text. */
  write(topic: string, seed: number, model: ModelId): string;
}

interface TextTools {
  /** All that phones ask of it begins so: "mobile/writing". */
  path: string;
  tools: TextTool[];
  /** Those that its phones know, if not all. */
  writtenBy?: ModelId[];
  /** What phones can ask for beside models, prices, submits and results. */
  offers?: Offer[];
}

const nothingNew =
  "写出来和您的原话差不多，不收您的点数。请再写两三句细节，例如时间、地点、人物或数字。";

/** Some signs take the room of two. */
const requestReader = (mostCharacters: number) =>
  reader(
    v.object({
      model: v.picklist(textModels),
      topic: v.pipe(
        text(2 * mostCharacters),
        v.trim(),
        v.minLength(1),
        v.check((topic) => Array.from(topic).length <= mostCharacters),
      ),
    }),
    `请输入要写的内容，最多${mostCharacters}字`,
  );

/** Tools that write a text about a topic. Their phones keep the text themselves. */
export function textFamily({ path, tools, writtenBy, offers = [] }: TextTools): Family {
  const offered = models((writtenBy ?? textModels).map((id) => ({ id, name: writers[id].name })));
  return {
    path,
    noun: "文案",
    tools: tools.map(toolOf),
    offers: [offered, ...offers],
    recordOf: textRecord,
    failsUnpaid: true,
    answersWithResult: true,
    words: {
      unknown: "尚未查到当前团队的原文案请求",
      expired: "报价已到期，本次未生成也未扣费，请重新报价。",
    },
  };
}

const toolOf = ({
  profileId,
  title,
  mostCharacters = 12_000,
  edits,
  ending = "",
  prepare,
  write,
}: TextTool): Tool => ({
  name: { profileId },
  title,
  async readOrder(request): Promise<Order> {
    await prepare?.();
    const { model, topic } = requestReader(mostCharacters)(request);
    // What can't be written, or says nothing new, is refused before it has a price.
    const text = write(topic, 0, model);
    if (!edits && onlyRepeats(text, topic)) refuse(400, nothingNew);
    const { points } = writers[model];
    return {
      prices: [{ points, bucket: "basic" }],
      prompt: topic,
      quote: { model, topic, pricingVersion: "text-1" },
      record: { model, topic, points, bucket: "basic" },
      proof: "varied",
      // Chance may lead where nothing can be written.
      make: async (seed) => ({
        text: firstOf([() => write(topic, seed, model)], () => text) + ending,
      }),
    };
  },
});

function textRecord({ task, status, quote }: TaskReading) {
  const isFinal = status === "completed" || status === "failed";
  return {
    ...JSON.parse(task.tool),
    teamId: task.teamId,
    requestId: task.requestId,
    ...quote?.record,
    status: isFinal ? status : "unconfirmed",
    content: status === "completed" ? task.text : "",
    retryable: !isFinal,
    message: messages[status] ?? task.message,
  };
}

const messages: Partial<Record<TaskReading["status"], string>> = {
  completed: "文案已完成",
  preparing: "文案正在创作，请稍后核对。",
  processing: "文案正在创作，请稍后核对。",
  unconfirmed: "文案结果尚未确认，请稍后核对。",
};
