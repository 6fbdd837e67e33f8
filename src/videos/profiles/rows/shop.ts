import { homeTools } from "@/home/tools";
import { commerceTexts, type ProfileRow } from "../profileRow";

const upright = { pictures: 1, ratio: 0.56, proportion: 1068, duration: 15 };

export const shopProfile: ProfileRow = {
  ...commerceTexts,
  insId: 417,
  title: homeTools[417].title,
  hint: "上传门头照片，描述店铺特色，或让 AI 根据门头撰写探店文案",
  maxCharacters: 1000,
  descriptionTitle: "探店文案",
  description: "请输入店铺特色，或让 AI 撰写",
  durations: [10, 15],
  pictureName: "商铺门头图片",
  styles: [
    {
      id: 1,
      title: "烟火气",
      prompt:
        "傍晚的街边，店里的灯一盏盏亮起，热气从后厨飘出来，探店的女生说：“排队再久，也值得等。”",
    },
    {
      id: 2,
      title: "文艺",
      prompt: "阳光落在店门口，镜头慢慢推近，客人坐在桌前看书，女生说：“在这里，时间慢了下来。”",
    },
    {
      id: 3,
      title: "深夜",
      prompt: "雨夜的街角只有这家店还亮着灯，镜头慢慢靠近，女生说：“晚归的人，都认得这盏灯。”",
    },
    {
      id: 4,
      title: "周末",
      prompt: "周末的午后，门口的花开得正好，朋友们笑着走进店里，镜头慢慢推近",
    },
  ],
  aiScript: {
    title: "👉点击让AI根据门头撰写探店文案",
    description: "AI 智能撰写探店文案",
    loading: "正在撰写文案，请耐心等待 1 分钟",
  },
  group: { id: 104, name: "探店视频模版" },
  cases: [
    {
      ...upright,
      id: 30461,
      name: "巷子里的老面馆",
      prompt: `镜头一：傍晚的老街，探店的女生站在面馆门口，对着镜头挥手。
女生说：“这条巷子里最难排队的一家，今天终于等到了。”
镜头二：她捧起一碗牛肉面，大口吃着，热气升起。
女生说：“汤熬了一整夜，来晚了可别怪我没告诉你。”`,
    },
    {
      ...upright,
      id: 46602,
      name: "街角的花店",
      prompt:
        "清晨的街角，花店的门慢慢打开，阳光照在一桶桶鲜花上。镜头从门头缓缓下移，穿过花丛，女店主正在包一束玫瑰。女店主说：“每天第一束花，送给今天第一位客人。”最后镜头拉远，整间花店像一幅油画。",
    },
    {
      ...upright,
      id: 46603,
      name: "深夜咖啡馆",
      prompt:
        "雨夜的街道，咖啡馆的灯光是整条街最暖的颜色。镜头推门而入，咖啡师正在拉花，客人靠在窗边看书。女生说：“加班到十点的人，都知道这盏灯。”特写一杯热拿铁，窗外雨珠滑落。",
    },
    {
      ...upright,
      id: 46604,
      name: "海边的民宿",
      prompt:
        "海边的白色小楼，风吹起门前的帘子。镜头从招牌慢慢推进，穿过院子，阳台外就是大海。女生说：“推开门，就是一整片海。”夕阳落下，阳台上的两把椅子面向海面，画面定格。",
      ratio: 1.78,
      proportion: 1067,
    },
    {
      ...upright,
      id: 46605,
      name: "猫咪书店",
      prompt:
        "安静的书店，一只橘猫坐在书架前，阳光落在地板上。小猫跑过来，坐在它身边。女生说：“店长有四条腿，收银全靠可爱。”最后橘猫看着镜头，画面定格。",
      duration: 10,
    },
    {
      ...upright,
      id: 46606,
      name: "凌晨四点的早餐铺",
      prompt:
        "天还没亮，街边的早餐铺已经亮起灯。镜头推近招牌，老板掀开蒸笼，包子白白胖胖，热气升起。男士说：“二十年，每天四点，从没迟到过。”老板笑着把包子递给客人。",
    },
  ],
};
