import * as v from "valibot";
import {
  characterChoice,
  mostBytes,
  mostSamples,
  profileId,
  spokenScript,
} from "@/avatars/photo/film/photoAvatarTool";
import { reader, uuid, wholeNumber } from "@/core/records";
import type { Database } from "../../database";
import type { Library } from "../../library/library";
import { refuse } from "../../refusal";
import type { Family, TeamFile, Tool } from "../../work/family";
import { closing, hiding, history } from "../../work/offers";
import type { TaskReading } from "../../work/taskReadings";
import { createTaskStore, type TaskStore } from "../../work/taskStore";
import { findCharacter } from "./characterPicture";
import { filmRecord } from "./filmRecord";
import { readVoice } from "./spokenVoice";
import { teamCharacters } from "./teamCharacters";
import { sha256Of, usedFile } from "./usedFile";

const model = "wan2.2-s2v";
/** For looking whether a face can speak, and for each second that it does. */
const points = { face: 2, second: 2 };
const faceless = `照片中没有检测到清晰的单人正脸，未开始制作，请换一张照片。人物检测已结算${points.face}普通算力，其余算力已退回。`;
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

/** What a script became, if it was spoken for this team and is the very sound. */
function speechOf({ find }: TaskStore, teamId: number, script: Script, sound: TeamFile) {
  const speech = find(teamId, script.requestId);
  const path = script.kind ? "mobile/speech" : "mobile/photo-avatar-speech";
  if (speech?.path !== path || speech.fileId !== sound.record.id)
    refuse(409, "配音与当前文案不一致，请重新生成配音");
  // Voices of a team speak a text without the space around it.
  const text = script.kind ? script.text.trim() : script.text;
  const { sha256 } = sound;
  return { ...script, text, componentHash: sha256Of(JSON.stringify([script, sha256])), sha256 };
}

/** A face on a photo says what is on a sound. */
const speaking = (store: TaskStore): Tool => ({
  name: { profileId },
  title: "照片数字人",
  async readOrder(request, workshop) {
    const { requestId, mode, character, audioId, textSource: script } = readRequest(request);
    const { teamId, draw } = workshop;
    const { files, image, originalCharacter, read } = await findCharacter(character, workshop);
    const sound = usedFile(workshop, audioId, "配音");
    if (sound.record.size > mostBytes.audio) refuse(400, "请选择50MB以内的配音");
    const textSource = script && speechOf(store, teamId, script, sound);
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
      { bucket: "basic" as const, points: points.face },
      { bucket: "aigc" as const, points: Math.ceil(voice.duration * points.second) },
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
        if (!canSpeak) return { points: points.face };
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
  const record = filmRecord(profileId, reading);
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

interface Parts {
  database: Database;
  library: Library;
  now(): number;
}

export const photoAvatar = ({ database, library, now }: Parts): Family => ({
  path: "mobile/photo-avatar",
  noun: "数字人",
  takesLong: true,
  tools: [speaking(createTaskStore(database, now))],
  offers: [
    closing("finish"),
    closing("cancel"),
    history("requests"),
    hiding("history/hide"),
    teamCharacters({ database, library }),
  ],
  recordOf,
  words: { fileGone: "角色照片或配音已被删除，请重新选择后制作。" },
});
