import { createStore } from "zustand/vanilla";
import { demand } from "@/core/records";
import { readVideoDraft } from "@/core/storage/drafts";
import { orlimVideoProfile } from "../profiles/orlimVideoProfiles";
import {
  type ScriptImage,
  scriptReceiptKey,
  scriptSourceMatches,
  scriptUsesImage,
} from "../scripts/scriptTask";
import type { PictureInputs } from "./pictureInputs";
import type { VideoOrder } from "./videoOrder";

/** The sheet in which the words of a film are written, and the way of a script into the form. */
export function createScriptEntry(order: VideoOrder, { withPictures }: PictureInputs) {
  const { accountId, teamId, profileId = 0, steps, store } = order;
  const sheet = createStore(() => ({ isOpen: false }));
  const show = () => sheet.setState({ isOpen: true });
  const closeScript = () => sheet.setState({ isOpen: false });
  const sourceOf = ({ preset, references } = store.getState().form) => preset ?? references[0];

  /** Without a picture there is nothing to write about, but an earlier script can be seen to. */
  const showEarlier = () =>
    steps.run(async () => {
      const { template } = store.getState().form;
      const key = scriptReceiptKey(accountId, teamId, profileId, template?.id);
      const isOrdered = (await readVideoDraft(key)) !== null;
      const { pictureName = "商品图" } = orlimVideoProfile(profileId) ?? {};
      demand(isOrdered, `请先上传${pictureName}`);
      if (order.isOpen()) show();
    });

  return {
    script: sheet,
    openScript: () =>
      withPictures(() => (scriptUsesImage(profileId) && !sourceOf() ? showEarlier() : show())),
    closeScript,
    /** Takes a finished script over, with the picture that it was written for. */
    async applyScript(prompt: string, scriptImage?: ScriptImage) {
      demand(!order.isLocked(), "请先核对当前剧本和原视频任务");
      const isOfForm = scriptUsesImage(profileId)
        ? scriptSourceMatches(scriptImage, sourceOf())
        : scriptImage === undefined;
      demand(isOfForm, "剧本参考图与当前页面不一致");
      await order.adopt({ prompt, scriptImage }, () => sheet.getState().isOpen);
      closeScript();
    },
  };
}
