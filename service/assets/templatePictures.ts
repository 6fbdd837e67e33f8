import { creators } from "@/templates/creators";
import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import type { Job } from "../../studio/studio";
import { isFilm, type TemplateSample, templateSample } from "./samples";
import { film, filmCover } from "./templateFilms";

/** A poster's cover is the poster itself. */
function still(sample: TemplateSample, width: number): Job {
  const { id, title, look, seed = id, kind, ratio } = sample;
  if (isFilm(kind)) return filmCover({ ...sample, kind }, width);
  const wish = { text: look, seed, width, height: Math.round(width / ratio) };
  const text = orlimTemplatePrompts[id]?.prompt ?? title;
  if (kind === "poster") return { kind, ...wish, text, scene: look };
  if (kind === "picture") return { kind, ...wish };
  const spoken = [...text.matchAll(/“([^”]+)”/g)].map(([, line]) => line);
  return {
    kind: "page",
    layout: kind,
    title: kind === "comic" ? spoken.join("\n") : title,
    ...wish,
  };
}

/** They show the same people as the sample. */
const references = ({ id, look, seed = id, references = [] }: TemplateSample): [string, Job][] =>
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
  ...orlimTemplateData.rows
    .map(templateSample)
    .flatMap((sample): [string, Job][] => [
      [`${sample.id}/cover.jpg`, still(sample, 400)],
      isFilm(sample.kind)
        ? [`${sample.id}/film.mp4`, film({ ...sample, kind: sample.kind })]
        : [`${sample.id}/picture.jpg`, still(sample, 800)],
      ...references(sample),
    ]),
  ...creators.map(face),
  banner("347", "AI唱歌跳舞\n一张照片，开口就唱", "女生 裙 唱歌 舞台 半身", 11),
  banner("405", "AI短剧\n一句话，拍出你的大女主", "女将军 铠甲 雪山 黄昏 半身", 8),
  banner("348", "带货视频\n上传商品图，自动成片", "女生 口红 棚拍 半身", 9),
]);
