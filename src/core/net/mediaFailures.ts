import { AccountConnectionError, RequestError } from "./accountClient";

const modelGone = "模型不存在或暂未开放";
const fieldsOfReply = [
  "message",
  "failureCode",
  "error",
  "msg",
  "error_message",
  "failure_reason",
  "fail_reason",
];
const fieldsOfError = ["code", "message", "reason"];

/** Why a task failed, in words that the user may read. */
export function mediaFailureReason(reply: unknown): string | undefined {
  const task = fieldsOf(reply);
  if (task.status !== "failed") return undefined;
  const error = fieldsOf(task.error);
  const reasons = [
    ...fieldsOfReply.map((name) => task[name]),
    ...fieldsOfError.map((name) => error[name]),
  ];
  if (reasons.some(saysModelGone)) return `生成失败：${modelGone}`;
  const { message } = task;
  const isReadable = typeof message === "string" && message.length <= 305;
  return isReadable && message.startsWith("生成失败：") ? message : undefined;
}

const fieldsOf = (value: unknown): Record<string, unknown> =>
  typeof value === "object" && value !== null ? { ...value } : {};

const saysModelGone = (reason: unknown) =>
  typeof reason === "string" &&
  (reason.includes(modelGone) || /^model_(?:not_found|unavailable)$/i.test(reason));

const passing = [408, 429, 500, 502, 503, 504];

/** A read that failed like this may simply be tried again later. */
export const transientMediaRequest = (error: unknown) =>
  error instanceof AccountConnectionError ||
  (error instanceof RequestError && passing.includes(error.status));

/** A submit that failed like this may have reached the service all the same. */
export const ambiguousMediaSubmission = (error: unknown) =>
  !(error instanceof RequestError && error.requestState === "not_applied") &&
  (transientMediaRequest(error) || error instanceof SyntaxError);

/** The service says that it never received the request. */
export const missingOriginalSubmission = (error: unknown) =>
  error instanceof RequestError &&
  error.status === 404 &&
  /^(?:尚未查到|未找到当前账号)/.test(error.message);

/** The wait before the next automatic read, by the number of reads that failed in a row. */
export const mediaReadDelay = (failures: number): number | undefined =>
  [undefined, 5_000, 15_000, 30_000][failures];
