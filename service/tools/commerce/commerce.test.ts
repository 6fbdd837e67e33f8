import { randomUUID } from "node:crypto";
import { creationPlace } from "@/commerce/creation/creationPlace";
import { readLumoVideoTask } from "@/commerce/lumoVideoTask";
import { readVideoModels } from "@/films/videoModels";
import { picture } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller, openSession } from "../../testing/signIn";

const service = createService({ now: Date.now, painter: quickPainter });

async function openShop() {
  const token = await openSession(service, "13800000001");
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const { id } = await addFile(service, token, teamId, { name: "保温杯.png", content: picture() });
  const ask = (action: string, body: object) => call(`mobile/video/${action}`, { teamId, ...body });
  return { ask, teamId, id };
}

/** Numbers get one code a minute. */
let shop: ReturnType<typeof openShop>;
beforeAll(() => {
  shop = openShop();
});

const wish = {
  toolId: 8,
  nativeModelId: 1,
  duration: 10,
  ratio: "9:16",
  targetMarket: "1",
  targetLang: "1",
  sellingPoint: "早上装热水，晚上还烫口",
};

test("a film is priced, made and read as phones read it", async () => {
  const { ask, teamId, id } = await shop;
  const { value: models } = await ask("quote", { operation: "lumo-models" });
  expect([models.lumoCommerce, readVideoModels(models, teamId).length]).toEqual([true, 2]);
  const lumo = { ...wish, images: [id], sampleId: 1 };
  const { value: quote } = await ask("quote", { lumo });
  expect(JSON.stringify(quote.lumo)).toBe(JSON.stringify(lumo));
  const requestId = randomUUID();
  const { value: task } = await ask("submit", { requestId, quoteToken: quote.quoteToken });
  expect(readLumoVideoTask(task, teamId, requestId).lumoEntry).toEqual({ toolId: 8 });
});

test("who sells in a film for abroad is from there, and that order isn't read out", async () => {
  const { ask, id } = await shop;
  const sellingPoint = "请一位妈妈来讲，早上装热水，晚上还烫口";
  const lumo = { ...wish, images: [id], sampleId: 51, targetMarket: "2", sellingPoint };
  const { value } = await ask("quote", { lumo });
  expect(value.binding.prompt).toMatch(/出镜：欧美.+不念：请一位妈妈来讲（/s);
});

test("whoever speaks in a selling text is told of beside the price", async () => {
  const { ask, id } = await shop;
  const lumo = { ...wish, images: [id], sampleId: 1, sellingPoint: "老板娘说：刚到货，快来买！" };
  const { value } = await ask("quote", { lumo });
  expect(value.binding.prompt).toBe("产品：保温杯\n老板娘：刚到货，快来买！");
});

test("beside the price of a template stand the user's product, actor and lines", async () => {
  const { ask, id } = await shop;
  const { templateId, fields, stockActors } = creationPlace({ toolId: 11, templateId: 221 });
  const [part, product, ...lines] = fields.map(({ ai_key }) => ai_key);
  const [actor] = stockActors;
  const lumo = {
    toolId: 11,
    templateId,
    actorPreset: { kind: "lumo-actor", id: actor?.templateId, index: actor?.fieldIndex },
    actorRoleKey: part,
    fields: { [String(product)]: id, ...Object.fromEntries(lines.map((key) => [key, "就说三句"])) },
  };
  const { value } = await ask("quote", { lumo });
  expect(value.binding.prompt).toMatch(/人物：《.+》的.+\n产品：保温杯\n台词1：就说三句/);
});

test.each<[string, { isTwice?: boolean; sampleId?: number; targetLang?: string }, string]>([
  ["no sample", {}, "请先选择一个带货风格"],
  ["the same picture twice", { sampleId: 1, isTwice: true }, "同一张图片"],
  ["a Chinese text for an English film", { sampleId: 1, targetLang: "2" }, "请改写文案"],
  ["a language that nobody here speaks", { sampleId: 1, targetLang: "3" }, "请更换目标语言"],
])("%s is refused before it has a price", async (_, { isTwice, ...change }, reason) => {
  const { ask, id } = await shop;
  const lumo = { ...wish, ...change, images: [id], ...(isTwice && { actorId: id }) };
  const { status, value } = await ask("quote", { lumo });
  expect([status, value.error]).toEqual([400, expect.stringContaining(reason)]);
});

test("a selling text names the product, and a stranger's link is not fetched", async () => {
  const { ask, id } = await shop;
  const order = { profileId: 1, model: "qwen3-vl-plus", lumo: { imageIds: [id] } };
  const { value: quote } = await ask("quote", { operation: "creation-script-quote", ...order });
  const request = { profileId: 1, requestId: randomUUID(), quoteToken: quote.quoteToken };
  const { value } = await ask("submit", { operation: "creation-script-submit", ...request });
  expect(value).toMatchObject({ status: "completed", content: expect.stringContaining("保温杯") });
  const link = { toolId: 1, link: "https://example.com/goods.jpg", remaining: 5 };
  expect((await ask("submit", { operation: "lumo-import-link", ...link })).status).toBe(400);
});
