import { clothesLooks, sellers, storyLooks } from "../../assets/samples/commerce";

/** How a film sells: after its sample, or as the tool does it. */
export interface Manner {
  /** Says why to go on looking, and what to do at the end. `{}` is the product; the last ones go without its name. */
  opens: readonly string[];
  closes: readonly string[];
  /** One after the other, as the sample shows them. */
  places: readonly string[];
  /** Who is seen there in turn, where the user has chosen nobody; some samples show the product alone. */
  people?: readonly string[];
  enters: "cut" | "fade" | "flash";
  music: string;
  /** Whoever sells is seen in every scene, not only in every other one. */
  isTalk?: true;
}

const talk: Manner = {
  opens: ["先别划走，说说这款{}", "{}到底值不值，听我说完", "先别划走，听我说完"],
  closes: ["喜欢就把{}带回家", "想试试的，点下面链接"],
  places: ["客厅 暖光", "书房 白天", "窗 清晨"],
  enters: "cut",
  music: "轻快",
  isTalk: true,
};
const brand: Manner = {
  opens: ["{}，生来不同", "这一刻，交给{}", "有些好，一眼就懂"],
  closes: ["{}，懂你所想", "现在，遇见{}", "现在，就去遇见它"],
  places: ["棚拍", "雪山 晨", "海边 夕阳", "城市 夜"],
  enters: "fade",
  music: "大气",
};
const drama: Manner = {
  opens: ["他走的时候，只留下了{}", "那天她递来的，是{}", "那天的事，要从它说起"],
  closes: ["后来，我们都有了{}", "这一次，换我送你{}", "后来，我们都离不开它"],
  places: ["街 雨夜", "咖啡馆 黄昏", "城市 夕阳", "窗 清晨"],
  enters: "fade",
  music: "抒情",
  isTalk: true,
};
const diary: Manner = {
  opens: ["谁懂啊，这个{}真的可以", "试了一个月{}，说点实话", "试了一个月，说点实话"],
  closes: ["我已经回购{}了", "同款{}，链接放这里了", "同款链接放这里了"],
  places: ["卧室 白天", "厨房 清晨", "街 黄昏", "咖啡馆 白天"],
  enters: "cut",
  music: "轻松",
};
const display: Manner = {
  opens: ["一起看看这款{}", "{}，每一面都好看", "一起来看看"],
  closes: ["{}，现在就可以拥有", "把{}带回家吧", "喜欢就带回家吧"],
  places: ["棚拍", "窗 清晨", "棚拍 蓝色", "花园 白天"],
  enters: "cut",
  music: "清新",
};
const effect: Manner = {
  opens: ["用之前我不信，直到试了{}", "{}一拿出来，大家都安静了", "用之前，我也不信"],
  closes: ["效果看得见，就是{}", "难怪都在找{}", "效果看得见"],
  places: ["卧室 暖光", "棚拍 粉色", "花海 黄昏", "客厅 白天"],
  enters: "flash",
  music: "欢快",
};
const answer: Manner = {
  opens: ["还在将就？试试{}", "这个烦恼，{}能解决", "还在将就？换一个试试"],
  closes: ["别再将就了，换{}", "有了{}，省心多了", "别再将就了"],
  places: ["街 雨夜", "办公室 白天", "棚拍", "窗 清晨"],
  enters: "flash",
  music: "轻快",
};
const parcel: Manner = {
  opens: ["{}到了，一起开箱", "拆开的这一秒，{}没让我失望", "到了，一起开箱"],
  closes: ["这次开箱，{}满分", "想要{}的，抓紧了", "这次开箱，满分"],
  places: ["客厅 白天", "棚拍 粉色", "书房 暖光", "窗 清晨"],
  enters: "flash",
  music: "欢快",
};
const visit: Manner = {
  opens: ["路过别错过，{}", "藏在街角的{}，被我找到了", "路过别错过这一家"],
  closes: ["{}，值得专门来一趟", "周末就来{}坐坐", "周末就来坐坐"],
  places: ["街 黄昏", "街 夜"],
  enters: "cut",
  music: "轻松",
};
const clothes: Manner = {
  opens: ["今天穿这件{}", "{}上身，是这个感觉", "今天就穿这件"],
  closes: ["{}，怎么搭都好看", "同款{}，放链接了", "同款放链接了"],
  places: ["街 白天", "棚拍"],
  enters: "cut",
  music: "时尚",
};

const ofStyles: Record<number, Manner | undefined> = {
  54: talk,
  53: brand,
  52: drama,
  51: diary,
  1: display,
  35: effect,
  55: answer,
  56: parcel,
};
const ofTools: Record<number, Manner | undefined> = { 4: talk, 5: diary, 6: visit };

/** These show nobody. */
const alone = [brand, display];

/** That of the sample, which also says where it plays, and who with. */
export function mannerOf(toolId: number, sampleId = 0): Manner {
  const story = toolId === 3 && storyLooks[sampleId];
  if (story) return { ...drama, places: story, people: story };
  const street = toolId === 7 && clothesLooks[sampleId];
  if (street) return { ...clothes, places: [street, ...clothes.places] };
  const manner = ofTools[toolId] ?? ofStyles[sampleId] ?? display;
  const seller = sellers[(sampleId || toolId) % sellers.length];
  return seller && !alone.includes(manner) ? { ...manner, people: [seller] } : manner;
}
