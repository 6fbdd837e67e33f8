import * as v from "valibot";
import { salesTalk, sellingPointOf } from "@/commerce/catalog/goods";
import { lumoCatalog, lumoTemplateFields } from "@/commerce/catalog/lumoCatalog";
import { plotOf } from "@/commerce/catalog/plots";
import { templateSources } from "@/commerce/catalog/templateSources";
import { reader, text, uuid, wholeNumber } from "@/core/records";
import { readWish } from "../../../studio/studio";
import { idNumber } from "../../operations";
import type { Family, Order, Tool, Workshop } from "../../orders/family";
import type { Offer } from "../../orders/offers";
import type { TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { isWrittenIn } from "../clones/languages";
import { type Subject, subjectOf } from "../scripts/subject";
import { goodsLike, nameIn, nameOf, shopTool, shortNameOf } from "./goodsNames";
import { actorOf, asUsed, shopPicture } from "./goodsPictures";
import { mannerOf } from "./manners";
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
const actorPreset = v.strictObject({
  kind: v.literal("lumo-actor"),
  id: wholeNumber(1),
  index: wholeNumber(),
});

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

/** What can be said of anything of its kind without knowing more than a picture tells. */
const usualTalk = {
  shop: ["路过就想进去坐坐", "约朋友、自己来都合适", "周末 下班后"],
  food: ["看着就想尝一口", "新鲜现做、分享也合适", "早餐 下午茶"],
  clothing: ["上身就有型", "好搭配、日常就能穿", "通勤 周末出门"],
  thing: ["细节经得起细看", "自用合适、送人也体面", "日常 送礼"],
} as const;

function writeSelling(subject: Subject, toolId: number): string {
  const key = goodsLike(subject);
  const name = nameOf(subject, toolId);
  if (key) return sellingPointOf(key).replace(`-${salesTalk(key).name}`, `-${name}`);
  const kind = toolId === shopTool ? "shop" : readWish(name).head?.kind;
  const isKnown = kind === "shop" || kind === "food" || kind === "clothing";
  const [main, more, places] = usualTalk[isKnown ? kind : "thing"];
  const uses = places.split(" ").map((place) => `-${place}`);
  const points = [`主卖点：${main}`, `次卖点：${more}`];
  return ["商品名称", `-${name}`, "核心卖点", ...points, "适用场景", ...uses].join("\n");
}

/** One line for each text of the template, about the user's product. */
function writeLines(templateId: number, subject: Subject): string {
  const template = lumoCatalog.templates.find(({ id }) => id === templateId);
  const source = templateSources.find(({ id }) => id === templateId);
  const fields = lumoTemplateFields(template).filter(({ type }) => type === "text");
  const lines = source?.plot ? plotOf(source.plot).lines : [];
  if (fields.length === 0 || lines.length < fields.length)
    refuse(400, "当前带货模版没有可生成的台词字段");
  const name = shortNameOf(subject);
  return JSON.stringify(fields.map((_, index) => lines[index]?.replace("{}", name)));
}

/** A script is in the language of what it is made from. */
function demandWritable({ targetLang, sellingPoint }: v.InferOutput<typeof script>) {
  if (!["1", "2", "9"].includes(targetLang))
    refuse(400, "目前可以生成中文或英文脚本，请更换目标语言，或自行填写脚本");
  if (targetLang === "2" && isWrittenIn("中文", sellingPoint))
    refuse(400, "英文脚本需要英文卖点，请用英文填写商品卖点，或把目标语言改为中文");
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
    return {
      prices: [{ points: 2, bucket: "basic" }],
      prompt: script?.sellingPoint,
      files: pictures.map(({ file }) => file),
      quote: { model: writer.id, lumo: echo },
      record: { lumo: echo },
      async make(seed) {
        if (script) {
          const { sellingPoint, styleId, duration } = script;
          const manner = mannerOf(profileId, styleId);
          const called = await nameIn(sellingPoint, pictures, workshop);
          const sale = { manner, seconds: duration, seed, called };
          return { text: writeScreenplay(sell(sellingPoint, sale)) };
        }
        // A template asks for its people first, and for the product last.
        const shown = copy ? pictures.at(-1) : pictures[0];
        if (!shown) return refuse(400, "请先选择商品或店铺图片");
        const subject = await subjectOf(asUsed(shown), workshop);
        return {
          text: copy ? writeLines(copy.templateId, subject) : writeSelling(subject, profileId),
        };
      },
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

/** Writes what a film of a product says, after a look at its pictures. */
export const goodsCopy: Family = {
  path: "mobile/lumo-copy",
  noun: "文案",
  failsUnpaid: true,
  answersWithResult: true,
  tools: [1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12].map(tool),
  offers: [asking],
  recordOf,
  words: { fileGone: "商品图片已被删除，请重新选图后生成。" },
};
