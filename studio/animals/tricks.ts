import { smooth } from "../renderer/curves";
import type { AnimalPose } from "./pose";

/** So long an animal does one of them, before it sits there and begins again. */
const SECONDS = 2.8;

type Trick = (part: number, time: number) => AnimalPose;

const calm: AnimalPose = { head: [0, 0.04, 0], wave: 0, blink: 0 };

/** What animals do by themselves; `part` is how far they are with it, 0 to 1. */
const tricks = {
  yawn: (part) => ({
    ...calm,
    head: [0, 0.04 + 0.42 * part, 0.1 * part],
    open: 1.4 * part,
    blink: smooth(0.3, 0.8, part),
  }),
  /** The paws far before them, the back high. */
  stretch: (part) => ({
    ...calm,
    head: [0, 0.04 + 0.3 * part, 0],
    blink: smooth(0.4, 0.9, part),
    turn: 1.1,
    gait: 0,
    bow: part,
  }),
  /** Once round on the ground. */
  roll(_, time) {
    const round = smooth(0.3, 2.4, time % SECONDS) * Math.PI * 2;
    return { ...calm, turn: 0.9, lies: true, lean: round, hop: 0.8 * (1 - Math.cos(round)) };
  },
  /** A paw goes over their face. */
  wash: (part, time) => ({
    ...calm,
    head: [0.35, -0.2, -0.25 + 0.12 * Math.sin(5 * time)],
    wave: part * (0.5 + 0.2 * Math.sin(5 * time)),
    blink: part,
  }),
  call(part, time) {
    const voice = part * Math.max(0, Math.sin(7 * time));
    return { ...calm, head: [0, 0.05 + 0.3 * voice, 0], open: 1.2 * voice, hop: 0.06 * voice };
  },
  /** Chews on what it has, and looks up between two bites. */
  eat: (part, time) => ({
    ...calm,
    head: [0.15 * Math.sin(0.9 * time), -0.3 * part * Math.abs(Math.sin(2.2 * time)), 0],
    open: 0.6 * Math.max(0, Math.sin(8 * time)),
  }),
  /** On all fours, the mouth in the grass. */
  graze: (part, time) => ({
    ...calm,
    head: [0, -0.42 * part - 0.05 * Math.sin(6 * time), 0],
    turn: 0.9,
    gait: 0,
    bow: 0.7 * part,
  }),
  greet: (part, time) => ({
    ...calm,
    head: [0, 0.04, 0.12 * part],
    wave: part * (0.8 + 0.2 * Math.sin(6 * time)),
  }),
  lookUp: (part) => ({ ...calm, head: [0.2, 0.04 + 0.34 * part, 0] }),
  hop: (_, time) => ({
    ...calm,
    wave: 0.3,
    other: 0.3,
    hop: 1.3 * Math.abs(Math.sin(3.4 * time)),
  }),
} satisfies Record<string, Trick>;

export type TrickName = keyof typeof tricks;
export type Tricks = readonly [TrickName, ...TrickName[]];

const names: readonly (readonly [told: RegExp, trick: TrickName])[] = [
  [/哈欠/, "yawn"],
  [/懒腰/, "stretch"],
  [/打.{0,2}滚|翻滚|^玩耍?$/, "roll"],
  [/^(?:舔[毛爪]|洗脸|梳毛)/, "wash"],
  [/^[汪喵]|^(?:大|狂|嚎)?叫(?!做|醒)/, "call"],
  [/^(?:吃草|觅食)/, "graze"],
  [/^(?:吃|啃|嚼)/, "eat"],
  [/^[挥招]手|^打招呼|^[抬举]起?爪/, "greet"],
  [/^(?:抬头|仰头|仰望)/, "lookUp"],
  [/^(?:蹦|跳起|跳跃|跳来)/, "hop"],
];

export const trickIn = (told: string) => names.find(([words]) => words.test(told))?.[1];

/** An animal at a second of all that it does, one after the other; as a picture shows it at the best of the first. */
export function trickAt([first, ...others]: Tricks, time = 1.35): AnimalPose {
  const now = time % SECONDS;
  const name = [first, ...others][Math.floor(time / SECONDS) % (others.length + 1)] ?? first;
  return tricks[name](smooth(0.2, 0.9, now) * smooth(SECONDS, SECONDS - 0.7, now), time);
}
