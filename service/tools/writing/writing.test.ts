import { writingEntries } from "@/writing/catalog/writingCatalog";
import { writingSupported } from "@/writing/writingTask";
import { readBrief } from "../../texts/brief";
import { lengthOf } from "../../texts/writeText";
import { writeKind } from "./kinds";

const write = (profileId: number, topic: string, seed = 1) =>
  writeKind({ profileId, topic, seed, room: 0.5 });

const tools = writingEntries.filter(({ id }) => writingSupported(id));

test.each(tools.map(({ id, title, defaultContent }) => ({ id, title, topic: defaultContent })))(
  "$title writes about what it was asked for, and differently each time",
  ({ id, topic }) => {
    const texts = [1, 2, 3, 4].map((seed) => write(id, topic, seed));
    expect(new Set(texts).size).toBeGreaterThan(1);
    expect(write(id, topic, 1)).toBe(texts[0]);
    for (const text of texts) {
      expect(lengthOf(text)).toBeGreaterThan(30);
      expect(text.length).toBeLessThanOrEqual(6000);
      // Nothing of the form shows.
      expect(text).not.toMatch(/[{}@]|undefined|^\*/m);
    }
  },
);

test.each([
  ["慢下来的周末，800字", 800],
  ["慢下来的周末，写一篇温暖的文章，300字", 300],
  ["春天，字数150字", 150],
])("an article about %s is as long as that", (topic, length) => {
  const written = lengthOf(write(209, topic));
  expect(Math.abs(written - length)).toBeLessThanOrEqual(length * 0.1);
});

test.each([
  ["请帮我写一篇关于春天的文章，300字", "春天", []],
  ["毕业典礼上的演讲，主题是坚持的力量", "坚持的力量", []],
  ["给物业写一封申请，希望增加充电桩", "增加充电桩", []],
  ["设计师小林，出图快，但是很少沟通", "设计师小林", ["出图快", "很少沟通"]],
  ["《海街来信》，画面很美", "海街来信", ["画面很美"]],
  ["《你好，李焕英》，看哭了", "你好，李焕英", ["看哭了"]],
  ["三年级班会：怎样做时间的主人", "怎样做时间的主人", []],
])("%s is about %s", (text, subject, points) => {
  expect(readBrief(text)).toMatchObject({ subject, points });
});

