import type { DrumName, InstrumentName } from "./instruments";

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
  /** Steps on which the chords of four bars stand, for the theme and for its contrast. */
  chords: readonly [readonly string[], readonly string[]];
  lead: InstrumentName;
  /** Takes over when the theme returns. */
  answer: InstrumentName;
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

const pop = ["1 5 6 4", "1 6 4 5", "6 4 1 5"],
  popTurn = ["4 5 3 6", "4 1 5 5", "2 5 1 6"],
  minor = ["1 6 3 7", "1 4 6 5", "1 7 6 7"],
  minorTurn = ["6 7 1 1", "4 1 5 1", "3 7 6 5"];

const straight = { kick: "x.......x.......", snare: "....x.......x...", hat: "x.x.x.x.x.x.x.x." };
const four = { kick: "x...x...x...x...", clap: "....x.......x...", hat: "..x...x...x...x." };

// biome-ignore format: a few lines a style
export const styles = {
  piano: {
    beats: [66, 80], scale: "bright", chords: [pop, popTurn], lead: "softPiano", answer: "strings",
    flow: 0, harmony: ["softPiano", "02132132"], bass: ["softPiano", "0..."], room: 0.5,
  },
  sorrow: {
    beats: [60, 72], scale: "sad", chords: [minor, minorTurn], lead: "piano", answer: "strings",
    flow: 0, harmony: ["softPiano", "02132132"], carpet: "pad", bass: ["softBass", "0..."],
    room: 0.6,
  },
  guofeng: {
    beats: [72, 88], scale: "bright", hasFiveTones: true,
    chords: [["1 6 4 5", "6 4 5 1", "1 4 6 5"], ["4 5 6 1", "6 3 4 5"]], lead: "flute",
    answer: "erhu", flow: 1, harmony: ["guzheng", "0.213.2."], carpet: "strings",
    bass: ["softBass", "0..1"], drums: { boom: "x.........x.....", block: "....x.......x..." },
    room: 0.5,
  },
  festive: {
    beats: [112, 126], scale: "bright", hasFiveTones: true,
    chords: [["1 1 5 1", "1 4 5 1"], ["4 1 5 1", "6 5 4 5"]], lead: "pipa", answer: "flute",
    flow: 2, harmony: ["guzheng", ".*.*.*.*"], bass: ["softBass", "0.1."],
    drums: { boom: "x..x..x.x...x...", block: "x.xxx.xxx.xxx.xx", cymbal: "....x.......x..." },
    room: 0.3,
  },
  folk: {
    beats: [84, 100], scale: "bright", chords: [pop, popTurn], lead: "guitar", answer: "flute",
    flow: 1, harmony: ["guitar", "02132.32"], bass: ["softBass", "0..10..."],
    drums: { shaker: "x.x.x.x.x.x.x.x." }, room: 0.25,
  },
  pop: {
    beats: [92, 112], scale: "bright", chords: [pop, popTurn], lead: "electricPiano",
    answer: "synth", flow: 1, harmony: ["piano", "*..*..*."], carpet: "pad",
    bass: ["electricBass", "0..00.0."], drums: straight, room: 0.25,
  },
  rock: {
    beats: [122, 142], scale: "sad", chords: [minor, minorTurn], lead: "electricGuitar",
    answer: "synth", flow: 1, harmony: ["electricGuitar", "0.000.00"],
    bass: ["electricBass", "00000000"],
    drums: { kick: "x.....x.x.x.....", snare: "....x.......x...", hat: "x.x.x.x.x.x.x.x." },
    room: 0.2,
  },
  electronic: {
    beats: [120, 128], scale: "sad", chords: [minor, minorTurn], lead: "synth", answer: "chip",
    flow: 2, harmony: ["synth", ".*..*.*."], carpet: "pad", bass: ["synthBass", ".0.0.0.2"],
    drums: four, room: 0.3,
  },
  disco: {
    beats: [114, 122], scale: "cool", chords: [["1 4 7 3", "1 7 6 5"], ["4 7 3 6", "6 5 1 1"]],
    lead: "strings", answer: "brass", flow: 1, harmony: ["electricPiano", "..*...*."],
    bass: ["electricBass", "02020202"], drums: { ...four, hat: "..x...x...x...xx" }, room: 0.25,
  },
  rap: {
    isSpoken: true, beats: [82, 94], scale: "sad",
    chords: [["1 1 6 5", "1 6 1 7"], ["4 4 1 5", "6 6 7 1"]], lead: "bell",
    answer: "electricPiano", flow: 0, harmony: ["electricPiano", "*.....*."],
    bass: ["synthBass", "0..0.0.."],
    drums: { kick: "x..x......x.....", snare: "....x.......x...", hat: "x.x.xxx.x.x.x.xx" },
    room: 0.25,
  },
  lofi: {
    beats: [72, 84], scale: "bright", chords: [["2 5 1 6", "4 3 2 1"], ["4 5 3 6", "6 2 5 1"]],
    lead: "electricPiano", answer: "guitar", flow: 0, harmony: ["electricPiano", "*....*.."],
    bass: ["softBass", "0...1..."],
    drums: { kick: "x.....x...x.....", brush: "....x.......x...", shaker: "x.x.x.x.x.x.x.x." },
    swing: 0.3, room: 0.35,
  },
  jazz: {
    beats: [112, 134], scale: "bright", chords: [["2 5 1 6", "1 6 2 5"], ["4 2 3 6", "6 2 5 1"]],
    lead: "piano", answer: "brass", flow: 1, harmony: ["electricPiano", "*..*...."],
    bass: ["softBass", "0121"], drums: { brush: "x...x..xx...x..x", kick: "x.......x......." },
    swing: 0.45, room: 0.3,
  },
  bossa: {
    beats: [118, 132], scale: "bright", chords: [["1 2 5 1", "1 6 2 5"], ["4 3 2 5", "2 5 3 6"]],
    lead: "flute", answer: "guitar", flow: 1, harmony: ["guitar", "*..*..*."],
    bass: ["softBass", "0..11..0"],
    drums: { block: "x..x..x...x..x..", shaker: "x.x.x.x.x.x.x.x." }, room: 0.3,
  },
  reggae: {
    beats: [74, 84], scale: "bright", chords: [["1 4 1 5", "1 5 4 4"], ["6 4 1 5", "4 5 1 1"]],
    lead: "organ", answer: "brass", flow: 1, harmony: ["electricPiano", "..*...*."],
    bass: ["electricBass", "0..10.1."],
    drums: { kick: "........x.......", snare: "........x.......", hat: "x.x.x.x.x.x.x.x." },
    room: 0.3,
  },
  lullaby: {
    beats: [84, 96], bar: 3, scale: "bright",
    chords: [["1 4 1 5", "1 6 4 5"], ["4 1 5 1", "6 4 5 1"]], lead: "musicBox", answer: "flute",
    flow: 0, harmony: ["harp", "021321"], carpet: "pad", room: 0.55,
  },
  cinematic: {
    beats: [76, 92], scale: "sad", chords: [["1 6 3 7", "1 3 7 4"], ["6 7 1 1", "4 6 7 1"]],
    lead: "brass", answer: "strings", flow: 0, harmony: ["staccato", "0202020201020102"],
    carpet: "strings", bass: ["strings", "0..."],
    drums: { boom: "x.......x..x....", tom: "............x.xx", cymbal: "x..............." },
    room: 0.8,
  },
  hero: {
    beats: [128, 144], scale: "sad", chords: [minor, minorTurn], lead: "brass",
    answer: "electricGuitar", flow: 1, harmony: ["staccato", "00200020"], carpet: "strings",
    bass: ["electricBass", "0.000.00"],
    drums: { boom: "x..x..x.x..x..x.", snare: "....x.......x.x.", hat: "x.x.x.x.x.x.x.x." },
    room: 0.5,
  },
  suspense: {
    beats: [88, 104], scale: "sad", chords: [["1 1 6 5", "1 2 1 5"], ["4 5 6 5", "6 6 5 5"]],
    lead: "bell", answer: "strings", flow: 0, harmony: ["staccato", "0.0.0.00"], carpet: "pad",
    bass: ["softBass", "0..."], drums: { boom: "x..x............", shaker: "..x...x...x...x." },
    room: 0.8,
  },
  game: {
    beats: [132, 150], scale: "bright", chords: [pop, popTurn], lead: "chip", answer: "chip",
    flow: 2, harmony: ["chip", "02130213"], bass: ["synthBass", "02020202"],
    drums: { kick: "x...x...x...x...", snare: "....x.......x...", hat: "x.x.x.x.x.x.x.x." },
    room: 0.1,
  },
  playful: {
    beats: [112, 128], scale: "bright", chords: [["1 5 1 5", "1 2 5 1"], ["4 1 2 5", "6 2 5 5"]],
    lead: "marimba", answer: "flute", flow: 2, harmony: ["staccato", ".*.*.*.*"],
    bass: ["softBass", "0.1."], drums: { block: "x...x.x.x...x.x.", shaker: "..x...x...x...x." },
    room: 0.2,
  },
  court: {
    beats: [104, 120], bar: 3, scale: "bright",
    chords: [["1 5 1 5", "1 4 5 1"], ["6 2 5 1", "4 1 5 1"]], lead: "harp", answer: "flute",
    flow: 1, harmony: ["staccato", "0.*.*."], bass: ["strings", "0.."], room: 0.45,
  },
  desert: {
    beats: [92, 108], scale: "desert", chords: [["1 2 1 7", "1 1 2 1"], ["4 1 2 1", "2 2 1 1"]],
    lead: "erhu", answer: "pipa", flow: 1, harmony: ["pipa", "0.20.213"],
    bass: ["softBass", "0..10..."], drums: { tom: "x..x..x.x...x...", shaker: "x.xxx.xxx.xxx.xx" },
    room: 0.5,
  },
} satisfies Record<string, Style>;

export type StyleName = keyof typeof styles;
