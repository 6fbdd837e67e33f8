import type { AnalysisMode } from "@/desktop/analysis/analysisRequest";
import type { FilmFacts } from "./filmFacts";

/** In seconds. */
export interface Span {
  begins: number;
  ends: number;
}

/** Phones show no more scenes of one film. */
const most = 150;
/** Less than this nobody can take in. */
export const shortestScene = 0.8;
/** A picture that stays for longer is divided where its speaker pauses. */
const longest = 12;

/** Where one scene may end and the next begin, by what the user wants to go by. */
function borders({ cuts, pauses, length }: FilmFacts, mode: AnalysisMode): number[] {
  if (mode === 1 || pauses.length === 0) return cuts;
  if (mode === -1) return pauses;
  const ends = [...cuts, length];
  const isInLong = (time: number) => {
    const end = ends.find((cut) => cut > time) ?? length;
    const begin = cuts.findLast((cut) => cut <= time) ?? 0;
    return end - begin > longest;
  };
  return [...cuts, ...pauses.filter(isInLong)].sort((one, other) => one - other);
}

/** The scenes of a film, one right after the other. Short ones belong to the one before. */
export function scenesOf(facts: FilmFacts, mode: AnalysisMode): Span[] {
  const { length } = facts;
  const begins = [0];
  for (const time of borders(facts, mode))
    if (time - (begins.at(-1) ?? 0) >= shortestScene && length - time >= shortestScene)
      begins.push(time);
  while (begins.length > most) begins.splice(shortestOf(begins) + 1, 1);
  return begins.map((begin, index) => ({ begins: begin, ends: begins[index + 1] ?? length }));
}

/** Which of them ends soonest after it has begun; the last one is left out. */
function shortestOf(begins: readonly number[]): number {
  const lengths = begins.slice(1).map((end, index) => end - (begins[index] ?? 0));
  return lengths.indexOf(Math.min(...lengths));
}

const shared = (one: Span, other: Span) =>
  Math.min(one.ends, other.ends) - Math.max(one.begins, other.begins);

/** Of several, the one that a scene has most of. */
export function mostOf<Part extends Span>(parts: readonly Part[], scene: Span): Part | undefined {
  const best = [...parts].sort((one, other) => shared(other, scene) - shared(one, scene))[0];
  return best && shared(best, scene) > 0 ? best : undefined;
}

/** Those whose middle lies in a scene, so that each belongs to one. */
export const within = <Part extends Span>(parts: readonly Part[], scene: Span): Part[] =>
  parts.filter(({ begins, ends }) => {
    const middle = (begins + ends) / 2;
    return scene.begins <= middle && middle < scene.ends;
  });
