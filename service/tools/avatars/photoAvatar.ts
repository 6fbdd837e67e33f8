import * as v from "valibot";
import {
  characterChoice,
  mostSamples,
  mostSoundBytes,
  profileId,
  spokenScript,
} from "@/avatars/photo/film/photoAvatarTool";
import { reader, uuid, wholeNumber } from "@/core/records";
import { homeTools } from "@/home/tools";
import { speakingPoints } from "../../films/shownLength";
import type { Family, TeamFile, Tool } from "../../orders/family";
import { closing, hiding, history } from "../../orders/offers";
import type { Quotes } from "../../orders/quotes";
import { savedRecord } from "../../orders/savedRecord";
import type { TaskReading } from "../../orders/taskReadings";
import type { TaskStore } from "../../orders/taskStore";
import { usedFile } from "../../orders/usedFile";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import { findCharacter } from "./characterPicture";
import { readVoice } from "./spokenVoice";
import { teamCharacters } from "./teamCharacters";

const model = "wan2.2-s2v";
/** For looking whether a face can speak. */
const pointsForFace = 2;
const faceless = `照片中没有检测到清晰的单人正脸，未开始制作，请换一张照片。人物检测已结算${pointsForFace}普通算力，其余算力已退回。`;
const longest = { samples: mostSamples.voice, length: "不超过3分钟", part: mostSamples.part };

const order = { requestId: uuid, character: characterChoice, audioId: wholeNumber(1) };
const readRequest = reader(
  v.variant("mode", [
    v.object({ ...order, mode: v.literal("audio"), textSource: v.optional(v.undefined()) }),
    v.object({ ...order, mode: v.literal("text"), textSource: spokenScript }),
  ]),
  "请选择角色和完整配音后重新报价",
);

type Script = v.InferOutput<typeof spokenScript>;

/** All that was ever ordered, and at which prices. */
interface Orders {
  store: TaskStore;
  quotes: Quotes;
}

/** How the record of a speech names this very script. Usual values are left out there. */
function spokenAs(script: Script) {
  const { text, rate, pitch } = script;
  const tuning = { rate: v.optional(v.literal(rate), 1), pitch: v.optional(v.literal(pitch), 0) };
  const spoken = { text: v.literal(text), ...tuning };
  return script.kind
    ? v.object({ ...spoken, voiceId: v.literal(script.teamVoiceId) })
    : v.object({ source: v.object({ ...spoken, speakerId: v.literal(script.speakerId) }) });
}

/** What a script became, if it was spoken for this team and is the very sound. */
function speechOf({ store, quotes }: Orders, teamId: number, wanted: Script, sound: TeamFile) {
  // Voices of a team speak a text without the space around it.
  const script = wanted.kind ? { ...wanted, text: wanted.text.trim() } : wanted;
  const speech = store.find(teamId, script.requestId);
  const path = script.kind ? "mobile/speech" : "mobile/photo-avatar-speech";
  const record = speech?.quoteToken ? quotes.find(speech.quoteToken)?.record : undefined;
  const isSame = speech?.path === path && v.is(spokenAs(script), record);
  if (!isSame || speech.fileId !== sound.record.id)
    refuse(409, "配音与当前文案不一致，请重新生成配音");
  const { sha256 } = sound;
  return { ...script, componentHash: sha256Of(JSON.stringify([script, sha256])), sha256 };
}

/** A face on a photo says what is on a sound. */
const speaking = (orders: Orders): Tool => ({
  name: { profileId },
  title: homeTools[346].title,
  async readOrder(request, workshop) {
    const { requestId, mode, character, audioId, textSource: script } = readRequest(request);
    const { teamId, draw } = workshop;
    const { files, image, originalCharacter, read } = await findCharacter(character, workshop);
    const sound = usedFile(workshop, audioId, "配音");
    if (sound.record.size > mostSoundBytes) refuse(400, "请选择50MB以内的配音");
    const textSource = script && speechOf(orders, teamId, script, sound);
    const { content, audio, voice } = await readVoice(sound, draw, longest);
    const source = {
      profileId,
      mode,
      character,
      componentHash: sha256Of(`${model} ${image.sha256} ${voice.sha256}`),
      image,
      audio,
      ...(originalCharacter && { originalCharacter }),
      ...(textSource && { textSource }),
      voice,
    };
    const totals = [
      { bucket: "basic" as const, points: pointsForFace },
      { bucket: "aigc" as const, points: speakingPoints(voice) },
    ];
    const binding = { source, model, totals, segmentsTotal: voice.parts.length };
    return {
      prices: totals,
      prompt: script?.text,
      files: [...files, sound],
      quote: { requestId, ...binding },
      record: binding,
      async make(_, tell) {
        const face = await read();
        const canSpeak = JSON.parse(String(await draw({ kind: "speaker", photo: face })));
        if (!canSpeak) return { points: pointsForFace };
        const film = await draw({ kind: "live", photo: face, voice: content }, false, tell);
        return { file: { content: film, type: "mp4" } };
      },
    };
  },
});

const readPlan = v.object({
  source: v.object({ voice: v.object({ duration: v.number() }) }),
  segmentsTotal: v.number(),
});

function recordOf(reading: TaskReading) {
  const record = savedRecord(profileId, reading);
  if (!reading.quote) return record;
  const { source, segmentsTotal } = v.parse(readPlan, reading.quote.record);
  const isMade = reading.status === "completed";
  const hasFilm = reading.task.type !== null;
  return {
    ...record,
    ...(isMade && !hasFilm && { message: faceless }),
    // All of them are there at once.
    segmentsReady: isMade && hasFilm ? segmentsTotal : 0,
    duration: source.voice.duration,
  };
}

export const photoAvatar = (parts: Orders & Parameters<typeof teamCharacters>[0]): Family => ({
  path: "mobile/photo-avatar",
  noun: "数字人",
  takesLong: true,
  tools: [speaking(parts)],
  offers: [
    closing("finish"),
    closing("cancel"),
    history("requests"),
    hiding("history/hide"),
    teamCharacters(parts),
  ],
  recordOf,
  words: { fileGone: "角色照片或配音已被删除，请重新选择后制作。" },
});
