import { characterExampleGroups } from "@/avatars/photo/character/characterExamples";
import { photoCharacters, photoStyleNames } from "@/avatars/photo/photoCharacters";
import type { Job, JobOf } from "../../studio/studio";

/** Who is seen for each of the ready characters, and the seed that suits them best. */
const people: Record<number, [text: string, seed: number]> = {
  1: ["女主播，盘发，深蓝色西装，影棚", 2],
  2: ["先生，深蓝色西装，办公室，白天", 7],
  3: ["女老师，短发，米色衬衫，书房，白天", 6],
  4: ["年轻男士，浅蓝色衬衫，书房，白天", 5],
  5: ["女士，卷发，米色休闲西装，办公室，白天", 6],
  6: ["先生，深蓝色西装，城市，金色", 1],
  7: ["女孩，马尾，粉色毛衣，室内，白天", 1],
  8: ["少年，黄色卫衣，草原，白天", 2],
  9: ["妈妈，丸子头，橙色毛衣，室内，暖光", 5],
  10: ["小伙，蓝色运动背心，城市，白天", 5],
  11: ["奶奶，红色毛衣，室内，白天", 3],
  12: ["爷爷，绿色毛衣，公园，白天", 4],
  13: ["女子，浅粉色汉服，樱花，白天", 6],
  14: ["书生，青色汉服，庭院，清晨", 3],
  15: ["女子，墨绿色旗袍，室内，暖光", 7],
  16: ["将军，银色铠甲，雪山", 3],
  17: ["小男孩，白色汉服，云海，清晨", 6],
  18: ["女子，盘发，白色汉服，茶山，清晨", 7],
};

const character = (text: string, seed: number): JobOf<"page"> => ({
  kind: "page",
  layout: "character",
  title: "",
  text,
  seed,
  width: 768,
  height: 1024,
});

/** How the same person looks in each of the styles. */
const looks: [scene: string, look: JobOf<"drawing">["look"]][] = [
  ["女 西装 办公室 白天", "clear"],
  ["女 汉服 红色 园林 白天", "palace"],
  ["女 毛衣 室内 暖光", "impasto"],
  ["女 校园 T恤 草原 白天", "anime"],
  ["女 毛衣 黄色 影棚", "clay"],
];

function styled(name: string, index: number): [string, Job] {
  const [scene, look] = looks[index] ?? [name, "clear"];
  const who = { text: "年轻女子，长发，衬衫", seed: 4 };
  const wish = { text: name, scene: `${scene} 长发 特写`, seed: index, width: 540, height: 720 };
  return [`style-${index + 1}.jpg`, { kind: "drawing", look, who, isDressed: true, ...wish }];
}

/** Every picture of the photo avatar, by its address below "/characters/". */
export const characterPictures = new Map<string, Job>([
  ...photoCharacters.map(({ id, name }): [string, Job] => [
    `${id}.jpg`,
    character(...(people[id] ?? [name, id])),
  ]),
  ...characterExampleGroups
    .flatMap(({ characterList }) => characterList)
    .map(({ id, prompt }): [string, Job] => [`example-${id}.jpg`, character(prompt, id + 200)]),
  ...photoStyleNames.map(styled),
  [
    "guide.jpg",
    {
      ...character("女生，长发，白色衬衫，室内，白天", 2),
      layout: "photoGuide",
      width: 600,
      height: 600,
    },
  ],
]);
