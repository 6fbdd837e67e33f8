const signs: Record<string, string> = { ",": "，", ";": "；", "!": "！", "?": "？" };
/** Many phones type "," between Chinese words; whoever looks for the end of a clause looks for "，". */
export const punctuated = (text: string) =>
  text.replace(
    /(?<=\p{Script=Han})[,;!?]|[,;!?](?=\p{Script=Han})/gu,
    (sign) => signs[sign] ?? sign,
  );
