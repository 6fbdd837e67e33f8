/** What an example of the video tools shows, in words that the studio knows. */
interface VideoWords {
  /** Its film's first picture, which is also its cover. */
  look: string;
  /** Another number gives another picture of the same words. */
  seed?: number;
  /** The pictures that the film was made from; the name of a shop stands for the shop. */
  pictures?: string[];
}

export const videoWords: Record<number, VideoWords> = {
  // Films from words.
  46101: { look: "云海 天宫 风景 晨" },
  46102: { look: "美女 旗袍 江南 烟雨 全身" },
  46103: { look: "狐狸 雪 晨", seed: 19947 },
  46104: { look: "面条 夜市 霓虹" },
  46105: { look: "草原 风景 夕阳" },
  46106: { look: "男 卫衣 白色 太空 花 半身" },
  // Dramas.
  46801: { look: "女将军 头盔 铠甲 雪山 黄昏 半身" },
  46802: { look: "女生 毛衣 室内 清晨 特写" },
  46803: { look: "男 鸭舌帽 卫衣 室内 夜 半身" },
  46804: { look: "剑客 汉服 白色 云海 夜 全身" },
  46805: { look: "奶奶 毛衣 手机 田野 白天 半身" },
  46806: { look: "女生 风衣 地铁 夜 侧脸 半身" },
  // Dramas that sell something.
  46701: { look: "女生 衬衫 白色 口红 办公室 白天 半身", pictures: ["口红 红色"] },
  46702: { look: "奶奶 毛衣 咖啡 室内 清晨 半身", pictures: ["咖啡"] },
  46703: { look: "男生 风衣 雨伞 街 夜 半身", pictures: ["雨伞 蓝色"] },
  46704: { look: "女将军 铠甲 保温杯 雪山 半身", pictures: ["保温杯 红色"] },
  46705: { look: "女生 毛衣 橘猫 室内 暖光 半身", pictures: ["抱枕 粉色"] },
  46706: { look: "先生 西装 美食 夜市 半身", pictures: ["拉面"] },
  46707: { look: "少年 运动 草原 夕阳 全身", pictures: ["运动鞋"] },
  // Films for goods.
  46501: { look: "橙汁 室内 清晨", pictures: ["橙汁"] },
  46502: { look: "香水 星空 夜", pictures: ["香水 蓝色"] },
  46503: { look: "运动鞋 雪", pictures: ["运动鞋 白色"] },
  46504: { look: "茶 竹 晨", pictures: ["茶"] },
  46505: { look: "蛋糕 粉色 棚拍", pictures: ["蛋糕 粉色"] },
  46506: { look: "口红 红色 布景", pictures: ["口红 红色 布景"] },
  46507: { look: "咖啡 室内 窗 黄昏", pictures: ["咖啡"] },
  // Shops.
  30461: { look: "女生 毛衣 牛肉面 街 黄昏 半身", pictures: ["老巷面馆 傍晚"] },
  46602: { look: "女生 衬衫 花束 花园 清晨 半身", pictures: ["初见花店 清晨"] },
  46603: { look: "女生 大衣 咖啡 街 夜 半身", pictures: ["夜灯咖啡 夜"] },
  46604: { look: "女生 裙 海边 夕阳 半身", pictures: ["海风民宿 白天"] },
  46605: { look: "橘猫 室内 窗 白天", pictures: ["猫咪书店 白天"] },
  46606: { look: "先生 厨师帽 衬衫 包子 街 夜 半身", pictures: ["四点早餐 夜"] },
  // Photos that move.
  46401: { look: "女生 裙 花海 白天 半身", pictures: ["女生 裙 花海 白天 半身"] },
  46402: { look: "橘猫 室内 窗 白天", pictures: ["橘猫 室内 窗 白天"] },
  46403: { look: "雪山 风景 晨", pictures: ["雪山 风景 晨"] },
  46404: { look: "姑娘 汉服 灯会 夜 半身", pictures: ["姑娘 汉服 灯会 夜 半身"] },
  46405: { look: "男生 衬衫 海边 白天 半身", pictures: ["男生 衬衫 海边 白天 半身"] },
  46406: { look: "茶 竹 白天", pictures: ["茶 竹 白天"] },
  // From one picture to another.
  46201: { look: "树林 风景 晴", pictures: ["树林 风景 晴", "雪 风景"] },
  46202: {
    look: "女生 衬衫 白色 城市 全身",
    pictures: ["女生 衬衫 白色 城市 全身", "女生 汉服 庭院 全身"],
  },
  46203: { look: "海 风景 夕阳", pictures: ["海 风景 夕阳", "海 风景 星空"] },
  46204: { look: "橘猫 室内 远景", pictures: ["橘猫 室内 白天 远景", "橘猫 室内 白天"] },
  46205: { look: "花束 街 清晨", pictures: ["初见花店 清晨", "女生 毛衣 花束 花园 半身"] },
  46206: { look: "城市 风景 雾", pictures: ["城市 风景 雾", "城市 风景 晴"] },
  // Several pictures in one film.
  46301: {
    look: "女生 裙 熊猫 花园 半身",
    pictures: ["女生 裙 花园 半身", "熊猫", "花园 风景 春"],
  },
  46302: {
    look: "男生 夹克 海边 夕阳 全身",
    pictures: ["男生 卫衣 街 全身", "机车 红色", "海 风景 夕阳"],
  },
  46303: { look: "橘猫 狗 室内", pictures: ["橘猫 室内 白天", "哈士奇 室内 白天"] },
  46304: {
    look: "姑娘 汉服 云海 晨 全身",
    pictures: ["姑娘 汉服 庭院 全身", "白鹤", "天宫 云海 风景 晨"],
  },
  46305: { look: "女生 裙 香水 室内 窗 半身", pictures: ["女生 裙 室内 窗 半身", "香水"] },
  46306: {
    look: "全家 毛衣 雪 全身",
    pictures: ["爸爸 大衣 雪 全身", "妈妈 毛衣 雪 全身", "小男孩 毛衣 雪 全身", "哈士奇 雪"],
  },
};
