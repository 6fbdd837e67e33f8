import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";

const service = createService({ now: Date.now, painter: quickPainter });
const videoContext = { duration: 10, resolution: "480p", ratio: "16:9" };

async function openSheet() {
  startPhone(signedInDevice(service, await newSession(service)));
  const member = await openApp();
  const { createScriptFlow } = await import("./scriptFlow");
  const { scriptFits } = await import("./scriptState");
  const used: string[] = [];
  const open = async (context = videoContext) => {
    const scope = { ...member, profileId: 405, videoContext: context };
    const flow = createScriptFlow(scope, async (content) => used.push(content));
    await flow.open();
    const order = async () => {
      await flow.quoteScript();
      flow.setConsent(true);
      await flow.confirm();
    };
    const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });
    return { ...flow, order, state, fits: () => scriptFits(scope, flow.store.getState()) };
  };
  return { member, open, used };
}

test("an order that the service refused for certain makes way for another", async () => {
  const { open } = await openSheet();
  const sheet = await open();
  sheet.setTopic("外卖员的秘密");
  const body = { error: "算力不足，请充值后再试", requestState: "not_applied" };
  const path = "mobile/creation-script/submit";
  await control(service, "faults", { method: "POST", path, kind: "status", status: 402, body });
  await sheet.order();
  expect(sheet.state()).toMatchObject({ error: body.error, isUnsent: true });
  await sheet.order();
  expect(sheet.state()).toMatchObject({ error: "", result: { status: "completed" } });
});

test("an order that was refused without a word of its state can be given up", async () => {
  const { open } = await openSheet();
  const sheet = await open();
  sheet.setTopic("外卖员的秘密");
  const body = { error: "算力不足，请充值后再试" };
  const path = "mobile/creation-script/submit";
  await control(service, "faults", { method: "POST", path, kind: "status", status: 402, body });
  await sheet.order();
  await jest.advanceTimersByTimeAsync(12 * 60_000);
  await sheet.giveUp();
  const next = await open();
  expect([next.state().error, next.state().receipt]).toEqual(["", undefined]);
  next.setTopic("外卖员的秘密");
  await next.order();
  expect(next.state()).toMatchObject({ error: "", result: { status: "completed" } });
});

test("a price that ran out gives way to a new one, with a consent of its own", async () => {
  const { open } = await openSheet();
  const sheet = await open();
  sheet.setTopic("外卖员的秘密");
  await sheet.quoteScript();
  sheet.setConsent(true);
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await sheet.confirm();
  const error = "报价已更新，请重新核对";
  expect(sheet.state()).toMatchObject({ error, consent: false });
  expect(sheet.state().receipt).toBeUndefined();
  sheet.setConsent(true);
  await sheet.confirm();
  expect(sheet.state()).toMatchObject({ error: "", result: { status: "completed" } });
});

test("a script is there again later, but only for the film that it was written for", async () => {
  const { member, open, used } = await openSheet();
  const first = await open();
  first.setTopic("外卖员的秘密");
  await first.order();
  const { content } = first.state().result ?? {};

  const longer = await open({ ...videoContext, duration: 15 });
  expect(longer.fits()).toEqual({ picture: true, context: false, topic: true });
  await longer.apply();
  expect(longer.state().error).toBe("视频参数已变化，请按当前参数重新生成剧本");

  const same = await open();
  same.setTopic("另一个故事");
  await same.apply();
  expect(same.state().error).toBe("当前主题与原文案不同，请核对后使用");
  same.setTopic(" 外卖员的秘密 ");
  await same.apply();
  expect(used).toEqual([content]);

  // The next one takes its place.
  same.setTopic("快递员的秘密");
  await same.order();
  const { readScripts } = await import("@/core/storage/scriptDrafts");
  const titles = (await readScripts(member)).map(({ title }) => title);
  expect(titles).toEqual(["快递员的秘密", "外卖员的秘密"]);
});
