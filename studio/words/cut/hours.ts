import type { Meaning } from "../meanings";
import { textOf } from "../roles";
import { meaningOf } from "../vocabulary";
import type { Piece } from "./dictionary";

/** How near an hour is, or that it hasn't come: "快", "刚蒙蒙", "还没". */
const nearness = /^(?:都|已经?|才|刚|快|就|要|马上|将|渐|慢|还|蒙|微|大|没有?|未|不)+/;

/** What is seen before an hour has come: no sun before it rises, and the last light before it is dark. */
function asNear(hour: Meaning, told: string): Meaning | undefined {
  const { mood } = hour.draws;
  if (mood === "dawn" && /[没未不]/.test(told)) return meaningOf("夜里");
  return mood === "night" && /[没未不快要将]/.test(told) ? meaningOf("暮色") : hour;
}

/** "天还没亮" and "太阳快下山": an hour that sun or sky tell of, from a piece on. */
function hourFrom(pieces: readonly Piece[], at: number): [Piece, number] | undefined {
  const { text: sign, at: place } = pieces[at]!;
  if (sign !== "天" && sign !== "太阳") return undefined;
  for (const count of [2, 3, 4, 5, 6, 7]) {
    const text = textOf(pieces.slice(at + 1, at + count));
    const [told = ""] = nearness.exec(text) ?? [];
    const hour = text === told ? undefined : meaningOf(sign + text.slice(told.length));
    if (hour?.kind !== "hour") continue;
    return [{ text: sign + text, at: place, tag: "t", meaning: asNear(hour, told) }, count];
  }
  return undefined;
}

/** The pieces of a text, each hour in one. */
export function withHours(pieces: readonly Piece[]): Piece[] {
  const whole: Piece[] = [];
  for (let at = 0; at < pieces.length; at++) {
    const [hour, count] = hourFrom(pieces, at) ?? [pieces[at]!, 1];
    whole.push(hour);
    at += count - 1;
  }
  return whole;
}
