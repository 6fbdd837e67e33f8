import type { TemplateFamily } from "../templateFamily";

/** People who speak, and faces that sing. */
export const peopleTemplates: TemplateFamily[] = [
  {
    insId: 327,
    categories: [64],
    ratio: 0.56,
    sample: "speech",
    // biome-ignore format: one template a line
    rows: [
      { id: 210004, title: "三句话讲清一本好书", look: "女生 主播 毛衣 室内 暖光", hot: true },
      { id: 210010, title: "茶叶怎么挑不踩坑", look: "姑娘 斗笠 汉服 绿色 茶山 清晨 半身" },
      { id: 210001, title: "颈椎不好先改这三点", look: "女医生 白大褂 半身", seed: 3 },
      { id: 210002, title: "房贷提前还划算吗", look: "先生 西装 蓝色 落地窗 白天 半身" },
      { id: 210003, title: "番茄炒蛋总出水？", look: "小伙 厨师帽 衬衫 室内 暖光 半身", hot: true },
      { id: 210005, title: "新手养猫避雷清单", look: "女生 短发 毛衣 橘猫 室内 白天 半身" },
      { id: 210006, title: "小店老板的开张致辞", look: "小伙 卫衣 红色 半身 街 白天" },
      { id: 210007, title: "二手房砍价四句话", look: "女生 休闲西装 城市 黄昏 半身" },
      { id: 210008, title: "劳动合同避坑提醒", look: "律师 先生 西装 半身 落地窗" },
      { id: 210009, title: "孩子拖拉别再催了", look: "妈妈 卷发 衬衫 蓝色 室内 清晨 半身" },
      { id: 222105, title: "非遗蓝染的三分钟", look: "奶奶 民族 蓝色 庭院 白天 半身" },
      { id: 222106, title: "健身新手第一周", look: "健身男 增肌 运动 城市 清晨 半身" },
      { id: 222107, title: "返乡果农的开场白", look: "小伙 草帽 衬衫 田野 秋 半身" },
      { id: 222102, title: "一分钟自我介绍模板", look: "女生 马尾 西装 办公室 白天 半身" },
      { id: 222108, title: "聊聊古诗里的月亮", look: "先生 汉服 蓝色 星河 夜 半身" },
      { id: 222103, title: "带爸妈旅行的锦囊", look: "女生 草帽 裙 海边 夕阳 半身" },
      { id: 222104, title: "换季护肤只做减法", look: "女生 丸子头 衬衫 粉色 棚拍 半身" },
      { id: 222101, title: "早睡挑战第七天", look: "少年 T恤 室内 清晨 半身" },
    ],
  },
  {
    insId: 346,
    categories: [64],
    ratio: 0.75,
    sample: "picture",
    // biome-ignore format: one template a line
    rows: [
      { id: 211002, title: "江南小姐姐数字人", look: "女生 旗袍 江南 园林 写真", hot: true },
      { id: 222113, title: "茶馆说书先生", look: "先生 汉服 青色 灯会 暖光 半身" },
      { id: 222111, title: "白衬衫新闻主播", look: "先生 衬衫 办公室 白天 半身" },
      { id: 222112, title: "爱讲故事的奶奶", look: "奶奶 毛衣 红色 窗 夕阳 半身" },
      { id: 222114, title: "元气运动教练", look: "女生 短发 运动 草原 清晨 叉腰 半身" },
    ],
  },
  {
    insId: 330,
    categories: [64],
    ratio: 0.75,
    sample: "song",
    // biome-ignore format: one template a line
    rows: [
      { id: 200041, title: "奶奶开口唱苹果香", look: "奶奶 簪花 民族 草原 夕阳 半身", templateId: 91661 },
      { id: 222121, title: "爷爷吼一嗓黄河水", look: "爷爷 头帕 衬衫 梯田 黄昏 半身", templateId: 91653 },
      { id: 222122, title: "月老今天又掉线", look: "少年 汉服 红色 灯会 夜 半身", templateId: 91656 },
      { id: 222123, title: "小姐姐唱青山绿水", look: "女生 辫 裙 绿色 花海 白天 半身", templateId: 91680 },
    ],
  },
  {
    insId: 331,
    categories: [64],
    ratio: 0.75,
    sample: "song",
    // biome-ignore format: one template a line
    rows: [
      { id: 200042, title: "霸总卖萌挑战", look: "霸总 西装 粉色 棚拍 特写", templateId: 92002 },
      { id: 200044, title: "表情管理彻底失败", look: "女生 贝雷帽 毛衣 黄色 棚拍 特写", templateId: 92006 },
      { id: 222124, title: "萌娃一百个表情", look: "小女孩 花环 裙 花园 特写", templateId: 92005 },
      { id: 222125, title: "老板也会抖眉毛", look: "先生 休闲西装 办公室 大特写", templateId: 91639 },
    ],
  },
  {
    insId: 329,
    categories: [41],
    ratio: 0.75,
    sample: "song",
    // biome-ignore format: one template a line
    rows: [
      { id: 200040, title: "我家猫会说唱", look: "猫 墨镜 街 霓虹", templateId: 91659, hot: true },
      { id: 200043, title: "做猫真的好难", look: "暹罗 领结 室内 暖光", templateId: 91667 },
      { id: 222126, title: "柯基唱土鸡土鸡蛋", look: "柯基 草帽 田野 白天", templateId: 91670 },
      { id: 222127, title: "兔兔轻唱苹果香", look: "兔 花环 花海 夕阳", templateId: 91663 },
      { id: 222128, title: "二哈跪求老天保佑", look: "哈士奇 围巾 雪 黄昏", templateId: 91654 },
    ],
  },
];
