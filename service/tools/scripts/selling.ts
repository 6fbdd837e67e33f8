import type { Goods } from "./goods";
import { type Choice, phrase } from "./phrases";

const scenes = [
  "清晨的窗边，阳光落在桌面上，<first>静静立在中央。",
  "柔和的灯光下，<first>慢慢从暗处显现。",
  "花瓣从空中飘落，<first>出现在画面正中。",
  "傍晚的城市亮起灯火，镜头缓缓推近，停在<first>上。",
];
const heroes = ["女生", "男生", "女主播"];
const ends = [
  "最后镜头缓缓拉远，画面定格在<call>上。",
  "最后镜头慢慢环绕，定格在<call>上。",
  "最后<call>回到画面中央。",
];

function slotsOf({ call, ...goods }: Goods, colour: string, choose: Choice) {
  const fill = (text: string) => phrase(text, {}, choose);
  return {
    call,
    /** "这支口红" with its colour. */
    first: colour ? `${call.slice(0, 2)}${colour}的${call.slice(2)}` : call,
    hero: choose(heroes),
    close: fill(goods.close),
    use: fill(goods.use),
    praise: fill(goods.praise),
  };
}

/** A film that shows goods and what they are good for. */
export function writeOffer(goods: Goods, colour: string, seconds: number, choose: Choice): string {
  const slots = slotsOf(goods, colour, choose);
  const parts = [
    choose(scenes),
    "镜头{缓缓推近|从左到右慢慢移动}，特写：<close>。",
    ...(seconds > 10 ? ["<hero><use>。"] : []),
    "<hero>说：“<praise>。”",
    choose(ends),
  ];
  return parts.map((part) => phrase(part, slots, choose)).join("\n");
}

/** Short dramas in which goods turn the story. */
const turns: [string, string, string, string][] = [
  [
    "公司楼下的玻璃门前，<hero>对着倒影深呼吸，神情紧张。",
    "<hero>从包里拿出<call>。特写：<close>。",
    "电梯门打开，<hero>抬头走出来，同事们纷纷回头。\n<hero>说：“<praise>。”",
    "<call>立在办公桌上，阳光扫过，画面定格。",
  ],
  [
    "清晨的家里，奶奶皱着眉头看着<call>。\n奶奶说：“{又乱花钱！|这东西有什么用？}”",
    "<hero>笑着把它推到奶奶面前。特写：<close>。",
    "奶奶低头看了又看，慢慢笑了。\n奶奶说：“{明天，给我也买一个。|还有吗？隔壁老王也要。}”",
    "<call>摆在桌子正中间，窗外的光照在上面，画面定格。",
  ],
  [
    "雨夜的街头，<hero>独自坐在长椅上，低着头。",
    "一位老人走过来，把<call>放在<hero>身边，转身走进雨里。特写：<close>。",
    "<hero>抬起头，慢慢露出微笑。\n<hero>说：“{后来，我也成了送礼物的人。|原来，真的有人在乎。}”",
    "雨停了，<call>在晨光里闪闪发亮，画面定格。",
  ],
  [
    "客厅里，妈妈捧着礼物盒走过来。\n妈妈说：“{生日快乐，打开看看。|猜猜里面是什么？}”",
    "<hero>打开礼物盒，里面是<call>。特写：<close>。",
    "<hero>笑着抱住妈妈。\n<hero>说：“{你怎么知道我想要它？|这是我今年最喜欢的礼物。}”",
    "<call>立在桌上，窗外的光照在上面，画面定格。",
  ],
];

const numbers = ["一", "二", "三", "四"];

export function writeTurn(goods: Goods, colour: string, seconds: number, choose: Choice): string {
  const slots = slotsOf(goods, colour, choose);
  const shots = choose(turns).slice(0, seconds > 10 ? 4 : 3);
  return shots
    .map((shot, index) => `镜头${numbers[index]}：${phrase(shot, slots, choose)}`)
    .join("\n");
}

/** What there is behind a shop's door, by its name. */
const shops: [RegExp, inside: string, dish: string, praise: string][] = [
  [
    /面|粉|餐|饭|小吃|早餐|火锅/,
    "热气从后厨飘出来，客人围坐在木桌旁",
    "一碗牛肉面端上桌，热气腾腾",
    "{汤是熬了一整夜的|老板说，卖完就关门}",
  ],
  [
    /花/,
    "一桶桶鲜花摆满了架子",
    "女店主把一束玫瑰包好，花瓣上还有露水",
    "{每天第一束花，送给第一位客人|路过的人，都会慢下来}",
  ],
  [
    /咖啡|茶|奶/,
    "暖黄的灯光照着木吧台",
    "一杯热拿铁冒着热气",
    "{加班的人，都知道这盏灯|坐下来，就不想走了}",
  ],
  [
    /书/,
    "阳光落在一排排书架上",
    "一只橘猫坐在书架前",
    "{店长有四条腿，收银全靠可爱|在这里，时间走得很慢}",
  ],
  [
    /宿|酒店|客栈/,
    "风吹起门前的帘子，阳台外就是大海",
    "两把椅子面向海面，夕阳慢慢落下",
    "{推开门，就是一整片海|住一晚，像过了一个假期}",
  ],
  [
    /./,
    "货架整整齐齐，灯光温暖明亮",
    "店里的招牌好物摆在正中间",
    "{藏得这么深，还是被我找到了|来过的人，都成了回头客}",
  ],
];

const greetings = [
  "{街角|巷子深处}的小店亮起灯，探店的女生站在门口，对着镜头挥手。",
  "镜头从门头招牌慢慢下移，探店的女生笑着走来。",
];

/** A visit to a shop that a picture shows from outside. */
export function writeVisit(name: string, seconds: number, choose: Choice): string {
  const [, inside = "", dish = "", praise = ""] = shops.find(([signs]) => signs.test(name)) ?? [];
  const shots = [
    `${choose(greetings)}\n女生说：“{排了好久，终于等到了。|今天带你们去一家宝藏小店。}”`,
    ...(seconds > 10 ? [`镜头跟着她走进店里，${inside}。`] : []),
    `特写：${dish}。\n女生说：“${praise}。”`,
    "镜头缓缓拉远，整间小店在灯光里像一幅画，画面定格在门头上。",
  ];
  return shots
    .map((shot, index) => `镜头${numbers[index]}：${phrase(shot, {}, choose)}`)
    .join("\n");
}