test.each([
  [186, "查询商品表，库存<10，按价格排", "WHERE 库存 < 10\nORDER BY 价格 ASC;"],
  [
    186,
    "查询员工表的姓名和工资，按入职时间从晚到早",
    "SELECT 姓名, 工资\nFROM 员工\nORDER BY 入职时间 DESC;",
  ],
  [186, "查询商品表，按销量排名前10", "ORDER BY 销量 DESC\nLIMIT 10;"],
  [317, "给外卖小哥写一首说唱，女声", "外卖小哥"],
  [317, "古风，女声，思念远方的人", "《唱给故人》"],
  [143, "给维修师傅写个好评，来得快，没多收钱", "没多收钱，心里踏实"],
  [143, "帮我写一条差评，箱子破了", "这次不太满意。破了"],
  [187, "公司叫启航物流，招叉车司机两名", "【招聘】叉车司机\n🏢 启航物流"],
  [224, "写一份转让声明，奶茶店转让给李强", "受让方（签字）"],
  [158, "我是班主任，在家长会上讲话，主题是少刷手机", "各位家长：\n大家好！"],
  [158, "我是班主任，在家长会上讲话，主题是少刷手机", "说一件事：少刷手机"],
  [160, "上夜班睡着了，漏接了电话", "不再熬夜"],
  [184, "统计C列超过90的个数", '=COUNTIF(C:C,">90")'],
  [184, "B列大于100显示合格", '=IF(B2>100,"合格","")'],
  [184, "把A列和B列合并", '=A2&" "&B2'],
  [184, "求D列金额，条件是A列为已付款", '=SUMIFS(D:D,A:A,"已付款")'],
  [184, "求B列里A列等于三月的总和", '((TEXT(A2:A1000,"m月")="3月")+(A2:A1000="三月")),B2:B1000)'],
  [184, "A列是门店，C列是营业额，求南山店的营业额合计", '=SUMIFS(C:C,A:A,"南山店")'],
  [184, "B列90以上显示优秀，60以上显示及格，否则显示不及格", 'IF(B2>=60,"及格","不及格"))'],
  [186, "查询员工表里工资大于8000的女员工姓名", "WHERE 性别 = '女'\n  AND 工资 > 8000"],
  [145, "包子铺凌晨四点开始和面，30秒", "画面：和面：双手从头做到尾"],
  [145, "我爸第一次坐飞机，一路都在问", "画面：我爸的脸，不说话"],
  [216, "满两百减三十，今天下单明天到", "¥30 off orders over ¥200. Order today, get it tomorrow."],
  [216, "这条裙子有红色吗", "Do you have this skirt in red?"],
  [217, "春风拂柳千山绿", "下联1："],
  [230, "殡仪馆的双胞胎姐妹，有一天发现躺着的人是自己", "有一天，双胞胎姐妹发现"],
  [143, "羽绒服，很暖，就是袖口脱线，客服马上补发了", "就是袖口脱线"],
  [187, "面馆招店员，包午饭，苏州平江路", "📍 苏州平江路"],
  [317, "摇篮曲，哄儿子小米睡觉", "小米"],
  [186, "从员工表中查询每个部门的平均工资，从高到低，前5名", "SELECT 部门, AVG(工资) AS 平均工资"],
  [216, "请问地铁站在哪里", "Excuse me, where is the subway station?"],
  [216, "How much is this?", "这个多少钱？"],
  [232, "李明快乐", "李花如雪映春庭"],
  [220, "守株待兔", "《韩非子·五蠹》"],
  [186, "查询订单表中最近30天每个用户的总消费", "SUM(消费) AS 总消费\nFROM 订单\nWHERE 日期 >="],
  [
    143,
    "儿童书桌有味道，安装师傅迟到两小时",
    "建议打分：⭐⭐\n\n【详细版】\n儿童书桌，这次不太满意",
  ],
  [161, "完成官网改版，接口延期两天", "【问题与思考】\n· 接口延期两天"],
  [161, "上线会员活动，客服投诉下降", "2. 客服投诉下降"],
  [163, "明天下午三点开会，讨论新品发布，请带上电脑。", "2. 讨论新品发布"],
  [168, "讨论了两件事：第一，五月上线；第二，增加客服。", "1. 五月上线\n2. 增加客服"],
  [158, "在儿子的婚礼上发言，感谢亲友", "两位新人"],
  [317, "一首欢快的儿歌，讲小猫钓鱼", "小猫钓鱼真热闹"],
  [317, "我们奶茶店叫甜小姐，写首店歌", "甜小姐"],
  [187, "招聘奶茶店店员，包吃住，月薪5000", "🎁 我们提供\n· 包吃住"],
  [158, "我是新郎的爸爸，在儿子婚礼上讲话，感谢来宾", "我是新郎的爸爸。"],
  [204, "这次活动办的还可以，来的人挺多的", "办得相当不错"],
  [147, "我们店里的衣服质量很好，价格也不贵", "实惠"],
  [179, "膝盖不好想减肥", "不做跳跃"],
  [209, "讲讲我爸的修表铺，去年关门了", "去年关门了。有些告别没有仪式"],
  [158, "年会讲话，我是仓库的老刘，零差错发了38万单", "我是仓库的老刘。"],
  [144, "写给在深圳上班的姐姐，她每个月给我寄800块", "你每个月给我寄"],
  [222, "汤包店，28元一个，要排队", "💰 28元一个\n⏰ 要排队，"],
  [184, "A列是姓名，B列是业绩，找出业绩最高的人", "=INDEX(A:A,MATCH(MAX(B:B),B:B,0))"],
  [195, "奶茶店店长，重点是营业额和损耗", "1. 销售额完成率　权重40%"],
  [198, "武汉的老年助浴市场", "武汉人口：约1233万人"],
  [142, "舍友小雅，每次我生病都帮我打饭", "小雅，每次我生病，你都帮我打饭"],
  [146, "店里周三停业，周四恢复", "有急事打我电话"],
  [210, "桌面小风扇，USB充电，39元", "✔️ USB充电，电脑、充电宝都能给它供电"],
  [224, "向公司申请调岗，因为要照顾母亲", "尊敬的公司领导：\n　　您好！要照顾母亲。为此"],
  [224, "给村委会写申请，路口积水，希望修一条排水沟", "路口积水。为此，现提出申请：修一条排水沟"],
  [241, "中秋在江边看月亮，喝酒", "月"],
  [146, "帮我写个朋友圈文案今天带孩子去海边,很开心", "【直接发】\n今天带孩子去海边，很开心"],
  [182, "结婚要不要彩礼", "成家是两个人的事"],
  [223, "给店员培训怎么接待顾客", "处理投诉"],
  [224, "给房东写个通知说我下个月15号退租", "尊敬的房东：\n　　您好！我下个月15号退租"],
  [224, "感谢信，感谢骨科的王医生治好了我爸的腿", "您治好了我爸的腿"],
  [209, "读书的意义，500字", "读书不会让人一夜之间变聪明"],
])("tool %i answers %s", (id, topic, answer) => {
  expect(write(id, topic)).toContain(answer);
});

test("nobody learns anything from a story, so its titles promise no steps", () => {
  expect(write(152, "我爸第一次坐飞机")).not.toMatch(/步|翻车|学会|招/);
});

test("who has told too little for so long a text is asked for more", () => {
  expect(() => write(209, "我爸退休了，写1200字")).toThrow(/这些内容够写\d+字左右/);
});

test.each([
  [224, "写一份借条，向王芳借两万元", "「借条」还写不了"],
  [209, "为什么我坚持手工做月饼，600字", "请再写一两句原因"],
  [158, "作为新员工代表发言，我叫陈晨，来自技术部", "请再写两三句想讲的内容"],
  [182, "火锅该不该放香菜", "这个辩题还写不好"],
  [209, "外婆家的院子", "请再写两三件您知道的事"],
  [317, "反诈宣传的歌", "这个题目的歌词还写不好"],
])("tool %i says before the price what %s lacks", (id, topic, reason) => {
  expect(() => write(id, topic)).toThrow(reason);
});

test("the subject of a song decides what is sung, whatever its style", () => {
  const song = write(317, "说唱，写给我妈，她卖了二十年豆腐");
  expect(song).toContain("《唱给妈妈》");
  expect(song).not.toContain("不靠谁安排");
});

test.each([
  [220, "阿巴阿巴"],
  [216, "量子纠缠的哲学意义"],
  [184, "你好"],
  [184, "求除了上海以外B列的总和"],
  [184, "C列的平均值，去掉最高分和最低分"],
  [186, "查询订单表里每个用户的地址"],
  [207, "zzz"],
  [241, "加班"],
  [204, "春眠不觉晓，处处闻啼鸟。"],
])("tool %i takes no money for %s", (id, topic) => {
  expect(() => write(id, topic)).toThrow(/暂时(?:写不好|没有更好的写法)/);
});
