/**
 * Turns a table in which each template is written once, under a home category, into a catalogue in
 * which each category carries its own full list. A row appears under its home and under the
 * categories in also, so 100101 comes out twice, under 12 and under 13, as two separate objects.
 * Items follow the order of the table: 9 begins with 100313 and others from 12, and its own rows
 * come after. Categories without a block of their own, such as 5 and 11, are filled through also
 * alone.
 */
interface PlayImageTemplate {
  /**
   * Has to be unique over the whole table, and different from the ids of the effect tools.
   * danceVideoSample and orlimPlayImageSample get nothing but this number, and their search stops
   * at the first match. A second row with a used id would be hidden behind the first and still add
   * its categories to those reported for it. The numbers need not follow one another: 91930 stands
   * between 100313 and 100527.
   */
  id: number;
  /**
   * Not a key: 100505 and 100302 share the title 鬼迷心窍 and differ in consume, 30 by default against
   * 80. It is more than a label, though. danceVideoSample puts it into the identity, and
   * orlimPlayImageSample writes it into originalTitle and into the instruction for the model. Even
   * a corrected spelling therefore changes what is built for a template, which then no longer
   * equals what was stored before.
   */
  title: string;
  /** The categories that it stands in beside the one under which it is written down. */
  also?: number[];
  /** How many photos it takes. */
  uploadNum?: 1 | 2;
  /** What it once cost. Quotes and tasks name it, though nobody pays that any more. */
  consume?: number;
  /** Width by height of its sample. */
  ratio?: number;
}

/** In the order in which they are shown. */
const categories = [
  { id: 12, title: "🔥热门" },
  { id: 9, title: "🎤对口型唱歌" },
  { id: 5, title: "💃照片跳舞" },
  { id: 1, title: "🧒萌娃跳舞" },
  { id: 6, title: "照片练武" },
  { id: 16, title: "萌宠热舞" },
  { id: 11, title: "👫情侣写真" },
  { id: 18, title: "小女孩舞蹈" },
  { id: 2, title: "春节特效视频" },
  { id: 4, title: "🎨AI修图" },
  { id: 13, title: "秋冬氛围写真" },
  { id: 17, title: "贺新年" },
  { id: 8, title: "📷春节写真" },
  { id: 7, title: "🪪证件照" },
];

