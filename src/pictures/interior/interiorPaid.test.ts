import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { firstStyleOf } from "./interiorOptions";
import { interiorTool } from "./interiorTool";

testPaidOnce("a furnished room", {
  worthTrying: ["killed after"],
  async open(member) {
    const { createEditFlow } = await import("../edits/editFlow");
    return createEditFlow(interiorTool, member);
  },
  async fill(flow, photo) {
    await flow.selectSource(photo);
    flow.edit({ nativeOptions: firstStyleOf(3) });
  },
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
