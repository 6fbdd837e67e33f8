import { cut, type Piece } from "../../studio/studio";

/** "跟班主任王老师请一天假", "汇报给厂长"; in "给孩子请假" nobody is spoken to. */
const spokenTo =
  /(?:[跟向和对]|[写发报]给|给(?!\p{Script=Han}{1,6}请))(?!我)(\p{Script=Han}{1,10}?)(?=请|汇?报|说(?!话)|讲|写|道歉|打个?招呼|申请|反映|[，。]|$)/gu;

/** Titles that the dictionary lacks are nouns; "站长" ends as they do. A letter may go to a school. */
const isSomebody = ({ text, tag, meaning }: Piece) =>
  meaning ? /^(?:person|place)$/.test(meaning.kind) : tag.startsWith("n") || text.endsWith("长");

/** The last of a phrase, if it may be somebody: "王老师" of "班主任王老师". */
function nameOf(phrase: string): string[] {
  const [title, surname] = cut(phrase).reverse();
  if (!title || !isSomebody(title)) return [];
  return [(surname?.tag === "nr" && !surname.text[1] ? surname.text : "") + title.text];
}

/** Whom a text is said or written to, as its user calls them. */
export const addresseeIn = (text: string): string =>
  [...text.matchAll(spokenTo)].flatMap(([, phrase = ""]) => nameOf(phrase))[0] ?? "";
