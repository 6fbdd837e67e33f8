import { canSpeak, createPeople, isLabel, isNarrator } from "../../words/people";
import { isAbout, isTold, mark, marked, namesIn } from "./headings";
import { facts } from "./notices";

/** Whoever does something before a colon says what follows: "主播拿着口红介绍：", "小李跑进来：". */
const doing =
  /(?<![^，。！？；：\n“”])([^，。！？；：\n“”]+?)(?:介绍|讲解|讲课|讲|宣布|表示|回答|提醒|解说|吆喝|推荐|感叹|安慰)?：[^\S\n]*(?=[^“”\s])/g;

/** Where lines stand in quotes, nothing else is said. */
const quoting = /(?:^|[：:说问道喊。！？\n])[“「『"]/;

/** What is told of the film itself, and nobody says: "最后镜头给到红汤锅". */
const direction = `(?<=[。！？…])(?=${mark}|(?:然后|接着|随后|最后)?(?:镜头|画面|字幕|结尾|片尾|出现|打出))`;

/** Where somebody else begins to speak: "好久不见。陈默（低头）：是啊", "咖啡店里，林晓：你好". */
const turn = `(?<=[。！？；…”])([^\\s。！？；：“”]{1,24})(?=：)|(?<=[\\s，])([\\p{L}·]{1,8})(?=(?:[（(][^）)\\n]*[）)])?：)`;
const turns = new RegExp(`“[^”]*”|${direction}|${turn}`, "gu");

/** Gives everyone who speaks without quotes a line of their own, and what is done after it another. */
function inLines(script: string): string {
  if (!script.includes("：")) return script;
  const people = createPeople(script);
  const speaks = (clause?: string, name?: string) =>
    clause
      ? canSpeak(clause.replace(/[（(].*/, "")) || namesIn(clause).length > 0
      : name !== undefined && canSpeak(name);
  return script
    .replace(turns, (told, clause?: string, name?: string) =>
      told && !speaks(clause, name) ? told : `\n${told}`,
    )
    .replace(/“[^”]*”|(?<=[。！？…])[^。！？…：“”\n]+(?=[。！？…\n]|$)(?!”)/g, (told) =>
      isTold(told, people) ? `\n${told}` : told,
    );
}

/** "妈妈说你怎么才回来": what somebody says to another needs no quotes. "据说" is nobody's word. */
const unquoted =
  /(?<!：[^。！？\n]*|“[^”]*)([^，。！？；：\n“”]{0,12}?(?<![据听传小解再都提有])[说问喊](?:道|(?![道话法明起到得不过了着服完题候号答卷])))(，?)([^“”。！？\n：】]+?)([。！？]|，(?=[^，。！？]{1,10}[说问喊])|$)/gm;

const direct = /[你您咱]|^我|我们|[吧吗呢啊呀]$|多少|什么|怎么|谁|^.{1,6}$/;

/** What they do while they speak, or afterwards: "一边说，一边笑". */
const meanwhile = /^(?:一?边|然后|接着|随后)/;

/** A line without quotes ends where somebody named before does something: "说你回来了，爸爸拿出礼物". */
const withEnds = (script: string) =>
  script.replace(
    /(?<!：[^。！？\n]*|“[^”]*)，([^，。！？；：“”\n]+)/g,
    (told, next: string, at: number) => {
      const said = /^(.*)(?<![据听传小])[说问喊][^。！？：”\n]*$/s;
      const [, before] = said.exec(script.slice(0, at)) ?? [];
      if (!before) return told;
      const isNamed = namesIn(next).some((one) => next.startsWith(one) && before.includes(one));
      return isNamed && isTold(next, createPeople(script)) ? `\n${next}` : told;
    },
  );

const withQuotes = (script: string) =>
  script.replace(unquoted, (told, who: string, pause: string, words: string, end: string) => {
    const isCalled = /[！？]/.test(end);
    // "老师说他很聪明" only tells of it.
    const isTold = (pause ? /[了着]/ : /[他她它]/).test(words);
    // "妈妈喊孩子吃饭" tells whom she calls.
    const isToSomebody = who.endsWith("喊") && namesIn(words).some((one) => words.startsWith(one));
    const isSaid = !isToSomebody && (direct.test(words) || isCalled || !isTold);
    return isSaid && !meanwhile.test(words)
      ? `${who}：“${words}${isCalled ? end : "。"}”${end === "，" ? "\n" : ""}`
      : told;
  });

/** Whether what stands behind a colon is said by whoever stands before it. */
function isSpeaker(who: string, at: number, all: string, isQuoted: boolean): boolean {
  // What somebody tells of others stays within their line.
  if (all.lastIndexOf("“", at) > all.lastIndexOf("”", at)) return false;
  if (/[说问喊道叫]$/.test(who)) return true;
  const name = who.replace(/[（(][^）)]*[）)]$/, "");
  if (isLabel(name) || marked.test(name)) return isNarrator(name);
  const isAlone =
    /^\S{1,8}$/.test(name) &&
    /(?:^|\n)$/.test(all.slice(0, at)) &&
    /^[^“”\n]*$/m.test(all.slice(at));
  // "老板娘端出包子，笑着招呼：" names her before.
  const [sentence = ""] = /[^。！？；\n”]*$/.exec(all.slice(Math.max(0, at - 30), at)) ?? [];
  return isAlone || (!isAbout(who) && !isQuoted && namesIn(sentence + who).length > 0);
}

/** Quotes of all kinds, and lines without any, as novels have them. */
export const inQuotes = (script: string) =>
  inLines(
    withQuotes(withEnds(script))
      .replace(/(?<!\d):|:(?!\d)/g, "：")
      .replace(/(?<=^|[。！？；，])([男女])(?=[：从把拿递走转看伸抱笑推坐站低抬突])/gm, "$1生")
      .replace(/：\s*([（(][^）)\n]*[）)])\s*/g, "$1：")
      .replace(
        /[「『]([^」』]+)[」』]|"([^"]+)"/g,
        (_, one?: string, other?: string) => `“${one ?? other}”`,
      )
      // What somebody quotes ends no line of theirs.
      .replace(/(“[^“”]*)“([^“”]*)”(?=[^“”]*”)/g, "$1‘$2’"),
  )
    .replace(facts, (_, named?: string, words?: string) => `\n字幕“${named ?? words}”`)
    .replace(doing, (told, who: string, at: number, all: string) =>
      isSpeaker(who, at, all, quoting.test(script)) ? `${who}：『` : told,
    )
    .replace(/『(.*)$/gm, "“$1”");
