/*
 * Runs one shared scenario, testPaidOnce, against the reference flow of three tools, the second
 * opened with a template. The object built here tells that scenario how to open a flow, fill its
 * form, cancel it and bring it to an end.
 */
import type { CloudFile } from "@/library/cloudRecords";
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import type { ReferenceFlow } from "./referenceFlow";

/** Puts a picture of the team into the first place, and pays for the film. */
const errand = (scope: { profileId: number; templateId?: number }) => ({
  async open(member: { accountId: string; teamId: number }) {
    const { findTemplate, orlimTemplateText } = await import("@/templates/orlimTemplateCatalog");
    const { createReferenceFlow } = await import("./referenceFlow");
    const initialTemplate = findTemplate(scope.templateId);
    // The texts are read before the page of a template opens.
    if (initialTemplate) await orlimTemplateText(initialTemplate.id);
    return createReferenceFlow({ ...member, profileId: scope.profileId, initialTemplate });
  },
  fill(flow: ReferenceFlow, file: CloudFile) {
    // Only the first place is replaced. The pictures in the later places are carried over from the
    // current form, so those that a template brought stay.
    const [, ...others] = flow.store.getState().form.frames ?? [];
    return flow.edit({ prompt: "奶奶站在海边的沙滩上", frames: [file, ...others] });
  },
  giveUp: (flow: ReferenceFlow) => flow.cancel(),
  finish(flow: ReferenceFlow) {
    const { status, archive } = flow.store.getState().task ?? {};
    // A completed task without an archive has its original saved; in any other state, or with no
    // task, the flow moves on.
    return status === "completed" && !archive ? flow.saveOriginal() : flow.next();
  },
});

testPaidOnce("a photo that begins to move", errand({ profileId: 300 }));
testPaidOnce("a wedding story after a template", errand({ profileId: 427, templateId: 222068 }));
testPaidOnce("a play whose lead is the user", errand({ profileId: 428 }));
