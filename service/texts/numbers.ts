import { spellNumbers } from "../../studio/studio";

const digits = "零一二三四五六七八九";
const units = Object.entries({ 万: 10_000, 千: 1000, 百: 100, 十: 10 });

/** "3.5万", "两百" and "三千五" as numbers. */
export function numberOf(written: string): number {
  const [sign, size] = units.find(([unit]) => written.includes(unit)) ?? [];
  if (!sign || !size) {
    const digit = digits.indexOf(written.replace(/^零/, "").replace("两", "二"));
    return digit < 0 ? Number(written) : digit;
  }
  const [before = "", after = ""] = written.split(sign);
  // "两百五" is 250, and "两百零五" 205.
  const isShort = after.length === 1 && digits.includes(after);
  return (numberOf(before) || 1) * size + numberOf(after) * (isShort ? size / 10 : 1);
}

const plain = `${digits}两十百千万`;
const inFull = "零壹贰叁肆伍陆柒捌玖贰拾佰仟万";

/** How a sum stands in a contract, so that nobody can change it: "3500元（大写：叁仟伍佰元整）". */
export function inContract(sum: string): string[] {
  const amount = numberOf(sum.replace("块", "").replace("元", ""));
  if (!Number.isInteger(amount)) return [];
  const said = spellNumbers(String(amount)).replace(/^十/, "一十");
  const written = Array.from(said, (sign) => inFull[plain.indexOf(sign)]).join("");
  return [`${amount}元（大写：${written}元整）`];
}
