import { canSpeak, createPeople, type People } from "../../words/people";
import type { Word } from "../../words/readWish";
import { posted } from "./notices";

/** Everyone whom a text names. */
export function namesIn(text: string): string[] {
  const people = createPeople(text);
  return people.rolesIn(people.read(text)).map(({ name }) => name);
}

/** "职场妈妈的一天" tells what is to be seen, and nobody says so. */
export const isAbout = (name: string) =>
  /的[^的，]{1,5}$/.test(name) && !canSpeak(name) && !/着.+的/.test(name);

/** Whether a sentence only tells what happens, or what is offered, and nobody says it. */
export function isTold(sentence: string, people: People): boolean {
  if (/^“|[我你您咱吧吗呢啊呀！？]/.test(sentence)) return false;
  const { deeds, words } = people.read(sentence);
  const isAlive = (word?: Word) =>
    word?.part === "subject" && (word.kind ? /person|animal/.test(word.kind) : canSpeak(word.text));
  const isFelt = isAlive(words[0]) && words.some(({ kind }) => kind === "feeling");
  return isFelt || deeds.some(({ who }) => isAlive(who)) || posted.test(sentence);
}
