import { homeTools } from "@/home/homeTools";
import type { Job } from "../studio/jobs";

type Tool = keyof typeof homeTools;

const small = { width: 300, height: 400 };
const large = { width: 600, height: 800 };
const badge = { kind: "badge", width: 144, height: 72 } as const;
const hero = { kind: "picture", width: 280, height: 330 } as const;

const picturesOf = (name: Tool, { title }: { title: string }): [string, Job][] => [
  [`${name}/icon.png`, { kind: "icon", name, size: 96 }],
  [`${name}/cover.jpg`, { kind: "cover", name, ...small }],
  [`${name}/mask.png`, { kind: "lettering", title, ...small }],
  [`${name}/large-cover.jpg`, { kind: "cover", name, ...large }],
  [`${name}/large-mask.png`, { kind: "lettering", title, ...large }],
];

const isTool = (id: number): id is Tool => id in homeTools;

/** Every picture of the home page, by its address below "/home/". */
export const homePictures = new Map<string, Job>([
  ...Object.entries(homeTools).flatMap(([key, tool]) => {
    const id = Number(key);
    return isTool(id) ? picturesOf(id, tool) : [];
  }),
  ["all/icon.png", { kind: "icon", name: "all", size: 96 }],
  ["405/hero.jpg", { ...hero, text: "王妃宫殿夜写真", seed: 1 }],
  ["428/hero.jpg", { ...hero, text: "女将军铠甲雪山写真", seed: 3 }],
  ["hot-a.png", { ...badge, title: "HOT", hue: 35 }],
  ["hot-b.png", { ...badge, title: "NEW", hue: 300 }],
  ["hot-c.png", { ...badge, title: "推荐", hue: 260 }],
]);
