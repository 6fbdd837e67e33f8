import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { reader, uuid } from "@/core/records";
import { voiceLabel } from "@/sounds/clones/records/voiceFields";
import { idNumber } from "../../operations";
import type { Family, TeamFile, Tool } from "../../orders/family";
import { closing, history, type Offer } from "../../orders/offers";
import type { TaskReading } from "../../orders/taskReadings";
import { refusalOf, refuse } from "../../refusal";
import { languages } from "../languages";
import { clonePath, type TeamVoices } from "./teamVoices";

const limits = { minSeconds: 10, maxSeconds: 60, maxBytes: 50 * 1024 * 1024 };
const points = 30;

const name = v.pipe(voiceLabel(20), v.trim());
const readOrder = reader(
  v.object({
    requestId: uuid,
    fileId: idNumber,
    name,
    language: v.picklist(languages),
    authorized: v.literal(true),
  }),
  "请选择声音样本、语种并确认本人授权",
);

/** In seconds. Phones show one decimal, so what is just short of a limit by less counts as there. */
function lengthOf({ record, durationMs }: TeamFile, longest: number): number {
  const isSound = /^(audio|video)\//.test(record.mime) && record.size <= limits.maxBytes;
  if (!isSound) refuse(400, "声音样本须为50MB以内的音频或视频");
  const seconds = Math.round(durationMs / 100) / 10;
  if (seconds < limits.minSeconds || seconds > longest)
    refuse(400, `声音样本须为${limits.minSeconds}–${longest}秒，当前为${seconds.toFixed(1)}秒`);
  return seconds;
}

/** A phone that records the voice itself names its profile, and is more strictly held to it. */
const cloning = (title: string, nativeProfile?: number): Tool => ({
  name: nativeProfile ? { nativeProfile } : {},
  title,
  async readOrder(request, { file, draw }) {
    const { requestId, fileId, name, language } = readOrder(request);
    const sample = file(fileId);
    const duration = lengthOf(sample, nativeProfile ? 30 : limits.maxSeconds);
    // Who can't be heard is told so before there is a price.
    const sound = await draw({ kind: "voice", sound: await readFile(sample.path) }).catch(
      (error) => {
        if (refusalOf(error)) throw error;
        console.error(error);
        return refuse(503, "声音样本暂时无法核验，请稍后重试");
      },
    );
    const source = { fileId, name, language, sha256: sample.sha256 };
    return {
      prices: [{ points, bucket: "basic" }],
      prompt: name,
      files: [sample],
      quote: { requestId, duration, ...(nativeProfile && { profileId: nativeProfile, source }) },
      record: { name, language, fileId, sound: JSON.parse(sound.toString()) },
      make: async () => ({}),
    };
  },
});

const readTeam = reader(v.object({ teamId: idNumber }), "请选择团队");
const ofVoice = { teamId: idNumber, id: uuid };
const readVoice = reader(v.object(ofVoice), "音色编号无效");
const readRename = reader(v.object({ ...ofVoice, name }), "请输入20字以内的音色名称");

const management =
  (voices: TeamVoices): Offer =>
  ({ get, post }) => {
    get("options", readTeam, ({ teamId }, { id: accountId }) => ({
      accountId,
      teamId,
      ready: true,
      languages,
      ...limits,
      canManage: voices.canManage(accountId, teamId),
    }));
    get("voices", readTeam, ({ teamId }) => ({ teamId, items: voices.list(teamId) }));
    post("voices/:id/rename", readRename, ({ teamId, id, name }, account) => {
      voices.rename(account.id, teamId, id, name);
      return { teamId, id, name };
    });
    post("voices/:id/remove", readVoice, ({ teamId, id }, account) => {
      voices.remove(account.id, teamId, id);
      return { teamId, id };
    });
  };

/** A voice is there once its task is told to be over, and until a member removes it. */
function recordOf(voices: TeamVoices, { task, status, quote }: TaskReading) {
  const { teamId, requestId, createdAt } = task;
  const voice = voices.find(teamId, task.id)?.record;
  const states = { preparing: "processing", completed: voice ? "ready" : "removed" };
  const { sound: _, ...order }: { sound?: unknown } = quote?.record ?? {};
  return {
    teamId,
    requestId,
    status: status in states ? Reflect.get(states, status) : status,
    // Phones know the task from the start, before the studio has a name for it.
    ...(status !== "cancelled" && { id: requestId }),
    createdAt,
    ...order,
    ...(voice && { voice }),
  };
}

/** Makes voices that resemble those of recordings. */
export const cloningFamily = (voices: TeamVoices): Family => ({
  path: clonePath,
  noun: "音色",
  entries: ["VoiceClone", "AIGC"],
  tools: [cloning("声音克隆"), cloning("本人音色创建", 327)],
  offers: [closing("cancel"), history("requests", "all"), management(voices)],
  recordOf: (reading) => recordOf(voices, reading),
  unsentRecord: (request) => ({ ...request, status: "not_submitted" }),
  words: { fileGone: "声音样本已被删除，请重新选择后创建。" },
});
