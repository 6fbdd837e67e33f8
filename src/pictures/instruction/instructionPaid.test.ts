import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { instructionTools } from "./instructionTools";

testPaidOnce("an edit by instruction", {
  worthTrying: ["killed after"],
  async open(member) {
    const { createEditFlow } = await import("../edits/editFlow");
    return createEditFlow(instructionTools[311], { ...member, initialPrompt: "把背景换成海边" });
  },
  fill: (flow, photo) => flow.selectSource(photo),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
