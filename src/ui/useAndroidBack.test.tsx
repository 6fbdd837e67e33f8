/*
 * Mounts two pages that listen for the back button and records which handlers a press reaches, and
 * in what order.
 */
import { render } from "@testing-library/react-native";
import { pressBackButton } from "@/platform/testing/backButton";
import { useAndroidBack } from "./useAndroidBack";

function Page({ onBack }: { onBack(): boolean }) {
  useAndroidBack(onBack);
  return null;
}

it("asks the newest handler of the last page, then those before it", () => {
  const pressed: string[] = [];
  const handler = (name: string, isUsed: boolean) => () => {
    pressed.push(name);
    return isUsed;
  };
  render(<Page onBack={handler("shell", true)} />);
  const page = render(<Page onBack={handler("page at first", true)} />);

  // Replaces the page's handler, so "page at first" is never recorded. The new one gives false,
  // which passes the press on to "shell".
  page.rerender(<Page onBack={handler("page", false)} />);
  pressBackButton();
  expect(pressed).toEqual(["page", "shell"]);

  page.unmount();
  pressBackButton();
  expect(pressed).toEqual(["page", "shell", "shell"]);
});
