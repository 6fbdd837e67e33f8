import type { Pose } from "../../figures/body";
import { isChild } from "../../figures/person";
import { poses } from "../../figures/poses";
import type { Word } from "../../words/readWish";
import { pronoun, using } from "../../words/roles";
import { bearerIn } from "../doing/carrying";
import { isLap } from "./creatures";
import { isAct, isGetter, type Named, togetherWith } from "./people";

/** Who is told of on their own: "小女孩弹钢琴，妈妈在旁边". */
const isOnlooker = ({ names }: Named) =>
  names.length > 0 &&
  names.every(
    ({ text, part, isAlso }) =>
      (pronoun.test(text) && part !== "for") ||
      // "女儿捧着花和爸妈合影": she has it.
      (part === "object" ? isAlso : /subject|where/.test(part) && !isAlso),
  );

/** Of a girl who plays and her mother who looks on, the girl comes first. */
export function doerFirst(people: readonly Named[], words: readonly Word[]): Named[] {
  // "宝宝在妈妈怀里睡着了"
  const held = bearerIn(words);
  if (held) {
    const placeOf = ({ names, age }: Named) =>
      names.includes(held.bearer) ? 0 : isChild(age) ? 2 : 1;
    return people.toSorted((one, other) => placeOf(one) - placeOf(other));
  }
  // Whoever has a cat on their lap has both hands full.
  if (words.some(isLap) && words.some(({ draws }) => draws.animal)) return [...people];
  const push = pushIn(words);
  if (push) {
    // "奶奶坐在轮椅上，孙女推着她"
    const isMeant = ({ names }: Named) =>
      names.includes(push.what!) || (/^[他她]$/.test(push.what!.text) && !names.includes(push.by!));
    const placeOf = (one: Named) => (isMeant(one) ? 0 : one.names.includes(push.by!) ? 1 : 2);
    return people.toSorted((one, other) => placeOf(one) - placeOf(other));
  }
  const isDoing = ({ names }: Named) =>
    words.some(
      (word) =>
        word.by &&
        names.includes(word.by) &&
        (word.draws.pose || word.draws.thing || word.draws.sleeps) &&
        !isLookedAt(word, words),
    );
  // "一家人看烟花，奶奶抱着孙子"
  const isGiven = ({ names }: Named) =>
    words.some(({ what, whom, draws }) => {
      const getter = draws.pose === "hug" ? what : what && whom;
      return getter && names.includes(getter);
    });
  // Whoever carries somebody is the larger one.
  const isCarried = words.some(({ kind, text }) => kind === "body" && /^后?[背肩]/.test(text));
  const others = people.filter((one) => !isDoing(one));
  const [first, ...all] =
    !isCarried && others.every((one) => isOnlooker(one) || isGiven(one))
      ? [...people.filter(isDoing), ...others]
      : people;
  // Whoever something is done to is next to who does it.
  const isTended = (one: Named) =>
    isGetter(one) ||
    words.some(
      ({ what, draws }) =>
        what && one.names.includes(what) && /^(?:embrace|kiss|join|give)$/.test(draws.pose ?? ""),
    );
  const tended = all.filter(isTended);
  return first ? [first, ...tended, ...all.filter((one) => !isTended(one))] : [];
}

/** "妈妈教女儿弹钢琴": only one has room at it, and that is who learns. */
const isLookedAt = ({ text, what }: Word, words: readonly Word[]) =>
  text.startsWith("教") && words.some(({ by, draws }) => by === what && draws.pose === "play");

/** What people wear is no act of theirs. */
const isWearing = ({ text }: Word) => /^[穿戴系围披](?![^着上了])/.test(text);

