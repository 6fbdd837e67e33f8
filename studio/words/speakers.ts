import { cut } from "./cut";
import { isNameShaped, isSomeone } from "./names";

/** "沈孤鸿：你来了。" and "人物：沈孤鸿（剑客）" name people, "时间：清晨" doesn't. */
const labelled = /^\s*([\p{L}·]{2,5})(?:[（(][^）)\n]*[）)])?[：:]/gmu;
const labels =
  /^(?:场景|镜头|时间|地点|人物|角色|画面|旁白|字幕|音乐|台词|背景|标题|主题|风格|动作|特写|近景|中景|远景|全景|结尾|开头|片名|道具|服装|剧情|故事|梗概|简介|内容|产品|商品|品牌|要求|用途|时长|色调|配乐)/;

/** What a script calls a part of itself, and nobody. */
export const isLabel = (name: string) =>
  labels.test(name) || (!/^[小阿老]..?$/.test(name) && cut(name).at(-1)?.meaning?.kind === "idea");

/** Whether a line may stand behind this name: "林晓", "醉酒的男人", but not "三大优势". */
export function canSpeak(name: string): boolean {
  const last = cut(name).at(-1);
  const isNamed = last?.text === name ? last.tag === "nr" : isNameShaped(name);
  return isNarrator(name) || (!isLabel(name) && (isNamed || last?.meaning?.kind === "person"));
}

/** Who speaks without being seen. */
export const isNarrator = (name: string) => /^(?:旁白|画外音|独白|解说)/.test(name);

const speaker =
  /(?<=^|[，。！？”\s])(?:[A-Za-z]{2,12}|\p{Script=Han}{2,4}?)(?=(?:[小大低轻]声)?[说问答喊][：，])/gmu;

/** Whoever has a line in a script or a story: "沈孤鸿：你来了", "HR问". */
export function speakersIn(text: string): string[] {
  const labelledNames = [...text.matchAll(labelled)].flatMap(([, name = ""]) =>
    isLabel(name) ||
    /[说道问答喊笑叫]$/.test(name) ||
    (cut(name).some(isSomeone) && !numbered.test(name)) ||
    tellsDeed(name)
      ? []
      : [name],
  );
  const others = (text.match(speaker) ?? []).filter((name) => {
    const [piece, ...more] = cut(name);
    return more.length === 0 && !piece?.meaning && /^(?:n|eng)/.test(piece?.tag ?? "");
  });
  return [...labelledNames, ...others];
}

/** "闺蜜A" and "路人乙" are one of several. */
export const numbered = /[A-Z\d甲乙丙丁]$/;

/** "李想低头：" names 李想 only. */
const tellsDeed = (name: string) =>
  cut(name).some(({ text, meaning }) => text.length > 1 && meaning?.kind === "act");
