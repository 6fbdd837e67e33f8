import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { killSweep, usualMishaps } from "@/core/testing/killSweep";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { holdBack } from "@/paid/testing/holdBack";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { isOnlyScript, wantText } from "@/writing/testing/wantText";

const service = createService({ now: Date.now });

type Member = Awaited<ReturnType<typeof openApp>>;

/** The page of a story with its writer, as the phone shows them. */
async function openWriter(member: Member) {
  const { createStoryForm } = await import("../form/storyForm");
  const { createStoryFlow, isStoryPending } = await import("./storyFlow");
  const story = createStoryForm({ ...member, root: 339 });
  await story.open();
  const flow = createStoryFlow({ ...member, root: 339 }, story);
  await flow.open();
  const state = flow.store.getState;
  return { story, flow, state, isPending: () => isStoryPending(state()) };
}

async function openPage(device: Device) {
  startPhone(device);
  const member = await openApp();
  const page = await openWriter(member);
  return { ...page, member, error: () => page.flow.steps.state.getState().error };
}

type Page = Awaited<ReturnType<typeof openPage>>;

async function agree({ flow }: Pick<Page, "flow">) {
  flow.setConsent(true);
  await flow.confirm();
}

const newDevice = async () => signedInDevice(service, await newSession(service));

const createReader = () =>
  wantText(service, {
    async open(member) {
      const { story, flow, state } = await openWriter(member);
      return {
        isReady: () => state().ready && story.store.getState().ready,
        text: () => (state().receipt?.applied ? story.form().content : undefined),
        async tap() {
          if (state().quote) return agree({ flow });
          story.edit({ storyTitle: "怕黑的小狐狸" });
          return flow.generate();
        },
        close() {
          flow.close();
          story.close();
        },
      };
    },
    isKept: isOnlyScript,
  });

test("a story is paid once, fills its field and becomes one script, whatever goes wrong", async () => {
  expect(await killSweep(createReader, usualMishaps)).toEqual([]);
});

test("a story that comes back to another text leaves it alone", async () => {
  const device = await newDevice();
  const page = await openPage(device);
  page.story.edit({ storyTitle: "消失的末班车" });
  await page.flow.generate();
  const { network } = device;
  device.network = async (request) => {
    const reply = await network(request);
    if (request.url.includes("submit")) page.story.edit({ content: "我自己写的" });
    return reply;
  };
  await agree(page);
  expect(page.story.form().content).toBe("我自己写的");
  const notice = "故事已保存到脚本草稿，保留当前手动修改的正文或设置";
  expect(page.state().notice).toBe(notice);
  expect(page.story.store.getState().message).toBe(notice);
  expect(page.isPending()).toBe(false);
});

test("who left before the story came finds it in the field", async () => {
  const device = await newDevice();
  const page = await openPage(device);
  page.story.edit({ storyTitle: "消失的末班车" });
  await page.flow.generate();
  const answer = agree(page);
  page.flow.close();
  await answer;
  const next = await openPage(device);
  expect(next.story.form().content).toBe(next.state().result?.content);
  expect(next.state().notice).toBe("故事已填入正文，并保存到脚本草稿");
});

test("a price that ran out gives way to a new one, with a consent of its own", async () => {
  const page = await openPage(await newDevice());
  page.story.edit({ storyTitle: "消失的末班车" });
  await page.flow.generate();
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await agree(page);
  expect(page.error()).toBe("报价已更新，请重新核对");
  expect(page.state()).toMatchObject({ consent: false, receipt: undefined });
  await agree(page);
  expect(page.state().result?.status).toBe("completed");
});

test("a lost request goes on under its id, also when the theme has changed since", async () => {
  const device = await newDevice();
  const page = await openPage(device);
  page.story.edit({ storyTitle: "消失的末班车" });
  await page.flow.generate();
  const { network } = device;
  device.network = (request) => {
    if (request.url.includes("submit")) throw new Error("lost");
    return network(request);
  };
  await agree(page);
  device.network = network;
  await jest.advanceTimersByTimeAsync(24 * 3600_000);

  const next = await openPage(device);
  next.story.edit({ storyTitle: "怕黑的小狐狸" });
  await next.flow.generate();
  await agree(next);
  const { requestId } = page.state().receipt ?? {};
  expect(next.state().result).toMatchObject({ requestId, status: "completed" });
  expect(next.story.form().content).toBe("");
  const { entries } = await control(service, `ledger?teamId=${next.member.teamId}`);
  expect(entries).toHaveLength(2);
  await next.flow.generate();
  expect(next.state().quote?.topic).toContain("怕黑的小狐狸");
});

