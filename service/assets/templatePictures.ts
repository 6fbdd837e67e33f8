import { creators } from "@/templates/creators";
import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { isFilm, type TemplateSource } from "@/templates/templateFamily";
import type { Job } from "../studio/jobs";
import { spokenIn } from "../studio/picture/promptWords";
import { film, filmCover } from "./templateFilms";

/** A poster's cover is the poster itself. */
function still(source: TemplateSource, width: number): Job {
  const { id, title, look, seed = id, sample, ratio } = source;
  if (isFilm(sample)) return filmCover({ ...source, sample }, width);
  const wish = { text: look, seed, width, height: Math.round(width / ratio) };
  const text = orlimTemplatePrompts[id]?.prompt ?? title;
  if (sample === "poster") return { kind: "poster", ...wish, text, scene: look };
  if (sample === "picture") return { kind: "picture", ...wish };
  const lines = spokenIn(text).map(({ line }) => line);
  const words = sample === "comic" ? lines.join("\n") : title;
  return { kind: "page", layout: sample, title: words, ...wish };
}

/** They show the same people as the sample. */
const references = ({ id, look, seed = id, references = [] }: TemplateSource): [string, Job][] =>
  references.map((text, index) => [
    `${id}/reference-${index}.jpg`,
    {
      kind: "bill",
      design: "print",
      title: "",
      text: look,
      prints: [text],
      seed,
      width: 480,
      height: 640,
    },
  ]);

const faces = [
  "女生 头像",
  "猫",
  "男生 头像",
  "山水 风景",
  "姑娘 汉服 头像",
  "狗",
  "咖啡",
  "先生 头像",
];
const face = (_: string, index: number): [string, Job] => [
  `creators/${index}.jpg`,
  { kind: "picture", text: faces[index % faces.length] ?? "", seed: index, width: 96, height: 96 },
];

const banner = (name: string, title: string, text: string, seed: number): [string, Job] => [
  `banners/${name}.jpg`,
  { kind: "page", layout: "banner", title, text, seed, width: 1098, height: 321 },
];

/** Every picture and film of the templates, by its address below "/templates/". */
export const templatePictures = new Map<string, Job>([
  ...orlimTemplateData.rows.flatMap((row): [string, Job][] => [
    [`${row.id}/cover.jpg`, still(row, 400)],
    isFilm(row.sample)
      ? [`${row.id}/film.mp4`, film({ ...row, sample: row.sample })]
      : [`${row.id}/picture.jpg`, still(row, 800)],
    ...references(row),
  ]),
  ...creators.map(face),
  banner("347", "AI唱歌跳舞\n一张照片，开口就唱", "女生 裙 唱歌 舞台 半身", 11),
  banner("405", "AI短剧\n一句话，拍出你的大女主", "女将军 铠甲 雪山 黄昏 半身", 8),
  banner("348", "带货视频\n上传商品图，自动成片", "女生 口红 棚拍 半身", 9),
]);
