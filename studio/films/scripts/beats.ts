import type { Missing } from "../../picture/canDraw";
import { isBig } from "../../things/things";
import type { Kind } from "../../words/meanings";
import { createPeople, isNarrator, type People, type Role } from "../../words/people";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { namesSubject } from "../../words/seen";
import { withoutCamera } from "./camera";
import { createDyes, isGift, suited } from "./context";
import { asShots, momentsOf } from "./moments";
import { type Scene, sceneOf } from "./onePicture";
import { plainly } from "./plainWords";
import { type Line, laterIn, readScreenplay, type Shot } from "./screenplay";

/** A part of a script: something that happens, or something that is said. */
export interface Beat {
  text: string;
  telling: Telling;
  /** Who is there, the one that acts or speaks first. */
  roles: readonly Role[];
  line?: Line;
  /** What is to be read meanwhile, one after the other. */
  titles?: readonly string[];
  /** All of its film is seen on one picture. */
  scene?: Scene;
}

/** Whether somebody says its line who is seen. */
export const isSpoken = ({ line }: Beat) => line !== undefined && !isNarrator(line.told);

/** Longer than this nobody looks at one picture; then it is seen from nearer. */
export const longest = 4.4;

/** The parts of a script, and in `whole` all that may tell where and when it plays. */
export function readScript(script: string): { beats: Beat[]; whole: string } {
  const { scene, whole, shots } = readScreenplay(script);
  return { beats: beatsOf(scene, shots).flat(), whole };
}

/** So many pictures a moment of a story has at most. */
const MOST = 3;

/** The same for a film that is painted: what doesn't count its shots is seen on as few pictures as show all of it. */
export function readFilm(script: string): { beats: Beat[]; whole: string } {
  const { scene: place, whole, shots, isCounted } = readScreenplay(script);
  const told = beatsOf(place, shots);
  if (isCounted || told.flat().some(({ titles }) => titles)) return { beats: told.flat(), whole };
  const starts = shots.flatMap((shot, index) =>
    index === 0 || laterIn(shot) !== undefined ? index : [],
  );
  const pictures = starts.flatMap((start, index) =>
    picturesFor(place, shots.slice(start, starts[index + 1])),
  );
  const seen = beatsOf(place, pictures.flat());
  const beats = pictures.flatMap((own) => onOnePicture(own, seen.splice(0, own.length).flat()));
  return { beats, whole };
}

/** What one picture can show. The same is asked again and again while the nearest story is sought. */
const shownAtOnce = new Map<string, boolean>();
/** So many take a few megabytes. */
const MOST_KNOWN = 4000;

function canShow(place: string, own: readonly Shot[]): boolean {
  const key = JSON.stringify([place, own]);
  const known = shownAtOnce.get(key);
  if (known !== undefined) return known;
  const [first] = onOnePicture(own, beatsOf(place, own).flat());
  const can = !first?.scene?.lacks && !first?.scene?.isInTurn;
  if (shownAtOnce.size >= MOST_KNOWN) shownAtOnce.clear();
  shownAtOnce.set(key, can);
  return can;
}

/** Nobody sees more than so many deeds on one picture. */
const MOST_AT_ONCE = 16;

/** All of it at once if one can see it so, and else in turn, as much as possible each time. */
function picturesFor(place: string, shots: readonly Shot[]): (readonly Shot[])[] {
  const moments = momentsOf(shots);
  const from = (start: number, left: number): Shot[][] | undefined => {
    if (start === moments.length) return [];
    const last = left > 0 ? Math.min(moments.length, start + MOST_AT_ONCE) : start;
    for (let end = last; end > start; end--) {
      const own = asShots(moments.slice(start, end));
      const others = canShow(place, own) ? from(end, left - 1) : undefined;
      if (others) return [own, ...others];
    }
    return undefined;
  };
  return from(0, MOST) ?? [shots];
}

/** What the pictures of a film would lack. Nobody needs one on which nobody ever moves. */
export function lacksIn(beats: readonly Beat[]): Missing[] {
  const scenes = [...new Set(beats.flatMap(({ scene }) => scene ?? []))];
  const lacks = scenes.flatMap((scene) => scene.lacks ?? []);
  const still = scenes.flatMap((scene) => scene.still ?? []);
  return lacks.length > 0 || still.length < scenes.length ? lacks : still.slice(0, 1);
}

