import { SPEECH_RATE } from "../../sounds/mix";
import type { Tune } from "../../sounds/music/music";
import { type Spoken, speak } from "../../sounds/speech/speech";
import type { Caption } from "../captions";
import type { Film } from "../order";
import { type Beat, isSpoken } from "../scripts/beats";
import { playOn, recordOver, type Soundtrack, sentencesOf, voices } from "../soundtrack";

/** A part of a script with what is said in it, ready to be heard. */
export type Heard = Beat & { said?: Spoken };

export type Timed = Heard & { begins: number; seconds: number };

/** A script that is ready to be shown. `scene` says where and when it plays. */
export interface Staged {
  film: Film;
  beats: readonly Timed[];
  scene: string;
}

/** Everybody speaks with the same voice throughout; `speed` is 1 where there is time enough. */
export async function speakLines(
  beats: readonly Beat[],
  seed: number,
  speed: number,
  unnamed: "man" | "woman",
) {
  if (!beats.some(({ line }) => line)) return beats;
  const heard = beats.map(async (beat): Promise<Heard> => {
    const { line, roles } = beat;
    if (!line) return beat;
    const { name = "旁白", age = unnamed } = (isSpoken(beat) && roles[0]) || {};
    const voice = `${age === "animal" ? "萌" : voices[age]} ${name} ${seed}`;
    return { ...beat, said: await speak({ text: line.words, voice, speed }) };
  });
  return Promise.all(heard);
}

/** When each line begins. */
export interface Cue {
  spoken: Spoken;
  begins: number;
}

/** Lines over music, which steps back for them. */
export function soundOf(cues: readonly Cue[], tune: Tune): Soundtrack & { captions: Caption[] } {
  const { seconds } = tune;
  const cueAt = (time: number) => cues.findLast(({ begins }) => begins <= time);

  return {
    seconds,
    mouth(time) {
      const cue = cueAt(time);
      return cue ? cue.spoken.mouth(time - cue.begins) : 0;
    },
    // Where nobody speaks the film is as loud as others.
    record: async () =>
      cues.length === 0
        ? playOn(tune)
        : recordOver(
            { music: tune, musicVolume: 0.9 },
            cues.map(({ begins, spoken }) => ({ begins, pieces: spoken.play(SPEECH_RATE) })),
            SPEECH_RATE,
            seconds,
            0.75,
          ),
    said: cues.flatMap(({ spoken, begins }) => sentencesOf(spoken, begins)),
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
