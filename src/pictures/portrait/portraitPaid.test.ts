/*
 * Runs the shared paid-once check on a portrait flow opened with template 140024, supplying the
 * flow's own steps.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a portrait", {
  async open(member) {
    const { createPortraitFlow } = await import("./portraitFlow");
    return createPortraitFlow({ ...member, initialTemplateId: 140024 });
  },
  fill: (flow, photo) => flow.selectSource(photo),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
