/*
 * Runs the shared paid-once checks on the text speech flow, telling them how to fill, cancel and
 * finish it.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a spoken text", {
  worthTrying: "all",
  async open(member) {
    const { createTextSpeechFlow } = await import("./textSpeechFlow");
    return createTextSpeechFlow(member);
  },
  fill: (flow) => flow.edit({ text: "春天的风吹过山岗。" }),
  giveUp: (flow) => flow.cancel(),
  finish: (flow) => flow.next(),
});
