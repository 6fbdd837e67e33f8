import { legacyImageVideo } from "@/videos/profiles/references/legacyImageVideo";
import { lifeTheatre } from "@/videos/profiles/references/lifeTheatre";
import type { ReferenceTool } from "@/videos/profiles/references/referenceTool";
import { wedding } from "@/videos/profiles/references/wedding";
import { isReferenceExample } from "../../assets/referencePictures";
import { actIn } from "../../assets/templateFilms";
import type { Tool } from "../../orders/family";
import { refuse } from "../../refusal";
import { isTemplate } from "../templates";
import { filmOrder } from "./filmOrder";
import { readFilmRequest } from "./filmRequest";

/** A film that is shown as an example, with the user's own pictures in it. */
const withPictures = ({ profileId, title, maxCharacters, sourceAspect }: ReferenceTool): Tool => ({
  name: { profileId },
  title,
  readOrder(fields, workshop) {
    const request = readFilmRequest(fields);
    const { sources, referenceMode, frameSlots, template, prompt } = request;
    const most = sourceAspect ? 1 : 4;
    const isShaped = referenceMode === "all" && sources.length >= 1 && sources.length <= most;
    if (!isShaped) refuse(400, `请上传1至${most}张参考图后重新报价`);
    if (prompt.length > maxCharacters) refuse(400, `描述最多${maxCharacters}字`);
    if (template && !isTemplate(profileId, template)) refuse(400, "同款模板已下架，请重新选择");
    return filmOrder(workshop, request, {
      input: { profileId },
      record: { frameSlots },
      // Who writes of their photo wants to see that, and who takes an example wants to be in it.
      isStory: !sourceAspect || isReferenceExample(prompt),
      act: template && actIn(template.id, prompt),
    });
  },
});

export const referenceVideos = [legacyImageVideo, wedding, lifeTheatre].map(withPictures);
