import type { Family } from "@service/orders/family";
import { createService } from "@service/service";
import { addFile } from "@service/testing/addFile";
import { caller, control } from "@service/testing/signIn";
import type { Steps } from "@/core/flow/steps";
import { killSweep, type User, usualMishaps } from "@/core/testing/killSweep";
import type { CloudFile } from "@/library/cloudRecords";
import { newSession, openApp, picture, signedInDevice } from "@/library/testing/member";
import type { Device, Mishap } from "@/platform/testing/device";
import { quickPainter } from "./quickPainter";

interface Result {
  status: string;
  archive?: { status: string };
}

interface PaidFlow {
  store: { getState(): { ready: boolean; quote?: unknown; receipt?: unknown; task?: Result } };
  steps: Steps;
  open(): Promise<unknown>;
  close(): void;
  getQuote(): Promise<unknown>;
  setConsent(consent: boolean): void;
  confirm(): Promise<unknown>;
  query(): Promise<boolean>;
  retrySubmit(): Promise<unknown>;
}

type Tap<Flow> = (flow: Flow) => Promise<unknown>;
type Member = Awaited<ReturnType<typeof openApp>>;

interface Errand<Flow> {
  /** The service's half of a tool that only tests have. */
  tools?: Family[];
  /** Opens the tool in an app that has just started. */
  open(member: Member): Promise<Flow>;
  /** Gives the team what it needs beforehand, and the file for the form. Otherwise that is a picture. */
  stock?(service: Service, token: string, teamId: number): Promise<CloudFile>;
  /** Fills in the form. The file is one that the team has in its library. */
  fill(flow: Flow, file: CloudFile): unknown;
  /** What closes a request that never arrived. */
  giveUp: Tap<Flow>;
  /** What is left to do when nothing moves any more. */
  finish: Tap<Flow>;
  /** Its results go to the library only when the user asks for it, which costs nothing. */
  staysOutside?: true;
  /** What may go wrong: "all" for the first tool on an engine, and usually less for the others. */
  worthTrying?: Mishap[] | "all";
  /** What it makes is no file. */
  makesNoFile?: true;
}

const addPicture: NonNullable<Errand<unknown>["stock"]> = (service, token, teamId) =>
  addFile(service, token, teamId, { name: "原图.png", content: picture() });

type Service = ReturnType<typeof createService>;

/** Whatever goes wrong: one charge and one result, or no charge and a user who was told. */
export function testPaidOnce<Flow extends PaidFlow>(name: string, errand: Errand<Flow>) {
  const service = createService({ now: Date.now, painter: quickPainter, tools: errand.tools });

  test(`${name} is paid once, whether a lost request is sent again or given up`, async () => {
    const sendAgain = (flow: Flow) => flow.retrySubmit();
    const createUser = () => createBuyer(service, errand, sendAgain, errand.giveUp);
    expect(await killSweep(createUser, errand.worthTrying ?? usualMishaps)).toEqual([]);
  });
}

interface Entry {
  requestId: string;
  kind: string;
}

const patience = 60;

/** Wants one result from a paid tool, and taps what the page offers until it is there. */
async function createBuyer<Flow extends PaidFlow>(
  service: Service,
  errand: Errand<Flow>,
  ifLost: Tap<Flow>,
  otherwise?: Tap<Flow>,
): Promise<User> {
  const token = await newSession(service);
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const { stock = addPicture } = errand;
  const file = await stock(service, token, teamId);
  const before = await property();
  const { network, secrets } = signedInDevice(service, token);
  const aim = errand.staysOutside ? "completed" : "ready";
  let taps = 0;
  let seen = "nothing";
  let isDone = false;
  let hasLost = false;

  async function use(device: Device, isOn: () => boolean) {
    device.secrets = secrets;
    for (; !isDone && isOn() && taps < patience; taps += 1) {
      // Where the app can't start, or only opening the page again helps, the user does that.
      await visit(isOn).catch(() => {});
    }
  }

  async function visit(isOn: () => boolean) {
    const flow = await errand.open(await openApp());
    await flow.open();
    while (flow.store.getState().ready && !isDone && isOn() && taps < patience) {
      taps += 1;
      if (!(await tap(flow))) break;
    }
    flow.close();
  }

  /** Does the next thing that the page offers. False when nothing more can be had from this page. */
  async function tap(flow: Flow): Promise<boolean> {
    const { receipt, quote, task } = flow.store.getState();
    const isSettled = seen === aim || seen === "cancelled";
    if (!receipt && isSettled) isDone = true;
    else if (!receipt && !quote) {
      await errand.fill(flow, file);
      await flow.getQuote();
    } else if (!receipt) {
      flow.setConsent(true);
      await flow.confirm();
    } else if (!task || task.status === "not_submitted") {
      if (!task && (await flow.query())) return true;
      hasLost = true;
      await ifLost(flow);
    } else if (flow.steps.state.getState().failed) return flow.query();
    else await watch(flow, task);
    return true;
  }

  async function watch(flow: Flow, task: Result) {
    seen = task.archive?.status ?? task.status;
    await jest.advanceTimersByTimeAsync(3_000);
    await idle(flow.steps);
    const hasMoved = flow.store.getState().task !== task || flow.steps.state.getState().failed;
    if (!hasMoved) await errand.finish(flow);
  }

  /** What the team has paid for, and the files in its library. */
  async function property() {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    // One that has two prices stands there twice.
    const requestsWith = (kind: string): string[] => [
      ...new Set<string>(
        entries
          .filter((entry: Entry) => entry.kind === kind)
          .map(({ requestId }: Entry) => requestId),
      ),
    ];
    // What is still reserved will be charged. A part can come back from what cost less than its price.
    const charged = requestsWith("charge");
    const returned = requestsWith("return").filter((requestId) => !charged.includes(requestId));
    const charges = requestsWith("reserve").length - returned.length;
    const folder = `workspaceId=${teamId}&parentId=${file.parentId}`;
    const { total } = (await call(`mobile/cloud-library/files?${folder}`)).value;
    return { charges, files: total };
  }

  async function complaint() {
    const now = await property();
    const charges = now.charges - before.charges;
    const results = now.files - before.files;
    const isCounted = !errand.staysOutside && !errand.makesNoFile;
    const isTold = charges === 1 ? seen === aim : charges === 0 && seen === "cancelled";
    if (isDone && isTold && (!isCounted || results === charges)) return undefined;
    return `${charges} charges, ${results} results, and the user saw "${seen}"`;
  }

  return {
    network,
    use,
    complaint,
    otherwise: () => (hasLost && otherwise ? createBuyer(service, errand, otherwise) : undefined),
  };
}

/** Waits for the end of a step that the page started by itself. */
export const idle = ({ state }: Steps) =>
  new Promise<void>((resolve) => {
    const look = () => {
      if (!state.getState().busy) resolve();
    };
    state.subscribe(look);
    look();
  });
