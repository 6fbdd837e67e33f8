/*
 * Runs the shared paid-once test on this flow, with a model from the catalog and the given garment
 * in the first place.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a try-on of the team's own garment", {
  async open(member) {
    const { createFashionFlow } = await import("./fashionFlow");
    return createFashionFlow(member);
  },
  async fill(flow, garment) {
    flow.selectModel({ kind: "system", id: 91838 });
    await flow.selectFile(0, garment);
  },
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
