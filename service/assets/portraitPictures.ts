import { portraitStyles } from "@/pictures/portrait/portraitStyles";
import type { Job } from "../../studio/studio";
import { portraitSample } from "./samples";

const size = { width: 600, height: 800 };

/** The example of a style: someone painted in it. */
export function portraitExample({ id, title }: { id: number; title: string }) {
  const { kind: layout, look: text } = portraitSample(id);
  const wish = { text, seed: id, ...size };
  return layout === "picture"
    ? ({ kind: "picture", ...wish } as const)
    : ({ kind: "page", layout, title, ...wish } as const);
}

/** What the banners of channels show. */
const banners = {
  103: "仙女 云海 清晨 写真",
  105: "女总裁 西装 城市 金色 写真",
  106: "姑娘 汉服 樱花 黄昏 写真",
  107: "苗族 姑娘 草原 金色 写真",
};

/** Every picture of the portrait page, by its address below "/portrait/". */
export const portraitPictures = new Map<string, Job>([
  ...portraitStyles.map((style): [string, Job] => [`${style.id}.jpg`, portraitExample(style)]),
  ...Object.entries(banners).map(([id, text]): [string, Job] => [
    `banner-${id}.jpg`,
    { kind: "picture", text, seed: Number(id), width: 435, height: 195 },
  ]),
]);
