/*
 * Drives the history flow against a service made in the same process. The helper fills a new
 * member's history through the service's own calls, starts the phone and opens the flow; the test
 * then pages, chooses, loses one reply on purpose and repeats the deletion. What it guards above
 * all is that the repeat hides the first choice and nothing else.
 */
import { randomUUID } from "node:crypto";
import { createService } from "@service/service";
import { caller, control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { defaultNovelForm } from "../novelForm";
import { planTopic } from "../pipeline/pipelinePlan";

const service = createService({ now: Date.now, painter: quickPainter });

/** A member who has divided so many stories. */
async function openHistory(count: number) {
  const token = await newSession(service);
  const ask = caller(service, token);
  const { teamId } = (await ask("commerce/workspace")).value;
  const call = async (path: string, body: object) =>
    (await ask(`mobile/${path}`, { teamId, ...body })).value;
  // A workflow is made from a submitted plan, so the order is quote, submit, create. The submit's
  // request id is kept because create names the plan by it.
  for (let story = 1; story <= count; story += 1) {
    const topic = planTopic({
      ...defaultNovelForm(339),
      content: `第${story}天，女孩在雨里撑着伞。`,
    });
    const planRequestId = randomUUID();
    const wish = { profileId: 340, model: "qwen-plus", topic };
    const { quoteToken } = await call("novel-plan/quote", wish);
    await call("novel-plan/submit", { requestId: planRequestId, quoteToken });
    await call("novel-workflows/create", {
      requestId: randomUUID(),
      planRequestId,
      proportionId: 2,
      audio: { mode: "none", speechRate: 1, pitchRate: 0 },
      composition: {
        subtitleId: 9,
        subtitlePosition: "bottom",
        fontSize: 15,
        bgmId: 0,
        bgmVolume: 0,
      },
    });
  }
  // The flow reaches for the platform's modules, so it is imported here, after the phone has been
  // started, and not at the top.
  startPhone(signedInDevice(service, token));
  const { accountId } = await openApp();
  const { createNovelHistory } = await import("./historyFlow");
  const flow = createNovelHistory({ accountId, teamId });
  await flow.open();
  // State is the store's getter, so each call sees the present rows, not those from when the flow
  // was opened.
  return { ...flow, state: flow.store.getState };
}

test("stories come page by page, and what is hidden stays away", async () => {
  // One more than a page of 20, so the first read leaves a single story for the second page.
  const { state, more, manage, select, hide, load, close } = await openHistory(21);
  expect(state()).toMatchObject({ hasMore: true, isLoading: false });
  await more();
  expect(state().rows.map(({ textPreview }) => textPreview)).toContain("第1天，女孩在雨里撑着伞。");
  expect(state().rows).toHaveLength(21);
  manage();
  const [first] = state().rows;
  select(first?.workflowId ?? "");
  // Strikes once, so the second hide gets its answer.
  const lost = { method: "POST", path: "mobile/novel-workflows/history-hide", times: 1 };
  await control(service, "faults", { ...lost, kind: "reply-lost" });
  await hide();
  expect(state().error).toBe("删除结果待确认，请按原选择重试");
  // The same request again, whatever is tapped meanwhile.
  select(state().rows[1]?.workflowId ?? "");
  await hide();
  expect(state()).toMatchObject({ error: "", selected: [] });
  await load();
  // Of 21 stories 20 are left. Had the tap on the second row counted, there would be 19.
  expect(state().rows).toHaveLength(20);
  expect(state().rows).not.toContainEqual(first);
  close();
});
