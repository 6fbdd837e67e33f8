import {
  lyricsWritingProfile,
  type WritingProfile,
  writingProfileTable,
} from "@/writing/catalog/writingCatalog";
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
import { timed, withShots } from "./shots";

type Answer = (text: string, dice: Dice) => Given | undefined;

/** What is worked out from the user's words, by the tool's title. Their books say the rest; all others only have a book. */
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

/** What stands behind "帮我润色一下：". */
function withoutOrder(text: string): string {
  const parts = partsOf(text);
  const isOrder = ({ said }: { said: string }) => toldPart(said) === "";
  const [first] = parts;
  const last = parts.at(-1);
  const from = first && isOrder(first) ? first.said.length + first.mark.length : 0;
  // "谢谢" ends a letter, "帮我改得正式一点" never does.
  const isAfter = last && isOrder(last) && /[帮改写译]|总结|整理/.test(last.said);
  const to = isAfter ? text.length - last.said.length - last.mark.length : text.length;
  return text.slice(from, to).replace(/[，：]$/, "") || text;
}

interface Order extends Options {
  title: string;
  topic: string;
}

function workOut(answer: Answer, { title, topic, seed, room }: Order): string {
  const text = withoutOrder(withFullMarks(topic.trim()));
  const given = answer(text, createDice(seed)) ?? refuse(400, adviceIn(title, text));
  return writeByBook(title, text, { seed, room, given });
}

export function write(order: Order): string {
  const { title, topic, seed, room } = order;
  if (title === lyricsWritingProfile.title) return writeLyrics({ topic, seed, seconds: 120 });
  if (title === "短视频脚本")
    return timed(writeByBook(title, withShots(topic), { seed, room }), topic);
  const fromBook = () => writeByBook(title, topic, { seed, room });
  // A whole story where there is one for the theme, or else how a novel begins.
  if (title === "小说创作") {
    const { matter } = readRequest(topic, bookOf(title));
    return firstOf([() => writeStory({ theme: matter, kind: "小说", seed, room })], fromBook);
  }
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
  write: (topic, seed, model) => write({ title, topic, seed, room: writers[model].room }),
});

export const writing = textFamily({
  path: "mobile/writing",
  tools: profiles.filter(({ otherSupport }) => [0, 4001].includes(otherSupport)).map(toolOf),
  offers: [history("requests"), hiding("history-hide")],
});