/** The words that tell what each of several people does, where each does something else. */
export function actsOf(people: readonly Named[], words: readonly Word[]): Word[][] {
  const push = pushIn(words);
  const told = people.map(({ names }) => words.filter((word) => isOwn(word, names, words)));
  // "一家五口吃年夜饭，爷爷举杯": what only one of them does says more.
  const isCommon = (act: Word) => Number(told.every((acts) => acts.includes(act)));
  const done = told.map((acts) => acts.toSorted((one, other) => isCommon(one) - isCommon(other)));
  // The first sits there, the second pushes, and others look on or do what they are told to.
  if (push) {
    const others = [push, ...done.slice(2).flat()];
    return [words.filter((word) => !others.includes(word)), [push], ...done.slice(2)];
  }
  const busy = done.filter(([act]) => act);
  const first = done[0]?.[0];
  // Of two who fold dumplings one may be told to roll their skins.
  const isSame = done.every(
    ([act]) =>
      act === first || (act?.draws.thing && !act.what && act.draws.thing === first?.draws.thing),
  );
  const idle = people.filter(
    (one, index) => !done[index]![0] && (busy.length < 2 || !isGetter(one)),
  );
  // "修鞋匠给阿姨修鞋", "妈妈给儿子唱歌": only one of them does it.
  const { isShared, tends, isMet }: Partial<Pose> = first?.draws.pose
    ? poses[first.draws.pose](0)
    : {};
  const isWaiting = (one: Named) =>
    isOnlooker(one) || (isShared && !tends && !isMet && isGetter(one));
  // Whoever has an animal on their lap goes on sitting there.
  const isBearing = !first && words.some(isLap);
  if (!isBearing && (isSame || !first || (idle.length > 0 && !idle.every(isWaiting)))) return [];
  if (!isBearing && idle.length > 0 && busy.length < 2)
    return done.map(([act]) => (act ? [...words] : []));
  // "带了一篮子鸡蛋": the basket is theirs, too.
  const used = done.flatMap((acts) => acts.flatMap(({ what, of }) => [what, of]));
  return done.map((acts, index) => {
    const own = acts.flatMap(({ what }) => what ?? []);
    const others = done.filter((_, other) => other !== index).flat();
    const free = words.filter(
      (word) => !isAct(word) && !used.includes(word) && !others.includes(word),
    );
    return [...acts, ...own, ...(index === 0 ? free : [])];
  });
}

/** Whether a word tells what those with these names do, or what they have by their calling: a drummer has a drum. */
function isOwn(word: Word, names: readonly Word[], words: readonly Word[]): boolean {
  const { draws, what } = word;
  // "坐在中间切蛋糕"
  const by =
    word.by ?? words.findLast((one) => one.by && one.at < word.at && word.at - one.at < 6)?.by;
  if (draws.thing && names.includes(word)) return true;
  const isSeen = draws.pose || draws.thing || draws.sleeps || what?.draws.thing;
  if (!isAct(word) || !by || !isSeen || isWearing(word) || isTeaching(word, words)) return false;
  // "给他们吃" tells what they are given.
  if (by.part === "for" && using.test(word.text)) return false;
  const isShown =
    draws.pose !== undefined &&
    (poses[draws.pose](0) as Pose).isShared === true &&
    words.some(
      (one) => one.by && names.includes(one.by) && one.what === by && isTeaching(one, words),
    );
  // "爷爷奶奶金婚，两个人坐在长椅上"
  const isAll = by.count > 1 && Object.keys(by.draws).length === 0;
  return isShown || isAll || togetherWith(by, words).some((one) => names.includes(one));
}

/** Whoever teaches somebody to do something does it too, unless that is to ride. */
const isTeaching = ({ text, what }: Word, words: readonly Word[]) =>
  /^(?:教|辅导|指导|陪|带)/.test(text) &&
  words.some((word) => isAct(word) && word.by === what && word.draws.pose !== "ride");

/** Whoever is pushed or held sits on what moves: "推女儿荡秋千", "推着轮椅上的奶奶", "教儿子骑车". */
export function pushIn(words: readonly Word[]): Word | undefined {
  const isMoving = words.some(
    ({ draws: { pose, thing } }) => /^(?:rock|ride)$/.test(pose ?? "") || thing === "toy 🦽",
  );
  return isMoving
    ? words.find(
        ({ text, by, what }) =>
          /^(?:推|扶|教)/.test(text) && by?.kind === "person" && what?.kind === "person",
      )
    : undefined;
}