/** What one picture shows until it is later; "第二天" is to be read there. */
function onOnePicture(told: readonly Shot[], beats: readonly Beat[]): Beat[] {
  const speakers = beats.filter(isSpoken).map(({ roles: [speaker] }) => speaker);
  const isTalk = speakers.length > 0;
  // Animals may be there while people talk.
  const roles = [...new Set(beats.flatMap((beat) => beat.roles))].filter(
    (role) => !isTalk || role.age !== "animal" || speakers.includes(role),
  );
  const time = (told[0] && laterIn(told[0])) ?? "";
  const shots = told.map(({ text, lines }) => ({
    text: text.replace(time, ""),
    lines: lines.map((line) => ({ ...line, told: line.told.replace(time, "") })),
  }));
  const scene = isTalk
    ? talkOf(shots, roles)
    : sceneOf(shots.map(({ text }) => text).join(""), roles, false);
  const { telling } = scene;
  const seen = beats.map((beat) => ({ ...beat, scene, ...(!beat.line && { telling }) }));
  const [first, ...others] = seen.reduce(silentOnce, []);
  const titles = /[年月天周]/.test(time) && { titles: [time.replace("，", "")] };
  return first ? [{ ...first, ...titles }, ...others] : [];
}

/** Where people talk: all of them are there, and what they speak of, or taste. */
function talkOf(shots: readonly Shot[], roles: readonly Role[]): Scene {
  const lines = shots.flatMap((shot) => shot.lines);
  const shown = new Set(lines.flatMap(({ words }) => shownIn(readWish(words))?.text ?? []));
  const told = shots.map(toldBeside).join("");
  const { words } = readWish(told);
  const isTold = ({ name }: Role) =>
    words.some(({ kind, text }) => kind === "person" && text === name);
  const absent = roles.flatMap((role) => (isTold(role) ? [] : role.name));
  const more = [...shown].filter((name) => !told.includes(name));
  const company = absent.length > 0 ? `${absent.join("和")}在旁边。` : "";
  const goods = more.length > 0 ? `桌上放着${more.join("和")}` : "";
  return sceneOf(told + company + goods, roles, true);
}

/** All that a shot tells beside what is said, also of those who speak: "理发师一边剪一边说：". */
function toldBeside({ text, lines }: Shot): string {
  const speech = /(?:，|一边)?(?:[对跟向]着?[^，]{1,6}?)?[说问喊道叫]*[^\p{L}]*$/u;
  // What they did before that is told already.
  const deeds = lines
    .filter(({ told }) => !isNarrator(told))
    .flatMap(({ told }) => told.replace(speech, "").split("，").at(-1) || [])
    .filter((deed) => !text.includes(`${deed}。`));
  return [text, ...deeds.map((deed) => `${deed}。`)].join("");
}

/** What happens between two lines is seen at once. */
function silentOnce(beats: Beat[], beat: Beat): Beat[] {
  const last = beats.at(-1);
  if (!last || last.line || beat.line) return [...beats, beat];
  const roles = [...new Set([...last.roles, ...beat.roles])];
  return [...beats.slice(0, -1), { ...last, text: last.text + beat.text, roles }];
}

/** Each shot is one picture; what happens in it comes before what is said there. */
function beatsOf(scene: string, shots: readonly Shot[]): Beat[][] {
  const lines = shots.flatMap((shot) => shot.lines);
  const told = lines.map(({ told, words }) => `${told.replace(/说：$/, "：")}“${words}”`);
  const people = createPeople([scene, ...shots.map(({ text }) => text), ...told].join("\n"));
  const dyed = createDyes();
  return shots.map(({ text, lines }) => {
    const shot = dyed(seenIn(people, text));
    const said = lines.filter(({ isWritten }) => !isWritten);
    // "办公室，白天" only tells where they speak.
    const { words } = shot.telling;
    const isWhere = words.every(({ part }) => part === "where");
    // Of what nobody knows how it looks, the price is to tell.
    const isEmpty = words.every(({ kind, part }) => kind !== "thing" || part !== "subject");
    const isPlace = isWhere || (shot.roles.length === 0 && isEmpty && !namesSubject(shot.telling));
    const spoken = said.map((line) => saying(people, line, shot));
    // What a narrator tells of is seen meanwhile.
    const isTold = said[0] !== undefined && (isPlace || isNarrator(said[0].told));
    const isSeen = text !== "" && !isTold;
    const beats = [...(isSeen ? [shot] : []), ...spoken];
    const written = lines.filter(({ isWritten }) => isWritten);
    return titled(beats.length > 0 || written.length === 0 ? beats : [shot], written);
  });
}

