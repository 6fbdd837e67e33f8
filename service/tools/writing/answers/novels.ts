/*
 * Writes the first chapter of a novel from a few clauses by the user. The first genre whose sign
 * fits the text lends names, scenes, an ending and an outlook. The user's clauses keep their order
 * and take turns with the genre's scenes until all are told and the length is nearly reached. The
 * hero is settled before any template is filled, because scenes, steps, ending and title all need
 * the name. Where no genre fits, nothing is written.
 */
import { cut, readWish } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { heroOf } from "../../../texts/hero";
import { lengthOf } from "../../../texts/writeText";

/** A kind of novel: by which words it is known, and what happens there to whomever a chapter is about. */
interface Genre {
  /**
   * Tested against the user's whole text and not clause by clause.
   */
  sign: RegExp;
  /**
   * Names to draw from when the text gives no usable hero.
   */
  heroes: string[];
  /** One after another, as far as there is room; what the user has told stands between them. */
  beats: string[];
  /** Ends the chapter. */
  hooks: string[];
  /**
   * Listed together after the chapter as ways to go on, so none of them may be needed to
   * understand the chapter itself.
   */
  courses: string[];
}

/**
 * The first sign that fits wins, so the order matters where signs share words. "末日" stands in two
 * of them and goes to the survivors' genre, which comes before the one about the future. "穿越到宋朝"
 * is caught by the genre of swords and palaces, while "穿越" alone falls through to the future. A
 * new genre with common words belongs further down.
 */
