/*
 * These table tests feed replies into the readers of script, recovery and continuation records,
 * and check which are accepted and which are refused with which words. One valid found task is
 * parsed once, and the rows change single fields of the reply or of the task within it. In each
 * table an empty third entry means that the reply has to be accepted; otherwise it is the text the
 * thrown error has to contain. The remaining two tests read a stored script operation and a budget
 * quote.
 */
import { readDesktopTask } from "../execution/desktopTask";
import { canInspect, readContinuationQuote, readContinuationResponse } from "./continuationRecords";
import { readAnalysisRecoveryResponse } from "./recoveryRecords";
import { readAnalysisScriptPending, readAnalysisScriptResponse } from "./scriptRecords";

/**
 * Pads the number to the last twelve digits, so 5 becomes 00000000-0000-4000-8000-000000000005.
 * The fixed part keeps the version and variant digits of a valid UUID, and small numbers stay easy
 * to tell apart.
 */
const uuidOf = (number: number) => `00000000-0000-4000-8000-${String(number).padStart(12, "0")}`;
const hash = "a".repeat(64);
const analysis = {
  version: 1 as const,
  projectId: "project-1",
  sessionId: `9${"1".repeat(14)}`,
  analysisJobId: 3,
  analysisVersion: hash,
  scriptVersion: hash,
  title: "拆解",
  scenes: [{ index: 1, startMs: 0, endMs: 900, name: "", speech: "", visual: "" }],
};
/**
 * These fields name the known task. Rows that put uuidOf(5) in one of them therefore speak of
 * another draft or budget.
 */
const names = {
  teamId: 7,
  requestId: uuidOf(1),
  draftRequestId: uuidOf(2),
  budgetId: uuidOf(3),
};
const found = {
  ...names,
  capabilityId: "intelligent_analysis",
  status: "analysis_ready",
  archived: false,
  files: [],
  job: { id: uuidOf(4), analysis },
};
/**
 * The known task goes through the real reader, so the recovery and continuation readers compare
 * replies with a parsed task and not with the raw object.
 */
const { task } = readDesktopTask(found, names, "intelligent_analysis");
/**
 * The taskId equals names.requestId, since a task is known by the request that started it. The
 * requestId here belongs to the later operation.
 */
const request = { teamId: 7, taskId: uuidOf(1), requestId: uuidOf(9) };
/**
 * The change is spread last, so it can override fields of the envelope, while taskChange reaches
 * only the task inside. A row can thus break one level and leave the other valid.
 */
const reply = (change: object, taskChange = {}) => ({
  ...request,
  task: { ...found, ...taskChange },
  ...change,
});

type Refused = [reply: object, taskChange: object, refusal: string];

const scope = { ...names, taskId: uuidOf(1), jobId: uuidOf(4), identity: analysis };
const document = { editVersion: hash, savedAt: 1, analysis };
const script = { mode: "read", status: "ready", document };
const notOurs = "脚本回执不属于原任务";
test.each<Refused>([
  [{}, {}, ""],
  [{ status: "pending", document: undefined, computerOnline: false }, {}, ""],
  [{ mode: "save" }, {}, notOurs],
  [{ budgetToken: "b" }, {}, notOurs],
  [{}, { archived: true }, notOurs],
  [{}, { status: "running" }, notOurs],
  [{}, { budgetId: uuidOf(5) }, notOurs],
  [{ status: "conflict" }, {}, "原脚本读取未完成"],
])("a script answered with %j and the task %j", (change, taskChange, refusal) => {
  // Kept as a function because toThrow has to call it itself; reading right away would throw
  // before the expectation exists.
  const read = () =>
    readAnalysisScriptResponse(reply({ ...script, ...change }, taskChange), scope, {
      ...request,
      mode: "read",
    });
  // Only the pending row carries computerOnline, as false, and has to be read as false. The first
  // row leaves it out, which counts as online.
  if (refusal) expect(read).toThrow(refusal);
  else expect(read()).toMatchObject({ computerOnline: !("computerOnline" in change) });
});

