import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { opened } from "@/platform/testing/playback";
import { ApkSampleVideo } from "./ApkSampleVideo";

const statusOf = (index: number) => opened[index]?.state.getState();

test("a sample that failed is played afresh, and so is another one", () => {
  const { rerender } = render(<ApkSampleVideo url="https://a.test/1.mp4" height={200} />);
  expect(statusOf(0)?.isPlaying).toBe(true);

  act(() => opened[0]?.state.setState({ status: "failed" }));
  screen.getByText("视频暂时无法播放");
  fireEvent.press(screen.getByRole("button", { name: "重试播放素材" }));
  expect(screen.queryByText("视频暂时无法播放")).toBeNull();
  expect(statusOf(1)?.isPlaying).toBe(true);

  rerender(<ApkSampleVideo url="https://a.test/2.mp4" height={200} />);
  expect(statusOf(2)?.isPlaying).toBe(true);
  expect(opened).toHaveLength(3);
});