/** By category. Quotes, tasks and receipts compare the rows, so none of them ever changes. */
// biome-ignore format: one template a line
const written: [categoryId: number, rows: PlayImageTemplate[]][] = [
  [12, [
    { id: 100529, title: "功夫女足舞蹈", also: [6] },
    { id: 100528, title: "踩点摇起来", also: [5] },
    { id: 100313, title: "一千年以后", also: [9], consume: 80, ratio: 0.58 },
    { id: 91930, title: "走过四季写真", also: [11], uploadNum: 2, consume: 100 },
    { id: 100527, title: "小猫抖肩舞", also: [16] },
    { id: 100526, title: "奶娃扭扭舞", also: [1] },
    { id: 100212, title: "冬日情侣写真", also: [11], uploadNum: 2, consume: 60, ratio: 0.74 },
    { id: 100101, title: "冬日自拍", also: [13], consume: 20, ratio: 0.75 },
    { id: 100525, title: "下班路上蹦一蹦", also: [5] },
    { id: 100314, title: "晚风吹过小巷", also: [9], consume: 80, ratio: 0.58 },
    { id: 100524, title: "柯基踏步操", also: [16] },
    { id: 100523, title: "裙摆转圈圈", also: [18] },
    { id: 100315, title: "把月亮唱给你听", also: [9], consume: 80, ratio: 0.58 },
    { id: 100522, title: "手势舞比个心", also: [5] },
    { id: 100102, title: "雪落肩头", also: [13], consume: 20, ratio: 0.75 },
    { id: 100521, title: "锣鼓一响扭秧歌", also: [2, 17] },
    { id: 100316, title: "山那边的姑娘", also: [9], consume: 80, ratio: 0.58 },
    { id: 100520, title: "草原抖肩舞", also: [5] },
    { id: 100519, title: "一招一式长拳", also: [6] },
    { id: 100211, title: "海边牵手写真", also: [11], uploadNum: 2, consume: 80 },
    { id: 100518, title: "萌娃海草手", also: [1] },
    { id: 100317, title: "老街的吉他", also: [9], consume: 80, ratio: 0.58 },
    { id: 100517, title: "机械舞定格", also: [5] },
    { id: 100103, title: "秋叶满地", also: [13], consume: 20, ratio: 0.75 },
    { id: 100516, title: "兔兔蹦蹦跳", also: [16] },
    { id: 91927, title: "花海双人写真", also: [11], uploadNum: 2, consume: 80 },
    { id: 100515, title: "水袖轻轻甩", also: [5] },
    { id: 100318, title: "今晚不打烊", also: [9], consume: 80, ratio: 0.58 },
    { id: 100514, title: "小公主的圆舞曲", also: [18] },
    { id: 100513, title: "新年红包舞", also: [2, 17] },
    { id: 100319, title: "大声唱给山听", also: [9], consume: 80, ratio: 0.58 },
    { id: 100512, title: "侧滑步挑战", also: [5] },
    { id: 100104, title: "围巾里的冬天", also: [13], consume: 20, ratio: 0.75 },
    { id: 100511, title: "金毛摇摆舞", also: [16] },
    { id: 100510, title: "拍手歌", also: [1] },
    { id: 100509, title: "太极慢慢来", also: [6] },
    { id: 100508, title: "扇子舞起来", also: [5] },
    { id: 100105, title: "暖炉边的下午", also: [13], consume: 20, ratio: 0.75 },
    { id: 100507, title: "小辫子甩甩舞", also: [18] },
    { id: 100506, title: "幼儿园早操", also: [1], ratio: 0.54 },
  ]],
  [9, [
    { id: 100505, title: "鬼迷心窍", ratio: 0.57 },
    { id: 100302, title: "鬼迷心窍", consume: 80, ratio: 0.57 },
    { id: 100504, title: "风从海上来" },
    { id: 100503, title: "外婆的小板凳" },
    { id: 100382, title: "大花轿", ratio: 1.73 },
    { id: 100383, title: "麦浪" },
    { id: 100384, title: "一碗热汤面" },
    { id: 100385, title: "山路十八弯弯" },
    { id: 100386, title: "敬自己一杯" },
    { id: 100387, title: "月光码头" },
    { id: 100388, title: "慢慢走回家" },
    { id: 100389, title: "姐妹出发" },
    { id: 100390, title: "哥俩好" },
    { id: 100391, title: "唱首歌给妈妈" },
    { id: 100303, title: "南方的雨", consume: 80 },
    { id: 100304, title: "西北有我家", consume: 80 },
    { id: 100305, title: "天亮之前", consume: 80 },
    { id: 100306, title: "霓虹下的你", consume: 80 },
    { id: 100307, title: "旧书信", consume: 80 },
    { id: 100308, title: "一路向阳", consume: 80 },
    { id: 100309, title: "小城大事", consume: 80 },
    { id: 100310, title: "云朵棉花糖", consume: 80 },
    { id: 100320, title: "草帽歌谣" },
    { id: 100321, title: "今天真高兴" },
    { id: 100322, title: "我爱吃火锅" },
    { id: 100323, title: "打工人之歌" },
    { id: 100324, title: "别催我起床" },
    { id: 100325, title: "周末快来" },
    { id: 100326, title: "发财歌" },
    { id: 100327, title: "生日就要大声唱" },
    { id: 100328, title: "老友记得我" },
    { id: 100329, title: "梨花落" },
    { id: 100330, title: "江南小调" },
    { id: 100331, title: "渔家晚唱" },
    { id: 100332, title: "骑马上草原" },
    { id: 100333, title: "雪山来信" },
    { id: 100334, title: "夏天的汽水" },
    { id: 100335, title: "晚安星星" },
    { id: 100336, title: "小毛驴赶集" },
    { id: 100337, title: "戏腔一句" },
    { id: 100338, title: "摇滚奶奶" },
    { id: 100339, title: "爷爷的口哨" },
    { id: 100340, title: "情歌对唱" },
    { id: 100341, title: "祝你平平安安" },
    { id: 100392, title: "你会一直顺", ratio: 0.58 },
  ]],
  [6, [{ id: 100601, title: "醉拳一杯倒" }]],
  [18, [{ id: 100602, title: "芭蕾小天鹅" }]],
  [2, [
    { id: 100603, title: "烟花下拜个年", also: [17] },
    { id: 100604, title: "舞狮来啦", also: [17] },
  ]],
  [4, [
    { id: 100701, title: "老照片修复", ratio: 0.75 },
    { id: 100702, title: "模糊变清晰", ratio: 0.75 },
    { id: 100703, title: "换到春天花海", ratio: 0.75 },
    { id: 100704, title: "换到落日海边", ratio: 0.75 },
    { id: 100705, title: "换到雪山脚下", ratio: 0.75 },
    { id: 100706, title: "换到城市夜景", ratio: 0.75 },
  ]],
  [8, [
    { id: 100711, title: "红灯笼下", ratio: 0.75 },
    { id: 100712, title: "唐装贺岁", ratio: 0.75 },
    { id: 100713, title: "雪中红梅", ratio: 0.75 },
    { id: 100714, title: "烟花夜", ratio: 0.75 },
    { id: 100715, title: "旗袍迎春", ratio: 0.75 },
    { id: 100716, title: "汉服赏灯", ratio: 0.75 },
  ]],
  [7, [
    { id: 100721, title: "蓝底西装", ratio: 0.75 },
    { id: 100722, title: "白底衬衫", ratio: 0.75 },
    { id: 100723, title: "红底西装", ratio: 0.75 },
    { id: 100724, title: "灰底职业照", ratio: 0.75 },
    { id: 100725, title: "学生证件照", ratio: 0.75 },
    { id: 100726, title: "毕业学士照", ratio: 0.75 },
  ]],
];

/** Those whose templates make a picture instead of a film. */
const stillCategories = [4, 7, 8];

/**
 * Fills in what a row leaves out: 100529 gets one photo, consume 30 and ratio 0.56, while 100313
 * keeps its 80 and 0.58. A written 0 would stay, as ?? replaces only null and undefined. The
 * categoryId is that of the list being built, not the home, and isStill follows from it. This is
 * consistent because no row of 4, 7 or 8 has an also, and no also names one of these; a template
 * listed in both kinds would be a film in one place and a picture in the other.
 */
const complete = ({ id, title, ...row }: PlayImageTemplate, categoryId: number) => ({
  id,
  categoryId,
  title,
  uploadNum: row.uploadNum ?? 1,
  consume: row.consume ?? 30,
  ratio: row.ratio ?? 0.56,
  isStill: stillCategories.includes(categoryId),
});

/** Something that the user's photos can be made into: a film, or a picture. */
export type DanceItem = ReturnType<typeof complete>;

/** The templates by category. One may stand in several. */
export const playImageCatalog = categories.map(({ id, title }) => ({
  id,
  title,
  items: written.flatMap(([home, rows]) =>
    rows
      .filter(({ also = [] }) => id === home || also.includes(id))
      .map((row) => complete(row, id)),
  ),
}));
