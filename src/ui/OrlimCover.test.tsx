/*
 * Takes one cover through a failed load, a refused retry, a retry that goes through and a change
 * of address, each step building on the state that the one before left.
 */
import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Picture } from "@/platform/Picture";
import { OrlimCover } from "./OrlimCover";

/**
 * Lets pending promise callbacks and the state they set go through, such as those after the
 * awaited onRetry.
 */
const settle = () => act(async () => {});
const pictures = () => screen.UNSAFE_queryAllByType(Picture);
const retry = () => screen.queryByRole("button", { name: "重试加载封面" });

async function fail() {
  await settle();
  fireEvent(screen.UNSAFE_getByType(Picture), "error");
}

it("stays failed until a retry goes through, and starts over with a new address", async () => {
  // The first retry is refused, every later one goes through.
  const onRetry = jest.fn().mockRejectedValueOnce(new Error("连接失败")).mockResolvedValue(null);
  const { rerender } = render(<OrlimCover url="https://a.test/1.jpg" onRetry={onRetry} />);
  await fail();
  expect(pictures()).toHaveLength(0);

  fireEvent.press(screen.getByRole("button"));
  await settle();
  expect(retry()).toBeTruthy();

  fireEvent.press(screen.getByRole("button"));
  await settle();
  expect(retry()).toBeNull();
  expect(pictures()).toHaveLength(1);

  // Fails once more, so that the new address has a failure to clear.
  await fail();
  rerender(<OrlimCover url="https://a.test/2.jpg" onRetry={onRetry} />);
  await settle();
  expect(pictures()[0]?.props.address).toBe("https://a.test/2.jpg");
});
