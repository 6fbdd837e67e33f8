import * as v from "valibot";
import { demand, type RecordOf, reader, uuid } from "@/core/records";
import { voiceLabel } from "./voiceFields";

/** A voice of the team, with which each member can have texts spoken. */
export const publicVoice = (value: unknown, teamId: number) =>
  reader(
    v.object({
      id: uuid,
      teamId: v.literal(teamId),
      name: voiceLabel(20),
      language: voiceLabel(20),
      /** The member who had it made. */
      creatorId: v.optional(voiceLabel(200)),
    }),
    "团队音色不属于当前团队或格式无效",
  )(value);

export type TeamVoice = RecordOf<typeof publicVoice>;

export function readTeamVoices(reply: unknown, teamId: number): TeamVoice[] {
  const list = v.object({
    teamId: v.literal(teamId),
    items: v.pipe(v.array(v.unknown()), v.maxLength(1000)),
  });
  const { items } = reader(list, "团队音色目录无效")(reply);
  const voices = items.map((item) => publicVoice(item, teamId));
  demand(new Set(voices.map(({ id }) => id)).size === voices.length, "团队音色目录重复");
  return voices;
}

const languages = v.pipe(
  v.array(voiceLabel(20)),
  v.minLength(1),
  v.maxLength(50),
  v.check((names) => new Set(names).size === names.length),
);

/** What both services say of themselves. */
const readOptions = (reply: unknown, accountId: string, teamId: number) =>
  reader(
    v.object({
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      /** It takes requests at the moment. */
      ready: v.boolean(),
      languages,
    }),
    "声音配置不属于当前账号或团队",
  )(reply);

const readCloneLimits = reader(
  v.object({
    minSeconds: v.literal(10),
    maxSeconds: v.literal(60),
    maxBytes: v.literal(50 * 1024 * 1024),
    /** The member may rename and remove the voices of others too. */
    canManage: v.boolean(),
  }),
  "声音样本限制无效",
);

export const cloneOptions = (reply: unknown, accountId: string, teamId: number) => ({
  ...readOptions(reply, accountId, teamId),
  ...readCloneLimits(reply),
});

const readSpeechLimit = reader(v.object({ maxCharacters: v.literal(600) }), "配音文案限制无效");

export const speechOptions = (reply: unknown, accountId: string, teamId: number) => ({
  ...readOptions(reply, accountId, teamId),
  ...readSpeechLimit(reply),
  items: readTeamVoices(reply, teamId),
});

export type SpeechOptions = RecordOf<typeof speechOptions>;
