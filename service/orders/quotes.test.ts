import { randomUUID } from "node:crypto";
import { posterProportionId, posterStyles, posterTool } from "@/pictures/poster/posterTool";
import { openWorkTeam, orders } from "../testing/workTeam";

const posted = async (order: { path: string; [field: string]: unknown }) => {
  const { call } = await openWorkTeam();
  const { path, ...fields } = order;
  return call(`${path}/quote`, fields);
};

const { drawing, lyrics, song } = orders;
const poster = {
  ...drawing,
  profileId: posterTool.profileId,
  styleId: posterStyles.own.id,
  proportionId: posterProportionId,
};

test.each([
  ["pictures", { ...drawing, prompt: "血腥的雪地" }, "不支持生成"],
  ["lyrics", { ...lyrics, topic: "我不想活了，给爸妈写首歌" }, "12356"],
  ["a song", { ...song, body: { ...song.body, userPrompt: "我想死" } }, "12356"],
])("what nobody may order has no price: %s", async (_, order, told) => {
  const { error, quoteToken } = await posted(order);
  expect(error).toContain(told);
  expect(quoteToken).toBe(undefined);
});

test("whoever warns of something may name it", async () => {
  const { quoteToken } = await posted({ ...poster, prompt: "禁毒日海报，标题“远离毒品”" });
  expect(quoteToken).toEqual(expect.any(String));
});

test("whoever is comforted reads where somebody listens", async () => {
  const { call } = await openWorkTeam();
  const wish = { ...lyrics, profileId: 211, topic: "工作太累了，想辞职" };
  const { quoteToken } = await call(`${wish.path}/quote`, wish);
  const { content } = await call(`${wish.path}/submit`, { requestId: randomUUID(), quoteToken });
  expect(content).toMatch(/12356.*120.*$/);
});
