import { analysisVideoLink, type MobileAnalysisResult } from "@/desktop/analysis/analysisRecords";
import {
  type AnalysisInput,
  analysisModes,
  readAnalysisInput,
} from "@/desktop/analysis/analysisRequest";
import { filmTime } from "@/desktop/analysis/scenes";
import type { Painter } from "../../../studio/studio";
import { readInput } from "../../operations";
import { refuse } from "../../refusal";
import type { Asset } from "../computer/assets";
import { isSample, type LendMedium, sampleAt } from "../computer/sampleMedia";
import type { Desktop } from "../desktop";
import type { Capability, Work } from "../tasks/capabilities";
import { versionOf } from "./analyses";
import { type FilmFacts, notedIn, pictureAt, readFilmFacts } from "./filmFacts";
import { mostOf, type Span, scenesOf, within } from "./filmScenes";

/** A film, wherever it comes from. */
type Film = Pick<Asset, "name" | "content" | "durationMs">;

const longestMs = 900_000;
/** Points for each step, for each minute that was begun. */
const price = 1;

interface Parts {
  desktop: Desktop;
  lendMedium: LendMedium;
  painter: Painter;
}

/** Takes films apart: where their scenes begin, what they show, and what is said in them. */
export function createAnalysis({ desktop, lendMedium, painter }: Parts): Capability {
  const { projects, assets } = desktop;

  /** Links are not followed: one of the sample films answers for each. */
  function filmOf({ projectId, assetIds, parameters }: AnalysisInput): Film | undefined {
    const { videoLink } = parameters;
    if (videoLink) return sampleAt(videoLink);
    return assets
      .ofProject(projectId)
      .find(({ id, kind }) => id === assetIds[0] && kind === "video");
  }

  /** Nobody here understands films, so only what the studio has noted of them is told, and paid for. */
  const knownOf = async (film?: Film) =>
    !film || isSample(film)
      ? { isSeen: true, isHeard: film !== undefined }
      : lendMedium(film, notedIn);

  return {
    async plan(_asker, given) {
      const input = readInput(readAnalysisInput, given);
      const { analysisMode, videoLink } = input.parameters;
      if (videoLink) readInput(analysisVideoLink, videoLink);
      const film = filmOf(input);
      const mode = analysisModes.find(({ id }) => id === analysisMode)?.label ?? "";
      const { isSeen, isHeard } = await knownOf(film);
      const steps = ["拆分镜头", isSeen && "理解画面", isHeard && "整理口播"].filter(Boolean);
      const points = videoLink ? 0 : minutesOf(film) * price * steps.length;
      return {
        title: `${titleOf(film)}解析`,
        summary: [
          `项目：${projects.nameOf(input.projectId)}`,
          videoLink
            ? `视频：模拟电脑不读取分享链接，以示例影片《${titleOf(film)}》代替，不收取算力`
            : `视频：${film?.name ?? "未找到"}${film ? ` · ${filmTime(film.durationMs)}` : ""}`,
          `解析方式：${mode.replace(/（.*）/, "")}`,
          `步骤：${steps.join("，")}`,
          ...(isSeen ? [] : ["画面：这台电脑认不出此视频里有什么，只写明显颜色，不收取此项算力"]),
          ...(isHeard ? [] : ["口播：这台电脑听不出此视频里的话，口播留空，不收取此项算力"]),
          `预计普通算力 ${points}，AIGC 算力 0`,
        ],
        missing: missingFor(film),
        estimate: `预计普通算力 ${points}，AIGC 算力 0`,
      };
    },

    async carryOut(work) {
      const input = readAnalysisInput(work.input);
      const film = filmOf(input) ?? refuse(409, "所选视频已不在项目里，请重新选择视频。");
      return { analysis: await takeApart(work, input, film) };
    },
  };

  async function takeApart(work: Work, input: AnalysisInput, film: Film) {
    const { isSeen, isHeard } = await knownOf(film);
    const step = async <T>(
      name: string,
      label: string,
      make: (path: string) => Promise<T>,
      isFree = false,
    ) => {
      const written = await work.step({
        name,
        label,
        // What only stands for the film behind a link costs nothing.
        ...(!isFree &&
          !input.parameters.videoLink && {
            price: { bucket: "basic", points: price * minutesOf(film) },
          }),
        make: async () => Buffer.from(JSON.stringify(await lendMedium(film, make))),
      });
      const made: T = JSON.parse(written.toString());
      return made;
    };
    const facts = await step("scenes", "拆分镜头", (path) =>
      readFilmFacts(path, film.durationMs / 1000),
    );
    const spans = scenesOf(facts, input.parameters.analysisMode);
    work.tell(0.3);
    const readPictures = async (path: string) => {
      const seen: string[] = [];
      for (const span of spans) {
        seen.push(seenIn(facts, span) ?? (await look(path, span)));
        work.tell(0.3 + (0.5 * seen.length) / spans.length);
      }
      return seen;
    };
    const visuals = await step("pictures", "理解画面", readPictures, !isSeen);
    const speeches = isHeard
      ? await step("words", "整理口播", async () => speechesIn(facts, spans))
      : [];
    work.tell(1);
    const scenes = spans.map(({ begins, ends }, index) => {
      const visual = legible(visuals[index] ?? "", 1000);
      return {
        index: index + 1,
        startMs: Math.round(begins * 1000),
        endMs: Math.round(ends * 1000),
        // What was only looked at has no name: scenes would all be called alike.
        name: facts.story ? legible(visual.split(/[，。；]/)[0] ?? "", 20) : "",
        speech: legible(speeches[index] ?? "", 10_000),
        visual,
      };
    });
    return {
      result: resultOf(work, input.projectId, film, scenes),
      film: film.content,
      durationMs: Math.round(facts.length * 1000),
    };
  }

  /** The colour of a picture from the middle of a scene: who or what is there would be a guess. */
  async function look(path: string, { begins, ends }: Span): Promise<string> {
    const photo = await pictureAt(path, (begins + ends) / 2);
    const { colour } = JSON.parse((await painter.draw({ kind: "sight", photo })).toString());
    return colour ? `画面以${colour}为主` : "";
  }
}

