import { cut } from "../../studio/studio";

const words = (list: string) => list.trim().split(/\s+/).join("|");

/** Faults by themselves, each a whole word. */
const faults = words(`
  坏 坏掉 坏了 损坏 破 破损 漏 漏水 漏油 错 丢 丢失 缺货 断货 断网 停机 宕机 死机 卡死 卡纸 不稳定 卡顿 卡住 会卡 脏 乱 臭 吵 闷 贵 慢 拖 麻烦 马虎 粗心 敷衍
  忘 忘记 忘了 忘带 拖堂 迟到 早退 旷工 请假 延误 延期 故障 差错 失误 失败 亏 亏损 超支 积压 滞销 流失 离职 受伤 中暑 晕倒 异响 异味 报警 发霉 过期 脱线 掉色 褪色 开裂 色差
  起球 缩水 掉毛 划痕 瑕疵 毛刺 噪音 限流 违规 磨脚 嫌 嫌贵 不足 不够 缺 差 很差 差劲 很少 推销 拉肚子 投诉 差评 退货 退单 假货 凉了 洒了 被堵 堵
  脾气急 脾气大 急躁 暴躁 骂哭 被骂 骂人 打架 争吵 抱怨 顶撞 顶嘴 固执 懒 懒散 冷淡 冷漠 生硬 粗糙 简陋 破旧 老旧 拥挤
  昏暗 刺鼻 刺眼 难闻 难懂 难找 偏僻 模糊 停工 停产 缺人 嘴笨 话密 丢三落四 粗心大意 离谱 跑题 偏科 走神 想睡 睡着 挑食 哭闹 撒谎 开线 滴水 滴漏 漏汤 硌 硌人 拖拉 爱答不理 爽约 放鸽子 塞车 拒收 催单 赔钱 赔本 被盗 被骗 被罚 撞坏 打碎 摔坏 碰坏 碎 碎了 摔碎 说教 啰嗦 拖沓 忽冷忽热 客诉 油烟 有亮点 松动 压坏 看不懂 打不通 联系不上 招不到 找不到 看不清 不行 上火 失眠 难吃 难用 难喝 烟味 怪味 霉味 下滑 退步 下降 蚊子 冷掉 占地方`);
/** What is missed where there is none of it: "没有热水", "不及时". */
const wanted = words(`
  热水 空调 信号 电梯 车位 停车位 停车 停车场 道歉 回复 回音 发货 发出 付款 处理 解释 交 给 做完 写完 完成 制冷 制热 出水 地方 方便 及时 稳定 耐用 清楚 新鲜 干净 热情 好吃 好用 好 行 会 会用 懂 敢 服
  理 理人 管 接 接电话 给退 退 签 成 修 爱 爱说话 说话 沟通 主动 合身 合适 准 准时 耐烦 熟 熟练 配合 满意 开空调 明显 积极 细心 耐心`);
/** Good news where they become less. */
const unwelcome =
  /[投客]诉|差评|退[货单款费]|成本|流失|故障|差错|失误|库存|损耗|(?:费用|[油电水运]费|房租)|事故/;
const less = /少$|下降|减少|降低|降了|降到|变少|少了|清理|清完|零/;
const more = /增|涨|上升|升高|[太过偏较很]高|变多|越来越/;

/** Between a denial and what it denies stands no more than this. */
const between =
  "(?: (?:会|再|被|有|出|出过|出现|任何|过|一次|用|了|太|多|很|怎么|什么|那么|人|给|肯|愿意|主动))*";
const no = "(?:不|没|没有|没人|无|零|从不|从没|从未|从来不|从来没|不用|不会|不再|未|别|免)";
const denied = new RegExp(` ${no}${between} (?:${faults}|出错|加收|另收|占|加价)(?= )`, "g");
const isMissed = new RegExp(
  ` (?:不|没|没有|没人|未|不太|不怎么|不够|不会(?= [用做说]))${between} (?:${wanted})(?= )`,
);
const isFault = new RegExp(
  `(?<! 得) (?:比较)?(?:${faults})[过了]?(?= )| [^ 不没峰地]{0,2}[坏错破漏丢](?= |了)| (?:还 ?没|尚未|还未|不[肯愿]意? )| [招找买约] 不到| 一般 $| 不会 [用做说]|受不了`,
);
/** "太短" and "有点大" say more than was wished for, "太好了" doesn't. */
const tooMuch =
  /(?<!不)(?:太|偏|过于)(?!真|感人|精彩|好|棒|香|美|甜了|可爱|值|划算|平洋|阳|太|极|爱)[\p{Script=Han}]|(?:有点|有些)(?!像|甜|想|期待|感动|惊喜|开心)|[重贵慢短吵薄长咸淡硬晚大小]了?一?点(?:$|儿)|等了?(?:很久|好久|.{0,4}(?:小时|分钟|天|周))$|要等$/u;
