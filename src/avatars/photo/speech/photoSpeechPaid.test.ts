/*
 * Runs the shared pay-once checks on speech in a catalog voice, with and without a template, and
 * in a team voice. Each case tells the harness how to open, fill in, give up and finish its flow.
 * The flow modules are imported inside `open`, so they load only when the harness asks for them.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { addVoice } from "@/sounds/clones/testing/addVoice";
import type { AnchorSpeechFlow } from "./anchorSpeechFlow";
import type { TeamSpeechFlow } from "./teamSpeechFlow";

type Member = { accountId: string; teamId: number };

const script = { text: "大家好，今天的茶很香。", rate: 1.2, pitch: -100 };

/** The page closes while the speech is handed over. */
function take(flow: AnchorSpeechFlow | TeamSpeechFlow) {
  // Without a file there is nothing to hand over: a task whose save is pending is queried again,
  // and anything else, also no task, moves on.
  const { task } = flow.store.getState();
  if (!task?.file) return task?.status === "save_pending" ? flow.query() : flow.next();
  return flow.handOver({ onSelect: async () => flow.close(), onContinue() {} });
}

const anchor = (template?: { id: number }) => ({
  async open(member: Member) {
    const { createAnchorSpeechFlow } = await import("./anchorSpeechFlow");
    return createAnchorSpeechFlow({ ...member, template });
  },
  fill: (flow: AnchorSpeechFlow) => flow.edit(script),
  giveUp: (flow: AnchorSpeechFlow) => flow.cancel(),
  finish: take,
});

testPaidOnce("the script of a photo", anchor());
testPaidOnce("the script of a photo from a template", {
  ...anchor({ id: 222001 }),
  worthTrying: ["killed after"],
});

testPaidOnce("the script of a photo in a voice of the team", {
  stock: addVoice,
  async open(member) {
    const { createTeamSpeechFlow } = await import("./teamSpeechFlow");
    return createTeamSpeechFlow({ ...member, template: { id: 222001 } });
  },
  async fill(flow) {
    // The options have to be loaded first, because the id of the stocked voice is taken from them.
    await flow.refreshOptions();
    const [voice] = flow.catalog.getState().options?.items ?? [];
    flow.edit({ ...script, voiceId: voice?.id });
  },
  giveUp: (flow) => flow.closeUnsent(),
  finish: take,
});
