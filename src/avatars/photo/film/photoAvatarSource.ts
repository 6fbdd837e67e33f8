import * as v from "valibot";
import { drivingVoice, isGapless, isMeasured, sampleRate, voicePart } from "@/avatars/drivingVoice";
import { demand, sha256, wholeNumber } from "@/core/records";
import { mostPhotoBytes, photoTypes } from "@/paid/photoFiles";
import { isPriced } from "@/paid/saved/savedOrders";
import { photoCharacter } from "../photoCharacters";
import type { PhotoAvatarForm } from "./photoAvatarForm";
import {
  characterChoice,
  mostSamples,
  mostSoundBytes,
  profileId,
  spokenScript,
} from "./photoAvatarTool";

const side = wholeNumber(400, 7000);

const prints = v.pipe(
  v.object({
    profileId: v.literal(profileId),
    mode: v.picklist(["audio", "text"]),
    character: characterChoice,
    componentHash: sha256,
    image: v.object({
      kind: v.literal("image"),
      fileId: wholeNumber(1),
      source: v.optional(
        v.object({ kind: v.literal("photo-avatar"), id: v.number(), index: v.literal(0) }),
      ),
      sha256,
      mime: v.picklist(photoTypes),
      width: side,
      height: side,
      bytes: wholeNumber(1, mostPhotoBytes),
    }),
    audio: v.object({
      kind: v.literal("audio"),
      fileId: wholeNumber(1),
      source: v.optional(v.never()),
      sha256,
      mime: v.string(),
      bytes: wholeNumber(1, mostSoundBytes),
      durationMs: wholeNumber(2001, 180_000),
    }),
  }),
  v.check(({ character, image: { fileId, source } }) =>
    character.kind === "builtin"
      ? photoCharacter(fileId)?.id === character.id && source?.id === character.id
      : fileId === character.fileId && !source,
  ),
);

const named = v.object({
  originalCharacter: v.optional(
    v.object({ id: v.number(), name: v.string(), speakerId: v.number() }),
  ),
});

const spoken = v.object({
  textSource: v.optional(v.intersect([spokenScript, v.object({ componentHash: sha256, sha256 })])),
});

const { entries: sound } = drivingVoice(2 * sampleRate + 1, mostSamples.voice);
const heard = v.object({
  voice: v.object({ ...sound, parts: v.object({ length: v.number() }) }),
});
const divided = v.object({ voice: v.object({ parts: v.array(voicePart) }) });

type Prints = v.InferOutput<typeof prints>;
type Named = v.InferOutput<typeof named>;
type Spoken = v.InferOutput<typeof spoken>;
type Heard = v.InferOutput<typeof heard>;
type Divided = v.InferOutput<typeof divided>;

/** What was priced: the face, and the voice with its division, as the service measured them. */
export type PhotoAvatarSource = Prints & Named & Spoken & Heard & Divided;

/** Gives the very record that came: later ones are compared with it as text. */
export function readPhotoAvatarSource(value: unknown, form?: PhotoAvatarForm): PhotoAvatarSource {
  demand(v.is(prints, value), "照片数字人的原角色或声音指纹无效");
  const isOwn = value.character.kind === "file";
  demand(!isOwn || !("originalCharacter" in value), "自己的角色照片不能冒充原素材角色");
  demand(v.is(named, value) && (isOwn || isOriginal(value)), "原素材角色名称或音色身份不同");
  const isText = value.mode === "text";
  demand(isText || !("textSource" in value), "上传声音不能冒充文案生成");
  const isSpoken = v.is(spoken, value) && (!isText || isSpeech(value));
  demand(isSpoken, "原数字人文案、音色或完整配音回执不同");
  demand(v.is(heard, value) && isPlanned(value), "完整驱动声音或分段计划无效");
  demand(v.is(divided, value) && isSpeakable(value), "原声音分段缺失或被截短");
  const { samples, parts } = value.voice;
  demand(parts.at(-1)?.endSample === samples, "原驱动声音尾部缺失");
  demand(!form || isOf(value, form), "报价使用了其他角色或声音");
  return value;
}

function isOriginal({ image, originalCharacter: told }: Prints & Named): boolean {
  const known = photoCharacter(image.fileId);
  return (
    known?.id === told?.id && known?.name === told?.name && known?.speakerId === told?.speakerId
  );
}

const isSpeech = ({ audio, textSource }: Prints & Spoken) => textSource?.sha256 === audio.sha256;

const isPlanned = ({ voice }: Heard) =>
  isMeasured(voice) && voice.parts.length === Math.ceil(voice.samples / mostSamples.part);

const isSpeakable = ({ voice: { parts } }: Divided) =>
  isGapless(parts) &&
  parts.every(({ samples }) => samples > 2 * sampleRate && samples <= mostSamples.part);

function isOf(
  { mode, character, image, audio, textSource }: Prints & Spoken,
  form: PhotoAvatarForm,
) {
  const isSameFace =
    character.kind === "builtin"
      ? form.characterId === character.id && !form.characterFile
      : form.characterId === undefined && isPriced(image, form.characterFile);
  const isSameScript = mode === "audio" || (textSource && isSpeechOf(textSource, form));
  return form.mode === mode && isSameFace && isSameScript && isPriced(audio, form.audio);
}

interface Speech {
  text: string;
  speakerId?: number;
  teamVoiceId?: string;
  rate: number;
  pitch: number;
}

/** Whether the form still asks for this very speech. Team voices speak a text without the space around it. */
export function isSpeechOf(speech: Speech, form: PhotoAvatarForm): boolean {
  const { text, speakerId, teamVoiceId, rate, pitch } = speech;
  const isSameVoice =
    teamVoiceId === undefined
      ? form.teamVoiceId === undefined && form.speakerId === speakerId && form.text === text
      : form.teamVoiceId === teamVoiceId && form.text.trim() === text;
  return isSameVoice && form.rate === rate && form.pitch === pitch;
}
