/*
 * Runs the same tests over seven kinds of project operation, each driven through the common Flow
 * shape that asFlow makes of its own store and steps. A test starts a phone for a fresh receiver,
 * begins the operation while the network or the computer misbehaves, and compares what the flow
 * shows with what the service has really done, as the case's count tells. Starting a second flow
 * on the same device stands for a restart, since only the device's storage links the two. Time is
 * Jest's fake clock, so work that waits on timers gets on only when worked() is awaited.
 */
import { randomUUID } from "node:crypto";
import type { Mishap } from "@service/desktop/computer/computer";
import { control } from "@service/testing/signIn";
import { type Receiver, receiver } from "@/desktop/testing/receiver";
import { newService, openApp } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

/**
 * One service serves all tests; each test asks it for a receiver of its own, and the counts are
 * read through that receiver.
 */
const service = newService();
const capabilityId = "ai_compose";
const nothing = () => {};
const worked = () => jest.advanceTimersByTimeAsync(5000);

/** What all of them have in common, whatever they do. */
interface Flow {
  open(): unknown;
  close(): void;
  begin(): Promise<unknown>;
  check(): Promise<unknown>;
  stop(): Promise<unknown>;
  /** Only work of a computer can be gone on with. */
  goOn?(): Promise<unknown>;
  /** Goes on after the end was seen. */
  leave(): Promise<unknown>;
  state(): {
    pending?: object;
    outcome?: { status: string; outcome?: string; issue?: string };
    unreadable: string;
  };
  setAside(): Promise<unknown>;
  error(): string;
}

/**
 * One row of the table: how to make the flow, how to count its effect at the service, and the
 * words that statusOf has to give.
 */
interface Case {
  name: string;
  flow(place: { accountId: string; teamId: number }, member: Receiver): Promise<Flow>;
  /** How often the wish has come true. */
  count(member: Receiver): Promise<number>;
  /**
   * What statusOf gives once the operation has come true; the next field is what it gives when the
   * operation was stopped before it arrived.
   */
  ended: string;
  stopped: string;
  /** How it stands after each mishap, and how after the user has gone on. */
  mishaps?: Partial<Record<Mishap, string>>;
}

/**
 * Imported on call and not at the top, so that these modules are first asked for after start() has
 * set up the phone and opened the app.
 */
async function flows() {
  return {
    ...(await import("./projectCreation")),
    ...(await import("./projectRename")),
    ...(await import("./projectShare")),
    ...(await import("./projectReceive")),
    ...(await import("./projectCopy")),
    ...(await import("./shareGrants")),
    ...(await import("./projectSettings")),
  };
}

/**
 * The steps whose names or arguments differ from kind to kind, so that each case has to supply
 * them itself.
 */
type OwnSteps = "begin" | "stop" | "goOn" | "leave";

/**
 * Takes over what all kinds name alike and adds the case's own steps. The methods are passed on
 * detached from their object, so they must not rely on "this".
 */
const asFlow = <Known extends Omit<Flow, OwnSteps | "state" | "error">>(
  flow: Known & {
    store: { getState: Flow["state"] };
    steps: { state: { getState(): { error: string } } };
  },
  own: Pick<Flow, OwnSteps>,
): Flow => ({
  open: flow.open,
  close: flow.close,
  check: flow.check,
  setAside: flow.setAside,
  state: flow.store.getState,
  error: () => flow.steps.state.getState().error,
  ...own,
});

/**
 * The team is appended directly, so a path has to end in "?" or "&".
 */
const get = async ({ call, teamId }: Receiver, path: string) =>
  (await call(`mobile/desktop/${path}teamId=${teamId}`)).value;

/**
 * The catalogue is itself a request to the computer: it is posted under a new id, given time to be
 * worked on, and then read back by that id.
 */
async function namesOf(member: Receiver): Promise<string[]> {
  const requestId = randomUUID();
  const { call, teamId } = member;
  await call("mobile/desktop/requests", { teamId, requestId, action: "catalogue", capabilityId });
  await worked();
  const { value } = await get(member, `requests/${requestId}?`);
  return value.projects.map(({ name }: { name: string }) => name);
}

const readyRecords = async (member: Receiver, path: string) => {
  const { items } = await get(member, `${path}?capabilityId=${capabilityId}&`);
  return items.filter(({ state }: { state: string }) => state === "ready").length;
};

