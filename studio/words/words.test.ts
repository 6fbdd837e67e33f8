import { undrawable } from "../picture/canDraw";
import { createPeople } from "./people";
import { readWish } from "./readWish";
import { seenIn } from "./seen";

const seen = (wish: string) =>
  seenIn(readWish(wish)).flatMap(({ text, kind }) => (kind === "act" ? [] : [text]));

test.each([
  ["竹椅上坐着一位老奶奶，夕阳", "老奶奶", undefined],
  ["一只金毛犬在沙滩上奔跑", "金毛犬", undefined],
  ["小狗在沙滩上奔跑，海浪涌上来", "小狗", undefined],
  ["写字楼大堂里，女白领抱着文件夹跑过", "女白领", undefined],
  ["帮我画一个穿汉服的小姐姐在樱花树下回眸", "小姐姐", undefined],
  ["妈妈做的小笼包", "小笼包", undefined],
  ["穿着红色的裙子的女孩", "女孩", undefined],
  ["外婆的手工小笼包", "小笼包", undefined],
  ["敦煌壁画风格的九色鹿", "九色鹿", undefined],
  ["夜晚的城市高楼，车水马龙", "城市", undefined],
  ["抱着猫的女孩站在窗前", "女孩", undefined],
  ["远处的海面上有几只海鸥，女孩在沙滩上散步", "海鸥", undefined],
  ["胖贵妃在花园里散步，追着一只蝴蝶", "贵妃", undefined],
  ["一只海龟在珊瑚礁间游动", "海龟", undefined],
  ["外卖小哥在暴雨中骑电动车", "外卖小哥", undefined],
  ["女孩骑着一匹白马", "女孩", undefined],
  ["青年女性，短卷发，穿白衬衫", "女性", undefined],
  ["女孩骑着一只老虎", "女孩", "骑着一只老虎"],
  ["一只麒麟踏着祥云", "麒麟", "麒麟"],
  ["在海里游泳的男孩", "男孩", undefined],
  ["少年在城市上空飞翔", "少年", "飞翔"],
  ["妈妈给宝宝换尿布", "妈妈", "换尿布"],
  ["女孩背着书包去上学", "女孩", undefined],
  ["渔民在船上撒网", "渔民", "撒网"],
  ["奶奶在院子里剥莲子", "奶奶", undefined],
  ["新娘穿着红色秀禾服，手里拿着团扇", "新娘", undefined],
  ["奶奶在河边洗衣服", "奶奶", undefined],
  ["老板在街边盖房", "老板", "盖房"],
  ["一只小狗开着汽车", "小狗", undefined],
  ["一只猫站在桥上", "猫", undefined],
  ["池塘里的粉色荷花", "荷花", undefined],
  ["守门员扑住一个球，背后是欢呼的观众", "守门员", "观众"],
  ["两只橘猫趴在沙发上睡觉", "橘猫", undefined],
  ["女孩站在汽车旁边", "女孩", undefined],
  ["农民背着一筐苹果", "农民", "背着一筐苹果"],
  ["小男孩吃西瓜", "小男孩", undefined],
  ["妈妈在打电话，孩子在旁边玩", "妈妈", undefined],
  ["自家熬的秋梨膏", "秋梨膏", "秋梨膏"],
  ["妈妈做的菜", "菜", undefined],
  ["重庆洪崖洞夜景", "崖洞", "洪崖洞"],
  ["一扇木门", "木门", "木门"],
  ["旅游海报", "海报", undefined],
  ["端午节赛龙舟", "端午节", "赛龙舟"],
  ["爸爸教儿子骑自行车", "爸爸", undefined],
  ["一面蓝色的国旗", "国旗", "蓝色"],
  ["客厅里的圆月", "客厅", "圆月"],
  ["量子力学", "量子力学", "量子力学"],
  ["孤独感", "孤独感", "孤独感"],
  ["穿水手服的少女", "少女", undefined],
  ["穿潜水服的少女", "少女", "穿潜水服"],
  ["一条龙在云海中飞舞", "一条龙", undefined],
])("“%s” is about %s, and lacks %s", (wish, head, missing) => {
  const telling = readWish(wish);
  expect([telling.head?.text, undrawable(telling)?.name]).toEqual([head, missing]);
});

