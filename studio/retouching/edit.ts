import type { Canvas } from "@napi-rs/canvas";
import { sharesOf } from "../photos/mask";
import { subjectOn } from "../photos/subject";
import { styles } from "../picture/styles";
import { Impossible } from "../refusal";
import { css, tone } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { copyOf, type Picture } from "../renderer/paint";
import { erase, letter } from "../translating/lettering";
import { textOn } from "../translating/textOn";
import type { Draws, Kind, Tint } from "../words/meanings";
import { readWish, type Word } from "../words/readWish";
import { takeAway } from "./away";
import { dye } from "./colours";
import { slim, smile, smooth } from "./faces";
import { asFigurine, blurred, plain, replaceGround, sceneOf } from "./ground";
import { cartoon, paintAround, watercolour } from "./hands";
import { asIdentity } from "./identity";
import { fall, relight, type SeasonName, tune, turnTo } from "./light";
import { repair } from "./repair";
import { sharpen } from "./sharpen";
import { replaceSky } from "./sky";
import { demandPart } from "./worn";

/** Makes the photo as it is wished. */
type Step = () => Canvas | Promise<Canvas>;

/** One thing that is asked for: "把背景换成海边". */
interface Clause {
  text: string;
  words: readonly Word[];
}

/** Says whether a clause asks for it; then it looks whether the photo allows it. */
type Operation = (clause: Clause, photo: Canvas) => Step | undefined | Promise<Step>;

const of = ({ words }: Clause, ...kinds: Kind[]) =>
  words.find(({ kind }) => kind && kinds.includes(kind));
const drawn = <Name extends keyof Draws>({ words }: Clause, name: Name): Draws[Name] | undefined =>
  words.findLast(({ draws }) => draws[name] !== undefined)?.draws[name];

/** Whether it speaks of the photo, and not of one thing on it: "把衣服换成冬天的" wants no snow. */
const isWhole = (clause: Clause) =>
  !of(clause, "clothing", "hair", "body", "thing", "animal", "food");

const changed =
  (photo: Canvas, change: () => void): Step =>
  () => {
    change();
    return photo;
  };

const isIdentity = /证件照|[一两二1-2]寸照|签证照/;

const removing = /去掉|去除|消除|移除|删除|删掉|擦除|擦掉|抹掉|抹去|清除|移走|拿掉|不要/;

