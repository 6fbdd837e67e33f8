import { randomUUID } from "node:crypto";
import { salesTalk } from "@/commerce/catalog/goods";
import { templateSources } from "@/commerce/catalog/templateSources";
import { copyInput } from "@/commerce/creation/copyInput";
import { firstCreationForm } from "@/commerce/creation/creationForm";
import { creationPlace } from "@/commerce/creation/creationPlace";
import { quotePayload } from "@/commerce/creation/quotePayload";
import type { CloudFile } from "@/library/cloudRecords";
import { picture } from "@/library/testing/member";
import { addFile } from "../../testing/addFile";
import { openWorkTeam } from "../../testing/workTeam";

const team = openWorkTeam();
const goods = new Map<string, Promise<CloudFile>>();

/** A product is known by the name of its picture. */
async function pictureOf(name: string) {
  const { service, token, teamId } = await team;
  const known = goods.get(name);
  const file =
    known ?? addFile(service, token, teamId, { name: `${name}.png`, content: picture(goods.size) });
  goods.set(name, file);
  return file;
}

type Source = Pick<(typeof templateSources)[number], "id" | "toolId" | "goods">;

/** The price of a film after a template, as its page asks for it. */
async function priceOf({ id, toolId, goods }: Source, model = "") {
  const { call } = await team;
  const place = creationPlace({ toolId, templateId: id });
  const product = salesTalk(goods).name;
  const files = place.isTemplateTool ? [] : [await pictureOf(product)];
  const form = { ...firstCreationForm(place), files, model };
  for (const { type, name, ai_key, example } of place.fields)
    if (type === "text") form.fieldTexts[ai_key] = example;
    else form.slots[ai_key] = await pictureOf(name === "产品" ? product : name);
  if (place.tool.asks.includes("script")) {
    const wish = { profileId: toolId, model: "qwen3-vl-plus" };
    const lumo = copyInput("script", place, form);
    const { quoteToken } = await call("lumo-copy/quote", { ...wish, lumo });
    const order = { ...wish, requestId: randomUUID(), quoteToken };
    form.confirmedScript = (await call("lumo-copy/submit", order)).content;
  }
  return call("video/quote", { lumo: quotePayload(place, form) });
}

test.each(templateSources)("$toolId $title has a price with its own product", async (source) => {
  expect(await priceOf(source)).toMatchObject({ points: expect.any(Number) });
});

test("a model that makes no sharp films makes what it can", async () => {
  const price = await priceOf({ id: 7, toolId: 1, goods: "thermos" }, "tarvo_goods_quick");
  expect(price).toMatchObject({ model: "tarvo_goods_quick", binding: { resolution: "480p" } });
});