test.each([
  ["一只黑猫蹲在屋顶上看月亮", undefined],
  ["浇浇水", undefined],
  ["老师在黑板前讲课，五个小朋友举手", "举手"],
  ["男生抱着吉他坐在台阶上唱歌，前面放着琴盒", "琴盒"],
  ["三只小猫挤在竹篮里睡觉，旁边有毛线球", "挤在竹篮里"],
  ["两只喜鹊站在挂满橙子的橙子树上", undefined],
  ["一只猫趴在樟树上", "趴在樟树上"],
  ["装满橙子的三轮车停在树下", undefined],
  ["三轮车装满橙子，旁边坐着一条黄狗", "装满橙子"],
  ["爷爷骑着三轮车，车上坐着一只狗", "车上坐着一只狗"],
  ["一束花放在钢琴上", "放在钢琴上"],
  ["一车橙子", "一车橙子"],
  ["圣诞老人坐在雪橇上，前面有两只驯鹿", "雪橇"],
  ["白色的杯子，上面画着一只小猫", "小猫"],
  ["图上画着一只小猫", undefined],
  ["妈妈打开窗户", "打开窗户"],
  ["一碗牛肉面，上面有香菜和辣椒油，旁边一碟小菜", undefined],
  ["小猫从纸箱里探出头，地上有毛线球", undefined],
  ["爸爸骑电动车送儿子上学，儿子背着蓝色书包坐在后面", undefined],
  ["给我家柯基画个头像，戴红色围巾，浅黄色背景", undefined],
  ["一只小狗，蝴蝶停在它的鼻子上", "停在它的鼻子"],
  ["奶奶坐在摇椅上织毛衣", "坐在摇椅上"],
  ["橘猫趴在水晶花瓶旁边", "水晶花瓶"],
  ["宇航员在月球上行走，远处有一棵树", "一棵树"],
  ["小女孩提着兔子灯笼", undefined],
  ["一盘小熊饼干", "小熊饼干"],
  ["一枝鸢尾", "鸢尾"],
  ["女孩头像，戴着狐狸耳朵", "戴着狐狸耳朵"],
  ["一杯草莓奶茶和一杯抹茶奶茶", undefined],
  ["背着书包的小熊去上学", "背着书包"],
  ["妈妈和女儿在桥上喂鱼", "喂鱼"],
  ["老爷爷在村口等孙子放学", undefined],
  ["一双手捧着一棵小树苗", "只有手的画面"],
  ["一只手，红色的指甲上画着雪花", "只有手的画面"],
  ["孩子牵着妈妈的手", undefined],
  ["儿子穿红色球衣10号在踢球", "10号"],
  ["妈妈在卖鸡蛋，面前两大筐鸡蛋", undefined],
  ["爷爷拿着扇子，面前一筐苹果", "一筐苹果"],
  ["一条牛仔裤，白色背景", "牛仔裤"],
  ["给幼儿园教室画一张挂图：森林里小兔子和小熊在野餐", undefined],
  ["小熊坐在热气球里", "热气球"],
  ["草原上空飘着热气球", undefined],
  ["女孩坐着缆车", "坐着缆车"],
  ["爸爸骑着自行车，前面坐着一个女孩，后面坐着一个女孩", undefined],
  ["双马尾男生", "双马尾男生"],
  ["大象戴着帽子", "戴着帽子"],
  ["从空中看一个小岛", "从空中看"],
  ["奶奶从楼上往下看", undefined],
  ["屋檐下挂着腊肉", "挂着腊肉"],
  // What can be seen has to be there: the very place, as many of them, and the deed itself.
  ["一个女孩站在湖边，湖上有三条小船", "三条小船"],
  ["火车从铁桥上开过去", "铁桥"],
  ["熊猫在爬树", "爬树"],
  ["少年背着剑走下雪山", "背着剑"],
  ["雨夜的路灯下，一个女孩撑着伞", undefined],
])("of all that “%s” tells, a picture would lack %s", (wish, missing) => {
  expect(undrawable(readWish(wish))?.name).toBe(missing);
});

test.each([
  ["给我岳母六十六岁生日，一盆兰花，旁边一只小猫", "兰花 旁边 小猫"],
  ["小鲸鱼在云里睡觉，哄女儿睡觉讲的", "鲸鱼 云里"],
  ["我儿子三岁半，超爱挖土机，画一只小狗", "小狗"],
  ["奶茶店的头像，一只熊猫", "头像 熊猫"],
  ["我儿子五岁，在草地上放风筝", "儿子 五岁 草地"],
  ["妈妈坐在床边给儿子讲睡前故事", "妈妈 床边 儿子"],
  ["给我女儿画一张肖像，她在笑", "女儿 肖像 她 笑"],
])("of “%s” one sees %s, and not what it is for", (wish, words) => {
  expect(seen(wish).join(" ")).toBe(words);
});

test("a word stands where it was written, whatever is left out before it", () => {
  const wish = "给我爸七十大寿，松树下两只仙鹤";
  const { words } = readWish(wish);
  expect(words.map(({ text, at }) => wish.slice(at, at + text.length) === text)).not.toContain(
    false,
  );
  expect(words.map(({ text }) => text)).toContain("仙鹤");
});

