/*
 * Joins the general edit flow with the preview of its photo, so that the screen opens and closes
 * both as one.
 */
import { createFormPreview } from "@/paid/saved/formPreview";
import { createEditFlow } from "../edits/editFlow";
import type { OutpaintOptions } from "./outpaintOptions";
import { outpaintTool } from "./outpaintTool";

interface OutpaintScope {
  accountId: string;
  teamId: number;
}

const deletedPhoto = "原图已被删除，请重新添加图片";

/** One photo on a larger canvas, which the service paints on. */
export function createOutpaintFlow(scope: OutpaintScope) {
  const flow = createEditFlow(outpaintTool, scope);
  // follow and leave are held back from the result; callers reach them through open and close.
  const { follow, leave, ...preview } = createFormPreview(flow, {
    ...scope,
    fileOf: ({ source }) => source,
    unreadable: "扩图原图预览暂不可用",
    deleted: deletedPhoto,
  });
  return {
    ...flow,
    ...preview,
    deletedPhoto,
    // Stands after the spreads to replace the flow's own open. The preview follows before the flow
    // opens and leaves before it closes.
    open() {
      follow();
      return flow.open();
    },
    close() {
      leave();
      flow.close();
    },
    async addPhoto() {
      if (await flow.photo.choose()) flow.photo.upload();
    },
    setOptions: (nativeOptions: OutpaintOptions) => flow.edit({ nativeOptions }),
  };
}

export type OutpaintFlow = ReturnType<typeof createOutpaintFlow>;