const cases: Case[] = [
  {
    name: "creation",
    async flow(place) {
      const { createProjectCreation } = await flows();
      const flow = createProjectCreation({ ...place, capabilityId });
      return asFlow(flow, {
        begin: () => flow.create("夏日新品"),
        stop: () => flow.control("cancel"),
        goOn: () => flow.control("continue"),
        leave: flow.leave,
      });
    },
    count: async (member) => (await namesOf(member)).filter((name) => name === "夏日新品").length,
    ended: "ready",
    stopped: "cancelled",
    mishaps: {
      interrupted: "retry, ready",
      unconfirmed: "unconfirmed, ready",
      local_conflict: "retry, ready",
      completed: "removed",
    },
  },
  {
    name: "rename",
    async flow(place, { project }) {
      const { createProjectRename } = await flows();
      const flow = createProjectRename({ ...place, capabilityId, projectId: project.id });
      return asFlow(flow, {
        begin: () => flow.rename("秋茶上新短片"),
        stop: () => flow.control("cancel"),
        goOn: () => flow.control("continue"),
        leave: () => flow.leave(nothing),
      });
    },
    // A project starts at revision 1 here, so one rename gives 2 - 1 = 1, and a second one would
    // show as 2.
    async count(member) {
      const path = `project-renames/preflight?capabilityId=${capabilityId}&projectId=${member.project.id}&`;
      return (await get(member, path)).project.revision - 1;
    },
    ended: "ready",
    stopped: "stopped",
    mishaps: {
      interrupted: "retry, ready",
      unconfirmed: "unconfirmed, ready",
      local_conflict: "conflict, ready",
      completed: "completed",
    },
  },
  {
    name: "share",
    async flow(place, { project }) {
      const { createProjectShare } = await flows();
      const flow = createProjectShare({ ...place, capabilityId, projectId: project.id });
      return asFlow(flow, {
        begin: flow.share,
        stop: () => flow.control("cancel"),
        goOn: () => flow.control("continue"),
        // Finishing is run through the steps because error() reads their state.
        leave: () => flow.steps.run(() => flow.finish()),
      });
    },
    count: (member) => readyRecords(member, "project-shares"),
    ended: "ready",
    stopped: "stopped",
    mishaps: {
      interrupted: "retry, ready",
      unconfirmed: "unconfirmed, ready",
      local_conflict: "retry, ready",
      completed: "completed",
    },
  },
  {
    name: "receive",
    async flow(place, { code }) {
      const { createProjectReceive } = await flows();
      const flow = createProjectReceive({ ...place, capabilityId });
      return asFlow(flow, {
        // The code is first looked up in capitals, inside a text with a label and a line break,
        // and then received as it was issued.
        async begin() {
          await flow.look(`共享码：\n${code.toUpperCase()}`);
          await flow.receive(code);
        },
        stop: () => flow.control("cancel"),
        goOn: () => flow.control("continue"),
        leave: flow.another,
      });
    },
    // The receiver already has one ready record before the flow begins, so that one is taken off.
    count: async (member) => (await readyRecords(member, "project-receives")) - 1,
    ended: "ready",
    stopped: "stopped",
    mishaps: {
      interrupted: "retry, ready",
      unconfirmed: "unconfirmed, ready",
      source_unavailable: "retry, ready",
      completed: "removed",
    },
  },
  {
    name: "copy",
    async flow(place, { receiveRequestId }) {
      const { createProjectCopy } = await flows();
      const flow = createProjectCopy({ ...place, capabilityId, receiveRequestId });
      return asFlow(flow, {
        begin: () => flow.copy("我们的版本"),
        stop: () => flow.control("cancel"),
        goOn: () => flow.control("continue"),
        // Whoever opened the sheet gets the projects, which takes the computer a moment.
        async leave() {
          // Not awaited at once: the fake clock moves only in worked(), so waiting here first
          // would hold up the very timers that leaving depends on.
          const left = flow.leave(nothing, nothing);
          await worked();
          await left;
        },
      });
    },
    count: async (member) => (await namesOf(member)).filter((name) => name === "我们的版本").length,
    ended: "ready",
    stopped: "stopped",
    mishaps: {
      interrupted: "retry interrupted, ready",
      unconfirmed: "unconfirmed, ready",
      local_conflict: "conflict local_conflict, ready",
      quota: "retry quota, ready",
      source_unavailable: "retry source_unavailable, ready",
      computer_offline: "archived computer_offline, ready",
      completed: "completed",
    },
  },
  {
    name: "grant",
    async flow(place) {
      const { createShareGrants } = await flows();
      const flow = createShareGrants(place, "incoming");
      return asFlow(flow, {
        // Ends the first incoming grant of the list; without a row nothing is sent.
        async begin() {
          const [grant] = flow.list.store.getState().rows;
          if (grant) await flow.end(grant);
        },
        stop: flow.stop,
        leave: flow.leave,
      });
    },
    // The wish is that a grant goes away, so this counts backwards: one grant left gives 0, none
    // left gives 1.
    count: async (member) =>
      1 - (await get(member, "project-grants?direction=incoming&")).items.length,
    ended: "revoked",
    stopped: "cancelled",
  },
  {
    name: "settings",
    async flow(place, { project }) {
      const { createProjectSettings } = await flows();
      const flow = createProjectSettings(place);
      return asFlow(flow, {
        // The project has to be open before its visibility can be changed, and the change made
        // before it is saved.
        async begin() {
          await flow.openProject(project.id);
          flow.setVisible(false);
          await flow.save("visibility");
        },
        stop: flow.stop,
        leave: flow.leave,
      });
    },
    // Like the revision of a rename: a saved change takes the policy version from 1 to 2, which
    // counts as 1.
    async count(member) {
      const path = `project-settings/snapshot?projectId=${member.project.id}&`;
      return (await get(member, path)).project.policyVersion - 1;
    },
    ended: "saved",
    stopped: "cancelled",
  },
];

