import * as v from "valibot";
import { profileId as photoProfile } from "@/avatars/photo/film/photoAvatarTool";
import { readTeamSpeechScript } from "@/avatars/photo/speech/teamSpeechRecords";
import { reader, uuid } from "@/core/records";
import { lengthOf, script } from "@/sounds/clones/records/voiceFields";
import { shortestForPhotos } from "@/sounds/synthesis/synthesisForm";
import { lengthen, lengthOf as secondsOf } from "../../films/recording";
import { idNumber } from "../../operations";
import type { Family, Tool } from "../../orders/family";
import { closing, history, type Offer } from "../../orders/offers";
import { savedStatus, type TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import { isWrittenIn, languages } from "../languages";
import { demandSpeakable } from "../speech/speakable";
import type { TeamVoices } from "./teamVoices";

const maxCharacters = 600;
const pointsPerCharacter = 0.02;

const readOrder = reader(
  v.object({
    requestId: uuid,
    voiceId: uuid,
    text: v.pipe(v.string(), v.trim(), v.minLength(1), script(maxCharacters)),
    language: v.picklist(languages),
  }),
  "请选择可用的团队音色、文案和语种",
);

const speaking = (voices: TeamVoices, title: string, nativeProfile?: number): Tool => ({
  name: nativeProfile ? { nativeProfile } : {},
  title,
  async readOrder(request, { teamId, draw }) {
    const { requestId, voiceId, text, language } = readOrder(request);
    const voice = voices.find(teamId, voiceId) ?? refuse(409, "所选音色已移出团队，请重新选择");
    if (!isWrittenIn(language, text)) refuse(400, `文案里没有${language}，请核对目标语种`);
    const characters = lengthOf(text);
    const isForPhoto = nativeProfile === photoProfile;
    const { rate, pitch } = isForPhoto ? readTeamSpeechScript(request) : {};
    const speech = { text, voice: voice.sound, speed: rate, pitch };
    if (isForPhoto) await demandSpeakable(speech, draw);
    const source = { voiceId, text, language, rate, pitch };
    return {
      prices: [{ points: Math.ceil(characters * pointsPerCharacter * 10) / 10, bucket: "basic" }],
      prompt: text,
      quote: { requestId, characters, ...(nativeProfile && { profileId: nativeProfile, source }) },
      record: {
        ...(nativeProfile && { profileId: nativeProfile }),
        ...source,
        voiceName: voice.record.name,
        ...(isForPhoto && { componentHash: sha256Of(JSON.stringify([speech])) }),
      },
      async make() {
        const said = await draw({ kind: "speech", ...speech });
        const content = isForPhoto ? lengthen(said, shortestForPhotos) : said;
        // Phones hear how long it is before the library has it.
        return { file: { content, type: "wav" }, text: String(secondsOf(content)) };
      },
    };
  },
});

const readTeam = reader(v.object({ teamId: idNumber }), "请选择团队");

const options =
  (voices: TeamVoices): Offer =>
  ({ get }) =>
    get("options", readTeam, ({ teamId }, { id: accountId }) => ({
      accountId,
      teamId,
      ready: true,
      languages,
      maxCharacters,
      items: voices.list(teamId),
    }));

function statusOf(reading: TaskReading) {
  const { status } = reading;
  if (status === "failed" || status === "cancelled") return status;
  return status === "completed" ? savedStatus(reading) : "unconfirmed";
}

function recordOf(reading: TaskReading) {
  const { task, archive, quote } = reading;
  const { teamId, requestId, createdAt, text } = task;
  const status = statusOf(reading);
  return {
    teamId,
    requestId,
    status,
    ...(status !== "cancelled" && { id: requestId }),
    createdAt,
    ...quote?.record,
    ...(text && { duration: Number(text) }),
    ...(archive?.file && { file: archive.file.record }),
  };
}

/** Speaks texts in the voices of the team. */
export const speakingFamily = (voices: TeamVoices): Family => ({
  path: "mobile/speech",
  noun: "配音",
  entries: ["VoiceClone", "AIGC"],
  answersWithResult: true,
  tools: [
    speaking(voices, "团队音色配音"),
    speaking(voices, "本人音色配音", 327),
    speaking(voices, "照片数字人配音", photoProfile),
  ],
  offers: [closing("cancel"), history("requests", "all"), options(voices)],
  recordOf,
  unsentRecord: (request) => ({ ...request, status: "not_submitted" }),
});
