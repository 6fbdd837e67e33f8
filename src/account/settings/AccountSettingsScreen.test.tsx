import { createService } from "@service/service";
import { openSession } from "@service/testing/signIn";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { request } from "@/core/net/accountClient";
import { restoreSession, session } from "@/core/session/session";
import { createDevice } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import { AccountSettingsScreen } from "./AccountSettingsScreen";

type Inputs = Partial<Parameters<typeof AccountSettingsScreen>[0]>;

async function open(inputs: Inputs, isLost = (_path: string): boolean => false) {
  const service = createService({ now: Date.now });
  const device = createDevice((sent) => {
    if (isLost(new URL(sent.url).pathname)) throw new Error("lost");
    return service.fetch(sent);
  });
  device.secrets.set("tarvo.mobile.session.v1", await openSession(service, "13800000001"));
  connect(device);
  await restoreSession();
  await request("session");
  const calls = {
    onBack: jest.fn(),
    onChanged: jest.fn(),
    onLogout: jest.fn(),
    onErasure: jest.fn(),
  };
  render(<AccountSettingsScreen accountId={session.accountId} {...calls} {...inputs} />);
  return calls;
}

const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));

test("a guest sees what concerns everyone", async () => {
  await open({ accountId: "" });
  const rows = screen.getAllByRole("button").map(({ props }) => props.accessibilityLabel);
  expect(rows).toEqual(["返回", "用户协议", "隐私协议", "关于我们", "版本更新", "投诉建议"]);
});

test("a new nickname is saved, and the settings close again", async () => {
  const { onBack, onChanged } = await open({ initialSection: "编辑资料" });
  fireEvent.changeText(await screen.findByDisplayValue("林小满"), "小满同学");
  press("保存");
  await screen.findByText("保存");
  expect([onChanged, onBack].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  expect((await request("mobile/profile")).value).toMatchObject({ name: "小满同学" });
});

test("after a lost read the profile can be read again, and a name typed meanwhile stays", async () => {
  let isLost = true;
  await open({ initialSection: "编辑资料" }, (path) => isLost && path.endsWith("mobile/profile"));
  const retry = await screen.findByRole("button", { name: "重新读取资料" });
  fireEvent.changeText(screen.getByLabelText("账号昵称"), "小满同学");
  isLost = false;
  fireEvent.press(retry);
  await waitFor(() => expect(screen.getByRole("button", { name: "保存" })).toBeEnabled());
  expect(screen.getByLabelText("账号昵称").props.value).toBe("小满同学");
  await act(async () => press("保存"));
  expect((await request("mobile/profile")).value).toMatchObject({ name: "小满同学" });
});

test("nothing can be changed in a profile that is someone else's", async () => {
  await open({ accountId: "ta1", initialSection: "编辑资料" });
  await screen.findByText("账号资料不一致");
  for (const name of ["修改头像", "更换手机号", "保存"]) {
    expect(screen.getByRole("button", { name })).toBeDisabled();
  }
});

test("signs out after one more question, and shares projects only with a team", async () => {
  const { onLogout } = await open({});
  press("工程共享授权");
  expect(screen.getByText("请先选择当前团队，再核对共享授权。")).toBeTruthy();
  press("返回");
  press("退出登录");
  expect(onLogout).not.toHaveBeenCalled();
  await act(async () => press("确认退出"));
  expect(onLogout).toHaveBeenCalledTimes(1);
});
