/*
 * Checks how phone numbers and codes are cleaned of prefixes, spaces and surplus digits.
 */
import { digits, phoneDigits } from "./digits";

// 86138 loses its 86 because a 1 follows; 1386 doesn't start with 86 and stays whole.
test.each([
  ["138 0000 0001", "13800000001"],
  ["+86 138-0000-0001", "13800000001"],
  ["008613800000001", "13800000001"],
  ["86138", "138"],
  ["1386", "1386"],
  ["138000000019", "13800000001"],
])("the number %s", (text, phone) => {
  expect(phoneDigits(text)).toBe(phone);
});

test("a code loses no digit to the spaces in it", () => {
  expect(digits("123 456", 6)).toBe("123456");
});
