import { fireEvent, render, screen } from "@testing-library/react-native";
import { createDevice } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import { MyAccountScreen } from "./MyAccountScreen";
import { spaceText } from "./teamFigures";

function open(inputs: Partial<Parameters<typeof MyAccountScreen>[0]>) {
  connect(createDevice(() => new Response("{}")));
  const called: string[] = [];
  const note = (name: string) => () => void called.push(name);
  const callbacks = {
    onLogin: note("onLogin"),
    onEdit: note("onEdit"),
    onAvatarRefresh: note("onAvatarRefresh"),
    onSwitchTeam: note("onSwitchTeam"),
    onWorks: note("onWorks"),
    onFavorites: note("onFavorites"),
    onSupport: note("onSupport"),
    onSettings: note("onSettings"),
    onPromotion: note("onPromotion"),
    onStores: note("onStores"),
    onSwitchEdition: note("onSwitchEdition"),
    onBilling: note("onBilling"),
    onTeam: note("onTeam"),
  };
  const state = { busy: false, canSwitchEdition: true, commerceEdition: false };
  render(<MyAccountScreen {...state} {...callbacks} {...inputs} />);
  for (const button of screen.getAllByRole("button")) fireEvent.press(button);
  return called;
}

test("a guest is asked to sign in by every control but two", () => {
  const called = open({});
  const others = called.filter((name) => name !== "onLogin");
  expect(others).toEqual(["onSwitchEdition", "onSettings"]);
  expect(screen.getByText("登录 / 注册")).toBeTruthy();
});

test("a team of someone else is not shown", () => {
  const workspace = { accountId: "ta2", teamId: 7, name: "别人的团队", basicBalance: 1234.5 };
  const called = open({ user: { id: "ta1", name: "林小满" }, workspace });
  expect(screen.queryByText("别人的团队")).toBeNull();
  expect(screen.getByText("团队 ID：—")).toBeTruthy();
  expect(called).not.toContain("onLogin");
});

test.each([
  [2 ** 30, 2 ** 29, "0.5 / 1 GB"],
  [2 ** 30, undefined, "1 GB"],
  [undefined, 5, "—"],
])("of a quota of %s bytes with %s used it says %s", (quota, used, text) => {
  expect(spaceText(quota, used)).toBe(text);
});
