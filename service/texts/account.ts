import { nounIn } from "../../studio/studio";

/** Words that only say how, for whom or where a text is to be written. */
const asides =
  /^(?:主题|题目|标题|字数|时长|语气|风格|不超过|控制在|(?:大约|大概).*[字秒分钟]$)|^(?:要?写)?[\d一二两三四五六十半]+个?(?:字|秒|分钟|(?<!\d{3})分)(?:半|左右|以内|以上)?$|^(?:请|帮我|给我|麻烦)?写[一1两]?[篇份封则段首条句个](?!给)|^(?!去年|前年|上次|后来)[^了]{0,10}(?:(?<![包就不都才能学教机体社误])会|(?<![送回份])礼|仪式|宴|庆|周年|开放日|文化节)上?$|(?:发言|讲话|致辞|演讲|[说讲聊][几两]句(?:话|祝福)?)稿?$|^(?:讲|说)[一两二三四五几]件事$|^想?(?:给[他她])?写几句.{0,6}$|^展望未来$|^(?:邀请函|请柬|感谢信|道歉信|申请书?|通知|公告)$|^以.+为(?:主?题|背景)$|^[给对向跟].{1,12}讲.{1,10}$|^(?:想|要)?(?:写|讲|说|发|送|拿)?给.+(?:看|听)$/;

const please = "(?:请|麻烦你?|帮我|帮忙|给我|替我)";
const papers =
  "(?:情况说明|条子|纸条|便条|留言|说明|推广|广告|宣传|介绍|文案|软文|[好差]评|评[价论]|声明|申请书?|(?:工作|年终)?(?:汇报|总结|报告)|[周日月]报|检讨书?|发言稿?|通知|公告|邀请函|请柬|合同|协议|请?假条|辞职(?:信|报告|申请)|(?:感谢|道歉|致歉|投诉)信?)";
const manner = "(?:(?:正式|简短|简单|好看|短|长|真诚)一?点?的?)?";
const boss = "(?:主管|领导|老板|经理|上级|总监|店长|组长|主任)";
const order = new RegExp(
  [
    `^(?:${please}*|我?[想要]*)写[一1两]?[个篇份条段封则]${manner}${papers}$`,
    `^${please}+写${manner}${papers}$`,
    `^${please}*[给对][^，]{1,12}写一?[个条篇份段](?:[好差]评|评[价论]|${papers})$`,
    `^(?:${please}|[要想是])*[写发交报]给(?:我们?的?)?.{0,3}${boss}(?:看|的.{0,4}${papers})?$`,
    "^.{0,4}声明$",
    "^给?个?[好差]评$",
    "^要?写\\d+字.{0,3}(?:检讨|作文|稿子?)$",
    "^.{0,6}(?:让|叫|要求|说|要)我?写.{0,6}(?:检讨|保证|说明|总结).{0,6}$",
    "^.{0,6}(?:让|叫|请)我(?:说|讲|发言|上台).{0,6}$",
    "^(?:讲|说|解说|推荐)?一部(?:电影|片子|影片|电视剧|剧)$",
    "^.{0,8}(?:发言|讲话|致辞|演讲)[\\d一两二三四五十半]+分钟(?:左右|以内)?$",
  ].join("|"),
);
/** Who only tells the writer what to write, and for whom, says nothing for the text: "帮我写个推广". */
export const isOrder = (phrase: string) => order.test(phrase);

/** Says how, where or for whom a text is to be written. */
export const isAside = (clause: string) => asides.test(clause) || isOrder(clause);

const film = /^(?:解说|推荐|讲)?(?:这部|一部)?(?:电影|影片|片子|电视剧|剧)(?:讲述?的?是?|说的是)/;
const lead = /^(?:请|帮我|麻烦|给我)?(讲|说|聊|谈|写)\1?(?:一下|的是)?(?=[^给了过着].{3})/;
const wish = /^(?:也|还|最后)?(?=想|希望|感谢)/;
/** What can't stand alone goes on with what was said before it. */
const goesOn =
  /^(?:反而|但|却|所以|因为|而且|还|也|就|才|可是?|不过|结果|于是|然后|没想到|(?:说|喊|问)(?=.{3})|现在|准备|打算|计划|是(?=.+的$)|.{1,4}$)/;

/** Who speaks: "我是茶农老周". */
export const introduces = (phrase: string) => /^(?:我[是叫]|我?作为)/.test(phrase);

/** In characters. */
const longestSentence = 40;

/** What users tell, sentence by sentence, as it can be told again. */
export function accountOf(text: string): string[] {
  const told: string[] = [];
  for (const clause of text.split(/[。！!？?；;，,：:\s]+/)) {
    if (clause === "" || isAside(clause)) continue;
    const before = told.at(-1);
    const said = clause
      .replace(film, "")
      .replace(/^一部(?:讲述?的?是?|关于)(.+)的.{0,2}(?:电影|影片|片子)$/, "$1")
      .replace(/^(?:记录(?:一[下次])?|记一[下次]|讲述|回忆)(?=.{4})/, "")
      .replace(/^(?:关于|有关|围绕)/, "")
      .replace(before ? /^$/ : lead, "我想$1$1")
      .replace(/^([^我]{2,8})(竞选|竞聘)$/, "我想$2$1")
      .replace(/^(?!我想).{0,8}?(?=竞选|竞聘)/, "我想")
      .replace(/^我?(?:还?想|要)?(说|讲|聊)\1(.{4,})的事情?$/, "我还记得，$2")
      .replace(wish, "我")
      .replace(/^我感谢/, "我要感谢")
      .replace(/^\d+岁$/, "今年$&");
    const isPair =
      before !== undefined &&
      before.length + said.length < 20 &&
      ![before, said].some((each) => /^我(?:想|要|希望|感谢|代表)/.test(each));
    const isOpen =
      before !== undefined &&
      !introduces(before) &&
      !/^(?:写|送|献|唱)给/.test(before) &&
      before.length < longestSentence;
    if (
      isOpen &&
      !introduces(said) &&
      (goesOn.test(said) ||
        isPair ||
        (!before.startsWith("我想") && !said.startsWith("我") && nounIn(before) === before))
    )
      told[told.length - 1] = `${before}，${said}`;
    else told.push(said);
  }
  return told;
}
