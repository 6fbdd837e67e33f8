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
const [slowest, fastest] = [0.85, 1.7];

/** A part of the film, heard from its beginning to its end. */
interface Heard {
  scene: Staged;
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
  const music = { text: manner.music, seed, seconds };
  const heard = film.voice ? await speak(film, film.voice, draw) : read(film);
  tell(0.2);
  const sounds = heard.flatMap(({ sound }) => sound ?? []);
  const sound =
    sounds.length > 0
      ? lengthen(await draw({ kind: "mix", isSpeech: true, sounds, music }), seconds)
      : await draw({ kind: "music", ...music });
  const cuttings = film.cuts
    ? await Promise.all(film.cuts.map((cut, turn) => follow(film, cut, turn, draw)))
    : (await Promise.all(heard.map((part, turn) => show(film, part, turn, draw)))).flat();
  tell(0.6);
  let begins = 0;
  const captions = heard.flatMap((part) => {
    const from = begins;
    begins += part.seconds;
    const { title } = part.scene;
    return [
      ...part.captions.map(({ text, ...time }) => ({
        text,
        begins: from + time.begins,
        ends: from + time.ends,
      })),
      ...(title ? [{ text: title, begins: from, ends: begins, isTitle: true as const }] : []),
    ];
  });
  const { enters } = manner;
  const job: Montage = { kind: "montage", width, height, cuttings, sound, captions, enters };
  return draw(job, false, (done) => tell(0.6 + 0.4 * done));
}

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
  const length = spoken.reduce((sum, { sound }) => sum + lengthOf(sound), silence * silent);
  // Each recording ends with a little silence, which it can do without.
  const spare = (seconds - length) / scenes.length;
  const [{ sound: voice = Buffer.alloc(0) } = {}] = spoken;
  return scenes.map((scene) => {
    const { sound = silenceLike(voice, silence), cues } = (scene.said && spoken.shift()) || {};
    const own = lengthOf(sound) + spare;
    return {
      scene,
      sound: fitted(sound, own),
      seconds: own,
      captions: cues ? captionsOf(cues, signsPerLine).captions : [],
    };
  });
}

/** Nobody speaks: each scene stays for as long as it takes to read it. */
function read({ scenes, seconds }: GoodsFilm): Heard[] {
  const parts = scenes.map((scene) => ({ scene, ...silentCaptions(scene.said, signsPerLine) }));
  const share = seconds / parts.reduce((sum, part) => sum + part.seconds, 0);
  return parts.map((part) => ({
    ...part,
    seconds: part.seconds * share,
    captions: part.captions.map(({ text, begins, ends }) => ({
      text,
      begins: begins * share,
      ends: ends * share,
    })),
  }));
}

type Stage = Pick<GoodsFilm, "width" | "height" | "seed" | "manner">;

async function paint(
  { width, height, seed, manner }: Stage,
  { photo, isPlace, seller, side, wearer, place }: Shown & Pick<Scene, "place">,
  turn: number,
  draw: Painter["draw"],
) {
  const { places } = manner;
  const text = place ?? places[turn % places.length] ?? "";
  const size = { width, height };
  const scene = { kind: "showcase", text, ...size, seed: seed + turn } as const;
  if (wearer) {
    const picture = await draw({ kind: "tryOn", ...worn(photo, wearer, { ...size, place: text }) });
    return "text" in wearer ? picture : draw({ ...scene, product: picture });
  }
  // Whoever looks round sees one part of a shop after the other.
  const near = isPlace && !seller ? parts[turn % parts.length] : undefined;
  return draw({ ...scene, product: photo, isPlace, near, person: seller?.person, side });
}

const parts = [undefined, 0.75, 0.25];

const cutTo = (file: Cutting["file"], seconds: number, isFilm = false): Cutting => ({
  file,
  isFilm,
  from: 0,
  seconds,
});

/**
 * What is seen while something is said. Whoever says it moves their lips, if their face is clear. Where that takes
 * long, the product is seen alone at the end.
 */
async function show(
  film: GoodsFilm,
  { scene, sound, seconds }: Heard,
  turn: number,
  draw: Painter["draw"],
): Promise<Cutting[]> {
  const photo = await paint(film, scene, turn, draw);
  const speaks = sound && scene.seller && String(await draw({ kind: "speaker", photo })) === "true";
  const isLong = seconds > longestLook;
  const look = isLong ? seconds / 2 : seconds;
  const first = speaks
    ? cutTo(await draw({ kind: "live", photo, voice: fitted(sound, look) }), look, true)
    : cutTo(photo, look);
  if (!isLong) return [first];
  const { places } = film.manner;
  const place = places[(turn + 1) % places.length];
  const other = await paint(film, { ...scene, place, seller: undefined }, turn + 1, draw);
  return [first, cutTo(other, look)];
}

/** Cuts where another film cuts. */
async function follow(
  film: GoodsFilm,
  { seconds, ...shown }: Shown & { seconds: number },
  turn: number,
  draw: Painter["draw"],
): Promise<Cutting> {
  return cutTo(await paint(film, shown, turn, draw), seconds);
}
