type Gender = "男" | "女" | "动物";

/** Someone in a story. */
export interface Character {
  /** Everything that the story may call them. */
  names: string[];
  gender: Gender;
  /** What they look like, but for their clothes, in words that the user reads and the painter knows. */
  look: string;
}

const role = (gender: Gender, look: string, names: string): Character => ({
  names: names.split("|"),
  gender,
  look,
});

/** Whom stories tell of without a name. */
const roles = [
  role("女", "白发老奶奶", "老奶奶|奶奶|外婆|姥姥|老太太|老婆婆|婆婆"),
  role("男", "白发老爷爷", "老木匠|老裁缝|老船夫|老爷爷|爷爷|外公|姥爷|老人|老头|老者"),
  role("女", "温和的中年妈妈，盘发", "妈妈|母亲|我妈|娘亲"),
  role("男", "沉稳的中年男子，短发", "爸爸|父亲|我爸|爹"),
  role("女", "小女孩，双马尾", "小女孩|小姑娘|小女儿|女童|妹妹|女儿|小丫头"),
  role("男", "小男孩，短发", "小男孩|男童|弟弟|儿子|孙子|小孩|孩子"),
  role("女", "年轻女子，长发", "女孩|姑娘|少女|女生|女人|女子|新娘|闺蜜|厨娘|丫鬟"),
  role("男", "年轻男子，短发", "男孩|少年|男生|男人|男子|小伙子|小伙|青年|书生|徒弟"),
  role("女", "年轻女子，马尾，神情亲切", "老师|护士|女医生|老板娘"),
  role("男", "中年男子，短发", "老板|掌柜|司机|船夫|渔夫|裁缝|木匠|铁匠|医生|警察|师父|村长|镇长"),
  role("男", "威严的中年男子", "皇帝|皇上|国王|将军|王爷|城主"),
  role("女", "端庄的年轻公主", "公主|皇后|王后|王妃"),
  role("男", "年轻剑客", "剑客|侠客|大侠|剑修|仙尊|道长|道士"),
  role("女", "白衣仙女", "仙女|仙子|女鬼|神女"),
  role("动物", "小狐狸", "小狐狸|狐狸"),
  role("动物", "小熊", "小熊|大熊|熊"),
  role("动物", "小兔子", "小兔子|兔子"),
  role("动物", "小猫", "小猫|猫咪|黑猫|白猫|猫"),
  role("动物", "小狗", "小狗|黄狗|黑狗|狗"),
  role("动物", "小鹿", "小鹿"),
  role("动物", "机器人", "机器人"),
];

/** They only sound like someone. */
const nobody = role("动物", "", "我们|猫头鹰|狗尾|老人家|女孩子|男孩子气|大人们");

const surnames =
  "赵钱孙李周吴郑王冯陈卫蒋沈韩杨朱秦许何吕张孔曹严华金魏陶姜谢邹苏潘葛范彭鲁韦马苗方俞任袁柳史唐费薛雷贺倪汤罗郝安常于傅康余顾孟黄萧尹姚邵汪毛狄米贝明戴宋庞熊纪舒屈项祝董梁杜阮蓝季贾江童颜郭梅盛林钟徐邱骆高夏蔡田胡凌霍万柯卢莫丁邓石崔龚程陆叶白温庄乔洛楚";
/** What comes after someone's name. */
const deeds =
  "[说道问答笑哭想看望走站坐跑拿把被和与对的在将从点摇抬低叫喊听见是有没也却就不一终忽突缓慢轻只正又便才推伸转回接递握蹲躺住爱，。、！？：；“”…]";
const named = new RegExp(
  `(?:[${surnames}]\\p{Script=Han}{1,2}?|[老小阿]\\p{Script=Han})(?=${deeds})`,
  "gu",
);
const words = new Intl.Segmenter("zh", { granularity: "word" });

/** Names that a story uses again and again. Dictionaries know none of them, nor begin a word before them. */
function namesIn(story: string): string[] {
  const segments = [...words.segment(story)];
  const begun = new Map(segments.map(({ index, segment }) => [index, segment]));
  const found = [...story.matchAll(named)].flatMap(({ index, 0: name }) =>
    begun.has(index) && begun.get(index) !== name ? [name] : [],
  );
  const names = [...new Set(found)].filter(
    (name) => found.filter((one) => one === name).length > 1,
  );
  // "林小" is only the beginning of "林小雨".
  return names.filter((name) => !names.some((other) => other !== name && other.startsWith(name)));
}

