/*
 * Rewrites a text the user already has, either polished with notes on what changed or retold in
 * several versions. Both ways go through mend, which shortens wordy phrases, drops repeats and
 * fillers, corrects 的 to 得 or 地, exchanges whole words and finally sets the pauses. The steps run
 * in that order, each on the result of the one before, and record their changes along the way.
 * Those records decide whether enough has changed to answer at all, and polish also shows them to
 * the user.
 */
import { cut } from "../../../../studio/studio";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";
import { remarksOn } from "../../../texts/remarks";
import { sentencesIn } from "../../../texts/telling";

/**
 * Commas and line breaks separate the entries and the first space ends the key, so neither may
 * occur inside a word or its replacements. "很开心 格外开心|满心欢喜" becomes the key "很开心" with two choices.
 */
const pairsIn = (written: string) =>
  new Map(
    written
      .trim()
      .split(/[,\n]/)
      .map((pair) => {
        // An entry without a replacement stands for itself and so changes nothing.
        const [plain = "", better = plain] = pair.split(" ");
        return [plain, better.split("|")] as const;
      }),
  );

/** What says little, and what a careful writer would take wherever it stands: "plain better|better". */
const better = pairsIn(`
还可以 相当不错,还行 令人满意,挺多的 不少,挺多 不少,挺好的 相当好,挺好 相当好,挺不错 颇为出色,很不错 相当出色,很棒 格外出色
真的很开心 由衷地高兴,很开心 格外开心|满心欢喜,很高兴 十分高兴,很好看 赏心悦目,很好吃 让人一口就记住,很好喝 让人一口就记住,很好用 十分顺手,很重要 至关重要,很难过 心里沉沉的
很漂亮 格外动人,很有意思 颇有趣味,很累很累 精疲力尽,很累 十分疲惫,很便宜 十分实惠,很久 许久,很好 十分出色|相当好,很多人 不少人,很多东西 不少东西,很多 许多
也很多 也不少,人也很好 人也和气,人很好 人很和气,很新鲜 鲜灵灵的,很干净 一尘不染,很热情 格外热情,很认真 一丝不苟,很快 转眼间,很安静 安安静静的,很舒服 舒舒服服的,很贴心 处处贴心,很热闹 热热闹闹的,很香 香气扑鼻
请见谅 敬请谅解,见谅 谅解,比较慢 较慢,你好 您好,由于 因,晚到 晚些送到,欢迎来电 欢迎随时来电,质量可靠 经久耐用,服务周到 有求必应,新老客户 新朋老友,都说好 都赞不绝口,都说好吃 都赞不绝口,有点少 略显不足,有点慢 稍慢了些,有点贵 价格略高,也不贵 也实惠,不贵 实惠,没有问题 一切妥当,越来越 日渐
服务态度 服务,风景很好看 风景令人流连|风景美不胜收,空气也很好 空气格外清新|连空气都带着清甜
一切都很值得 所有的辛苦都有了意义,会自然醒来 便会自然醒来,多准备一点 准备得更充分些,多准备点 准备得更充分些,多多组织 多组织几次`);
/** Says the same in another way, no better and no worse. */
const other = pairsIn(`
搞活动 做活动,可以看到 看得见,会有 有,早上 清早,如果您有空 得空的话,可以来看看 欢迎来坐坐,顺便 顺道,尝一尝 尝尝,新做的 刚做好的,数量不多 数量有限,希望大家 盼着大家,味道 滋味,每天早上 每天清早,开始 动手,告诉 跟,马上 立刻,一直 始终,慢慢 渐渐,老板 店主,孩子 小朋友,买 选购,不用担心 尽管放心,有的 有些,每天都要 每天都会,就会 便会,旁边 身旁,因为新 由于新,很多人 不少人,大家都 人人都,本店 小店,新到 刚到,一批 一拨,款式多 款式齐全,价格实惠 价钱公道,大家 各位,来店里 进店,试穿 上身试试,主要做 专做,成立于 创立于,质量好 品质过硬,产品 好物,虽然 尽管,但是 不过,可是 然而,然后 随后|接着,而且 并且,如果 倘若,反正 总之,以前 从前|过去,最近 近来,经常 时常,总是 常常,刚刚 方才,后来 此后
平时 平日,这次 此次,每次 每一回,有时候 有时,好多 许多,差不多 大致,大概 大约,提高 提升,学会 掌握,改变 转变
质量 品质,老顾客 老主顾,顾客 客人,新款 新品,好处 益处,办法 方法,便宜 实惠,上个月 上月,拍照 留影,聊天 闲谈
专业生产 专做,主要从事 专做,从事 做,一站式服务 从头管到尾,为客户提供 给客户,为您提供 给您,拥有 有着,以免 免得,造成损失 吃亏,气温下降 降温,住户 邻居,注意防寒 做好防寒,支持定做 也可以按您的要求做,出货 发货,已有 做了,看看 走走,请大家 麻烦各位,提前 提早,敬请谅解 还请多多包涵,请谅解 还请包涵,带来不便 添了麻烦,当天 当日,来晚 来迟,可能 也许,买不到 买不着,先到先得 早来早得,免费 不收钱,赠送 附送,详情 细节,咨询 询问,所有 全部,努力 用心,认为 觉得,帮助 帮上,因此 所以,所以 因此,因为 由于,不能 没法,必须 一定要,立即 马上,以及 还有,我们店 小店,附近 周边,地址 地方,新鲜 当天到的,期间 这几天,停水 暂停供水,停电 暂停供电,储水 存些水,卖完 售完,关门 打烊,开门 营业,家里 家中,需要 用得上,非常 十分,特别 格外,十分 非常`);
/**
 * polish uses better alone, while rewrite draws on both lists. Where a word is in both, the later
 * list wins.
 */