const genres: Genre[] = [
  {
    sign: /宫女|皇|太监|妃|宫里|王爷|公主|太子|宅斗/,
    heroes: ["苏禾", "青黛"],
    beats: [
      "宫里的规矩，头一条是低头走路。{hero}走了三年，认得每一块砖，却不认得几张脸。",
      "“方才你在里头？”掌事的嬷嬷拦住了路。\n\n“小的刚来。”{hero}把托盘举高了一点，挡住发抖的手。\n\n嬷嬷看了很久，摆摆手：“去吧。这几天，少说话。”",
      "夜里，隔壁铺位的人被叫走了，说是换了差事。那把梳子还放在枕头上，到天亮也没有人来拿。",
      "第二天，{hero}的膳食里多了一块桂花糕。没有人说是谁赏的。{hero}掰开看了看，没有吃。",
    ],
    hooks: [
      "帘子后面有人轻轻咳了一声：“你识字？”{hero}跪在地上，知道这一句答错了，就再也走不出去。“起来吧，”那个声音说，“从今晚起，你来念给朕听。”",
      "一道口谕传下来，只点了{hero}一个人的名字。满院子的人都跪着，没有一个敢抬头看。",
    ],
    courses: ["{hero}每晚都要去一个不能对人说的地方", "有人拿着那把梳子，来找{hero}要一句实话"],
  },
  {
    sign: /情报|特务|民国|地下党|军统|卧底|间谍|谍|抗战|租界/,
    heroes: ["沈默", "顾青"],
    beats: [
      "窗外有人走过，皮鞋声在门口停了三秒，又走远了。{hero}把灯芯捻小了一截，手上的事没有停。",
      "“东西呢？”来人没有摘帽子。\n\n“后天。”{hero}头也不抬，“天黑以前。”\n\n那人在桌上留下一枚铜板，正面朝下。这是约好的：路上不干净。",
      "街对面新来了一个卖香烟的，三天没有卖出一包。{hero}看了他一眼，把窗帘放下了半边。",
      "夜里，{hero}把能烧的都烧了，只留下一张旧照片。看了很久，照片也放进了火里。",
      "第二天一早，巷口多了两个看报纸的人。其中一个，把报纸拿倒了。",
    ],
    hooks: [
      "约好的时候到了，来取的却是一张生面孔。暗号一个字不差，可是{hero}看见了他的手：虎口上有一层厚茧，那是常年握枪的手。",
      "门被敲响了。三长两短，是自己人。{hero}松了口气，刚要开门，忽然想起来：知道这个暗号的人，昨天已经死了。",
    ],
    courses: [
      "{hero}发现身边最信得过的人，每天都去同一家茶馆",
      "为了送出最后一份消息，{hero}要亲手烧掉自己的身份",
    ],
  },
  {
    sign: /仙|修炼|宗门|灵根|剑|江湖|侠|武功|魔|妖|皇|宫|王爷|将军|公主|穿越到?[古唐宋明清]/,
    heroes: ["陆安", "苏禾"],
    beats: [
      "山门外的石阶有九百九十九级。{hero}数过很多遍，每一遍都少一级。",
      "“你不怕？”守门的老人往火里添了一根柴。\n\n“怕。”{hero}说，“可是来都来了。”\n\n老人笑了，把自己的酒葫芦推了过来。",
      "那一夜没有月亮。{hero}听见墙外有人踩断了一根枯枝，接着，连虫子都不叫了。",
      "有人送来一只木匣，没有留名。匣子里是半块玉，断口还很新。",
      "天亮以前，城门提前关了。告示贴出来，墨还没有干，上面画的人，眉眼有七分像{hero}。",
    ],
    hooks: [
      "来人掀开斗笠，露出的那张脸，{hero}在梦里见过无数次。“七年了，”那人说，“你还欠我一句实话。”",
      "剑架在脖子上，{hero}反而笑了：“你要是真想动手，就不会先敲门。”",
    ],
    courses: ["另外半块玉，在{hero}最不愿意见的人手里", "{hero}终于知道，石阶少的那一级去了哪里"],
  },
  {
    sign: /高中|初中|同桌|同班|班长|校花|学霸|教室|转学|宿舍|晚自习/,
    heroes: ["许念", "江北"],
    beats: [
      "数学课上，{hero}一个字也没有听进去。黑板上的公式从左写到右，下课铃响的时候，本子上只有一个问号。",
      "“你盯着我看什么？”同桌头也不抬。\n\n“你脸上有墨水。”{hero}说。\n\n同桌用袖子擦了擦。那里明明什么也没有。",
      "晚自习停了一次电，全班都在尖叫。{hero}回过头，看见旁边的座位空着，窗户开了一条缝，外面是四楼。",
      "第二天，抽屉里多了一张撕下来的作业纸，字写得一笔一画：别告诉老师。放学等我。",
    ],
    hooks: [
      "放学铃响了，人都走光了。脚步声停在门口，{hero}听见那个熟悉的声音说：“你想知道哪一件？我只能回答一个问题。”",
      "{hero}跟着上了天台。风很大，那个人背对着夕阳，伸出手来：“你要是不怕，就握一下。”",
    ],
    courses: ["班里还有第三个人知道这件事，而且知道得更早", "{hero}要在毕业照拍完之前，做一个决定"],
  },
  {
    sign: /末日|丧尸|废土|灾变|幸存者|避难所/,
    heroes: ["老秦", "陈默"],
    beats: [
      "天亮的时候，{hero}照例数了一遍剩下的东西：盐半罐，煤三筐，水够喝九天。数完，把数字写在墙上，盖住了昨天的。",
      "“还有吃的吗？”门外的人隔着铁皮问，声音很年轻。\n\n“有。”{hero}把锅盖揭开一条缝，“先把手里的铁棍放下。”\n\n外面安静了很久，咣当一声，有什么东西掉在了地上。",
      "那人吃得很慢，每一口都要看一眼窗外。吃完，从鞋底抽出一张纸，压在碗底下：“北边有灯。我亲眼看见的。”",
      "夜里起了风。{hero}把纸凑到炉火边上看，上面画着一条路，终点的名字，是{hero}三年没有说出口的那个地方。",
    ],
    hooks: [
      "第二天早上，门口整整齐齐地坐着一排人，谁也没有说话。最前面的孩子举起一只空碗，碗底写着{hero}的名字。",
      "收音机响了。整整三年，它第一次响：“有人吗？如果你听得见，请把灯点亮。”{hero}的手停在了开关上。",
    ],
    courses: ["北边的灯，是有人故意点给{hero}看的", "吃过那顿饭的人里，有一个不是活人"],
  },
  {
    sign: /未来|太空|星球|机器人|飞船|人工智能|AI|克隆|末日|丧尸|病毒|时间|十年后|穿越|循环|外星/,
    heroes: ["陈默", "林一"],
    beats: [
      "{hero}把日期核对了三遍。钟没有错，日历没有错，那么错的是什么？",
      "“这种事以前有过吗？”{hero}问。\n\n值班的人翻了很久的记录，把本子合上：“有过一次。后来，那个人的名字就从表上消失了。”",
      "{hero}做了一个试验：在手心写下一个数字，然后去睡觉。醒来的时候，数字变了，字迹还是自己的。",
      "第四天，{hero}在同样的地方，看见了同样的三个人，说着同样的话。只有一个孩子抬起头，朝{hero}眨了眨眼睛。",
      "规律慢慢露了出来：每一次都提前七分钟。{hero}算了算，照这样下去，还剩十一天。",
    ],
    hooks: [
      "最后一条留言只有六个字，是{hero}自己的声音：“别去。千万别去。”而{hero}的手，已经放在了门把上。",
      "孩子递过来一张纸条，转身就跑。纸条上写着明天的日期，和{hero}的名字，后面画了一个叉。",
    ],
    courses: ["{hero}找到了留言的人，那个人老了三十岁", "提前的七分钟里，藏着另一个人的一生"],
  },
  {
    sign: /已经拆|开了门|其实是|法医|空房|发现|影子|失眠|睡着|梦见|做梦|天黑以后|规则|多出来|不存在|后备箱|敲门|雨夜|尸|死|殡|空盒|秘密|没有人|半夜|凌晨|密室|诅咒|失忆|逃犯|凶|鬼|消失|失踪|谜|陌生|听见|看见|每天收到|包裹|侦探|警/,
    heroes: ["陈默", "顾言"],
    beats: [
      "起初，{hero}也想过别的解释：记错了，看错了，或者是谁开的玩笑。可是第二天，同样的事又来了一次。",
      "“你是不是太累了？”听的人笑了笑。\n\n{hero}也跟着笑，没有再说下去。从那天起，{hero}开始把每件事的时间记在本子上。",
      "本子记到第九页，{hero}发现了一件事：每一次出事之前，楼道的灯都会灭两下。",
      "{hero}去问住得最久的那位邻居。老人听完，慢慢放下杯子：“上一个问这件事的人，也坐在你这个位置。”",
      "那天夜里，{hero}没有开灯，坐在门后面等。十二点过七分，门缝下面的光，被一双鞋挡住了。",
    ],
    hooks: [
      "{hero}猛地拉开门。外面没有人，地上放着一本一模一样的本子。翻开，里面记的，是明天的事。",
      "身后传来一个声音，不紧不慢：“你比我想的，晚了三天。”那个声音，{hero}每天都在用。",
    ],
    courses: [
      "{hero}发现，遇上这件事的不止自己一个人",
      "最早开口的那个人忽然改了说法：从来没有这回事",
    ],
  },
  {
    sign: /恋|爱上|暗恋|前任|初恋|未婚|契约|总裁|结婚|离婚|分手|相亲|婚/,
    heroes: ["许宁", "林小雨"],
    beats: [
      "{hero}想好了一百种开场白，真见了面，说出口的却是：“今天，风挺大的。”",
      "“你是不是认错人了？”对方问。\n\n{hero}摇摇头，又点点头，耳朵一直红到了脖子。",
      "那天晚上，{hero}把聊天记录从头翻到尾。删掉的话，比发出去的多。",
      "朋友劝{hero}算了。{hero}嘴上说好，第二天还是绕了两站路，去了那家店。",
      "下雨了，只有一把伞。伞一直往一边偏，到家的时候，有一个人的肩膀湿透了，谁也没有提。",
    ],
    hooks: [
      "手机亮了，是那个很久没有响过的号码：“我在楼下。这一次，换我等你。”",
      "请柬送到{hero}手里，新人的名字，一个是最熟的，一个是最怕看见的。",
    ],
    courses: [
      "{hero}在旧书里翻出一封没有寄出的信，收信人是自己",
      "两家人坐到一张桌子上，才发现早就认识",
    ],
  },
  {
    sign: /店|摊|创业|生意|打工|进城|学徒|厂|手艺|欠债|还债|种|养|村|山|大厨|比赛|考|梦想|白手|从零/,
    heroes: ["许宁", "周然"],
    beats: [
      "第一天，什么也没有做成。第二天也没有。到了第三天，{hero}还是去了。",
      "“你图什么呢？”有人问。\n\n{hero}低头想了一会儿：“等我忙完这一阵，再告诉你。”",
      "账算到半夜，还差三千二。{hero}把抽屉里的硬币也倒出来数了一遍，差三千一百八十六。",
      "最先来搭手的，是平时话最少的那位邻居。他放下工具箱，说：“先把灯修好，别的再说。”",
      "{hero}给家里打电话，说一切都好。挂了以后，对着黑下来的屏幕坐了很久。",
    ],
    hooks: [
      "{hero}刚要关灯，外面有人跑进来，上气不接下气：“快，你快去看看！”",
      "门被推开了。来的人提着一只旧箱子，看了看四周，又看了看{hero}：“听说，这里缺人？”",
    ],
    courses: [
      "从前看不起{hero}的人找上门来，这一次，是来求人的",
      "提箱子的人留了下来，却从不说自己从哪里来",
    ],
  },
];

