import { fireEvent, render, screen } from "@testing-library/react-native";
import { VoiceConsent } from "./VoiceConsent";

it("tells of a press, unless it is disabled", () => {
  const onChange = jest.fn();
  const { rerender } = render(<VoiceConsent checked label="同意" onChange={onChange} disabled />);
  const consent = () => screen.getByRole("checkbox", { name: "同意", checked: true });
  fireEvent.press(consent());
  expect(onChange).not.toHaveBeenCalled();
  rerender(<VoiceConsent checked label="同意" onChange={onChange} />);
  fireEvent.press(consent());
  expect(onChange).toHaveBeenCalledTimes(1);
  rerender(<VoiceConsent checked={false} label="同意" onChange={onChange} />);
  expect(screen.getByRole("checkbox", { checked: false })).toBeTruthy();
});
