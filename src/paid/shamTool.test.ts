import { shamMusic } from "@service/testing/shamMusic";
import { testPaidOnce } from "./testing/testPaidOnce";

testPaidOnce("the least of a tool", {
  worthTrying: "all",
  tools: [shamMusic],
  async open(member) {
    const { createShamFlow } = await import("./testing/shamTool");
    return createShamFlow(member);
  },
  fill: (flow) => flow.edit({ topic: "夏夜" }),
  giveUp: (flow) => flow.closeUnsent(),
  finish: (flow) => flow.next(),
});
