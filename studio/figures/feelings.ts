import type { Expression } from "./face";

/** How people look whom a text lets feel something. A smile above 1 is a loud laugh. */
const feelings: readonly (readonly [words: RegExp, look: Partial<Expression>])[] = [
  [/大笑|哈哈|笑出声|[笑乐]得|合不拢嘴|欢呼/, { smile: 1.3 }],
  [/哭|泪|哽咽|抽泣/, { smile: -0.8, tears: true }],
  [/难过|[伤悲]心|悲伤|忧[伤郁]|委屈|失落|失望|沮丧/, { smile: -0.7 }],
  [/怒|生气|气呼呼|发火/, { smile: -0.4, frown: 1 }],
  [/摔|疼|怕|吓|紧张|着急|焦急|对不起|道歉/, { smile: -0.4 }],
  [/笑|谢谢|太好了|我愿意|恭喜/, { smile: 1 }],
];

const lastOf = (text: string, words: RegExp) => text.length - text.split(words).at(-1)!.length;

/** "擦干眼泪笑了" ends with a smile. */
export const feelingIn = (text: string): Partial<Expression> | undefined =>
  feelings
    .filter(([words]) => words.test(text))
    .toSorted(([one], [other]) => lastOf(text, other) - lastOf(text, one))[0]?.[1];
