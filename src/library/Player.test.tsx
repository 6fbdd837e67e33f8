import { act, render, screen } from "@testing-library/react-native";
import type { PlaybackState } from "@/platform/playback";
import { opened } from "@/platform/testing/playback";
import { Player } from "./Player";

const moveTo = (status: PlaybackState["status"]) =>
  act(async () => opened.at(-1)?.state.setState({ status }));
const wait = (milliseconds: number) => act(async () => void jest.advanceTimersByTime(milliseconds));

test("a signed address that brings nothing for 12 seconds is given up, once", async () => {
  const onError = jest.fn();
  render(<Player url="https://a.test/1.mp4" onError={onError} recoverStalledLink />);
  await moveTo("loading");
  await wait(11_000);
  await moveTo("ready");
  await wait(60_000);
  await moveTo("buffering");
  await wait(11_999);
  expect(onError).not.toHaveBeenCalled();
  await wait(1);
  await moveTo("failed");
  expect(onError).toHaveBeenCalledTimes(1);
});

test("any other address may take its time, and without a handler the player tells of a failure", async () => {
  render(<Player url="https://a.test/1.mp4" />);
  await moveTo("loading");
  await wait(60_000);
  expect(screen.queryByRole("alert")).toBeNull();
  await moveTo("failed");
  expect(screen.getByRole("alert")).toHaveTextContent("暂时无法播放，请重新核对原任务或稍后重试。");
});
