import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a new model", {
  async open(member) {
    const { createModelFlow } = await import("./modelFlow");
    return createModelFlow(member);
  },
  fill: (flow) => flow.edit({ prompt: "一位年轻女士，长发，白色T恤", presetId: 3 }),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
