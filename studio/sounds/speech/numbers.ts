const digits = "零一二三四五六七八九";
const places = ["", "十", "百", "千"];
const myriads = ["", "万", "亿", "万亿"];

/** Each digit by itself, as in years. */
const readDigits = (number: string) =>
  number.replace(/\D/g, "").replace(/\d/g, (digit) => digits[Number(digit)]!);
/** Over the telephone a one is called 幺, so that nobody takes it for a seven. */
const readCode = (number: string) => readDigits(number).replaceAll("一", "幺");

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
  return said
    .replace(/零$/, "")
    .replace(/^一十/, "十")
    .replace(/^二(?=[千万亿])/, "两");
}

function readNumber(number: string): string {
  const [whole = "0", part] = number.replaceAll(",", "").split(".");
  return readWhole(whole) + (part ? `点${readDigits(part)}` : "");
}

function readTime(_: string, hour: string, minute: string): string {
  const rest = minute === "00" ? "" : `${minute[0] === "0" ? "零" : ""}${readWhole(minute)}分`;
  return `${hour === "2" ? "两" : readWhole(hour)}点${rest}`;
}

/** 2/3 is a part, 5/20 a day. */
function readSlash(_: string, first: string, second: string): string {
  const [one, other] = [Number(first), Number(second)];
  const isDay = one <= 12 && other <= 31 && (other > 10 || one > other);
  return isDay
    ? `${readWhole(first)}月${readWhole(second)}日`
    : `${readWhole(second)}分之${readWhole(first)}`;
}

const number = String.raw`(\d+(?:,\d{3})*(?:\.\d+)?)`;
const writtenAs = (pattern: string) => new RegExp(pattern.replaceAll("N", number), "g");

type Say = (whole: string, ...parts: string[]) => string;

/** The ways to write a number, and how each is said. What one has said is no number for the next ones. */
const ways: [RegExp, Say][] = [
  [/[０-９Ａ-Ｚａ-ｚ％．：／－＋①-⑳]/g, (sign) => sign.normalize("NFKC")],
  [
    /(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})(?!\d)/g,
    (_, year, month, day) => `${readDigits(year)}年${readWhole(month)}月${readWhole(day)}日`,
  ],
  // Telephones, rooms and whatever else is a name.
  [/(?<![\d.])(?:\+?86[- ]?)?1[3-9]\d[- ]?\d{4}[- ]?\d{4}(?!\d)/g, readCode],
  [/(?<![\d.])(?:0\d{2,3}|[48]00)[- ]?\d{3,4}[- ]?\d{4}(?!\d)/g, readCode],
  [/(?<=打|电话|热线|客服|[号码]是?|QQ群?|微信|邮编|群号?)\s*\d{3,}(?![\d.,%元分折个])/g, readCode],
  [
    /(?<!\d)\d{3,5}(?=室|路(?!人)|号房|航班|[^\d，。！？条个名位多元]{0,4}(?:热线|客服))|(?<![\d.,:])0\d+|\d{13,}/g,
    readCode,
  ],
  [/(?<!\d)\d[05](?=后(?![来天面续]))|(?<=[A-Z]-?)\d{3,}/g, readDigits],
  [/(?<![\d.])(?:618|520|1314|985|211|996)(?![\d.,%元个人米])/g, readDigits],
  // Numbers that everybody can call: "12315投诉热线", "110报警".
  [
    /(?<![\d.])(?:123(?:06|15|45|56)(?![\d.,%元个人米件])|(?:1[12][0-9]|315)(?=报警|急救|火警|晚会))/g,
    readCode,
  ],
  // From one to another, days and hours.
  [/(?<=\d)\s*[-—]\s*(?=\d+\s*=)/g, () => "减"],
  [/(?<=[\d年月日号点元%℃岁]|\d度)\s*[-~～—–]\s*[¥￥]?(?=\d)/g, () => "到"],
  [/(?<!\d)(?:\d{4}(?=(?:到\d{4})?年)|(?:19|20)\d\d(?=[款届级版春夏秋冬]))/g, readDigits],
  [/(?<!比[例为是]?\s*)(?<!\d)(\d{1,2}):([0-5]\d)(?::\d\d)?(?!\d)/g, readTime],
  [writtenAs(String.raw`N\s*:\s*N`), (_, one, other) => `${readNumber(one)}比${readNumber(other)}`],
  [/(?<![\d.])(\d{1,4})\/(\d{1,4})(?![\d.])/g, readSlash],
  // Money, parts and measures.
  [writtenAs(String.raw`[¥￥]\s*N(到N)?元?`), (_, sum, most = "") => `${sum}${most}元`],
  [/(\.\d*[1-9])?\.?0*(?=元)/g, (zeros, part = "") => (zeros.includes(".") ? part : zeros)],
  [writtenAs(String.raw`\$\s*N`), (_, sum) => `${sum}美元`],
  [
    writtenAs("N(?:到N)?%"),
    (_, least, most) => `百分之${readNumber(least)}${most ? `到${readNumber(most)}` : ""}`,
  ],
  [/-(?=[\d.]+\s*(?:℃|°|度))/g, () => "零下"],
  [/℃|°C?/g, () => "度"],
  [/(?<=\d\s*)(?:km|kg|cm|mm|ml)(?![a-z])/gi, (unit) => measures[unit.toLowerCase()]!],
  [/(?<=\d\s*)(?:[gmL](?![A-Za-z])|㎡|m²)/g, (unit) => measures[unit]!],
  [/(?<=\d[^\d\s/]{1,2})\/(h\b)?/g, (_, hour) => (hour ? "每小时" : "每")],
  [/(?<=\d)\s*\+(?!\s*\d)/g, () => "多"],
  [/(?<=\d)\s*\+\s*(?=\d)/g, () => "加"],
  [/\s*[×*]\s*(?=\d)|(?<=\d)x(?=\d)/g, () => "乘"],
  [/&/g, () => "和"],
  [/[=＝]/g, () => "等于"],
  [/(?<![\d\w])-(?=\d)/g, () => "负"],
  // Of what is counted there are 两, not 二.
  [
    /(?<![第\d.,])2(?=(?:到\d+)?(?:[个只条位本种次天件张块杯家套瓶款份倍人岁点元斤米周道碗步段场首句篇秒片勺颗支双台辆间包盒袋箱枚遍顿公升千万亿]|年(?!级)|分钟|小时))/g,
    () => "两",
  ],
  [writtenAs("N"), readNumber],
];

const measures: Record<string, string | undefined> = {
  km: "公里",
  kg: "公斤",
  cm: "厘米",
  mm: "毫米",
  ml: "毫升",
  g: "克",
  m: "米",
  L: "升",
  "㎡": "平方米",
  "m²": "平方米",
};

/** Writes numbers and signs out as they are said. */
export const spellNumbers = (text: string): string =>
  ways.reduce((said, [way, say]) => said.replace(way, say), text);
