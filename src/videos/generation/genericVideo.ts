import { demand } from "@/core/records";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { validateVideoForm } from "../validateVideoForm";
import type { VideoForm } from "../videoForm";
import type { VideoOrder } from "./videoOrder";

/** What only the page for films of every kind has: files of all sorts, and films without any. */
export function createGenericVideo(order: VideoOrder) {
  const { accountId, teamId, steps, store, catalogue, edit, adopt } = order;

  /** Why the film can't be made from words alone. */
  function needsFiles({ references, preset, template }: VideoForm): string {
    if (template?.kind === "image-video") return "此图生视频模板需要自己的参考图片";
    const { minImages = 0 } = catalogue.modelOf(store.getState().form) ?? {};
    if (minImages > 0) return "所选模型需要参考图片，请选择其他模型使用文生视频";
    return references.length > 0 || preset ? "请先移除参考素材，再切换文生视频" : "";
  }

  return {
    setMode(mode: VideoForm["mode"]) {
      const refusal = mode === "text" ? needsFiles(store.getState().form) : "";
      if (refusal) steps.setError(new Error(refusal));
      else edit({ mode });
    },
    /** Takes a file of the team's library. */
    async selectReference(file: CloudFile) {
      const { form } = store.getState();
      const model = catalogue.modelOf(form);
      demand(model, "原模型暂不可用，请保留上传回执核对");
      const references = [...form.references.filter(({ id }) => id !== file.id), file];
      const prompt = form.prompt.trim() || "参考素材校验";
      const next = { ...form, prompt, references, preset: undefined, scriptImage: undefined };
      validateVideoForm(next, model, teamId, { partialReferences: true });
      await adopt({ references, preset: undefined, scriptImage: undefined });
    },
    /** Gives the file with an address under which it can be seen or heard. */
    async previewReference(id: number): Promise<SignedMedia | undefined> {
      let media: SignedMedia | undefined;
      await steps.run(async () => {
        media = await cloudPreview(teamId, id, accountId);
      });
      return media;
    },
    dropReference: (id: number) =>
      edit({ references: store.getState().form.references.filter((file) => file.id !== id) }),
  };
}
