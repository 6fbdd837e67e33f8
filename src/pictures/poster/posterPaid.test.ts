/*
 * Runs the shared paid-once suite on the poster flow twice: once with a typed prompt and a
 * reference picture, once from a catalog template that needs no filling in. Both runs abandon the
 * flow through `closeUnregistered` and finish it through `next`.
 */
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";

testPaidOnce("a poster after a picture", {
  async open(member) {
    const { createPosterFlow } = await import("./posterFlow");
    return createPosterFlow(member);
  },
  async fill(flow, file) {
    flow.edit({ prompt: "奶茶店海报，标题“今天也要甜”" });
    await flow.selectReference(file);
  },
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});

const row = orlimTemplates.find(({ insId }) => insId === 314);

testPaidOnce("a poster made from a template", {
  async open(member) {
    const { createPosterFlow } = await import("./posterFlow");
    // `find` gives undefined when no row has that `insId`, so this throws when the flow is opened.
    if (!row) throw new Error("the catalog has no poster template");
    const { id, title } = row;
    const initialTemplate = { id, title, kind: "poster-generation" as const };
    return createPosterFlow({ ...member, initialPrompt: `海报，标题“${title}”`, initialTemplate });
  },
  fill: () => {},
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
