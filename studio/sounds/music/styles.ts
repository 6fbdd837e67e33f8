import type { DrumName } from "./drums";
import type { InstrumentName } from "./instruments";

/** Semitones of the seven steps, and the two that five-tone melodies leave out. */
export const scales = {
  bright: { steps: [0, 2, 4, 5, 7, 9, 11], missing: [3, 6] },
  sad: { steps: [0, 2, 3, 5, 7, 8, 10], missing: [1, 5] },
  cool: { steps: [0, 2, 3, 5, 7, 9, 10], missing: [1, 5] },
  open: { steps: [0, 2, 4, 5, 7, 9, 10], missing: [3, 6] },
  desert: { steps: [0, 1, 4, 5, 7, 8, 10], missing: [] },
} as const;

/** What an instrument does in a bar: a sign for each of its parts, all equally long. */
type Pattern = string;

export type Style = {
  /** In a minute. */
  beats: readonly [number, number];
  /** Beats in a bar. */
  bar?: 3;
  scale: keyof typeof scales;
  hasFiveTones?: true;
  /** Steps on which the chords of four bars stand: some choices for the theme, and for its contrast. */
  chords: readonly [string, string];
  lead: InstrumentName;
  /** Takes over when the theme returns. */
  answer: InstrumentName;
  /** Who was asked for by name: they are heard from the first bar on, and before all others. */
  named?: "lead" | "drums";
  /** How many notes the melody has: 0 calm, 1 flowing, 2 lively. */
  flow: 0 | 1 | 2;
  /** 0 to 5 play a note of the chord from below, `*` all of them. */
  harmony: readonly [InstrumentName, Pattern];
  /** Holds the chords. */
  carpet?: InstrumentName;
  /** 0 plays the root, 1 the fifth, 2 the octave. */
  bass?: readonly [InstrumentName, Pattern];
  drums?: Partial<Record<DrumName, Pattern>>;
  /** Its words are not sung. */
  isSpoken?: true;
  /** How late every second eighth comes, in parts of it. */
  swing?: number;
  /** How large the room is, 0 to 1. */
  room: number;
};

const bright = { scale: "bright", chords: ["1564 1645 6415", "4536 4155 2516"] } as const;
const sad = { scale: "sad", chords: ["1637 1465 1767", "6711 4151 3765"] } as const;
const straight = { kick: "x.......x.......", snare: "....x.......x...", hat: "x.x.x.x.x.x.x.x." };
const four = { kick: "x...x...x...x...", clap: "....x.......x...", hat: "..x...x...x...x." };

