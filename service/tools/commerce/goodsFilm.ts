import type { JobOf, Painter } from "../../../studio/studio";
import { captionsOf, silentCaptions } from "../../films/captions";
import { longestLook } from "../../films/cuts";
import { fitted, lengthen, lengthOf, silenceLike } from "../../films/recording";
import type { Person, Seller } from "./casting";
import type { Manner } from "./manners";
import type { Scene } from "./screenplay";
import { clausesOf, pause } from "./sellingText";
import { worn } from "./wearing";

type Montage = JobOf<"montage">;
type Cutting = Montage["cuttings"][number];

/** What is seen at a time. */
export interface Shown {
  /** The product, or the shop. */
  photo: Uint8Array;
  isPlace?: boolean;
  /** Who shows it, and speaks. */
  seller?: Seller;
  /** Where they stand: left they are near, right the product is larger. */
  side?: "left" | "right";
  /** Who has the clothes on that the photo shows. */
  wearer?: Person;
}

type Staged = Scene & Shown;

interface GoodsFilm {
  /** The product, where its name is known. */
  called: string;
  /** What tells its kind. */
  sold: string;
  scenes: readonly Staged[];
  manner: Pick<Manner, "enters" | "music" | "places">;
  seconds: number;
  width: number;
  height: number;
  seed: number;
  /** Of whoever speaks unseen; nobody does without one. */
  voice?: string;
  /** Where the pictures follow another film and not what is said. */
  cuts?: readonly (Shown & { seconds: number })[];
}

const signsPerLine = 14;
/** Between two scenes. */
const breath = 0.15;
/** So long is seen what nobody speaks of. */
const silence = 1.8;
/** One look takes two to three seconds. */
const usualLook = 3.2;
const [slowest, fastest] = [0.85, 1.7];

/** Who sees one picture fade into another has time. */
const beatOf = ({ manner }: GoodsFilm) => (manner.enters === "fade" ? 60 / 90 : 60 / 120);

/** The last beat of the music before a second of the film, if that is no earlier than `least`. */
function onBeat(film: GoodsFilm, second: number, least: number): number {
  const beat = beatOf(film);
  const earlier = Math.floor(second / beat + 0.01) * beat;
  return earlier < least ? second : earlier;
}

/** A part of the film, heard from its beginning to its end. */
interface Heard {
  scene: Staged;
  begins: number;
  sound?: Buffer;
  seconds: number;
  captions: Montage["captions"];
}

/** Sells something: every scene shows the product whole, and what is said of it can be read as well. */
export async function shootGoods(
  film: GoodsFilm,
  draw: Painter["draw"],
  tell: (done: number) => void,
): Promise<Buffer> {
  const { seconds, width, height, seed, manner } = film;
  const music = { text: manner.music, seed, seconds, beats: 60 / beatOf(film) };
  const heard = film.voice ? await speak(film, film.voice, draw) : read(film);
  tell(0.2);
  const sounds = heard.flatMap(({ sound }) => sound ?? []);
  const sound =
    sounds.length > 0
      ? lengthen(await draw({ kind: "mix", isSpeech: true, sounds, music }), seconds)
      : await draw({ kind: "music", ...music });
  const cuttings = film.cuts
    ? await Promise.all(film.cuts.map((cut, turn) => follow(film, cut, turn, draw)))
    : (
        await Promise.all(heard.map((part, at) => show(film, part, heard.slice(0, at), draw)))
      ).flat();
  tell(0.6);
  const captions = heard.flatMap(({ scene: { title }, begins, seconds, captions }) => [
    // A price that stands over the picture isn't read below it as well.
    ...captions
      .filter(({ text }) => text !== title)
      .map(({ text, ...time }) => ({
        text,
        begins: begins + time.begins,
        ends: begins + time.ends,
      })),
    ...(title ? [{ text: title, begins, ends: begins + seconds, isTitle: true as const }] : []),
  ]);
  captions.push(...nameAtEnd(film, captions));
  const { enters } = manner;
  const job: Montage = { kind: "montage", width, height, cuttings, sound, captions, enters };
  return draw(job, false, (done) => tell(0.6 + 0.4 * done));
}

/** Where nobody speaks any more one reads what it was, and what it costs. */
function nameAtEnd({ called, scenes, seconds }: GoodsFilm, captions: Montage["captions"]) {
  const begins = Math.max(0, ...captions.map(({ ends }) => ends)) + 0.2;
  const price = scenes.find(({ title }) => title)?.title ?? "";
  const text = `${called} ${price}`.trim();
  const isFree = text !== "" && text.length <= longestName && seconds - begins > 1;
  return isFree ? [{ text, begins, ends: seconds, isTitle: true as const }] : [];
}
const longestName = 18;

/** Everybody speaks as fast as it takes to say all of it in time. */
async function speak(film: GoodsFilm, unseen: string, draw: Painter["draw"]): Promise<Heard[]> {
  const { scenes, seconds } = film;
  const speeches = scenes.flatMap(({ said, seller }) =>
    said ? { text: said, voice: seller?.voice ?? unseen } : [],
  );
  const cuesOf = async (of: JobOf<"cues">["of"]) => String(await draw({ kind: "cues", of }));
  const usual = await Promise.all(speeches.map(cuesOf));
  const needed = usual.reduce((sum, cues) => sum + captionsOf(cues, signsPerLine).seconds, 0);
  const silent = scenes.length - speeches.length;
  const room = seconds - breath * scenes.length - silence * silent;
  const pauses = speeches.reduce((sum, { text }) => sum + pause * clausesOf(text).length, 0);
  const speed = Math.min(fastest, Math.max(slowest, (needed - pauses) / (room - pauses)));
  const spoken = await Promise.all(
    speeches.map(async (speech) => ({
      sound: await draw({ kind: "speech", ...speech, speed }),
      cues: await cuesOf({ ...speech, speed }),
    })),
  );
  const [{ sound: voice = Buffer.alloc(0) } = {}] = spoken;
  const parts = scenes.map((scene) => {
    const { sound = silenceLike(voice, silence), cues } = (scene.said && spoken.shift()) || {};
    const { captions } = cues ? captionsOf(cues, signsPerLine) : { captions: [] };
    return { scene, sound, captions, seconds: lengthOf(sound) };
  });
  return timed(film, parts).map((part) => ({ ...part, sound: fitted(part.sound, part.seconds) }));
}