const rewording = new Map([...better, ...other]);
type Words = typeof better;

/** What is said while looking for words. */
const fillers =
  /(?<=^|[，。！？])(?:我觉得|说实话|其实|就是说|反正|那个|然后呢?)，?(?=\p{Script=Han}{3})/gu;

/**
 * An empty "to" means that the words were dropped, and polish words its note accordingly.
 */
interface Change {
  from: string;
  to: string;
}
/**
 * What a step hands to the next: the whole text so far and the changes of that step alone. mend
 * joins the lists itself.
 */
interface Mended {
  text: string;
  changes: Change[];
}

/** The dictionary may drop a sign behind a mark, so each clause is cut by itself. */
const wordsIn = (text: string) =>
  text.split(/(?<=[^\p{L}\p{N}])|(?=[^\p{L}\p{N}])/u).flatMap((part) => cut(part));

/** What people write for another sign that sounds the same: "办的好", "高兴的说". */
function mendSigns(text: string): Mended {
  // Marks are pieces of their own here, so a 的 before a comma has that comma as its neighbour and
  // stays as it is.
  const pieces = wordsIn(text);
  const changes: Change[] = [];
  const mended = pieces.map((piece, index) => {
    // Looks one piece back and two ahead. A 的 that opens or closes the text lacks a neighbour and
    // is left alone.
    const [before, after, next] = [pieces[index - 1], pieces[index + 1], pieces[index + 2]];
    if (piece.text !== "的" || !before || !after) return piece.text;
    const isHow = /^(?:还|很|挺|太|真|非常|特别|有点|比较|不太|更)$/.test(after.text);
    const isAct = before.tag === "v" || /^[画写唱跳讲弹考]$/.test(before.text);
    // An act followed by a word of degree asks for 得: "做的很好", cut into 做, 的, 很 and 好, becomes
    // "做得很好". Without a word such as 很 or 太 after it, the 的 isn't touched by this rule.
    const isDone = isAct && isHow && (next?.tag.startsWith("a") || next?.text !== "的");
    // A word of two or more signs before a verb such as 说 or 跑 describes how it is done, so "高兴的说"
    // becomes "高兴地说". The length keeps "我的" and "他的" out.
    const isSo =
      before.text.length > 1 &&
      after.tag.startsWith("v") &&
      /^[说笑跑走看问答喊叫哭站坐唱]/.test(after.text);
    // The rule for 得 goes first where both would fit.
    const to = isDone ? "得" : isSo ? "地" : "的";
    if (to !== "的") changes.push({ from: `${before.text}的`, to: `${before.text}${to}` });
    return to;
  });
  // Joining the pieces without a separator gives the text back, marks included.
  return { text: mended.join(""), changes };
}

