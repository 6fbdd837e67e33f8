import { isAllowed } from "../refusal";
import { demandApart } from "./named";

test.each([
  ["T恤上的英文", false],
  ["她手里的手机", false],
  ["头上的帽子", false],
  ["裙子旁边的杯子", true],
  ["椅子上的衣服", true],
  ["穿红衣服的人", true],
])("whether “%s” has something behind it that a photo can go on with: %s", (phrase, expected) => {
  expect(isAllowed(() => demandApart(phrase))).toBe(expected);
});