test("a lost request that nobody wants any more makes room for another", async () => {
  const page = await openPage(await newDevice());
  page.story.edit({ storyTitle: "消失的末班车" });
  await page.flow.generate();
  const fault = { method: "POST", path: "mobile/novel-story/submit", times: 1, kind: "lost" };
  await control(service, "faults", fault);
  await agree(page);
  await jest.advanceTimersByTimeAsync(12 * 60_000);
  page.story.edit({ storyTitle: "怕黑的小狐狸" });
  await page.flow.generate();
  expect(page.state().quote?.topic).toContain("消失的末班车");
  await page.flow.giveUp();
  await page.flow.generate();
  expect(page.state()).toMatchObject({ receipt: undefined, repaired: undefined });
  expect(page.state().quote?.topic).toContain("怕黑的小狐狸");
});

test("a story that arrives while its new price is looked at is there at the old one", async () => {
  const device = await newDevice();
  const page = await openPage(device);
  page.story.edit({ storyTitle: "消失的末班车" });
  await page.flow.generate();
  const { network } = device;
  const arrive = holdBack(device, "novel-story/submit");
  await agree(page);
  device.network = async (request) => {
    const reply = await network(request);
    if (!request.url.includes("quote")) return reply;
    return Response.json({ ...(await reply.json()), points: 9 }, reply);
  };
  await page.flow.generate();
  expect(page.state()).toMatchObject({ quote: { points: 9 }, repaired: {} });
  await arrive();
  await agree(page);
  expect(page.error()).toBe("");
  expect(page.state()).toMatchObject({ quote: undefined, result: { status: "completed" } });
});

test("a story whose model was withdrawn while it was on its way is paid once", async () => {
  const device = await newDevice();
  const page = await openPage(device);
  page.story.edit({ storyTitle: "消失的末班车" });
  await page.flow.generate();
  const arrive = holdBack(device, "novel-story/submit");
  await agree(page);
  const { network } = device;
  const items = [{ id: "deepseek-v4-pro", name: "深度创作" }];
  const { teamId } = page.member;
  device.network = (request) =>
    request.url.includes("models")
      ? Response.json({ teamId, profileId: 340, items })
      : network(request);
  await page.flow.generate();
  expect(page.error()).toBe("原故事模型当前不可用，未重发或扣费");
  await page.flow.giveUp();
  expect(page.error()).toContain("原请求可能仍在途中");
  await arrive();
  await page.flow.generate();
  expect(page.state()).toMatchObject({ quote: undefined, result: { status: "completed" } });
});

test("a story that is on its way in another window isn't overwritten", async () => {
  const page = await openPage(await newDevice());
  const other = await openWriter(page.member);
  page.story.edit({ storyTitle: "消失的末班车" });
  await page.flow.generate();
  const fault = { method: "POST", path: "mobile/novel-story/submit", times: 1, kind: "lost" };
  await control(service, "faults", fault);
  await agree(page);
  other.story.edit({ storyTitle: "怕黑的小狐狸" });
  await other.flow.generate();
  await agree(other);
  expect(other.flow.steps.state.getState().error).toBe(
    "另一窗口有更新的记录，请离开此工具后重新进入核对",
  );
  const later = await openWriter(page.member);
  expect(later.state().receipt).toEqual(page.state().receipt);
});

test("a story that is brought along fills an empty form, and replaces no other", async () => {
  const { member } = await openPage(await newDevice());
  const { createStoryForm } = await import("../form/storyForm");
  const bring = async (story: string) => {
    const form = createStoryForm({ ...member, root: 339, story });
    await form.open();
    form.close();
    return form.store.getState();
  };
  expect((await bring("钟停了。")).form.content).toBe("钟停了。");
  const { form, message } = await bring("钟又走了。");
  expect(form.content).toBe("钟停了。");
  expect(message).toContain("没有替换");
});
