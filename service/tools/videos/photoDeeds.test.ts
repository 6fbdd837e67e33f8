import { demandOfPhoto, undoneOnPhoto } from "./photoDeeds";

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