/** Nobody speaks: each scene stays for as long as it takes to read it. */
function read(film: GoodsFilm): Heard[] {
  const parts = film.scenes.map((scene) => ({
    scene,
    ...silentCaptions(scene.said, signsPerLine),
  }));
  const share = film.seconds / parts.reduce((sum, part) => sum + part.seconds, 0);
  const shared = parts.map((part) => ({ ...part, seconds: part.seconds * share }));
  return timed(film, shared).map((part) => ({
    ...part,
    captions: part.captions.map(({ text, begins, ends }) => ({
      text,
      begins: begins * share,
      ends: Math.min(ends * share, part.seconds),
    })),
  }));
}

/** Parts fill the film together, each longer or shorter by as much, and end on a beat where there is room for it. */
function timed<Part extends { seconds: number }>(film: GoodsFilm, parts: readonly Part[]) {
  const length = parts.reduce((sum, { seconds }) => sum + seconds, 0);
  const spare = (film.seconds - length) / parts.length;
  let [begins, usual] = [0, 0];
  return parts.map((part, index) => {
    const from = begins;
    usual += part.seconds + spare;
    const isLast = index === parts.length - 1;
    begins = isLast ? film.seconds : onBeat(film, usual, from + part.seconds);
    return { ...part, begins: from, seconds: begins - from };
  });
}

type Stage = Pick<GoodsFilm, "sold" | "width" | "height" | "seed" | "manner">;

async function paint(
  { sold, width, height, seed, manner }: Stage,
  { photo, isPlace, seller, side, wearer, place, title }: Shown & Pick<Scene, "place" | "title">,
  turn: number,
  draw: Painter["draw"],
) {
  const { places } = manner;
  const text = place ?? places[turn % places.length] ?? "";
  const size = { width, height };
  const scene = { kind: "showcase", text, ...size, seed: seed + turn } as const;
  if (wearer && isWornAt(turn, wearer)) {
    const picture = await draw({ kind: "tryOn", ...worn(photo, wearer, { ...size, place: text }) });
    return "text" in wearer ? picture : draw({ ...scene, product: picture });
  }
  // Whoever looks round sees one part of a shop after the other.
  const near = isPlace && !seller ? parts[turn % parts.length] : undefined;
  const shown = { ...scene, product: photo, called: sold, turn, isPlace, near };
  // What is to be read would hide the eyes of whoever stands high.
  return draw({ ...shown, person: seller?.person, side: title ? "left" : side });
}

/** A mannequin looks the same each time: between two of its turns the garment is seen alone, whole and from near. */
const isWornAt = (turn: number, wearer: Person) => turn % ("text" in wearer ? 4 : 2) === 1;

const parts = [undefined, 0.75, 0.25];

const cutTo = (file: Cutting["file"], seconds: number, isFilm = false): Cutting => ({
  file,
  isFilm,
  from: 0,
  seconds,
});

/** A scene that takes long has two looks. */
const isLong = ({ scene, seconds }: Heard) => seconds > (scene.seller ? longestLook : usualLook);

/**
 * What is seen while something is said. Whoever says it moves their lips, if their face is clear. Where that takes
 * long, the product is seen alone at the end.
 */
async function show(
  film: GoodsFilm,
  part: Heard,
  before: readonly Heard[],
  draw: Painter["draw"],
): Promise<Cutting[]> {
  const { scene, sound, begins, seconds } = part;
  const turn = before.length + before.filter(isLong).length;
  const photo = await paint(film, scene, turn, draw);
  const speaks = sound && scene.seller && String(await draw({ kind: "speaker", photo })) === "true";
  const look = isLong(part) ? onBeat(film, begins + seconds / 2, begins + 1) - begins : seconds;
  const first = speaks
    ? cutTo(await draw({ kind: "live", photo, voice: fitted(sound, look) }), look, true)
    : cutTo(photo, look);
  if (!isLong(part)) return [first];
  const { places } = film.manner;
  // What a script shows is there as long as it is spoken of.
  const isTold = scene.place !== undefined && !places.includes(scene.place);
  const place = isTold ? scene.place : places[(turn + 1) % places.length];
  const alone = { ...scene, place, seller: undefined };
  const other = await paint(film, alone, turn + 1, draw);
  return [first, cutTo(other, seconds - look)];
}

/** Cuts where another film cuts. */
async function follow(
  film: GoodsFilm,
  { seconds, ...shown }: Shown & { seconds: number },
  turn: number,
  draw: Painter["draw"],
): Promise<Cutting> {
  // Of a single one everything depends on whoever wears it.
  const isSingle = film.cuts?.length === 1 && shown.wearer;
  return cutTo(await paint(film, shown, isSingle ? 1 : turn, draw), seconds);
}
