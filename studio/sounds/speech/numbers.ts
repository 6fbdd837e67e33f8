const digits = "零一二三四五六七八九";
const places = ["", "十", "百", "千"];
const myriads = ["", "万", "亿", "万亿"];

/** Each digit by itself, as in years and telephone numbers. */
const readDigits = (number: string) => [...number].map((digit) => digits[Number(digit)]).join("");

/** A whole number as it is said: 10500 is 一万零五百. */
function readWhole(number: string): string {
  const plain = number.replace(/^0+(?=\d)/, "");
  if (plain.length > 16) return readDigits(plain);
  if (plain === "0") return "零";
  let said = "";
  for (const [index, letter] of [...plain].entries()) {
    const place = plain.length - 1 - index,
      digit = Number(letter);
    if (digit > 0) said += digits[digit]! + places[place % 4]!;
    else if (!said.endsWith("零")) said += "零";
    const isMyriad =
      place % 4 === 0 && /[1-9]/.test(plain.slice(Math.max(0, index - 3), index + 1));
    if (isMyriad) said = said.replace(/零$/, "") + myriads[place / 4]!;
  }
  return said.replace(/零$/, "").replace(/^一十/, "十");
}

function readNumber(number: string): string {
  const [whole = "0", part] = number.replaceAll(",", "").split(".");
  return readWhole(whole) + (part ? `点${readDigits(part)}` : "");
}

const readPrice = (sum: string) => readNumber(sum.replace(/\.(\d*?)0+$/, ".$1"));

/** What two of are 两, not 二. */
const counted = /^[个只条位本种次天年件张块杯万千亿家套瓶款份倍人岁]/;

const units: [RegExp, string][] = [
  [/℃|°C/g, "摄氏度"],
  [/(?<=\d)\s*km\b/gi, "公里"],
  [/(?<=\d)\s*kg\b/gi, "公斤"],
  [/(?<=\d)\s*cm\b/gi, "厘米"],
  [/(?<=\d)\s*mm\b/gi, "毫米"],
  [/(?<=\d)\s*ml\b/gi, "毫升"],
  [/(?<=\d)\s*g\b/g, "克"],
  [/(?<=\d)\s*m\b/g, "米"],
  [/&/g, "和"],
  [/(?<=\d)\s*[+＋]\s*(?=\d)/g, "加"],
  [/[=＝]/g, "等于"],
];

/** Wide digits and letters as usual ones; the punctuation stays. */
const narrow = (text: string) =>
  text.replace(/[０-９Ａ-Ｚａ-ｚ％．：]/g, (sign) => sign.normalize("NFKC"));

/** Writes numbers and signs out as they are said. */
export function spellNumbers(text: string): string {
  return units
    .reduce((said, [sign, word]) => said.replace(sign, word), narrow(text))
    .replace(/(\d{4})(?=年)/g, readDigits)
    .replace(/(\d{1,2}):(\d{2})(?!\d)/g, (_, hour: string, minute: string) => {
      const rest = minute === "00" ? "" : `${minute[0] === "0" ? "零" : ""}${readWhole(minute)}分`;
      return `${readWhole(hour)}点${rest}`;
    })
    .replace(/[¥￥]\s*([\d,]+(?:\.\d+)?)/g, (_, sum: string) => `${readPrice(sum)}元`)
    .replace(/\$\s*([\d,]+(?:\.\d+)?)/g, (_, sum: string) => `${readPrice(sum)}美元`)
    .replace(/([\d.]+)%/g, (_, part: string) => `百分之${readNumber(part)}`)
    .replace(/(?<=\d)\s*[-~]\s*(?=\d{1,4}(?!\d|-))/g, "到")
    .replace(/(?<![\d\w])-(?=\d)/g, "负")
    .replace(/\d+(?:,\d{3})*(?:\.\d+)?/g, (number, at: number, whole: string) => {
      if (number === "2" && counted.test(whole.slice(at + 1))) return "两";
      const isName = /^0\d|^1\d{10}$|^\d{13}/.test(number);
      return isName ? readDigits(number).replaceAll("一", "幺") : readNumber(number);
    });
}
