/*
 * Runs the avatar film flow against a service within the test, with a paired member and timers
 * that move only when told to. Opening the flow again on the same device stands for a restart of
 * the app: what the phone has stored is there, while the flow is new. The tests follow what
 * becomes of choices, consent and requests when rights are lost, the computer is off, answers come
 * late or a sound belongs elsewhere.
 */
import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { openApp } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { pairedMember } from "../testing/pairedMember";

const service = createService({ now: Date.now, painter: quickPainter });
/**
 * Three seconds of timer time let requests and the waiting between them run; without this an
 * answer would never arrive.
 */
const worked = () => jest.advanceTimersByTimeAsync(3000);
const turn = (isOn: boolean) => control(service, "desktop", { isOn });

async function openMember() {
  const { device } = await pairedMember(service);
  // Can be called more than once for one device. Each call starts the phone before loading the
  // flow, and returns short readers for the request's state and the last error.
  async function open() {
    startPhone(device);
    const { createAvatarFilmFlow } = await import("./avatarFilmFlow");
    const flow = createAvatarFilmFlow(await openApp());
    await flow.open();
    await worked();
    const state = () => flow.request.store.getState().state;
    const error = () => flow.steps.state.getState().error;
    return { ...flow, choices: flow.store.getState, state, error };
  }
  return { device, open };
}

type Opened = Awaited<ReturnType<Awaited<ReturnType<typeof openMember>>["open"]>>;

/** Chooses the first of everything in a project. */
async function choose(flow: Opened) {
  // The order matters: the projects have to be read before one can be chosen, and its faces and
  // sounds are known only after the choice has been answered.
  await flow.openProjects();
  await worked();
  const [project] = flow.choices().catalogue?.projects ?? [];
  if (project) await flow.choose(project);
  await worked();
  const { avatars: [face] = [], media: [sound] = [] } = flow.choices().catalogue ?? {};
  if (face) flow.chooseAvatar(face);
  if (sound) flow.chooseAudio(sound);
  return { project, face, sound };
}

test("a project that was taken away leaves the others to choose from", async () => {
  const { open, device } = await openMember();
  const flow = await open();
  const { project } = await choose(flow);
  const { network } = device;
  // What the desktop client says once the user's rights are gone.
  device.network = async (request) => {
    const reply = await network(request);
    // Renames the project's id wherever it appears in an answer, so the catalogue no longer holds
    // the project asked about. The new Response takes status and headers from the real one.
    const text = (await reply.text()).replaceAll(`"id":"${project?.id}"`, '"id":"another"');
    return new Response(text, reply);
  };
  await flow.readProject();
  await worked();
  expect(flow.state()).toBe("expired");
  expect(flow.error()).toBe("分身目录信息无效或项目权限已变化");

  // Reopening shows that the expired request was stored. Only abandoning it clears the project and
  // lets the list be read again.
  const later = await open();
  expect(later.state()).toBe("expired");
  await later.abandon();
  expect(later.choices().projectId).toBe("");
  await later.openProjects();
  await worked();
  // Takes the last project, as the first is the one whose id the network still replaces.
  const other = later.choices().catalogue?.projects.at(-1);
  if (other) await later.choose(other);
  await worked();
  expect(later.choices()).toMatchObject({ projectId: other?.id, sheet: undefined });
});

test("a plan that nobody answered keeps its choices, and is asked for again", async () => {
  const { open } = await openMember();
  const flow = await open();
  const { face, sound } = await choose(flow);
  await flow.agree();
  // The computer goes off after everything is chosen, so the plan is sent but stays pending.
  await turn(false);
  await flow.plan();
  await worked();
  expect(flow.state()).toBe("pending");
  // A second request is refused while the first is open, and the user is told to check that one
  // first.
  await flow.readProject();
  expect(flow.error()).toBe("请先核对原分身操作");
  // Moves the service's clock on by a minute, after which the unanswered request counts as
  // expired.
  await control(service, "clock", { advanceMs: 60_000 });
  await worked();
  expect(flow.state()).toBe("expired");

  await turn(true);
  const later = await open();
  // The plan's input brings back the choices with consent. Abandoning keeps face and sound but
  // withdraws the consent, so the user has to agree anew before the next plan.
  expect(later.choices()).toMatchObject({ avatarId: face?.id, audioId: sound?.id, consent: true });
  await later.abandon();
  await worked();
  expect(later.choices()).toMatchObject({ avatarId: face?.id, audioId: sound?.id, consent: false });
  await later.agree();
  await later.plan();
  await worked();
  expect(later.choices().draft?.missing).toEqual([]);
});

test("a late answer takes away nothing that was done meanwhile", async () => {
  const { open, device } = await openMember();
  const flow = await open();
  await choose(flow);
  await flow.agree();
  await flow.plan();
  await worked();
  expect(flow.choices().draft?.missing).toEqual([]);
  const { network } = device;
  // Each request now takes five seconds, which leaves room to act before its answer.
  device.network = async (request) => {
    await new Promise((done) => setTimeout(done, 5000));
    return network(request);
  };
  startPhone(device);
  const { createAvatarFilmFlow } = await import("./avatarFilmFlow");
  // Not awaited yet: opening waits on the slow network, and the timers move only with the next
  // line. Awaiting here would hang.
  const app = openApp();
  await jest.advanceTimersByTimeAsync(20_000);
  const later = createAvatarFilmFlow(await app);
  void later.open();
  // One second is less than the five a reply needs, so the choice and consent below come before
  // the answer about the stored plan.
  await jest.advanceTimersByTimeAsync(1000);
  later.chooseAvatar({ id: "404", name: "另一位" });
  const agreed = later.agree();
  await jest.advanceTimersByTimeAsync(10_000);
  await agreed;
  // The late answer must neither restore the earlier face nor bring back the draft, which was made
  // for other choices.
  expect(later.store.getState()).toMatchObject({ avatarId: "404", consent: true });
  expect(later.store.getState().draft).toBeUndefined();
});

test("only a sound of the chosen project is taken from the team's files", async () => {
  const flow = await (await openMember()).open();
  const { project, sound } = await choose(flow);
  const asset = { id: "sound", kind: "audio", name: "团队配音.mp3" } as const;
  await flow.takeSound({ ...asset, projectId: "another" });
  expect(flow.error()).toBe("配音不属于当前项目");
  expect(flow.choices().audioId).toBe(sound?.id);
  // Consent is given first so that its loss can be seen: it held for the earlier sound and not for
  // the one just taken.
  await flow.agree();
  await flow.takeSound({ ...asset, projectId: project?.id ?? "" });
  expect(flow.choices()).toMatchObject({ audioId: "sound", consent: false });
  // The request remembers the new sound by name and without consent, so reopening from it can't
  // bring the old permission back.
  expect(flow.request.store.getState().request?.selection).toMatchObject({
    authorized: false,
    audioName: "团队配音.mp3",
  });
});
