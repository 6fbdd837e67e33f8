import type { TemplateFamily } from "../templateFamily";

/** People who speak, and faces that sing. */
export const peopleTemplates: TemplateFamily[] = [
  {
    insId: 327,
    categories: [64],
    ratio: 0.56,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 210004, title: "三句话讲清一本好书", hot: true },
      { id: 210010, title: "茶叶怎么挑不踩坑" },
      { id: 210001, title: "颈椎不好先改这三点" },
      { id: 210002, title: "房贷提前还划算吗" },
      { id: 210003, title: "番茄炒蛋总出水？", hot: true },
      { id: 210005, title: "新手养猫避雷清单" },
      { id: 210006, title: "小店老板的开张致辞" },
      { id: 210007, title: "二手房砍价四句话" },
      { id: 210008, title: "劳动合同避坑提醒" },
      { id: 210009, title: "孩子拖拉别再催了" },
      { id: 222105, title: "非遗蓝染的三分钟" },
      { id: 222106, title: "健身新手第一周" },
      { id: 222107, title: "返乡果农的开场白" },
      { id: 222102, title: "一分钟自我介绍模板" },
      { id: 222108, title: "聊聊古诗里的月亮" },
      { id: 222103, title: "带爸妈旅行的锦囊" },
      { id: 222104, title: "换季护肤只做减法" },
      { id: 222101, title: "早睡挑战第七天" },
    ],
  },
  {
    insId: 346,
    categories: [64],
    ratio: 0.75,
    // biome-ignore format: one template a line
    rows: [
      { id: 211002, title: "江南小姐姐数字人", hot: true },
      { id: 222113, title: "茶馆说书先生" },
      { id: 222111, title: "白衬衫新闻主播" },
      { id: 222112, title: "爱讲故事的奶奶" },
      { id: 222114, title: "元气运动教练" },
    ],
  },
  {
    insId: 330,
    categories: [64],
    ratio: 0.75,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 200041, title: "奶奶开口唱苹果香", templateId: 91661 },
      { id: 222121, title: "爷爷吼一嗓黄河水", templateId: 91653 },
      { id: 222122, title: "月老今天又掉线", templateId: 91656 },
      { id: 222123, title: "小姐姐唱青山绿水", templateId: 91680 },
    ],
  },
  {
    insId: 331,
    categories: [64],
    ratio: 0.75,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 200042, title: "霸总卖萌挑战", templateId: 92002 },
      { id: 200044, title: "表情管理彻底失败", templateId: 92006 },
      { id: 222124, title: "萌娃一百个表情", templateId: 92005 },
      { id: 222125, title: "老板也会抖眉毛", templateId: 91639 },
    ],
  },
  {
    insId: 329,
    categories: [41],
    ratio: 0.75,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 200040, title: "我家猫会说唱", templateId: 91659, hot: true },
      { id: 200043, title: "做猫真的好难", templateId: 91667 },
      { id: 222126, title: "柯基唱土鸡土鸡蛋", templateId: 91670 },
      { id: 222127, title: "兔兔轻唱苹果香", templateId: 91663 },
      { id: 222128, title: "二哈跪求老天保佑", templateId: 91654 },
    ],
  },
];
