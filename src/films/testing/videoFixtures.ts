/*
 * Supplies the team, model, picture, ids, order and film that tests build on. The plain film has
 * no input, so a test that compares orders has to add videoInput to it.
 */
import type { CloudFile } from "@/library/cloudRecords";
import { readVideoModels, type VideoModel } from "../videoModels";
import type { VideoTask } from "../videoTask";

/**
 * Storage keys end in this number too, so a test that spells out a key depends on it.
 */
export const teamId = 7;

export const videoModel = (change: object = {}): VideoModel => {
  // The change is spread last and so wins over the values above it.
  const item = {
    id: "model",
    name: "模型",
    resolutions: ["480p", "720p"],
    durations: [5, 7, 10, 12, 15],
    ratios: ["16:9", "9:16", "3:4", "1:1"],
    maxImages: 4,
    maxMediaFiles: 4,
    maxImageBytes: 10_485_760,
    imageMimes: ["image/png", "image/jpeg"],
    referenceModes: ["all", "startEnd"],
    ...change,
  };
  // The item goes through the real reader, which fills in what is left out, such as 0 for
  // minImages, and throws if a change breaks its rules.
  const [model] = readVideoModels({ teamId, items: [item] }, teamId);
  if (!model) throw new Error("no model was read");
  return model;
};

export const teamPicture = (id: number, change: Partial<CloudFile> = {}): CloudFile => ({
  id,
  workspaceId: teamId,
  parentId: 1,
  name: `图${id}.png`,
  kind: "file",
  mime: "image/png",
  size: 1000,
  status: "ready",
  ...change,
});

export const ids = {
  request: "11111111-1111-4111-8111-111111111111",
  otherRequest: "22222222-2222-4222-8222-222222222222",
  task: "33333333-3333-4333-8333-333333333333",
  otherTask: "44444444-4444-4444-8444-444444444444",
};

/** What a film was ordered with: the first settings of the model above. */
export const videoInput = {
  model: "model",
  prompt: "橘猫晒太阳",
  duration: 5,
  resolution: "480p",
  aspect_ratio: "9:16",
};

/** A film that is being made. */
export const videoTask: VideoTask = {
  id: ids.task,
  teamId,
  requestId: ids.request,
  status: "processing",
  videoUrl: null,
  message: "",
  canCancel: false,
  notSubmitted: false,
  createdAt: 1,
};
