import { readFile } from "node:fs/promises";
import type { Job, Painter } from "../../../studio/studio";
import type { Database } from "../../database";
import { captionsOf } from "../../films/captions";
import { lengthen, lengthOf } from "../../films/recording";
import type { MediaStore } from "../../mediaStore";
import { sha256Of } from "../../sha256";
import type { Span } from "../analysis/filmScenes";

/** A short film as people find them on their phones: one picture after the other, and a voice. */
export interface ShortFilm {
  kind: "short";
  voice: string;
  music: string;
  scenes: readonly { shows: string; says: string }[];
}

/** Seconds between two scenes in which nobody speaks. */
const breath = 0.35;
const size = { width: 540, height: 960 };
const signsPerLine = 12;

interface Parts {
  database: Database;
  media: MediaStore;
  painter: Painter;
  paint(job: Job): Promise<Buffer>;
}

/** Makes short films when they are first wanted, and keeps them. */
export function createShortFilms({ database, media, painter, paint }: Parts) {
  database.define(
    "create table if not exists desktop_short_films (recipe text primary key, content text not null)",
  );
  const underway = new Map<string, Promise<Buffer>>();

  async function make({ scenes, voice, music }: ShortFilm): Promise<Buffer> {
    const parts = await Promise.all(
      scenes.map(async ({ shows, says }, seed) => {
        const speech = { text: says, voice };
        const [file, spoken, cues] = await Promise.all([
          paint({ kind: "picture", text: shows, seed, width: 648, height: 1152 }),
          paint({ kind: "speech", ...speech }),
          paint({ kind: "cues", of: speech }),
        ]);
        const sound = lengthen(spoken, lengthOf(spoken) + breath);
        const told = captionsOf(String(cues), signsPerLine);
        return { ...told, text: shows, file, sound, seconds: lengthOf(sound) };
      }),
    );
    const begins = parts.map((_, place) => secondsOf(parts.slice(0, place)));
    const inFilm = (name: "captions" | "said") =>
      parts.flatMap((part, place) => part[name].map((one) => later(one, begins[place] ?? 0)));
    const sounds = parts.map(({ sound }) => sound);
    const tune = { text: music, seed: 1, seconds: secondsOf(parts) };
    return painter.draw({
      kind: "montage",
      ...size,
      cuttings: parts.map(({ text, file, seconds }) => ({
        text,
        file,
        isFilm: false,
        from: 0,
        seconds,
      })),
      sound: await painter.draw({ kind: "mix", isSpeech: true, sounds, music: tune }),
      captions: inFilm("captions"),
      said: inFilm("said"),
      enters: "cut",
    });
  }

  async function open(film: ShortFilm, recipe: string): Promise<Buffer> {
    const known = database.find<{ content: string }>("desktop_short_films", { recipe });
    if (known) return readFile(media.pathOf(known.content));
    const made = await make(film);
    const content = media.keep(await media.receive([made]), "short films");
    database.replace("desktop_short_films", { recipe, content });
    return made;
  }

  /** Once for however many ask. */
  return (film: ShortFilm): Promise<Buffer> => {
    const recipe = sha256Of(JSON.stringify(film));
    const opening =
      underway.get(recipe) ?? open(film, recipe).finally(() => underway.delete(recipe));
    underway.set(recipe, opening);
    return opening;
  };
}

const secondsOf = (parts: readonly { seconds: number }[]) =>
  parts.reduce((sum, { seconds }) => sum + seconds, 0);

const later = <Caption extends Span>(caption: Caption, seconds: number): Caption => ({
  ...caption,
  begins: seconds + caption.begins,
  ends: seconds + caption.ends,
});
