import type { clipDurations, clipPackagingLevels } from "@/desktop/clips/clipOptions";
import { type ClipInput, readClipInput } from "@/desktop/clips/clipRequest";
import type { Painter } from "../../../studio/studio";
import { captionsOf } from "../../films/captions";
import { lengthen, lengthOf } from "../../films/recording";
import { readInput } from "../../operations";
import { refusalIn } from "../../refusal";
import { isWrittenIn } from "../../tools/languages";
import { subjectOfSpeech, writeSpeeches } from "../../tools/speech/writeSpeech";
import type { Asset } from "../computer/assets";
import type { ReadMedium } from "../computer/sampleMedia";
import { voices } from "../computer/voices";
import type { Desktop } from "../desktop";
import type { Asker, Capability, Work } from "./capabilities";

/** In seconds: the shortest and the longest that a clip may be, and what is aimed at if anything. */
const lengths: Record<(typeof clipDurations)[number], [number, number, number?]> = {
  自动: [0, 180],
  小于15秒: [0, 15, 12],
  "15-30秒": [15, 30, 23],
  "30-45秒": [30, 45, 38],
  "45-60秒": [45, 60, 52],
  "60-90秒": [60, 90, 75],
  "90-120秒": [90, 120, 105],
};

/** How long one picture stays, how it gives way to the next, and whether there is music. */
const looks: Record<
  (typeof clipPackagingLevels)[number],
  { stay: number; enters: "cut" | "fade" | "flash"; hasMusic: boolean; label: string }
> = {
  不包装: { stay: 3.5, enters: "cut", hasMusic: false, label: "直接剪切" },
  少量: { stay: 3.2, enters: "fade", hasMusic: false, label: "淡入转场" },
  中度: { stay: 2.8, enters: "fade", hasMusic: true, label: "淡入转场与背景音乐" },
  丰富: { stay: 2.2, enters: "flash", hasMusic: true, label: "快节奏闪白转场与背景音乐" },
};

/** Signs that are spoken in a second, and how much faster or slower they may be. */
const pace = 3.7;
const slowest = 0.8;
const fastest = 1.5;
/** How much of a clip is spoken at least. */
const spokenShare = 0.85;
/** Points for each step. */
const prices = { copy: 1, voice: 1, film: 2, music: 1 };
const size = { width: 720, height: 1280 };

const signsIn = (text: string) => text.replace(/[^\p{L}\p{N}]/gu, "").length;

interface Parts {
  desktop: Desktop;
  readMedium: ReadMedium;
  painter: Painter;
}

