/*
 * Drives the avatar flow from opening to a plan, and hands that run to a sweep of mishaps that has
 * to come back with an empty list. A run may open on a request that an earlier one left stored, so
 * it looks at where the flow stands before it taps further.
 */
import { createService } from "@service/service";
import { killSweep, usualMishaps } from "@/core/testing/killSweep";
import { quickPainter } from "@/paid/testing/quickPainter";
import type { RelayPlace } from "../relay/relayRecords";
import { pass, planMaker } from "../testing/planMaker";

const service = createService({ now: Date.now, painter: quickPainter });

/** Taps what leads on from where the page stands. */
async function plan(place: RelayPlace) {
  const { createAvatarFilmFlow } = await import("./avatarFilmFlow");
  const flow = createAvatarFilmFlow(place);
  const { getState } = flow.store;
  const isInDoubt = () => flow.request.store.getState().state === "unconfirmed";
  // The flow refuses a new request until the last one is completed or expired, so one in doubt is
  // sent again first.
  const settle = async () => {
    if (isInDoubt()) await flow.resend();
    await pass();
  };
  await flow.open();
  await settle();
  // Opening queries a stored request, which may already have brought the plan; then nothing is
  // chosen again.
  if (!getState().draft) {
    await flow.openProjects();
    await settle();
    // Without a list the empty id drops out of the request, which then asks for the projects.
    await flow.choose(getState().catalogue?.projects[0] ?? { id: "", name: "" });
    await settle();
    const [face] = getState().catalogue?.avatars ?? [];
    const [sound] = getState().catalogue?.media ?? [];
    if (face && sound) {
      flow.chooseAvatar(face);
      flow.chooseAudio(sound);
      await flow.agree();
      await flow.plan();
      await settle();
    }
  }
  flow.close();
  return getState().draft?.requestId;
}

/** Two for each of the nine seconds of the first sound. */
const price = 18;
const ceilings = { basic: "0", aigc: String(price) };

test("a face speaks a sound in one film that is paid once, whatever goes wrong", async () => {
  const createMaker = () =>
    planMaker(service, { capabilityId: "digital_avatar", plan, ceilings, price });
  expect(await killSweep(createMaker, usualMishaps)).toEqual([]);
});
