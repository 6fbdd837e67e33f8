import { randomUUID } from "node:crypto";
import { setImmediate as turn } from "node:timers/promises";
import { guestMember } from "@/desktop/testing/guestMember";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../../service";
import { control } from "../../testing/signIn";
import { openSocket, upgradeWebSocket } from "../../testing/sockets";

const service = createService({ now: Date.now, painter: quickPainter, upgradeWebSocket });
const loud = Buffer.from(
  Int16Array.from({ length: 1600 }, (_, at) => (at % 2 ? 6000 : -6000)).buffer,
);

/** Someone in another's team, with a call that was agreed to. */
async function openCall() {
  const { guest, dismiss } = await guestMember(service);
  const { teamId } = guest;
  const requestId = randomUUID();
  const ask = async (path: string, fields = {}) =>
    (await guest.call(`mobile/realtime/${path}`, { teamId, ...fields })).value;
  const { quoteToken } = await ask("quote");
  await ask("submit", { requestId, quoteToken });
  const { path, protocols } = await ask(`requests/${requestId}/ticket`);

  async function dial() {
    const socket = openSocket(service, `wss://account.tarvo.test${path}`, protocols);
    for (let time = 0; time < 20; time += 1) await turn();
    return socket;
  }
  async function charged() {
    const { entries } = await control(service, `ledger?teamId=${teamId}`);
    return entries.find(({ kind }: { kind: string }) => kind === "charge")?.points;
  }
  return { dismiss, dial, charged };
}

test("a call ends when its caller is taken out of the team", async () => {
  const { dismiss, dial, charged } = await openCall();
  const socket = await dial();
  const speak = async () => {
    for (let moment = 0; moment < 20 && socket.readyState === 1; moment += 1)
      socket.send(JSON.stringify({ type: "audio", pcm: loud.toString("base64") }));
    await turn();
  };
  await speak();
  expect(socket.readyState).toBe(1);
  await dismiss();
  await speak();
  expect([socket.readyState, await charged()]).toEqual([3, 0.2]);
});

test("who was taken out of the team before the line was open is not let in", async () => {
  const { dismiss, dial } = await openCall();
  await dismiss();
  expect((await dial()).readyState).toBe(3);
});
