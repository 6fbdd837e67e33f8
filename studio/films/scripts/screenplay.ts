import { isLabel, isNarrator } from "../../words/people";
import { readWish } from "../../words/readWish";
import { inTale, withAnswers, withChildren, withDoers } from "./doers";
import { heading, isHeading, mark, marked, marks, shops, titled, withNames } from "./headings";
import { inQuotes } from "./lines";
import { withPosts } from "./notices";
import { withoutPurpose } from "./withoutPurpose";

/** Something that is said in a film, or to be read in it. */
export interface Line {
  words: string;
  /** What the script says right before it, or behind it, of who speaks. */
  told: string;
  isWritten?: boolean;
}

/** A part of a script that is seen from one place. */
export interface Shot {
  text: string;
  lines: Line[];
}

/** What is said in quotes stays whole, with the one who says it behind them. */
const sentences = /(?<=[。！？；\n]”?)(?!”|[^“”]*”|[^。！？\n“，]{1,10}[说问喊道叫][。，])/;

/** After who says it, before that, or as a whole sentence of its own. */
const speech =
  /[^。！？；\n”]*?(?:[说问喊道叫][^，。：“]{0,3}|：)\s*“([^”]+)”|“([^”]+)”[^。！？\n“]{1,12}?[说问喊道叫]+。?|[^。！？；\n“”]*(?<![写着字牌幅幕题语名])“([^”]*[。！？…])”|[^，。！？；\n“”]{0,30}[写着字牌幅幕题语名]“([^”]+)”(?:字样|[几的]个?大?字)?/g;

/** Lines before a story that tell where it plays, and with whom; something has to follow them. */
const headed = /^(?:\s*(?:场景|时间|地点|人物|角色)[^\n：]{0,3}：[^\n]*\n)+(?=\s*\S)/;

interface Screenplay {
  /** Where it plays, if it says so before all else. */
  scene: string;
  /** The same, or all that may tell of it: a film's name doesn't, unless it is that of a shop. */
  whole: string;
  shots: Shot[];
  /** It says itself where each shot begins. */
  isCounted: boolean;
}

const fullWidth: Record<string, string> = { ",": "，", ";": "；", "!": "！", "?": "？" };

/** Marks as they are typed on many keyboards; those of numbers and other languages stay. */
const halfWidth = /(?<=[\p{Script=Han}”」』]\d*)[,;!?] *|[,;!?](?=\p{Script=Han})/gu;

/** "写“福”字": what somebody writes is no title. */
const byHand = /(?<=写[个了下]?)[“"「](\p{Script=Han}{1,4})[”"」](?=[大个]?字)/gu;

/**
 * The shots of a script: those that it counts, or else its sentences. What comes before the first
 * tells of the place, and goes with each of them.
 */
export function readScreenplay(text: string): Screenplay {
  const plain = text
    .replace(halfWidth, (mark) => fullWidth[mark.trim()] ?? mark)
    .replace(byHand, "$1");
  const script = withDoers(withoutPurpose(plain));
  const [, name = "", next = ""] = heading.exec(script.replace(titled, "")) ?? [];
  const whole = isHeading(name, next) && !shops.test(name) ? script.replace(name, "") : script;
  const told = withNames(withChildren(script).replace(outOfWindow, "。天空下"));
  const [first = "", ...counted] = withPosts(inTale(withAnswers(inQuotes(told)))).split(marks);
  const isScene = !new RegExp(`^${mark}`).test(first);
  if (isScene && counted.length === 0) {
    const [scene = ""] = headed.exec(first) ?? [];
    const shots = joined(inTurns(first.slice(scene.length)).split(sentences).map(readShot));
    return { scene, whole: scene || whole, shots, isCounted: scene !== "" };
  }
  // What happens between two lines stays there.
  const shots = (isScene ? counted : [first, ...counted]).flatMap((shot) =>
    shot.includes("“") ? shot.split(sentences) : shot,
  );
  const scene = isScene ? first : "";
  return { scene, whole: scene || whole, shots: joined(shots.map(readShot)), isCounted: true };
}

/** How a story tells that it is later, and how, that it is another hour or place, which is to be seen. */
const time = String.raw`(?:然后|接着|随后|[突忽]然|最后(?![一的])|后来|终于|第[^，。]{1,2}天|[^，。！？\n]{1,4}[年月天周]后|到了(?=\p{Script=Han}{2}[，。]))`;
const hour = "(?:[早晚]上|[上中下]午|傍晚|[深半]夜)(?!的)";
const elsewhere = String.raw`(?:(?:镜头)?切[到换]|转场到?|[^，。！？\n]{0,5}回到)`;

const goingOn = new RegExp(
  `(?<!“[^”]*)([，。！？；\n])((?:${time}|${hour})(?:${hour})?，?|(?=${elsewhere}))`,
  "gu",
);
const beginsLater = new RegExp(`^${time}，?`, "u");
const beginsElsewhere = new RegExp(`^(?:${hour}|${elsewhere})`, "u");

