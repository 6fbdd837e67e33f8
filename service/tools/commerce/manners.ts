import { commerceTool } from "@/commerce/catalog/commerceTools";
import { readWish as readPicture } from "../../../studio/studio";
import { clothesLooks, storyLooks, toolManners } from "../../assets/samples/commerce";
import { bookOf } from "../../texts/bookTexts";
import { matchesFor } from "../../texts/choose";
import type { Dice } from "../../texts/dice";
import { readWish } from "../../texts/wish";

/** How a film sells: after its sample, or as the tool does it. */
export interface Manner {
  /** How the book calls it. */
  name: string;
  /** One after the other, as the sample shows them. */
  places: readonly string[];
  /** Who plays there in turn. Elsewhere goods are seen alone: beside a photo, painted people look like dolls. */
  people?: readonly string[];
  enters: "cut" | "fade" | "flash";
  music: string;
  /** Whoever sells is seen in every scene, not only in every other one. */
  isTalk?: true;
}

/** Says of such goods why to go on looking, and what to do in the end. `{}` is the product, where it is named. */
export function framesFor({ name }: Manner, goods: string, dice: Dice) {
  const wish = readWish(goods);
  const said = (part: string) => {
    const matches = matchesFor(bookOf("带货短片"), name + part, wish, dice);
    const [best] = matches;
    return matches.flatMap(({ entry }) =>
      entry.heading === best?.entry.heading ? entry.text : [],
    );
  };
  return { opens: said("开头"), closes: said("结尾") };
}

const talk: Manner = {
  name: "口播",
  places: ["客厅 暖光", "书房 白天", "窗 清晨"],
  enters: "cut",
  music: "轻快",
  isTalk: true,
};
const brand: Manner = {
  name: "品牌",
  places: ["棚拍", "雪山 晨", "海边 夕阳", "城市 夜"],
  enters: "fade",
  music: "大气",
};
const drama: Manner = {
  name: "剧情",
  places: ["街 雨夜", "阳台 黄昏", "城市 夕阳", "窗 清晨"],
  enters: "fade",
  music: "抒情",
  isTalk: true,
};
const diary: Manner = {
  name: "日记",
  places: ["卧室 白天", "厨房 清晨", "街 黄昏", "阳台 白天"],
  enters: "cut",
  music: "轻松",
};
const display: Manner = {
  name: "展示",
  places: ["棚拍", "窗 清晨", "棚拍 蓝色", "花园 白天"],
  enters: "cut",
  music: "清新",
};
const effect: Manner = {
  name: "效果",
  places: ["卧室 暖光", "棚拍 粉色", "花海 黄昏", "客厅 白天"],
  enters: "flash",
  music: "欢快",
};
const answer: Manner = {
  name: "解决烦恼",
  places: ["街 雨夜", "办公室 白天", "棚拍", "窗 清晨"],
  enters: "flash",
  music: "轻快",
};
const parcel: Manner = {
  name: "开箱",
  places: ["客厅 白天", "棚拍 粉色", "书房 暖光", "窗 清晨"],
  enters: "flash",
  music: "欢快",
};
const visit: Manner = {
  name: "探店",
  places: ["街 黄昏", "街 夜"],
  enters: "cut",
  music: "轻松",
};
const clothes: Manner = {
  name: "穿搭",
  places: ["街 白天", "棚拍"],
  enters: "cut",
  music: "时尚",
};

const ofStyles: Record<number, Manner | undefined> = {
  54: talk,
  53: brand,
  52: drama,
  51: diary,
  1: display,
  35: effect,
  55: answer,
  56: parcel,
};
const ofTools = { talk, diary, visit };

/** Nobody serves food in the street at night, beside a bed or between books. */
const unserved = /^(?:街|城市|办公室|书房|卧室|雪山)/;

/** The same manner, with food on tables or where it comes from. */
export function serving(manner: Manner, called: string, told: string): Manner {
  const isFood = readPicture(called || told).words.some(({ kind }) => kind === "food");
  if (!isFood) return manner;
  const origin = readPicture(told).words.find(
    ({ kind, draws }) => kind === "place" && draws.setting,
  );
  const places = manner.places.map((place, turn) => {
    if (origin && turn === 0) return `${origin.text} 白天`;
    if (!unserved.test(place)) return place;
    return turn % 2 === 0 ? "厨房 白天" : "餐厅 暖光";
  });
  return { ...manner, places };
}

/** That of the sample, which also says where it plays, and who with. */
export function mannerOf(toolId: number, sampleId = 0): Manner {
  const { follows } = commerceTool(toolId);
  const own = toolManners[toolId];
  const story = follows === "story" && storyLooks[sampleId];
  if (story) return { ...drama, places: story, people: story };
  const street = follows === "clothes" && clothesLooks[sampleId];
  if (street) return { ...clothes, places: [street, ...clothes.places] };
  return own ? ofTools[own] : (ofStyles[sampleId] ?? display);
}
