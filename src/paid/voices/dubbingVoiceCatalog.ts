import { demand } from "@/core/records";
import { assetOrigin, auditionHosts } from "@/core/settings";
import { anchorIds, voices } from "./voices";

/** Those that stories and films can be told by, in the order in which they are offered. */
// biome-ignore format: a few rows
const offered = [
  ...anchorIds, 116, 117, 152, 153, 128, 129, 130, 144, 118, 119, 149, 123, 104, 103, 113, 122, 110,
  112, 147, 108, 121, 131, 151, 105, 107, 127, 120, 150, 124, 132, 138, 142, 143, 154, 155, 157, 136,
  139, 109, 145, 137, 156, 158, 111, 106,
];

/** What a voice looks and sounds like. */
export const voiceMedia = (id: number) => ({
  avatar: `${assetOrigin}/voices/${id}.jpg`,
  /** A sentence in this voice. */
  tryUrl: `https://${auditionHosts[id % auditionHosts.length]}/voices/${id}.mp3`,
});

export const dubbingVoiceCatalog = {
  voices: offered.map((id) => {
    const voice = voices.find((one) => one.id === id);
    demand(voice, "原配音员目录不完整");
    return { id, name: voice.name, ...voiceMedia(id) };
  }),
};
