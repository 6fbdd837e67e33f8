import type { Family } from "../../orders/family";
import { closing, hiding, history, models, taskIds } from "../../orders/offers";
import { usualRecord } from "../../orders/taskReadings";
import { edits } from "../edits/edits";
import { modelMaking } from "../fashion/modelMaking";
import { tryOn } from "../fashion/tryOn";
import { danceImage } from "../performances/danceImage";
import { character } from "./character";
import { drawing } from "./drawing";
import { imageModels } from "./imageModels";
import { muscle } from "./muscle";
import { portrait } from "./portrait";
import { poster } from "./poster";

export const pictures: Family = {
  path: "mobile/image",
  noun: "图片",
  tools: [drawing, muscle, portrait, poster, character, danceImage, tryOn, modelMaking, ...edits],
  offers: [
    models(imageModels),
    closing("cancel"),
    taskIds,
    history("tasks"),
    hiding("history/hide"),
  ],
  recordOf: (reading) => ({ ...usualRecord(reading), imageUrl: reading.url }),
  words: { fileGone: "参考图片已被删除，请重新选图后生成。" },
};
