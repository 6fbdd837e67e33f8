const number = "[一二三四五六七八九十\\d]+";

/** How scripts count their shots: "镜头一", "第2幕", "0-3秒", "1.". */
export const mark = `[【\\[]?(?:(?:镜头|分镜|场景)${number}(?![转变])|第${number}[幕场镜集]|\\d+\\s*[-~—至到]\\s*\\d+\\s*[秒s]|(?<![^\\n])\\d{1,2}[.、](?!\\d))[】\\]]?`;

export const marks = new RegExp(`(?<![【\\[])(?=${mark})`);

/** With what a shot begins that tells nothing of it. */
export const marked = new RegExp(`^(?:${mark}|场景)`);