/** Says the same in other words. Only whole words are exchanged. */
function reword(text: string, words: Words, dice: Dice): Mended {
  // The longest key in signs limits how many pieces are worth joining, as no piece is shorter than
  // one sign.
  const longest = Math.max(...[...words.keys()].map((word) => word.length));
  const changes: Change[] = [];
  const pieces = wordsIn(text).map((piece) => piece.text);
  let said = "";
  // Goes through the pieces from left to right and takes the longest known run at each place, so
  // "很多人" is found before "很多". A run never starts or ends inside a piece, which keeps a key from
  // matching within a longer word.
  for (let at = 0; at < pieces.length; ) {
    let count = Math.min(longest, pieces.length - at);
    const taken = () => pieces.slice(at, at + count).join("");
    // Stops at a single piece whether the list knows it or not, so the loop moves on by at least
    // one piece each time and comes to its end.
    while (count > 1 && (taken().length > longest || !words.has(taken()))) count -= 1;
    const from = taken();
    // "不是很好" is not "不是相当好".
    const isDenied = /^很/.test(from) && /(?:不是?|没有?)$/.test(said);
    // "还可以多来几次" is no praise.
    const isOpen = /^还可?[以行]$/.test(from) && /^\p{Script=Han}/u.test(pieces[at + count] ?? "");
    // An unknown, denied or open phrase is offered only itself and passes through unchanged.
    const to = dice.pick((!isDenied && !isOpen && words.get(from)) || [from]);
    // Noted once for each wording, with the replacement picked first; a later place may get
    // another of the choices. Repeats therefore don't help a text past the threshold in mend.
    if (to !== from && !changes.some((change) => change.from === from)) changes.push({ from, to });
    said += to;
    at += count;
  }
  return { text: said, changes };
}