/** Each other time and place begins a sentence, which says who is there. */
function inTurns(story: string): string {
  const { deeds } = readWish(story);
  return story.replace(goingOn, (_, mark: string, when: string, at: number) => {
    const next = story.slice(at + 1 + when.length).search(/[，。！？；\n]/);
    const end = next < 0 ? story.length : at + 1 + when.length + next;
    // "突然下雨了" is done by nobody.
    const deed = deeds.find(({ act }) => act.at > at && act.at < end);
    // "镜头切到" is done by nobody.
    const isCut = /^.(?:镜头|切|转场)/.test(story.slice(at));
    const isUnnamed = deed?.who && deed.who.at < at && !isCut;
    return `${mark === "，" ? "。" : mark}${when}${isUnnamed ? deed.who?.text : ""}`;
  });
}

/** What a shot begins with that is at another time or place than the one before it. */
export function laterIn({ text, lines: [line] }: Shot): string | undefined {
  const told = text || line?.told || "";
  const [later] = beginsLater.exec(told) ?? [];
  return later ?? (beginsElsewhere.test(told) ? "" : undefined);
}

/** What is seen through a window is a picture of its own, if it isn't rain or snow: "窗外放烟花". */
const outOfWindow = /[，。]窗外(?:[是有]|正在?)?(?=[^，。！？\n]{2})(?![^，。！？\n]*[雨雪])/g;

/** "……" is a silence, which is only seen. */
const canBeSaid = (words: string) => /[\p{Script=Han}A-Za-z\d]/u.test(words);

/** Before a line: "推开门，", "（端着咖啡走来）", "拿着口红对镜头说" and whatever is long and no way to speak. */
const deeds =
  /，|（.{4,}）|[着在](?![^，]{0,8}(?:镜头|大家))[^：说问喊道叫]{2,}[说问喊道叫：]|^[^：（]{6,}(?<![说问喊道叫])：$/;

/** How somebody speaks, at the end of what they do. */
const saying = /(?:，(?:[^，]{0,8}[跟对向和][^，]{1,4}|[^，]{0,2})[说问喊道叫]+|[说问喊道叫]*)：?$/;

function readShot(part: string): Shot {
  const text = part
    .replace(marked, "")
    // "画面：" and "产品名称：" are no part of what is seen.
    .replace(/^\s*([^，。：“\n]{2,6})：/, (told, name: string) =>
      isLabel(name) && !isNarrator(name) ? "" : told,
    )
    .replace(/^(?:（([^）]*)）)?：?/, (_, view = "") =>
      /^(?:\d+\s*[秒s])?$/.test(view) ? "" : `${view}。`,
    );
  const lines: Line[] = [];
  const happens = text.replace(speech, (told, ...quoted: (string | undefined)[]) => {
    const words = quoted.slice(0, 4).find(Boolean) ?? "";
    const [before = ""] = told.split("“");
    const isWritten = Boolean(quoted[3]);
    if (canBeSaid(words))
      lines.push({ words, told: told.replace(`“${words}”`, ""), ...(isWritten && { isWritten }) });
    // A sign is a part of the picture, and letters over it are not.
    if (isWritten) return /[文大]字|字幕|标[题语]|打出|出现/.test(told) ? "" : told;
    if (!canBeSaid(words)) return told;
    // "女生说" only tells whose line it is; "女生推开门，说" happens as well.
    return deeds.test(before) ? before.replace(/[（）]/g, "").replace(saying, "。") : "";
  });
  return {
    text: /[\p{L}\p{N}]/u.test(happens) ? happens.trim().replace(/^，/, "") : "",
    lines,
  };
}

const isEmpty = ({ text, lines }: Shot) => !/\p{Script=Han}|\w/u.test(text) && lines.length === 0;

/** What is said after a shot belongs to it, and what a film is called to its first one. */
function joined(shots: Shot[]): Shot[] {
  const whole: Shot[] = [];
  for (const shot of shots) {
    const before = whole.at(-1);
    if (isEmpty(shot)) continue;
    // "“快走！”侍卫跑进来。" tells after the line who said it.
    const isCalled = whole.length === 1 && before?.text === "" && before.lines.every(isLoose);
    // What a shop tells of itself is not read while someone speaks.
    const isPost = shot.lines.every(isPosted) && !before?.lines.every(isPosted);
    if (before && shot.text === "" && !isPost && laterIn(shot) === undefined)
      before.lines.push(...shot.lines);
    else if (isCalled) whole[0] = { ...shot, lines: [...before.lines, ...shot.lines] };
    else whole.push(shot);
  }
  return whole;
}

const isPosted = (line: Line) => line.isWritten === true;

const isLoose = ({ isWritten, told }: Line) => isWritten || told === "";
