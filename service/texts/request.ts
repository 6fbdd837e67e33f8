const marks: Record<string, string> = { ",": "，", ";": "；", ":": "：", "!": "！", "?": "？" };
/** Marks of half width beside Chinese words mean the same as theirs; those in numbers and formulas stay. */
const halfWidth = /(?<=\p{Script=Han}\s*)[,;:!?]\s*|[,;!?]\s*(?=\p{Script=Han})/gu;

const please = "(?:你好，?|请|麻烦[你您]?|帮我?忙?|给我|替我|我?[想要]要?|能不能|可以)*";
const one = "(?:一?下|[一1两几]?[个条篇段份句首组些])?";
const manner = "(?:(?:简短|简单|好看|搞笑|温馨|温暖|感人|高级|吸引人|短|长|有趣|走心)一?点?的?)?";
const media = "(?:(?:朋友圈|小红书|抖音|快手|短?视频|公众号|推广|宣传|带货|探店|种草|爆款)的?)?";
const texts =
  "(?:文案|笔记|脚本|标题|推文|软文|短文|文章|作文|诗歌?|朋友圈|小红书|短?视频(?=介绍|推荐|[，：])|[日周月]报)(?!的|怎|用|要)";
const isAsked = new RegExp(
  [
    `^${please}(?:写|来|弄|整|想|起|拟|生成|创作|编|拍|录|剪|求|发)${one}${manner}${media}${texts}`,
    `^${manner}${media}(?:${texts}|短?视频|vlog)(?=[，：])`,
    `^${please}(?:翻译|润色|改写|优化|修改|总结|整理|概括|提炼|通知)(?:一?下|成[^，：]{1,4}|这[句段]话?)*(?=[：，])`,
    `^${please}推荐一[本部首](?:书|电影|剧|歌)(?=[：，])`,
  ].join("|"),
);
const between =
  /^(?:[，：。\s]|(?:主要)?(?:内容|主题|题目)(?:就?是|为)?|讲的是|介绍一?下?|就?说|大概是)+/;
/** Many put a space where a mark belongs. */
const gap = /(?<=\p{Script=Han})[ \u3000]+(?=[\p{Script=Han}\d])/gu;
/** "帮我写个卖草莓的文案" names in its middle what it is about. */
const around = new RegExp(
  `^${please}(?:给([^，。]{1,8}?))?(?:写|来|弄|整|想|拟|生成)${one}((?!关于|有关)[^，。]{2,16}?)的?${media}(?:文案|标题|推文|软文)(?=$|[，。])`,
);

/** "给我爸做的木凳写个推广" names it before. */
const before = new RegExp(
  `^${please}给([^，。]{2,14}?)写${one}(?:推广|宣传|广告|介绍|文案|标题|脚本)(?=$|[，。])`,
);

/** "拍一条教大家量裤长的视频" and "讲一分钟" say in passing how it is to be told. */
const inside: [order: RegExp, wanted: string][] = [
  [
    /^(?:请|帮我)?(?:介绍|宣传|推广)(?:一?下)?(?=我们?(?:的|家|村|店|公司|厂)|[^，。他她你]{1,8}的[^，。]{1,8}，)/g,
    "",
  ],
  [/^(?:请|帮我)?推荐(?:一?下)?一[款家种](?=[^，。]{2,}，)/g, ""],
  [
    /(?<=^|[，。])(?:我?[想要])?(?:拍|录|剪|做|写)一?[条个段支篇份](?:关于)?([^，。]{4,}?)的(?:短?视频|文案|脚本|笔记|文章|推文|朋友圈)(?=$|[，。])/g,
    "$1",
  ],
  [
    /(?<=^|[，。])(?:讲|说|拍|录|写|剪)(?:个|成|到|够)?(?=[\d一两二三四五半]+个?(?:字|秒|分钟)(?:左右|以内|以上|吧)?(?:$|[，。]))/g,
    "",
  ],
  [
    /(?<=^|[，。])(?:我?总结|分享)了?出?[几一两二三四五六七八九十\d][点条个](?:经验|办法|心得)?[，：]/g,
    "",
  ],
  [/(?<=^|[，。])[^，。]{0,8}(?:推荐|安利|种草)，/g, ""],
  [/(?<=[店馆铺家院司厂])(?:要?[给写来打])一?[个条]?[好差]评(?=$|[，。])/g, ""],
  [
    /(?<=^|[，。])[给帮为]([^，。]{2,14}?)(?:写|做)(?:一?[份个段条])?(?:年终|年度|季度|期末|绩效|试用期|转正)*的?(?:评语|评估|考核)(?=$|[，。])/g,
    "$1",
  ],
];

/** What users want written, without the words in which they ask for it: "帮我写个朋友圈文案，…". */
export function requestOf(written: string): string {
  const marked = written
    .trim()
    .replace(halfWidth, (mark) => marks[mark.trim()] ?? mark)
    .replace(gap, "，");
  const text = inside.reduce((told, [order, kept]) => told.replace(order, kept), marked);
  const wanted = text.replace(isAsked, "").replace(between, "");
  if (wanted !== text.replace(between, "")) return wanted.length > 1 ? wanted : text;
  return text.replace(before, "$1").replace(around, "$1$2");
}
