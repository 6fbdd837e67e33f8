/*
 * Hands the repair flow to the shared pay-once test, telling it how to open, fill, give up and
 * finish.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a repaired photo", {
  worthTrying: ["killed after"],
  async open(member) {
    const { createRepairFlow } = await import("./repairFlow");
    return createRepairFlow({ ...member, profileId: 309 });
  },
  fill: (flow, photo) => flow.selectSource(photo),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