/** Changes are lost on their way there, or only their answers are. */
function lose(device: Device, what: "request" | "answer") {
  const { network } = device;
  const lost: Request[] = [];
  device.network = async (request) => {
    const isChange = request.method === "POST" && !request.url.endsWith("preflight");
    if (!isChange) return network(request);
    // A request's body can be read only once, so a copy is kept for arriveLate before the original
    // may be sent.
    lost.push(request.clone());
    if (what === "answer") await network(request);
    throw new Error("lost");
  };
  return {
    mend: () => {
      device.network = network;
    },
    // Sends through the original network, in the order of loss, whether or not mend() was called.
    // The copies are used up by this.
    arriveLate: async () => {
      for (const request of lost) await network(request);
    },
  };
}

/**
 * The prefix also matches texts that were put aside, so an empty list means that no trace of an
 * operation is left.
 */
const stored = ({ device }: Receiver) =>
  [...device.storage.keys()].filter((key) => key.startsWith("tarvo.mobile.project-"));

/**
 * The inner outcome goes first: a settings result of status "done" and outcome "saved" gives
 * "saved", while "not_started" has no inner outcome and gives its status.
 */
const statusOf = (flow: Flow) => {
  const { outcome } = flow.state();
  return outcome?.outcome ?? outcome?.status;
};

// Cases without mishaps fall back to an empty object and run just the three common tests.
describe.each(cases)("$name", ({ flow: open, count, ended, stopped, mishaps = {} }) => {
  async function start(member: Receiver) {
    startPhone(member.device);
    const flow = await open(await openApp(), member);
    await flow.open();
    return flow;
  }

  test("an answer that was lost is found again after a restart, and nothing happens twice", async () => {
    const member = await receiver(service);
    const first = await start(member);
    const { mend } = lose(member.device, "answer");
    await first.begin();
    // The operation stays stored although sending failed, since the phone can't tell whether it
    // arrived.
    expect([first.error(), stored(member).length]).toEqual(["网络连接中断，请稍后重试", 1]);
    // Mended before the restart, so that the second flow can reach the service with its own
    // changes.
    mend();

    const second = await start(member);
    await worked();
    await second.check();
    expect([statusOf(second), await count(member)]).toEqual([ended, 1]);
    await second.leave();
    // Leaving clears the phone's record but not the effect, which still counts once.
    expect([second.error(), stored(member), await count(member)]).toEqual(["", [], 1]);
    second.close();
  });

  test("what never arrived can be stopped, and does nothing when it comes late", async () => {
    const member = await receiver(service);
    const first = await start(member);
    const { mend, arriveLate } = lose(member.device, "request");
    await first.begin();
    mend();

    const second = await start(member);
    await second.check();
    expect(statusOf(second)).toBe("not_started");
    await second.stop();
    // The order matters: the stop is on record before the lost request arrives, so a count of 0
    // shows that the service lets the stop win. For a rename the revision stays at 1.
    await arriveLate();
    await worked();
    expect([statusOf(second), await count(member)]).toEqual([stopped, 0]);
    await second.leave();
    expect([second.error(), stored(member)]).toEqual(["", []]);
    second.close();
  });

  // The text is broken between two starts. Opening and beginning must both leave it untouched, and
  // only setAside frees the key, by moving the text to one ending in ".unreadable".
  test("a stored text that makes no sense stays until the user begins anew", async () => {
    const member = await receiver(service);
    const first = await start(member);
    lose(member.device, "request");
    await first.begin();
    const [key = ""] = stored(member);
    member.device.storage.set(key, "{broken");
    const second = await start(member);
    expect([second.state().unreadable, stored(member)]).toEqual([
      expect.stringContaining("无法核验，已保留。"),
      [key],
    ]);
    await second.begin();
    expect(member.device.storage.get(key)).toBe("{broken");
    await second.setAside();
    expect([second.state().unreadable, stored(member)]).toEqual(["", [`${key}.unreadable`]]);
    second.close();
  });

  for (const [mishap, expected] of Object.entries(mishaps))
    test(`${mishap}: ${expected}`, async () => {
      const member = await receiver(service);
      const flow = await start(member);
      // Set after the flow is open and before it begins, so that the mishap meets this operation.
      await control(service, "desktop", { mishap });
      await flow.begin();
      const seen: string[] = [];
      // An expected text with a comma describes two looks. For "retry quota, ready" the first look
      // sees "retry" with the issue "quota", goOn is called, and the second sees "ready". A text
      // without a comma, such as "completed", ends after the first look.
      for (let step = 0; step < 2; step += 1) {
        await worked();
        await flow.check();
        const { issue = "" } = flow.state().outcome ?? {};
        seen.push(`${statusOf(flow)} ${issue}`.trim());
        if (!expected.includes(",")) break;
        if (step === 0) await flow.goOn?.();
      }
      expect([flow.error(), seen.join(", ")]).toEqual(["", expected]);
      flow.close();
    });
});
