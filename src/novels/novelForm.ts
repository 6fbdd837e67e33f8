import * as v from "valibot";
import { demand, readBy, reader, text, wholeNumber } from "@/core/records";
import { type NovelMode, type NovelTab, novelFormCatalog } from "./catalog/novelFormCatalog";

/** The entries of the home page that lead to stories. */
export type NovelRoot = keyof typeof novelFormCatalog.profiles;

/** A story and how its film is to be made. Its topic is compared as text, so the order of fields counts. */
export interface NovelForm {
  root: NovelRoot;
  /** The tab, which is a tool of its own to the service. */
  insId: number;
  modeId: number;
  styleId: number;
  content: string;
  proportionId: number;
  /** 0 for a film that nobody speaks in. */
  speakerId: number;
  pitchRate: number;
  speechRate: number;
  /** 0 for none. */
  subtitleId: number;
  subtitlePosition: "top" | "center" | "bottom";
  fontSize: number;
  /** 0 for none. */
  bgmId: number;
  bgmVolume: number;
  /** What the story is to be about, for those who let it be written. */
  storyTitle: string;
  storyContent: string;
}

export const novelVoices = novelFormCatalog.voices;

const isRoot = (root: unknown): root is NovelRoot => root === 339 || root === 404;

export function novelTabs(root: unknown): NovelTab[] {
  demand(isRoot(root), "原故事入口身份无法核验");
  return novelFormCatalog.profiles[root];
}

export function novelTab(root: unknown, insId: unknown): NovelTab {
  const tab = novelTabs(root).find((one) => one.insId === insId);
  demand(tab, "原故事分类与入口不一致");
  return tab;
}

type ModeChoice = Record<"root" | "insId" | "modeId", unknown>;

export function novelConfig({ root, insId, modeId }: ModeChoice): NovelMode {
  const mode = novelTab(root, insId).configList.find(({ id }) => id === modeId);
  demand(mode, "原故事模式与分类不一致");
  return mode;
}

type MusicChoice = Pick<NovelForm, "root" | "insId" | "bgmId">;

export const novelMusic = ({ root, insId, bgmId }: MusicChoice) =>
  novelTab(root, insId)
    .music.flatMap(({ bgmList }) => bgmList)
    .find(({ id }) => id === bgmId);

export const novelVoice = (speakerId: unknown) => novelVoices.find(({ id }) => id === speakerId);

/** The catalog sees to it that each list has a first row. */
const firstOf = <Row extends { id: number }>(rows: Row[]) => rows[0]?.id ?? 0;

export function defaultNovelForm(
  root: NovelRoot,
  insId = root === 404 ? 415 : 340,
  content = "",
): NovelForm {
  const { configList, music } = novelTab(root, insId);
  const modeId = firstOf(configList);
  const { styleList, proportionList, subTitleList } = novelConfig({ root, insId, modeId });
  return {
    root,
    insId,
    modeId,
    styleId: firstOf(styleList),
    content,
    proportionId: firstOf(proportionList),
    speakerId: 106,
    pitchRate: 0,
    speechRate: 1,
    subtitleId: firstOf(subTitleList),
    subtitlePosition: "bottom",
    fontSize: proportionList[0]?.defaultFontSize ?? 15,
    bgmId: firstOf(music[0]?.bgmList ?? []),
    bgmVolume: 0.3,
    storyTitle: "",
    storyContent: "",
  };
}

/** Only the text stays. */
export const switchNovelTab = ({ root, content }: NovelForm, insId: number): NovelForm =>
  defaultNovelForm(root, insId, content);

export function switchNovelMode(form: NovelForm, modeId: number): NovelForm {
  const { styleList } = novelConfig({ ...form, modeId });
  return { ...form, modeId, styleId: firstOf(styleList) };
}

export function novelRatio(form: NovelForm, proportionId: number): NovelForm {
  const proportion = novelConfig(form).proportionList.find(({ id }) => id === proportionId);
  demand(proportion, "屏幕尺寸与当前故事分类不一致");
  return { ...form, proportionId, fontSize: proportion.defaultFontSize };
}

const between = (least: number, most: number) =>
  v.pipe(v.number(), v.finite(), v.minValue(least), v.maxValue(most));
const among = (rows: { id: number }[]) =>
  v.pipe(
    v.number(),
    v.check((id) => rows.some((row) => row.id === id)),
  );
const amongOrNone = (rows: { id: number }[]) => among([...rows, { id: 0 }]);

const readChoice = reader(
  v.looseObject({ root: v.unknown(), insId: v.unknown(), modeId: v.unknown() }),
  "原故事草稿不属于当前入口",
);

/** Rebuilds a stored form of this entry; `longest` is how long its text may be, if not as the mode says. */
export function readNovelForm(value: unknown, root: NovelRoot, longest?: number): NovelForm {
  const choice = readChoice(value);
  demand(choice.root === root, "原故事草稿不属于当前入口");
  const mode = novelConfig(choice);
  const tab = novelTab(root, choice.insId);
  const form = v.object({
    root: readBy(() => root),
    insId: readBy(() => tab.insId),
    modeId: readBy(() => mode.id),
    styleId: among(mode.styleList),
    content: text(longest ?? mode.maxToken),
    proportionId: among(mode.proportionList),
    speakerId: amongOrNone(novelVoices),
    pitchRate: between(-500, 500),
    speechRate: between(0.5, 2),
    subtitleId: amongOrNone(mode.subTitleList),
    subtitlePosition: v.picklist(["top", "center", "bottom"]),
    fontSize: wholeNumber(5, 40),
    bgmId: amongOrNone(tab.music.flatMap(({ bgmList }) => bgmList)),
    bgmVolume: between(0, 1),
    storyTitle: text(500),
    storyContent: text(2000),
  });
  return reader(form, "原故事草稿的字段或选项无法核验")(value);
}
