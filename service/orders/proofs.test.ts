import { newSession } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { Job } from "../../studio/studio";
import { createService } from "../service";
import { caller, control } from "../testing/signIn";
import { orders } from "../testing/workTeam";

const drawn: Job[] = [];
const painter = {
  async draw(job: Job) {
    drawn.push(job);
    return quickPainter.draw(job);
  },
};

async function openTeam() {
  const service = createService({ now: Date.now, painter });
  const call = caller(service, await newSession(service));
  const stranger = caller(service, await newSession(service));
  const { teamId } = (await call("commerce/workspace")).value;

  async function price({ path, ...fields }: { path: string; topic?: string }) {
    const { quoteToken } = (await call(`mobile/${path}/quote`, { teamId, ...fields })).value;
    return {
      proof: async (isOther = false) => (await call("mobile/proof", { quoteToken, isOther })).value,
      order: async () =>
        (
          await call(`mobile/${path}/submit`, {
            teamId,
            requestId: crypto.randomUUID(),
            quoteToken,
          })
        ).value,
      steal: () => stranger("mobile/proof", { quoteToken }),
    };
  }
  return { price, ledger: () => control(service, `ledger?teamId=${teamId}`) };
}

const moments = {
  path: "writing",
  profileId: 146,
  model: "qwen-plus",
  topic: "周末去露营，看到了满天星星",
};

test("a text goes on as its proof began, also when its user wanted another one", async () => {
  const { price, ledger } = await openTeam();
  const { proof, order } = await price(moments);
  const first = await proof();
  const second = await proof(true);
  expect(second.text).not.toBe(first.text);
  expect(await proof()).toEqual(second);
  expect((await ledger()).entries).toEqual([]);

  const { content } = await order();
  const told = content.split("\n");
  for (const [at, line] of second.text.split("\n").entries())
    expect(told[at].startsWith(line.replace("…", ""))).toBe(true);
  expect(content.length).toBeGreaterThan(second.text.length);
});

test("another text is offered only where there is one", async () => {
  const { price } = await openTeam();
  const sum = { ...moments, profileId: 184, topic: "B2到B20的总和" };
  const hasOthers = async (wish: typeof moments) => (await (await price(wish)).proof()).hasOthers;
  expect(await Promise.all([moments, sum].map(hasOthers))).toEqual([true, false]);
});

test.each(["drawing", "film"] as const)(
  "a proof shows the very %s that is ordered",
  async (kind) => {
    drawn.length = 0;
    const { price } = await openTeam();
    const { proof, order } = await price(orders[kind]);
    expect((await proof(true)).picture).toMatch(/^data:image\/jpeg;base64,/);
    await order();
    await jest.advanceTimersByTimeAsync(5000);
    const [shown, ordered] = drawn
      .map((job) => (job.kind === "strip" && "kind" in job.of ? job.of : job))
      .filter((job) => job.kind === kind);
    expect(shown).toEqual(ordered);
  },
);

test("nobody sees what others are about to order", async () => {
  const { price } = await openTeam();
  const { steal } = await price(moments);
  expect((await steal()).status).toBe(409);
});
