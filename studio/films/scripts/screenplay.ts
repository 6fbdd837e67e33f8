import { canSpeak, isLabel, isNarrator } from "../../words/people";

/** Something that is said in a film, or to be read in it. */
export interface Line {
  words: string;
  isWritten?: true;
  /** What the script says right before it, or behind it, of who speaks. */
  told: string;
}

/** A part of a script that is seen from one place. */
export interface Shot {
  text: string;
  lines: Line[];
}

const number = "[一二三四五六七八九十\\d]+";
const mark = `[【\\[]?(?:(?:镜头|分镜|场景)${number}|第${number}[幕场镜集]|\\d+\\s*[-~—至到]\\s*\\d+\\s*[秒s])[】\\]]?`;
const marks = new RegExp(`(?<![【\\[])(?=${mark})`);
const marked = new RegExp(`^(?:${mark}|场景)`);
/** What is said in quotes stays whole, with the one who says it behind them. */
const sentences = /(?<=[。！？；\n]”?)(?!”|[^“”]*”|[^。！？\n“，]{1,10}[说问喊道叫][。，])/;
/** After who says it, before that, or as a whole sentence of its own. */
const speech =
  /[^。！？；\n”]*?(?:[说问喊道叫][^，。：“]{0,3}|：)\s*“([^”]+)”|“([^”]+)”[^。！？\n“]{1,12}?[说问喊道叫]。?|[^。！？；\n“”]*(?<![写着字牌幅幕题语])“([^”]*[。！？…])”|[^，。！？；\n“”]*[写着字牌幅幕题语]“([^”]+)”(?:字样|[几的]个?大?字)?/g;

/** Lines before a story that tell where it plays, and with whom; something has to follow them. */
const headed = /^(?:\s*(?:场景|时间|地点|人物|角色)[^\n：]{0,3}：[^\n]*\n)+(?=\s*\S)/;

/** "霸总甜宠剧：" tells what it is, and nothing that happens. */
const titled =
  /^\s*(?!场景|镜头|时间|地点)[^，。：\n]{0,12}(?:剧|片|广告|故事|视频|动画|脚本|剧本|文案)：/;

/** In a play a line stands behind a name: "沈孤鸿（冷笑）：你来了。" */
const played =
  /^([^\s，。：“]{1,8}?|[^\s。：“]{1,24}(?=说：))(?:[（(]([^）)\n]*)[）)])?说?：[^\S\n]*([^“”\s][^“”\n]*)$/gm;

/** A name within a line: "咖啡店里，林晓：好久不见。陈默：是啊。" */
const called = /(?<=^|[\s，。！？；…”])[\p{L}·]{1,8}(?=(?:[（(][^）)\n]*[）)])?：)/gmu;

/** Gives everyone who speaks without quotes a line of their own, and what they do after it another. */
function inLines(script: string): string {
  const speakers = [...new Set(script.match(called))].filter(canSpeak);
  if (speakers.length === 0) return script;
  const turn = `(?<=[\\s，。！？；…”])(?=(?:${speakers.join("|")})(?:[（(][^）)\\n]*[）)])?：)`;
  const deed = `(?<=[。！？…])(?=(?:${speakers.join("|")})[^，。！？：]*[，。])`;
  return script.replace(new RegExp(`“[^”]*”|${turn}|${deed}`, "g"), (quoted) => quoted || "\n");
}

/** "妈妈说你怎么才回来": what somebody says to another needs no quotes. "据说" is nobody's word. */
const unquoted =
  /([^，。！？；：\n“”]{1,12}?(?<![据听传小解再])[说问喊](?:道|(?![话法明起到得不过了着服完])))，?([^“”。！？\n：]+?)([。！？]|，(?=[^，。！？]{1,10}[说问喊])|$)/gm;
const direct = /[你您咱]|^我|我们|[吧吗呢啊呀]$|多少|什么|怎么|谁|^.{1,6}$/;
const withQuotes = (script: string) =>
  script.replace(unquoted, (told, who: string, words: string, end: string) =>
    direct.test(words) || /[！？]/.test(end)
      ? `${who}：“${words}${/[！？]/.test(end) ? end : "。"}”${end === "，" ? "\n" : ""}`
      : told,
  );

/** Quotes of all kinds, and lines without any, as novels have them. */
const inQuotes = (script: string) =>
  inLines(
    withQuotes(script)
      .replace(/:/g, "：")
      .replace(
        /[「『]([^」』]+)[」』]|"([^"]+)"/g,
        (_, one?: string, other?: string) => `“${one ?? other}”`,
      ),
  ).replace(played, (line, name: string, manner: string | undefined, words: string) =>
    (isLabel(name) && !isNarrator(name) && !line.startsWith(`${name}说`)) || marked.test(name)
      ? line
      : `${name}${manner ? `${manner}，` : ""}说：“${words}”`,
  );

/**
 * The shots of a script: those that it counts, or else its sentences. What comes before the first
 * tells of the place, and goes with each of them.
 */
export function readScreenplay(script: string): { scene: string; shots: Shot[] } {
  const [first = "", ...counted] = inQuotes(script).replace(titled, "").split(marks);
  const isScene = !new RegExp(`^${mark}`).test(first);
  if (isScene && counted.length === 0) {
    const [scene = ""] = headed.exec(first) ?? [];
    return { scene, shots: joined(first.slice(scene.length).split(sentences).map(readShot)) };
  }
  const shots = isScene ? counted : [first, ...counted];
  return { scene: isScene ? first : "", shots: joined(shots.map(readShot)) };
}

/** "……" is a silence, which is only seen. */
const canBeSaid = (words: string) => /[\p{Script=Han}A-Za-z\d]/u.test(words);

function readShot(part: string): Shot {
  const text = part
    .replace(marked, "")
    .replace(/^(?:（([^）]*)）)?：?/, (_, view?: string) => (view ? `${view}。` : ""));
  const lines = [...text.matchAll(speech)].flatMap(([told, before, behind, alone]) => {
    const words = before ?? behind ?? alone ?? "";
    return canBeSaid(words) ? [{ words, told: told.replace(`“${words}”`, "") }] : [];
  });
  // "女生说" only tells whose line it is; "女生推开门，说" happens as well.
  const happens = text.replace(speech, (told, words?: string) => {
    if (words !== undefined && !canBeSaid(words)) return told;
    const [before = ""] = told.split("“");
    const isDone = before.includes("，") || /^[^：]{8,}(?<![说问喊道叫])：$/.test(before);
    return isDone ? before.replace(/(?:，[^，]{0,2}[说问喊道叫]+|[说问喊道叫]*)：?$/, "。") : "";
  });
  return { text: happens.trim(), lines };
}

const isEmpty = ({ text, lines }: Shot) => !/\p{Script=Han}|\w/u.test(text) && lines.length === 0;

/** What is said after a shot belongs to it. */
function joined(shots: Shot[]): Shot[] {
  const whole: Shot[] = [];
  for (const shot of shots) {
    const before = whole.at(-1);
    if (isEmpty(shot)) continue;
    if (before && shot.text === "") before.lines.push(...shot.lines);
    else whole.push(shot);
  }
  return whole;
}
