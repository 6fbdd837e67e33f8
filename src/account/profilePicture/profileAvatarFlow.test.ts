import { createCanvas } from "@napi-rs/canvas";
import { createService } from "@service/service";
import { caller, control, openSession } from "@service/testing/signIn";
import { killSweep, type User } from "@/core/testing/killSweep";
import { createDevice, type Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { ProfileAvatarFlow } from "./profileAvatarFlow";

const service = createService({ now: Date.now });
let people = 0;

const avatarPath = "mobile/profile/avatar";

function photo(colour: string) {
  const canvas = createCanvas(60, 40);
  const context = canvas.getContext("2d");
  context.fillStyle = colour;
  context.fillRect(0, 0, 60, 40);
  return {
    name: "照片.png",
    type: "image/png",
    content: new Uint8Array(canvas.toBuffer("image/png")),
  };
}
const red = photo("#c03020");
const green = photo("#208040");

async function newUser(network: Device["network"] = (request) => service.fetch(request)) {
  people += 1;
  const token = await openSession(service, `1365555${String(people).padStart(4, "0")}`);
  const device = createDevice(network);
  device.secrets.set("tarvo.mobile.session.v1", token);
  const profile = async () => (await caller(service, token)("mobile/profile")).value;
  return { device, profile };
}

/** Opens the page on a phone that has just been started. */
async function openPage() {
  const { restoreSession, session } = await import("@/core/session/session");
  const { request } = await import("@/core/net/accountClient");
  const { createProfileAvatarFlow } = await import("./profileAvatarFlow");
  await restoreSession();
  await request("session");
  const onChanged = jest.fn(async () => {});
  const flow = createProfileAvatarFlow(session.accountId, onChanged);
  await flow.open();
  return {
    flow,
    onChanged,
    state: flow.store.getState,
    error: () => flow.steps.state.getState().error,
  };
}

test("a picture is saved, shown on another phone, and given up again", async () => {
  const { device, profile } = await newUser();
  startPhone(device);
  const { flow, onChanged, state } = await openPage();
  device.offers.push(red);
  await flow.choose();
  expect(state().picked?.uri).toMatch(/^data:image\/jpeg;base64,/);
  expect([...device.files.keys()]).toEqual([]);
  await flow.save("image");
  expect(state().outcome).toMatchObject({ state: "saved", isCurrent: true, appliedVersion: 1 });
  expect(onChanged).toHaveBeenCalledTimes(1);
  const { url } = (await profile()).avatar;
  expect((await device.network(new Request(url))).headers.get("Content-Type")).toBe("image/jpeg");

  flow.chooseAnew();
  await flow.save("reset");
  expect((await profile()).avatar).toEqual({ version: 2, custom: false, available: true });
  expect((await device.network(new Request(url))).status).toBe(404);
});

test("a save that another phone has overtaken changes nothing, and the next one counts", async () => {
  const { device, profile } = await newUser();
  startPhone(device);
  const first = await openPage();
  const second = await openPage();
  device.offers.push(red, green);
  await first.flow.choose();
  await second.flow.choose();
  await first.flow.save("image");
  await second.flow.save("image");
  expect(second.state().outcome?.state).toBe("conflict");
  expect((await profile()).avatar.version).toBe(1);

  device.offers.push(green);
  await second.flow.choose();
  await second.flow.save("image");
  expect(second.state().outcome?.state).toBe("saved");
});

test("after a restart a save is only asked about, and takes no other picture", async () => {
  const { device, profile } = await newUser();
  await control(service, "faults", { method: "POST", path: avatarPath, kind: "lost" });
  const dying = startPhone(device);
  const { flow } = await openPage();
  device.offers.push(red, green, red);
  await flow.choose();
  await flow.save("image");
  dying.kill();

  startPhone(device);
  const page = await openPage();
  expect([page.state().pending?.action, (await profile()).avatar.version]).toEqual(["image", 0]);
  await page.flow.choose();
  expect(page.error()).toBe("所选图片与原保存操作不一致，请先关闭原操作后重新选择");
  await page.flow.choose();
  await page.flow.save("image");
  expect([page.state().outcome?.state, page.state().pending]).toEqual(["saved", undefined]);
});

test("a save that the service still works on is followed on every phone", async () => {
  const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  const save = { requestId, action: "reset", expectedVersion: 0 };
  const { device } = await newUser(async (request) => {
    const reply = await service.fetch(request.clone());
    if (!request.url.endsWith("mobile/profile")) return reply;
    const profile = await reply.json();
    const running = { ...save, accountId: profile.id, sourceHash: "", state: "processing" };
    const activeRequest = { ...running, appliedVersion: 0, isCurrent: false };
    return Response.json({ ...profile, avatar: { ...profile.avatar, activeRequest } });
  });
  startPhone(device);
  const { flow, state } = await openPage();
  expect(state().pending?.requestId).toBe(requestId);
  await flow.closeRequest();
  expect([state().outcome?.state, state().pending]).toEqual(["cancelled", undefined]);
});

test("a photo that is too large is refused, and nothing of it stays", async () => {
  const { device } = await newUser();
  startPhone(device);
  const { flow, state, error } = await openPage();
  const content = new Uint8Array(Buffer.concat([red.content, Buffer.alloc(20 * 1024 ** 2)]));
  device.offers.push({ ...red, content });
  await flow.choose();
  expect(error()).toBe("请选择20MB以内、尺寸适中的图片");
  expect([state().picked, device.files.size]).toEqual([undefined, 0]);
});

type Tap = (flow: ProfileAvatarFlow, device: Device) => Promise<unknown>;

const sendAgain: Tap = async (flow, device) => {
  device.offers = [red];
  await flow.choose();
  await flow.save("image");
};

test.each<[string, Tap]>([
  ["sends a lost save again", sendAgain],
  ["gives a lost save up", (flow) => flow.closeRequest()],
])("whatever goes wrong, a user who %s knows what became of the picture", async (_, ifLost) => {
  expect(await killSweep(() => avatarUser(ifLost))).toEqual([]);
});

/** Wants a new picture, and taps what the page offers until its end is known. */
async function avatarUser(ifLost: Tap): Promise<User> {
  const { device: prepared, profile } = await newUser();
  let seen: string | undefined;
  let taps = 0;

  async function visit(device: Device) {
    const { recoverNativeCache } = await import("@/core/media/nativeCache");
    await recoverNativeCache();
    const { flow, state } = await openPage();
    while (state().isReady && !seen && taps < 20) {
      taps += 1;
      const { avatar, pending, outcome } = state();
      if (!pending && outcome) seen = outcome.state;
      else if (!avatar) await flow.readProfile();
      else if (!pending && avatar.custom) seen = "saved";
      else if (!pending) await sendAgain(flow, device);
      else if (!(await flow.query())) await ifLost(flow, device);
    }
    flow.close();
  }

  return {
    network: prepared.network,
    async use(device, isOn) {
      device.secrets = prepared.secrets;
      while (!seen && isOn() && taps < 20) {
        taps += 1;
        await visit(device).catch(() => {});
      }
    },
    async complaint() {
      const { version } = (await profile()).avatar;
      const isTold = version === 1 ? seen === "saved" : version === 0 && seen === "cancelled";
      return isTold ? undefined : `version ${version}, and the user saw "${seen}"`;
    },
  };
}
