import { inTime } from "./inTime";
import { Impossible } from "./refusal";

test("a text that would take for ever is refused, and the next one is read", () => {
  const endless = () => /^(?:a+)+$/.test(`${"a".repeat(99)}!`);
  expect(() => inTime(endless, 50)).toThrow(Impossible);
  expect(inTime(() => "read")).toBe("read");
});
