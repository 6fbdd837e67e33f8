import { createRandom, type Random, seedOf } from "../../renderer/random";
import type { Sound } from "../sound";
import type { Stereo } from "./band";

/** A short sound that is scattered over the time: a drop, a gust, a chirp. */
type Grain = {
  /** How many there are in a second. */
  often: number;
  /** In seconds, from the shortest to the longest. */
  lasts: readonly [number, number];
  loud: number;
  /** Noise between two pitches, or a tone that glides from one to the other. */
  noise?: readonly [low: number, high: number];
  tone?: readonly [from: number, to: number];
  /** How many follow each other. */
  series?: readonly [number, number];
  /** Begins at once and dies away, as what is struck. */
  isStruck?: true;
  /** A voice, which has more tones than a whistle. */
  isRich?: true;
};

/** What is heard outdoors, by its names. */
// biome-ignore format: a grain a line
const nature: [RegExp, readonly Grain[]][] = [
  [/雨声|下雨(?:的声音|声)|雨滴|雨打|听雨|细雨声/, [
    { often: 5, lasts: [0.8, 2], loud: 0.05, noise: [900, 7000] },
    { often: 40, lasts: [0.008, 0.03], loud: 0.1, noise: [2500, 9000], isStruck: true },
    { often: 7, lasts: [0.02, 0.05], loud: 0.07, tone: [1300, 2600], isStruck: true },
  ]],
  [/鸟(?:鸣|叫|语|儿?的?(?:叫声|歌声|歌唱|唱歌))|鸟声|布谷/, [
    { often: 0.5, lasts: [0.06, 0.14], loud: 0.16, tone: [3100, 4600], series: [2, 6] },
    { often: 0.35, lasts: [0.1, 0.25], loud: 0.12, tone: [2900, 2200], series: [1, 3] },
    { often: 0.25, lasts: [0.03, 0.06], loud: 0.1, tone: [5200, 4300], series: [5, 12] },
  ]],
  [/[流溪泉]水|水声|水流|小溪|瀑布|潺潺/, [
    { often: 5, lasts: [0.6, 1.6], loud: 0.05, noise: [250, 2200] },
    { often: 28, lasts: [0.03, 0.1], loud: 0.08, tone: [420, 900], isStruck: true },
    { often: 10, lasts: [0.02, 0.06], loud: 0.06, tone: [900, 1700], isStruck: true },
  ]],
  [/海浪|浪声|海水声|潮[水汐]?声|大海的声音/, [
    { often: 0.22, lasts: [6, 10], loud: 0.2, noise: [120, 2600] },
    { often: 0.2, lasts: [3, 5], loud: 0.08, noise: [1500, 7000] },
    { often: 1, lasts: [2, 4], loud: 0.05, noise: [80, 500] },
  ]],
  [/风声|微风的声音/, [
    { often: 0.9, lasts: [2.5, 6], loud: 0.14, noise: [150, 700] },
  ]],
  [/虫鸣|蝉鸣|蛐蛐|蟋蟀|蝉声|虫声/, [
    { often: 1.4, lasts: [0.02, 0.035], loud: 0.08, tone: [4300, 4350], series: [8, 24] },
  ]],
  [/篝火|柴火|炉火|壁炉/, [
    { often: 3, lasts: [0.8, 2], loud: 0.06, noise: [80, 700] },
    { often: 9, lasts: [0.004, 0.02], loud: 0.25, noise: [1500, 8000], isStruck: true },
  ]],
  [/牛(?:叫|哞|的叫声)/, [
    { often: 0.08, lasts: [1.3, 2], loud: 0.13, tone: [175, 125], isRich: true },
  ]],
  [/狗(?:叫|的叫声)|犬吠/, [
    { often: 0.15, lasts: [0.1, 0.16], loud: 0.15, tone: [520, 330], series: [1, 3], isRich: true, },
  ]],
  [/雷声|打雷|雷雨/, [
    { often: 0.07, lasts: [4, 7], loud: 0.5, noise: [40, 260], isStruck: true },
  ]],
];

/** Who asks for nothing else gets no music with it. */
const only =
  /白噪音|自然(?:音|声)|环境音|[只仅纯](?!音乐)[^，。\n]{0,4}(?:声|鸣|音效)|不要(?:音乐|旋律|乐器)/;

/** The sounds of nature that a wish names; nothing where it names none. */
export function natureIn(wish: string) {
  const grains = nature.flatMap(([name, grains]) => (name.test(wish) ? grains : []));
  return grains.length > 0 ? { grains, isAlone: only.test(wish) } : undefined;
}

const voices = /[歌人男女童和原心琴鼓笛]声|无声|哼唱/;

/** A sound that a wish names and that nobody can play: "汽车声". */
export const unheardIn = (wish: string): string | undefined =>
  wish
    .split(/[，,。；;、\s和与及]/)
    .map((phrase) => /([\p{Script=Han}]{1,6}(?:声|音效))音?(?=的|$)/u.exec(phrase)?.[1])
    .find((phrase) => phrase && !voices.test(phrase) && !natureIn(phrase))
    ?.replace(/^(?:加上?|带上?|配上?|有|一点|一些|的)+/, "");

/** Adds them to a piece. What is still heard at its end goes on at its beginning. */
export function scatter([left, right]: Stereo, grains: readonly Grain[], rate: number) {
  const length = left.length;
  for (const [kind, grain] of grains.entries()) {
    const random = createRandom(seedOf(`${kind} ${length}`));
    const { often, series = [1, 1] } = grain;
    const count = Math.max(1, Math.round((often * length) / rate));
    for (let one = 0; one < count; one++) {
      let at = Math.floor(((one + random.next()) / count) * length);
      const side = random.between(0.1, 0.9),
        height = random.between(0.85, 1.2),
        loud = random.between(0.4, 1);
      const times = Math.round(random.between(...series));
      for (let time = 0; time < times; time++) {
        const sound = play(grain, height * random.between(0.97, 1.03), rate, random);
        for (const [index, value] of sound.entries()) {
          const place = (at + index) % length;
          left[place]! += value * loud * Math.sqrt(1 - side);
          right[place]! += value * loud * Math.sqrt(side);
        }
        at += Math.round(sound.length * 1.4);
      }
    }
  }
}

function play(grain: Grain, height: number, rate: number, random: Random): Sound {
  const { lasts, tone, noise = [0, 0], isStruck, isRich } = grain;
  const length = Math.ceil(random.between(...lasts) * rate);
  const [above, below] = noise.map((hertz) => 1 - Math.exp((-2 * Math.PI * hertz) / rate));
  let phase = 0,
    low = 0,
    band = 0;
  return Float32Array.from({ length }, (_, at) => {
    const way = at / length;
    const shape = isStruck ? Math.min(1, at / 30) * (1 - way) ** 3 : Math.sin(Math.PI * way) ** 2;
    if (tone) {
      phase += ((tone[0] + (tone[1] - tone[0]) * way) * height) / rate;
      const turn = 2 * Math.PI * phase;
      const overtones = isRich ? [2, 3, 4, 5, 6] : [];
      const rich = overtones.reduce((sum, one) => sum + Math.sin(one * turn) / one, 0);
      return grain.loud * shape * (Math.sin(turn) + rich);
    }
    band += (random.between(-1, 1) - band) * below!;
    low += (band - low) * above!;
    return grain.loud * shape * 3 * (band - low);
  });
}
