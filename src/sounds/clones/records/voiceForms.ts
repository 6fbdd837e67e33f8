import * as v from "valibot";
import { type RecordOf, readBy, reader, text, uuid, wholeNumber } from "@/core/records";
import { nameDraft, positive, script, voiceLabel } from "./voiceFields";

const megabyte = 1024 * 1024;

const soundRules = {
  /** What a voice is cloned from. */
  sample: { most: 50 * megabyte, mime: v.pipe(text(80), v.regex(/^(audio|video)\//)) },
  /** What was spoken with it. */
  speech: { most: 20 * megabyte, mime: v.literal("audio/wav") },
};

/** A file of the team's library that can be heard. */
export function voiceFile(value: unknown, teamId: number, kind: keyof typeof soundRules) {
  const { most, mime } = soundRules[kind];
  const file = v.object({
    id: positive,
    workspaceId: v.literal(teamId),
    parentId: wholeNumber(),
    name: voiceLabel(),
    kind: v.literal("file"),
    status: v.literal("ready"),
    size: wholeNumber(1, most),
    mime,
  });
  return reader(file, "声音素材不属于当前团队或尚未就绪")(value);
}

export const readCloneForm = (value: unknown, teamId: number) =>
  reader(
    v.object({
      name: nameDraft(20),
      language: voiceLabel(20),
      /** The voice is the user's own, or its speaker agreed. */
      authorized: v.boolean(),
      sample: v.nullish(
        readBy((sample) => (sample === null ? null : voiceFile(sample, teamId, "sample"))),
        null,
      ),
    }),
    "原声音配置无效",
  )(value);

export type CloneForm = RecordOf<typeof readCloneForm>;

export const readSpeechForm = reader(
  v.object({
    voiceId: v.union([v.literal(""), uuid]),
    text: script(600),
    language: voiceLabel(20),
  }),
  "原配音配置无效",
);

export type SpeechForm = RecordOf<typeof readSpeechForm>;

/** What an avatar is to say. Usual values of how fast and how high it speaks are left out. */
export interface AvatarScript extends SpeechForm {
  rate?: number;
  pitch?: number;
}