/**
 * Splits a clause into its opening turn and what follows: "有一天发现床下有人" gives "有一天" and "发现床下有人".
 * The longer "直到有一天" is tried before "直到", or "有一天" would be left in the second part.
 */
const turning = /^((?:直到)?有一?天|直到|某天|后来|结果|没想到|忽然|突然|却|但是?|可是)[，]?(.+)$/;

/** What somebody has found out is what the chapter turns on. */
const secret = /(?:发现|知道|看见|看到|听见|听说|撞见)了?([^，。]{3,})$/;

/** "有一天发现…" is done by whom the chapter is about. */
function stepOf(clause: string, hero: string): string {
  // Without a turning word the turn is empty and the whole clause is what is told.
  const [, turn = "", told = clause] = turning.exec(clause) ?? [];
  // The hero is put in only where the clause starts with a word tagged v, p or d, which lacks
  // somebody to do it. A clause that already begins with the hero, or with somebody like "送信的人",
  // stays as it is.
  const isDone =
    /^(?:v|p|d)/.test(cut(told)[0]?.tag ?? "") &&
    !told.startsWith(hero) &&
    !/^[^，]{2,5}的人(?!是)/.test(told);
  // Only a turn that ends in "天" takes a comma. With the hero 林一, "有一天发现床下有人" becomes
  // "有一天，林一发现床下有人", if "发现" is tagged as a verb.
  return `${turn}${/天$/.test(turn) ? "，" : ""}${isDone ? hero : ""}${told}`;
}

