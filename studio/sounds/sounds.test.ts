import { createEasel } from "../easel";
import { readSound } from "./files";
import { loudness } from "./levels";
import type { SoundJob } from "./sounds";
import { compareFormants } from "./speech/formants";
import { HEARD_RATE, listen } from "./speech/listen";

const easel = createEasel(3);
afterAll(() => easel.close());

const text = "春天的风吹过山岗，花儿一朵一朵地开放。我们一起去看看大海吧！";
const say = (voice: string, change: object = {}) =>
  easel.draw({ kind: "speech", text, voice, ...change });

async function hear(file: Buffer) {
  const [sound] = await readSound(file, HEARD_RATE);
  const voice = listen(sound!);
  if (!voice) throw new Error("nobody speaks");
  return { voice, seconds: sound!.length / HEARD_RATE };
}

test("a child, a woman and a man speak at their own pitch", async () => {
  const heard = await Promise.all(
    ["女童", "温柔女士", "低沉大叔"].map(async (who) => (await hear(await say(who))).voice.pitch),
  );
  const [child = 0, woman = 0, man = 0] = heard;
  expect(child).toBeGreaterThan(woman * 1.15);
  expect(woman).toBeGreaterThan(man * 1.4);
});

test("speech is as long as its text and speed ask", async () => {
  const [usual, quick] = await Promise.all(
    [{}, { speed: 2 }].map(async (change) => (await hear(await say("女士", change))).seconds),
  );
  // Some four to six syllables are spoken in a second.
  expect(usual).toBeGreaterThan(26 / 6);
  expect(usual).toBeLessThan(26 / 3);
  expect(quick! / usual!).toBeCloseTo(0.58, 1);
});

test.each(["低沉大叔", "女童"])("a voice that was listened to sounds like %s", async (who) => {
  const recording = await say(who);
  const voice = JSON.parse((await easel.draw({ kind: "voice", sound: recording })).toString());
  const copy = await easel.draw({ kind: "speech", text: "今天的天气真好，适合出门走走。", voice });
  const [first, second] = await Promise.all([hear(recording), hear(copy)]);
  expect(second.voice.pitch / first.voice.pitch).toBeCloseTo(1, 0.7);
  expect(second.voice.pace / first.voice.pace).toBeCloseTo(1, 0.6);
  const [wanted, own] = [first.voice.timbre, second.voice.timbre];
  expect(compareFormants(own.formants, wanted.formants)).toBeCloseTo(1, 1);
  const differences = own.bands.map((loud, band) => Math.abs(loud - wanted.bands[band]!));
  expect(differences.reduce((sum, one) => sum + one, 0) / differences.length).toBeLessThan(4);
});

test("music is no voice, nor is a song", async () => {
  const [music, song] = await Promise.all([
    easel.draw({ kind: "music", text: "钢琴", seed: 1, seconds: 12 }),
    easel.draw({ kind: "song", text: "流行", lyrics: "夏天的海边有风有浪", seed: 2 }),
  ]);
  for (const sound of [music, song])
    await expect(easel.draw({ kind: "voice", sound })).rejects.toThrow("没有听到清晰的说话声");
});

test.each<[string, SoundJob]>([
  ["speech", { kind: "speech", text, voice: "云溪" }],
  ["a song", { kind: "song", text: "流行", lyrics: "夏天的海边有风有浪", seed: 2, format: "mp3" }],
  ["music", { kind: "music", text: "热血", seed: 3, seconds: 12, format: "m4a" }],
])("%s is as loud as everything else, and not too loud anywhere", async (_, job) => {
  const sound = await readSound(await easel.draw(job), 44100, 2);
  expect(Math.abs(loudness(sound, 44100) + 16)).toBeLessThan(2);
  expect(
    Math.max(
      ...sound.map((side) => side.reduce((top, value) => Math.max(top, Math.abs(value)), 0)),
    ),
  ).toBeLessThan(0.99);
});

test("a sentence is heard between its times, and silence outside them", async () => {
  const file = await say("女士");
  const { cues } = JSON.parse(
    (await easel.draw({ kind: "cues", of: { text, voice: "女士" } })).toString(),
  );
  const [sound] = await readSound(file, HEARD_RATE);
  const loud = (from: number, to: number) =>
    Math.sqrt(
      sound!
        .subarray(from * HEARD_RATE, to * HEARD_RATE)
        .reduce((sum, value, _, all) => sum + value ** 2 / all.length, 0),
    );
  expect(cues).toHaveLength(2);
  expect(loud(cues[0].begins, cues[0].ends)).toBeGreaterThan(0.05);
  expect(loud(cues[0].ends + 0.08, cues[1].begins - 0.05)).toBeLessThan(0.002);
});

test.each(["钢琴", "摇滚"])("a song of %s is as long as it was asked to be", async (text) => {
  const lyrics = "城市的灯一盏一盏亮\n我们走在回家的路上\n风吹过你的肩膀\n星星落在小巷";
  for (const wanted of [30, 60]) {
    const of = { lyrics, text, seed: 4, seconds: wanted };
    const { seconds, cues } = JSON.parse(String(await easel.draw({ kind: "cues", of })));
    expect(Math.abs(seconds - wanted)).toBeLessThan(1);
    expect(cues.length).toBeGreaterThanOrEqual(4);
  }
});

test("a file that names other files is not followed", async () => {
  const list = Buffer.from("#EXTM3U\n#EXTINF:1,\n/etc/hostname\n");
  await expect(easel.draw({ kind: "voice", sound: list })).rejects.toThrow("无法读取");
  await expect(say("女士", { text: "🐻" })).rejects.toThrow("没有可以朗读");
});
