/*
 * Runs the shared paid-task test on the effect flow, with tool 305 and effect 61.
 */
import type { CloudFile } from "@/library/cloudRecords";
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import type { EffectFlow } from "./effectFlow";

testPaidOnce("a photo that goes through an effect", {
  async open(member) {
    const { createEffectFlow } = await import("./effectFlow");
    return createEffectFlow({ ...member, profileId: 305 });
  },
  fill: (flow: EffectFlow, photo: CloudFile) => flow.edit({ effectId: 61, photo }),
  giveUp: (flow) => flow.cancel(),
  // A completed film that isn't archived yet must be saved first, since the flow refuses to
  // release it unsaved.
  finish(flow) {
    const { status, archive } = flow.store.getState().task ?? {};
    return status === "completed" && !archive ? flow.retryArchive() : flow.next();
  },
});
