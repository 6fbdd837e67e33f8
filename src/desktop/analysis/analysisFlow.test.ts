/*
 * Drives the analysis flow through the phone's own code against one service that all tests here
 * share. `openAnalysis` gives each test a member with a device; calling its `open` again stands
 * for a later start of the app, which has to find its state in what the device stored. Tests close
 * a flow before they open the next. Time runs on several clocks: the faked timers move the flow's
 * polling, `control` moves the service's clock, and the work on a film takes real time.
 */
import { execFileSync } from "node:child_process";
import { setTimeout as wait } from "node:timers/promises";
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { ffmpeg } from "@studio/studio";
import { openApp } from "@/library/testing/member";
import { uploadFile } from "@/library/testing/uploadPicture";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { askingMember } from "../testing/askingMember";
import { taskOf } from "../testing/taskOf";
import type { AnalysisFlow } from "./analysisFlow";

const capabilityId = "intelligent_analysis";
const service = createService({ now: Date.now, painter: quickPainter });
/**
 * Five seconds of faked time cover more than three of the 1300 ms pauses that the flow gives its
 * visit.
 */
const worked = () => jest.advanceTimersByTimeAsync(5000);
/** Before it plans anything, the computer looks into the film, which takes real time. */
async function planned({ store, steps }: Pick<AnalysisFlow, "store" | "steps">) {
  // The loop ends only when a plan is there. Each round passes 1400 ms, just over the flow's pause
  // of 1300 ms, so another read falls due.
  while (!store.getState().plan) {
    await jest.advanceTimersByTimeAsync(1400);
    // This wait is real: faked timers can't hurry a step that depends on another process.
    while (steps.state.getState().busy) await wait(20);
  }
}
/**
 * The switch acts on the shared service, so a test that turns the desktop off has to turn it on
 * again.
 */
const turn = (isOn: boolean) => control(service, "desktop", { isOn });
/**
 * With `times: 1` a fault hits one request, and a repeat of it can get through.
 */
const fault = (path: string, kind: string) =>
  control(service, "faults", { method: "POST", path: `mobile/desktop/${path}`, times: 1, kind });

/** Three colours, each for two seconds, and a sound that never pauses. */
function film(): Uint8Array<ArrayBuffer> {
  const colours = ["red", "blue", "green"].map((name) => `-f lavfi -i color=${name}:s=64x64:d=2`);
  // The sound is the fourth input, hence `-map 3`. Its six seconds match three colours of two
  // seconds each.
  const joined = `-f lavfi -i sine=d=6 -filter_complex [0][1][2]concat=n=3:a=0[v] -map [v] -map 3`;
  // A pipe can't be rewound to complete the index of an ordinary MP4, so the film is written in
  // fragments behind an empty one.
  const written = "-c:v mpeg4 -movflags frag_keyframe+empty_moov -f mp4 pipe:1";
  // Everything is split at spaces, so no single argument may contain one.
  const options = ["-v error", ...colours, joined, written].join(" ").split(" ");
  return Uint8Array.from(execFileSync(ffmpeg, options));
}

async function openAnalysis() {
  const member = await askingMember(service, capabilityId);
  const { device } = member;
  async function open() {
    startPhone(device);
    // Imported here so that the flow's module isn't loaded before the phone has started.
    const { createAnalysisFlow } = await import("./analysisFlow");
    const place = await openApp();
    const flow = createAnalysisFlow(place);
    await flow.open();
    // The catalogue arrives by polling, and `projectAt` gives an empty id until it is there.
    await worked();
    const error = () => flow.steps.state.getState().error;
    return { ...flow, place, error, getState: flow.store.getState };
  }
  type Flow = Awaited<ReturnType<typeof open>>;
  const projectAt = (flow: Flow, place: number) =>
    flow.getState().catalogue?.projects[place]?.id ?? "";
  /** Chooses a project, and a film that lies in it. */
  async function choose(flow: Flow, place: number) {
    await flow.chooseProject(projectAt(flow, place));
    // The media of a project come with the catalogue that was asked for that project, so they
    // can't be picked before this wait.
    await worked();
    const [video] = flow.getState().catalogue?.media ?? [];
    if (video) await flow.chooseVideo(video);
  }
  const upload = ({ place }: Flow) =>
    uploadFile(device, place, { name: "探店.mp4", type: "video/mp4", content: film() });
  return { ...member, open, projectAt, choose, upload };
}

