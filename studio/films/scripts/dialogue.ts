/*
 * Turns lines into speech and lays that over music as a soundtrack. Lines are spoken first, then
 * need a `begins` before they can be mixed. Recording, mouth and captions all read the same cues,
 * so they keep the same timing. Nothing is mixed until `record` is called.
 */
import type { Age } from "../../figures/person";
import { studioWords } from "../../picture/promptWords";
import { ages, find } from "../../picture/words";
import { createBackground, toMono } from "../../sounds/background";
import { saveSound } from "../../sounds/files";
import { soften } from "../../sounds/levels";
import { MUSIC_RATE, SPEECH_RATE } from "../../sounds/mix";
import { playMusic, type Tune } from "../../sounds/music/music";
import { openSpeech, type Spoken } from "../../sounds/speech/speech";
import type { Caption } from "../captions";
import { type Soundtrack, voices } from "../soundtrack";
import type { Line } from "./screenplay";

/** What someone says, ready to be heard. */
export type Said = Line & { spoken: Spoken };

/** Everybody speaks with the same voice throughout; `speed` is 1 where there is time enough. */
export async function speakLines(lines: readonly Line[], seed: number, speed: number) {
  if (lines.length === 0) return [];
  const speak = await openSpeech();
  return lines.map((line): Said => {
    // The same speaker and seed give the same string, whatever the line.
    const voice = `${voices[ageOf(line.speaker)]} ${line.speaker} ${seed}`;
    return { ...line, spoken: speak({ text: line.words, voice, speed }) };
  });
}

/**
 * Whoever has no age in their name counts as a man.
 */
const ageOf = (speaker: string): Age => find(studioWords(speaker, "男"), ages) ?? "man";

/** When each line begins. */
export type Cue = Said & { begins: number };

/** Lines over music, which steps back for them. */
export function soundOf(cues: readonly Cue[], tune: Tune): Soundtrack & { captions: Caption[] } {
  const { seconds } = tune;
  // Needs cues in order of `begins`; a line stays current until the next one begins, even when its
  // speech is over.
  const cueAt = (time: number) => cues.findLast(({ begins }) => begins <= time);

  async function record() {
    if (cues.length === 0) return saveSound([playMusic(tune, MUSIC_RATE)], MUSIC_RATE);
    const rate = SPEECH_RATE;
    const said = new Float32Array(Math.round(seconds * rate));
    for (const { begins, spoken } of cues) {
      let at = Math.round(begins * rate);
      for (const piece of spoken.play(rate)) {
        // What runs past the end is cut: with 1000 samples left, a piece of 2000 keeps its first
        // half. A piece that starts later still becomes empty, and its offset is held at the end,
        // as `set` would throw beyond it.
        said.set(piece.subarray(0, Math.max(0, said.length - at)), Math.min(at, said.length));
        at += piece.length;
      }
    }
    const music = toMono(playMusic(tune, rate));
    const underlay = createBackground({ music, volume: 0.4, rate, seconds });
    return saveSound([underlay([said]).map(soften)], rate);
  }

  return {
    seconds,
    // Speech counts time from its own start, so at 5 a line begun at 3 is asked for 2; before the
    // first line the mouth is shut.
    mouth(time) {
      const cue = cueAt(time);
      return cue ? cue.spoken.mouth(time - cue.begins) : 0;
    },
    record,
    captions: cues.flatMap(({ begins, spoken }) =>
      spoken.cues.flatMap(({ clauses }) =>
        clauses.map((clause) => ({
          text: clause.text.replace(/[，。！？；…]+$/, ""),
          begins: begins + clause.begins,
          ends: begins + clause.ends + 0.15,
        })),
      ),
    ),
  };
}
