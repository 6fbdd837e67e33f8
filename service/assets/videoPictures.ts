import type { CaseRow } from "@/videos/profiles/profileRow";
import { dramaProfile } from "@/videos/profiles/rows/drama";
import { dramaGoodsProfile } from "@/videos/profiles/rows/dramaGoods";
import { framesProfile } from "@/videos/profiles/rows/frames";
import { goodsProfile } from "@/videos/profiles/rows/goods";
import { photoProfile } from "@/videos/profiles/rows/photo";
import { picturesProfile } from "@/videos/profiles/rows/pictures";
import { shopProfile } from "@/videos/profiles/rows/shop";
import { wordsProfile } from "@/videos/profiles/rows/words";
import type { Job, JobOf } from "../../studio/studio";
import { videoWords } from "./samples/videos";

const profiles = [
  dramaGoodsProfile,
  goodsProfile,
  shopProfile,
  photoProfile,
  framesProfile,
  picturesProfile,
  wordsProfile,
  dramaProfile,
];

/** Films are cut in whole pairs of dots. */
export const sized = (shorter: number, ratio: number) => ({
  width: 2 * Math.round((shorter * Math.max(1, ratio)) / 2),
  height: 2 * Math.round(shorter / Math.min(1, ratio) / 2),
});

const shop = /^(\S+[馆店宿]|夜灯咖啡|四点早餐) (\S+)$/;

function picture(
  text: string,
  index: number,
  { id, ratio }: CaseRow,
  isOfFilm: boolean,
): JobOf<"picture" | "page"> {
  const size = sized(720, isOfFilm ? ratio : 0.75);
  const [, title, hour] = shop.exec(text) ?? [];
  if (title)
    return { kind: "page", layout: "shopfront", title, text: `街 ${hour}`, seed: id, ...size };
  return { kind: "picture", text, seed: id + index, ...size };
}

function wordsOf({ id }: CaseRow) {
  const words = videoWords[id];
  if (!words) throw new Error(`nothing says what the example ${id} shows`);
  return words;
}

function examplePictures(example: CaseRow, insId: number): [string, Job][] {
  const { id, ratio, prompt, duration = 5 } = example;
  const { look, seed = id, pictures = [] } = wordsOf(example);
  // A film between two pictures has their shape, and so has a photo that moves.
  const isOfFilm = insId === 408 || pictures.length === 2;
  const used = pictures.map((text, index) => picture(text, index, example, isOfFilm));
  const film: JobOf<"film"> = {
    kind: "film",
    text: look,
    script: prompt,
    seed,
    seconds: duration,
    ...sized(480, ratio),
    pictures: used,
    ...(insId === 302 && { change: "fade" }),
  };
  const size = sized(400, ratio);
  // A film from words is announced by one of its own pictures.
  const cover: Job =
    pictures.length > 0
      ? { kind: "picture", text: look, seed, ...size }
      : { kind: "frame", film: { ...film, ...size }, second: 0.3 };
  return [
    [`${id}/film.mp4`, film],
    ...(pictures.length === 2 ? [] : [[`${id}/cover.jpg`, cover] satisfies [string, Job]]),
    ...used.map((job, index): [string, Job] => [`${id}/picture-${index}.jpg`, job]),
  ];
}

/** What the examples of the video tools show, by its address below "/videos/". */
export const videoPictures = new Map<string, Job>(
  profiles.flatMap(({ insId, cases }) =>
    cases.flatMap((example) => examplePictures(example, insId)),
  ),
);

/** What the film of an example shows first. Who orders the same gets the same. */
export function exampleLook(prompt: string): string | undefined {
  const example = profiles.flatMap(({ cases }) => cases).find((one) => one.prompt === prompt);
  return example && wordsOf(example).look;
}