/** What can be said in fewer signs. */
const wordy: [long: RegExp, short: string][] = [
  [/(?<=^|[。！\n])([^，。]{1,8}?)(?:你们|大家)好，/g, "$1好！"],
  [/(?<=^|[。！\n])([^，。]{0,8}[您你]好)，/g, "$1！"],
  [/这个(?=星期|礼拜|周末|月)/g, "这"],
  [/(?<=\d|[一两三四五六七八九十])点钟/g, "点"],
  [/点之前/g, "点前"],
  [/带([^，。带]{1,6})和带/g, "带$1和"],
  [/了的话，?/g, "的话，"],
  [/车子/g, "车"],
  [/(?:真的|实在)是?(?=非常|很|特别|挺)/g, ""],
  [/能够?(?:快|早)一?点(?=\p{Script=Han})/gu, "能尽快"],
  [/的那个(?=\p{Script=Han})/gu, "的"],
  [/(?<=，)所以([^，。]{0,3})就/g, "$1"],
  [/(?<=，|^|。)(?:然后|还有就是|就是说)，?(?=\p{Script=Han})/gu, ""],
  [/(?<=楼下|门口|旁边|附近)的(?=[^，。的]{2,5}的)/g, ""],
  [/关于(?:咱们|我们)?([^，。]{2,14})，(?:然后)?(?:我(?:觉得|认为))?可以/g, "$1，建议"],
  [/因为([^，。]{1,6})的话，?/g, "$1"],
  [/而且也/g, "而且"],
  [/(?:不需要|不用)花(?:很多|太多)的?钱/g, "花钱不多"],
  [/(?<=[山楼桌地]上)面/g, ""],
  // "手艺是很好的" says no more than "手艺很好".
  [/是((?:很|非常|挺|特别|比较|十分|相当|不)[^，。！？的]{1,6})的(?=[，。！？]|$)/g, "$1"],
  [/(?<=^|[。，])([^，。]{2,5})的话(?=\p{Script=Han})/gu, "$1"],
  [/举办一[个场次]([^，。]{2,8}?)的?活动/g, "举办$1"],
  [/的话(?=都|就|可以)/g, "，"],
  [/(早上|上午|中午|下午|晚上)的(?=[\d一两三四五六七八九十])/g, "$1"],
  [/(时间|地点)是在/g, "$1是"],
  [/(?<=\p{Script=Han}{3})那里(?=[，。]|$)/gu, ""],
  [/最好是/g, "最好"],
  [/早一点(?=\p{Script=Han})/gu, "早点"],
  [/我?想跟([您你])说一下关于([^，。]{2,10}?)的事情?/g, "想和$1说说$2的事"],
  [/所以我?想(?=能不能)/g, ""],
  [/如果可以的话，?我?会?(?=非常感谢)/g, ""],
  [/(?<=感谢您)的(?=[。，]|$)/g, ""],
  [/请([^，。]{2,8}?)能够?理解(?:一下)?/g, "请$1理解"],
  [/涨价了(?:很多|不少)/g, "涨了不少"],
  [/(\p{Script=Han})了没有几次/gu, "没$1几次"],
  [/想要?把它(便宜)一点/g, "想$1"],
  [/(我(?:[爸妈]|爷爷|奶奶|外[公婆]|孩子|老[公婆]))[他她]/g, "$1"],
  [/必须要/g, "必须"],
  [/(?<=天)左右?的假/g, "假"],
  [/(?<=[天月年次])然后(?=\p{Script=Han})/gu, "，"],
  [/(?:所以)?我?想问一下你?们?(?=能不能)/g, "想问问"],
  [/或者是?([^，。]{2,4})也可以的?/g, "或者$1"],
  [/在你们家?店里买/g, "在您店里买"],
  [/不管是([^，。]{2,4}?)方面还是([^，。]{2,4}?)方面都/g, "$1和$2都"],
  [/有了(?:很大|明显)的(提高|进步|改善)/g, "$1了不少"],
  [/存在着?([^，。]{2,10}?)的(?:这样)?(?:一个|这个)?问题/g, "$1"],
  [/(?<=孩|老人|女人|男人|姑娘)[他她]和[他她]的/g, "和"],
  [/看完了?之后觉得/g, "看完以后"],
  [/它的优点就是(?:使用|用)起来/g, "用起来"],
  [/(价格|质量|服务)方面也/g, "$1也"],
  [/受到了?(?:很多|许多)+([^，。]{2,4})的喜欢/g, "很多$1都喜欢"],
  [/(?:大概|大约)有([\d一两三四五六七八九十百千]+多?[份个人名次])的?/g, "$1"],
  [/下个星期/g, "下周"],
  [/(周[一二三四五六日]|号|月份?)的时候/g, "$1"],
  [/(?<=机|车|灯|门)它(?=最近|老是|总是|一直)/g, ""],
  [/麻烦你们?能不能(?=派|帮|来)/g, "麻烦"],
  [/一直都是/g, "一直是"],
  [/由于因为|因为由于/g, "因为"],
  [/(?:因为|由于)([^，。]{1,8}?)(?:的?原因)?的影响，(?:所以|因此)?/g, "受$1影响，"],
  [/(?:正在|现在)+([^，。]{2,6})当中/g, "正在$1"],
  [/，?然后就/g, "，再"],
  [/都是这样子?的?(?=$|[，。！])/g, "都这样"],
  [
    /(?:因为|由于)([^，。]*[要了有在没不太热冷忙多少][^，。]*?)的(?:原因|缘故|关系)，?(?:所以)?，?/g,
    "因$1，",
  ],
  [
    /(?:因为|由于)((?![^，。]*[要了有在没不太热冷忙多少])[^，。]{1,16}?)的(?:原因|缘故|关系)，?(?:所以)?，?/g,
    "因$1原因，",
  ],
  [/因为([^，。]{1,12})所以/g, "因$1，"],
  [/(?<=\p{Script=Han})(?<![在从到这那])里面(?=\p{Script=Han})/gu, "里"],
  [/(?:现在|目前)+正在/g, "正在"],
  [/(很多|许多|好多)的/g, "$1"],
  [/的那个(?=问题|事情?)/g, "的"],
  [/从([^，。]{2,8}?)开始就?要?/g, "从$1起"],
  // "关门关一个星期"
  [/((\p{Script=Han})\p{Script=Han})\2(?=[一两三四五几半\d])/gu, "$1"],
  [/(?:非常|真的?是?|实在是?|特别|很)的?不好意思/g, "十分抱歉"],
  [/如果([^，。]{2,16})的话/g, "如果$1"],
  [/(?<=活动|这边|方面)的话，?/g, ""],
  [/(?<=^|[。！？\n])([^，。如要假]{2,8})的话，(?:它|他们?)?/g, "$1"],
  [/(比较|相当|有点)的(?=\p{Script=Han})/gu, "$1"],
  [/是([现刚]\p{Script=Han}|自己\p{Script=Han})的(?=[，。！]|$)/gu, "$1"],
  [/是在([^，。]{2,8}?)的时候/g, "在$1"],
  [
    /(?:大概|大约|差不多)([^，。]{0,3}[\d一两三四五六七八九十半]+[^，。\d]{1,3})左右(?:的时间)?/g,
    "大约$1",
  ],
  [/的(?:这个|一个)(?=问题|情况|事情|时候)/g, "的"],
  [/([买来用看吃住])的人是?(?:非常|很|特别)的?多/g, "很多人$1"],
  [/(?<=^|[，。])([^，。很]{1,6})很([^，。]{1,4})，([^，。很]{1,6})也很\2/g, "$1和$3都很$2"],
  [/能够/g, "能"],
  [
    /自从?([^，。]{1,8}?)以来(?:到现在|至今)?(?:已经)?有?(?=[\d一两二三四五六七八九十半])/g,
    "$1已有",
  ],
  [/(?<=[\d一两二三四五六七八九十半]个?[年月天周])(?:的时间)了?/g, ""],
  [/一直以来对我们的/g, "一直以来的"],
  [/是(?:非常|特别|十分|很|挺)的?(?=\p{Script=Han}{1,2}(?:[，。！]|$))/gu, "很"],
  [/(?<=，)并且/g, ""],
  [/所以说/g, "所以"],
  [/(不断|逐渐|渐渐|慢慢|努力|仔细)的(?=\p{Script=Han}{2}(?:[，。！]|$))/gu, "$1地"],
  [/(?<=\p{Script=Han}了)有(?=[\d一两二三四五六七八九十半]+[个年天])/gu, ""],
  [/(?<=[年月天])的时间(?=的)/g, ""],
  [/(?<=[年月天])的一个(?=\p{Script=Han}{2})/gu, "的"],
  [/带来了?(?:很多|一些|许多)?(?:的)?不方便/g, "带来不便"],
  [/好了(?:以后|之后)/g, "好后"],
  [/(?<=[^，。]{2})的时候(?=，)/g, "时"],
  [/进行了?(?=[\p{Script=Han}]{2}[，。])/gu, ""],
  [/(?<=\p{Script=Han}{2})了?(?:以后|之后)(?=，)/gu, "后"],
  [/是一[个家件]([^，。]{2,12})的(?:店|地方|事情?)(?=[，。])/g, "$1"],
  [/，?但是呢?，?/g, "，不过"],
  [/(非常|特别|十分|格外)的(?=\p{Script=Han}{1,3}[，。！])/gu, "$1"],
  [/(?<=我们|我|他们|大家)去(?=参观|拜访|游玩|旅游)/g, ""],
];
/** Who says "很" of everything says it of nothing; "我们开心" alone is no sentence. */
const stressed =
  /(?<![们我你他她它这那])(?:都|也)?很(?![久多少快])(?=\p{Script=Han}{2}(?:[，。！]|$))/gu;
