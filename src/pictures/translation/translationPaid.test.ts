import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { translationTool } from "./translationTool";

testPaidOnce("a translated photo", {
  worthTrying: ["killed after"],
  async open(member) {
    const { createEditFlow } = await import("../edits/editFlow");
    return createEditFlow(translationTool, member);
  },
  fill: (flow, photo) => flow.selectSource(photo),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