test.each([
  ["小雨帮爷爷撑伞", "小雨 person"],
  ["小雪坐火车回家", "小雪 person"],
  ["小雨中撑伞的女孩", "小雨 weather"],
  ["小雪落在屋顶上", "小雪 weather"],
  ["太阳躲进云里", "太阳 hour"],
])("of “%s” the first word is %s", (wish, first) => {
  const [word] = readWish(wish).words;
  expect(`${word?.text} ${word?.kind}`).toBe(first);
});

test("what is unwanted, likened or only written is not seen", () => {
  expect(seen("不要人物和文字，只要一杯咖啡")).toEqual(["咖啡"]);
  expect(seen("没有人的街道")).toEqual(["街道"]);
  expect(seen("像火焰一样的红裙，写着“猫”")).toEqual(["红", "裙"]);
});

test.each([
  ["修身的白色商务西装", "西装"],
  ["黑色束脚运动裤和白色T恤", "运动裤"],
  ["红色背景前的西装", "背景"],
  ["黄色的猫戴着帽子", "猫"],
])("the first colour of “%s” is that of %s", (wish, what) => {
  const colour = readWish(wish).words.find(({ kind }) => kind === "colour");
  expect(colour?.of?.text).toContain(what);
});

test("who is taught does it", () => {
  const { deeds } = readWish("老师在教学生写字");
  expect(deeds.map(({ who, act }) => `${who?.text} ${act.text}`)).toEqual(["老师 教", "学生 写字"]);
});

test("it is told who does what, and how many there are", () => {
  const { deeds, words } = readWish("两只猫追一只皮球，女孩看着它们");
  expect(deeds.map(({ who, act, what }) => [who?.text, act.text, what?.text])).toEqual([
    ["猫", "追", "皮球"],
    ["女孩", "看着", undefined],
  ]);
  expect(words[0]).toMatchObject({ text: "猫", count: 2 });
});

test.each([
  ["两个穿校服的女生在操场上聊天", "女生", 2],
  ["一个抱着两只猫的女孩", "女孩", 1],
  ["三只黑色的猫", "猫", 3],
  ["一篮子苹果", "篮子", 1],
  ["一位20岁的男士", "男士", 1],
])("“%s” is about %s, %i in number", (wish, text, count) => {
  expect(readWish(wish).head).toMatchObject({ text, count });
});

test.each([
  ["墙上挂着一幅画", "画", "墙上"],
  ["橘猫坐在车筐里", "橘猫", "车筐里"],
  ["树上还停着两只小鸟", "小鸟", "树上"],
  ["竹篮里装满了刚摘的草莓", "草莓", "竹篮里"],
  ["奶奶在喂鸡", "鸡", undefined],
])("in “%s” one finds the %s %s", (wish, text, spot) => {
  expect(readWish(wish).words.find((word) => word.text === text)?.spot).toBe(spot);
});

test.each([
  ["快递员老秦收到一个包裹", "老秦 man"],
  ["小熊布布住在木屋里", "布布 animal"],
  ["来了一个女剑客。她叫沈青禾", "沈青禾 woman"],
  ["奶奶慢慢走过来", "奶奶 grandmother"],
])("%s tells of %s", (text, who) => {
  const { read, rolesIn } = createPeople(text);
  expect(rolesIn(read(text)).map(({ name, age }) => `${name} ${age}`)).toEqual([who]);
});

test("people of a story are the same whatever they are called, of the right sex and age", () => {
  const parts = [
    "沈孤鸿，江湖上最年轻的剑客，在客栈里救下一个小女孩，她只有七岁。",
    "“多谢公子。”她说。沈孤鸿没有回头。",
    "老奶奶推开门，小女孩跑了过去，他笑了。",
  ];
  const { read, rolesIn } = createPeople(parts.join(""));
  const told = parts.map((part) => rolesIn(read(part)).map(({ name, age }) => `${name} ${age}`));
  expect(told).toEqual([
    ["沈孤鸿 man", "小女孩 girl"],
    ["小女孩 girl", "沈孤鸿 man"],
    ["老奶奶 grandmother", "小女孩 girl", "沈孤鸿 man"],
  ]);
});

test.each([
  ["妈妈把糖递给女儿", ["妈妈", "递给", "糖", "女儿"]],
  ["小伙子送女朋友一束花", ["小伙子", "送", "一束花", "女朋友"]],
  ["奶奶给小孙子一颗糖", ["奶奶", "给", "糖", "小孙子"]],
  ["奶奶把围巾围在孙女脖子上", ["奶奶", "围在", "围巾", "孙女"]],
  ["小鱼被猫叼走", ["猫", "叼", "小鱼", undefined]],
  ["学生递给老师一瓶水", ["学生", "递给", "水", "老师"]],
  ["女儿跟爸爸挥手", ["女儿", "挥手", undefined, "爸爸"]],
])("“%s” tells who does what to whom", (wish, roles) => {
  const [{ who, act, what, whom } = {}] = readWish(wish).deeds;
  expect([who, act, what, whom].map((word) => word?.text)).toEqual(roles);
});
