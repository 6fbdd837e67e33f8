import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { killSweep } from "@/core/testing/killSweep";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { holdBack } from "@/paid/testing/holdBack";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { wantText } from "@/writing/testing/wantText";
import type { LinkContext } from "./linkContext";

const service = createService({ now: Date.now, painter: quickPainter });
const link = "https://v.douyin.com/bx1/";
const story = { profileId: 340, purpose: "text", consumer: "story-editor" } as const;
const avatar = { profileId: 327, purpose: "audio", consumer: "avatar-audio" } as const;

type Member = Awaited<ReturnType<typeof openApp>>;
type Use = Omit<LinkContext, "teamId">;

/** A field with the flow that reads links for it. */
async function openField({ accountId, teamId }: Member, use: Use, field = { text: "" }) {
  const { createLinkFlow } = await import("./linkFlow");
  const flow = createLinkFlow(
    accountId,
    { teamId, ...use },
    {
      content: () => field.text,
      async apply(words, before) {
        if (field.text !== before && field.text !== words) return false;
        field.text = words;
        return true;
      },
    },
  );
  await flow.open();
  return { flow, field, state: flow.store.getState };
}

async function openTool(device: Device, use: Use, field?: { text: string }) {
  startPhone(device);
  const member = await openApp();
  const tool = await openField(member, use, field);
  return { ...tool, member, error: () => tool.flow.steps.state.getState().error };
}

type Tool = Awaited<ReturnType<typeof openTool>>;

const newDevice = async () => signedInDevice(service, await newSession(service));
const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);

/** Looks on until the page has what it waits for. */
async function until({ state }: Tool, isThere: (state: ReturnType<Tool["state"]>) => unknown) {
  for (let time = 0; time < 40 && !isThere(state()); time += 1) {
    await new Promise((resolve) => setImmediate(resolve));
    await pass(500);
  }
}

async function buy(tool: Tool) {
  await tool.flow.begin(link);
  await until(tool, ({ quote }) => quote);
  tool.flow.setConsent(true);
  await tool.flow.confirm();
}

const ledgerOf = async ({ member }: Tool) =>
  (await control(service, `ledger?teamId=${member.teamId}`)).entries;

function createListener() {
  // Whoever puts words into a form also stores it.
  const stored = { text: "" };
  return wantText(service, {
    async open(member) {
      const { flow, state } = await openField(member, story, stored);
      return {
        isReady: () => state().ready,
        text: () => (state().link ? undefined : stored.text),
        async tap() {
          const { link: held, isOpen, task, result, quote } = state();
          if (!held || !isOpen) await flow.begin(link);
          else if (quote) {
            flow.setConsent(true);
            await flow.confirm();
          } else if (result?.status === "completed") await flow.takeText();
          else if (!held.paid && task?.status === "prepared") await flow.getQuote();
          else if (!task) (await flow.query()) && (await flow.resumeSource());
          else if (held.paid && !result) (await flow.query()) && (await flow.resumePaid());
          await pass(1600);
        },
        close: flow.close,
      };
    },
  });
}

test("the words of a video are paid once and fill the field, whatever goes wrong", async () => {
  expect(await killSweep(createListener)).toEqual([]);
});

test("the sound of a video is saved for the team, and costs nothing", async () => {
  const tool = await openTool(await newDevice(), avatar);
  await tool.flow.begin(` ${link} `);
  await until(tool, ({ task }) => task?.status === "ready");
  const taken: string[] = [];
  await tool.flow.takeAudio(({ name, mime }) => taken.push(name, mime));
  expect(taken).toEqual([expect.stringMatching(/\.wav$/), "audio/wav"]);
  expect(tool.state()).toMatchObject({ link: undefined, isOpen: false });
  expect(await ledgerOf(tool)).toEqual([]);
});

test("words don't take the place of what was written since", async () => {
  const field = { text: "原来的" };
  const tool = await openTool(await newDevice(), story, field);
  await buy(tool);
  await until(tool, ({ result }) => result?.status === "completed");
  expect(tool.flow.canApply()).toBe(true);
  field.text = "后来写的";
  expect(tool.flow.canApply()).toBe(false);
  await tool.flow.takeText();
  expect([field.text, tool.error()]).toEqual([
    "后来写的",
    "原文字已被手动修改，保留当前内容；可复制完整结果",
  ]);
  await tool.flow.finish();
  expect(tool.state().link).toBeUndefined();
});

test("a price that ran out gives way to a new one", async () => {
  const tool = await openTool(await newDevice(), story);
  await tool.flow.begin(link);
  await until(tool, ({ quote }) => quote);
  const { quote } = tool.state();
  await pass(11 * 60_000);
  tool.flow.setConsent(true);
  await tool.flow.confirm();
  expect(tool.error()).toBe("报价已更新，请重新核对");
  expect([tool.state().consent, tool.state().link?.paid]).toEqual([false, undefined]);
  expect(tool.state().quote?.quoteToken).not.toBe(quote?.quoteToken);
});

test("another link waits until the first has come to its end, also after a restart", async () => {
  const device = await newDevice();
  await (await openTool(device, story)).flow.begin(link);
  const tool = await openTool(device, story);
  expect(tool.flow.showPending()).toBe(true);
  expect(tool.state().isOpen).toBe(true);
  await tool.flow.begin("whatever");
  expect(tool.state()).toMatchObject({ isOpen: true, link: { source: { url: link } } });
  await tool.flow.cancel();
  expect(tool.state().task?.status).toMatch(/cancelled|closed/);
  await tool.flow.finish();
  await expect(tool.flow.begin("看看 https://v.douyin.com/a/")).rejects.toThrow(
    "请输入独立且完整的视频链接",
  );
});

test("an order that was lost is closed without a charge, and can't come late", async () => {
  const device = await newDevice();
  const tool = await openTool(device, story);
  const arrive = holdBack(device, "link-text/submit");
  await buy(tool);
  expect(tool.error()).toBe("网络连接中断，请稍后重试");
  await tool.flow.cancel();
  expect(tool.state().result?.status).toBe("cancelled");
  await arrive();
  expect(await ledgerOf(tool)).toEqual([]);
  await tool.flow.finish();
  expect(tool.state().link).toBeUndefined();
});

test("a price that ran out on its way is asked for anew, for the same order", async () => {
  const device = await newDevice();
  const tool = await openTool(device, story);
  const { network } = device;
  device.network = (request) => {
    if (request.url.endsWith("link-text/submit")) throw new Error("lost");
    return network(request);
  };
  await buy(tool);
  device.network = network;
  const requestId = tool.state().link?.paid?.requestId;
  await pass(3600_000);
  await tool.flow.resumePaid();
  expect(tool.error()).toBe("报价已更新，请重新核对");
  tool.flow.setConsent(true);
  await tool.flow.confirm();
  await until(tool, ({ result }) => result?.status === "completed");
  expect(tool.state().link?.paid?.requestId).toBe(requestId);
  expect(await ledgerOf(tool)).toHaveLength(2);
});

test("a link that can't be read says so and makes room for the next", async () => {
  const tool = await openTool(await newDevice(), story);
  await tool.flow.begin("https://v.kuaishou.com/abc");
  await until(tool, ({ task }) => task?.status === "failed");
  expect(tool.state().task?.message).toContain("请换一条");
  await tool.flow.finish();
  expect(tool.state().link).toBeUndefined();
});
