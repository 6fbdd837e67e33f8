/** The languages that the studio speaks, and what is written in them. */
const letters = { 中文: /\p{Script=Han}/u, 英文: /[a-z]/i };

export const languages = ["中文", "英文"] as const;
type Language = (typeof languages)[number];

export const isWrittenIn = (language: Language, text: string) => letters[language].test(text);
