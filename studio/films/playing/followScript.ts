import { wornFrom } from "../../dancing/wornFrom";
import { layouts } from "../../pages/layouts";
import { openPhoto } from "../../photos/openPhoto";
import { sexOn } from "../../talking/sex";
import { inTurn, spread } from "../captions";
import type { Film, Painted } from "../order";
import { isPhoto, type Shown } from "../photos/together";
import { between, together, withPhoto } from "../photos/withPictures";
import { readFilm, readScript } from "../scripts/beats";
import { shortest } from "../scripts/outline";
import type { Production, Take } from "../take";
import { namesPictures, type Star } from "./actors";
import { type Cue, type Heard, type Staged, soundOf, speakLines, type Timed } from "./dialogue";
import { played } from "./played";

/** Silence before and after a line. */
const pause = 0.25;
/** So slowly people speak who have time. */
const slowest = 0.62;

/** Shows what a user wrote, shot by shot, and lets people say their lines. */
export async function followScript(film: Film, script: string): Promise<Production> {
  const { seed, seconds } = film;
  const isPainted = !film.text && !film.pictures?.length;
  const { beats, whole } = isPainted ? readFilm(script) : readScript(script);
  const pictures = await Promise.all((film.pictures ?? []).map(openPicture));
  const [photo] = film.pictures ?? [];
  // Who isn't named is on the photo.
  const isOnPhoto =
    photo instanceof Uint8Array && beats.some((beat) => beat.line && !beat.roles[0]);
  const sexes = film.casts && !namesPictures(script) ? await sexesOn(film) : [];
  const unnamed = (isOnPhoto && (sexes[0] ?? (await sexOn(photo)))) || "man";
  const usual = await speakLines(beats, seed, 1, unnamed);
  // The photo of what is sold is seen before anybody who sells it.
  const isLater = film.sells && photo instanceof Uint8Array && beats[0]?.text !== "";
  const ahead = isLater ? 2 : 0;
  const pace = paceFor(usual, seconds - ahead);
  const said = pace === 1 ? usual : await speakLines(beats, seed, pace, unnamed);
  const left = chosen(said, seconds);
  const told = timed(left, seconds, Math.max(0, Math.min(ahead, seconds - needed(left))));
  const cues = told.flatMap(({ said, begins }): Cue[] =>
    said && begins + 1 < seconds ? [{ spoken: said, begins: begins + pause }] : [],
  );
  const takes = () => direct({ film, beats: told, scene: whole }, pictures, sexes);
  const seen = inTurn(
    told.map(({ text, seconds }, index) => ({
      // While someone speaks, what happened last is still to be seen.
      text: told.slice(0, index + 1).findLast(({ line }) => !line)?.text || text || film.text,
      seconds,
    })),
  );
  const written = told.flatMap(({ titles = [], begins, seconds }) =>
    spread(titles, seconds, begins).map((title) => ({ ...title, isTitle: true as const })),
  );
  // What is offered stays until there is something else to read; "三年后" doesn't.
  const titles = written.map((title, index) =>
    passing.test(title.text) ? title : { ...title, ends: written[index + 1]?.begins ?? seconds },
  );
  const sound = soundOf(cues, { text: whole, seed, seconds });
  return { takes, seen, ...sound, captions: [...sound.captions, ...titles] };
}

const passing = /^.{1,5}[后前夜晨]$|^第.{1,2}天$/;

/** Decides what is seen while a script is told. */
function direct(story: Staged, pictures: readonly Shown[], sexes: readonly Star["sex"][]): Take[] {
  const { film } = story;
  const [first, last] = pictures;
  if (first && last && film.change === "fade") return between(story, first, last);
  if (film.casts) return played(story, undefined, starsOn(pictures, sexes));
  if (pictures.length > 1) return together(story, pictures);
  if (first && isPhoto(first)) return withPhoto(story, first);
  return played(story, first ?? (film.text ? film : undefined));
}

const sexesOn = ({ pictures = [] }: Film) =>
  Promise.all(
    pictures.map((picture) => (picture instanceof Uint8Array ? sexOn(picture) : undefined)),
  );

/** Whoever is on the pictures, ready to play. */
const starsOn = (pictures: readonly Shown[], sexes: readonly Star["sex"][]): Star[] =>
  pictures.map((picture, index) => ({
    looks: isPhoto(picture) ? wornFrom(picture) : { build: {} },
    sex: sexes[index],
  }));

async function openPicture(picture: Uint8Array | Painted): Promise<Shown> {
  if (picture instanceof Uint8Array) return openPhoto(picture);
  const { layout } = picture;
  return layout ? layouts[layout](picture) : picture;
}

const leastFor = ({ said, titles = [] }: Heard) =>
  Math.max(said ? said.seconds + 2 * pause : shortest, titles.length * shortest);
const needed = (beats: readonly Heard[]) => beats.reduce((sum, beat) => sum + leastFor(beat), 0);

/** Speech fills its part of a film: fast where there is much to say, and slowly where there is time. */
function paceFor(beats: readonly Heard[], seconds: number): number {
  const spoken = needed(beats.filter(({ said }) => said));
  const silent = beats.filter(({ said }) => !said).length;
  const hurry = spoken / (seconds * 0.85);
  if (spoken === 0) return 1;
  return hurry > 1
    ? Math.min(1.7, hurry)
    : Math.max(slowest, spoken / Math.max(spoken, seconds * 0.9 - silent * 2.2));
}

/** As many as there is time for. The first and the last stay; what is said matters more than what happens. */
function chosen(beats: readonly Heard[], seconds: number): Heard[] {
  const left = [...beats];
  while (left.length > 1 && needed(left) > seconds) {
    const middle = left.slice(1, -1);
    const silent = middle.findLast(({ said, titles }) => !said && !titles);
    const dropped = silent ?? middle.at(-1) ?? left.at(-1);
    left.splice(left.indexOf(dropped ?? left[0]!), 1);
  }
  return left;
}

/** What time is left over goes to all of them. */
function timed(beats: readonly Heard[], seconds: number, from: number): Timed[] {
  const left = seconds - from - needed(beats);
  const silent = beats.filter(({ said }) => !said).length;
  // Nobody keeps looking long at someone who has said their line.
  const after = silent > 0 ? Math.min(0.7, left / beats.length) : left / beats.length;
  const more = silent > 0 ? (left - after * (beats.length - silent)) / silent : 0;
  let begins = from;
  return beats.map((beat) => {
    const own = leastFor(beat) + (beat.said ? after : more);
    begins += own;
    return { ...beat, seconds: own, begins: begins - own };
  });
}