// biome-ignore format: a few lines a style
export const styles = {
  piano: {
    beats: [66, 80], room: 0.5, ...bright, lead: "softPiano", answer: "strings", flow: 0,
    harmony: ["softPiano", "02132132"], bass: ["softPiano", "0..."],
  },
  sorrow: {
    beats: [60, 72], room: 0.6, ...sad, lead: "piano", answer: "strings", flow: 0,
    harmony: ["softPiano", "02132132"], carpet: "pad", bass: ["softBass", "0..."],
  },
  guofeng: {
    beats: [72, 88], room: 0.5, scale: "bright", hasFiveTones: true,
    chords: ["1645 6451 1465", "4561 6345"], lead: "flute", answer: "erhu", flow: 1,
    harmony: ["guzheng", "0.213.2."], carpet: "strings", bass: ["softBass", "0..1"],
    drums: { boom: "x.........x.....", block: "....x.......x..." },
  },
  festive: {
    beats: [112, 126], room: 0.3, scale: "bright", hasFiveTones: true,
    chords: ["1151 1451", "4151 6545"], lead: "pipa", answer: "flute", flow: 2,
    harmony: ["guzheng", ".*.*.*.*"], bass: ["softBass", "0.1."],
    drums: { boom: "x..x..x.x...x...", block: "x.xxx.xxx.xxx.xx", cymbal: "....x.......x..." },
  },
  folk: {
    beats: [84, 100], room: 0.25, ...bright, lead: "guitar", answer: "flute", flow: 1,
    harmony: ["guitar", "02132.32"], bass: ["softBass", "0..10..."],
    drums: { shaker: "x.x.x.x.x.x.x.x." },
  },
  pop: {
    beats: [92, 112], room: 0.25, ...bright, lead: "electricPiano", answer: "synth", flow: 1,
    harmony: ["piano", "*..*..*."], carpet: "pad", bass: ["electricBass", "0..00.0."],
    drums: straight,
  },
  rock: {
    beats: [122, 142], room: 0.2, ...sad, lead: "electricGuitar", answer: "synth", flow: 1,
    harmony: ["electricGuitar", "0.000.00"], bass: ["electricBass", "00000000"],
    drums: { kick: "x.....x.x.x.....", snare: "....x.......x...", hat: "x.x.x.x.x.x.x.x." },
  },
  electronic: {
    beats: [120, 128], room: 0.3, ...sad, lead: "synth", answer: "chip", flow: 2,
    harmony: ["synth", ".*..*.*."], carpet: "pad", bass: ["synthBass", ".0.0.0.2"], drums: four,
  },
  disco: {
    beats: [114, 122], room: 0.25, scale: "cool", chords: ["1473 1765", "4736 6511"],
    lead: "strings", answer: "brass", flow: 1, harmony: ["electricPiano", "..*...*."],
    bass: ["electricBass", "02020202"], drums: { ...four, hat: "..x...x...x...xx" },
  },
  rap: {
    isSpoken: true, beats: [82, 94], room: 0.25, scale: "sad", chords: ["1165 1617", "4415 6671"],
    lead: "bell", answer: "electricPiano", flow: 0, harmony: ["electricPiano", "*.....*."],
    bass: ["synthBass", "0..0.0.."],
    drums: { kick: "x..x......x.....", snare: "....x.......x...", hat: "x.x.xxx.x.x.x.xx" },
  },
  lofi: {
    beats: [72, 84], room: 0.35, scale: "bright", chords: ["2516 4321", "4536 6251"],
    lead: "electricPiano", answer: "guitar", flow: 0, harmony: ["electricPiano", "*....*.."],
    bass: ["softBass", "0...1..."],
    drums: { kick: "x.....x...x.....", brush: "....x.......x...", shaker: "x.x.x.x.x.x.x.x." },
    swing: 0.3,
  },
  jazz: {
    beats: [112, 134], room: 0.3, scale: "bright", chords: ["2516 1625", "4236 6251"],
    lead: "piano", answer: "brass", flow: 1, harmony: ["electricPiano", "*..*...."],
    bass: ["softBass", "0121"], drums: { brush: "x...x..xx...x..x", kick: "x.......x......." },
    swing: 0.45,
  },
  bossa: {
    beats: [118, 132], room: 0.3, scale: "bright", chords: ["1251 1625", "4325 2536"],
    lead: "flute", answer: "guitar", flow: 1, harmony: ["guitar", "*..*..*."],
    bass: ["softBass", "0..11..0"],
    drums: { block: "x..x..x...x..x..", shaker: "x.x.x.x.x.x.x.x." },
  },
  reggae: {
    beats: [74, 84], room: 0.3, scale: "bright", chords: ["1415 1544", "6415 4511"], lead: "organ",
    answer: "brass", flow: 1, harmony: ["electricPiano", "..*...*."],
    bass: ["electricBass", "0..10.1."],
    drums: { kick: "........x.......", snare: "........x.......", hat: "x.x.x.x.x.x.x.x." },
  },
  lullaby: {
    beats: [84, 96], room: 0.55, bar: 3, scale: "bright", chords: ["1415 1645", "4151 6451"],
    lead: "musicBox", answer: "flute", flow: 0, harmony: ["harp", "021321"], carpet: "pad",
  },
  cinematic: {
    beats: [76, 92], room: 0.8, scale: "sad", chords: ["1637 1374", "6711 4671"], lead: "brass",
    answer: "strings", flow: 0, harmony: ["staccato", "0202020201020102"], carpet: "strings",
    bass: ["strings", "0..."],
    drums: { boom: "x.......x..x....", tom: "............x.xx", cymbal: "x..............." },
  },
  hero: {
    beats: [128, 144], room: 0.5, ...sad, lead: "brass", answer: "electricGuitar", flow: 1,
    harmony: ["staccato", "00200020"], carpet: "strings", bass: ["electricBass", "0.000.00"],
    drums: { boom: "x..x..x.x..x..x.", snare: "....x.......x.x.", hat: "x.x.x.x.x.x.x.x." },
  },
  suspense: {
    beats: [88, 104], room: 0.8, scale: "sad", chords: ["1165 1215", "4565 6655"], lead: "bell",
    answer: "strings", flow: 0, harmony: ["staccato", "0.0.0.00"], carpet: "pad",
    bass: ["softBass", "0..."], drums: { boom: "x..x............", shaker: "..x...x...x...x." },
  },
  game: {
    beats: [132, 150], room: 0.1, ...bright, lead: "chip", answer: "chip", flow: 2,
    harmony: ["chip", "02130213"], bass: ["synthBass", "02020202"],
    drums: { kick: "x...x...x...x...", snare: "....x.......x...", hat: "x.x.x.x.x.x.x.x." },
  },
  playful: {
    beats: [112, 128], room: 0.2, scale: "bright", chords: ["1515 1251", "4125 6255"],
    lead: "marimba", answer: "flute", flow: 2, harmony: ["staccato", ".*.*.*.*"],
    bass: ["softBass", "0.1."], drums: { block: "x...x.x.x...x.x.", shaker: "..x...x...x...x." },
  },
  court: {
    beats: [104, 120], room: 0.45, bar: 3, scale: "bright", chords: ["1515 1451", "6251 4151"],
    lead: "harp", answer: "flute", flow: 1, harmony: ["staccato", "0.*.*."],
    bass: ["strings", "0.."],
  },
  desert: {
    beats: [92, 108], room: 0.5, scale: "desert", chords: ["1217 1121", "4121 2211"], lead: "erhu",
    answer: "pipa", flow: 1, harmony: ["pipa", "0.20.213"], bass: ["softBass", "0..10..."],
    drums: { tom: "x..x..x.x...x...", shaker: "x.xxx.xxx.xxx.xx" },
  },
} satisfies Record<string, Style>;

export type StyleName = keyof typeof styles;