/** Fewer than there should be, or dearer and later: "少了两箱", "比别家贵三百", "走了7人". */
const lost =
  /(?:发现|还)?少了.{1,3}[箱件个瓶包元块袋份双套盒]|走了\d+[人个]|贵了?[\d一二两三四五六七八九十百]|超(?![市额]).{0,3}(?:\d|[一两三几]千|预算)|晚了|不太?愿意|不情愿|脾气.{0,2}[急大差坏暴]|(?<!不)骂[哭人]|^等(?!级)|没[来到交](?:齐|全)?$|^(?:退[费款货单]|投诉|差评|离职|流失|事故)\d|停了.{0,2}[天次]|[磕刮蹭划撞刺]了|没[墨油电纸气水货]了|对不[上齐]|老(?:打不|不|没|忘|丢|坏|断|漏|卡)|得(?:很|太|有点)?(?:乱|慢|差|糟|不好)|老是没|最后一个[交到来]|感染|涨价|过敏(?!可|也能|人群)|要求退|吃力|塌了|夸大|潮$|发潮|爱[住吃买来要]不[住吃买来要]|(?:到了|打开|回家)(?:才|一看)?发现|有意见|不太?会[写说用讲做管开]|包装.{0,2}[土差烂旧]|拿不出手|不灵|[打点开装连关充拧][不]?半天|[打点装连关充拧合洗]不[开上动着了进干]|半天[打没才]|砍了|被砍|更(?:多|差|糟|严重)了$|[老总]是?对不|不够[用分卖]|个头(?:有点)?小|分量少|(?:老是|总是?|经常|天天)(?:卡|坏|断|掉|响|跳|黑屏|重启)|[找等跑]了(?:很久|好久|半天|.{0,5}(?:分钟|小时|趟))|[剩还]有?.{1,3}[处项件个]没?(?:等|未|没)|^剩.{1,3}[处项件个单]|[松扁坨凉瘪糊歪弯皱]了|掉得快|半天不|排队.{0,3}(?:半|\d|[一两三])|吃出|味道?大|有[股点].{0,3}味|^有.{0,3}味道?$|(?:还|再)?没人/;
/** Slow and wrong only by their signs. */
const idle = /慢[炒煮炖熬火工烤]|错峰/g;
const relief =
  /(?:不肯|不想|舍不得|不愿意?)(?:走|回家|关|停|离开|睡)|已(?:经)?(?:改正|改好|换好|换房|处理|补上|修|退款|道歉|找回)|解决|修复|修好|包[赔退换]|免费[修改换]|从[不未没]|没(?:有|出)?过?(?:什么|任何|一次)?(?:差)?错(?!过)|第一次没|不[贵吵脏慢漏坏破]/;

/** What is said for somebody or something, after "但是" as well. */
const praise =
  /[好香快棒美值稳准甜鲜嫩甘轻]|透明|齐全|喜欢|满意|舒服|干净|热[情心]|耐心|细心|认真|学会|坚持|帮|送|教|便宜|实惠|努力|负责|每[天次]|都会|记得/;

/** Whether it says so in words of praise; much that nobody minds is only told. */
export const isPraise = (phrase: string) => praise.test(phrase) && !isUnwelcome(phrase);

/** Whether it takes back what was said before it: "家长喜欢她，但是话太密". */
export const takesBack = (phrase: string, before: string) =>
  !praise.test(phrase) && !isUnwelcome(before);

/** Whether somebody would rather not have it so: "发货慢", but not "从不迟到" or "退货少了". */
export function isUnwelcome(phrase: string): boolean {
  if (relief.test(phrase)) return false;
  if (unwelcome.test(phrase) && less.test(phrase)) return false;
  if (unwelcome.test(phrase) && more.test(phrase)) return true;
  const spaced = ` ${cut(phrase.replace(idle, ""))
    .map(({ text }) => text)
    .join(" ")} `;
  if (isMissed.test(spaced)) return true;
  const told = spaced.replace(denied, " ");
  return isFault.test(told) || (told === spaced && (tooMuch.test(phrase) || lost.test(phrase)));
}
