import { partsFor } from "../../../studio/studio";
import { demandOfCompany, demandOfPhoto, undoneOnPhoto } from "./photoDeeds";

test.each([
  ["她笑着说：“大家好！”", undefined],
  ["小狗转头叫两声", "叫"],
  ["镜头慢慢推近，微风吹动头发", undefined],
])("on a photo nobody can do all of %s", (script, deed) => {
  expect(undoneOnPhoto(script)).toBe(deed);
});

test("the light on a photo stays as it is, and nobody pays to find that out", async () => {
  const order = demandOfPhoto({} as never, "镜头推近苹果，背景光线变暖", {} as never);
  await expect(order).rejects.toThrow("变暖");
});

test("whoever plays in a story keeps the head of their photo, and others have their hats", () => {
  const story = "江边，先生戴着斗笠在钓鱼。爷爷戴着草帽，说：“江里没有大鱼。”";
  expect(partsFor(["man"], story)).toEqual({ parts: 1, hats: ["斗笠"] });
});

test("someone and what is on another photo are seen together, and nothing else happens", async () => {
  const photos = ["woman", null].map((sex) => ({
    read: async () => Buffer.from(JSON.stringify(sex)),
  }));
  const workshop = { draw: async ({ photo }: { photo: Buffer }) => photo };
  const order = (prompt: string) => demandOfCompany(photos as never, prompt, workshop as never);
  await expect(order("雪地里，女生和香蕉在一起")).resolves.toBeUndefined();
  await expect(order("女生骑着马跑过雪地")).rejects.toThrow("骑着马");
});
