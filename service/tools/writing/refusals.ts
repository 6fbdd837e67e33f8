import { cut, nounIn } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { introduces } from "../../texts/account";
import { type Brief, isOffer, isStory, isTold, teaches } from "../../texts/brief";
import { unansweredIn } from "../../texts/fields";
import { lengthOf } from "../../texts/writeText";

/** What can't be written well is refused before anybody has paid for it, and told what can be. */
const unwritable = "这段内容暂时写不好，请换一种说法或补充一些细节再试。";
const fluent = "这段文字已经很通顺，暂时没有更好的写法，请换一段再试。";
const trades =
  "这个题目还想不出实在的主意。请写明是哪一行，如餐饮、培训、民宿、宠物、美容、健身、农业、维修、零售、养老，或想办什么活动。";
const poems =
  "这个题目的诗还写不好。可以写给家人、恋人、朋友和老师，也可以写故乡、四季、山海、雨雪、夜晚、车站和老屋。";
const skills: Record<number, string | undefined> = {
  145: "请再写两三个要拍的内容，例如先做什么、再做什么，或有什么特点，我来排成镜头。",
  125: poems,
  144: poems,
  143: "看不出您是满意还是不满意。请加上一句好在哪里、哪里不好，如“水煮鱼很鲜，上菜有点慢”。",
  147: fluent,
  142: "请说说这个人做过什么、好在哪里，才能夸得具体，如“我的同事小王，做事细心，总是帮大家带早餐”。",
  154: trades,
  155: trades,
  169: "这个问题还答不上来。可以问衣服上的油渍和茶渍、水垢、漏水、下水道、发霉、异味、蟑螂、糊锅、小白鞋这些。",
  172: "这段话里还有不少词译不成文言。请写天气、出行、吃喝、心情这样的日常短句，如“今天天气很好，我和朋友去山上看花”。",
  173: "请写出您的职业、爱好或心情，才能写得像您，如“爱旅行的老师，幽默一点”。",
  177: "这个问题还答不上来。可以问天空、彩虹、月亮、打雷、下雨、星星、恐龙、影子这些。",
  180: "这件事还给不出实在的主意。可以问工作和创业、合伙、借钱、买房、孩子上学、父母同住、感情和外派，再写一两句您最担心什么。",
  182: "这个辩题还写不好。可以辩买房贷款、彩礼结婚、手机网络、学历补课、兼职工作、养宠物、环保、谎言和努力，请写成“该不该……”。",
  184: "这个公式暂时写不好。可以写求和、平均、计数、查找、排名、去重、判断和合并，请说清哪一列、算什么。",
  186: "这个查询暂时写不好。请说清查哪张表、要哪一列，或按什么分组、算什么。",
  190: trades,
  191: "这方面的调研还写不好。请写明调查谁、为了哪门生意，如“大学生夜宵消费习惯，为校园餐厅开设夜宵档做参考”。",
  192: "这个问题还给不出实在的办法。请再写两三句：谁、在哪一步卡住、已经试过什么。也可以问发错货、库存、客流、投诉、催款、排班、带新人和同事之间的事。",
  188: "这种情况还说不准。请再写两句：做过什么、会什么、想往哪边走、最担心什么，如“做了五年行政，想转行做人力资源，担心太晚”。",
  195: "请写出这个岗位看重什么，如“奶茶店店长，重点是营业额和损耗”。",
  198: "还估不了这个市场。请写出城市或当地人口，再说清卖给谁，如“成都的宠物洗护市场”“县城60万人，早餐店”。",
  204: fluent,
  207: "这个词的例句暂时写不好，请换一个常用的英语单词，如 believe。",
  214: "还想不出贴心的话。请再写两句：她遇到了什么事、现在怎么样，例如加班、生病、吵架、考试、面试、想家、怀孕或带娃。",
  216: "这句话暂时写不好译文。可以翻译问候、问路，和开店常说的短句，如“满200减30”“这条裙子有红色吗”“今天下单明天到”。",
  208: trades,
  224: "这种文书还写不了。可以写通知、申请、声明、合同、情况说明、请假条、邀请函、辞职信，和感谢、道歉、投诉的信，请写明给谁、为了什么事。",
  213: "这件事还给不出实在的办法。可以问表白、聊天冷场、回消息慢、异地、吵架和好、礼物、相亲、见家长和复合，再写两句你们认识多久、谁说了什么。",
  217: "这一句暂时写不好下联。请写七个字的上联，说看得见的景物，如「月照小楼人未睡」。",
  230: "这个题材的小说还写不好。可以写悬疑、校园、宫廷、仙侠、谍战、末日、恋爱和创业，请写明主角遇到了什么事。",
  232: "藏头诗最多藏八个字，请写短一点，如“外婆福寿安康”。",
  241: "这个题目的古诗暂时写不好。请写出两三样看得见的东西，如山、月、花、酒，再说说心情。",
  219: "这门本事的学法还写不细。可以问外语、乐器、做饭、烘焙、摄影、剪辑、编程、表格、书画、写作、演讲、理财、化妆、手工、种花、健身和开车。",
  220: "这个成语暂时写不好注解，请换一个常用的成语，如画龙点睛。",
};

