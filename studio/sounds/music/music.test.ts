import { createRandom } from "../../renderer/random";
import { STEPS } from "../speech/trace";
import { playMelody } from "./arrange";
import { inventMelody } from "./melody";
import { playMusic } from "./music";
import { unplayedIn } from "./named";
import { unheardIn } from "./nature";
import { hertzOf, planMusic } from "./plan";
import { singLine } from "./singing";
import { type Style, styles } from "./styles";
import { styleOf } from "./titles";

const RATE = 8000;

test.each([
  ["清新古风1", styles.guofeng],
  ["动感卡点(DJ版)", styles.electronic],
  ["悬疑解密", styles.suspense],
  ["小步舞曲", styles.court],
  ["RockHouseJail", styles.rock],
])("%s is played in its style", (title, style) => {
  expect(styleOf(title, createRandom(1)).lead).toBe(style.lead);
});

test.each<[string, Partial<Style>]>([
  ["二胡和古筝", { lead: "erhu", harmony: ["guzheng", "0.213.2."] }],
  ["大气的电钢琴", { lead: "electricPiano" }],
  ["古风纯音乐，竹笛", { lead: "flute", harmony: ["guzheng", "0.213.2."] }],
  ["小提琴独奏", { lead: "violin", answer: "violin", harmony: ["violin", "."] }],
])("%s are heard where they are named", (wish, style) => {
  expect(styleOf(wish, createRandom(1))).toMatchObject(style);
  expect(styleOf(`${wish}，不要鼓`, createRandom(1))).not.toHaveProperty("drums");
});

test.each([
  ["唢呐吹的喜庆曲子", 600, 1200],
  ["笛子曲", 600, 1500],
  ["二胡独奏", 290, 700],
  ["古琴曲", 100, 350],
])("%s is heard from the first bar on, as high as it is played", (wish, low, high) => {
  const random = createRandom(2);
  const plan = planMusic(styleOf(wish, random), { seconds: 75, isLoop: false }, random);
  const melody = playMelody(plan, inventMelody(plan, random), random);
  const tones = melody.flatMap((note) => ("key" in note ? hertzOf(note.key) : []));
  const [middle = 0] = tones.sort((one, other) => one - other).slice(tones.length / 2);
  expect(Math.min(...melody.map(({ at }) => at))).toBeLessThan(0.5);
  expect(middle).toBeGreaterThan(low);
  expect(middle).toBeLessThan(high);
});

test("an instrument that nobody has is refused by its name, unless it isn't wanted", () => {
  expect(unplayedIn("悠扬的扬琴曲")).toBe("扬琴");
  expect(unplayedIn("钢琴曲，不要扬琴")).toBeUndefined();
  expect(styleOf("鼓舞人心的音乐", createRandom(1))).not.toHaveProperty("named");
});

test("what is to be slow and quiet has a slow beat and no drums", () => {
  for (const wish of ["练毛笔字时听的古琴曲，慢一点，安静", "安静的摇滚，节奏慢"]) {
    const style = styleOf(wish, createRandom(1));
    const { beat } = planMusic(style, { seconds: 75, isLoop: false }, createRandom(1));
    expect(60 / beat).toBeLessThan(75);
    expect(style).not.toHaveProperty("drums");
  }
  expect(styleOf("古琴曲", createRandom(1)).lead).toBe("guqin");
  expect(styleOf("摇滚，别太慢", createRandom(1)).beats).toEqual(styles.rock.beats);
});

test("birds, rain and water are heard beside the music, or alone", () => {
  const powerOf = (text: string) =>
    playMusic({ text, seed: 1, seconds: 6 }, RATE)[0].map((value, at, all) =>
      Math.abs(value - (all[at - 1] ?? 0)),
    );
  const [dry, wet] = ["钢琴", "钢琴，雨声"].map(
    (text) => powerOf(text).filter((step) => step > 0.01).length,
  );
  expect(wet).toBeGreaterThan(dry! * 1.5);
  expect(unheardIn("鸟叫声、水流声、牛叫声、女声")).toBeUndefined();
  expect(unheardIn("轻音乐，加一点汽车声")).toBe("汽车声");
});

test("every style fills its time, and another seed gives another piece", () => {
  const broken = Object.keys(styles).filter((text) => {
    const [first, second] = [1, 2].map((seed) => playMusic({ text, seed, seconds: 10 }, RATE)[0]);
    const power = first!.reduce((sum, value) => sum + value ** 2, 0) / first!.length;
    return (
      first!.length !== 10 * RATE ||
      !(power > 0.001) ||
      first!.every((value, at) => value === second![at])
    );
  });
  expect(broken).toEqual([]);
});

test("a loop goes on without a seam", () => {
  const [sound] = playMusic({ text: "钢琴", seed: 4, seconds: 12, isLoop: true }, RATE);
  const steps = sound.map((value, at) => Math.abs(value - sound[(at + 1) % sound.length]!));
  expect(steps.at(-1)).toBeLessThan(steps.reduce((most, step) => Math.max(most, step), 0));
  const loud = (part: Float32Array) => part.reduce((sum, value) => sum + Math.abs(value), 0);
  expect(loud(sound.subarray(-RATE / 2))).toBeGreaterThan(loud(sound.subarray(0, RATE / 2)) / 6);
});

test("the vowel of every syllable is heard on its beat, however long the song", () => {
  const syllables = Array.from({ length: 40 }, (_, index) => ({
    begins: index * 0.31,
    vowel: index * 0.31 + (index % 3) * 0.07,
    ends: index * 0.31 + 0.3,
    tone: 1,
    endsWord: true,
  }));
  const notes = syllables.map((syllable, index) => ({
    syllable,
    at: 1 + index * 0.367,
    ends: 1 + (index + 1) * 0.367,
    hertz: 300,
  }));
  const { begins, source } = singLine(notes, createRandom(1));
  const missed = notes.filter(({ at, syllable }) => {
    const heard = source[Math.round((at - begins) * STEPS)]!;
    return !(Math.abs(heard - syllable.vowel) < 0.02);
  });
  expect(missed).toEqual([]);
  expect(source.every(Number.isFinite)).toBe(true);
});