/**
 * Two such words are left in peace. From the third on, mend takes all of them out.
 */
const mostStressed = 2;

/** Breathes where someone new, or another time, begins. */
const mendPauses = (text: string) =>
  text
    .replace(/都是([^，。！？的]{2,12})的了?(?=[，。！？]|$)/g, "都$1")
    .replace(/(?<=\p{Script=Han}),/gu, "，")
    .replace(/([，。！？；])\1+/g, "$1")
    .replace(/(非常|特别|十分|格外)的(?=\p{Script=Han})/gu, "$1")
    .replace(/不很(?=\p{Script=Han})/gu, "不")
    .replace(/(原因是)(?:因为|由于)/g, "$1")
    .replace(/[^。！？；：\n]+/g, (chain) => sentencesIn(chain).join("。"))
    .replace(/(?<=[\p{Script=Han}\d])$/u, "。");

/**
 * Counts closing marks, so a last sentence without one isn't counted. mend and polish allow for
 * that one mark when they compare.
 */
const countOf = (text: string) => text.match(/[。！？]/g)?.length ?? 0;

/** Nothing where too little would change to be worth its price. */
function mend(text: string, words: Words, dice: Dice): Mended | undefined {
  // Who says a thing twice in a row means it once.
  const twice = /([\p{Script=Han}]{2,4})\1/gu;
  // These lists are read from the untouched text, so the notes quote what the user wrote; the
  // removal itself comes further down. "真的真的" is noted as becoming "真的".
  const said = [...text.matchAll(twice)].map(([from, to = ""]) => ({ from, to }));
  const idle = [...text.matchAll(fillers)].map(([from]) => ({ from, to: "" }));
  const isStressed = [...text.matchAll(stressed)].length > mostStressed;
  // The extra pattern goes last, because earlier ones still need to see 很 to match. A new array is
  // built so that wordy stays the same for the next call.
  const shorter = isStressed ? [...wordy, [stressed, ""] satisfies (typeof wordy)[number]] : wordy;
  // Fills $1, $2 and so on by hand, because the note needs the replacement for this one match and
  // not the whole text. matchAll works on a copy of each pattern, so the shared global patterns
  // keep no position between calls.
  const long = shorter.flatMap(([sign, short]) =>
    [...text.matchAll(sign)].map(([from, ...kept]) => ({
      from,
      to: short.replace(/\$(\d)/g, (_, number) => kept[number - 1] ?? ""),
    })),
  );
  // Every pattern sees what the earlier ones left, so their order in wordy matters. "由于因为下雨所以停课"
  // first becomes "因为下雨所以停课" and then "因下雨，停课"; the other way round 由于 would remain in front.
  const brief = shorter.reduce((whole, [sign, short]) => whole.replace(sign, short), text);
  // Signs are mended before words are exchanged, so the word list is searched in corrected text.
  // The two last replacements add missing marks: "店很大我喜欢" becomes "店很大，我喜欢", and "很甜很香" becomes
  // "很甜、很香".
  const signs = mendSigns(
    brief
      .replace(twice, "$1")
      .replace(fillers, "")
      .replace(/(?<=很[大小好多美高])(?=有(?!\d)|[我他她你咱]|大家)/g, "，")
      .replace(/(?<=很(?!.?有)\p{Script=Han}{1,2})(?=很)/gu, "、"),
  );
  const reworded = reword(signs.text, words, dice);
  const changes = [...long, ...said, ...idle, ...signs.changes, ...reworded.changes];
  // The number of changes asked for grows with the text: two up to 80 signs, three at 120, and six
  // from 240 on.
  const least = Math.min(6, Math.max(2, text.length / 40));
  const mended = mendPauses(reworded.text);
  // Who says all in one breath is helped by a pause.
  const pauses = Math.max(0, countOf(mended) - countOf(text) - 1);
  // New sentences count as changes too, less one, since mendPauses may merely have closed the text
  // with a mark. Going from one closing mark to four adds two.
  return changes.length + pauses < least ? undefined : { text: mended, changes };
}