/** What a tool can do, for whoever asked it for something else. */
export const refuseAs = (id: number): never => refuse(400, skills[id] ?? unwritable);

/** These tell others how something is done. */
const teaching = [140, 145, 210, 222, 228];
/** What somebody has found out by themselves. */
const personal = [222, 228];
/** Promises a lesson, and gives none. */
const promised = /[一二两三四五几\d]步(?:学会|搞定|教会|就会)/;
/** Says nothing that could be told. */
const open = (point: string) => unsaid.test(point) || isName(point);
/** Things are no way to do it: "鸡胸肉". */
const isName = (point: string) =>
  cut(point).every(({ tag, meaning }) => /food|thing/.test(meaning?.kind ?? "") || tag === "n");
const unsaid =
  /怎么|怎样|如何|[一二两三四五几\d]步(?:学会|搞定|教会|就会)|^[^，]{0,2}$|[干油]皮|敏感肌|^(?:便宜|好用|平价|实用|耐用|性价比高?)+的?$|^(?:不踩雷|不踩坑|省[钱心力]|不贵|不费.{1,2}|简单.{0,3}|快.{0,2})$/;

/** Papers that have parts of their own, which none of our letters has. */
const otherPapers =
  /^(?!.*(?:申请|通知|感谢|合同|协议|投诉|声明))(?:[^，,。]{0,4}[写开拟来]一?[份张封个]?)?[^，,。]{0,4}?(证明|委托书|授权书|[借欠收]条|借据|收据|保证书|承诺书|遗嘱|(?!招领|寻[物狗猫找]).{2}启事|起诉状|答辩状|律师函|推荐信|介绍信|倡议书?|慰问信|贺信|简历)(?=$|[，,。：:、\s])/;
/** These tell what the user thinks and does. */
const telling = [140, 141, 145, 146, 158, 209, 210, 228];
/** Only they know why they do something: "为什么我坚持手工做月饼". */
/** "一个月到手多少" and "贵不贵" of what somebody has done can only be answered by them. */
const ownAnswer =
  /了.*[，,]((?![^，,。？?]*问)[^，,。？?]*(?:多少钱?|几个?(?=$|[，。])|哪[几些个]|(\p{Script=Han})不\2|值不值得?)[^，,。？?]{0,6})(?=$|[，,。？?])/u;
const ownReason = /^[^，,。]*(?:我们?[^，,。]{0,4}为什么|为什么我)[^，,。]*[？?。]?$/;

const unfit: [tool: number, sign: RegExp, reason: string][] = [
  [
    178,
    /我(?:[爸妈哥姐弟妹]|爷爷|奶奶|儿子|女儿)/,
    "这里只写给喜欢的人。请写您和对方之间的一件小事。",
  ],
  [218, /[吗？?]$|要不要|该不该/, "请写成一个观点，如“小学生不该带手机”，我来追问。"],
  [
    191,
    /为什么/,
    "原因还猜不准。请写明调查谁、为了哪门生意，如“大学生夜宵消费习惯，为校园餐厅开设夜宵档做参考”。",
  ],
  [171, /一盆|盆栽|盆花/, "这里设计的是花束，盆栽还写不好。请写送给谁、什么颜色、多少钱。"],
  [208, /^(?!.*了).*(?:想|打算|准备)/, "请写一件已经发生的事：谁做了什么、结果怎样，才能分析。"],
];

