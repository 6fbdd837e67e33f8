/*
 * Runs the shared paid-once test on the dubbing flow, with a page that closes the flow from within
 * onSelect.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a dubbed script whose page closes while it is handed over", {
  async open(member) {
    const { createDubbingFlow } = await import("./dubbingFlow");
    return createDubbingFlow(member);
  },
  fill: (flow) => flow.edit({ text: "大家好，欢迎来到直播间。" }),
  giveUp: (flow) => flow.cancel(),
  // Without a file there is nothing to hand over, so it goes through next.
  async finish(flow) {
    if (!flow.store.getState().task?.file) return flow.next();
    return flow.handOver({ onSelect: async () => flow.close(), onBack() {} });
  },
});
