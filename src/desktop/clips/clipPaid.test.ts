import { createService } from "@service/service";
import { killSweep, usualMishaps } from "@/core/testing/killSweep";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { RelayPlace } from "../relay/relayRecords";
import { pass, planMaker } from "../testing/planMaker";

const service = createService({ now: Date.now, painter: quickPainter });

async function plan(place: RelayPlace) {
  const { createClipFlow } = await import("./clipFlow");
  const flow = createClipFlow(place);
  const { getState } = flow.store;
  await flow.open();
  if (flow.request.store.getState().state === "unconfirmed") await flow.abandon();
  if (!getState().draft && !flow.request.store.getState().request?.input) {
    await flow.readProjects();
    await pass();
    await flow.choose(getState().catalogue?.projects[0]?.id ?? "");
    await pass();
    for (const { id } of getState().catalogue?.media.slice(0, 6) ?? []) flow.toggle(id);
    const voiceId = getState().catalogue?.voices[0]?.id;
    flow.change({ voiceId, prompt: "介绍明前龙井，清明前手工采摘，回甘持久" });
    await flow.plan();
  }
  await pass();
  flow.close();
  return getState().draft?.requestId;
}

/** For the text, the voice and the film. */
const price = 4;
const ceilings = { basic: "5", aigc: "0" };
const createMaker = () => planMaker(service, { capabilityId: "ai_compose", plan, ceilings, price });

test("a clip is planned, agreed to, made and paid once, whatever goes wrong", async () => {
  expect(await killSweep(createMaker, usualMishaps)).toEqual([]);
});
