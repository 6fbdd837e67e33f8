/*
 * Reads and tidies the script a team voice is to speak, and builds the record readers for its
 * quotes, receipts and results around that. Profile and length limit come from the catalog voice's
 * tool, so both ways of speaking share them.
 */
import * as v from "valibot";
import { demand, reader } from "@/core/records";
import { avatarLanguage, avatarSpeechRecords } from "@/sounds/clones/avatar/avatarSpeechRecords";
import { type AvatarScript, readSpeechForm } from "@/sounds/clones/records/voiceForms";
import { speechSettings, validPhotoSpeechPitch, validPhotoSpeechRate } from "../photoSpeech";
import { anchorSpeechTool } from "./anchorSpeechTool";

const { profileId, longest } = anchorSpeechTool;

/**
 * The whole form is passed in here, so other fields must be tolerated; a strict object would
 * refuse them.
 */
const readSettings = reader(
  v.object({
    rate: v.optional(v.custom<number>(validPhotoSpeechRate)),
    pitch: v.optional(v.custom<number>(validPhotoSpeechPitch)),
  }),
  "原照片数字人音色或配音参数不同",
);

/** What a voice of the team is to say for a photo. */
export function readTeamSpeechScript(value: unknown): AvatarScript {
  const { voiceId, text, language } = readSpeechForm(value);
  const isSpeakable = text.length <= longest && language === avatarLanguage;
  demand(isSpeakable, `配音文案需为${longest}字以内的中文`);
  // Usual values are left out: rate 1 and pitch 0 give a script with neither field, the same as
  // one that never had them.
  return { voiceId, text: text.trim(), language, ...speechSettings(readSettings(value)) };
}

const otherResult = "照片数字人的完整团队配音结果与原文案不同";

/** A voice of the team speaks for a photo. */
export const teamSpeechRecords = avatarSpeechRecords({
  profileId,
  readScript: readTeamSpeechScript,
  words: {
    quote: "照片数字人的原团队音色或文案与报价不同",
    receipt: "照片数字人团队音色回执不完整",
    task: otherResult,
    result: otherResult,
  },
});
