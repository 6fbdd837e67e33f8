import { gridIdOf } from "@/writing/catalog/writingCatalog";
import { refuse } from "../../refusal";
import { type Brief, readBrief } from "../../texts/brief";
import { NothingToSay } from "../../texts/compose";
import { createDice, type Dice } from "../../texts/dice";
import type { FieldName } from "../../texts/fields";
import { type Form, readForm } from "../../texts/form";
import { writeText } from "../../texts/writeText";
import { writeAcrostic } from "./answers/acrostics";
import { toClassical } from "./answers/classical";
import { matchCouplet } from "./answers/couplets";
import { writeFormula } from "./answers/formulas";
import { writeQuery } from "./answers/queries";
import { polish, rewrite } from "./answers/rework";
import { makeSentences } from "./answers/sentences";
import { summarize, takeNotes } from "./answers/summaries";
import { translate } from "./answers/translations";
import { feelings } from "./forms/feelings";
import { letters } from "./forms/letters";
import { life } from "./forms/life";
import { literature } from "./forms/literature";
import { office } from "./forms/office";
import { posts } from "./forms/posts";
import { thinking } from "./forms/thinking";

const forms: Record<number, string | undefined> = {
  ...posts,
  ...office,
  ...thinking,
  ...life,
  ...feelings,
  ...literature,
  ...letters,
};

/** What is worked out from the user's words; nothing where that isn't possible. */
const answers: Record<number, ((brief: Brief, dice: Dice) => string | undefined) | undefined> = {
  147: rewrite,
  163: summarize,
  168: takeNotes,
  172: toClassical,
  184: writeFormula,
  186: writeQuery,
  204: polish,
  207: makeSentences,
  216: translate,
  217: matchCouplet,
  232: writeAcrostic,
};

/** What some tools always write about, whatever words the user takes. */
const fields: Record<number, FieldName | undefined> = {
  149: "art",
  155: "money",
  158: "life",
  190: "money",
  222: "dining",
  227: "art",
};

/** Whom or what a song is for, in the ways that people ask for one. */
const songThemes = [
  /主题(?:是|为)([^，。]+)/,
  /(?:写给|送给|献给)(.+?)(?:的.{0,2}歌|[，。]|$)/,
  /给(.+?)(?:写|唱|的.{0,2}歌)/,
  /(?:讲述?|唱)([^，。]{2,})/,
];
const themeOfSong = (topic: string) =>
  songThemes.map((theme) => theme.exec(topic)?.[1]).find((theme) => theme);

const known = new Map<number, Form>();

function formOf(id: number): Form {
  const form = known.get(id) ?? readForm(forms[id] ?? refuse(404, "此功能暂未开放"));
  known.set(id, form);
  return form;
}

/** What can't be written well is refused before anybody has paid for it. */
const unwritable = "这段内容暂时写不好，请换一种说法或补充一些细节再试。";

interface Order {
  /** The writing tool, by either of its ids. */
  profileId: number;
  topic: string;
  seed: number;
  room: number;
}

export function writeKind({ profileId, topic, seed, room }: Order): string {
  const id = gridIdOf(profileId);
  const read = readBrief(topic);
  const subject = (id === 317 && themeOfSong(topic)) || read.subject;
  const brief = { ...read, subject, field: fields[id] ?? read.field };
  const answer = answers[id];
  if (answer) return answer(brief, createDice(seed)) ?? refuse(400, unwritable);
  try {
    return writeText(formOf(id), brief, { seed, room });
  } catch (error) {
    if (error instanceof NothingToSay) refuse(400, unwritable);
    throw error;
  }
}
