import { assetOrigin } from "@/core/settings";
import { voiceMedia } from "@/paid/voices/dubbingVoiceCatalog";
import { voices } from "@/paid/voices/voices";

const picture = (name: string) => `${assetOrigin}/characters/${name}.jpg`;

/** Faces that can speak at once, each with a voice that suits it. Stored forms name them by id. */
export const characterGroups = [
  {
    id: 1,
    name: "职场",
    characterList: [
      character(1, "新闻主播", 106),
      character(2, "商务顾问", 116),
      character(3, "知性讲师", 155),
      character(4, "青年讲师", 109),
      character(5, "金牌销售", 113),
      character(6, "企业家", 157),
    ],
  },
  {
    id: 2,
    name: "生活",
    characterList: [
      character(7, "邻家女孩", 153),
      character(8, "阳光男孩", 142),
      character(9, "美食妈妈", 112),
      character(10, "健身教练", 132),
      character(11, "和蔼奶奶", 150),
      character(12, "幽默大爷", 141),
    ],
  },
  {
    id: 3,
    name: "国风",
    characterList: [
      character(13, "汉服才女", 152),
      character(14, "江南书生", 138),
      character(15, "旗袍佳人", 154),
      character(16, "少年将军", 158),
      character(17, "小仙童", 105),
      character(18, "茶艺师", 147),
    ],
  },
];

function character(id: number, name: string, speakerId: number) {
  return { id, name, speakerId, imageUrl: picture(`${id}`) };
}

export type CatalogCharacter = ReturnType<typeof character>;

/** Descriptions from which a character can be made, each with what came of it. */
export const exampleGroups = [
  {
    id: 1,
    name: "写实",
    characterList: [
      example(
        1,
        "财经主播",
        "一位三十岁左右的女主播，盘发，穿深蓝色西装，坐在演播室里，正面看着镜头，神情自信。",
      ),
      example(
        2,
        "咖啡师",
        "一位年轻男士，短发，穿米色衬衫和围裙，站在咖啡馆里，正面微笑，暖色灯光。",
      ),
      example(
        3,
        "幼儿园老师",
        "一位温柔的年轻女老师，马尾，穿黄色毛衣，在明亮的教室里，正面微笑。",
      ),
      example(
        4,
        "程序员",
        "一位戴眼镜的年轻男士，穿灰色卫衣，在办公室里，正面看着镜头，神情平静。",
      ),
      example(
        5,
        "花店老板",
        "一位卷发女士，穿绿色长裙，站在开满鲜花的花园里，正面微笑，阳光柔和。",
      ),
      example(
        6,
        "医生",
        "一位中年男医生，短发，穿白衬衫，在明亮的办公室里，正面看着镜头，神情亲切。",
      ),
      example(7, "太极爷爷", "一位白发爷爷，穿白色汉服，在清晨的公园里，正面微笑，精神很好。"),
      example(8, "中学生", "一位短发少女，穿蓝色卫衣，站在校园的树下，正面微笑，阳光明亮。"),
    ],
  },
  {
    id: 2,
    name: "古风",
    characterList: [
      example(
        9,
        "江南女子",
        "一位江南女子，盘发，穿淡粉色汉服，站在湖边的柳树下，正面看着镜头，神情温柔。",
      ),
      example(
        10,
        "白衣剑客",
        "一位年轻剑客，长发束起，穿白色汉服，站在竹林里，正面看着镜头，神情冷静。",
      ),
      example(11, "宫廷贵妃", "一位贵妃，盘发，戴金色皇冠，穿红色汉服，在华丽的宫殿里，正面微笑。"),
      example(12, "边关将军", "一位中年将军，穿银色铠甲，站在雪山前，正面看着镜头，神情坚定。"),
      example(13, "旗袍名伶", "一位年轻女子，卷发，穿墨绿色旗袍，在暖光的客厅里，正面看着镜头。"),
      example(14, "书院先生", "一位中年先生，穿青色汉服，在书房里，正面微笑，神情儒雅。"),
      example(
        15,
        "采茶姑娘",
        "一位采茶姑娘，辫子，戴草帽，穿蓝色上衣，站在春天的山坡上，正面微笑。",
      ),
      example(16, "小书童", "一位小男孩，穿蓝色汉服，在书房里，正面微笑，活泼可爱。"),
    ],
  },
  {
    id: 3,
    name: "奇幻",
    characterList: [
      example(
        17,
        "森林精灵",
        "一位长发精灵少女，戴花环，穿绿色长裙，在清晨的森林里，正面看着镜头。",
      ),
      example(
        18,
        "星际船长",
        "一位年轻船长，短发，穿银色夹克，身后是星空，正面看着镜头，神情坚定。",
      ),
      example(
        19,
        "雪国女王",
        "一位雪国女王，白色长发，戴银色皇冠，穿白色礼服，站在雪山前，正面看着镜头。",
      ),
      example(20, "海底公主", "一位长发公主，戴珍珠皇冠，穿蓝色长裙，在海底，正面微笑。"),
      example(21, "魔法学徒", "一位戴眼镜的少年，穿黑色斗篷，在点着烛光的书房里，正面看着镜头。"),
      example(
        22,
        "未来歌手",
        "一位粉色短发的女歌手，穿黑色夹克，在霓虹灯闪烁的夜晚街头，正面看着镜头。",
      ),
      example(23, "熊猫掌柜", "一只戴草帽、系红围巾的熊猫，站在竹林里，正面看着镜头，憨厚可爱。"),
      example(24, "月光仙子", "一位仙子，盘发，穿紫色汉服，站在月光下的湖边，正面微笑。"),
    ],
  },
];

function example(id: number, name: string, prompt: string) {
  return { id, name, prompt, imageUrl: picture(`example-${id}`) };
}

export type CharacterExample = ReturnType<typeof example>;

/** What a photo can be changed into before it becomes a character. */
export const photoStyles = ["商务形象", "国风", "油画", "动漫", "黏土"].map((name, index) => ({
  id: index + 1,
  name,
  imageUrl: picture(`style-${index + 1}`),
}));

/** The anchors that read a script. */
export const speakers = voices.map(({ id, name, categoryId }) => ({
  id,
  name,
  categoryId,
  ...voiceMedia(id),
}));

export type Speaker = (typeof speakers)[number];

export const speakerGroups = ["女声", "男声", "童声"].map((name, index) => ({
  id: index + 1,
  name,
  speakerList: speakers.filter(({ categoryId }) => categoryId === index + 1),
}));

export const photoAvatarConfig = {
  txtPersonContent:
    "请描述角色的年龄、发型、服装、表情和所在的地方，例如：一位年轻女士，长发，穿白衬衫，在办公室里，正面微笑。",
  popupTitle: "请选择一张清晰的单人正面照片",
  popupContent:
    "五官完整露出，光线均匀，看着镜头，头部上方留有空间。请勿使用多人合照、侧脸、低头、戴口罩或墨镜、过暗或模糊的照片。",
  popupUrl: picture("guide"),
};
