import { Impossible } from "../refusal";
import { type Format, readSound, saveSound } from "./files";
import { type Mix, MUSIC_RATE, mixSounds, recordSpeech } from "./mix";
import { playMusic, type Tune } from "./music/music";
import { type Song, sing } from "./music/song";
import { imitate } from "./speech/imitate";
import { HEARD_RATE } from "./speech/listen";
import { type Speech, speak } from "./speech/speech";

/** What is asked for that can be heard. Sounds are the bytes of files. */
export type SoundJob =
  | (Speech & { kind: "speech"; format?: Format })
  | (Tune & { kind: "music"; format?: Format })
  | (Song & { kind: "song"; format?: Format })
  | (Mix & { kind: "mix" })
  /** All that is heard in a film, as it is. */
  | { kind: "track"; film: Uint8Array }
  /** When each sentence of a speech, or line of a song, is heard. */
  | { kind: "cues"; of: Speech | Song }
  /** The voice of a recording. */
  | { kind: "voice"; sound: Uint8Array };

export async function makeSound(job: SoundJob): Promise<Uint8Array> {
  switch (job.kind) {
    case "speech":
      return recordSpeech(job);
    case "music":
      return saveSound([playMusic(job, MUSIC_RATE)], MUSIC_RATE, job.format);
    case "song":
      return saveSound([(await sing(job)).play(MUSIC_RATE)], MUSIC_RATE, job.format);
    case "mix":
      return mixSounds(job);
    case "track":
      return saveSound([await readSound(job.film, MUSIC_RATE)], MUSIC_RATE);
    case "cues": {
      const { seconds, cues } = "lyrics" in job.of ? await sing(job.of) : await speak(job.of);
      return Buffer.from(JSON.stringify({ seconds, cues }));
    }
    case "voice": {
      const [sound] = await readSound(job.sound, HEARD_RATE);
      const voice = await imitate(sound!);
      if (!voice) throw new Impossible("录音里没有听到清晰的说话声，请在安静的地方重新录制");
      return Buffer.from(JSON.stringify(voice));
    }
  }
}
