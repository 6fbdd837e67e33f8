/*
 * Prices a film of a finished story, has it made, and tells phones how that order stands.
 * `readOrder` checks the revision and the scenes before it names a price, while the work itself
 * waits in `make`, which gathers pictures, sounds, captions and music into one narration for
 * `draw`. Both steps pass through `partsOf`, so a scene that lacks its picture or recording is
 * refused at pricing and again at making. The record kept with the quote holds the workflow's id
 * and revision, by which `recordOf` and `storyOf` find the story again.
 */
import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { reader } from "@/core/records";
import { homeTools } from "@/home/tools";
import type { JobOf } from "../../../studio/studio";
import { trackTune } from "../../assets/trackTune";
import { captionsOf, silentCaptions } from "../../films/captions";
import type { Family, Tool } from "../../orders/family";
import type { Offer } from "../../orders/offers";
import type { TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { type NovelParts, readStageRequest, stageWish } from "./drawings";
import { itemsOf, madeFor } from "./items";
import { optionsFor } from "./options";
import { frameOf } from "./wishes";
import { hashOf, type Workflow } from "./workflows";

type Film = JobOf<"film">;
type Narration = NonNullable<Film["narration"]>;

const readWish = reader(v.object(stageWish), "合成内容无法读取，请重新核价");

/** What a film costs, and each of its scenes. */
const points = { film: 10, scene: 1 };

/** Puts the pictures, recordings and music of a story together. */
export function novelFilms({ library, media, workflows, results, stages }: NovelParts): Family {
  /** What each scene is made of, if everything is there. */
  function partsOf(workflow: Workflow) {
    const found = results.all(workflow);
    return itemsOf(workflow, "scenes").map((item, index) => {
      const { picture, recording } = madeFor(item, found);
      // A scene without speech needs only its picture. `madeFor` matches by the hash of the wish,
      // so a recording made for an earlier wish no longer counts here.
      const isReady = picture?.fileId && (!item.speech || recording);
      if (!isReady) refuse(409, "请先完成全部分镜的绘制与配音，再合成视频");
      // `itemsOf` maps the same list in the same order, so the index leads back to the item's own
      // scene.
      const text = workflow.plan.sceneList[index]?.originalText ?? "";
      return { item, fileId: picture.fileId ?? 0, recording, text };
    });
  }

  async function narrationOf(workflow: Workflow): Promise<Narration> {
    const { composition } = workflow;
    const { high, size } = frameOf(workflow);
    const letters = lettersOf(workflow, high);
    // Counts a letter as wide as it is high and leaves a tenth of the width free. At a letter size
    // of 0.05 in a frame of 1080 by 1920, 972 / 96 is 10.125, so 10 letters fit.
    const perLine = letters ? Math.floor((size.width * 0.9) / (letters.size * size.height)) : 0;
    // `partsOf` checks all scenes before the first file is read. The reads then run side by side,
    // and `Promise.all` below keeps the scenes in order.
    const parts = partsOf(workflow).map(async ({ item, fileId, recording, text }) => {
      // Needed even when no captions are shown, because the length of the scene comes from here
      // too.
      const told = recording ? captionsOf(recording.cues, perLine) : silentCaptions(text, perLine);
      return {
        picture: await readFile(library.file(workflow.teamId, fileId).path),
        text: item.picture.text,
        seconds: told.seconds,
        captions: letters ? told.captions : [],
        ...(recording && { sound: await readFile(media.pathOf(recording.content)) }),
      };
    });
    const { tracks } = optionsFor(workflow.source);
    // An id that no track of the tab has leaves out both the music and its volume.
    const track = tracks.find(({ id }) => id === composition.bgmId);
    // Where nobody speaks, the music has nobody to stay behind.
    const isTold = workflow.audio.mode !== "none";
    // The root lifts volumes between 0 and 1 and leaves both ends alone: 0.25 becomes 0.5.
    const musicVolume = isTold ? composition.bgmVolume : Math.sqrt(composition.bgmVolume);
    return {
      parts: await Promise.all(parts),
      letters,
      ...(track && { music: trackTune(track), musicVolume }),
    };
  }

  const film: Tool = {
    name: {},
    title: homeTools[339].title,
    readOrder(request, workshop) {
      const { workflowId, requestId, expectedRevision: revision } = readWish(request);
      const { teamId, draw } = workshop;
      const workflow = workflows.open(workshop, workflowId);
      if (workflow.revision !== revision) refuse(409, "故事设置已变化，请重新核对报价");
      // Refuses if anything is missing, and gives the count for the price: five scenes cost 10 + 5
      // × 1 = 15 points.
      const scenes = partsOf(workflow).length;
      // Noted only after the checks, so a refused wish leaves no stage. The reading of a story
      // finds its films through these request ids.
      stages.add(teamId, workflowId, { requestId, kind: "compose", revision });
      return {
        prices: [{ bucket: "aigc", points: points.film + scenes * points.scene }],
        quote: { workflowId, requestId, revision, sourceHash: hashOf(workflow.plan) },
        record: { workflowId, snapshotRevision: revision },
        async make(seed, tell) {
          // Looks up results and files anew for the workflow that was opened at pricing.
          const narration = await narrationOf(workflow);
          const job = { kind: "film", text: "", seed, seconds: 0, narration } as const;
          const content = await draw({ ...job, ...frameOf(workflow).size }, false, tell);
          return { file: { content, type: "mp4" } };
        },
      };
    },
  };

  // `current` turns false once the story has another revision or can't be found. Progress is told
  // in hundredths, so 0.426 becomes 43. Without `done`, only an archive entry can have made the
  // state "rendering", and that counts as 100.
  function recordOf({ task, status, quote, archive, done }: TaskReading) {
    const { teamId, requestId, message } = task;
    const record = readRecord(quote?.record);
    const state = stateOf(status, archive?.status, done);
    return {
      teamId,
      requestId,
      ...record,
      current: workflows.find(teamId, record.workflowId)?.revision === record.snapshotRevision,
      status: state,
      ...(state === "rendering" && { total: 100, completed: Math.round((done ?? 1) * 100) }),
      message: status === "failed" ? message : (archive?.message ?? ""),
      mediaReady: state === "ready",
      ...(state === "ready" && { file: archive?.file?.record }),
    };
  }

  const actions: Offer = ({ post, tasks }) => {
    post("query", readStageRequest, ({ teamId, requestId }) => tasks.read(teamId, requestId));
    // A film that could not be saved is there already, and costs nothing more.
    post("resume", readStageRequest, ({ teamId, requestId }) => tasks.saveAgain(teamId, requestId));
  };

  return {
    path: "mobile/novel-workflows/compose",
    joint: "-",
    noun: "视频",
    tools: [film],
    offers: [actions],
    recordOf,
    failsUnpaid: true,
    takesLong: true,
    storyOf: ({ teamId, record }) => workflows.find(teamId, readRecord(record).workflowId)?.source,
  };
}

const readRecord = reader(
  v.object({ workflowId: v.string(), snapshotRevision: v.number() }),
  "原合成记录无法读取",
);

/**
 * The order decides: a failed task stays failed whatever the archive says, and the archive's own
 * words come before progress. `done` is compared with undefined so that 0 already counts as
 * rendering.
 */
function stateOf(status: TaskReading["status"], archive?: string, done?: number) {
  if (status === "failed") return "failed";
  if (archive === "ready" || archive === "removed") return archive;
  if (archive === "retry") return "interrupted";
  return archive || done !== undefined ? "rendering" : "accepted";
}

/** As "0xFF" and the colour, the catalog names what letters are filled and edged with. */
const colour = (code: string) => `#${code.slice(-6)}`;

/**
 * Gives undefined when no style has the chosen id, and the film then goes without captions. The
 * size is a share of `high`, so 20 of 400 is 0.05, and a colour keeps its last six digits:
 * "0xFFFFAA00" becomes "#FFAA00".
 */
function lettersOf({ source, composition }: Workflow, high: number): Narration["letters"] {
  const { subTitleList } = optionsFor(source);
  const style = subTitleList.find(({ id }) => id === composition.subtitleId);
  return (
    style && {
      fill: colour(style.fontColor),
      edge: colour(style.borderColor),
      size: composition.fontSize / high,
      place: composition.subtitlePosition,
    }
  );
}
