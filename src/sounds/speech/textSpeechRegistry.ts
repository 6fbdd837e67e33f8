import * as v from "valibot";
import { demand, secureAddress } from "@/core/records";
import { auditionHosts } from "@/core/settings";
import { voiceMedia } from "@/paid/voices/dubbingVoiceCatalog";
import { voices } from "@/paid/voices/voices";
import { type TextSpeechConfig, textSpeechTool } from "./textSpeechTool";
import { tracks } from "./tracks";

/** Samples of voices lie on the first of the hosts, music on the second. */
const [voiceHost = "", musicHost = ""] = auditionHosts;

/** Who can speak a text, and what can be heard under it. */
export const textSpeechRegistry = {
  profileId: textSpeechTool.profileId,
  title: textSpeechTool.title,
  maxCharacters: textSpeechTool.longest,
  defaultSpeakerId: 106,
  defaultBgmId: 2,
  voices: voices.map((voice) => ({
    ...voice,
    avatar: voiceMedia(voice.id).avatar,
    tryUrl: `https://${voiceHost}/voices/${voice.id}.mp3`,
  })),
  music: tracks.map((track) => ({ ...track, url: `https://${musicHost}/tracks/${track.id}.mp3` })),
};

export type TextSpeechVoice = (typeof textSpeechRegistry.voices)[number];
export type TextSpeechMusic = (typeof textSpeechRegistry.music)[number];

export const defaultTextSpeechConfig = (): TextSpeechConfig => ({
  speakerId: textSpeechRegistry.defaultSpeakerId,
  bgmId: textSpeechRegistry.defaultBgmId,
});

const samples = [
  ...textSpeechRegistry.voices.map(({ tryUrl }) => tryUrl),
  ...textSpeechRegistry.music.map(({ url }) => url),
];

/** Gives the address of a sample back, and refuses any other. */
export function textSpeechAuditionUrl(address: string): string {
  demand(samples.includes(address), "试听链接不属于原文本配音配置");
  const { hostname, pathname, search } = new URL(address);
  const isSound =
    v.is(secureAddress, address) &&
    [voiceHost, musicHost].includes(hostname) &&
    pathname.endsWith(".mp3") &&
    search === "";
  demand(isSound, "原配音试听链接无效");
  return address;
}
