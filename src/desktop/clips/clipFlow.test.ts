import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { openApp } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";
import { plannedClip } from "../testing/plannedClip";

const service = createService({ now: Date.now });

async function openClips() {
  const member = await plannedClip(service);
  async function open() {
    startPhone(member.device);
    const { createClipFlow } = await import("./clipFlow");
    const { isLocked } = await import("../relay/relayedRequest");
    const flow = createClipFlow(await openApp());
    await flow.open();
    const locked = () => isLocked(flow.steps.state.getState(), flow.request.store.getState());
    return { ...flow, locked };
  }
  return { ...member, open };
}

const worked = () => jest.advanceTimersByTimeAsync(3000);

test("a project that was taken away leaves the others to choose from", async () => {
  const { open, device } = await openClips();
  const flow = await open();
  await flow.readProjects();
  await worked();
  const [lost, other] = flow.store.getState().catalogue?.projects ?? [];
  const { network } = device;
  // What the desktop client says once the user's rights are gone.
  device.network = async (request) => {
    const reply = await network(request);
    const text = (await reply.text()).replaceAll(`"id":"${lost?.id}"`, '"id":"another"');
    return new Response(text, reply);
  };
  await flow.choose(lost?.id ?? "");
  await worked();
  expect(flow.request.store.getState()).toMatchObject({ state: "expired", isRefused: true });
  expect(flow.steps.state.getState().error).toBe("电脑目录信息无效或项目权限已变化");
  expect(flow.locked()).toBe(false);

  const later = await open();
  expect(later.locked()).toBe(false);
  device.network = network;
  await later.choose(other?.id ?? "");
  await worked();
  expect(later.store.getState().catalogue?.media.length).toBeGreaterThan(5);
});

test("a question that nobody answers ends, and a form is found again as it was sent", async () => {
  const { open, input } = await openClips();
  const flow = await open();
  await flow.choose(input.projectId);
  await worked();
  for (const id of input.assetIds) flow.toggle(id);
  flow.change({ voiceId: input.voiceId, prompt: "介绍新茶，清香回甘" });
  await control(service, "desktop", { isOn: false });
  await flow.plan();
  await worked();
  expect(flow.locked()).toBe(true);
  await control(service, "clock", { advanceMs: 60_000 });
  await worked();
  expect(flow.request.store.getState().state).toBe("expired");

  await control(service, "desktop", { isOn: true });
  const later = await open();
  expect(later.store.getState()).toMatchObject({ assetIds: input.assetIds, count: 1 });
  await later.abandon();
  await worked();
  const { catalogue } = later.store.getState();
  expect(catalogue?.media.map(({ id }) => id)).toEqual(expect.arrayContaining(input.assetIds));
  await later.plan();
  await worked();
  expect(later.store.getState().draft?.missing).toEqual([]);
});

test("a plan that comes late leaves a form alone that was changed meanwhile", async () => {
  const { open, input, device } = await openClips();
  const flow = await open();
  await flow.choose(input.projectId);
  await worked();
  for (const id of input.assetIds) flow.toggle(id);
  flow.change({ voiceId: input.voiceId, prompt: "介绍新茶，清香回甘" });
  await flow.plan();
  await worked();
  flow.close();
  expect((await open()).store.getState().draft?.missing).toEqual([]);

  const { network } = device;
  let change = () => {};
  device.network = async (request) => {
    const reply = await network(request);
    if (/desktop\/requests\//.test(request.url)) change();
    return reply;
  };
  startPhone(device);
  const { createClipFlow } = await import("./clipFlow");
  const later = createClipFlow(await openApp());
  change = () => later.change({ prompt: "介绍新茶，先写一句" });
  await later.open();
  expect(later.store.getState()).toMatchObject({ draft: undefined, prompt: "介绍新茶，先写一句" });
  expect(later.request.store.getState().state).toBe("completed");
});
