/*
 * Checks what the readers of forms and operations refuse, and that both accept keys in another
 * order.
 */
import { readMuscleForm } from "./muscleForm";
import { muscleRemake } from "./muscleTask";
import { muscleOperation } from "./muscleTool";

const form = { profileId: 308, sex: 2, strengthId: 1, modelId: "" };
const reversed = Object.fromEntries(Object.entries(form).reverse());

test.each<[string, object]>([
  ["原增肌选择缺失", { sex: 3 }],
  ["原增肌选择缺失", { strengthId: "1" }],
  ["原增肌性别或强度尚未核验", { strengthId: 9 }],
  ["增肌原图配置记录无效", { profileId: 307 }],
  ["增肌原图配置记录无效", { prompt: "" }],
  ["云素材信息不完整或不属于当前团队", { source: { id: 1 } }],
])("a form is refused: %s", (message, change) => {
  // Records are compared as text, so their order counts.
  expect(JSON.stringify(readMuscleForm(reversed, 1))).toBe(JSON.stringify(form));
  // One field is changed in a form that was just accepted, so the refusal comes from that change.
  expect(() => readMuscleForm({ ...form, ...change }, 1)).toThrow(message);
});

// Strength 2 exists for women, so it passes the first two checks. It fails on the name, which is
// still that of strength 1.
test.each<[string, object]>([
  ["原增肌强度缺失", { sex: undefined }],
  ["原增肌性别或强度尚未核验", { strengthId: 9 }],
  ["原增肌强度身份不一致", { strengthName: undefined }],
  ["原增肌强度身份不一致", { strengthId: 2 }],
  ["原增肌强度身份不一致", { template: 1 }],
])("another operation than the catalog's is refused: %s", (message, change) => {
  const operation = muscleOperation(2, 1);
  // Puts sex last, to show that a reordered operation is accepted too.
  const { sex, ...rest } = operation;
  expect(muscleRemake.readOperation({ ...rest, sex })).toEqual(operation);
  expect(() => muscleRemake.readOperation({ ...operation, ...change })).toThrow(message);
});
