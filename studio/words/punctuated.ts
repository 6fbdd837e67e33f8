const signs: Record<string, string> = { ",": "，", ";": "；", "!": "！", "?": "？" };

const number = /(?:[一二三四五六七八九]?十[一二三四五六七八九]?|[二三四五六七八九]|\d{1,2})/.source;
const end = "(?=[，。；！\\n]|$)";
/** "闺女，五岁，" tells how old she is, and so does "婆婆六十五". */
const apart = new RegExp(`(?<=\\p{Script=Han})，(?=(?:今年|刚|才)?${number}岁半?${end})`, "gu");
const bare = new RegExp(`(?<=[爸妈爷奶公婆姥姨叔舅姑伯儿女](?:今年|都)?)${number}${end}`, "g");

/** A wish as it is read: many phones type "," between Chinese words, and many people leave out "岁". */
export const punctuated = (text: string) =>
  text
    .replace(/(?<=\p{Script=Han})[,;!?]|[,;!?](?=\p{Script=Han})/gu, (sign) => signs[sign] ?? sign)
    .replace(apart, "")
    .replace(bare, (years) => `${years}岁`);