/** Cuts short films from the media of a project, and speaks to them. */
export function createClips({ desktop, readMedium, painter }: Parts): Capability {
  const { projects, assets } = desktop;

  /** In the order in which they were chosen. */
  function mediaOf({ projectId, assetIds }: ClipInput): Asset[] {
    const known = new Map(assets.ofProject(projectId).map((asset) => [asset.id, asset]));
    return assetIds.flatMap((id) => known.get(id) ?? []);
  }

  function missingFor({ accountId, teamId }: Asker, input: ClipInput): string[] {
    const { projectId, assetIds, voiceId } = input;
    const project = projects.find(projectId);
    const isOpen = project?.teamId === teamId && projects.mayReach(accountId, project);
    const lost = assetIds.length - mediaOf(input).length;
    return [
      isOpen ? "" : "原项目已不可用，请重新选择项目。",
      lost > 0 ? `有 ${lost} 份素材已不在项目里，请重新选择素材。` : "",
      voices.some(({ id }) => id === voiceId) ? "" : "所选音色已不可用，请重新选择音色。",
      problemWithCopy(input),
    ].filter((line) => line !== "");
  }

  return {
    plan(asker, given) {
      const input = readInput(readClipInput, given);
      const { count, projectId, voiceId, prompt, parameters } = input;
      const { copyMode, duration, packaging, language } = parameters;
      const films = mediaOf(input).filter(({ kind }) => kind === "video").length;
      const { hasMusic, label } = looks[packaging];
      const missing = missingFor(asker, input);
      // What can't be said yet is planned as if each clip had a text of its own.
      const texts = missing.length > 0 ? [] : textsFor(input);
      const spoken = texts.length || count;
      const basic =
        prices.film * count + spoken * (prices.voice + (copyMode === "brief" ? prices.copy : 0));
      const voice = voices.find(({ id }) => id === voiceId)?.name ?? "未选择";
      return {
        title: titleOf(prompt),
        summary: [
          `项目：${projects.nameOf(projectId)}`,
          `素材：视频 ${films} 份，图片 ${input.assetIds.length - films} 份`,
          ...(copyMode === "brief" ? plannedTexts(texts, count) : ["文案：逐字使用所填内容"]),
          `配音：${voice} · ${language}，配字幕`,
          `剪辑：${count} 条，时长${duration}，${label}`,
        ],
        missing,
        estimate: `预计普通算力 ${basic}，AIGC 算力 ${hasMusic ? prices.music * count : 0}`,
      };
    },

    async carryOut(work) {
      const input = readClipInput(work.input);
      const texts = textsFor(input);
      const films: { name: string; content: Buffer }[] = [];
      for (let place = 0; place < input.count; place += 1) {
        const content = await makeClip(work, input, texts, place);
        const number = input.count > 1 ? ` ${place + 1}` : "";
        films.push({ name: `${work.title}${number}.mp4`, content });
      }
      return { films };
    },
  };

  async function makeClip(
    work: Work,
    input: ClipInput,
    texts: string[],
    place: number,
  ): Promise<Buffer> {
    const { voiceId, count, parameters } = input;
    const { copyMode, duration, packaging } = parameters;
    const number = place + 1;
    const seed = work.seed + place;
    const tell = (share: number) => work.tell((place + share) / count);
    const [shortest, longest] = lengths[duration];
    // Clips that say the same share one text and one voice, and pay for them once.
    const part = (place % texts.length) + 1;
    const text = texts[part - 1] ?? "";

    tell(0);
    const copy =
      copyMode === "exact"
        ? text
        : (
            await work.step({
              name: `copy-${part}`,
              label: `策划文案（第 ${part} 份）`,
              price: { bucket: "basic", points: prices.copy },
              make: async () => Buffer.from(text),
            })
          ).toString();
    tell(0.1);

    const voice = voices.find(({ id }) => id === voiceId)?.name ?? "";
    const usual = { text: copy, voice };
    const { seconds } = captionsOf(String(await painter.draw({ kind: "cues", of: usual })), 12);
    const wanted = Math.min(longest, Math.max(shortest, seconds));
    const speed = Math.min(
      fastest,
      Math.max(slowest, (seconds / wanted) * (seconds > wanted ? 1.03 : 1)),
    );
    const speech = { ...usual, speed };
    const spoken = await work.step({
      name: `voice-${part}`,
      label: `合成配音（第 ${part} 份）`,
      price: { bucket: "basic", points: prices.voice },
      make: async () => lengthen(await painter.draw({ kind: "speech", ...speech }), shortest),
    });
    tell(0.25);

    const { stay, enters, hasMusic } = looks[packaging];
    const whole = lengthOf(spoken);
    const sound = hasMusic
      ? await work.step({
          name: `music-${number}`,
          label: `配背景音乐（第 ${number} 条）`,
          price: { bucket: "aigc", points: prices.music },
          make: () =>
            painter.draw({
              kind: "mix",
              isSpeech: true,
              sounds: [spoken],
              music: { text: "轻快", seed, seconds: whole },
            }),
        })
      : spoken;
    tell(0.35);

    const cues = await painter.draw({ kind: "cues", of: speech });
    return work.step({
      name: `film-${number}`,
      label: `剪辑与合成（第 ${number} 条）`,
      price: { bucket: "basic", points: prices.film },
      async make() {
        const cuttings = await cut(mediaOf(input), whole, stay, place);
        const { captions, said } = captionsOf(String(cues), 12);
        const job = { kind: "montage", ...size, cuttings, sound, captions, said, enters } as const;
        return painter.draw(job, false, (done) => tell(0.35 + 0.65 * done));
      },
    });
  }

  /** Every medium is seen as long as there is time for it. Each clip begins with another one. */
  async function cut(media: Asset[], seconds: number, stay: number, place: number) {
    const count = Math.max(
      Math.ceil(seconds / stay),
      Math.min(media.length, Math.floor(seconds / 1.5)),
      1,
    );
    const part = seconds / count;
    const step = Math.ceil(media.length / 3);
    const chosen = Array.from({ length: count }, (_, index) => {
      const turn = index + place * step;
      return { asset: media[turn % media.length], round: Math.floor(index / media.length) };
    });
    return Promise.all(
      chosen.flatMap(({ asset, round }) =>
        asset
          ? [
              readMedium(asset).then((file) => ({
                file,
                isFilm: asset.kind === "video",
                from: asset.kind === "video" ? round * part : 0,
                seconds: part,
                text: asset.name.replace(/\.\w+$/, ""),
              })),
            ]
          : [],
      ),
    );
  }
}

