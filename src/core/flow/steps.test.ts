import { createSteps } from "./steps";

/** A step that ends when it is told to. */
function step() {
  let end = () => {};
  const run = jest.fn(() => new Promise<void>((resolve) => (end = resolve)));
  return { run, end: () => end() };
}

test("a user's step waits for the timed read, and only the first of them", async () => {
  const steps = createSteps("失败");
  const [read, first, second] = [step(), step(), step()];
  const reading = steps.run(read.run, true);
  const doing = steps.run(first.run);
  expect(steps.state.getState()).toMatchObject({ busy: true, timed: false });
  expect(await steps.run(second.run)).toBe(false);
  await expect(steps.hold(second.run)).rejects.toThrow("上一步操作尚未完成");
  expect(await steps.run(read.run, true)).toBe(false);
  expect(first.run).not.toHaveBeenCalled();
  read.end();
  expect(await reading).toBe(true);
  expect(steps.state.getState().busy).toBe(true);
  await Promise.resolve();
  first.end();
  expect(await doing).toBe(true);
  expect([first.run, second.run, read.run].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 1]);
  expect(steps.state.getState()).toMatchObject({ busy: false, error: "" });
});

test("the failure of a timed read doesn't spoil the step that waited for it", async () => {
  const steps = createSteps("失败");
  const lost = () => Promise.reject(new Error("断线"));
  const reading = steps.run(lost, true);
  expect(await steps.hold(async () => "kept")).toBe("kept");
  expect([await reading, steps.state.getState()]).toMatchObject([
    false,
    { busy: false, error: "" },
  ]);
  await steps.run(lost, true);
  expect(steps.state.getState()).toMatchObject({ busy: false, failed: true, error: "断线" });
});

test("a timed read takes back what an earlier one has complained of, but not what the user was told", async () => {
  const steps = createSteps("失败");
  const read = () => steps.run(async () => {}, true);
  await steps.run(() => Promise.reject(new Error("断线")), true);
  await read();
  expect(steps.state.getState().error).toBe("");
  steps.setError(new Error("草稿已另存"));
  await read();
  expect(steps.state.getState().error).toBe("草稿已另存");
  await steps.run(async () => {});
  expect(steps.state.getState().error).toBe("");
});