const female = /[婷娟芳雪雨月花燕玲丽美秀英婉晴瑶薇霜娜静莹兰香萍梅菊琴玉珍凤溪宁柔妍妮娘姐妹]/;

/** By what is said right after the name, or else by its signs. */
function genderOf(story: string, name: string): "男" | "女" {
  if (name.startsWith("老")) return "男";
  const near = story.split(name).slice(1);
  const said = near.flatMap((text) => /[她他]/.exec(text.slice(0, 16)) ?? []);
  const hers = said.filter((sign) => sign === "她").length;
  if (hers * 2 !== said.length) return hers * 2 > said.length ? "女" : "男";
  return female.test(name) ? "女" : "男";
}

function person(story: string, name: string): Character {
  const gender = genderOf(story, name);
  const age = name.startsWith("老") ? "中年" : "年轻";
  return role(gender, `${age}${gender}子，${gender === "男" ? "短发" : "长发"}`, name);
}

/** Who tells the story as their own. */
function narrator(story: string): Character[] {
  const told = withoutSpeech(story);
  if ([...told.matchAll(/我(?!们)/g)].length < 3) return [];
  const isHers = /老公|丈夫|男友|男朋友|婆婆|闺蜜|嫁/.test(told);
  return [isHers ? role("女", "年轻女子，长发", "我") : role("男", "年轻男子，短发", "我")];
}

const withoutSpeech = (text: string) => text.replace(/“[^”]*”/g, "");

/** Tells whom each part of a story is about. The parts have to come in their order. */
export function createCast(story: string) {
  const known = [
    nobody,
    ...namesIn(story).map((name) => person(story, name)),
    ...narrator(story),
    ...roles.filter((one) => one.gender !== "动物" || matters(story, one)),
  ];
  const byName = new Map<string, Character>();
  for (const one of known)
    for (const name of one.names) if (!byName.has(name)) byName.set(name, one);
  const names = [...byName.keys()].sort((one, other) => other.length - one.length);
  const anyone = new RegExp(`[她他它]|${names.join("|")}`, "g");
  const latest = new Map<string, Character>();
  const called = new Map<Character, string>();

  /** Whoever is named first, or whom "she" or "he" means there. */
  function aboutWhom(part: string): Character | undefined {
    let first: Character | undefined;
    for (const [name] of withoutSpeech(part).matchAll(anyone)) {
      const one = byName.get(name) ?? latest.get(name);
      if (!one || one === nobody) continue;
      latest.set(pronouns[one.gender], one);
      if (!called.has(one)) called.set(one, name);
      first ??= one;
    }
    return first;
  }

  /** What the story calls them first. */
  return { aboutWhom, nameOf: (one: Character) => called.get(one) ?? "" };
}

/** A dog that barks once is nobody in the story, unless it begins with it. */
function matters(story: string, { names }: Character) {
  const places = [...story.matchAll(new RegExp(names.join("|"), "g"))].map(({ index }) => index);
  return places.length > 1 || (places[0] ?? opening) < opening;
}
const opening = 30;

const pronouns: Record<Gender, string> = { 女: "她", 男: "他", 动物: "它" };

const oldTimes =
  /仙|古代|宫|江湖|朝廷|将军|公主|王[爷妃]|皇|剑|书生|客栈|掌柜|银两|丫鬟|道长|侠|娘子/g;
const clothes = {
  old: {
    男: ["深青色汉服", "白色汉服", "墨蓝色汉服"],
    女: ["浅粉色汉服", "浅绿色汉服", "红色汉服"],
  },
  new: {
    男: ["深蓝色大衣", "灰色毛衣", "白色衬衫", "绿色卫衣"],
    女: ["红色毛衣", "米色大衣", "蓝色连衣裙", "黄色毛衣"],
  },
};

export const isOldStory = (story: string) => [...story.matchAll(oldTimes)].length > 1;

/** Each of a story's people wears something of their own. */
export function dress({ gender, look }: Character, index: number, isOld: boolean) {
  if (gender === "动物") return look;
  const wardrobe = clothes[isOld ? "old" : "new"][gender];
  return `${look}，${wardrobe[index % wardrobe.length]}`;
}
