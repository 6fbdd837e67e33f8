/** Faces that can speak at once, each with a voice that suits it. Stored forms name them by id. */
export const photoCharacterGroups = [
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
  return { id, name, speakerId };
}

export const photoCharacters = photoCharacterGroups.flatMap(({ characterList }) => characterList);

export const photoCharacter = (id: unknown) =>
  photoCharacters.find((character) => character.id === id);

/** What a photo can be changed into before it becomes a character. */
export const photoStyleNames = ["商务形象", "国风", "油画", "动漫", "黏土"];
