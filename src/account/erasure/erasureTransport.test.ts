/*
 * Runs the erasure transport against a fake network that records each request and gives a prepared
 * answer. The cases cover what is refused before sending, which credentials go into the headers,
 * and what a caller learns from a refusal or an unreadable answer. An empty list of requests
 * proves that a check failed before the network was reached.
 */
import { createDevice } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import type { ErasureReceipt } from "./erasureRecords";
import { createErasureTransport } from "./erasureTransport";

const token = "t".repeat(43);
const receipt: ErasureReceipt = {
  version: 1,
  accountId: "ta1",
  requestId: "3c4d9f1e-8a5b-4c7d-9e2f-1a2b3c4d5e6f",
  secret: "s".repeat(43),
  snapshot: "a".repeat(64),
  policyVersion: "2026-12-01",
  action: "review",
};

function open(answer: () => Response, getSessionToken = () => token) {
  const sent: Request[] = [];
  const network = (request: Request) => {
    sent.push(request);
    return answer();
  };
  connect(createDevice(network));
  return { sent, transport: createErasureTransport({ getSessionToken }) };
}

type Call = Parameters<ReturnType<typeof createErasureTransport>>;

// The receipt's step is "review", so confirming fails even with consent. With the step at
// "confirm", it is the absent consent that fails, under the same message.
test.each<[Call, string]>([
  [["options", receipt], "注销资格查询不接受私有回执"],
  [["verify-code", receipt, { code: "12345" }], "请输入6位验证码"],
  [["verify-code", receipt, { code: "123456", consent: true }], "注销请求不能修改其他字段"],
  [["confirm", receipt, { consent: true }], "请先保存原注销操作并核对当前步骤"],
  [["confirm", { ...receipt, action: "confirm" }], "请先保存原注销操作并核对当前步骤"],
  [["send-code", receipt], "请先保存原短信请求编号"],
])("%j never leaves the phone", async (call, message) => {
  const { sent, transport } = open(() => Response.json({}));
  await expect(transport(...call)).rejects.toThrow(message);
  expect(sent).toEqual([]);
});

test("without a session only the receipt's outcome can be read", async () => {
  const { sent, transport } = open(
    () => Response.json({}),
    () => "",
  );
  // This call fails before it sends, so the single request counted below is the one for the
  // receipt.
  await expect(transport("request", receipt)).rejects.toMatchObject({ status: 401 });
  await transport("receipt", receipt);
  const [{ headers } = new Request("https://none")] = sent;
  expect([
    sent.length,
    headers.get("X-Tarvo-Erasure-Receipt"),
    headers.get("Authorization"),
  ]).toEqual([1, receipt.secret, null]);
});

const hidden = "注销结果待核对，请保留原回执";

// The limit is 500 characters, so 501 are hidden. The titles show the row's index instead of its
// body.
test.each<[unknown, string]>([
  [{ error: "请稍后再试" }, "请稍后再试"],
  [{ error: `bad token ${token}` }, hidden],
  [{ error: `bad receipt ${receipt.secret}` }, hidden],
  [{ error: "长".repeat(501) }, hidden],
  [{ error: 5 }, hidden],
])("a refusal never repeats a secret (%#)", async (body, message) => {
  const { transport } = open(() => Response.json(body, { status: 403 }));
  await expect(transport("request", receipt)).rejects.toMatchObject({ status: 403, message });
});

test("an answer that can't be read leaves the outcome open", async () => {
  // Parsing fails before the status is looked at, so even a 404 comes out as an error without a
  // status.
  const { transport } = open(() => new Response("<html>", { status: 404 }));
  const failure = await transport("request", receipt).catch((error) => error);
  expect([failure.message, failure.status]).toEqual([
    "连接结果尚未确认，请使用原注销回执核对",
    undefined,
  ]);
});