function missingFor(film?: Film): string[] {
  if (!film) return ["所选视频已不在项目里，请重新选择视频。"];
  if (film.durationMs > longestMs)
    return [`视频长 ${filmTime(film.durationMs)}，最多解析 15 分钟，请剪短后重新上传。`];
  return [];
}

const titleOf = (film?: Film) => legible(film?.name.replace(/\.\w+$/, "") ?? "", 160) || "视频";
const minutesOf = (film?: Film) => Math.max(1, Math.ceil((film?.durationMs ?? 0) / 60_000));
/** Without signs that phones refuse, and no longer than so much. */
const legible = (text: string, most: number) =>
  text.replace(/[^\P{Cc}\t\n\r]/gu, "").slice(0, most);

/** As phones get it. The numbers are the desktop client's own names for the analysis. */
function resultOf(
  { seed }: Work,
  projectId: string,
  film: Film,
  scenes: MobileAnalysisResult["scenes"],
): MobileAnalysisResult {
  const title = titleOf(film);
  return {
    version: 1,
    projectId,
    sessionId: `9${String(seed).padStart(14, "0")}`,
    analysisJobId: seed + 1,
    analysisVersion: versionOf([projectId, film.content, seed]),
    scriptVersion: versionOf([title, scenes]),
    title,
    scenes,
  };
}

/** The studio notes what its films show; some wishes are mere words in a row. */
function seenIn({ story }: FilmFacts, span: Span): string | undefined {
  const text = mostOf(story?.seen ?? [], span)?.text.trim();
  return text ? text.replace(/\s+/g, "、") : undefined;
}

/** What is said in each scene. */
const speechesIn = ({ story }: FilmFacts, spans: Span[]): string[] =>
  spans.map((span) =>
    within(story?.said ?? [], span)
      .map(({ text }) => text)
      .join(" ")
      .replace(/(?<=[，。！？；…]) /g, ""),
  );
