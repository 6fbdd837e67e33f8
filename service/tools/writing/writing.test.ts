import { writingEntries } from "@/writing/catalog/writingCatalog";
import { writingSupported } from "@/writing/writingTask";
import { onlyRepeats, saysMore } from "../../texts/added";
import { wordsOf } from "../../texts/book";
import { bookOf } from "../../texts/bookTexts";
import { lengthOf } from "../../texts/length";
import { writers } from "../../texts/textFamily";
import { write } from "./writing";

const tell = (title: string, topic: string, seed = 1) => write({ title, topic, seed, room: 0.5 });

const tools = writingEntries.filter(({ id }) => writingSupported(id));

test.each(tools.map(({ title, defaultContent }) => ({ title, topic: defaultContent })))(
  "$title writes more about its example than its user did",
  ({ title, topic }) => {
    const text = tell(title, topic);
    expect(tell(title, topic)).toBe(text);
    expect(onlyRepeats(text, topic)).toBe(false);
    expect(text.length).toBeLessThanOrEqual(6000);
    // Nothing of the book shows.
    expect(text).not.toMatch(/[{}]|undefined|^(?:==|～|#\s)/m);
  },
);

const examples = tools.flatMap(({ title }) =>
  [title, ...wordsOf(bookOf(title), "再试")]
    .flatMap((book) => bookOf(book).get("能写") ?? [])
    .map(({ text }) => [title, text] as const),
);

test.each(examples)("%s writes what its refusals offer: %s", (title, topic) => {
  for (const { room } of Object.values(writers))
    expect(onlyRepeats(write({ title, topic, seed: 0, room }), topic)).toBe(false);
});

test.each([
  ["请假小帮手", "周四下午要去面试，跟店长请半天假，不想说是面试", "面试"],
  ["文章文案改写", "本店咖啡豆新鲜烘焙，口感醇厚，一杯18元，欢迎前来品尝。改得活泼一点", "活泼"],
  ["应用文助手", "写个咖啡店的辞职信，找到会计工作了，月底走", "咖啡店的辞职信"],
])("%s on %s doesn't say %s", (title, topic, hidden) => {
  expect(tell(title, topic)).not.toContain(hidden);
});

test("a refusal offers what is most like the wish", () => {
  expect(() => tell("头脑风暴", "菜店的玻璃怎么擦")).toThrow("“菜店怎么多来客人”");
});

test("many tools have versions of their examples, and no two are nearly the same", () => {
  // What is worked out anew may keep much.
  const open = tools.filter(({ title }) => !/润色|藏头诗/.test(title));
  const versions = open.map(({ title, defaultContent }) => ({
    title,
    wish: defaultContent,
    texts: [...new Set([0, 1, 2, 3].map((seed) => tell(title, defaultContent, seed)))],
  }));
  const isRepeated = ({ texts: [one = "", ...others], wish }: (typeof versions)[number]) =>
    others.some((text) => !saysMore(text, one, wish));
  expect(versions.filter(isRepeated).map(({ title }) => title)).toEqual([]);
  expect(versions.filter(({ texts }) => texts.length > 1).length).toBeGreaterThan(tools.length / 3);
});

test.each([
  ["文章创作", "慢下来的周末，800字", 800],
  ["文章创作", "慢下来的周末，写一篇温暖的文章，300字", 300],
  ["演讲稿创作", "毕业典礼上的演讲，主题是坚持的力量，3分钟", 600],
])("%s on %s is as long as that", (title, topic, length) => {
  expect(Math.abs(lengthOf(tell(title, topic)) - length)).toBeLessThanOrEqual(length * 0.25);
});

test.each([
  ["拍一条手工皂的制作过程，30秒", 30, /手工皂/],
  ["面馆一天从早到晚，1分钟", 60, /面/],
  ["早餐店凌晨四点和面、蒸包子、六点开门，最后拍顾客排队，40秒", 40, /\d\. （\d+秒）蒸包子/],
  ["教新手司机怎么停车，50秒", 50, /停车/],
  ["逛夜市，30秒", 30, /夜市/],
])("the shots of %s take %d seconds together", (topic, seconds, told) => {
  for (const seed of [0, 1, 2]) {
    const script = tell("短视频脚本", topic, seed);
    const shots = Array.from(script.matchAll(/（(\d+)秒）/g), ([, time]) => Number(time));
    expect(shots.reduce((sum, time) => sum + time, 0)).toBe(seconds);
    expect(script).toMatch(told);
  }
  expect(() => tell("短视频脚本", topic.replace(/[\d]+秒|1分钟/, "10分钟"))).toThrow("改短一点");
});

const notes = "在厂里干了32年，从学徒做到车间主任，最感谢师父老李";

/** What a text must say, or must not. */
test.each([
  ["B站视频脚本创作", "租房要注意什么，3分钟", /约3分钟/, /约5分钟/],
  ["B站视频脚本创作", "手冲咖啡教学，闷蒸30秒", /约5分钟/, /约0/],
  [
    "朋友圈文案创作",
    "今天加班到十点，食堂阿姨给我留了汤",
    /今天加班到十点，食堂阿姨给我留了汤/,
    /打折/,
  ],
  ["朋友圈文案创作", "养了十二年的猫今天早上走了", /猫今天早上走了/, /主子|恭喜|领导/],
  ["朋友圈文案创作", "烘焙店周日休息一天，周一正常营业", /周日休息一天/, /一直开着/],
  [
    "工作汇报助手",
    "上半年销售额860万，新客户减少，下半年开发华东",
    /问题和处理】\n1\. 新客户减少/,
    /岗位|→/,
  ],
  ["周报编辑器", "回访客户25位，有3位反映发货慢", /问题和处理】\n1\. 有3位反映发货慢/, /已解决|→/],
  ["日报生成", "送货38单，车胎爆了耽误一小时", /送货38单/, /代码|客户犹豫/],
  ["日报生成", "今天贴完厨房墙砖，卫生间做了防水，明天闭水", /还可以写上/, /阿姨|冰柜/],
  ["情绪树洞", "我爸病了，工地又催，钱也紧，晚上睡不着", /医院|医生/, /没算清的账/],
  ["绩效评估助手", "学徒小刘，没有返工，就是话少", /· 没有返工/, /要?改.*返工/s],
  [
    "笔记要点提取神器",
    "医生说：爸的血压要每天量一次。降压药早饭后吃一片。周末和节假日不能停药。",
    /1\. 爸的血压：.*周末和节假日：不能停药/s,
    /：：|早饭后：/,
  ],
  ["演讲稿创作", `退休欢送会上讲话，${notes}`, /我在厂里干了32年/, /祝您|陪您/],
  ["演讲稿创作", "婚礼上新娘爸爸的致辞", /我女儿出嫁/, /岳父岳母/],
  ["演讲稿创作", "我是班主任，在家长会上讲话，主题是少刷手机", /各位家长/, /同学们/],
  ["应用文助手", "给物业写一封申请，希望在小区增加充电桩", /尊敬的物业公司/, /写一封/],
  ["应用文助手", "写一份借条，向王芳借两万元", /向王芳借两万元/, /不便/],
  ["应用文助手", "给学校写封感谢信，班主任每天帮孩子补课", /班主任每天帮孩子补课/, /写封/],
  ["影评大师", "昨晚看了《长江边的人》，节奏太慢了", /^《长江边的人》/, /昨晚/],
  ["三行情诗", "写给女朋友", /《.+》/, /《AA》/],
  ["应用文助手", "写个停水通知，明天早上8点，三号楼", /关于停水的通知/, /写个/],
  ["演讲稿创作", "竞选班长演讲稿，我数学好", /我数学好/, /演讲稿/],
  ["抖音标题小助手", "猫天天蹭饭", /猫/, /厨房/],
  ["请假小帮手", "孩子停课，我得在家看他，周三周四请两天假", /周三周四/, /病历/],
  ["请假小帮手", "周三要去体检，跟王总请一天假", /周三要去体检，请一天假/, /跟王总/],
  ["万能评价写手", "羽绒服很暖，袖口脱线，客服马上补发了", /袖口脱线/, /退货/],
  ["JD编辑器", "奶茶店店员，包吃住，月薪5000", /待遇和安排\n· 包吃住/, /剪辑/],
  ["Excel公式生成", "统计C列超过90的个数", /=COUNTIFS\(C:C,">90"\)/, /Sheet/],
  ["Excel公式生成", "B列90以上显示优秀，60以上显示及格，否则显示不及格", /"及格","不及格"/, /ET/],
  [
    "Excel公式生成",
    "A列是门店，C列是营业额，求南山店的营业额合计",
    /SUMIFS\(C:C,A:A,"南山店"\)/,
    /B:B/,
  ],
  ["Excel公式生成", "统计A列里张三出现了几次", /COUNTIFS\(A:A,"张三"\)/, /COUNTA/],
  ["Excel公式生成", "C列大于9显示超标，其他写普通", /"超标","普通"/, /标记/],
  [
    "Excel公式生成",
    "求B列中苹果的总数量，A列是水果名，B列是数量",
    /SUMIFS\(B:B,A:A,"苹果"\)/,
    /COUNT/,
  ],
  ["Excel公式生成", "统计C列有几个大于50的数", /COUNTIFS\(C:C,">50"\)/, /SUM/],
  ["sql大师", "各部门平均工资从高到低排", /GROUP BY 部门\nORDER BY 平均工资 DESC/, /WHERE/],
  ["sql大师", "查手机号重复的客户", /GROUP BY 手机号\nHAVING/, /WHERE/],
  ["sql大师", "找出年龄在20到30岁之间的女会员", /性别 = '女'\n.*>= 20/, /ORDER/],
  ["市场规模估算助手", "小区1200户，开个理发店", /约3120人/, /0万/],
  [
    "要点总结神器",
    "各位业主，下周一换电梯。工期二十天。老电梯用了十五年了。楼道的灯也是那时候装的。请错开早晚高峰。物业会安排人在一楼帮忙。",
    /下周一：换电梯\n.*工期：二十天/,
    /下周一换/,
  ],
  [
    "要点总结神器",
    "站长通知 头盔必须戴 没戴罚100 双十二期间不批假 有特殊情况提前三天说",
    /头盔：必须戴，没戴罚100\n.*双十二期间：不批假/,
    /没戴：/,
  ],
  [
    "笔记要点提取神器",
    "培训笔记：开播前十分钟先讲福利，数据看停留时长，冲水要冲够三分钟",
    /开播前十分钟：先讲福利.*冲水：要冲够____分钟/s,
    /开播前：/,
  ],
  [
    "文本润色",
    "客户你好 你买的衣服断码了 你要不要换 不要的话就给你退钱 真的不好意思",
    /您要不要换？不要的话就给您退款，非常抱歉/,
    /你/,
  ],
  [
    "文章文案改写",
    "本店招洗碗工一名，月薪三千五，包吃住，有意的打电话",
    /诚招洗碗工一名，月薪三千五，提供食宿.*💰 月薪三千五/s,
    /有意的打电话。/,
  ],
  ["sql大师", "查询表student里年龄大于18的姓名", /FROM student\nWHERE 年龄 > 18/, /FROM 表/],
  ["sql大师", "查学生表里三班数学不及格的人", /数学成绩 < 60;/, /金额/],
  ["sql大师", "查询商品表，按销量排名前10", /ORDER BY 销量 DESC\nLIMIT 10;/, /WHERE/],
  ["中英翻译一键通", "满两百减三十，今天下单明天到", /¥30 off orders over ¥200/, /undefined/],
  ["中英翻译一键通", "明天下午三点开会，请不要迟到", /at 3 p\.m\. tomorrow\. Please don't/, /[{}]/],
  ["中英翻译一键通", "他每天给妈妈打电话", /He calls his mother every day/, /my/],
  ["中英翻译一键通", "I would like to book a room for two nights", /我想订一间房间住两晚/, /[a-z]/],
  [
    "文本润色",
    "因为下雨的原因，所以导致了我迟到了，大家都很开心",
    /下雨，所以我迟到了/,
    /导致了，/,
  ],
  [
    "文本润色",
    "通过这次活动，使我认识了很多的朋友，我觉得这次活动非常的有意义",
    /活动，我认识了很多朋友.*非常有意义/,
    /使我|非常的/,
  ],
  [
    "工作汇报助手",
    "巡逻12次，没有发现安全隐患，消防门坏了一扇",
    /目前的情况】\n1\. 巡逻12次\n2\. 没有发现安全隐患/,
    /问题和处理】\n1\. 没有/,
  ],
  [
    "工作汇报助手",
    "给店长汇报，退款率下降，缺一个厨师",
    /目前的情况】\n1\. 退款率下降/,
    /问题和处理】\n1\. 退款/,
  ],
  ["要点总结神器", "食堂外包给新公司，停车场收费，门口不能停电动车", /食堂外包给/, /食堂外：/],
  ["影评大师", "《海街来信》 画面很美，节奏有点慢", /《海街来信》/, /《《|》 /],
  ["对对联", "风吹杨柳千条绿", /雨.{5}红/, /undefined/],
  ["文章创作", "家乡的变化，以前是土路，现在通了高铁", /以前是土路，现在通了高铁。\n\n./, /\{/],
  ["古诗创作", "秋夜独坐江边，听见雁声", /集句诗/, /春|夏/],
  ["藏头诗祝福语", "给师傅退休写个藏头诗，四句就用 建国师傅，他姓郭", /《建国师傅》/, /郭/],
  ["藏头诗祝福语", "孙女叫林思雨，三岁生日", /《林思雨，生日快乐》/, /康宁|远行|此生/],
  ["歌词创作", "给女儿写首摇篮曲，她叫糯米", /糯米/, /\{/],
  ["请假小帮手", "周四请一天假，给奶奶过大寿，跟李经理说", /李经理您好/, /领导/],
  ["请假小帮手", "女儿要去打疫苗，跟张老师请半天假", /张老师：.*给孩子/s, /领导|工作/],
  ["检讨书神器", "儿子上课跟同桌说话被老师批评了", /我上课跟同桌说话/, /儿子|领导/],
  ["工作汇报助手", "跟园长汇报一下，饭堂的油烟机坏了", /园长您好/, /领导您好/],
  ["应用文助手", "通知老顾客腊月二十九到正月初五关门，初六开门", /初六开门/, /通知老顾客/],
  ["好奇宝宝", "为什么切洋葱会流眼泪", /洋葱被切开/, /难过/],
  ["极限食谱大全", "冰箱里只有白菜和鸡蛋", /白菜洗净/, /没有白菜/],
])("%s writes to %s what it says", (title, topic, said, wrong) => {
  for (const seed of [1, 2, 3, 4]) {
    const text = tell(title, topic, seed);
    expect(text).toMatch(said);
    expect(text).not.toMatch(wrong);
  }
});

test.each([
  ["Excel公式生成", "根据员工编号从Sheet2里查找对应的工资"],
  ["sql大师", "删除订单表中状态为已取消的记录"],
  ["sql大师", "查询2024年之后的订单表"],
  ["sql大师", "查询订单表里每个用户的地址"],
  ["sql大师", "查询订单表里退过货的客户"],
  ["成语注解助手", "阿巴阿巴"],
  ["单词造句神器", "zzz"],
  ["现代诗创作", "量子力学"],
  ["短视频脚本", "怎么编一个竹篮子"],
  ["小红书文案创作", "临沧周末两天怎么玩，带着爸妈"],
  ["演讲稿创作", "量子力学的未来"],
  ["文章创作", "我爸退休了，写1200字"],
  ["应用文助手", "帮我写一份遗嘱"],
  ["要点总结神器", "明天开会。"],
  ["要点总结神器", "明天早上八点半在操场集合孩子要穿校服带水杯不要带零食家长可以来看"],
  ["文本润色", "春眠不觉晓，处处闻啼鸟。"],
])("%s takes no money for %s, and says what to add", (title, topic) => {
  expect(() => tell(title, topic)).toThrow(/请|可以|现在就能|[如有]“/);
});

test.each([
  ["情绪树洞", "我又划手腕了"],
  ["心情调整大师", "药都买好了"],
  ["恋爱助手", "三天没吃饭了，我想学吉他"],
])("%s answers “%s” with who listens now, and with no other worry", (title, topic) => {
  expect(() => tell(title, topic)).toThrow(/^难受的时候，随时可以打12356[^“]+$/);
});

test.each(["高压锅漏气还能用吗", "罐头鼓了还能吃吗", "微波炉门关不严能不能用"])(
  "how to mend or open something doesn't answer “%s”",
  (topic) => {
    for (const title of ["居家常识小帮手", "小红书文案创作"])
      expect(() => tell(title, topic)).toThrow("不收您的点数");
  },
);

test("whoever only tells that something works again asks for no advice", () => {
  expect(tell("朋友圈文案创作", "自行车修好了，又能骑了")).toContain("自行车");
});
