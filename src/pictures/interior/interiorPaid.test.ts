import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { interiorTool } from "./interiorTool";

testPaidOnce("a furnished room", {
  worthTrying: ["killed after"],
  async open(member) {
    const { createEditFlow } = await import("../edits/editFlow");
    return createEditFlow(interiorTool, member);
  },
  fill: (flow, photo) => flow.selectSource(photo),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
