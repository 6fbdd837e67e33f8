/*
 * Turns a video form into one that can be priced, and then into a quote with the team's funds.
 * Preparing resolves the model first, because the later checks need both the model and the form
 * that come out of that step. Quoting sends the form as a wish to the service and reads the answer
 * against the same team, form and tool.
 */
import { demand } from "@/core/records";
import { withFunds } from "@/films/videoFunds";
import { requestVideo } from "@/films/videoRequests";
import { validateVideoForm } from "../validateVideoForm";
import type { VideoForm } from "../videoForm";
import { type PricedVideo, readVideoQuote } from "../videoQuote";
import { wishOf } from "../videoWish";
import { supportsDraftParameters } from "./rules/orlimModels";
import { validateOrlimVideoForm } from "./rules/validateOrlimVideoForm";
import type { VideoCatalogue } from "./videoCatalogue";
import type { VideoScope } from "./videoStores";

/** From a form to its price. */
export function createVideoPrices(
  { accountId, teamId, profileId }: VideoScope,
  catalogue: VideoCatalogue,
) {
  return {
    /** The form as it can be priced, or the reason why it can't. */
    async prepare(wanted: VideoForm): Promise<VideoForm> {
      const { form, model } = await catalogue.resolveModel(wanted);
      const { template, frames, preset, references, duration, resolution, ratio } = form;
      const isPictured =
        frames || preset || references.some(({ mime }) => mime.startsWith("image/"));
      const isComplete = template?.kind !== "image-video" || isPictured;
      demand(isComplete, "此图生视频模板需要先选择自己的参考图片");
      if (profileId) {
        validateOrlimVideoForm(profileId, form);
        const isMade = supportsDraftParameters(model, form);
        // Names the refused settings to the user: 5, "720p" and "16:9" read "5秒 · 720p · 16:9".
        const settings = `${duration}秒 · ${resolution} · ${ratio}`;
        demand(isMade, `${model.name} 不支持当前设置（${settings}）。请选择其他模型或调整参数。`);
      }
      return validateVideoForm(form, model, teamId);
    },

    async quote(form: VideoForm): Promise<PricedVideo> {
      const { entries } = catalogue.store.getState();
      // The tool is named to the service only if the catalogue lists it. Otherwise entry stays
      // undefined, both in the wish and when the quote is read.
      const entry = entries.find((known) => known === profileId);
      const wish = { teamId, ...(entry && { entryProfileId: entry }), ...wishOf(form) };
      const { value } = await requestVideo(accountId, "mobile/video/quote", wish).catch((error) => {
        // A model may have been withdrawn: the user should choose from those that are left.
        catalogue.fetchCatalogue().catch(() => {});
        // The caller still gets the first error. The reload above isn't awaited, and its own
        // failure is dropped so that it can't hide this one.
        throw error;
      });
      return withFunds(accountId, readVideoQuote(value, teamId, form, entry), value);
    },
  };
}
