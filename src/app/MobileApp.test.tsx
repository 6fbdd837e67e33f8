import { randomUUID } from "node:crypto";
import { createService } from "@service/service";
import { caller, openSession } from "@service/testing/signIn";
import { orders } from "@service/testing/workTeam";
import type { Product } from "@/core/products";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

/** The whole app on the screen of a phone that someone is signed in on. */
async function openApp(product: Product) {
  const service = createService({ now: Date.now, painter: quickPainter });
  const device = createDevice((request) => service.fetch(request));
  const token = await openSession(service, "13800000001");
  device.secrets.set("tarvo.mobile.session.v1", token);
  startPhone(device);
  const tool = await import("@testing-library/react-native/pure");
  const { MobileApp } = await import("./MobileApp");
  const { pressBackButton } = await import("@/platform/testing/backButton");
  const { act, fireEvent, render } = tool;
  render(<MobileApp product={product} />);
  await act(async () => {});
  const { screen } = tool;
  const press = async (role: "tab" | "button", name: string | RegExp) => {
    const control = await screen.findByRole(role, { name });
    // What the tap begins goes on.
    await act(async () => void fireEvent.press(control));
  };
  return {
    device,
    ask: caller(service, token),
    offers: (name: string) => screen.queryByRole("button", { name }) !== null,
    sees: (text: string) => screen.findByText(text),
    goTo: (name: string) => press("tab", name),
    press: (name: string | RegExp) => press("button", name),
    goBack: () => act(async () => pressBackButton()),
  };
}

test("the account page, its settings and the way back", async () => {
  const app = await openApp("merged");
  await app.goTo("我的");
  await app.sees("林小满");
  await app.press("切换团队");
  await app.sees("棉花糖童装直播间");
  await app.press("返回我的");
  await app.press("设置");
  await app.press("关于我们");
  await app.sees("官方网站 ›");
  await app.goBack();
  await app.sees("退出登录");
  await app.goBack();
  await app.sees("林小满");
});

test("after a change of team nothing is done for the old one", async () => {
  const { device, ...app } = await openApp("merged");
  await app.goTo("我的");
  await app.press("团队管理");
  await app.goTo("我加入的团队");
  expect(app.offers("团队资料")).toBe(true);
  const { network } = device;
  let follow = () => {};
  const told = new Promise<void>((resolve) => {
    follow = resolve;
  });
  device.network = async (request) => {
    if (request.url.endsWith("/session")) await told;
    return network(request);
  };
  await app.press("切换到棉花糖童装直播间");
  await app.sees("已切换团队");
  expect(app.offers("团队资料")).toBe(false);
  follow();
  await app.sees("林小满");
});

test("a feature is headed by the way back", async () => {
  const app = await openApp("merged");
  await app.press("智能解析");
  await app.press("返回首页");
  await app.press("智能解析");
});

test("the commerce build has a bar of its own, also under the works", async () => {
  const app = await openApp("lumo");
  await app.goTo("作品");
  await app.goTo("灵感");
});

test.each([
  ["merged", true],
  ["lumo", false],
] as const)("in the %s build a picture leads to its tool: %s", async (product, leads) => {
  const { ask, ...app } = await openApp(product);
  const { teamId } = (await ask("commerce/workspace")).value;
  const { quoteToken } = (await ask("mobile/image/quote", { teamId, ...orders.drawing })).value;
  await ask("mobile/image/submit", { teamId, quoteToken, requestId: randomUUID() });
  await app.goTo("我的");
  await app.press("作品");
  await app.press(/橘猫/);
  await app.sees("作品详情");
  expect(app.offers("打开创作页面")).toBe(leads);
});
