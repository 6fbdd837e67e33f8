import type { TemplateFamily } from "../templateFamily";

/** Pictures that begin to move, change or dance. */
export const motionTemplates: TemplateFamily[] = [
  {
    insId: 408,
    categories: [58],
    ratio: 0.56,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 221007, title: "回眸一笑百花开", look: "美女 汉服 粉色 桃花 清晨 回眸 特写", references: ["美女 汉服 桃花 写真"], hot: true },
      { id: 221001, title: "海风吹起白裙子", look: "美女 长发 裙 海边 夕阳 全身", references: ["美女 海边 写真"] },
      { id: 221003, title: "烟雨桥头撑伞人", look: "美女 旗袍 蓝色 江南 烟雨 侧脸 半身", references: ["美女 旗袍 江南 写真"] },
      { id: 221005, title: "霓虹夜的慢镜头", look: "美女 卷发 风衣 黑色 街 霓虹 大特写", references: ["美女 风衣 霓虹 写真"], hot: true },
      { id: 221004, title: "跑进一整片花海", look: "美女 草帽 裙 绿色 花海 白天 半身", references: ["美女 裙 花海 写真"] },
      { id: 221002, title: "落地窗前的早晨", look: "美女 长发 衬衫 落地窗 清晨 侧脸 特写", references: ["美女 衬衫 窗 写真"] },
      { id: 221008, title: "步摇轻响烛影深", look: "美女 簪花 汉服 红色 宫 灯光 特写", references: ["美女 簪花 汉服 写真"] },
      { id: 221010, title: "银杏落满她的肩", look: "美女 贝雷帽 大衣 红色 银杏 回头 半身", references: ["美女 贝雷帽 银杏 写真"] },
      { id: 221006, title: "把初雪吹向你", look: "美女 毛线帽 毛衣 蓝色 雪 大特写", references: ["美女 毛线帽 雪 写真"] },
      { id: 221009, title: "牵着我的手看海", look: "美女 丸子头 裙 蓝色 海边 黄昏 回眸 特写", references: ["美女 海边 黄昏 写真"] },
      { id: 222095, title: "大漠孤烟一抹红", look: "美女 披风 红色 沙漠 夕阳 远景", references: ["美女 披风 沙漠 写真"] },
      { id: 222092, title: "荷塘里的小晴天", look: "美女 汉服 绿色 荷塘 白天 低头 半身", references: ["美女 汉服 荷塘 写真"] },
      { id: 222097, title: "万盏天灯许一愿", look: "美女 汉服 紫色 孔明灯 夜 仰望 特写", references: ["美女 汉服 天灯 写真"] },
      { id: 222094, title: "红盖头下的心跳", look: "姑娘 汉服 凤冠 红色 灯光 低头 特写", references: ["姑娘 汉服 凤冠 写真"] },
      { id: 222096, title: "图书馆的初恋脸", look: "女生 刘海 衬衫 蓝色 室内 阳光 托腮 特写", references: ["女生 衬衫 室内 写真"] },
      { id: 222093, title: "水袖翻起千层浪", look: "美女 汉服 紫色 舞台 全身", references: ["美女 汉服 舞台 写真"] },
    ],
  },
  {
    insId: 304,
    otherSupport: 1005,
    categories: [58],
    ratio: 0.56,
    sample: "dance",
    // biome-ignore format: one template a line
    rows: [
      { id: 200045, title: "全网都在跳海豹舞", look: "女生 马尾 T恤 黄色 跳舞 舞台", templateId: 91852, hot: true },
      { id: 200046, title: "草原姑娘蒙古舞", look: "蒙古族 姑娘 草原 白天 全身", templateId: 91866 },
      { id: 222131, title: "抬起我的大花轿", look: "姑娘 汉服 凤冠 红色 古城 白天 全身", templateId: 91881 },
      { id: 222133, title: "顺风顺水跳起来", look: "女生 运动 蓝色 海边 白天 全身", templateId: 91906 },
      { id: 200051, title: "过年啦一起扭起来", look: "小女孩 汉服 红色 灯会 夜 全身", templateId: 91894 },
      { id: 222134, title: "千年等一回的她", look: "仙女 白色 荷塘 雾 全身", templateId: 91832 },
      { id: 222132, title: "爷爷也爱东北摇", look: "爷爷 皮帽 大衣 雪 全身", templateId: 91844 },
    ],
  },
  {
    insId: 300,
    otherSupport: 1001,
    categories: [59, 58],
    ratio: 0.56,
    sample: "parting",
    duration: 5,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 200057, title: "花瓣消失转场", look: "美女 裙 桃花 花园 黄昏 全身", references: ["美女 裙 桃花 写真"], hot: true },
      { id: 221011, title: "花瓣消失转场", look: "仙女 云海 清晨 全身", references: ["仙女 云海 写真"] },
      { id: 221012, title: "花瓣消失转场", look: "美女 长发 旗袍 红色 园林 夜 特写", seed: 4, references: ["美女 旗袍 园林 写真"] },
      { id: 221013, title: "花瓣消失转场", look: "新娘 头纱 海边 黄昏 半身", references: ["新娘 海边 写真"] },
      { id: 221014, title: "花瓣消失转场", look: "公主 汉服 金色 红墙 半身", references: ["公主 汉服 写真"] },
      { id: 221015, title: "花瓣消失转场", look: "美女 大衣 红色 梅花 雪 半身", references: ["美女 大衣 雪 写真"] },
      { id: 221016, title: "花瓣消失转场", look: "苗族 姑娘 梯田 清晨 半身", references: ["姑娘 民族 写真"] },
    ],
  },
  {
    insId: 300,
    otherSupport: 1001,
    categories: [53],
    ratio: 0.75,
    sample: "film",
    duration: 5,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 200004, title: "魔童戏鱼", look: "小男孩 汉服 红色 荷塘 清晨 全身", references: ["小男孩 汉服 写真"] },
      { id: 200010, title: "温馨小院", look: "奶奶 橘猫 庭院 白天 半身", references: ["花园 风景"] },
      { id: 200022, title: "治愈自行车", look: "女生 草帽 裙 田野 夕阳 全身", references: ["女生 田野 写真"] },
      { id: 200024, title: "温馨小院", look: "爷爷奶奶 乡村 黄昏", references: ["乡村 风景 黄昏"] },
      { id: 200056, title: "小丑语录", look: "小伙 贝雷帽 西装 红色 舞台 夜 特写" },
    ],
  },
  {
    insId: 300,
    otherSupport: 1001,
    categories: [41],
    ratio: 0.75,
    sample: "film",
    duration: 5,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 200031, title: "猫咪搬砖", look: "猫 安全帽 街 白天", references: ["猫 街"], hot: true },
      { id: 200039, title: "猫咪做饭", look: "橘猫 厨师帽 拉面 室内 暖光", references: ["橘猫 室内"], hot: true },
    ],
  },
  {
    insId: 305,
    categories: [53],
    ratio: 0.56,
    sample: "change",
    // biome-ignore format: one template a line
    rows: [
      { id: 200047, title: "把自己做成手办", look: "少年 卫衣 街 白天 全身", scenes: ["少年 卫衣 棚拍 全身"], templateId: 67, hot: true },
      { id: 200048, title: "飞向花花世界", look: "小女孩 毛衣 室内 全身", scenes: ["小女孩 花环 裙 花海 全身"], templateId: 61 },
      { id: 222141, title: "一秒变健美冠军", look: "先生 衬衫 办公室 半身", scenes: ["健身男 增肌 运动 舞台 半身"], templateId: 69 },
      { id: 222142, title: "短发一秒长及腰", look: "女生 短发 T恤 街 白天 半身", scenes: ["女生 长发 裙 花园 夕阳 半身"], templateId: 28 },
      { id: 222143, title: "烫头不用去理发店", look: "女生 长发 衬衫 室内 白天 半身", scenes: ["女生 羊毛卷 衬衫 棚拍 黄色 半身"], templateId: 32 },
      { id: 222144, title: "掉进像素游戏里", look: "少年 耳机 T恤 室内 夜 半身", scenes: ["少年 T恤 草原 白天 像素 全身"], templateId: 45 },
      { id: 222145, title: "捏一个黏土的我", look: "女生 丸子头 毛衣 窗 白天 半身", scenes: ["小女孩 毛衣 棚拍 粉色 全身"], templateId: 50 },
      { id: 222146, title: "影分身，一人成团", look: "少年 汉服 黑色 竹林 雾 全身", scenes: ["剑客 汉服 斗篷 星河 全身"], templateId: 65 },
      { id: 222147, title: "今天全世界看我", look: "女生 T恤 街 白天 全身", scenes: ["女生 礼服 皇冠 舞台 灯光 全身"], templateId: 55, hot: true },
    ],
  },
  {
    insId: 305,
    categories: [53, 59],
    ratio: 0.56,
    sample: "parting",
    // biome-ignore format: one template a line
    rows: [
      { id: 200049, title: "谢幕也要够华丽", look: "先生 披风 舞台 灯光 全身", templateId: 58 },
      { id: 200050, title: "被光带走的下班路", look: "女生 大衣 街 霓虹 仰望 全身", templateId: 60 },
    ],
  },
  {
    insId: 302,
    categories: [54],
    ratio: 0.75,
    sample: "passing",
    duration: 5,
    // biome-ignore format: one template a line
    rows: [
      { id: 200012, title: "从春天走到冬天", look: "女生 大衣 花园 春 全身", references: ["女生 大衣 花园 春 全身", "女生 大衣 雪 全身"] },
      { id: 200053, title: "从校服到白衬衫", look: "少年 T恤 校园 白天 半身", references: ["少年 T恤 校园 白天 半身", "少年 衬衫 城市 黄昏 半身"], hot: true },
      { id: 200014, title: "白天到夜晚的城", look: "城市 风景 白天", references: ["城市 风景 白天", "城市 夜景"] },
      { id: 222153, title: "牵手到白头", look: "情侣 毛衣 海边 白天", references: ["情侣 毛衣 海边 白天", "爷爷奶奶 毛衣 海边 黄昏"], hot: true },
      { id: 222152, title: "毛坯房长成了家", look: "办公室 风景 白天", references: ["办公室 风景 白天", "客厅 暖光"] },
      { id: 222151, title: "一朵花叫醒山谷", look: "雪山 风景 清晨", references: ["雪山 风景 清晨", "花海 风景 白天"] },
      { id: 222154, title: "一杯喝完四季", look: "果汁 绿色 夏", references: ["果汁 绿色 夏", "咖啡 红色 雪"] },
    ],
  },
  {
    insId: 303,
    categories: [54],
    ratio: 0.56,
    sample: "blend",
    // biome-ignore format: one template a line
    rows: [
      { id: 200016, title: "我和狐狸去看极光", look: "女生 毛线帽 毛衣 狐狸 雪 夜 半身", references: ["女生 写真", "狐狸", "雪 夜景"], hot: true },
      { id: 200018, title: "猫咪坐上露营车", look: "橘猫 露营车 草原 夕阳", references: ["橘猫", "露营车"] },
      { id: 200020, title: "和熊猫分一根竹子", look: "小男孩 T恤 绿色 熊猫 竹林 白天 全身", references: ["小男孩 写真", "熊猫"] },
      { id: 222155, title: "奶奶和橘猫的晚霞", look: "奶奶 毛衣 橘猫 乡村 黄昏 半身", references: ["奶奶 写真", "橘猫", "乡村 风景 黄昏"] },
      { id: 200052, title: "老爸的第一辆房车", look: "爸爸 草帽 衬衫 房车 草原 白天", references: ["爸爸 写真", "房车"] },
      { id: 222157, title: "夏天属于柯基和瓜", look: "小女孩 辫 裙 柯基 花海 夏 半身", references: ["小女孩 写真", "柯基", "西瓜"] },
      { id: 222156, title: "小狐狸的生日会", look: "狐狸 生日帽 蛋糕 室内 暖光", references: ["狐狸", "生日蛋糕"] },
    ],
  },
  {
    insId: 301,
    categories: [54],
    ratio: 1.78,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 221063, title: "云海上的古城", look: "宫 风景 清晨", scenes: ["云海 风景 清晨", "红墙 风景 夕阳"] },
      { id: 222163, title: "满城灯火同时亮", look: "灯会 风景 夜", scenes: ["古城 风景 夜", "孔明灯 风景 夜"] },
      { id: 222161, title: "飞天从壁画醒来", look: "飞天 仙女 沙漠 敦煌 夕阳 全身", scenes: ["沙漠 风景 黄昏"] },
      { id: 222162, title: "小熊猫冒雪送快递", look: "小熊猫 鸭舌帽 礼盒 雪 夜", scenes: ["雪 风景 夜"] },
    ],
  },
];
