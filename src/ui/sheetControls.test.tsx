import { fireEvent, render, screen } from "@testing-library/react-native";
import * as dark from "./orlimSheetControls";
import * as light from "./sheetControls";

const ignore = () => {};

it.each([
  ["light", light.VoiceSheet, undefined, "返回声音克隆"],
  ["dark", dark.VoiceSheet, undefined, "返回"],
  ["dark, with a name of its own", dark.VoiceSheet, "返回设置", "返回设置"],
  ["light, with an empty name", light.VoiceSheet, "", ""],
])("names the way back: %s", (_, VoiceSheet, backLabel, name) => {
  const onClose = jest.fn();
  render(<VoiceSheet visible title="标题" backLabel={backLabel} onClose={onClose} />);
  const back = screen.getByRole("button");
  expect(back.props.accessibilityLabel).toBe(name);
  fireEvent.press(back);
  expect(onClose).toHaveBeenCalledTimes(1);
});

it("leaves a dialog open when the shade is touched", () => {
  const onClose = jest.fn();
  render(<light.VoiceDialog visible title="确认" onClose={onClose} />);
  fireEvent.press(screen.getByText("确认"));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole("button", { name: "关闭音色操作" }));
  expect(onClose).toHaveBeenCalledTimes(1);
});

it("tells of a press on the consent, unless it is disabled", () => {
  const onChange = jest.fn();
  const { rerender } = render(
    <light.VoiceConsent checked label="同意" onChange={onChange} disabled />,
  );
  const consent = () => screen.getByRole("checkbox", { name: "同意", checked: true });
  fireEvent.press(consent());
  expect(onChange).not.toHaveBeenCalled();
  rerender(<light.VoiceConsent checked label="同意" onChange={onChange} />);
  fireEvent.press(consent());
  expect(onChange).toHaveBeenCalledTimes(1);
  rerender(<light.VoiceConsent checked={false} label="同意" onChange={ignore} />);
  expect(screen.getByRole("checkbox", { checked: false })).toBeTruthy();
});