/** Tells how long or what kind of text it is to be. */
const manner = /^(?:字数|大约|约)?\d+个?字|^写一?[篇部]|^.{0,4}小说$/;
/** So short a clause only says when: "末日之后". */
const shortest = 5;

/** The first chapter of a novel: what the user tells happens in it, in their order. */
export function writeNovel({ text, length = 450 }: Brief, dice: Dice): string | undefined {
  // Commas before such joining words are hidden as "、" during the split and put back afterwards,
  // so "她结婚了，却不快乐" stays one clause. Clauses such as "500字" are about the text to be written and
  // must not turn up in the story.
  const clauses = text
    // "却…" goes on with what was said before it.
    .replace(/，(?=[却也还又并而就])/g, "、")
    .split(/[，,。；;！!？?\n]+/)
    .map((clause) => clause.trim().replace(/、(?=[却也还又并而就])/g, "，"))
    .filter((clause) => clause !== "" && !manner.test(clause));
  // If nothing is left after the filter, the whole text serves as the opening.
  const [when = text, next, ...others] = clauses;
  // "末日之后，我开了一家餐馆，来了客人" opens with its first two clauses, as the first has only four signs. Just
  // "来了客人" is then left to be told later, so no clause appears twice.
  const isWhen = when.length <= shortest && next !== undefined;
  const first = isWhen ? `${when}，${next}` : when;
  const told = isWhen || !next ? others : [next, ...others];
  const genre = genres.find(({ sign }) => sign.test(text));
  if (!genre) return undefined;
  // An animal can't tell what it thinks, so somebody else meets it.
  // "她重生了" tells of her, and not of the next who is named.
  const who = /^[她他我]/.test(text) ? undefined : heroOf(text);
  const isAnimal = readWish(who ?? "").head?.kind === "animal";
  const hero = who && !isAnimal ? who : dice.pick(genre.heroes);
  // Replaces each mark in a phrase, as many scenes name the hero more than once.
  const fill = (phrase: string) => phrase.replaceAll("{hero}", hero);
  const steps = told.map((step) => `${stepOf(step, hero)}。`);
  // Drawn before the scenes are put together, because its length counts towards that of the
  // chapter.
  const hook = fill(dice.pick(genre.hooks));
  // The first clause that tells of a discovery gives the secret: "发现了隔壁是空房" yields "隔壁是空房". Fewer
  // than three signs after the verb are not enough.
  const found = clauses.map((clause) => secret.exec(clause)?.[1]).find(Boolean);
  const kept = found && `${found}。这句话，${hero}只敢在心里说。一出口，就收不回来了。`;
  // The secret goes ahead of the genre's scenes, so it is told even if there is room for only one.
  // This is a new array, and the loop below can take scenes off it without emptying the genre's
  // own list.
  const beats = [...(kept ? [kept] : []), ...genre.beats.map(fill)];
  // An opening that ends with the hero's name is no full sentence, so it gets a frame around it.
  // The loop then adds a scene and a step at a time. Steps are all used even past the wished
  // length, while scenes alone are added only below 95 percent of it, which is 427.5 for the usual
  // 450. Each round removes at least one entry, so the loop ends.
  const parts = [first.endsWith(hero) ? `故事要从${first}说起。` : `${first}。`];
  // What the user has told comes in turns with what the genre adds.
  while (
    steps.length > 0 ||
    (beats.length > 0 && lengthOf([...parts, hook].join("")) < length * 0.95)
  )
    parts.push([beats.shift(), steps.shift()].filter(Boolean).join("\n\n"));
  // Title, label and outlook are not counted in the length, so the whole text runs longer than the
  // chapter.
  return [
    `《${nameOf(clauses, hero)}》`,
    "第一章",
    ...parts,
    hook,
    "——未完待续——",
    `📖 后续走向\n${genre.courses.map((course, index) => `${index + 1}. ${fill(course)}`).join("\n")}`,
  ].join("\n\n");
}

/** A novel is called after the last thing that its first sentences name. */
const nameOf = (clauses: string[], hero: string) =>
  cut(clauses.join("，")).findLast(
    ({ text: word, tag, meaning }) =>
      tag.startsWith("n") &&
      /^(?:thing|place|plant|food|clothing)$/.test(meaning?.kind ?? "") &&
      /^\p{Script=Han}{2,}$/u.test(word) &&
      !hero.includes(word),
  )?.text ?? hero;
