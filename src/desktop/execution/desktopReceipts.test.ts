import { randomUUID } from "node:crypto";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { DesktopReceipt } from "./desktopReceipts";

const [old, next] = [randomUUID(), randomUUID()];
const draft = { teamId: 1, draftRequestId: randomUUID() };
const key = `tarvo.mobile.desktop-budget.v1:a:1:${draft.draftRequestId}`;
const receipt = (requestId: string, kind: DesktopReceipt["kind"]): DesktopReceipt => ({
  ...draft,
  requestId,
  ...(kind === "pending" && { quoteToken: "quote" }),
  kind,
});

/** A phone that has stored this. */
async function open(known?: DesktopReceipt) {
  startPhone(createDevice(() => new Response("{}")));
  const { accountTexts } = await import("@/core/storage/accountStorage");
  if (known) await accountTexts.write(key, JSON.stringify(known));
  const stored = async () => JSON.parse((await accountTexts.read(key)) ?? "{}");
  return { stored, ...(await import("./desktopReceipts")) };
}

const busy = "已有原操作回执待核对，请重新进入查看";
test.each<[string, DesktopReceipt | undefined, string | undefined, string]>([
  ["an empty place is free", undefined, undefined, ""],
  ["one that was expected is gone", undefined, old, "原操作记录已变化，请重新进入核对"],
  ["nobody takes the place of an unnamed one", receipt(old, "accepted"), undefined, busy],
  ["an accepted one makes room when named", receipt(old, "accepted"), old, ""],
  ["so does a stopped one", receipt(old, "stopped"), old, ""],
  ["an open one stays", receipt(old, "pending"), old, busy],
  ["so does one of another plan", { ...receipt(old, "accepted"), teamId: 2 }, old, busy],
])("begins a new confirmation: %s", async (_, known, expected, refusal) => {
  const { stored, startDesktopReceipt } = await open(known);
  const start = startDesktopReceipt(key, receipt(next, "pending"), expected);
  if (refusal) await expect(start).rejects.toThrow(refusal);
  else await start;
  expect((await stored()).requestId).toBe(refusal ? known?.requestId : next);
});

test.each<[string, DesktopReceipt | undefined, DesktopReceipt, string | undefined, boolean]>([
  ["nothing is stored", undefined, receipt(old, "accepted"), undefined, false],
  ["its end is noted", receipt(old, "pending"), receipt(old, "accepted"), undefined, true],
  ["a stopped one stays so", receipt(old, "stopped"), receipt(old, "accepted"), undefined, false],
  ["another one is not it", receipt(old, "accepted"), receipt(next, "accepted"), undefined, false],
  ["unless it follows", receipt(old, "accepted"), receipt(next, "accepted"), old, true],
  ["an open one has no follower", receipt(old, "pending"), receipt(next, "accepted"), old, false],
])("hears of a budget: %s", async (_, known, heard, replaced, isNoted) => {
  const { stored, rememberBudgetReceipt } = await open(known);
  expect(await rememberBudgetReceipt(key, heard, replaced)).toBe(isNoted);
  expect(await stored()).toEqual(isNoted ? heard : (known ?? {}));
});

test("a task is noted under its own id only", async () => {
  const task = { ...draft, budgetId: old, requestId: next };
  const { stored, rememberDesktopReceipt } = await open();
  expect(await rememberDesktopReceipt(key, next, task)).toBe(false);
  await expect(rememberDesktopReceipt(key, old, task, true)).rejects.toThrow("原操作编号不一致");
  expect(await rememberDesktopReceipt(key, next, task, true)).toBe(true);
  expect(await rememberDesktopReceipt(key, old, { ...task, requestId: old })).toBe(false);
  expect((await stored()).requestId).toBe(next);
});
