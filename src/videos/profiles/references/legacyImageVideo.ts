import type { ReferenceTool } from "./referenceTool";

const picture = { pictures: 1, ratio: 0.56, proportion: 1, duration: 5 };
const words = { ratio: 0.56, proportion: 1, duration: 15 };

/** Photos that begin to move. Forms hand a case back whole, so a shipped one never changes. */
export const legacyImageVideo: ReferenceTool = {
  profileId: 300,
  title: "图生视频",
  hint: "描述图片里的人或物怎么动、镜头怎么走",
  description: "写清楚动作和镜头，画面会更符合预期",
  maxCharacters: 1000,
  durations: [5, 10, 15],
  ratios: ["16:9", "9:16", "1:1", "4:3", "3:4", "2:3", "3:2", "21:9"].map((name, id) => ({
    id,
    name,
  })),
  modes: [
    { title: "Seedance-标准", quality: 0, resolution: "480p" },
    { title: "Seedance-高清", quality: 1, resolution: "720p" },
  ],
  sourceAspect: true,
  styles: [
    { title: "微笑", prompt: "人物慢慢露出微笑，镜头缓缓推近。" },
    { title: "眨眼", prompt: "人物看着镜头轻轻眨眼，目光温柔。" },
    { title: "打招呼", prompt: "人物看着镜头说：“你好呀！好久不见。”" },
    { title: "花瓣雨", prompt: "花瓣从空中慢慢飘落，光线轻轻晃动，镜头缓缓上移。" },
    { title: "风吹过", prompt: "树叶在风里纷纷飘落，镜头慢慢向右移动。" },
    { title: "拉远", prompt: "镜头慢慢拉远，光线轻轻晃动。" },
  ],
  groups: [
    {
      id: 101,
      name: "热门案例",
      cases: [
        {
          ...words,
          id: 30342,
          name: "古风仙侠战斗",
          prompt:
            "云海之上，剑客拔剑迎风而立。镜头推近，剑客转身挥剑，剑光划开云层。仙女从天宫飞下，与剑客比武，花瓣被剑气卷起。最后两人收剑行礼，镜头拉远，晚霞铺满群山。",
        },
        {
          ...words,
          id: 30344,
          name: "现代都市短片",
          prompt:
            "城市清晨，女生拿着咖啡走过街头，风吹起风衣。镜头跟着她穿过人群，她回头一笑。夜幕降临，霓虹亮起，女生在天台张开双臂，城市的灯光在身后闪烁，镜头慢慢拉远。",
        },
        {
          ...picture,
          id: 30052,
          name: "花海转身",
          prompt: "女生站在花海里，听见有人叫她，转身看向镜头，露出微笑，裙摆和花朵一起随风摇晃。",
        },
        {
          ...picture,
          id: 30053,
          name: "古城拔剑",
          prompt: "剑客闭着眼睛站在古城前，忽然睁眼拔剑，披风被风卷起，落叶在剑锋前停住。",
        },
        {
          ...picture,
          id: 30057,
          name: "樱花雨",
          prompt: "姑娘在樱花树下转了一圈，花瓣纷纷落下，她伸手接住一片，镜头围绕她慢慢旋转。",
        },
        {
          ...picture,
          id: 30058,
          name: "雪中回眸",
          prompt: "大雪飘落，女生缓缓回头，呼出一口白气，雪花落在睫毛上，她眨眨眼睛笑了。",
        },
        {
          ...picture,
          id: 30044,
          name: "舞台开场",
          prompt: "灯光一束束亮起，女生踩着节拍跳舞，彩带从空中落下，镜头从舞台边缘慢慢推近。",
        },
        {
          ...picture,
          id: 30045,
          name: "爷爷的招手",
          prompt: "爷爷站在院子里看见家人回来，笑着招手，金色的落叶在身后慢慢飘下。",
        },
        {
          ...picture,
          id: 30046,
          name: "奶奶的生日歌",
          prompt: "暖光下，奶奶对着蛋糕唱歌，烛光在脸上轻轻晃动，唱完后双手合十许愿。",
        },
        {
          ...picture,
          id: 30049,
          name: "球场欢呼",
          prompt: "少年投进最后一球，举起双手欢呼，跳了起来，夕阳从身后照过来。",
        },
        {
          ...picture,
          id: 30042,
          name: "橘猫挥爪",
          prompt: "橘猫坐在窗边，看见镜头后抬起爪子打招呼，歪了歪头，尾巴轻轻摆动。",
        },
        {
          ...picture,
          id: 30051,
          name: "柯基奔跑",
          prompt: "柯基在草原上向镜头奔跑，耳朵一上一下，舌头吐在外面，草叶被踩得飞起来。",
        },
        {
          ...picture,
          id: 30054,
          name: "熊猫跳舞",
          prompt: "竹林里，熊猫听见音乐站了起来，左右摇摆着跳舞，竹叶跟着节拍落下。",
        },
        {
          ...picture,
          id: 30055,
          name: "狐狸听雪",
          prompt: "狐狸坐在雪地里，抬头看雪花落下，抖了抖耳朵，慢慢向镜头挥手。",
        },
        {
          ...picture,
          id: 30056,
          name: "企鹅鞠躬",
          prompt: "企鹅系着领结站在雪地上，左右看看，摇摇晃晃走近镜头，弯腰鞠躬。",
        },
        {
          ...picture,
          id: 30082,
          name: "香水星河",
          prompt: "香水瓶慢慢旋转，瓶身折射出星光，细小的光点围着它飘动，镜头缓缓推近。",
        },
        {
          ...picture,
          id: 30081,
          name: "咖啡热气",
          prompt: "清晨的窗边，咖啡冒着热气，杯子在光里慢慢转动，光斑从桌面上移过。",
        },
        {
          ...picture,
          id: 30071,
          name: "雪山日出",
          prompt: "太阳从雪山后面升起，云海翻滚，光线一点点照亮山顶，镜头慢慢拉远。",
          ratio: 1.78,
          proportion: 0,
        },
        {
          ...picture,
          id: 30072,
          name: "海上晚霞",
          prompt: "晚霞映在海面上，海浪一层层涌来，海鸥从远处飞过，镜头缓缓向右移动。",
          ratio: 1.78,
          proportion: 0,
        },
        {
          ...picture,
          id: 30073,
          name: "荷塘细雨",
          prompt: "细雨落在荷塘，荷叶轻轻摇晃，水面泛起一圈圈波纹，镜头慢慢下移。",
          ratio: 1.78,
          proportion: 0,
        },
        {
          ...picture,
          id: 30041,
          name: "婚纱与海风",
          prompt: "新娘站在海边，头纱被海风吹起，她笑着转了一圈，夕阳在裙摆上闪光。",
        },
        {
          ...picture,
          id: 30043,
          name: "灯会许愿",
          prompt: "姑娘捧着一盏灯走过灯会，停下来抬头许愿，孔明灯从她身后一盏盏升起。",
        },
      ],
    },
  ],
};
