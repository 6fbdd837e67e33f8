import { homeTools } from "@/home/tools";
import { commonTexts, goodsRatios, type ProfileRow } from "../profileRow";

const upright = { ratio: 0.56, proportion: 1068, duration: 5 };

export const picturesProfile: ProfileRow = {
  ...commonTexts,
  insId: 303,
  title: homeTools[303].title,
  hint: "描述几张图片中的人物、物品和场景如何出现在同一段视频里",
  maxCharacters: 300,
  descriptionTitle: "创意描述",
  description: "添加1至4张图片，让它们出现在同一段视频里",
  modelLabel: "生成模式",
  unfitModel: "replaced",
  modes: [{ title: "高清", quality: 1, resolution: "720p" }],
  durations: [5, 10],
  ratios: goodsRatios.filter(({ name }) => ["9:16", "16:9", "1:1"].includes(name)),
  refusal: "请核对1至4张参考图、300字符描述及多图融合参数",
  group: { id: 106, name: "多图融合模版" },
  cases: [
    {
      ...upright,
      id: 46301,
      name: "和熊猫喝下午茶",
      prompt: "女生和熊猫坐在花园的小桌旁喝下午茶，熊猫捧着茶杯，女生笑着看向它，花瓣慢慢飘落。",
      pictures: 3,
    },
    {
      ...upright,
      id: 46302,
      name: "机车与落日",
      prompt: "男生骑着机车驶过海边公路，夕阳照在他身上，海浪拍打礁石，镜头从侧面跟随移动。",
      pictures: 3,
      ratio: 1.78,
      proportion: 1067,
    },
    {
      ...upright,
      id: 46303,
      name: "猫和狗的合影",
      prompt: "橘猫和小狗并排坐在沙发上，橘猫慢慢靠在小狗身上，小狗转头看它，阳光照进客厅。",
      pictures: 2,
      ratio: 1,
      proportion: 1073,
    },
    {
      ...upright,
      id: 46304,
      name: "仙鹤引路",
      prompt:
        "穿汉服的姑娘走在云海之上，仙鹤从她身边飞过，远处的宫殿在云中若隐若现，镜头缓缓拉远。",
      pictures: 3,
      duration: 10,
    },
    {
      ...upright,
      id: 46305,
      name: "她和她的香水",
      prompt: "女生拿起香水瓶，对着阳光轻轻一喷，光点在空中散开，她闭上眼睛微笑，窗帘随风飘动。",
      pictures: 2,
    },
    {
      ...upright,
      id: 46306,
      name: "一家人的雪天",
      prompt: "爸爸、妈妈和孩子在雪地里堆雪人，小狗在旁边跑来跑去，雪花慢慢落下，画面温馨热闹。",
      pictures: 4,
      ratio: 1.78,
      proportion: 1067,
      duration: 10,
    },
  ],
};
