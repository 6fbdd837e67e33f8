/*
 * Checks what the repair task lets in: forms with a wrong tool, extra field, bad model id or null
 * photo are refused, and so are operations that differ in anything from the tool's own.
 */
import { photoRepair, readPhotoForm } from "./repairTask";
import { photoOperation } from "./repairTool";

test.each<[string, object]>([
  ["修复原图配置记录无效", { profileId: 310 }],
  ["修复原图配置记录无效", { prompt: "" }],
  ["修复原图配置记录无效", { modelId: "\n" }],
  ["云素材信息不完整或不属于当前团队", { source: null }],
])("a form is refused: %s", (message, change) => {
  const form = { profileId: 309, modelId: "" };
  expect(readPhotoForm(form, 1, 309)).toEqual(form);
  expect(() => readPhotoForm({ ...form, ...change }, 1, 309)).toThrow(message);
});

test.each([{ effectId: undefined }, { more: 1 }, photoOperation(310)])(
  "another operation than that of the tool is refused: %o",
  (change) => {
    const { readOperation } = photoRepair(309);
    const operation = photoOperation(309);
    // A copy goes in and the tool's own object comes out, hence toBe and not toEqual.
    expect(readOperation({ ...operation })).toBe(operation);
    expect(() => readOperation({ ...operation, ...change })).toThrow("原修复效果身份不一致");
  },
);

test("a tool that nobody knows is refused", () => {
  expect(() => photoOperation(308)).toThrow("原修复功能编号尚未核验");
});
