import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a film of a product", {
  async open(member) {
    const { createCreationFlow } = await import("./creationFlow");
    return createCreationFlow({ ...member, toolId: 8 });
  },
  fill: (flow, file) => flow.edit({ files: [file], sellingPoint: "早上装热水，晚上还烫口" }),
  giveUp: (flow) => flow.cancel(),
  finish: (flow) => flow.next(),
  staysOutside: true,
});
