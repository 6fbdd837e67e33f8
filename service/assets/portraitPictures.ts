import {
  type PortraitStyle,
  portraitChannels,
  portraitStyles,
} from "@/pictures/portrait/portraitStyles";
import type { Job } from "../studio/jobs";

const size = { width: 600, height: 800 };

/** The example of a style: someone painted in it. */
export function portraitExample({ id, title, look, layout }: PortraitStyle) {
  const wish = { text: look, seed: id, ...size };
  return layout === "picture"
    ? ({ kind: "picture", ...wish } as const)
    : ({ kind: "page", layout, title, ...wish } as const);
}

const banner = { kind: "picture", width: 435, height: 195 } as const;

/** Every picture of the portrait page, by its address below "/portrait/". */
export const portraitPictures = new Map<string, Job>([
  ...portraitStyles.map((style): [string, Job] => [`${style.id}.jpg`, portraitExample(style)]),
  ...portraitChannels.flatMap(({ id, banner: text }): [string, Job][] =>
    text ? [[`banner-${id}.jpg`, { ...banner, text, seed: id }]] : [],
  ),
]);