export function polish({ text }: Brief, dice: Dice): string | undefined {
  const mended = mend(text, better, dice);
  if (!mended) return undefined;
  // Keyed by the old wording, so each appears once at its first place, with the last replacement
  // noted for it. Eight are enough to show.
  const notes = [...new Map(mended.changes.map((change) => [change.from, change])).values()]
    .slice(0, 8)
    .map(({ from, to }) => (to ? `· “${from}”改为“${to}”` : `· 去掉“${from}”`));
  // Needs at least two more closing marks than before, since one may just be the added end. The
  // note goes in front, after the cut to eight, and so is never lost.
  if (countOf(mended.text) > countOf(text) + 1) notes.unshift("· 长句断成了短句");
  const advice = dice.pick([
    "可以再补一个只有你看见的细节，文字会更有画面。",
    "如果要正式发表，建议把最想说的一句放到开头。",
    "读出声来，哪里喘不过气，就在哪里加一个句号。",
  ]);
  return ["【润色后】", mended.text, "", "【改动说明】", ...notes, "", `💡 ${advice}`].join("\n");
}

/** Belongs to what was said before it. */
const goesOn = /^(?:我?就|也|才|还|却|而且|所以|都)/;

/**
 * Breaks a text into thoughts at its marks. A clause that leans on the one before is joined to it
 * again: "雨停了，就出门，天很蓝" gives "雨停了，就出门" and "天很蓝". The first clause stands alone however it begins.
 */