test("a film of the team is taken apart where its pictures change", async () => {
  const { open, projectAt, upload, ...member } = await openAnalysis();
  const flow = await open();
  await flow.chooseProject(projectAt(flow, 0));
  await worked();
  const onTaken = jest.fn();
  await flow.chooseFile(await upload(flow), onTaken);
  // `onTaken` is called before the transfer is sent; the film becomes the form's video only once
  // it has arrived.
  expect(onTaken).toHaveBeenCalledTimes(1);
  await worked();
  expect(flow.getState().video?.name).toBe("探店.mp4");
  await flow.propose();
  await planned(flow);
  const { plan } = flow.getState();
  expect(plan).toMatchObject({ missing: [], executionReady: true });
  // From here the plan's request id is enough: the task is started and followed without the flow.
  flow.close();

  const draftRequestId = plan?.requestId ?? "";
  const { start, until, ledger } = await taskOf(
    service,
    { ...member, draftRequestId },
    capabilityId,
  );
  await start();
  await control(service, "clock", { advanceMs: 2000 });
  const { scenes = [], title } = (await until("analysis_ready")).job?.analysis ?? {};
  expect(title).toBe("探店");
  // Rounded to tenths of a second, so a cut that is a few milliseconds off still counts: 1960 ms
  // gives `Math.round(19.6) / 10`, which is 2.
  const seconds = scenes.map(({ startMs, endMs }) =>
    [startMs, endMs].map((ms) => Math.round(ms / 100) / 10),
  );
  expect(seconds).toEqual([
    [0, 2],
    [2, 4],
    [4, 6],
  ]);
  // Nobody here understands films: nothing claims to, and nothing is charged for it.
  expect(scenes.every(({ speech, visual }) => speech === "" && !visual.includes("有"))).toBe(true);
  expect(plan?.summary.join()).toMatch(/只写明显颜色，不收取此项算力.*口播留空，不收取此项算力/);
  // Pictures and words are free here, so a single unit is charged and nothing stays open.
  expect(await ledger()).toEqual({ charged: 1, open: 0 });
});

test("a project that was taken away leaves the others to choose from", async () => {
  const { open, projectAt, device } = await openAnalysis();
  const flow = await open();
  const lost = projectAt(flow, 0);
  const { network } = device;
  // What the desktop client says once the user's rights are gone.
  device.network = async (request) => {
    // The catalogue comes back without the id that was asked for, so `takeCatalogue` empties
    // `projectId` and then throws. Status and headers are taken over from the real reply.
    const reply = await network(request);
    const text = (await reply.text()).replaceAll(`"id":"${lost}"`, '"id":"another"');
    return new Response(text, reply);
  };
  await flow.chooseProject(lost);
  await worked();
  expect([flow.error(), flow.getState().projectId]).toEqual(["原项目已不可用，请重新选择项目", ""]);
  device.network = network;
  await flow.chooseProject(projectAt(flow, 1));
  await worked();
  expect([flow.error(), flow.getState().catalogue?.media.length]).toEqual(["", 2]);
  flow.close();
});

test("a list that nobody sends is over after a minute, and can be asked for anew", async () => {
  const { open } = await openAnalysis();
  const flow = await open();
  await turn(false);
  await flow.readComputer();
  // The minute passes on the service's clock; `worked` then lets the flow hear of it.
  await control(service, "clock", { advanceMs: 60_000 });
  await worked();
  expect(flow.error()).toBe("目录读取已超时，请保持电脑在线后重新读取");
  await turn(true);
  // The first of the next two reads uses up the fault, and the second shows that a failed read
  // doesn't block a new one.
  await fault("requests", "lost");
  await flow.readComputer();
  expect(flow.error()).not.toBe("");
  await flow.readComputer();
  await worked();
  expect([flow.error(), flow.catalogue.store.getState().state]).toEqual(["", "completed"]);
  flow.close();
});