/** A text that could only look like what is wanted is refused, and the user told what is missing. */
export function refuseUnfit(id: number, topic: string) {
  const [, paper] = (id === 224 && otherPapers.exec(topic)) || [];
  if (paper)
    refuse(
      400,
      `「${paper}」还写不了。可以写通知、申请、声明、合同、请假条、邀请函、辞职信，和感谢、道歉、投诉的信。`,
    );
  if (
    id === 224 &&
    /^[^，。\s]{0,8}(?:申请书?|通知|[感道投][谢歉诉]信|邀请函|声明|请假条)$/.test(topic)
  )
    refuse(400, "请写明给谁、为了什么事，才能写得完整。");
  for (const [tool, sign, reason] of unfit)
    if (id === tool && sign.test(topic)) refuse(400, reason);
  const [, question] = (telling.includes(id) && ownAnswer.exec(topic)) || [];
  if (question) refuse(400, `「${question}」只有您知道，请把答案写进来，我来写成文案。`);
  const reasons = topic
    .split(/[，,。？?；;\n]/)
    .filter((phrase) => !/^\s*(?:写|字数|\d+\s*(?:字|秒|分钟)|$)/.test(phrase));
  if (telling.includes(id) && reasons.length < 2 && ownReason.test(reasons[0] ?? ""))
    refuse(400, "为什么这样做，只有您知道。请再写一两句原因，才能写得具体。");
}

/** In characters: who speaks shorter than that hasn't said anything yet. */
const shortestSpeech = 120;

/** Who has told little for so long a text is asked for more, before it has a price. */
export function longEnough(written: string, { length = 0 }: Brief, id?: number): string {
  const count = lengthOf(written);
  if (id === 158 && count < shortestSpeech)
    refuse(
      400,
      "这些内容还不够讲一分钟。请再写两三句：当时的一个细节、谁做了什么、想请大家做什么。",
    );
  if (count < length * 0.65)
    refuse(
      400,
      `这些内容够写${count}字左右。再说说当时的细节、谁说了什么、后来怎样，才能写到${length}字`,
    );
  return written;
}

/** Somebody is to speak, and has told neither what of nor what has happened. */
const saysNothing = (brief: Brief) =>
  brief.account
    .flatMap((phrase) => phrase.split("，"))
    .filter(
      (phrase) =>
        !introduces(phrase) && !/^(?:来自|我?想?[对跟给].{1,10}说|.{0,4}年级$|作为)/.test(phrase),
    ).length === 0;

/** Announces what will be told, and doesn't tell it: "讲讲怎么陪孩子写作业". */
const untold =
  /(?:介绍|讲讲?|说说?|聊聊?|分享)(?:一下)?([^，,。]{0,12}(?:怎么|如何|从哪|哪[些里]|什么)[^，,。]{1,12})(?=$|[，,。])/;

/** Who has named only an occasion, or a topic that is their own, has to say more of it. */
export function refuseUntold(id: number, brief: Brief) {
  const isThemed = /主题[是为]|关于|围绕/.test(brief.text) && brief.points.length < 3;
  const [, lesson] = (id === 158 && untold.exec(brief.text)) || [];
  if (lesson) refuse(400, `「${lesson}」只有您知道，请写上两三条，我来写成讲话稿。`);
  if (id === 158 && (isThemed || saysNothing(brief)))
    refuse(400, "请再写两三句想讲的内容，例如一件真实的事、想感谢谁、希望大家怎么做。");
  const isAsked = brief.account.length < 2 && teaches(brief.text);
  if (id === 209 && (isAsked || !isTold(brief)))
    refuse(
      400,
      `关于「${brief.subject}」，请再写两三件您知道的事，例如见过什么、谁说了什么，才能写得真。`,
    );
}

/** A lesson that nobody here could give has to come from the user. */
export function refuseUntaught(id: number, brief: Brief) {
  const { text, field, points } = brief;
  if (!teaching.includes(id) || isStory(brief) || isOffer(text)) return;
  const question = unansweredIn(text, field);
  if (question && points.every(open))
    refuse(400, `「${question}」还答不上来，请把您的做法写进来，我来写成文案。`);
  if (
    id === 145 &&
    teaches(text) &&
    points.length > 0 &&
    points.every((point) => promised.test(point))
  )
    refuse(400, "请把每一步怎么做写进来，我来排成镜头。");
  // Goods are shown by what is good about them.
  const isBare = id === 145 && points.length === 0 && !teaches(text) && nounIn(text) === text;
  if (
    isBare ||
    (field === "life" && points.length < 2) ||
    (personal.includes(id) && points.length === 0)
  )
    refuse(400, "请再写两三个要点，例如特点、做法或价格，才能写得具体。");
}
