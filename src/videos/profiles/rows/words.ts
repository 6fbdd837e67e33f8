import { commonTexts, type ProfileRow } from "../profileRow";

const wide = { ratio: 1.78, proportion: 1067, duration: 10 };
const upright = { ...wide, ratio: 0.56, proportion: 1068 };

export const wordsProfile: ProfileRow = {
  ...commonTexts,
  insId: 301,
  title: "文生视频",
  hint: "描述你想生成的画面：谁、在哪里、做什么、镜头怎么动",
  maxCharacters: 1000,
  descriptionTitle: "创意描述",
  description: "一句话就能生成视频，描述越具体越好",
  modelLabel: "",
  durations: [5, 10],
  ratioLabel: "",
  ratios: [],
  styles: [
    {
      id: 1,
      title: "萌宠",
      prompt:
        "一只橘猫趴在窗台上晒太阳，慢慢伸了个懒腰，窗外是飘落的樱花，镜头缓缓推近，画面温暖治愈",
    },
    {
      id: 2,
      title: "国风",
      prompt:
        "穿汉服的姑娘撑着油纸伞走过石桥，细雨落在湖面上，远处是江南的白墙黛瓦，镜头跟随她慢慢移动",
    },
    {
      id: 3,
      title: "山海",
      prompt:
        "清晨的雪山脚下，湖面倒映着金色的山峰，薄雾缓缓散开，一只小船划过，镜头从高处慢慢下降",
    },
    {
      id: 4,
      title: "都市",
      prompt:
        "夜晚的城市街头，霓虹灯倒映在雨后的地面上，女生戴着耳机慢慢走过，车流在背景中划出光线",
    },
    {
      id: 5,
      title: "美食",
      prompt: "一碗热气腾腾的牛肉面放在木桌上，镜头慢慢推近，葱花和汤汁清晰可见，热气缓缓升起",
    },
    {
      id: 6,
      title: "奇幻",
      prompt: "云海之上漂浮着一座宫殿，仙鹤成群飞过，阳光穿过云层洒下金色的光柱，镜头缓缓环绕",
    },
  ],
  group: { id: 100, name: "文生视频模版" },
  cases: [
    {
      ...wide,
      id: 46101,
      name: "云上宫殿",
      prompt:
        "黎明时分，云海之上漂浮着一座金色宫殿，仙鹤从远处飞来，阳光穿过云层，镜头从云中慢慢升起，缓缓推向宫殿的大门。",
    },
    {
      ...upright,
      id: 46102,
      name: "雨巷油纸伞",
      prompt:
        "江南的雨巷，穿旗袍的女子撑着油纸伞慢慢走远，雨水顺着屋檐滴落，青石板映着灯笼的光，镜头跟在她身后缓缓移动。",
    },
    {
      ...wide,
      id: 46103,
      name: "雪地里的狐狸",
      prompt:
        "清晨的雪地，一只火红的狐狸停下脚步，抬头看向镜头，呼出白色的雾气，雪花慢慢落在它的背上，远处是安静的松林。",
      duration: 5,
    },
    {
      ...upright,
      id: 46104,
      name: "夜市烟火",
      prompt:
        "热闹的夜市，摊主翻动铁板上的小吃，火光和热气升起，人群在灯笼下走过，镜头从摊位慢慢拉远，露出整条街的灯火。",
    },
    {
      ...wide,
      id: 46105,
      name: "草原骏马",
      prompt:
        "夕阳下的草原，一匹骏马迎着风奔跑，鬃毛飞扬，草浪起伏，镜头从侧面跟随，远处的雪山被染成金色。",
    },
    {
      ...upright,
      id: 46106,
      name: "宇航员与花",
      prompt:
        "荒凉的星球上，宇航员蹲下身，看着岩石缝里开出的一朵小花，头盔上映着蓝色的地球，镜头慢慢推近到花瓣上。",
      duration: 5,
    },
  ],
};
