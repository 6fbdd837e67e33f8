import { fireEvent, render, screen } from "@testing-library/react-native";
import { dark, light, Themed } from "../theme";
import { VoiceSheet } from "./VoiceSheet";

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
  const back = screen.getByRole("button");
  expect(back.props.accessibilityLabel).toBe(name);
  fireEvent.press(back);
  expect(onClose).toHaveBeenCalledTimes(1);
});
