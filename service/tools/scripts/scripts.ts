import * as v from "valibot";
import { reader, text, wholeNumber } from "@/core/records";
import { homeTools } from "@/home/tools";
import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { secondsToTell, unplayable } from "../../../studio/studio";
import type { Family, Tool, Workshop } from "../../orders/family";
import { catalogue } from "../../orders/offers";
import type { TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { scriptIn } from "../commerce/screenplay";
import { findPicture, preset } from "../videos/usedPictures";
import { demandPossible } from "../wishes";
import { writeDrama } from "./drama";
import { writeOffer, writeTurn, writeVisit } from "./goodsScripts";
import { type Subject, subjectOf } from "./subject";

const readRequest = reader(
  v.object({
    model: v.string(),
    topic: v.optional(v.pipe(text(1000), v.trim()), ""),
    templateId: v.optional(wholeNumber(1)),
    preset: v.optional(preset),
    referenceId: v.optional(wholeNumber(1)),
    videoContext: v.optional(
      v.strictObject({
        duration: wholeNumber(1, 600),
        resolution: v.picklist(["480p", "720p", "1080p"]),
        ratio: v.picklist(["16:9", "9:16", "21:9", "1:1", "4:3", "3:4", "2:3", "3:2"]),
      }),
    ),
  }),
  "文案内容无法读取，请核对主题和图片",
);
type Request = ReturnType<typeof readRequest>;

interface Writing {
  model: { id: string; name: string };
  points: number;
  /** Writes for a film of so many seconds. */
  write(subject: Subject, seconds: number, seed: number): string;
}

const seeing = { model: { id: "qwen3-vl-plus", name: "看图写剧本" }, points: 3 };

const writings: Record<405 | 348 | 417 | 418, Writing> = {
  405: {
    model: { id: "qwen-plus", name: "短剧编剧" },
    points: 2,
    write: ({ words }, ...film) => writeDrama(words, ...film),
  },
  348: { ...seeing, write: writeOffer },
  417: { ...seeing, write: writeVisit },
  418: { ...seeing, write: writeTurn },
};

const usualLength = 15;

type Profile = keyof typeof writings;

/** So many stories are thought of, should the first ones have something in them that no film shows. */
const most = 6;

/** How long the film after a script takes: for some of them a voice tells what nobody says. */
const secondsFor = (profileId: Profile, text: string) =>
  Math.ceil(secondsToTell(profileId === 348 || profileId === 417 ? scriptIn(text) : text));

/** Writes what can be filmed in its time, or else tells what a film would lack. */
function writeFilm(profileId: Profile, subject: Subject, seconds: number, seed: number) {
  let turn = 0;
  const next = () => {
    const text = writings[profileId].write(subject, seconds, seed + turn++);
    const missing = unplayable(text, profileId !== 405);
    return { text, missing, isGood: !missing && secondsFor(profileId, text) <= seconds };
  };
  const usual = next();
  let found = usual;
  while (!found.isGood && turn < most) found = next();
  return found.isGood ? found : usual;
}

const tool = (profileId: Profile): Tool => ({
  name: { profileId },
  title: `${homeTools[profileId].title}文案`,
  async readOrder(fields, workshop) {
    const { model, points } = writings[profileId];
    const { templateId, topic, videoContext, ...request } = readRequest(fields);
    if (request.model !== model.id) refuse(409, "所选文案模型已下架，请重新打开");
    const isOfTool = ({ id, insId }: { id: number; insId: number }) =>
      id === templateId && insId === profileId;
    if (templateId !== undefined && !orlimTemplateData.rows.some(isOfTool))
      refuse(400, "同款模板已下架，请重新选择");
    const picture = profileId === 405 ? undefined : await pictureOf(request, workshop);
    if (!picture && topic === "") refuse(400, "请输入短剧主题");
    // What nothing can be told of is refused before it has a price.
    if (!picture)
      demandPossible(writeFilm(profileId, { words: topic, colour: "" }, usualLength, 0).missing);
    const terms = {
      ...(templateId !== undefined && { templateId }),
      model: model.id,
      topic: picture ? "" : topic,
      ...(videoContext && { videoContext }),
      ...(picture && { reference: picture.record }),
    };
    return {
      prices: [{ points, bucket: "basic" }],
      prompt: topic,
      files: picture?.file ? [picture.file] : [],
      quote: { ...terms, pricingVersion: "2026-12" },
      record: { ...terms, points, bucket: "basic" },
      proof: "varied",
      async make(seed) {
        const subject = picture ? await subjectOf(picture, workshop) : { words: topic, colour: "" };
        const seconds = videoContext?.duration ?? usualLength;
        return { text: writeFilm(profileId, subject, seconds, seed).text };
      },
    };
  },
});

function pictureOf(
  { preset, referenceId }: Pick<Request, "preset" | "referenceId">,
  workshop: Workshop,
) {
  if (preset) return findPicture({ preset }, workshop);
  if (referenceId) return findPicture({ fileId: referenceId }, workshop);
  return refuse(400, "请先选择图片");
}

/** Whoever sends a script again that is still being written waits for it. */
function recordOf({ task, status, quote }: TaskReading) {
  const isOver = status === "completed" || status === "failed";
  const messages = { completed: "文案已生成", failed: task.message };
  return {
    ...JSON.parse(task.tool),
    teamId: task.teamId,
    requestId: task.requestId,
    ...quote?.record,
    status: isOver ? status : "unconfirmed",
    retryable: !isOver,
    content: status === "completed" ? task.text : "",
    message: isOver ? messages[status] : "文案正在创作，请稍后核对",
  };
}

export const scripts: Family = {
  path: "mobile/creation-script",
  noun: "文案",
  failsUnpaid: true,
  answersWithResult: true,
  tools: [tool(405), tool(348), tool(417), tool(418)],
  offers: [
    catalogue(({ name }) => ({
      items: Object.entries(writings).flatMap(([id, { model }]) =>
        id === String(name.profileId) ? model : [],
      ),
      videoContextSupported: true,
      templateIdSupported: true,
    })),
  ],
  recordOf,
  words: { fileGone: "参考图片已被删除，请重新选图后生成。" },
};
