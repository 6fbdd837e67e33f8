import type { JobOf } from "../../../studio/studio";

interface StillSample {
  /** What its example shows. */
  look: string;
  /** What is done to the photo, where nobody takes the place of the figure in the example. */
  change?: JobOf<"retouch">["change"];
  /** As on official papers. */
  isCard?: true;
}

/** What the templates that make pictures show and do, by their ids. */
// biome-ignore format: one template a line
export const danceStills: Record<number, StillSample> = {
  100701: { look: "奶奶 毛衣 庭院 黑白 写真", change: { kind: "repair" } },
  100702: { look: "女生 长发 衬衫 窗 白天 特写", change: { kind: "sharpen" } },
  100703: { look: "女生 裙 花海 春 写真", change: { kind: "edit", text: "背景换成花海" } },
  100704: { look: "女生 裙 海边 夕阳 写真", change: { kind: "edit", text: "背景换成海边日落" } },
  100705: { look: "少年 毛衣 雪山 清晨 写真", change: { kind: "edit", text: "背景换成雪山" } },
  100706: { look: "先生 大衣 城市 夜 写真", change: { kind: "edit", text: "背景换成城市，变成夜晚" } },
  100711: { look: "姑娘 汉服 红色 灯会 夜 写真" },
  100712: { look: "先生 汉服 红色 灯会 写真" },
  100713: { look: "姑娘 斗篷 红色 梅花 雪 写真" },
  100714: { look: "女生 大衣 红色 城市 烟花 夜 写真" },
  100715: { look: "姑娘 旗袍 红色 园林 写真" },
  100716: { look: "公主 凤冠 汉服 灯会 夜 写真" },
  100721: { look: "女生 西装 蓝底", isCard: true },
  100722: { look: "女生 衬衫 白底", isCard: true },
  100723: { look: "男生 西装 红底", isCard: true },
  100724: { look: "女生 黑色休闲西装 灰底", isCard: true },
  100725: { look: "小男孩 衬衫 蓝底", isCard: true },
  100726: { look: "女生 学士帽 西装 蓝底 写真" },
};
