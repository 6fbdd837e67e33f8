import type { TemplateFamily } from "../templateFamily";

/** Pictures that begin to move, change or dance. */
export const motionTemplates: TemplateFamily[] = [
  {
    insId: 408,
    categories: [58],
    ratio: 0.56,
    isFilm: true,
    references: 1,
    // biome-ignore format: one template a line
    rows: [
      { id: 221007, title: "回眸一笑百花开", hot: true },
      { id: 221001, title: "海风吹起白裙子" },
      { id: 221003, title: "烟雨桥头撑伞人" },
      { id: 221005, title: "霓虹夜的慢镜头", hot: true },
      { id: 221004, title: "跑进一整片花海" },
      { id: 221002, title: "落地窗前的早晨" },
      { id: 221008, title: "步摇轻响烛影深" },
      { id: 221010, title: "银杏落满她的肩" },
      { id: 221006, title: "把初雪吹向你" },
      { id: 221009, title: "牵着我的手看海" },
      { id: 222095, title: "大漠孤烟一抹红" },
      { id: 222092, title: "荷塘里的小晴天" },
      { id: 222097, title: "万盏天灯许一愿" },
      { id: 222094, title: "红盖头下的心跳" },
      { id: 222096, title: "图书馆的初恋脸" },
      { id: 222093, title: "水袖翻起千层浪" },
    ],
  },
  {
    insId: 304,
    otherSupport: 1005,
    categories: [58],
    ratio: 0.56,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 200045, title: "全网都在跳海豹舞", templateId: 91852, hot: true },
      { id: 200046, title: "草原姑娘蒙古舞", templateId: 91866 },
      { id: 222131, title: "抬起我的大花轿", templateId: 91881 },
      { id: 222133, title: "顺风顺水跳起来", templateId: 91906 },
      { id: 200051, title: "过年啦一起扭起来", templateId: 91894 },
      { id: 222134, title: "千年等一回的她", templateId: 91832 },
      { id: 222132, title: "爷爷也爱东北摇", templateId: 91844 },
    ],
  },
  {
    insId: 300,
    otherSupport: 1001,
    categories: [59, 58],
    ratio: 0.56,
    isFilm: true,
    duration: 5,
    mode: 0,
    references: 1,
    // biome-ignore format: one template a line
    rows: [
      { id: 200057, title: "花瓣消失转场", hot: true },
      { id: 221011, title: "花瓣消失转场" },
      { id: 221012, title: "花瓣消失转场" },
      { id: 221013, title: "花瓣消失转场" },
      { id: 221014, title: "花瓣消失转场" },
      { id: 221015, title: "花瓣消失转场" },
      { id: 221016, title: "花瓣消失转场" },
    ],
  },
  {
    insId: 300,
    otherSupport: 1001,
    categories: [53],
    ratio: 0.75,
    isFilm: true,
    duration: 5,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 200004, title: "魔童戏鱼", references: 1 },
      { id: 200010, title: "温馨小院", references: 1 },
      { id: 200022, title: "治愈自行车", references: 1 },
      { id: 200024, title: "温馨小院", references: 1 },
      { id: 200056, title: "小丑语录" },
    ],
  },
  {
    insId: 300,
    otherSupport: 1001,
    categories: [41],
    ratio: 0.75,
    isFilm: true,
    duration: 5,
    mode: 0,
    references: 1,
    // biome-ignore format: one template a line
    rows: [
      { id: 200031, title: "猫咪搬砖", hot: true },
      { id: 200039, title: "猫咪做饭", hot: true },
    ],
  },
  {
    insId: 305,
    categories: [53],
    ratio: 0.56,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 200047, title: "把自己做成手办", templateId: 67, hot: true },
      { id: 200048, title: "飞向花花世界", templateId: 61 },
      { id: 222141, title: "一秒变健美冠军", templateId: 69 },
      { id: 222142, title: "短发一秒长及腰", templateId: 28 },
      { id: 222143, title: "烫头不用去理发店", templateId: 32 },
      { id: 222144, title: "掉进像素游戏里", templateId: 45 },
      { id: 222145, title: "捏一个黏土的我", templateId: 50 },
      { id: 222146, title: "影分身，一人成团", templateId: 65 },
      { id: 222147, title: "今天全世界看我", templateId: 55, hot: true },
    ],
  },
  {
    insId: 305,
    categories: [53, 59],
    ratio: 0.56,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 200049, title: "谢幕也要够华丽", templateId: 58 },
      { id: 200050, title: "被光带走的下班路", templateId: 60 },
    ],
  },
  {
    insId: 302,
    categories: [54],
    ratio: 0.75,
    proportion: 1072,
    isFilm: true,
    duration: 5,
    references: 2,
    // biome-ignore format: one template a line
    rows: [
      { id: 200012, title: "从春天走到冬天" },
      { id: 200053, title: "从校服到白衬衫", hot: true },
      { id: 200014, title: "白天到夜晚的城" },
      { id: 222153, title: "牵手到白头", hot: true },
      { id: 222152, title: "毛坯房长成了家" },
      { id: 222151, title: "一朵花叫醒山谷" },
      { id: 222154, title: "一杯喝完四季" },
    ],
  },
  {
    insId: 303,
    categories: [54],
    ratio: 0.56,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 200016, title: "我和狐狸去看极光", references: 3, hot: true },
      { id: 200018, title: "猫咪坐上露营车", references: 2 },
      { id: 200020, title: "和熊猫分一根竹子", references: 2 },
      { id: 222155, title: "奶奶和橘猫的晚霞", references: 3 },
      { id: 200052, title: "老爸的第一辆房车", references: 2 },
      { id: 222157, title: "夏天属于柯基和瓜", references: 3 },
      { id: 222156, title: "小狐狸的生日会", references: 2 },
    ],
  },
  {
    insId: 301,
    categories: [54],
    ratio: 1.78,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 221063, title: "云海上的古城" },
      { id: 222163, title: "满城灯火同时亮" },
      { id: 222161, title: "飞天从壁画醒来" },
      { id: 222162, title: "小熊猫冒雪送快递" },
    ],
  },
];
