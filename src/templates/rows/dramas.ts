import type { TemplateFamily } from "../templateFamily";

/** Short plays, some of them with the user's own face. */
export const dramaTemplates: TemplateFamily[] = [
  {
    insId: 405,
    categories: [68],
    ratio: 0.56,
    sample: "drama",
    // biome-ignore format: one template a line
    rows: [
      { id: 222072, title: "重生后我成了女将军", look: "女将军 头盔 铠甲 雪山 黄昏 半身", scenes: ["女将军 铠甲 古城 夜 全身", "女将军 铠甲 雪 大特写"], hot: true },
      { id: 222069, title: "凤印落谁家", look: "王妃 汉服 凤冠 红墙 夜", scenes: ["姑娘 汉服 宫 夜 全身", "王妃 汉服 凤冠 宫 灯光 特写"], hot: true },
      { id: 190021, title: "退婚当天他后悔了", look: "先生 西装 落地窗 夜景 半身", scenes: ["女生 礼服 花园 黄昏 全身", "先生 西装 城市 夜 特写"] },
      { id: 190024, title: "小师妹才是大魔王", look: "仙女 紫色 仙侠 云海 回眸 半身", scenes: ["剑客 汉服 高山 夜 全身", "仙女 紫色 星河 特写"] },
      { id: 190034, title: "假千金的打脸日记", look: "女生 礼服 皇冠 灯光 半身", scenes: ["女生 礼服 城市 夜 全身", "奶奶 旗袍 室内 暖光"], seed: 5 },
      { id: 190042, title: "末世来临我有超市", look: "少年 斗篷 沙漠 黄昏 半身", scenes: ["少年 卫衣 街 霓虹 全身", "少年 斗篷 沙漠 特写"] },
      { id: 222070, title: "外卖员是首富千金", look: "女生 鸭舌帽 卫衣 黄色 街 夜 半身", scenes: ["爷爷 西装 室内 灯光 半身", "女生 礼服 城市 夜景 全身"], hot: true },
      { id: 222071, title: "穿成反派他亲妹", look: "女生 毛衣 蛋糕 室内 暖光", scenes: ["先生 风衣 街 夜 半身", "女生 毛衣 室内 特写"] },
      { id: 222073, title: "长公主今日休夫", look: "公主 汉服 金色 红墙 抱臂 半身", scenes: ["将军 铠甲 古城 清晨 全身", "公主 汉服 金色 宫 黄昏 全身"], hot: true },
      { id: 222074, title: "我在冥府开奶茶店", look: "女生 卫衣 奶茶 灯会 夜", scenes: ["先生 乌纱 汉服 蓝色 灯会 夜 半身", "奶茶 夜"] },
      { id: 222075, title: "全家偷听我心声", look: "小女孩 毛衣 粉色 室内 托腮 半身", scenes: ["妈妈 大衣 室内 半身", "爸爸 西装 室内 半身"] },
      { id: 222076, title: "闪婚老公是消防员", look: "先生 安全帽 大衣 橙色 街 夜 抱臂 半身", scenes: ["女生 毛衣 街 夜 特写", "情侣 毛衣 城市 清晨"] },
      { id: 222077, title: "八零年代卖盒饭", look: "姑娘 辫 衬衫 红色 包子 街 清晨 胶片", scenes: ["爷爷 衬衫 街 白天 半身", "包子 白天"] },
      { id: 222078, title: "师父他总想飞升", look: "先生 汉服 白色 云海 仰望 半身", scenes: ["小男孩 汉服 竹林 全身", "先生 汉服 白色 星河 全身"] },
      { id: 222089, title: "错位婚书", look: "姑娘 汉服 凤冠 红色 灯会 半身", scenes: ["将军 铠甲 室内 灯光 半身", "姑娘 汉服 红色 江南 烟雨 全身"] },
      { id: 222090, title: "午夜出租车", look: "女生 裙 红色 街 夜 侧脸 半身", scenes: ["先生 大衣 街 霓虹 半身", "城市 夜景 风景"] },
    ],
  },
  {
    insId: 428,
    categories: [68],
    ratio: 1.78,
    sample: "drama",
    duration: 30,
    proportion: 1017,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 222082, title: "重启人生", look: "女生 大衣 城市 清晨 半身", references: ["女生 证件照"], scenes: ["女生 T恤 校园 白天 半身", "女生 毛衣 海边 夕阳 半身"], hot: true },
      { id: 222081, title: "婆婆撑场", look: "奶奶 旗袍 红色 宫 灯光 半身", references: ["奶奶 写真"], scenes: ["女生 礼服 室内 灯光 半身", "奶奶 旗袍 红色 室内 特写"], hot: true },
      { id: 222079, title: "五十岁正好", look: "妈妈 裙 草帽 海边 夕阳 半身", references: ["妈妈 写真"], scenes: ["妈妈 裙 蓝色 花海 全身", "妈妈 裙 草帽 海边 特写"] },
      { id: 222087, title: "我的好兄弟", look: "少年 运动 校园 夏 半身", references: ["少年 头像", "小伙 头像"], scenes: ["小伙 T恤 街 黄昏 半身", "少年 衬衫 城市 夜 半身"] },
      { id: 222080, title: "银龄压轴", look: "奶奶 旗袍 舞台 灯光 叉腰 半身", references: ["奶奶 头像"], scenes: ["奶奶 旗袍 舞台 全身", "奶奶 旗袍 舞台 特写"] },
      { id: 222083, title: "开始永远不晚", look: "爷爷 运动 草原 清晨 半身", references: ["爷爷 头像"], scenes: ["爷爷 运动 江 清晨 全身", "小男孩 T恤 草原 挥手 半身"] },
      { id: 222085, title: "老哥练过", look: "先生 衬衫 街 夜 抱臂 半身", references: ["先生 头像"], scenes: ["先生 衬衫 街 夜 全身", "姑娘 毛衣 街 夜 半身"] },
      { id: 222086, title: "舞王回归", look: "先生 西装 舞台 霓虹 跳舞", references: ["先生 西装 头像", "女生 裙 头像"], scenes: ["情侣 舞台 灯光", "先生 西装 银杏 全身"] },
      { id: 222088, title: "公园棋王", look: "爷爷 毛衣 银杏 托腮 半身", references: ["爷爷 毛衣 头像"], scenes: ["少年 耳机 卫衣 银杏 半身", "爷爷 毛衣 银杏 特写"] },
      { id: 222084, title: "一竿封神", look: "先生 斗笠 大衣 江 清晨 半身", references: ["先生 大衣 头像"], scenes: ["山水 风景 清晨", "先生 斗笠 大衣 江 特写"] },
    ],
  },
  {
    insId: 427,
    categories: [68, 54],
    ratio: 1.78,
    sample: "drama",
    duration: 30,
    proportion: 1017,
    // biome-ignore format: one template a line
    rows: [
      { id: 222068, title: "婚礼MV｜十里红妆", look: "新娘 婚礼 古城 黄昏", references: ["女生 头像", "男生 头像"], scenes: ["姑娘 汉服 凤冠 红色 灯会 半身", "婚礼 花园 夜"], hot: true },
    ],
  },
];
