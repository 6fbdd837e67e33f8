import type { SampleFamily } from "../samples";

/** Pictures that begin to move, change or dance. */
export const motions: SampleFamily[] = [
  {
    kind: "film",
    // biome-ignore format: one sample a line
    samples: {
      221007: { look: "美女 汉服 粉色 桃花 清晨 回眸 特写", references: ["美女 汉服 粉色 桃花 清晨 写真"] },
      221001: { look: "美女 长发 裙 海边 夕阳 全身", references: ["美女 长发 裙 海边 夕阳 写真"] },
      221003: { look: "美女 旗袍 蓝色 江南 烟雨 侧脸 半身", references: ["美女 旗袍 蓝色 江南 烟雨 写真"] },
      221005: { look: "美女 卷发 风衣 黑色 街 霓虹 大特写", references: ["美女 卷发 风衣 黑色 街 霓虹 写真"] },
      221004: { look: "美女 草帽 裙 绿色 花海 白天 半身", references: ["美女 草帽 裙 绿色 花海 白天 写真"] },
      221002: { look: "美女 长发 衬衫 落地窗 清晨 侧脸 特写", references: ["美女 长发 衬衫 落地窗 清晨 写真"] },
      221008: { look: "美女 簪花 汉服 红色 宫 灯光 特写", references: ["美女 簪花 汉服 红色 宫 灯光 写真"] },
      221010: { look: "美女 贝雷帽 大衣 红色 银杏 回头 半身", references: ["美女 贝雷帽 大衣 红色 银杏 写真"] },
      221006: { look: "美女 毛线帽 毛衣 蓝色 雪 大特写", references: ["美女 毛线帽 毛衣 蓝色 雪 写真"] },
      221009: { look: "美女 丸子头 裙 蓝色 海边 黄昏 回眸 特写", references: ["美女 丸子头 裙 蓝色 海边 黄昏 写真"] },
      222095: { look: "美女 披风 红色 沙漠 夕阳 远景", references: ["美女 披风 红色 沙漠 夕阳 写真"] },
      222092: { look: "美女 汉服 绿色 荷塘 白天 低头 半身", references: ["美女 汉服 绿色 荷塘 白天 写真"] },
      222097: { look: "美女 汉服 紫色 孔明灯 夜 仰望 特写", references: ["美女 汉服 紫色 孔明灯 夜 写真"] },
      222094: { look: "姑娘 汉服 凤冠 红色 灯光 低头 特写", references: ["姑娘 汉服 凤冠 红色 灯光 写真"] },
      222096: { look: "女生 刘海 衬衫 蓝色 室内 阳光 托腮 特写", references: ["女生 刘海 衬衫 蓝色 室内 阳光 写真"] },
      222093: { look: "美女 汉服 紫色 舞台 全身", references: ["美女 汉服 紫色 舞台 写真"] },
      200004: { look: "小男孩 汉服 红色 荷塘 清晨 全身", references: ["小男孩 汉服 写真"] },
      200010: { look: "奶奶 橘猫 庭院 白天 半身", references: ["奶奶 橘猫 庭院 白天"] },
      200022: { look: "女生 草帽 裙 田野 夕阳 全身", references: ["女生 草帽 裙 田野 夕阳"] },
      200024: { look: "爷爷奶奶 乡村 黄昏", references: ["爷爷奶奶 乡村 黄昏"] },
      200056: { look: "小伙 贝雷帽 西装 红色 舞台 夜 特写" },
      200031: { look: "猫 安全帽 街 白天", references: ["猫 安全帽 街"] },
      200039: { look: "橘猫 厨师帽 拉面 室内 暖光", references: ["橘猫 厨师帽 室内"] },
      221063: { look: "宫 风景 清晨", scenes: ["云海 风景 清晨", "红墙 风景 夕阳"] },
      222163: { look: "灯会 风景 夜", scenes: ["古城 风景 夜", "孔明灯 风景 夜"] },
      222161: { look: "飞天 仙女 沙漠 敦煌 夕阳 全身", scenes: ["沙漠 风景 黄昏"] },
      222162: { look: "小熊猫 鸭舌帽 礼盒 雪 夜", scenes: ["雪 风景 夜"] },
    },
  },
  {
    kind: "dance",
    // biome-ignore format: one sample a line
    samples: {
      200045: { look: "女生 马尾 T恤 黄色 跳舞 舞台" },
      200046: { look: "蒙古族 姑娘 草原 白天 全身" },
      222131: { look: "姑娘 汉服 凤冠 红色 古城 白天 全身" },
      222133: { look: "女生 运动 蓝色 海边 白天 全身" },
      200051: { look: "小女孩 汉服 红色 灯会 夜 全身" },
      222134: { look: "仙女 白色 荷塘 雾 全身" },
      222132: { look: "爷爷 皮帽 大衣 雪 全身" },
    },
  },
  {
    kind: "parting",
    // biome-ignore format: one sample a line
    samples: {
      200057: { look: "美女 裙 桃花 花园 黄昏 全身", references: ["美女 裙 桃花 写真"] },
      221011: { look: "仙女 云海 清晨 全身", references: ["仙女 云海 写真"] },
      221012: { look: "美女 长发 旗袍 红色 园林 夜 特写", seed: 4, references: ["美女 旗袍 园林 写真"] },
      221013: { look: "新娘 头纱 海边 黄昏 半身", references: ["新娘 海边 写真"] },
      221014: { look: "公主 汉服 金色 红墙 半身", references: ["公主 汉服 写真"] },
      221015: { look: "美女 大衣 红色 梅花 雪 半身", references: ["美女 大衣 雪 写真"] },
      221016: { look: "苗族 姑娘 梯田 清晨 半身", references: ["姑娘 民族 写真"] },
      200049: { look: "先生 披风 舞台 灯光 全身" },
      200050: { look: "女生 大衣 街 霓虹 仰望 全身" },
    },
  },
  {
    kind: "change",
    // biome-ignore format: one sample a line
    samples: {
      200047: { look: "少年 卫衣 街 白天 全身", scenes: ["少年 卫衣 棚拍 全身"] },
      200048: { look: "小女孩 毛衣 室内 全身", scenes: ["小女孩 花环 裙 花海 全身"] },
      222141: { look: "先生 衬衫 办公室 半身", scenes: ["健身男 增肌 运动 舞台 半身"] },
      222142: { look: "女生 短发 T恤 街 白天 半身", scenes: ["女生 长发 裙 花园 夕阳 半身"] },
      222143: { look: "女生 长发 衬衫 室内 白天 半身", scenes: ["女生 羊毛卷 衬衫 棚拍 黄色 半身"] },
      222144: { look: "少年 耳机 T恤 室内 夜 半身", scenes: ["少年 T恤 草原 白天 像素 全身"] },
      222146: { look: "少年 汉服 黑色 竹林 雾 全身", scenes: ["剑客 斗篷 星河 全身"] },
      222147: { look: "女生 T恤 街 白天 全身", scenes: ["女生 礼服 皇冠 舞台 灯光 全身"] },
    },
  },
  {
    kind: "clay",
    samples: { 222145: { look: "女生 丸子头 毛衣 蓝色 棚拍 特写" } },
  },
  {
    kind: "passing",
    // biome-ignore format: one sample a line
    samples: {
      200012: { look: "女生 大衣 花园 春 全身", references: ["女生 大衣 花园 春 全身", "女生 大衣 雪 全身"] },
      200053: { look: "少年 T恤 校园 白天 半身", references: ["少年 T恤 校园 白天 半身", "少年 衬衫 城市 黄昏 半身"] },
      200014: { look: "城市 风景 白天", references: ["城市 风景 白天", "城市 夜景"] },
      222153: { look: "情侣 毛衣 海边 白天", references: ["情侣 毛衣 海边 白天", "爷爷奶奶 毛衣 海边 黄昏"] },
      222152: { look: "落地窗 风景 白天", references: ["落地窗 风景 白天", "客厅 暖光"] },
      222151: { look: "雪山 风景 清晨", references: ["雪山 风景 清晨", "花海 风景 白天"] },
      222154: { look: "果汁 绿色 夏", references: ["果汁 绿色 夏", "咖啡 红色 雪"] },
    },
  },
  {
    kind: "blend",
    // biome-ignore format: one sample a line
    samples: {
      200016: { look: "女生 毛线帽 毛衣 狐狸 雪 夜 半身", references: ["女生 写真", "狐狸", "雪 夜 风景"] },
      200018: { look: "橘猫 露营车 草原 夕阳", references: ["橘猫", "露营车"] },
      200020: { look: "小男孩 T恤 绿色 熊猫 竹林 白天 全身", references: ["小男孩 写真", "熊猫"] },
      222155: { look: "奶奶 毛衣 橘猫 草原 黄昏 半身", references: ["奶奶 写真", "橘猫", "草原 风景 黄昏"] },
      200052: { look: "爸爸 草帽 衬衫 房车 草原 白天", references: ["爸爸 写真", "房车"] },
      222157: { look: "小女孩 辫 裙 柯基 花海 夏 半身", references: ["小女孩 写真", "柯基", "西瓜"] },
      222156: { look: "狐狸 生日帽 蛋糕 室内 暖光", references: ["狐狸", "生日蛋糕"] },
    },
  },
];
