/*
 * Puts the muscle flow through the shared paid-once test, with the steps that open, fill, abandon
 * and finish it.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a trained body", {
  worthTrying: "all",
  async open(member) {
    const { createMuscleFlow } = await import("./muscleFlow");
    return createMuscleFlow(member);
  },
  fill: (flow, photo) => flow.selectSource(photo),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