test("a stored script operation is one that can be sent", () => {
  // The spaces around the title are deliberate: reading has to trim them. A change belongs to a
  // save, so the same change under "read" is refused, and so is a save without one.
  const change = { expectedEditVersion: hash, title: " 新标题 " };
  const read = (value: object) => readAnalysisScriptPending({ ...request, ...value }, scope);
  expect(read({ mode: "save", change })).toMatchObject({ change: { title: "新标题" } });
  expect(() => read({ mode: "read", change })).toThrow("原脚本操作记录无效");
  expect(() => read({ mode: "save" })).toThrow("脚本修改参数无效");
});

const notThis = "原解析核对回执不属于此任务";
const notRead = "原解析脚本尚未核验";
test.each<Refused>([
  [{ status: "ready" }, {}, ""],
  [{ status: "pending" }, { status: "failed" }, ""],
  [{ status: "ready" }, { draftRequestId: uuidOf(5) }, notThis],
  [{ status: "ready" }, { execution: {} }, notThis],
  [{ status: "ready" }, { status: "failed" }, notRead],
  [{ status: "ready" }, { files: [{}] }, notRead],
  [{ status: "ready" }, { job: { id: uuidOf(4) } }, "解析结果不属于原项目或格式无效"],
  [{ status: "found" }, {}, "原解析恢复回执无效"],
])("a recovery answered with %j and the task %j", (change, taskChange, refusal) => {
  const read = () => readAnalysisRecoveryResponse(reply(change, taskChange), task, request);
  // The row is typed as a plain object, so Reflect.get fetches its status without a cast. A
  // pending recovery passes even beside a failed task, while a ready one is refused there.
  if (refusal) expect(read).toThrow(refusal);
  else expect(read().receipt.status).toBe(Reflect.get(change, "status"));
});

/**
 * The previous budget, number 3, is the one the known task has; number 5 is the new one. An
 * accepted reply passes when its task already carries 5, and is refused as unverified when the
 * task still carries 3.
 */
const budgets = { previousBudgetId: uuidOf(3), budgetId: uuidOf(5) };
const taken = { status: "accepted", nativeAccepted: true, nativeStatus: "accepted" };
const wrongForm = "原解析继续回执格式无效";
test.each<Refused>([
  [taken, { budgetId: uuidOf(5) }, ""],
  [{ status: "pending", nativeAccepted: false }, {}, ""],
  [{ ...taken, nativeAccepted: false }, { budgetId: uuidOf(5) }, wrongForm],
  [{ ...taken, scopeHash: "s" }, { budgetId: uuidOf(5) }, wrongForm],
  [taken, {}, "原解析继续状态尚未核实"],
  [taken, { job: { id: uuidOf(8) } }, "继续回执返回了其他原解析任务"],
  [{ ...taken, inspection: { status: "failed", more: 1 } }, {}, "原检查点状态无效"],
])("a continuation answered with %j and the task %j", (change, taskChange, refusal) => {
  const start = {
    ...request,
    kind: "start" as const,
    inspectionId: uuidOf(6),
    quoteToken: "token",
  };
  const value = reply({ kind: "start", ...budgets, ...change }, taskChange);
  const read = () => readContinuationResponse(value, task, start);
  // This compares object identity: only the first row passes taken itself and expects no refusal,
  // so inspection is possible there and not after the pending answer.
  if (refusal) expect(read).toThrow(refusal);
  else expect(canInspect({ pending: start, outcome: read() })).toBe(change === taken);
});

test("new ceilings hold what was spent before", () => {
  // Used and maximum points are both 5, which shows that the ceiling may be reached exactly.
  // Raising the used points to 5.001 is enough for a refusal.
  const quote = {
    ...request,
    inspectionId: uuidOf(6),
    kind: "usage-ceiling",
    quoteToken: "token",
    previousBudgetId: uuidOf(3),
    basicMaxPoints: 5,
    aigcMaxPoints: 0,
    basicUsedPoints: 5,
    aigcUsedPoints: 0,
    basicBalance: 1,
    aigcBalance: 1,
    unconfirmedCalls: 0,
    expiresAt: 1,
  };
  const read = (change = {}) => readContinuationQuote({ ...quote, ...change }, task, uuidOf(6));
  expect(read().basicMaxPoints).toBe(5);
  expect(() => read({ basicUsedPoints: 5.001 })).toThrow("继续解析预算核验格式无效");
  expect(() => read({ sourceBudgetId: uuidOf(3) })).toThrow("继续解析预算核验格式无效");
});
