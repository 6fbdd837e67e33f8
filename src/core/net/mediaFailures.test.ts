import { AccountConnectionError, RequestError, type RequestState } from "./accountClient";
import {
  ambiguousMediaSubmission,
  mediaFailureReason,
  missingOriginalSubmission,
  transientMediaRequest,
} from "./mediaFailures";

const refusal = (status: number, message = "", state?: RequestState) =>
  new RequestError(message, status, undefined, state);
const missing = "尚未查到原提交";

test.each<[string, unknown, boolean, boolean, boolean]>([
  // what happened; may be tried again; may have arrived; never arrived
  ["a lost connection", new AccountConnectionError(""), true, true, false],
  ["a busy service", refusal(503), true, true, false],
  ["a busy service that did nothing", refusal(503, "", "not_applied"), true, false, false],
  ["an unreadable success", new SyntaxError(), false, true, false],
  ["a refusal", refusal(409), false, false, false],
  ["an unknown request", refusal(404, missing), false, false, true],
  ["an unknown path", refusal(404, "账号接口不存在"), false, false, false],
])("%s", (_name, error, isTransient, isAmbiguous, isMissing) => {
  const judgements = [transientMediaRequest, ambiguousMediaSubmission, missingOriginalSubmission];
  expect(judgements.map((judge) => judge(error))).toEqual([isTransient, isAmbiguous, isMissing]);
});

const modelGone = "生成失败：模型不存在或暂未开放";

test.each<[object, string | undefined]>([
  [{ failureCode: "MODEL_NOT_FOUND" }, modelGone],
  [{ error: { reason: "model_unavailable" } }, modelGone],
  [{ fail_reason: "上游：模型不存在或暂未开放" }, modelGone],
  [{ failureCode: "model_not_found_here" }, undefined],
  [{ status: "processing", failureCode: "model_not_found" }, undefined],
  [{ message: `生成失败：${"长".repeat(300)}` }, `生成失败：${"长".repeat(300)}`],
  [{ message: `生成失败：${"长".repeat(301)}` }, undefined],
])("of %j the user reads %s", (task, reason) => {
  expect(mediaFailureReason({ status: "failed", ...task })).toBe(reason);
});
