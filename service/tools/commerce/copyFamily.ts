import * as v from "valibot";
import { allCommerceTools } from "@/commerce/catalog/commerceTools";
import { salesTalk, sellingPointOf } from "@/commerce/catalog/goods";
import { lumoCatalog, lumoTemplateFields } from "@/commerce/catalog/lumoCatalog";
import { languageIds } from "@/commerce/catalog/lumoDictionary";
import { plotOf } from "@/commerce/catalog/plots";
import { templateSources } from "@/commerce/catalog/templateSources";
import { reader, text, uuid, wholeNumber } from "@/core/records";
import { idNumber } from "../../operations";
import type { Family, Order, Tool, Workshop } from "../../orders/family";
import type { Offer } from "../../orders/offers";
import type { TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { writeByBook } from "../../texts/bookTexts";
import { isWrittenIn } from "../languages";
import { praiseIn } from "./directions";
import { nameIn } from "./goodsNames";
import { actorPreset } from "./goodsOrder";
import { actorOf, shopPicture } from "./goodsPictures";
import { mannerOf } from "./manners";
import { demandSpoken } from "./markets";
import { sell, writeScreenplay } from "./screenplay";

const writer = { id: "qwen3-vl-plus", name: "通义千问 VL Plus" };
const versions = [2, 3];
const version = v.optional(v.picklist(versions));

const script = v.looseObject({
  sellingPoint: v.pipe(text(4000), v.trim(), v.minLength(1)),
  styleId: wholeNumber(),
  targetLang: v.string(),
  duration: wholeNumber(1, 600),
  planningVersion: version,
});
const copy = v.looseObject({ templateId: wholeNumber(1), imageKeys: v.array(v.string()) });

const readRequest = reader(
  v.object({
    model: v.literal(writer.id),
    lumo: v.object({
      imageIds: v.pipe(v.array(wholeNumber(1)), v.maxLength(9)),
      script: v.optional(script),
      copy: v.optional(copy),
      actorPreset: v.optional(actorPreset),
      actorRoleKey: v.optional(v.string()),
      sellingPointVersion: version,
    }),
  }),
  "文案素材无法读取，请核对图片和卖点",
);
type Wish = ReturnType<typeof readRequest>["lumo"];

/** What the service returns of the order, in the words in which it came. */
async function echoOf(wish: Wish, workshop: Workshop) {
  const { imageIds, actorPreset, actorRoleKey = "", copy } = wish;
  const pictures = imageIds.map((id) => shopPicture(id, workshop));
  const refs: object[] = pictures.map(({ record }) => record);
  if (actorPreset) {
    const place = copy?.imageKeys.indexOf(actorRoleKey) ?? -1;
    if (place < 0) refuse(400, "请选择模特出演的原模板角色");
    refs.splice(place, 0, (await actorOf(actorPreset, workshop)).record);
  }
  const { imageIds: _, ...terms } = wish;
  return { pictures, echo: { refs, ...terms } };
}

/**
 * What a shop could say of a product of which only the name is known. The catalog knows its own goods; of all others
 * only that is said which is true of their kind.
 */
function writeSelling(name: string, seed: number): string {
  const known = templateSources.find(({ goods }) => salesTalk(goods).name === name);
  if (known) return sellingPointOf(known.goods);
  return writeByBook("商品卖点", name, { seed, room: 0, given: { 品名: [name] } });
}

/** One line for each text of the template, about the user's product. */
function writeLines(templateId: number, name: string): string {
  const template = lumoCatalog.templates.find(({ id }) => id === templateId);
  const source = templateSources.find(({ id }) => id === templateId);
  const fields = lumoTemplateFields(template).filter(({ type }) => type === "text");
  const lines = source?.plot ? plotOf(source.plot).lines : [];
  if (fields.length === 0 || lines.length < fields.length)
    refuse(400, "当前带货模版没有可生成的台词字段");
  return JSON.stringify(fields.map((_, index) => lines[index]?.replace("{}", name)));
}

const nameless =
  "看不准图片里是什么商品。请在素材库把图片改名为商品名称，例如“草莓酸奶”，再重新选图；也可以直接填写。";

/** A script is in the language of what it is made from. */
function demandWritable({ targetLang, sellingPoint }: v.InferOutput<typeof script>) {
  demandSpoken(targetLang);
  if (targetLang === languageIds.english && isWrittenIn("中文", sellingPoint))
    refuse(
      400,
      "英文脚本需要英文卖点，AI生成的卖点只有中文。请用英文填写商品卖点，或把目标语言改为中文",
    );
}

const tool = (profileId: number): Tool => ({
  name: { profileId },
  title: "电商文案",
  async readOrder(request, workshop): Promise<Order> {
    const { lumo } = readRequest(request);
    if (new Set(lumo.imageIds).size < lumo.imageIds.length)
      refuse(400, "同一张图片用在了两个地方，请为其中一处换一张图片");
    if (lumo.imageIds.length === 0) refuse(400, "请先选择商品或店铺图片");
    const { script, copy } = lumo;
    if (script) demandWritable(script);
    const { pictures, echo } = await echoOf(lumo, workshop);
    // A template asks for its people first, and for the product last.
    const fileName = pictures.at(copy ? -1 : 0)?.file.record.name;
    const name = await nameIn(script?.sellingPoint ?? "", fileName, profileId);
    if (!script && !name) refuse(400, nameless);
    const write = (seed: number) => {
      if (copy) return writeLines(copy.templateId, name);
      if (!script) return writeSelling(name, seed);
      const { sellingPoint, styleId, duration } = script;
      const manner = mannerOf(profileId, styleId);
      return writeScreenplay(
        sell(praiseIn(sellingPoint), { manner, seconds: duration, seed, called: name }),
      );
    };
    // What nothing can be said of is refused before it has a price.
    write(0);
    return {
      prices: [{ points: 2, bucket: "basic" }],
      prompt: script?.sellingPoint,
      files: pictures.map(({ file }) => file),
      quote: { model: writer.id, lumo: echo },
      record: { lumo: echo },
      proof: "varied",
      make: async (seed) => ({ text: write(seed) }),
    };
  },
});

function recordOf({ task, status, quote }: TaskReading) {
  const isOver = status === "completed" || status === "failed";
  return {
    ...JSON.parse(task.tool),
    teamId: task.teamId,
    requestId: task.requestId,
    ...quote?.record,
    status: isOver ? status : "unconfirmed",
    retryable: !isOver,
    ...(status === "completed" && { content: task.text }),
    message: status === "failed" ? task.message : "",
  };
}

const readTool = reader(
  v.looseObject({ teamId: idNumber, profileId: wholeNumber(1) }),
  "请选择团队和功能",
);
const readQuery = reader(v.looseObject({ teamId: idNumber, requestId: uuid }), "请求编号无效");

const asking: Offer = ({ post, tasks, toolOf }) => {
  post("rules", readTool, ({ teamId, profileId }) => ({
    ...toolOf({ profileId }).name,
    teamId,
    items: [writer],
    lumoScriptPlanningVersions: versions,
    lumoSellingPointVersions: versions,
  }));
  post("query", readQuery, ({ teamId, requestId }) => tasks.read(teamId, requestId));
};

/** A film that is remade says nothing of its own. */
const writing = allCommerceTools.filter(({ asks }) => !asks.includes("reference"));

/** Writes what a film of a product says, after a look at its pictures. */
export const goodsCopy: Family = {
  path: "mobile/lumo-copy",
  noun: "文案",
  failsUnpaid: true,
  answersWithResult: true,
  tools: writing.map(({ id }) => tool(id)),
  offers: [asking],
  recordOf,
  words: { fileGone: "商品图片已被删除，请重新选图后生成。" },
};
