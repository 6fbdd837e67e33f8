import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { defaultOutpaintOptions } from "./outpaintOptions";

testPaidOnce("an expanded photo", {
  worthTrying: "all",
  async open(member) {
    const { createOutpaintFlow } = await import("./outpaintFlow");
    return createOutpaintFlow(member);
  },
  async fill(flow, photo) {
    await flow.selectSource(photo);
    // On the first canvas a photo of one dot has nothing around it.
    flow.setOptions({ ...defaultOutpaintOptions(), scale: 200 });
  },
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
