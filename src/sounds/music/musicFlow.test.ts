/*
 * Plays the music flow against a service that runs within the test, on a phone that is set up for
 * each member. openMember signs in and gives a way to open pages, order takes a page from its form
 * to a confirmed order, and finish lets time pass until the music is saved. One service stands
 * behind all the tests, while each opens a session of its own.
 */
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { idle } from "@/paid/testing/testPaidOnce";
import { startPhone } from "@/platform/testing/phone";
import type { MusicScope } from "./musicFlow";

const service = createService({ now: Date.now, painter: quickPainter });

async function openMember() {
  const device = signedInDevice(service, await newSession(service));
  startPhone(device);
  const member = await openApp();

  async function openTool(page: Partial<MusicScope> = {}) {
    // Loaded only here, after startPhone has run; the import at the top brings in the type alone.
    const { createMusicFlow } = await import("./musicFlow");
    const flow = createMusicFlow({ ...member, profileId: 318, ...page });
    await flow.open();
    // A function like "state", so each call reads the error of that moment and not the one at
    // opening.
    const error = () => flow.steps.state.getState().error;
    return { flow, state: flow.store.getState, error };
  }
  return { device, member, openTool };
}

type Tool = Awaited<ReturnType<Awaited<ReturnType<typeof openMember>>["openTool"]>>;

/**
 * The order matters: consent is given to a price that is there, and confirm comes last.
 */
async function order({ flow }: Tool) {
  await flow.getQuote();
  flow.setConsent(true);
  await flow.confirm();
}

/** Looks on until the music is in the library. */
async function finish({ flow, state }: Tool) {
  // Gives up after 20 rounds of 3 seconds, a minute of test time, without failing by itself; the
  // expectations that follow have to notice. The step is as long as the flow's own pause between
  // two reads.
  for (let time = 0; time < 20 && state().task?.archive?.status !== "ready"; time += 1) {
    await jest.advanceTimersByTimeAsync(3000);
    await idle(flow.steps);
  }
}

test("a song that was ordered elsewhere gives a template's page its own words back", async () => {
  const { openTool } = await openMember();
  const first = await openTool();
  first.flow.write("写给夏天");
  first.flow.choose(1, 107);
  await order(first);
  // Closed before the music is done, so the receipt stays behind for the next page.
  first.flow.close();

  // The key of a receipt names the account, the team and the profile but no template, so this page
  // finds the song of the first one. Its draft has a key of its own.
  const page = { templateId: 221064, initialText: "写给十年后的自己" };
  const tool = await openTool(page);
  expect(tool.state().form.text).toBe("写给夏天");
  expect(tool.flow.edit({ text: "冬天" })).toBe(false);
  // Refused before the receipt is cleared, so the order can still be queried afterwards.
  await tool.flow.next();
  expect(tool.error()).toBe("请先核对并保存完整原音乐");
  await tool.flow.query();
  await finish(tool);
  expect(tool.state().task).toMatchObject({ plan: { title: "写给夏天" }, archive: { file: {} } });
  // The receipt is cleared now and the page's own draft read. It holds no other words, so the
  // template's text is back.
  await tool.flow.next();
  expect(tool.state()).toMatchObject({ receipt: undefined, form: { text: page.initialText } });

  const { rows } = tool.flow.history.getState();
  // Passes only because every chosen row is final and saved; one unfinished row would refuse them
  // all.
  expect(await tool.flow.hideHistory(rows.map(({ requestId }) => requestId))).toBe(true);
  expect(tool.flow.history.getState().rows).toEqual([]);
});

test("an order can be taken back for a moment, and then costs nothing", async () => {
  const { member, openTool } = await openMember();
  const tool = await openTool({ profileId: 320 });
  tool.flow.write("雨夜钢琴，时长80秒");
  await order(tool);
  expect(tool.state().task).toMatchObject({ status: "preparing", canCancel: true });
  await tool.flow.closeUnregistered();
  expect(tool.state().task).toMatchObject({ status: "cancelled" });
  // The 8 points set aside for the order come back whole.
  const { entries } = await control(service, `ledger?teamId=${member.teamId}`);
  expect(
    entries.map(({ kind, points }: { kind: string; points: number }) => [kind, points]),
  ).toEqual([
    ["reserve", 8],
    ["return", 8],
  ]);
});

test("lyrics that can't be sung in a style are sung without it", async () => {
  const { flow, state, error } = await (await openMember()).openTool({ profileId: 319 });
  flow.write("末班地铁摇晃着谁的疲惫");
  // 107 is a style and 149 the male voice. The refusal names only the first, and clearStyles
  // removes only that one.
  flow.choose(5, 107);
  flow.choose(8, 149);
  await flow.getQuote();
  expect(error()).toContain("暂不支持同时应用所选风格：流行。");
  flow.clearStyles();
  await flow.getQuote();
  expect(state().quote?.plan.selectedStyles.map(({ name }) => name)).toEqual(["男声"]);
});

test("a draft that can't be read is set aside, and the page works", async () => {
  const { device, member, openTool } = await openMember();
  // Has to match the key that the flow builds for a page without a template, or the broken draft
  // would not be found.
  const key = `tarvo.mobile.music-form.v1:${member.accountId}:${member.teamId}:318`;
  device.storage.set(key, "{");
  const { flow, state, error } = await openTool();
  expect(error()).not.toBe("");
  flow.write("夏天");
  await flow.getQuote();
  expect(state().quote).toBeDefined();
  // Eleven minutes outlast the quote, so confirm refuses it even with consent, and a new one has
  // to be asked for.
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  flow.setConsent(true);
  await flow.confirm();
  expect(error()).toBe("报价已更新，请重新核对");
  await flow.getQuote();
  expect(state().quote).toBeDefined();
});
