import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { editTools } from "../edits/editTools";

testPaidOnce("a furnished room", {
  worthTrying: ["killed after"],
  async open(member) {
    const { createEditFlow } = await import("../edits/editFlow");
    return createEditFlow(editTools[338], member);
  },
  fill: (flow, photo) => flow.selectSource(photo),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
