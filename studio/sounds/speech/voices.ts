import { createRandom, seedOf } from "../../renderer/random";
import type { Voice } from "./voice";

/** What is unlike in a voice, and how many times higher it is and its throat sounds. */
type Traits = Partial<Voice> & { higher?: number; shorter?: number };

const woman: Voice = {
  pitch: 212,
  range: 1,
  pace: 1.22,
  throat: 1.15,
  breath: 0.2,
  rough: 0.02,
  bright: 0,
};
const man: Voice = { ...woman, pitch: 118, throat: 1, breath: 0.12, rough: 0.05, range: 0.95 };

/** What the words of a name or description tell of a voice; what comes later weighs more. */
const people: [RegExp, Voice][] = [
  [/./, woman],
  [/男|哥|弟|叔|爷|少年|公子|总裁|先生|云|阳$|擎苍|小[莫韩邱北孟]|新洋|熊|猴|将军|大侠/, man],
  [/女|姐|妹|奶奶|妈|阿姨|姑娘|小姐|母亲|云[溪夏]|暖阳|女士|甜/, woman],
];
const traits: [RegExp, Traits][] = [
  [/童|小孩|孩子|宝宝|萌/, { pitch: 300, throat: 1.3, range: 1.15, pace: 1.12, rough: 0 }],
  [/少年|少女|妹|女孩/, { higher: 1.12, shorter: 1.03 }],
  [/成熟|知性|姐|妈/, { higher: 0.91, shorter: 0.975 }],
  [/爷|奶奶|老|大爷/, { higher: 0.9, pace: 1, rough: 0.3, breath: 0.4, bright: -0.8 }],
  [/霸|总裁|擎苍|将军|低沉|浑厚|叔/, { pitch: 92, shorter: 0.94, pace: 1.1, bright: 0.4 }],
  [/咆哮|激昂|热血|热情/, { higher: 1.25, range: 1.45, bright: 1.6, rough: 0.2 }],
  [
    /温柔|温暖|温顺|和蔼|晚安|治愈|情感|心语|白月光/,
    { range: 0.8, pace: 1.06, breath: 0.5, bright: -0.7 },
  ],
  [/病弱|疲惫|悲伤|伤感/, { range: 0.6, pace: 0.95, breath: 0.75, bright: -1.2 }],
  [/开朗|活泼|阳光|元气|快乐|鸡汤/, { range: 1.3, pace: 1.34, bright: 0.8 }],
  [/幽默|搞笑|猴/, { higher: 1.15, range: 1.5, pace: 1.3 }],
  [/猴/, { pitch: 190, throat: 1.2, rough: 0.25, bright: 1.5 }],
  [/熊/, { pitch: 84, throat: 0.86, pace: 0.98, rough: 0.2, bright: -0.8 }],
  [/文静|知性|新闻|播音|沉稳/, { range: 0.85, pace: 1.15, breath: 0.1 }],
  [/烟嗓|沙哑/, { higher: 0.92, rough: 0.45, breath: 0.5 }],
  [/甜/, { higher: 1.1, shorter: 1.04, bright: 0.6 }],
];

/** The voice that someone of this name or description would have. Each name has its own. */
export function voiceOf(words: string): Voice {
  let described = people.findLast(([sign]) => sign.test(words))?.[1] ?? woman;
  for (const [sign, { higher = 1, shorter = 1, ...own }] of traits) {
    if (!sign.test(words)) continue;
    const { pitch, throat } = described;
    described = { ...described, pitch: pitch * higher, throat: throat * shorter, ...own };
  }
  const random = createRandom(seedOf(words));
  const vary = (value: number, part: number) => value * (1 + part * random.between(-1, 1));
  return {
    pitch: vary(described.pitch, 0.2),
    range: vary(described.range, 0.2),
    pace: vary(described.pace, 0.11),
    throat: vary(described.throat, 0.075),
    breath: vary(described.breath, 0.9),
    rough: vary(described.rough, 0.4),
    bright: described.bright + random.between(-1.6, 1.6),
  };
}
