/*
 * Renders the sheet, the dialog and the consent box, and finds their controls by accessibility
 * role, name and state, as a screen reader would. The checks cover what the controls are called
 * and which presses reach the handlers that were passed in.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { VoiceDialog } from "./overlays/VoiceDialog";
import { VoiceSheet } from "./overlays/VoiceSheet";
import { dark, light, Themed } from "./theme";
import { VoiceConsent } from "./VoiceConsent";

const ignore = () => {};

// Without a label the name depends on the theme. An empty label is kept as it is, so a default
// chosen by truthiness would break the last row.
it.each([
  ["light", light, undefined, "返回声音克隆"],
  ["dark", dark, undefined, "返回"],
  ["dark, with a name of its own", dark, "返回设置", "返回设置"],
  ["light, with an empty name", light, "", ""],
])("names the way back: %s", (_, theme, backLabel, name) => {
  const onClose = jest.fn();
  render(
    <Themed value={theme}>
      <VoiceSheet visible title="标题" backLabel={backLabel} onClose={onClose} />
    </Themed>,
  );
  // Throws if the sheet shows more than one button.
  const back = screen.getByRole("button");
  expect(back.props.accessibilityLabel).toBe(name);
  fireEvent.press(back);
  expect(onClose).toHaveBeenCalledTimes(1);
});

it("leaves a dialog open when the shade is touched", () => {
  const onClose = jest.fn();
  render(<VoiceDialog visible title="确认" onClose={onClose} />);
  // A press climbs from the text to the nearest ancestor that handles it.
  fireEvent.press(screen.getByText("确认"));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole("button", { name: "关闭音色操作" }));
  expect(onClose).toHaveBeenCalledTimes(1);
});

it("tells of a press on the consent, unless it is disabled", () => {
  const onChange = jest.fn();
  const { rerender } = render(<VoiceConsent checked label="同意" onChange={onChange} disabled />);
  // Looked up anew each time, as a rerender may replace the element.
  const consent = () => screen.getByRole("checkbox", { name: "同意", checked: true });
  fireEvent.press(consent());
  expect(onChange).not.toHaveBeenCalled();
  rerender(<VoiceConsent checked label="同意" onChange={onChange} />);
  fireEvent.press(consent());
  expect(onChange).toHaveBeenCalledTimes(1);
  rerender(<VoiceConsent checked={false} label="同意" onChange={ignore} />);
  expect(screen.getByRole("checkbox", { checked: false })).toBeTruthy();
});
