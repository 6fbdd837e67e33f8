import { refuse } from "../../../refusal";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { shopEnglish } from "./shopEnglish";

/** Whole clauses that have a good translation. */
const clauses = new Map(
  `
很高兴认识你|It's a pleasure to meet you
希望我们合作愉快|I look forward to working with you
合作愉快|It's a pleasure working with you
你好|Hello
早上好|Good morning
晚上好|Good evening
晚安|Good night
谢谢|Thank you
谢谢你|Thank you
非常感谢|Thank you very much
谢谢你的帮助|Thank you for your help
不客气|You're welcome
对不起|I'm sorry
没关系|That's all right
再见|Goodbye
明天见|See you tomorrow
好久不见|Long time no see
最近怎么样|How have you been
祝你生日快乐|Happy birthday to you
生日快乐|Happy birthday
新年快乐|Happy New Year
祝你好运|Good luck
一路平安|Have a safe trip
我爱你|I love you
我想你|I miss you
我不知道|I don't know
我明白了|I see
请稍等|Just a moment, please
请坐|Please have a seat
请多关照|Please take care of me
请尽快回复|Please reply at your earliest convenience
期待您的回复|I look forward to your reply
如有问题请随时联系我|Please feel free to contact me if you have any questions
附件是报价单|Please find the quotation attached
现在几点了|What time is it now
今天天气很好|The weather is lovely today
今天天气真好|What a lovely day
你叫什么名字|What's your name
你来自哪里|Where are you from
我来自中国|I'm from China
我迷路了|I'm lost
请帮帮我|Please help me
我听不懂|I don't understand
请再说一遍|Could you say that again, please
可以便宜一点吗|Could you make it a little cheaper
我可以付现金吗|Can I pay in cash
您好|Hello
这里可以停车吗|Can I park here
这里可以拍照吗|Can I take photos here
这里可以抽烟吗|Can I smoke here
这里有人坐吗|Is this seat taken
可以带宠物吗|Are pets allowed
几点关门|What time do you close
几点开门|What time do you open
大家好|Hello, everyone
好的|All right
没问题|No problem
麻烦您了|Thank you for your trouble
打扰了|Sorry to bother you
请问您贵姓|May I have your name, please
请出示您的身份证|Please show me your ID card
请在这里签字|Please sign here
请跟我来|Please follow me
请排队|Please wait in line
请慢用|Enjoy your meal
请带好随身物品|Please take your belongings with you
请勿吸烟|No smoking, please
请勿拍照|No photos, please
可以帮我拍张照吗|Could you take a picture of me, please
可以加你的微信吗|Can I add you on WeChat
附近有地铁站吗|Is there a subway station nearby
附近有药店吗|Is there a pharmacy nearby
我想退房|I'd like to check out
我想办理入住|I'd like to check in
我预订了房间|I have a reservation
早餐几点开始|What time does breakfast start
无线网密码是多少|What's the Wi-Fi password
可以寄存行李吗|Can I leave my luggage here
我对花生过敏|I'm allergic to peanuts
请不要放辣|No chili, please
请不要放香菜|No cilantro, please
买单|Check, please
可以打包吗|Could I have this to go, please
我生病了|I'm sick
我肚子疼|I have a stomachache
我的手机丢了|I've lost my phone
请帮我叫救护车|Please call an ambulance
会议改到明天|The meeting has been moved to tomorrow
会议推迟到下周|The meeting has been postponed to next week
请查收附件|Please see the attached file
请确认订单|Please confirm the order
我们已经收到您的付款|We have received your payment
我们已经收到您的订单|We have received your order
货已经发出|The goods have been shipped
请告诉我们您的地址|Please let us know your address
给您带来不便非常抱歉|We apologize for the inconvenience
我们会尽快回复您|We will get back to you as soon as possible
感谢您的耐心等待|Thank you for your patience
感谢您的支持|Thank you for your support
期待再次合作|I look forward to working with you again
祝您工作顺利|I wish you every success in your work
祝您旅途愉快|Have a pleasant trip
祝你早日康复|Get well soon
恭喜你|Congratulations
加油|You can do it
别担心|Don't worry
我会尽力|I'll do my best
我迟到了|I'm late
明天你有空吗|Are you free tomorrow
我们一起吃饭吧|Let's have a meal together
坚持就是胜利|Perseverance leads to victory
熟能生巧|Practice makes perfect
欲速则不达|More haste, less speed
`
    .trim()
    .split("\n")
    .map((row) => row.split("|") as [string, string]),
);

const things = new Map(
  `洗手间 the restroom|厕所 the restroom|卫生间 the restroom|地铁站 the subway station|机场 the airport|火车站 the train station|医院 the hospital|酒店 the hotel|超市 the supermarket|银行 the bank|药店 the pharmacy|出口 the exit|公园 the park|图书馆 the library|学校 the school|餐厅 the restaurant
咖啡 coffee|茶 tea|水 water|牛奶 milk|啤酒 beer|米饭 rice|面条 noodles|苹果 apples|音乐 music|电影 movies|读书 reading|旅行 traveling|唱歌 singing|跳舞 dancing|跑步 running|游泳 swimming|画画 painting|摄影 photography|猫 cats|狗 dogs|你 you|中国菜 Chinese food|篮球 basketball|足球 football|春天 spring|夏天 summer|秋天 autumn|冬天 winter
帮助 some help|医生 a doctor|菜单 the menu|发票 an invoice|雨伞 an umbrella|充电器 a charger|一杯咖啡 a cup of coffee|一杯水 a glass of water|一杯茶 a cup of tea|一间房 a room|一张票 a ticket|这个 this|那个 that|这件衣服 this piece of clothing|这本书 this book`
    .split(/[|\n]/)
    .map((pair) => {
      const place = pair.indexOf(" ");
      return [pair.slice(0, place), pair.slice(place + 1)] as const;
    }),
);