test.each(["lost", "reply-lost"])("a plan whose request was %s is made once", async (kind) => {
  const { open, choose, get } = await openAnalysis();
  const first = await open();
  await choose(first, 0);
  // A mode other than the initial 0, so that the later flow shows whether it was restored.
  first.change({ mode: 1 });
  await fault("requests", kind);
  await first.propose();
  const { request, state } = first.request.store.getState();
  // The phone can't tell a lost request from a lost reply, so both end as unconfirmed.
  expect(state).toBe("unconfirmed");
  first.close();

  const later = await open();
  // After a lost reply the service already has the request, and the query made on opening finds
  // it. Only a lost request is sent again, under the same id, which the plan below has to carry.
  if (kind === "lost") await later.resend();
  await worked();
  expect(later.getState()).toMatchObject({ mode: 1, plan: { requestId: request?.requestId } });
  expect((await get(`requests/${request?.requestId}`)).status).toBe("completed");
  later.close();
});

test("what was chosen after the last plan is found again with its own project", async () => {
  const { open, choose, projectAt, upload } = await openAnalysis();
  const first = await open();
  await choose(first, 0);
  await first.propose();
  await worked();
  first.edit();
  const other = projectAt(first, 1);
  await first.chooseProject(other);
  await worked();
  await first.chooseFile(await upload(first), () => {});
  await worked();
  first.close();

  const later = await open();
  later.edit();
  // Restoring first fills the form from the last request, which names the first project; the later
  // transfer then puts its own project in its place.
  expect(later.getState()).toMatchObject({ projectId: other, video: { name: "探店.mp4" } });
  await later.propose();
  await planned(later);
  expect(later.getState().plan?.missing).toEqual([]);
  later.close();
});

test.each(["lost", "reply-lost"])("a film whose transfer was %s comes once", async (kind) => {
  const { open, projectAt, upload, ask } = await openAnalysis();
  const first = await open();
  const projectId = projectAt(first, 0);
  await first.chooseProject(projectId);
  await worked();
  const file = await upload(first);
  await fault("imports", kind);
  await first.chooseFile(file, () => {});
  first.close();

  const later = await open();
  // A film that did arrive is found by the read on opening; one that never did needs its transfer
  // resumed.
  if (kind === "lost") await later.resumeTransfer();
  await worked();
  expect(later.getState().video?.name).toBe(file.name);
  // The service knows the film by now, under the id of the earlier request.
  await later.chooseFile(file, () => {});
  expect(later.getState().video?.name).toBe(file.name);
  // Asks the service directly, so a duplicate can't be hidden by what the flow holds.
  const { media } = (await ask({ action: "catalogue", projectId })).value;
  expect(media.filter(({ name }: { name: string }) => name === file.name)).toHaveLength(1);
  later.close();
});

test("a link is planned as it was shared; one from elsewhere is refused before anything is sent", async () => {
  const { open, projectAt } = await openAnalysis();
  const flow = await open();
  await flow.chooseProject(projectAt(flow, 0));
  await worked();
  flow.change({ source: "link", link: "看看 https://example.com/1" });
  await flow.propose();
  expect(flow.error()).toBe("请使用支持的公开视频平台链接");
  // The link is checked in `propose` before `request.send`, so a refusal leaves no request behind.
  expect(flow.request.store.getState().request).toBeUndefined();
  flow.change({ link: "3.5 复制打开抖音 https://v.douyin.com/abc/ 看看" });
  await flow.propose();
  await worked();
  expect(flow.getState().plan?.missing).toEqual([]);
  flow.close();
  const later = await open();
  // The form is restored from the parameters that were sent, which hold the bare link without the
  // words pasted around it.
  expect(later.getState()).toMatchObject({
    source: "link",
    link: "https://v.douyin.com/abc/",
  });
  later.close();
});
