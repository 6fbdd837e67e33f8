/*
 * Runs the real flow against a service in the same process, with devices whose network and secrets
 * the tests can change. openMember prepares a paired user with an uploaded film, and its open and
 * fill stand for starting the app and completing the form. The sweep repeats whole visits under
 * mishaps until one likeness is there; the other tests walk through a lost creation, a refused
 * film and an unavailable project or computer. Time moves by pass, which has to be awaited before
 * an answer from the computer can be expected.
 */
import { setTimeout as wait } from "node:timers/promises";
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { addFilm } from "@/avatars/testing/avatarFiles";
import { killSweep, type User, usualMishaps } from "@/core/testing/killSweep";
import { openApp } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { pairedMember } from "../testing/pairedMember";

const service = createService({ now: Date.now, painter: quickPainter });

/** Time for the computer, and for what the service does beside. */
async function pass() {
  // 2500 ms is longer than the flow's pauses of 1000 ms for the catalogue and 1500 ms for a
  // creation, so a question that waits on either falls due.
  await jest.advanceTimersByTimeAsync(2500);
  await wait(5);
}

/**
 * Three seconds is a length the service accepts, as it wants more than two. The test of a refusal
 * passes 1 instead.
 */
async function openMember(seconds = 3) {
  const member = await pairedMember(service);
  const { device, teamId, call } = member;
  const token = device.secrets.get("tarvo.mobile.session.v1") ?? "";
  const film = await addFilm([service, token, teamId], "640x640", seconds);
  const projectId = `project-sample-${teamId}-avatar_reference-1`;

  async function open() {
    // Imported when the app is opened rather than at the top, so that in the tests which call
    // startPhone the phone is there before the flow's modules are asked for.
    const { createReferenceFlow } = await import("./referenceFlow");
    const flow = createReferenceFlow(await openApp());
    await flow.open();
    return {
      ...flow,
      getState: flow.store.getState,
      error: () => flow.steps.state.getState().error,
    };
  }
  type Flow = Awaited<ReturnType<typeof open>>;

  /** All that a form needs. */
  async function fill(flow: Flow) {
    // The order matters. Choosing a project only asks the computer, and projectId is set when the
    // answer comes during pass. That answer drops a consent given for another project, and
    // chooseSource drops it too, so consent has to come last.
    await flow.chooseProject({ id: projectId, name: "" });
    await pass();
    flow.chooseSource(film);
    flow.write("店长");
    flow.setConsent(true);
  }
  const creations = async () =>
    (await call(`mobile/avatar-references?teamId=${teamId}&projectId=${projectId}`)).value.items;
  return { ...member, projectId, film, open, fill, creations };
}

/** Wants one likeness, and taps what the page offers until it is there. */
async function createOwner(): Promise<User> {
  const { device, open, fill, creations } = await openMember();
  // Ends the loop after 40 visits, so a likeness that never gets ready becomes a complaint instead
  // of a test that hangs.
  let patience = 40;
  let isDone = false;

  async function visit() {
    const flow = await open();
    const { getState } = flow;
    // A receipt left by an earlier visit already holds the whole form, and submit sends that one.
    // Only a visit that finds none has to fill it in.
    if (!getState().pending) await fill(flow);
    if (!getState().outcome) await flow.submit();
    for (let look = 0; look < 4 && !isDone; look += 1) {
      await pass();
      isDone = getState().outcome?.status === "ready";
    }
    flow.close();
  }

  return {
    network: device.network,
    async use(phone: Device, isOn) {
      phone.secrets = device.secrets;
      while (!isDone && isOn() && patience > 0) {
        patience -= 1;
        // A visit may break off anywhere under a mishap. Its error is dropped because only the end
        // counts: the next visit has to go on from what the device has kept.
        await visit().catch(() => {});
        await pass();
      }
    },
    async complaint() {
      if (!isDone) return "the likeness is not there";
      // Two creations would mean that a repeated submit was taken for a new wish instead of the
      // stored one.
      const { length } = await creations();
      if (length !== 1) return `${length} creations`;
    },
  };
}

test("a likeness is kept once, whatever goes wrong", async () => {
  expect(await killSweep(createOwner, usualMishaps)).toEqual([]);
});

test("a creation that never arrived is stopped, and makes room for another", async () => {
  const { device, open, fill, creations } = await openMember();
  const { network } = device;
  startPhone(device);
  const flow = await open();
  await fill(flow);
  // Only calls about creations are lost. The receipt is therefore stored on the device although
  // the service has never heard of it.
  device.network = async (request) => {
    if (request.url.includes("avatar-references")) throw new Error("lost");
    return network(request);
  };
  await flow.submit();
  flow.close();

  startPhone(device);
  const later = await open();
  expect(later.error()).toBe("网络连接中断，请稍后重试");
  device.network = network;
  const { pending } = later.getState();
  if (!pending) throw new Error("forgotten");
  await later.read(pending);
  expect(later.error()).toBe("未找到这项形象创建，可按原配置再次提交");
  // The service doesn't know this id yet. Stopping it first means that the submit after it, which
  // sends the same stored receipt, comes back as "cancelled" and creates nothing.
  await later.stop(pending);
  await later.submit();
  expect(later.getState().outcome?.status).toBe("cancelled");
  await later.startAnew();
  expect(later.getState()).toMatchObject({ pending: undefined, name: "", consent: false });
  // startAnew has emptied source, name and consent, so the form is filled again and gets a receipt
  // with a new id.
  await fill(later);
  await later.submit();
  await pass();
  await pass();
  expect((await creations()).map(({ status }: { status: string }) => status)).toEqual([
    "ready",
    "cancelled",
  ]);
  later.close();
});

test("a file that nobody can speak from is refused in words", async () => {
  const { device, open, fill } = await openMember(1);
  startPhone(device);
  const flow = await open();
  await fill(flow);
  await flow.submit();
  expect(flow.getState().outcome).toMatchObject({
    status: "cancelled",
    message: "视频需大于2秒、至8分钟，当前为1.0秒，请换一段视频。",
  });
  flow.close();
});

test("a project that was taken away, or a computer that is off, locks nothing", async () => {
  const { device, open, projectId, film } = await openMember();
  startPhone(device);
  const flow = await open();
  const { getState, catalogue, chooseProject } = flow;
  await chooseProject({ id: "project-of-others", name: "" });
  await pass();
  // The project stays "" because it is taken over only with a valid answer, and the refused
  // question is closed as "expired".
  expect([getState().projectId, catalogue.getState().state]).toEqual(["", "expired"]);
  expect(flow.error()).toBe("电脑目录权限或编号已变化");

  await control(service, "desktop", { isOn: false });
  await chooseProject({ id: projectId, name: "" });
  // Moves the service's clock by a minute, past the time the question may stay open, so that it
  // ends instead of holding the form.
  await control(service, "clock", { advanceMs: 60_000 });
  await pass();
  expect(flow.error()).toBe("原目录读取已到期，请保持电脑在线后重新读取");
  await control(service, "desktop", { isOn: true });

  flow.chooseSource(film);
  // Given before a project is chosen, so that the answer for the project has a consent to take
  // away.
  flow.setConsent(true);
  await chooseProject({ id: projectId, name: "" });
  await pass();
  // Another project is another use of the likeness.
  expect(getState()).toMatchObject({ projectId, consent: false });
  flow.close();
});
