/*
 * Runs a service with a quick painter and calls it as phones do, to pin down how stories behave
 * under simultaneous requests and who may open them. Each test opens a team of its own and orders
 * a plan through `planStory`, whose request id the create call then needs. The ids of tab, mode,
 * style and proportion come from the catalogue, so they follow it when it changes.
 */
import { randomUUID } from "node:crypto";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../../service";
import { signIn } from "../../testing/signIn";
import { storyTabs } from "./options";

const [tab] = storyTabs;
const [mode] = tab?.configList ?? [];
const story = {
  root: 339,
  insId: tab?.insId,
  modeId: mode?.id,
  styleId: mode?.styleList[0]?.id,
  content: "老魏在街边收摊。一个小女孩站在对面看了很久。",
};
const speech = { speechRate: 1, pitchRate: 0 };
const settings = {
  proportionId: mode?.proportionList[0]?.id,
  audio: { mode: "none", ...speech },
  composition: {
    subtitleId: 0,
    subtitlePosition: "bottom",
    fontSize: 20,
    bgmId: 0,
    bgmVolume: 0.5,
  },
};

/** Two members of one team, each with a way to call. */
async function openTeam() {
  const service = createService({ now: Date.now, painter: quickPainter });
  const join = async (phone: string) => {
    const call = await signIn(service, phone);
    return (path: string, fields: object) => call(`mobile/${path}`, { teamId: 1, ...fields });
  };
  return { maker: await join("13800000001"), colleague: await join("13900000101") };
}

type Call = Awaited<ReturnType<typeof openTeam>>["maker"];

/**
 * A plan is quoted first, and the token of that quote is what gets submitted.
 */
async function planStory(call: Call): Promise<string> {
  const order = { profileId: story.insId, model: "qwen-plus", topic: JSON.stringify(story) };
  const { quoteToken } = (await call("novel-plan/quote", order)).value;
  const requestId = randomUUID();
  await call("novel-plan/submit", { requestId, quoteToken });
  return requestId;
}

test("a story that two requests create at once is one, and is open to its maker alone", async () => {
  const { maker, colleague } = await openTeam();
  const planRequestId = await planStory(maker);
  const workflowId = randomUUID();
  const wish = { requestId: workflowId, planRequestId, ...settings };
  const create = () => maker("novel-workflows/create", wish);
  // Both requests carry the same id, and both must succeed though only one story may come of them.
  expect(await Promise.all([create(), create()])).toMatchObject([{ status: 200 }, { status: 200 }]);
  const own = await maker("novel-workflows/read", { workflowId });
  expect(own.value).toMatchObject({ workflowId, revision: 1, source: story });

  const drawing = { workflowId, requestId: randomUUID(), expectedRevision: 1 };
  const order = { ...drawing, stage: "characters", model: "tarvo-image-3" };
  // The first three calls name the maker's story and must look as if it didn't exist. The last one
  // has a new id, so it isn't taken for a repeat, and is refused because it builds on the maker's
  // plan.
  const refusals = [
    await colleague("novel-workflows/read", { workflowId }),
    await colleague("novel-workflows/audio-configure", { ...drawing, audio: settings.audio }),
    await colleague("novel-workflows/batch-quote", order),
    await colleague("novel-workflows/create", { ...wish, requestId: randomUUID() }),
  ];
  expect(refusals.map(({ status }) => status)).toEqual([404, 404, 404, 409]);
});

test("two changes that follow each other at once are both kept", async () => {
  const { maker } = await openTeam();
  const workflowId = randomUUID();
  const wish = { requestId: workflowId, planRequestId: await planStory(maker), ...settings };
  await maker("novel-workflows/create", wish);
  const { plan } = (await maker("novel-workflows/read", { workflowId })).value;
  // Each change has a request id of its own, so that neither passes for a repeat of the other.
  const change = (action: string, expectedRevision: number, fields: object) =>
    maker(`novel-workflows/${action}`, {
      workflowId,
      requestId: randomUUID(),
      expectedRevision,
      ...fields,
    });
  const proportionId = mode?.proportionList[1]?.id;
  const audio = { mode: "original", speakerId: 138, ...speech };
  // The second change already expects revision 2, which exists only once the first is through.
  // Sent together, they must take effect in this order: 1 to 2, then 2 to 3.
  await Promise.all([
    change("update", 1, { plan, proportionId }),
    change("audio-configure", 2, { audio }),
  ]);
  const { value } = await maker("novel-workflows/read", { workflowId });
  expect(value).toMatchObject({ revision: 3, proportion: { id: proportionId }, audio });
});