const patterns: [chinese: RegExp, english: string, back: RegExp, chineseAgain: string][] = [
  [/^附近有(?:没有)?(.+?)吗?$/, "Is there {a} nearby", /^is there an? (.+) nearby$/i, "附近有{}吗"],
  [/^(?:去|到)(.+?)怎么走$/, "How do I get to {}", /^how do i get to (.+)$/i, "去{}怎么走"],
  [/^(?:怎么|如何)去(.+)$/, "How do I get to {}", /^how can i get to (.+)$/i, "怎么去{}"],
  [/^我[要想]去(.+)$/, "I'd like to go to {}", /^i(?:'d like| want) to go to (.+)$/i, "我想去{}"],
  [
    /^请?问?(.+?)在哪里?$/,
    "Excuse me, where is {}",
    /^(?:excuse me, )?where is (.+)$/i,
    "请问{}在哪里",
  ],
  [
    /^(?:请问)?(.+?)(?:可以|能)便宜一?点吗?$/,
    "Could you make {} a little cheaper",
    /^could you make (.+) a little cheaper$/i,
    "{}可以便宜一点吗",
  ],
  [/^(.+?)多少钱$/, "How much is {}", /^how much is (.+)$/i, "{}多少钱"],
  [/^我(?:很|非常)?喜欢(.+)$/, "I like {}", /^i (?:really )?like (.+)$/i, "我喜欢{}"],
  [/^我需要(.+)$/, "I need {}", /^i need (.+)$/i, "我需要{}"],
  [
    /^(?:我想要|我要|请给我)(.+)$/,
    "I'd like {}, please",
    /^i(?:'d| would) like (.+?)(?:, please)?$/i,
    "请给我{}",
  ],
  [/^你喜欢(.+?)吗$/, "Do you like {}", /^do you like (.+)$/i, "你喜欢{}吗"],
];

const isQuestion = (english: string) =>
  /^(?:how|what|where|when|which|do|does|is|are|could|can|would|excuse)\b/i.test(english);

function toEnglish(clause: string): string | undefined {
  const whole = clauses.get(clause);
  if (whole) return whole;
  for (const [sign, english] of patterns) {
    const thing = things.get(sign.exec(clause)?.[1] ?? "");
    const one = thing?.replace(/^the (?=[aeiou])/, "an ").replace(/^the /, "a ");
    if (thing) return english.replace("{}", thing).replace("{a}", one ?? thing);
  }
  const polite = /^请问(.+)$/.exec(clause)?.[1];
  const asked = polite && toEnglish(polite);
  if (asked) return `Excuse me, ${asked.charAt(0).toLowerCase()}${asked.slice(1)}`;
  return shopEnglish(clause);
}

const plain = (english: string) => english.toLowerCase().replace(/[’']/g, "'").trim();
const reversed = <Value>(table: Map<Value, string>) =>
  new Map([...table].map(([chinese, english]) => [plain(english), chinese] as const).reverse());
const chineseClauses = reversed(clauses);
const chineseThings = reversed(things);

function toChinese(sentence: string): string | undefined {
  const whole = chineseClauses.get(plain(sentence));
  if (whole) return whole;
  for (const [, , sign, chinese] of patterns) {
    const thing = chineseThings.get(plain(sign.exec(sentence.trim())?.[1] ?? ""));
    if (thing) return chinese.replace("{}", thing);
  }
}

/** Nothing where a part can't be translated well: a wrong translation is worse than none. */
export function translate({ text }: Brief, dice: Dice): string | undefined {
  const isChinese = /\p{Script=Han}/u.test(text);
  const parts = text
    .split(isChinese ? /[，。！？,.!?；\s]+/ : /[.!?]+/)
    .filter((part) => part.trim() !== "");
  const translated = parts.map((part) => (isChinese ? toEnglish(part) : toChinese(part)));
  const missing = parts[translated.indexOf(undefined)];
  if (missing && parts.length > 1)
    refuse(
      400,
      `「${missing.trim()}」暂时写不好译文，请换一种简单的说法，如“满200减30”“这件有红色吗”。`,
    );
  if (translated.length === 0 || missing) return undefined;
  const sentences = translated.map((part = "") =>
    isChinese
      ? `${part}${isQuestion(part) ? "?" : "."}`
      : `${part}${/吗|哪里|多少|什么|怎么/.test(part) ? "？" : "。"}`,
  );
  return [
    isChinese ? "【英文】" : "【中文】",
    sentences.join(isChinese ? " " : ""),
    "",
    "【逐句对照】",
    ...parts.flatMap((part, index) => [`${part.trim()}`, `→ ${sentences[index]}`]),
    "",
    dice.pick([
      "💡 书面邮件中，可以在开头加上称呼，结尾加上署名。",
      "💡 先慢读一遍，再按平时说话的速度读两遍。",
    ]),
  ].join("\n");
}
