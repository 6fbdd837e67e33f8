import { isBig, isVehicle } from "../../things/things";
import type { Kind } from "../../words/meanings";
import { createPeople, isNarrator, type People, type Role } from "../../words/people";
import type { Telling, Word } from "../../words/readWish";
import { namesSubject } from "../../words/seen";
import { withoutCamera } from "./camera";
import { phrasesOf, plainly, signsOf } from "./clauses";
import { createDyes, createMemory, isGift, suited } from "./context";
import { momentsIn } from "./moments";
import { type Line, readScreenplay, type Shot } from "./screenplay";

/** A part of a script: something that happens, or something that is said. */
export interface Beat {
  text: string;
  telling: Telling;
  /** Who is there, the one that acts or speaks first. */
  roles: readonly Role[];
  line?: Line;
  /** What is to be read meanwhile, one after the other. */
  titles?: readonly string[];
}

/** Whether somebody says its line who is seen. */
export const isSpoken = ({ line }: Beat) => line !== undefined && !isNarrator(line.told);

/** Longer than this nobody looks at one picture; then it is seen from nearer. */
export const longest = 4.4;

/** The parts of a script, and in `whole` all that may tell where and when it plays. */
export function readScript(script: string): { beats: Beat[]; whole: string } {
  const { scene, whole, shots } = readScreenplay(script);
  return { beats: beatsOf(scene, shots), whole };
}

/** What happens in a shot comes before what is said in it. */
function beatsOf(scene: string, shots: readonly Shot[]): Beat[] {
  const lines = shots.flatMap((shot) => shot.lines);
  const told = lines.map(({ told, words }) => `${told.replace(/说：$/, "：")}“${words}”`);
  const people = createPeople([scene, ...shots.map(({ text }) => text), ...told].join("\n"));
  const recall = createMemory(people);
  const dyed = createDyes();
  let hero: Role | undefined;
  const beats = shots.flatMap(({ text, lines }) => {
    const moments = momentsIn(people, text, hero?.name).map((moment) =>
      dyed(seenIn(people, recall(moment))),
    );
    const shot = moments.at(-1) ?? seenIn(people, text);
    const said = lines.filter(({ isWritten }) => !isWritten);
    // "办公室，白天" only tells where they speak.
    const { words } = shot.telling;
    const isWhere = words.every(({ part }) => part === "where");
    // Of what nobody knows how it looks, the price is to tell.
    const isEmpty = words.every(({ kind, part }) => kind !== "thing" || part !== "subject");
    const isPlace = isWhere || (shot.roles.length === 0 && isEmpty && !namesSubject(shot.telling));
    const spoken = said.map((line) => saying(people, line, shot));
    // "你尝一口" is done with what they speak of.
    for (const { words } of said) recall(textOf(shownIn(people, words)));
    // "穿着西装，对着镜头" is seen while they speak.
    const isStill =
      moments.length < 2 &&
      shot.roles.length === 1 &&
      spoken[0]?.roles[0] === shot.roles[0] &&
      said[0]?.told.startsWith(text.slice(0, 3)) &&
      !/[动坐]/.test(signsOf(phrasesOf(shot.telling)));
    const speaks = said.length > 0 && (isPlace || (isStill && !isNarrator(said[0]?.told ?? "")));
    const isSeen = text !== "" && !speaks;
    // What happened last is still to be seen while somebody tells of it.
    const told = said.findIndex((line) => !isNarrator(line.told));
    const silent = isSeen && told !== 0 && said.length > 0 ? moments.slice(0, -1) : moments;
    const beats = together([...(isSeen ? silent : []), ...spoken], shot);
    hero = beats.at(-1)?.roles[0] ?? hero;
    const written = lines.filter(({ isWritten }) => isWritten);
    return titled(beats.length > 0 || written.length === 0 ? beats : [shot], written);
  });
  return beats.map(beforeOthers);
}

/** Those who are in the same car or on one sofa are there all the time, whoever of them speaks. */
function together(beats: readonly Beat[], shot: Beat): readonly Beat[] {
  const isShared = ({ draws: { thing, room } }: Word) =>
    room === "carriage" || thing === "sofa" || isVehicle(thing);
  if (!shot.telling.words.some(isShared)) return beats;
  const all = [shot, ...beats.filter(isSpoken)].flatMap(({ roles }) => roles);
  return beats.map((beat) =>
    beat === shot || isSpoken(beat)
      ? { ...beat, roles: [...new Set([...beat.roles, ...all])] }
      : beat,
  );
}

/** Whoever kneels, bows or shows something does so before the one who answers. */
function beforeOthers(beat: Beat, index: number, beats: readonly Beat[]): Beat {
  const { line, roles, telling } = beat;
  const [own] = roles;
  const isShowing = telling.deeds.some(({ act }) => facing.test(act.draws.pose ?? ""));
  if (line || !own || roles.length > 1 || !isShowing) return beat;
  const answer = beats
    .slice(index + 1, index + 4)
    .find((one) => isSpoken(one) && one.roles[0] && one.roles[0] !== own);
  // Who is waited for isn't there yet.
  const isAway = telling.words.some(
    (word) => word.isDenied && word.text === answer?.roles[0]?.name,
  );
  return answer && !isAway ? { ...beat, roles: [own, ...answer.roles] } : beat;
}
const facing = /^(?:kneel|bow|show|wave|point)$/;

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

export const textOf = (words: readonly Word[]) => words.map(({ text }) => text).join(" ");

/** What somebody has in their hand who speaks of it: "你这蜂蜜是假的吧", "尝尝我家的米酒". */
function shownIn(people: People, line: string): Word[] {
  const what = people
    .read(line)
    .words.find((word) => isGift(word) && /[这那尝][^，。！？]{0,3}$/.test(line.slice(0, word.at)));
  return what ? people.read(`拿着${what.text}`).words : [];
}

/** "对她说" */
const spokenTo = /[对跟向]着?[^，]{1,6}?(?=[说问喊道叫])/g;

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
  const words = [
    ...(isSeen ? people.read(speaker.name).words : []),
    ...told.words.filter((word) => worn.has(word.kind) || held.includes(word)),
    ...(isSeen && held.length === 0 ? shownIn(people, line.words) : []),
    // Whoever is in a car or on a sofa speaks there; beside a chair they would be small.
    ...shot.telling.words.filter(
      ({ kind, part, draws: { thing } }) =>
        lasting.has(kind) || (part === "where" && thing && thing !== "toy 🪑" && isBig(thing)),
    ),
  ].filter(({ isDenied }) => !isDenied);
  const text = textOf(words);
  return { text, telling: { text, words, deeds: [] }, roles: isSeen ? [speaker] : [], line };
}
