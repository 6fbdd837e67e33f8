/*
 * Runs the shared testPaidOnce checks on two tools: cloning a voice from a stocked sample, and
 * speaking a text in a voice that addVoice cloned beforehand. Each case says how its flow is
 * opened, filled in, given up and finished.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { addSample, addVoice } from "../testing/addVoice";

testPaidOnce("a team's voice", {
  worthTrying: "all",
  stock: addSample,
  makesNoFile: true,
  async open(member) {
    const { createCloneFlow } = await import("./cloneFlow");
    return createCloneFlow(member);
  },
  async fill(flow, sample) {
    await flow.selectSample(sample);
    flow.writeName("阿南");
    flow.edit({ authorized: true });
  },
  giveUp: (flow) => flow.closeUnsent(),
  finish: (flow) => flow.next(),
});

testPaidOnce("a text that a team's voice speaks", {
  stock: addVoice,
  async open(member) {
    const { createSpeechFlow } = await import("../speech/speechFlow");
    return createSpeechFlow(member);
  },
  fill: (flow) => flow.write("今天的茶很香。"),
  giveUp: (flow) => flow.closeUnsent(),
  // A speech in save_pending is queried again instead of being left with next.
  finish: (flow) =>
    flow.store.getState().task?.status === "save_pending" ? flow.query() : flow.next(),
});
