import { createService } from "@service/service";
import { caller, control, openSession } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import { createDevice, type Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

type Service = ReturnType<typeof createService>;

const before = "13655550123";
const after = "13755550123";
const sessionKey = "tarvo.mobile.session.v1";
const minute = 60_000;

async function signedIn(service: Service, network?: Device["network"]): Promise<Device> {
  const device = createDevice(network ?? ((request) => service.fetch(request)));
  device.secrets.set(sessionKey, await openSession(service, before));
  await control(service, "clock", { advanceMs: minute });
  return device;
}

/** Opens the page on a phone that has just been started. */
async function openPage() {
  const { restoreSession, session } = await import("@/core/session/session");
  const { request } = await import("@/core/net/accountClient");
  const { createPhoneChangeFlow } = await import("./phoneChangeFlow");
  await restoreSession();
  await request("session");
  const onChanged = jest.fn(async () => {});
  const flow = createPhoneChangeFlow(session.accountId, onChanged);
  await flow.open();
  const error = () => flow.steps.state.getState().error;
  return { flow, onChanged, state: flow.store.getState, error };
}

const codeOf = async (service: Service, phone: string) =>
  (await control(service, `codes?phone=${phone}`)).code;

const receiptIn = ({ secrets }: Device) => [...secrets.keys()].filter((key) => key !== sessionKey);

test("moves the account to the new number, and signs the other phone out", async () => {
  const service = createService({ now: Date.now });
  const other = await signedIn(service);
  const device = await signedIn(service);
  startPhone(device);
  const { flow, onChanged, state } = await openPage();
  flow.setPhone(after);
  await flow.begin();
  expect(state().outcome).toMatchObject({ stage: "verify_old", newPhoneMasked: "137****0123" });
  await flow.sendCode("old");
  flow.setCode(await codeOf(service, before));
  await flow.verify("old");
  await flow.sendCode("new");
  flow.setCode(await codeOf(service, after));
  await flow.verify("new");
  expect(state().outcome).toMatchObject({ stage: "changed", phoneMatchesCurrent: true });
  await flow.query();
  expect([onChanged.mock.calls.length, receiptIn(device)]).toEqual([1, []]);

  const again = caller(service, await openSession(service, after));
  const { id } = (await again("session")).value.user;
  expect((await again("mobile/phone-change")).value).toMatchObject({ accountId: id });
  startPhone(other);
  await expect(openPage()).rejects.toThrow("登录已失效，请重新登录");
  expect(other.secrets.size).toBe(0);
});

test("a number that is taken leaves the user free to name another", async () => {
  const service = createService({ now: Date.now });
  const device = await signedIn(service);
  startPhone(device);
  const { flow, state, error } = await openPage();
  flow.setPhone("13800000001");
  await flow.begin();
  expect([error(), state().pending]).toEqual(["该手机号已绑定其他账号", undefined]);
  flow.setPhone(after);
  await flow.begin();
  expect(state().outcome?.stage).toBe("verify_old");
});

test("after a wrong code the page knows how many attempts are left", async () => {
  const service = createService({ now: Date.now });
  startPhone(await signedIn(service));
  const { flow, state, error } = await openPage();
  flow.setPhone(after);
  await flow.begin();
  await flow.sendCode("old");
  flow.setCode((await codeOf(service, before)) === "111111" ? "222222" : "111111");
  await flow.verify("old");
  expect([error(), state().outcome?.send?.attemptsLeft]).toEqual(["验证码不正确，请核对后重试", 4]);
});

test("coming back with the code from a message locks nothing and loses no step", async () => {
  const service = createService({ now: Date.now });
  const device = await signedIn(service);
  startPhone(device);
  const { flow, state, error } = await openPage();
  const { changeForeground } = await import("@/platform/testing/foreground");
  const { isUserBusy } = await import("@/core/flow/steps");
  flow.setPhone(after);
  await flow.begin();
  await flow.sendCode("old");

  const { network } = device;
  let answer = () => {};
  const slow = new Promise<void>((resolve) => {
    answer = resolve;
  });
  device.network = async (request) => {
    if (request.method === "GET") await slow;
    return network(request);
  };
  changeForeground(true);
  expect(flow.steps.state.getState()).toMatchObject({ busy: true, timed: true });
  expect(isUserBusy(flow.steps.state.getState())).toBe(false);
  flow.setCode(await codeOf(service, before));
  const verified = flow.verify("old");
  answer();
  await verified;
  expect([state().outcome?.stage, error()]).toEqual(["verify_new", ""]);
});

test("another phone can only close a change, and needs its number for more", async () => {
  const service = createService({ now: Date.now });
  const first = await signedIn(service);
  const second = await signedIn(service);
  startPhone(first);
  const begun = await openPage();
  begun.flow.setPhone(after);
  await begun.flow.begin();

  startPhone(second);
  const { flow, state, error } = await openPage();
  expect(state()).toMatchObject({ outcome: { sessionMatches: false }, phone: "" });
  await flow.sendCode("old");
  expect(error()).toBe("请先核对原目标手机号");
  flow.setPhone("13755550129");
  await flow.begin();
  expect(error()).toBe("新手机号与原换绑操作不一致，请核对后重试");
  await flow.closeChange();
  expect([state().outcome?.stage, receiptIn(second)]).toEqual(["cancelled", []]);
});

test("only a test environment tells its code", async () => {
  const service = createService({ now: Date.now });
  let environment = "isolated-fixture";
  const network = async (request: Request) => {
    const reply = await service.fetch(request);
    if (!request.url.endsWith("send-old")) return reply;
    const headers = { Date: reply.headers.get("Date") ?? "", "x-tarvo-environment": environment };
    return Response.json({ ...(await reply.json()), devCode: "123456" }, { headers });
  };
  startPhone(await signedIn(service, network));
  const { flow, state } = await openPage();
  flow.setPhone(after);
  await flow.begin();
  await flow.sendCode("old");
  expect(state().testCode).toBe("123456");
  environment = "production";
  await control(service, "clock", { advanceMs: minute });
  await flow.sendCode("old");
  expect(state().testCode).toBeUndefined();
});

const shared = createService({ now: Date.now });
let people = 0;

/** Wants the new number, or gives it up at the last step; taps what the page offers. */
async function movingUser(isSure: boolean): Promise<User> {
  people += 1;
  const middle = String(people).padStart(4, "0");
  const [before, after] = [`136${middle}0123`, `137${middle}0123`];
  const token = await openSession(shared, before);
  const phoneOf = async () => (await caller(shared, token)("mobile/profile")).value.phone;
  let seen: string | undefined;
  let taps = 0;

  async function visit(isOn: () => boolean) {
    const { flow, state } = await openPage();
    while (isOn() && !seen && taps < 60) {
      taps += 1;
      await control(shared, "clock", { advanceMs: minute });
      const { options, pending: receipt, outcome: change, isReady } = state();
      const phase = change?.stage === "verify_new" ? "new" : "old";
      if (change && !change.stage.startsWith("verify")) seen = change.stage;
      else if (!isReady || !options) await flow.reload();
      else if (!receipt && options.phoneMasked === "137****0123") seen = "changed";
      else if (!receipt) {
        flow.setPhone(after);
        await flow.begin();
      } else if (!change) {
        if (!(await flow.query())) await flow.begin();
      } else if (receipt.closing || (phase === "new" && !isSure)) await flow.closeChange();
      else if (await flow.sendCode(phase)) {
        flow.setCode(await codeOf(shared, phase === "new" ? after : before));
        await flow.verify(phase);
      }
    }
    flow.close();
  }

  return {
    network: (request) => shared.fetch(request),
    async use(device, isOn) {
      device.secrets.set(sessionKey, token);
      while (isOn() && !seen && taps < 60) {
        taps += 1;
        await visit(isOn).catch(() => {});
      }
    },
    async complaint(device) {
      const phone = await phoneOf();
      const isRight = isSure
        ? phone === "137****0123" && seen === "changed"
        : phone === "136****0123" && seen === "cancelled";
      // What a lost answer left is cleared up at the next visit.
      device.mishap = undefined;
      startPhone(device);
      await openPage();
      const left = receiptIn(device);
      return isRight && left.length === 0 ? undefined : `${phone}, "${seen}", left: ${left}`;
    },
  };
}

test.each([
  ["wants the new number has it", true],
  ["gives it up keeps the old one", false],
])("whatever goes wrong, who %s", async (_, isSure) => {
  expect(await killSweep(() => movingUser(isSure))).toEqual([]);
});
