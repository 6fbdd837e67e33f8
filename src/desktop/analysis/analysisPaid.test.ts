/*
 * Gives `killSweep` a maker whose `plan` can be run again after a broken attempt: it goes on with
 * a stored request and fills in the form only if there is none. The sweep has to return an empty
 * list.
 */
import { createService } from "@service/service";
import { killSweep, usualMishaps } from "@/core/testing/killSweep";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { RelayPlace } from "../relay/relayRecords";
import { pass, planMaker } from "../testing/planMaker";

const service = createService({ now: Date.now, painter: quickPainter });

async function plan(place: RelayPlace) {
  const { createAnalysisFlow } = await import("./analysisFlow");
  const flow = createAnalysisFlow(place);
  const { getState } = flow.store;
  await flow.open();
  await pass();
  // An unconfirmed request is sent again under its own id before anything else is considered.
  if (flow.request.store.getState().state === "unconfirmed") await flow.resend();
  // A stored request, even without its plan yet, rules out another proposal, which would be a
  // second request.
  if (!getState().plan && !flow.request.store.getState().request) {
    await flow.chooseProject(getState().catalogue?.projects[0]?.id ?? "");
    await pass();
    const [video] = getState().catalogue?.media ?? [];
    if (video) await flow.chooseVideo(video);
    await flow.propose();
  }
  await pass();
  flow.close();
  return getState().plan?.requestId;
}

/** For the scenes, the pictures and the words. */
const price = 3;
const ceilings = { basic: "5", aigc: "0" };
const createMaker = () =>
  planMaker(service, { capabilityId: "intelligent_analysis", plan, ceilings, price });

test("a film is taken apart and paid once, whatever goes wrong", async () => {
  expect(await killSweep(createMaker, usualMishaps)).toEqual([]);
});
