import { act, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { lazyScreen } from "./lazyScreen";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const Name = ({ name }: { name: string }) => <Text>{name}</Text>;

test("a screen whose code got lost on the way comes once the connection is back", async () => {
  const lost = Object.assign(new Error("Loading module failed"), { name: "AsyncRequireError" });
  const load = jest.fn(async () => Name).mockRejectedValueOnce(lost);
  const LazyName = lazyScreen(load);
  render(<LazyName name="林小满" />);
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(screen.getByText("网络连接中断，正在重试…")).toBeTruthy();
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(screen.getByText("林小满")).toBeTruthy();

  render(<LazyName name="周雨桐" />);
  expect(screen.getByText("周雨桐")).toBeTruthy();
  expect(load).toHaveBeenCalledTimes(2);
});
