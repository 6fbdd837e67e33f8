import { spawn } from "node:child_process";
import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { reader, uuid, wholeNumber } from "@/core/records";
import { cutoutTool } from "@/pictures/cutout/cutoutTool";
import { ffmpeg } from "../../../studio/studio";
import { idNumber } from "../../operations";
import type { Family, Tool } from "../../orders/family";
import { closing, hiding, history, type Offer } from "../../orders/offers";
import { savedRecord } from "../../orders/savedRecord";
import type { TaskReading } from "../../orders/taskReadings";
import { fingerprint, usedFile } from "../../orders/usedFile";
import { sha256Of } from "../../sha256";
import { demandRetouchable, retouched } from "./changes";

const { profileId, title } = cutoutTool;
const models = {
  human: "clipseg-rd64-refined",
  product: "clipseg-rd64-refined",
  general: "u2netp",
};

/** What of a photo each mode keeps. */
const kept = { human: "people", product: "goods", general: "all" } as const;

const readRequest = reader(
  v.object({
    requestId: uuid,
    fileId: wholeNumber(1),
    mode: v.picklist(["human", "product", "general"]),
  }),
  "抠图内容无法读取，请核对照片和模式",
);

/** How many dots of a picture are clear. */
async function clearDots(picture: Uint8Array): Promise<number> {
  const options = "-v error -i pipe:0 -vf alphaextract -f rawvideo -pix_fmt gray pipe:1";
  const { stdin, stdout } = spawn(ffmpeg, options.split(" "), {
    stdio: ["pipe", "pipe", "ignore"],
  });
  stdin.end(picture);
  let count = 0;
  for await (const part of stdout) for (const dot of part) if (dot === 0) count += 1;
  return count;
}

const tool: Tool = {
  name: { profileId },
  title,
  async readOrder(fields, workshop) {
    const { requestId, fileId, mode } = readRequest(fields);
    const photo = usedFile(workshop, fileId, "照片");
    const { width, height } = photo;
    const change = { kind: "cutout", kept: kept[mode] } as const;
    await demandRetouchable(workshop, photo, change);
    const model = models[mode];
    const binding = {
      source: { ...fingerprint("image", photo), width, height },
      mode,
      runtime: { model, fingerprint: sha256Of(model) },
      points: 0,
      bucket: "basic",
      billing: "own-local-tool",
    };
    return {
      prices: [{ points: 0, bucket: "basic" }],
      files: [photo],
      quote: { requestId, ...binding },
      record: binding,
      proof: "certain",
      async make() {
        const content = await workshop.draw(retouched(await readFile(photo.path), change));
        const text = JSON.stringify({ transparentPixels: await clearDots(content) });
        return { file: { content, type: "png" }, text };
      },
    };
  },
};

function recordOf(reading: TaskReading) {
  const { status, archive, task } = reading;
  const { file } = archive ?? {};
  return {
    points: 0,
    bucket: "basic",
    billing: "own-local-tool",
    ...savedRecord(profileId, reading),
    // Its phones know no unconfirmed work: they ask again until it is done.
    ...(status === "unconfirmed" && { status: "processing", inFlight: true }),
    ...(file && { width: file.width, height: file.height, ...JSON.parse(task.text) }),
  };
}

/** Phones ask first whether we know the newer way. */
const options: Offer = ({ get }) =>
  get("options", reader(v.object({ teamId: idNumber }), "请选择团队"), () => ({
    protocols: ["matting-v1"],
  }));

/** Photos without their background. */
export const cutout: Family = {
  path: "mobile/cutout",
  noun: "透明图片",
  tools: [tool],
  offers: [options, closing("finish"), history("requests"), hiding("history/hide")],
  recordOf,
  words: { fileGone: "原照片已被删除，请重新选择后抠图。" },
};