/** What is to be read goes with all that happens meanwhile; "最后出现字" comes with the last of it. */
const titled = (beats: readonly Beat[], written: readonly Line[]) =>
  beats.map((beat, index) => {
    const placeOf = ({ told }: Line, at: number) =>
      /最后|结尾|片尾|末尾/.test(told)
        ? beats.length - 1
        : Math.floor((at * beats.length) / written.length);
    const own = written.filter((line, at) => placeOf(line, at) === index);
    return own.length > 0 ? { ...beat, titles: own.map(({ words }) => words) } : beat;
  });

function seenIn(people: People, text: string): Beat {
  const telling = people.read(plainly(withoutCamera(people.named(text))));
  suited(telling);
  const roles = people.rolesIn(telling);
  // Whoever is named twice is there once; "一个女孩" after another is somebody else.
  telling.words = telling.words.filter(
    ({ kind, text: name, at }, index, words) =>
      kind !== "person" ||
      words.findIndex((word) => word.text === name) === index ||
      /[个位名]$/.test(telling.text.slice(0, at)),
  );
  return { text, telling, roles };
}

/** What is told of a shot that is to be seen while someone speaks there. */
export const lasting = new Set<Kind | undefined>(["place", "hour", "weather", "season"]);

const worn = new Set<Kind | undefined>([...lasting, "clothing", "hair", "colour", "feeling"]);

const isHeld = ({ draws: { thing, animal, isBaby } }: Word) => Boolean(thing ?? animal ?? isBaby);

/** What somebody has in their hand who speaks of it: "你这蜂蜜是假的吧", "尝尝我家的米酒". */
const shownIn = ({ text, words }: Telling): Word | undefined =>
  words.find((word) => isGift(word) && /[这那尝][^，。！？]{0,3}$/.test(text.slice(0, word.at)));

/** "对她说" */
const spokenTo = /[对跟向给]着?[^，]{1,6}?(?=[说问喊道叫])/g;

/** The clause that names someone last tells who speaks: "小兵跑进来，喊道". They do so where the shot plays. */
function saying(people: People, line: Line, shot: Beat): Beat {
  if (isNarrator(line.told) && shot.text) return { ...shot, line };
  const clauses = line.told
    .replace(spokenTo, "")
    .split("，")
    .map((clause) => people.rolesIn(people.read(clause)));
  const [known] = clauses.findLast((roles) => roles.length > 0) ?? shot.roles;
  // Whoever has a calling that no dictionary knows is someone, too.
  const speaker =
    known ??
    (line.told
      ? people.rolesIn(people.read(/男|[哥叔伯爷]/.test(line.told) ? "男生" : "女生"))[0]
      : undefined);
  const isSeen = speaker && isSpoken({ ...shot, line });
  const told = people.read(line.told);
  const held = told.deeds.flatMap(({ who, act, what }) =>
    what && isHeld(what) && (!who || who.text === speaker?.word.text) ? [act, what] : [],
  );
  const shown = shownIn(people.read(line.words));
  const words = [
    ...(isSeen ? people.read(speaker.name).words : []),
    ...told.words.filter((word) => worn.has(word.kind) || held.includes(word)),
    ...(isSeen && held.length === 0 && shown ? people.read(`拿着${shown.text}`).words : []),
    // Whoever is in a car or on a sofa speaks there; beside a chair they would be small.
    ...shot.telling.words.filter(
      ({ kind, part, draws: { thing } }) =>
        lasting.has(kind) || (part === "where" && thing && thing !== "toy 🪑" && isBig(thing)),
    ),
  ].filter(({ isDenied }) => !isDenied);
  const text = words.map((word) => word.text).join(" ");
  return { text, telling: { text, words, deeds: [] }, roles: isSeen ? [speaker] : [], line };
}
