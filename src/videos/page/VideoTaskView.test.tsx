/*
 * Renders the view of one ordered film and checks which words it shows and which it withholds as
 * the task, the last query and a refusal vary. A table covers the ordinary states; the refusal has
 * its own test because it needs the third flag.
 */
import { render, screen } from "@testing-library/react-native";
import { videoTask } from "@/films/testing/videoFixtures";
import type { VideoTask } from "@/films/videoTask";
import { VideoTaskView } from "./VideoTaskView";

const act = () => {};
/**
 * Every callback is passed, so a button that is missing is held back by the state of the task and
 * not by an absent handler.
 */
const show = (task: VideoTask | null, queryUnavailable = false, isUnsent = false) =>
  render(
    <VideoTaskView
      accountId="me"
      task={task}
      receiptRequestId="r1"
      busy={false}
      queryUnavailable={queryUnavailable}
      isUnsent={isUnsent}
      onQuery={act}
      onCancel={act}
      onNext={act}
      onArchive={act}
    />,
  );
/**
 * A failed task is final, so a query in vain must not replace its message with doubt.
 */
const failed: VideoTask = { ...videoTask, status: "failed", message: "生成失败：图片过大" };
const creditLedger = { bucket: "basic", reservedMilli: 1500, returnedMilli: 0 } as const;

test.each<[string, VideoTask | null, boolean, string[], string[]]>([
  ["not heard of", null, false, ["提交结果待核对", "请求编号 r1", "关闭未提交操作"], ["继续创作"]],
  ["out of reach", videoTask, true, ["生成结果待核对"], ["关闭未提交操作"]],
  ["failed, whatever was asked since", failed, true, ["生成失败：图片过大", "继续创作"], []],
  [
    "paid",
    { ...videoTask, creditLedger },
    false,
    ["本单普通算力流水 · 已预占 1.5 点 · 已退回 0 点"],
    ["继续创作"],
  ],
])("a film that is %s", (_, task, isUnavailable, shown, missing) => {
  show(task, isUnavailable);
  for (const text of shown) expect(screen.getByText(text)).toBeTruthy();
  for (const text of missing) expect(screen.queryByText(text)).toBeNull();
});

test("a film that the service refused is not said to be uncertain", () => {
  // Both flags are set on purpose: the refusal has to win over the failed query.
  show(null, true, true);
  expect(screen.getByText("本次未能提交")).toBeTruthy();
  expect(screen.getByText("此操作未提交生成，也没有扣除算力。")).toBeTruthy();
  expect(screen.queryByText(/暂时无法确认最终结果/)).toBeNull();
});
