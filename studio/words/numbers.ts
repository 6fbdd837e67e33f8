const digits = "零一二三四五六七八九";

/** The value of a number below a hundred, in figures or as it is said: "两", "二十五". */
export function numberOf(text: string): number {
  const [, tens, ones = ""] = /^(.?)十(.?)/.exec(text) ?? [];
  const value = (sign: string) => Math.max(0, digits.indexOf(sign));
  if (tens !== undefined) return 10 * (value(tens) || 1) + (ones ? value(ones) : 0);
  return Number.parseInt(text, 10) || (text.startsWith("两") ? 2 : value(text.charAt(0)));
}
