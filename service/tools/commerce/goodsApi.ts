import * as v from "valibot";
import { allCommerceTools, commerceTool } from "@/commerce/catalog/commerceTools";
import { salesTalk } from "@/commerce/catalog/goods";
import { templateSources } from "@/commerce/catalog/templateSources";
import { reader, text, wholeNumber } from "@/core/records";
import { assetOrigin } from "@/core/settings";
import { commercePictures } from "../../assets/commercePictures";
import { idNumber } from "../../operations";
import type { OwnOperations, ToolParts } from "../../orders/toolRow";
import { refuse } from "../../refusal";
import { goodsFilmModels } from "./goodsFilmModels";

const readTeam = reader(v.object({ teamId: idNumber }), "请选择团队");
const readLink = reader(
  v.object({
    teamId: idNumber,
    toolId: v.picklist(allCommerceTools.flatMap(({ id, imports }) => (imports ? id : []))),
    link: v.pipe(text(4096), v.trim(), v.minLength(1)),
    remaining: wholeNumber(1, 5),
  }),
  "链接无法读取，请重新粘贴",
);

/** What the page of a sample says that it shows. */
const titles = new Map<string, string>([
  ...templateSources.map(({ id, title }) => [`videos/${id}.mp4`, `${title}.mp4`] as const),
  ...templateSources.map(
    ({ goods }) => [`goods/${goods}.jpg`, `${salesTalk(goods).name}.jpg`] as const,
  ),
]);

/** Samples are known by their address. No address that a user typed is ever fetched. */
function sampleAt(link: string, toolId: number) {
  const [, path = ""] = link.split(`${new URL(assetOrigin).host}/uploads/`);
  const [file = ""] = /^\w+\/\w+\.\w+/.exec(path) ?? [];
  const isFitting = file.startsWith(commerceTool(toolId).imports === "film" ? "videos/" : "goods/");
  const [name, job] = [titles.get(file), commercePictures.get(file)];
  if (!isFitting || !name || !job)
    return refuse(400, "暂时无法读取这个链接，请保存图片或视频后，从团队素材中选择");
  return { name, job };
}

/** What the pages of the commerce edition ask beside prices and films. */
export const goodsOperations =
  ({ library, paint, teams }: ToolParts): OwnOperations =>
  ({ post }) => {
    post("mobile/lumo/models", readTeam, ({ teamId }, account) => {
      teams.memberOf(account.id, teamId);
      return { lumoCommerce: true, teamId, items: goodsFilmModels };
    });
    post("mobile/lumo/link", readLink, async ({ teamId, toolId, link }, account) => {
      teams.demandEntry(account.id, teamId, ["AIGC"]);
      const { name, job } = sampleAt(link, toolId);
      const content = [await paint(job)];
      const { record } = await library.add(teamId, { name, content });
      return { teamId, toolId, files: [record] };
    });
  };
