import * as v from "valibot";
import { isMissing, RequestError, serviceNow } from "@/core/net/accountClient";
import {
  amount,
  bucket,
  demand,
  label,
  type RecordOf,
  reader,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { ownerFields } from "./receiptReader";
import { taskService } from "./taskService";
import { textModels } from "./textModels";

interface TextTool {
  teamId: number;
  profileId: number;
}

interface TextServiceOptions extends TextTool {
  accountId: string;
  /** What all its operations begin with: "mobile/writing". */
  path: string;
}

/** What a text is ordered with. */
interface Wish extends TextTool {
  model: string;
  topic: string;
}

/** A request that was agreed to, as the phone keeps it. */
interface Ordered {
  requestId: string;
  quote: TextQuote;
}

/** A request for a text, whoever writes it. */
export interface PricedRequest {
  requestId: string;
  quote: { expiresAt: number };
}

/** The calls of one service that writes texts for points. */
export function textService({ profileId, ...scope }: TextServiceOptions) {
  const { get, post, query } = taskService({ ...scope, noun: "文案" });
  return {
    get,
    post,
    models: () => get("models", { profileId }),
    quote: (wish: { model: string; topic: string }) => post("quote", { profileId, ...wish }),
    submit: ({ requestId, quote: { quoteToken } }: Ordered) =>
      post("submit", { profileId, requestId, quoteToken }),
    query,
  };
}

const unreceived = "尚未查到当前团队的原文案请求";

/** The service never received the request, so it can be sent under the same id. */
export const neverArrived = (error: unknown) =>
  error instanceof RequestError && error.status === 404 && error.message === unreceived;

/** Goes on with a failure; where a service has other words for an unknown request, in the usual ones. */
export function failAsUnreceived(error: unknown): never {
  throw isMissing(error) ? new RequestError(unreceived, 404) : error;
}

/** Until when a request may still arrive: services take an order that comes a little after its price ran out. */
const lastArrival = ({ quote: { expiresAt } }: PricedRequest) => expiresAt + 60_000;

export const mayArrive = (request: PricedRequest) => lastArrival(request) > serviceNow();

/** Takes the failure to find a request, and fails unless the request can be given up. */
export function demandVoid(error: unknown, request: PricedRequest) {
  if (!neverArrived(error)) throw error;
  const until = new Date(lastArrival(request)).toLocaleTimeString("zh-CN");
  demand(!mayArrive(request), `原请求可能仍在途中，请在${until}以后再放弃`);
}

/** What the price of a text is redeemed with. */
export const textToken = v.pipe(text(64_000), v.minLength(1));

const modelList = v.pipe(
  v.array(v.object({ id: v.picklist(textModels), name: label(120) })),
  v.check((models) => new Set(models.map(({ id }) => id)).size === models.length),
);

/** The models that the team can choose from, in the service's order. */
export function readTextModels(
  reply: unknown,
  tool: TextTool,
  words: { otherTool: string; badModel: string },
) {
  const list = v.object({
    ...ownerFields(tool),
    items: v.pipe(v.array(v.unknown()), v.maxLength(textModels.length)),
  });
  return reader(modelList, words.badModel)(reader(list, words.otherTool)(reply).items);
}

export type TextModel = RecordOf<typeof readTextModels>[number];

/** The price of exactly what was asked for. */
export const readTextQuote = (reply: unknown, { model, topic, ...tool }: Wish, message: string) =>
  reader(
    v.object({
      ...ownerFields(tool),
      model: v.pipe(
        v.picklist(textModels),
        v.check((id) => id === model),
      ),
      topic: v.pipe(v.literal(topic), v.minLength(1)),
      points: amount,
      bucket,
      pricingVersion: v.pipe(text(200), v.minLength(1)),
      expiresAt: wholeNumber(1),
      quoteToken: textToken,
    }),
    message,
  )(reply);

export type TextQuote = RecordOf<typeof readTextQuote>;

/** What became of a request. Only a finished one has a text. */
export const readTextResult = (
  reply: unknown,
  { requestId, quote }: Ordered,
  { longest, message }: { longest: number; message: string },
) =>
  reader(
    v.pipe(
      v.object({
        ...ownerFields(quote),
        requestId: v.pipe(uuid, v.literal(requestId)),
        model: v.literal(quote.model),
        topic: v.literal(quote.topic),
        points: v.literal(quote.points),
        bucket: v.literal(quote.bucket),
        status: v.picklist(["unconfirmed", "completed", "failed"]),
        content: text(longest),
        retryable: v.boolean(),
        message: v.pipe(text(500), v.minLength(1)),
      }),
      v.check(({ status, content, retryable }) =>
        status === "completed" ? content.trim() !== "" && !retryable : content === "",
      ),
    ),
    message,
  )(reply);

export type TextResult = RecordOf<typeof readTextResult>;
