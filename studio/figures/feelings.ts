import type { Expression } from "./face";

/** How people look whom a text lets feel something. A smile above 1 is a loud laugh. */
const feelings: readonly (readonly [words: RegExp, look: Partial<Expression>])[] = [
  [/大笑|哈哈|笑出声|[笑乐]得|合不拢嘴|欢呼/, { smile: 1.3 }],
  [/[笑喜][^。]{0,4}[泪泣]/, { smile: 1.1, tears: true }],
  [/哭|泪|哽咽|抽泣/, { smile: -0.9, open: 0.6, tears: true }],
  [/[噘撅嘟].?嘴|难过|[伤悲]心|悲伤|忧[伤郁]|委屈|失落|失望|沮丧/, { smile: -0.7 }],
  [/羞|腼腆|脸红|红着脸/, { smile: 0.5, cheeks: "red", gaze: [0.7, 0.9] }],
  [/累|疲[惫倦]/, { smile: -0.25, blink: 0.45, cheeks: "pale" }],
  [/惊|目瞪口呆/, { smile: 0.1, open: 0.9 }],
  [/怒|生气|气[呼鼓]|发火|骂|吼|训斥/, { smile: -0.4, frown: 1 }],
  [/不肯|赌气|我不[要去吃想]?[！。，]|哼/, { smile: -0.5, frown: 0.5 }],
  [/摔|疼|怕|吓|紧张|着急|焦急|对不起|道歉/, { smile: -0.4 }],
  [/笑|谢谢|太好了|我愿意|恭喜/, { smile: 1 }],
];

const lastOf = (text: string, words: RegExp) => text.length - text.split(words).at(-1)!.length;

/** "擦干眼泪笑了" ends with a smile. */
export const feelingIn = (text: string): Partial<Expression> | undefined =>
  feelings
    .filter(([words]) => words.test(text))
    .toSorted(([one], [other]) => lastOf(text, other) - lastOf(text, one))[0]?.[1];
