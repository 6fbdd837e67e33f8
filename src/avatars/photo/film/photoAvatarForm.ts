import * as v from "valibot";
import { demand, reader, text, uuid } from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { readPhoto } from "@/paid/readPhoto";
import { photoCharacter } from "../photoCharacters";
import { isSpeakerId, validPhotoSpeechPitch, validPhotoSpeechRate } from "../photoSpeech";
import { mostSoundBytes } from "./photoAvatarTool";

/** Whose face speaks, and what is heard. */
export interface PhotoAvatarForm {
  /** Whether the sound is made from the script or brought along. */
  mode: "text" | "audio";
  /** Who reads the script, instead of the speaker. */
  teamVoiceId?: string;
  teamVoiceName?: string;
  /** The speech that the sound is the result of. */
  textAudioRequestId?: string;
  text: string;
  speakerId: number;
  rate: number;
  pitch: number;
  /** One of the catalog's characters, or a photo of the team. */
  characterId?: number;
  characterFile?: CloudFile;
  audio?: CloudFile;
}

export const defaultPhotoAvatarForm = (): PhotoAvatarForm => ({
  mode: "text",
  text: "",
  speakerId: 106,
  rate: 1,
  pitch: 0,
});

/** Sliders leave traces far behind the point. */
const rate = v.pipe(
  v.number(),
  v.check((value) => Math.abs(10 * value - Math.round(10 * value)) <= 1e-8),
  v.transform((value) => Math.round(10 * value) / 10),
  v.custom<number>(validPhotoSpeechRate),
);

const readFields = reader(
  v.strictObject({
    mode: v.picklist(["text", "audio"]),
    teamVoiceId: v.optional(v.unknown()),
    teamVoiceName: v.optional(v.unknown()),
    textAudioRequestId: v.optional(v.unknown()),
    text: text(500),
    speakerId: v.custom<number>(isSpeakerId),
    rate,
    pitch: v.custom<number>(validPhotoSpeechPitch),
    characterId: v.optional(v.custom<number>((id) => photoCharacter(id) !== undefined)),
    characterFile: v.optional(v.unknown()),
    audio: v.optional(v.unknown()),
  }),
  "原照片数字人草稿配置无效",
);

const readTeamVoice = reader(
  v.object({ teamVoiceId: uuid, teamVoiceName: v.pipe(text(20), v.regex(/\S/)) }),
  "原团队音色身份或名称无效",
);

/** Says of which speech the sound is, so there has to be one. */
const readSpeech = reader(
  v.object({ textAudioRequestId: uuid, audio: v.looseObject({}) }),
  "原文字配音编号或声音尚未保存",
);

export function readPhotoAvatarForm(value: unknown, teamId: number): PhotoAvatarForm {
  const { mode, text, speakerId, rate, pitch, characterId, ...rest } = readFields(value);
  const hasTeamVoice = rest.teamVoiceId !== undefined || rest.teamVoiceName !== undefined;
  const teamVoice = hasTeamVoice ? readTeamVoice(rest) : undefined;
  const speech = rest.textAudioRequestId === undefined ? undefined : readSpeech(rest);
  const characterFile =
    rest.characterFile === undefined ? undefined : readPhoto(rest.characterFile, teamId, noPhoto);
  demand(!characterFile || characterId === undefined, noPhoto);
  const audio = rest.audio === undefined ? undefined : readSound(rest.audio, teamId);
  return {
    mode,
    ...teamVoice,
    ...(speech && { textAudioRequestId: speech.textAudioRequestId }),
    ...{ text, speakerId, rate, pitch },
    ...(characterId !== undefined && { characterId }),
    ...(characterFile && { characterFile }),
    ...(audio && { audio }),
  };
}

const noPhoto = "请选择当前团队10MB以内的角色照片";

function readSound(value: unknown, teamId: number): CloudFile {
  const file = readCloudFile(value, teamId);
  const isSound = file.kind === "file" && file.mime.startsWith("audio/");
  const isSized = file.size >= 1 && file.size <= mostSoundBytes;
  demand(isSound && isSized && file.status === "ready", "请选择本团队50MB以内的完整音频");
  return file;
}
