import { inContract, numberOf } from "./numbers";

test.each([
  ["3.5万", 35_000],
  ["两百五", 250],
  ["两百零五", 205],
  ["十二", 12],
  ["三千五百", 3500],
  ["一万零三十", 10_030],
  ["8000", 8000],
])("%s is %d", (written, number) => expect(numberOf(written)).toBe(number));

test.each([
  ["三千五", "3500元（大写：叁仟伍佰元整）"],
  ["2万块", "20000元（大写：贰万元整）"],
  ["10500元", "10500元（大写：壹万零伍佰元整）"],
  ["15块", "15元（大写：壹拾伍元整）"],
])("a contract has %s as %s", (sum, written) => expect(inContract(sum)).toEqual([written]));

test("a contract has no price for a pound, nor half a sum", () => {
  expect(inContract("一斤22")).toEqual([]);
  expect(inContract("39.9元")).toEqual([]);
});
