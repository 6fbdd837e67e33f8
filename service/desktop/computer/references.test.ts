import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import { addPortrait } from "@/avatars/testing/avatarFiles";
import { referenceHistory, referenceTask } from "@/desktop/references/referenceRecords";
import { pairedMember } from "@/desktop/testing/pairedMember";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../../service";
import { control } from "../../testing/signIn";

let canSpeak = true;
const service = createService({
  now: Date.now,
  painter: {
    draw: (job) =>
      job.kind === "speaker"
        ? Promise.resolve(Buffer.from(String(canSpeak)))
        : quickPainter.draw(job),
  },
});
const turn = (change: object) => control(service, "desktop", change);
const pass = (advanceMs: number) => control(service, "clock", { advanceMs });

async function openMember() {
  const { call, teamId, device, phone } = await pairedMember(service);
  const token = device.secrets.get("tarvo.mobile.session.v1") ?? "";
  const { id: fileId } = await addPortrait(service, token, teamId);
  const projectId = `project-sample-${teamId}-avatar_reference-1`;
  const root = "mobile/avatar-references";
  const wish = { teamId, projectId, fileId, name: "店长", consent: true };

  /** As the app reads it. */
  const read = (value: unknown, requestId: string) =>
    referenceTask(value, teamId, { requestId, projectId, fileId });
  const send = async (requestId: string, path = "") =>
    read((await call(root + path, { ...wish, requestId })).value, requestId);
  const look = async (requestId: string) =>
    read((await call(`${root}/${requestId}?teamId=${teamId}`)).value, requestId);

  /** What it has come to once the computer has looked at the file. */
  async function end(requestId: string) {
    for (let time = 0; time < 1000; time += 1) {
      const task = await look(requestId);
      if (task.status !== "preparing") return task;
      await wait(10);
    }
    throw new Error("never ended");
  }
  async function list() {
    const query = `teamId=${teamId}&projectId=${projectId}&page=1`;
    const { value } = await call(`${root}?${query}`);
    return referenceHistory(value, teamId, projectId, 1).items.map(({ status }) => status);
  }
  return { call, teamId, projectId, phone, send, look, end, list };
}

test("a likeness is kept while the computer is on, and joins its avatars once", async () => {
  const { send, look, end, list, call, teamId, projectId } = await openMember();
  const requestId = randomUUID();
  await turn({ isOn: false });
  expect((await send(requestId)).status).toBe("submitting");
  await pass(60_000);
  expect(await look(requestId)).toMatchObject({
    status: "submitting",
    message: "电脑当前离线，开机后自动继续",
  });
  await turn({ isOn: true });
  await pass(1000);
  expect((await send(requestId)).status).toBe("transferring");
  await pass(1000);
  expect((await look(requestId)).status).toBe("preparing");
  const { status, model } = await end(requestId);
  expect([status, model?.kind, model?.name]).toEqual(["ready", "image", "店长"]);
  expect((await send(requestId, `/${requestId}/cancel`)).model).toEqual(model);
  expect(await list()).toEqual(["ready"]);

  const question = randomUUID();
  const ask = { teamId, requestId: question, action: "catalogue", projectId };
  await call("mobile/desktop/requests", { ...ask, capabilityId: "avatar_reference" });
  await pass(1000);
  const { value } = (await call(`mobile/desktop/requests/${question}?teamId=${teamId}`)).value;
  expect(value.avatars).toContainEqual({ ...model, projectId });
});

test("what was interrupted goes on when the user wants it, or stops", async () => {
  const { send, end, look, list } = await openMember();
  const [first, second, third] = [randomUUID(), randomUUID(), randomUUID()];
  await turn({ mishap: "interrupted" });
  expect((await send(first)).status).toBe("retry");
  expect((await send(first, `/${first}/retry`)).status).toBe("submitting");
  await pass(2000);
  expect((await end(first)).status).toBe("ready");

  await send(second);
  await turn({ isOn: false });
  expect((await send(second, `/${second}/cancel`)).status).toBe("stopping");
  expect((await look(second)).status).toBe("cancelled");
  await turn({ isOn: true });

  // A stop that comes first counts for what comes later.
  expect((await send(third, `/${third}/cancel`)).status).toBe("cancelled");
  expect((await send(third)).status).toBe("cancelled");
  expect(await list()).toEqual(["cancelled", "cancelled", "ready"]);
});

test("a refusal is an outcome that says why", async () => {
  const { send, end, call, teamId, projectId } = await openMember();
  const requestId = randomUUID();
  canSpeak = false;
  await send(requestId);
  await pass(2000);
  expect(await end(requestId)).toMatchObject({
    status: "cancelled",
    message: "图片里没有看到清晰的正脸，请换一张人物正对镜头的照片。",
  });
  canSpeak = true;
  const wish = { teamId, projectId, fileId: 999_999, name: "店长", consent: true };
  const { status, value } = await call("mobile/avatar-references", {
    ...wish,
    requestId: randomUUID(),
  });
  expect([status, value.status, value.message]).toEqual([200, "cancelled", expect.any(String)]);
});