/** All that can be done to a photo in words; the first that a clause asks for is done. */
const operations: readonly Operation[] = [
  (clause, photo) =>
    isIdentity.test(clause.text) ? asIdentity(photo, wallOf(tintOf(clause))) : undefined,
  // "把文字改成“小满咖啡”"
  ({ text }, photo) => {
    const words = text.match(/[“"「『]([^”"」』]+)[”"」』]/)?.[1];
    if (words && /加|写上|添/.test(text)) return changed(photo, () => caption(photo, words));
    return words && /字|招牌|标题|店名/.test(text) ? rewrite(photo, words) : undefined;
  },
  ({ text }, photo) => {
    if (!removing.test(text)) return undefined;
    if (/水印|文字|字幕|logo|日期|字$/i.test(text)) return rewrite(photo);
    if (/划痕|折痕|污渍|灰尘/.test(text)) return () => repair(photo);
    return /痘|斑|皱纹|瑕疵/.test(text) ? changed(photo, smooth(photo)) : undefined;
  },
  ({ text }, photo) => {
    const phrase = removedIn(text);
    return !phrase || /背景(?:颜?色)?[都全部给]*$/.test(phrase)
      ? undefined
      : takeAway(photo, phrase);
  },
  ({ text }, photo) =>
    /手办|公仔|玩偶|摆件/.test(text) ? changed(photo, asFigurine(photo)) : undefined,
  ({ text }, photo) =>
    /背景|底/.test(text) && /虚化|模糊|失焦/.test(text)
      ? changed(photo, replaceGround(photo, blurred))
      : undefined,
  (clause, photo) => {
    const isMoved = /[放站坐移带换P]到|放在|站在|来到/.test(clause.text) && of(clause, "place");
    if (!/背景(?![里中上])|底色|[白红蓝灰黑]底/.test(clause.text) && !isMoved) return undefined;
    const tint = tintOf(clause);
    const isPlace = clause.words.some(({ draws }) => draws.setting ?? draws.mood ?? draws.room);
    if (removing.test(clause.text) || (tint !== undefined && !of(clause, "place")))
      return changed(photo, replaceGround(photo, plain(wallOf(tint))));
    return isPlace ? changed(photo, replaceGround(photo, sceneOf(clause.text))) : undefined;
  },
  (clause, photo) =>
    /清晰|清楚|高清|锐化|画质/.test(clause.text) ||
    (/放大|变大/.test(clause.text) && isWhole(clause) && !of(clause, "person"))
      ? () => sharpen(photo)
      : undefined,
  ({ text }, photo) => (/修复|划痕|折痕|老照片翻新/.test(text) ? () => repair(photo) : undefined),
  ({ text }, photo) =>
    /翻转|镜像|转向|另一边/.test(text) ? changed(photo, () => flip(photo)) : undefined,
  ({ text }, photo) =>
    /磨皮|美颜|美白|祛痘|皮肤.*[好白滑嫩腻]/.test(text) ? changed(photo, smooth(photo)) : undefined,
  ({ text }, photo) =>
    /瘦脸|脸.*[瘦小]|小脸/.test(text) ? changed(photo, slim(photo)) : undefined,
  // "清新" is a feeling as well, but of the photo.
  (clause, photo) =>
    drawn(clause, "smile") && /笑|表情|开心|高兴/.test(clause.text)
      ? changed(photo, smile(photo))
      : undefined,
  (clause, photo) => {
    const tint = drawn(clause, "tint");
    const [worn, ...others] = clause.words.filter(
      ({ kind }) => kind === "hair" || kind === "clothing",
    );
    // "把上衣换成白色衬衫" wants more than a colour.
    if (
      tint === undefined ||
      !worn ||
      others.length > 0 ||
      /[帽鞋靴裤袜包镜巾]|手套/.test(worn.text)
    )
      return undefined;
    const part = demandPart(photo, worn.kind === "hair" ? "hair" : "clothes");
    return changed(photo, () => {
      // The ground between curls stays as it is.
      const someone = worn.kind === "hair" ? subjectOn(photo) : undefined;
      const cover = someone && sharesOf(someone, photo);
      dye(photo, cover ? part.map((share, dot) => share * cover[dot]!) : part, tint);
    });
  },
  (clause, photo) => {
    if (!isWhole(clause)) return undefined;
    const [style, look] = [drawn(clause, "style"), drawn(clause, "look")];
    if (look === "wash" || look === "crayon") return changed(photo, () => watercolour(photo));
    if (look === "anime" || look === "meadow") return changed(photo, () => cartoon(photo));
    return style && changed(photo, () => paintAround(photo, styles[style]));
  },
  (clause, photo) => {
    const season = isWhole(clause) && of(clause, "season")?.text.match(/[春夏秋冬]/)?.[0];
    return season ? changed(photo, () => turnTo(photo, seasonOf[season]!)) : undefined;
  },
  (clause, photo) => {
    const weather = isWhole(clause) ? drawn(clause, "weather") : undefined;
    if (weather === "snow") return changed(photo, () => turnTo(photo, "winter"));
    if (weather !== "rain") return undefined;
    return changed(photo, () => {
      relight(photo, "rain");
      fall(photo, "rain");
    });
  },
  (clause, photo) => {
    const mood = drawn(clause, "mood");
    if (!mood || !/天空|天上|云/.test(clause.text)) return undefined;
    return changed(photo, replaceSky(photo, mood === "dusk" ? "golden" : mood));
  },
  (clause, photo) => {
    const hour = /夜景/.test(clause.text) ? "night" : of(clause, "hour") && drawn(clause, "mood");
    const mood = isWhole(clause) && hour;
    return mood ? changed(photo, () => relight(photo, mood)) : undefined;
  },
  (clause, photo) => {
    const tuned = isWhole(clause) && tunings.find(([words]) => words.test(clause.text))?.[1];
    return tuned ? changed(photo, () => tune(photo, tuned)) : undefined;
  },
];

const seasonOf: Record<string, SeasonName | undefined> = {
  春: "spring",
  夏: "summer",
  秋: "autumn",
  冬: "winter",
};

const tunings: readonly (readonly [RegExp, Parameters<typeof tune>[1]])[] = [
  [/鲜艳|饱和|亮丽/, { colour: 1.4 }],
  [/暖/, { warm: 1.08 }],
  [/冷/, { warm: 0.93 }],
  [/电影/, { light: 0.9, colour: 1.15, warm: 1.05 }],
  [/清新|日系/, { light: 1.3, colour: 0.85, warm: 0.98 }],
  [/[变调提]?亮|明亮|曝光/, { light: "more" }],
  [/[变调]?暗/, { light: 0.72 }],
];

/** What is to go: "狗" in "把狗去掉" and in "去掉狗，补上草地". */
function removedIn(text: string): string | undefined {
  if (!removing.test(text)) return undefined;
  const [before = "", after = ""] = text.split(removing);
  const told = before.split(/[把将]/);
  const rest = after.replace(/[让使补].*$|[吧了啊呀]+$/, "");
  return told.length > 1 || rest === "" ? told.at(-1) : rest;
}

/** The colour of a wall: "红色背景" or "红底". */
function tintOf(clause: Clause): Tint | undefined {
  const named = clause.text.match(/([白红蓝灰黑绿粉黄紫橙])底/)?.[1];
  const words = named ? readWish(`${named}色`).words : clause.words;
  return drawn({ text: clause.text, words }, "tint");
}

/** Red walls are deep, as papers want them. */
function wallOf(tint: Tint = "white"): string {
  if (typeof tint !== "number") return css(tone({ white: 1, black: 0.12, grey: 0.75 }[tint], 0, 0));
  return css(tint < 40 ? tone(0.54, 0.21, tint) : tone(0.66, 0.14, tint));
}

/** Puts other words where the largest ones stand, or nothing where any stood. */
async function rewrite(photo: Canvas, words?: string): Promise<Step> {
  const found = [...(await textOn(photo, "chi_sim")), ...(await textOn(photo, "eng"))];
  const [largest] = found.sort((one, other) => other.foot - other.top - (one.foot - one.top));
  if (!largest) throw new Impossible("照片里没有看清文字，请换一张文字更清楚的照片");
  return changed(photo, () => {
    if (words) letter(photo, [{ writing: largest, words }]);
    else erase(photo, found);
  });
}

/** Writes something at the foot of a photo. */
function caption(photo: Canvas, words: string) {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const size = Math.min(width * 0.13, (width * 0.86) / [...words].length);
  pen.save();
  pen.textAlign = "center";
  pen.fillStyle = "#fff";
  pen.shadowColor = "rgba(0,0,0,0.65)";
  pen.shadowBlur = size / 5;
  pen.font = `800 ${size}px ${family("sans", words)}`;
  pen.fillText(words, width / 2, height - size * 0.8);
  pen.restore();
}

function flip(photo: Canvas) {
  const copy = copyOf(photo);
  const pen = photo.getContext("2d");
  pen.save();
  pen.scale(-1, 1);
  pen.drawImage(copy, -photo.width, 0);
  pen.restore();
}

/** What is only to stay as it is asks for nothing. */
const kept = /保持|保留|只留|留下|其[他它余]|不变|不动|协调|自然过渡|补全|(?:不要|别)(?:改|动|变)/;

function clausesOf(text: string): Clause[] {
  // Its ground and its size are one wish.
  if (isIdentity.test(text)) return [{ text, words: readWish(text).words }];
  const clauses = text
    .split(/[，,；;。！!\n]|然后|同时|(?<!合)并且?(?![排列])|再把/)
    .map((clause) => clause.trim())
    .filter((clause) => clause !== "" && !kept.test(clause));
  return clauses.map((clause) => {
    // "油画风格" is known as "油画".
    return { text: clause, words: readWish(clause.replace(/风格|效果|质感/g, " ")).words };
  });
}

async function find(clause: Clause, photo: Canvas): Promise<Step> {
  for (const operation of operations) {
    const step = await operation(clause, photo);
    if (step) return step;
  }
  throw new Impossible(
    `还不会“${clause.text.slice(0, 24)}”，可以试试换背景、去掉路人、改季节、改光线、给衣服或头发换颜色、变清晰`,
  );
}

/** Reads an instruction, and says no if a part of it can't be done on this photo. */
export async function edit(original: Picture, text: string): Promise<() => Promise<Canvas>> {
  const photo = copyOf(original);
  const [first, ...others] = clausesOf(text);
  if (!first) throw new Impossible("请说说想怎么改这张照片，例如“把背景换成海边”");
  const begin = await find(first, photo);
  for (const clause of others) await find(clause, photo);
  return async () => {
    let picture = await begin();
    for (const clause of others) picture = await (await find(clause, picture))();
    return picture;
  };
}
