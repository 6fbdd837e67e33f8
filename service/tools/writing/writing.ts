import {
  lyricsWritingProfile,
  type WritingProfile,
  writingProfileTable,
} from "@/writing/catalog/writingCatalog";
import { prepareDictionary } from "../../../studio/studio";
import { hiding, history } from "../../orders/offers";
import { firstOf, refuse } from "../../refusal";
import { adviceIn, bookOf, writeByBook } from "../../texts/bookTexts";
import { createDice, type Dice } from "../../texts/dice";
import type { Given, Options } from "../../texts/draft";
import { toldPart } from "../../texts/instructions";
import { type TextTool, textFamily, writers } from "../../texts/textFamily";
import { partsOf, readRequest, withFullMarks } from "../../texts/wish";
import { writeLyrics } from "../music/lyrics";
import { writeStory } from "../stories/storyWriter";
import { writeAcrostic } from "./answers/acrostics";
import { toClassical } from "./answers/classical";
import { matchCouplet } from "./answers/couplets";
import { writeFormula } from "./answers/formulas";
import { reckonMarket } from "./answers/markets";
import { gatherPoem } from "./answers/oldPoems";
import { writeQuery } from "./answers/queries";
import { summarize } from "./answers/summaries";
import { translate } from "./answers/translations";
import { polish, rewrite } from "./answers/wording";
import { timed, withLength, withShots } from "./shots";

type Answer = (text: string, dice: Dice) => Given | undefined;

/** What is worked out from the user's words, by the tool's title. Their books say the rest; others have a book only. */
const answers: Record<string, Answer | undefined> = {
  Excel公式生成: writeFormula,
  sql大师: writeQuery,
  中英翻译一键通: translate,
  古诗创作: gatherPoem,
  对对联: matchCouplet,
  市场规模估算助手: reckonMarket,
  文言文翻译器: toClassical,
  文本润色: polish,
  文章文案改写: rewrite,
  笔记要点提取神器: summarize,
  藏头诗祝福语: writeAcrostic,
  要点总结神器: summarize,
};

/** Their books know whole texts, which are better than what is worked out. */
const known = ["古诗创作", "文言文翻译器"];

/** Their users write to somebody else, and such words may be for them. */
const courtesy = /谢|不好意思|抱歉|辛苦|麻烦|拜托/;
const letters = ["中英翻译一键通", "文言文翻译器", "文本润色", "文章文案改写"];

/** What is to be worked on, without all that is said to the tool before and behind it. */
function withoutOrders(text: string, title: string): string {
  const parts = partsOf(text);
  const isMeant = ({ said }: { said: string }) =>
    toldPart(said) !== "" || (letters.includes(title) && courtesy.test(said));
  const meant = parts.slice(parts.findIndex(isMeant), parts.findLastIndex(isMeant) + 1);
  const told = meant.map(({ said, mark }) => said + mark).join("");
  return told.replace(/[，：]$/, "") || text;
}

/** Whoever asks these may be worse off than a book can tell. */
const comforting = /^(?:情绪树洞|心情调整大师|恋爱助手|暖男大师|钢铁直男|满满的正能量)$/;
const listeners = "难受的时候，随时可以打12356，全天有人听；身体有急事，打120。";
/** What isn't understood may be the worst of all, so nobody is told to leave it out. */
const notUnderstood = `${listeners}不安全，打110。这几句这里还回不好，没有写，也不收您的点数。别的事，只说一件，写明是谁、怎么了，可以再试。`;

interface Order extends Options {
  title: string;
  topic: string;
}

function workOut(answer: Answer, { title, topic, seed, room }: Order): string {
  const text = withoutOrders(withFullMarks(topic.trim()), title);
  const given = answer(text, createDice(seed)) ?? refuse(400, adviceIn(title, text));
  return writeByBook(title, text, { seed, room, given });
}

export function write(order: Order): string {
  const { title, topic, seed, room } = order;
  if (title === lyricsWritingProfile.title) return writeLyrics({ topic, seed, seconds: 120 });
  if (title === "短视频脚本")
    return timed(writeByBook(title, withShots(topic), { seed, room }), topic);
  const fromBook = () => withLength(writeByBook(title, topic, { seed, room }), topic);
  // A whole story where there is one for the theme, or else how a novel begins.
  if (title === "小说创作") {
    const { matter } = readRequest(topic, bookOf(title));
    return firstOf([() => writeStory({ theme: matter, kind: "小说", seed, room })], fromBook);
  }
  if (comforting.test(title)) return firstOf([fromBook], () => refuse(400, notUnderstood));
  const answer = answers[title];
  if (!answer) return fromBook();
  const anew = () => workOut(answer, order);
  return known.includes(title) ? firstOf([fromBook], anew) : anew();
}

const profiles = [lyricsWritingProfile, ...Object.values(writingProfileTable)].filter(
  (profile) => profile !== undefined,
);

const toolOf = ({ id, title, maxToken }: WritingProfile): TextTool => ({
  profileId: id,
  title,
  mostCharacters: maxToken,
  edits: /^文本润色|^文章文案改写|要点/.test(title),
  ...(comforting.test(title) && { ending: `\n\n（${listeners}）` }),
  ...(answers[title] === translate && { prepare: prepareDictionary }),
  write: (topic, seed, model) => write({ title, topic, seed, room: writers[model].room }),
});

export const writing = textFamily({
  path: "mobile/writing",
  tools: profiles.filter(({ otherSupport }) => [0, 4001].includes(otherSupport)).map(toolOf),
  offers: [history("requests"), hiding("history-hide")],
});