/** What the clips say, always the same for the same wish: each something else, as far as there is more to say. */
function textsFor({ prompt, count, parameters }: ClipInput): string[] {
  if (parameters.copyMode === "exact") return [prompt];
  const [, , aim] = lengths[parameters.duration];
  return writeSpeeches(prompt, count, aim && aim * pace);
}

/** The texts as they will be spoken, so that nobody pays for words that they haven't read. */
function plannedTexts(texts: string[], count: number): string[] {
  const isShared = texts.length > 0 && texts.length < count;
  return [
    isShared
      ? `文案：这些内容只有 ${texts.length} 种说法，${count} 条共用，文案和配音各收 ${texts.length} 次`
      : "文案：根据要求策划，每条各写一份",
    ...texts.map((text, index) => `第 ${index + 1} 份文案：${text.replace(/\n/g, "")}`),
  ];
}

/** What a user may have to change before anything can be said; empty if nothing. */
function problemWithCopy(input: ClipInput): string {
  const { prompt, parameters } = input;
  const { language, copyMode, duration } = parameters;
  const spoken = language === "英语" ? "英文" : language === "中文" ? "中文" : undefined;
  if (!spoken) return `这台电脑没有${language}配音，请选择中文或英语。`;
  if (copyMode === "brief" && spoken === "英文")
    return "英语文案请自行填写，并选择“逐字使用文案”。";
  if (copyMode === "exact" && !isWrittenIn(spoken, prompt))
    return `所填文案不是${language}，请修改文案或配音语种。`;
  let texts: string[] = [];
  const refusal = refusalIn(() => {
    texts = textsFor(input);
  });
  if (refusal) return refusal;
  const [shortest, longest] = lengths[duration];
  // English has several letters to a syllable.
  const times = texts.map((text) => signsIn(text) / (spoken === "英文" ? pace * 3.6 : pace));
  const [least, most] = [Math.min(...times), Math.max(...times)];
  if (most / fastest > longest)
    return `这段文案约需 ${Math.round(most)} 秒，超过目标时长，请精简文案或改选时长。${
      copyMode === "brief" ? "只想说自己的话，可以选择“逐字使用文案”。" : ""
    }`;
  if (least / slowest < shortest * spokenShare)
    return `这段文案只够说约 ${Math.round(least)} 秒，请补充文案或改选更短的时长。`;
  return "";
}

/** By which the user knows the clip again. */
function titleOf(prompt: string): string {
  const name = subjectOfSpeech(prompt).replace(/^我们?(?:家|店里?|公司)?的|[\\/:*?"<>|\s]/g, "");
  return `${[...name].slice(0, 18).join("")}成片`;
}
