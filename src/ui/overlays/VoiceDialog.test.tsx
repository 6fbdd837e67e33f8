import { fireEvent, render, screen } from "@testing-library/react-native";
import { VoiceDialog } from "./VoiceDialog";

it("stays open when the shade is touched", () => {
  const onClose = jest.fn();
  render(<VoiceDialog visible title="确认" onClose={onClose} />);
  fireEvent.press(screen.getByText("确认"));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole("button", { name: "关闭音色操作" }));
  expect(onClose).toHaveBeenCalledTimes(1);
});
