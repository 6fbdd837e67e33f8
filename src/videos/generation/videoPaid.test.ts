/*
 * Puts two film orders through the shared check for paid work: one that depends on whether the
 * form has lost its model, and one that starts from a template. The errand opens a flow for a
 * member, fills its form, and hands over the ways to cancel it or go on to the next film.
 */
import type { VideoEntry } from "@/films/videoEntry";
import type { CloudFile } from "@/library/cloudRecords";
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import type { VideoFlow } from "./videoFlow";

/** Orders a film with one of the tools, or after a template. */
const errand = (
  scope: { profileId: VideoEntry; templateId?: number },
  fill: (flow: VideoFlow, file: CloudFile) => unknown,
) => ({
  async open(member: { accountId: string; teamId: number }) {
    const { findTemplate, orlimTemplateSeed } = await import("@/templates/orlimTemplateCatalog");
    const { createVideoFlow } = await import("./videoFlow");
    const template = findTemplate(scope.templateId);
    const initialTemplate = template && (await orlimTemplateSeed(template));
    return createVideoFlow({ ...member, profileId: scope.profileId, initialTemplate });
  },
  fill,
  giveUp: (flow: VideoFlow) => flow.cancel(),
  finish: (flow: VideoFlow) => flow.nextVideo(),
  staysOutside: true as const,
});

testPaidOnce("a film that failed and came back as a form", {
  ...errand({ profileId: 301 }, (flow) => {
    // The model depends on the form: a noted lastUnavailableModel leads to "sd2_tarvo_film", none
    // to "tarvo_film_next".
    const { lastUnavailableModel: failed } = flow.store.getState().form;
    const modelId = failed ? "sd2_tarvo_film" : "tarvo_film_next";
    return flow.edit({ prompt: "一只橘猫在窗台上晒太阳", modelId });
  }),
  worthTrying: "all",
});

testPaidOnce(
  "a film after a template, from one picture to another",
  errand({ profileId: 302, templateId: 222154 }, (flow, file) => {
    // Keeps the second frame while the file takes the first place: [a, b] becomes [file, b], and a
    // form without frames gives [file, null].
    const [, last = null] = flow.store.getState().form.frames ?? [];
    return flow.edit({ frames: [file, last] });
  }),
);
