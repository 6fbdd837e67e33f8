/*
 * Runs the shared pay-once test on two kinds of drawing, one with a reference picture and one
 * begun from a catalog template. Each gives it the same four steps: open, fill, give up and
 * finish.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";

/**
 * Can be undefined; `open` then throws, so the first test still runs.
 */
const template = orlimTemplates.find(({ insId }) => insId === 306);

testPaidOnce("a drawing after a picture", {
  async open({ accountId, teamId }) {
    const { createDrawingFlow } = await import("./drawingFlow");
    return createDrawingFlow({ accountId, teamId });
  },
  async fill(flow, file) {
    flow.edit({ prompt: "橘猫在窗台上晒太阳" });
    // Takes a finished file directly, without the photo input.
    await flow.selectReference(file);
  },
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});

testPaidOnce("a drawing made from a template", {
  async open({ accountId, teamId }) {
    const { createDrawingFlow } = await import("./drawingFlow");
    const { imageTemplateSeed } = await import("./drawingForm");
    if (!template) throw new Error("the catalog has no drawing template");
    const initialTemplate = await imageTemplateSeed(template);
    return createDrawingFlow({ accountId, teamId, initialTemplate });
  },
  // The seed already brings prompt, style and proportion.
  fill: () => {},
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
