import { act, fireEvent, render, screen } from "@testing-library/react-native";
import type { PlaybackState } from "@/platform/playback";
import { opened } from "@/platform/testing/playback";
import { AudioPlayback } from "./AudioPlayback";

const state = () => opened.at(-1)?.state.getState();
const moveTo = (change: Partial<PlaybackState>) =>
  act(async () => opened.at(-1)?.state.setState(change));

test("a sound plays, pauses, and begins anew after its end", async () => {
  render(<AudioPlayback url="https://a.test/1.mp3" />);
  await moveTo({ duration: 75.9, position: 3 });
  expect(screen.getByText("0:03 / 1:15")).toBeTruthy();
  fireEvent.press(screen.getByText("播放音频"));
  fireEvent.press(screen.getByText("暂停"));
  expect(state()).toMatchObject({ isPlaying: false, position: 3 });

  await moveTo({ status: "ended", position: 75.9 });
  expect(screen.getByRole("progressbar")).toHaveAccessibilityValue({ now: 100 });
  fireEvent.press(screen.getByText("播放音频"));
  expect(state()).toMatchObject({ isPlaying: true, position: 0 });
});

test("a sound that doesn't load says so after 20 seconds, and can't be played", async () => {
  render(<AudioPlayback url="https://a.test/1.mp3" />);
  await moveTo({ status: "loading" });
  expect(screen.getByText("正在加载音频…")).toBeTruthy();
  await act(async () => void jest.advanceTimersByTime(20_000));
  expect(screen.getByText("音频尚未载入，请关闭后重新打开获取访问链接。")).toBeTruthy();
  fireEvent.press(screen.getByText("从头播放"));
  expect(state()).toMatchObject({ isPlaying: false });
});
