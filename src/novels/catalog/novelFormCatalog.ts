import { assetOrigin } from "@/core/settings";
import { dubbingVoiceCatalog } from "@/paid/voices/dubbingVoiceCatalog";
import { type NovelTabRow, novelTabRows } from "./novelTabRows";

const media = (path: string) => `${assetOrigin}/novels/${path}`;

const withMedia = ({ configList, music, ...tab }: NovelTabRow) => ({
  ...tab,
  configList: configList.map((mode) => ({
    ...mode,
    styleList: mode.styleList.map((style) => ({
      ...style,
      cover: media(`styles/${style.id}.jpg`),
    })),
  })),
  music: music.map((category) => ({
    ...category,
    bgmList: category.bgmList.map((track) => ({
      ...track,
      url: media(`tracks/${track.id}.mp3`),
      imageUrl: media(`tracks/${track.id}.jpg`),
    })),
  })),
});

export type NovelTab = ReturnType<typeof withMedia>;
export type NovelMode = NovelTab["configList"][number];

/** The tabs with their pictures and sounds, and who can tell a story. */
export const novelFormCatalog = {
  profiles: { 339: novelTabRows[339].map(withMedia), 404: novelTabRows[404].map(withMedia) },
  voices: dubbingVoiceCatalog.voices,
};