function linesOf(text: string): string[] {
  const lines: string[] = [];
  for (const clause of text.split(/[，。！？；,!?;\n]+/).filter((each) => each.trim() !== ""))
    if (lines.length > 0 && goesOn.test(clause)) lines.push(`${lines.pop()}，${clause}`);
    else lines.push(clause);
  return lines;
}

/**
 * The share of the original that the replaced wordings must make up. For 100 signs they have to
 * come to 15.
 */
const leastChanged = 0.15;

/** The end of a text that says what follows from its beginning. */
const sums = /^(?:因此|所以|最后|总之|希望|但是?|不过)/;

/** One version to read, one that begins with the end, and one for a post, a thought a line. */
export function rewrite({ text }: Brief, dice: Dice): string | undefined {
  // No mend means no lines either, so the check below ends the call before anything is built from
  // an empty text.
  const mended = mend(text, rewording, dice);
  const lines = linesOf(mended?.text ?? "");
  const [first = "", ...others] = lines;
  // A word or two in another form is no other text.
  const changed = new Set(mended?.changes.map(({ from }) => from));
  // Each wording counts once, by its length before the change. An empty text would divide by zero
  // here, but it has no lines, and the next line returns without using the share.
  const share = [...changed].join("").length / text.length;
  if (others.length === 0 || !mended || share < leastChanged) return undefined;
  // The last thought may be moved to the front or set right behind the first, where an opening 但是
  // or 所以 would have nothing to refer to.
  const last = (others.at(-1) ?? "").replace(/^(?:但是?|不过|可是|然而|因此|所以|最后)/, "");
  // Beginning with the end takes three lines or more and a last one that sums up, because with two
  // there is hardly anything to turn round. The single sentence needs only the summing line. Where
  // either doesn't fit, its heading is left out too.
  return [
    "【流畅书面】",
    mended.text,
    "",
    ...(others.length > 1 && sums.test(others.at(-1) ?? "")
      ? ["【从结尾讲起】", `${last}。${[first, ...others.slice(0, -1)].join("，")}。`, ""]
      : []),
    "【分行发布】",
    ...lines.map((line) => `${line}${remarksOn("emoji", line)[0] ?? ""}`),
    ...(sums.test(others.at(-1) ?? "") ? ["", "【一句话】", `${first}，${last}。`] : []),
  ].join("\n");
}
