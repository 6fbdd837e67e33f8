import { Impossible } from "../../refusal";
import { range } from "../../renderer/curves";
import { createRandom } from "../../renderer/random";
import { gainTo, LEVEL, level } from "../levels";
import type { Sound } from "../sound";
import { pronounce, soundOf } from "../speech/pronounce";
import type { Cue } from "../speech/speech";
import { traceMouth } from "../speech/trace";
import type { Voice } from "../speech/voice";
import { createVoicebox } from "../speech/voicebox";
import { voiceOf } from "../speech/voices";
import { addRoom, type Stereo } from "./band";
import { readLyrics } from "./lyrics";
import { perform } from "./music";
import { natureIn, scatter } from "./nature";
import { harmonise, RINGING } from "./plan";
import { layOut, type SungLine, setToMusic } from "./setting";
import { singLine } from "./singing";
import { styleOf } from "./titles";

export type Song = {
  lyrics: string;
  /** Style, feeling and title. */
  text: string;
  seed: number;
  /** Who sings: what the voice is called or described with, or one that was listened to. */
  voice?: string | Voice;
  /** It is as long, unless its words need more. */
  seconds?: number;
  /** Beats in a minute, where something else moves with them. */
  beats?: number;
};

/** In one bar there is room for so many syllables. */
const SYLLABLES = 5;

/** Sets lyrics to music; how it sounds is worked out when it is played. */
export async function sing(song: Song) {
  const { lyrics, text, seed, seconds = 0, voice: whose = `${text} 歌手` } = song;
  const random = createRandom(seed);
  const style = styleOf(text, random, lyrics);
  const beats = style.bar ?? 4,
    usual = 60 / (song.beats ?? random.between(...style.beats));
  const read = readLyrics(lyrics).map(async (verse) => {
    const said = await pronounce(verse.runs);
    return { verse, said, bars: 2 * Math.ceil(said.syllables.length / (2 * SYLLABLES)) };
  });
  const verses = (await Promise.all(read)).filter(({ bars }) => bars > 0);
  if (verses.length === 0) throw new Impossible("歌词里没有可以演唱的文字");
  const { parts, sheets } = layOut(verses, (seconds - RINGING) / (usual * beats) + 1);
  // The tempo gives way a little, so that the song is over in time.
  const fitting = (seconds - RINGING) / ((parts.length - 1) * beats);
  const beat =
    seconds > 0 && !song.beats ? Math.max(usual * 0.75, Math.min(usual * 1.2, fitting)) : usual;
  const key = 52 + Math.floor(random.between(0, 6));
  const plan = { style, beat, beats, key, bars: harmonise(parts, style, random) };
  const voice = typeof whose === "string" ? voiceOf(whose) : whose;
  const lines = setToMusic(plan, sheets, voice, random);
  const whole = (parts.length - 1) * beats * beat + RINGING;

  /** The singer alone. */
  function voiced(rate: number): Sound {
    const sound = new Float32Array(Math.round(whole * rate));
    const say = createVoicebox({ ...voice, bright: voice.bright + 0.6 }, rate);
    for (const [place, { said, notes }] of lines.entries()) {
      const line = singLine(notes, createRandom(seed + place));
      const heard = say(traceMouth(soundOf(said)), line, place);
      const start = Math.round(line.begins * rate);
      const last = Math.min(heard.length, sound.length - start);
      for (let at = Math.max(0, -start); at < last; at++) sound[start + at]! += heard[at]!;
    }
    return sound;
  }

  return {
    seconds: whole,
    cues: lines.map(cueOf),
    mouth: mouthOf(lines),
    sing: voiced,
    play(rate: number): Stereo {
      const sung = new Set(sheets.flatMap(({ bar, bars }) => range(bars).map((at) => bar + at)));
      const stage = { seconds: whole, rate, isLoop: false };
      const band = perform(plan, stage, createRandom(seed + 1), sung);
      const nature = natureIn(text);
      if (nature) scatter(level(band, rate, false), nature.grains, rate);
      return stand(voiced(rate), band, style.room, rate);
    },
  };
}

const cueOf = ({ verse, notes }: SungLine): Cue => ({
  text: verse.text,
  begins: notes[0]!.at,
  ends: notes.at(-1)!.ends,
});

/** How far the mouth stands open at a second, 0 to 1. */
function mouthOf(lines: readonly SungLine[]) {
  const notes = lines.flatMap((line) => line.notes);
  return (time: number): number => {
    const note = notes.findLast(({ at }) => at - 0.05 <= time);
    if (!note) return 0;
    return Math.max(0, Math.min(0.9, (time - note.at) * 9 + 0.45, (note.ends - time) * 7));
  };
}

/** Puts the singer before the band, into the same room. */
function stand(singer: Sound, band: Stereo, room: number, rate: number): Stereo {
  const bandGain = gainTo(LEVEL - 5, band, rate),
    gain = gainTo(LEVEL - 4, [singer], rate);
  for (let at = 0; at < singer.length; at++) {
    singer[at]! *= gain;
    for (const side of band) side[at] = side[at]! * bandGain + singer[at]!;
  }
  addRoom(band, singer, { rate, room: 0.25 + 0.3 * room, isLoop: false });
  return level(band, rate, true);
}
