/** What a template sells: its name, the one thing that counts, what else it has, for whom, and where it is used. */
type GoodsRow = readonly [name: string, main: string, more: string, people: string, places: string];

/** Everything that the templates sell. Their rows name these by their keys. */
// biome-ignore format: one product a line
const rows = {
  coffee: ["冻干黑咖啡", "三秒即溶，冷水也能化开", "零糖零脂 独立小杯", "上班族 学生", "早八通勤 下午犯困"],
  tea: ["高山乌龙茶", "头采嫩芽，七泡仍有余香", "独立小包 冷泡热泡都行", "爱喝茶的人", "待客 办公室"],
  milktea: ["厚乳奶茶", "真奶真茶，一冲就是店里的味道", "少糖配方 茶香回甘", "奶茶爱好者", "追剧 下午茶"],
  juice: ["鲜榨橙汁", "一瓶四颗鲜橙，不加一滴水", "冷链送达 开盖即喝", "孩子 健身的人", "早餐 聚会"],
  noodles: ["骨汤拉面", "牛骨慢熬八小时，五分钟上桌", "面条筋道 浇头足量", "独居青年 加班族", "深夜 周末懒得出门"],
  buns: ["手工鲜肉包", "皮薄馅大，蒸十分钟就爆汁", "老面发酵 现包速冻", "上班族 有孩子的家庭", "早餐 夜宵"],
  dumplings: ["虾仁水饺", "一口一只整虾", "薄皮不破 清甜不腥", "家庭 独居青年", "晚餐 过节"],
  bread: ["全麦吐司面包", "配料表只有五样", "高纤饱腹 松软不掉渣", "控糖的人 健身的人", "早餐 加餐"],
  cake: ["草莓奶油蛋糕", "动物奶油，甜而不腻", "当天现做 冷链配送", "过生日的人 情侣", "生日 纪念日"],
  mooncake: ["流心月饼", "咬开就流心，微波十秒更好吃", "低糖馅料 礼盒装", "走亲访友的人", "中秋 送礼"],
  cherry: ["大果车厘子", "果径三十毫米，脆甜爆汁", "产地直发 坏果包赔", "家庭 爱吃水果的人", "年货 办公室分享"],
  peach: ["水蜜桃", "桃香满屋，撕皮就能吸着吃", "当天采摘 泡沫箱护送", "家庭 长辈", "夏天 探望"],
  lipstick: ["丝绒口红", "一抹显白，喝水也不沾杯", "哑光不拔干 六个日常色", "通勤女生 新手", "约会 上班"],
  perfume: ["白茶香水", "像刚洗过的白衬衫", "留香六小时 便携瓶身", "喜欢淡香的人", "通勤 约会"],
  serum: ["亮肤精华", "熬夜后第二天也透亮", "清爽好吸收 敏感肌可用", "熬夜的人 暗沉肌", "睡前护肤 换季"],
  cream: ["修护面霜", "干到起皮，一晚就软下来", "不油不搓泥 无香精", "干皮 敏感肌", "秋冬 空调房"],
  sunscreen: ["清爽防晒霜", "上脸像水，三十秒成膜", "不泛白 可当妆前", "户外的人 油皮", "军训 海边"],
  shampoo: ["蓬松洗发水", "细软塌也能高一厘米", "氨基酸表活 两天不油", "细软发 油头", "早上赶时间 见人之前"],
  thermos: ["随行保温杯", "早上装热水，晚上还烫口", "一键开盖 倒放不漏", "上班族 学生", "通勤 露营"],
  pillow: ["云感枕头", "躺下三分钟，脖子就松了", "慢回弹 枕套可拆洗", "低头族 睡不好的人", "睡觉 午休"],
  candle: ["木质香薰蜡烛", "点上它，出租屋也像酒店", "大豆蜡 无黑烟", "租房的人 爱独处的人", "泡澡 睡前"],
  lamp: ["护眼台灯", "看书两小时，眼睛不发酸", "无频闪 三档色温", "学生 家长", "写作业 夜读"],
  umbrella: ["晴雨两用伞", "大风天不翻面", "一键收伞 黑胶隔热", "通勤的人", "下雨 暴晒"],
  magnet: ["城市冰箱贴", "把去过的地方都贴在家里", "立体浮雕 强磁不掉", "爱旅行的人", "旅行纪念 送朋友"],
  sofa: ["云朵沙发", "一坐下就不想起来", "科技布防猫抓 模块随意拼", "新婚夫妻 养猫的人", "小客厅 影音房"],
  gift: ["生日礼盒", "拆开那一刻就会哭", "可写贺卡 当天发出", "情侣 闺蜜", "生日 纪念日"],
  headphones: ["降噪耳机", "戴上它，地铁就静音了", "续航三十小时 久戴不夹头", "通勤的人 学生", "地铁 自习"],
  watch: ["轻奢腕表", "抬手那一下就赢了", "蓝宝石镜面 三十米防水", "职场新人 送礼的人", "面试 约会"],
  phone: ["影像手机", "夜里随手拍也清楚", "续航一整天 四年不卡", "爱拍照的人 父母", "旅行 演唱会"],
  bag: ["通勤背包", "电脑雨伞便当全装下", "肩带减压 面料防泼水", "上班族 学生", "通勤 短途出差"],
  sneaker: ["缓震跑鞋", "踩上去像有人托着脚", "单只两百克 鞋底防滑", "跑步的人 久站的人", "晨跑 逛街"],
  bouquet: ["鲜花花束", "早上还在花田里", "次日送达 花期七天", "情侣 懂生活的人", "表白 母亲节"],
  dress: ["碎花连衣裙", "收腰显高，风一吹就好看", "不透不皱 有口袋", "小个子 梨形身材", "度假 约会"],
  cardigan: ["软糯针织开衫", "像披着一朵云", "不扎皮肤 不起球", "怕冷的女生", "换季 空调房"],
  trench: ["垂感风衣", "走路带风，叠穿不臃肿", "防泼水 抗皱", "通勤女生", "上班 街拍"],
  suit: ["松弛感西装", "随便一套就像老板", "垫肩挺阔 弹力面料", "职场女生", "面试 上班"],
  qipao: ["新中式旗袍", "改良版型，坐着也不勒", "盘扣手工 暗纹提花", "爱国风的人", "茶会 婚宴"],
  hanfu: ["日常汉服", "穿去上班也不突兀", "机洗不变形 轻便两件套", "汉服新手", "逛园子 拍照"],
  hoodie: ["重磅卫衣", "洗一年领口也不垮", "四百克面料 男女同款", "学生 情侣", "上学 周末"],
  shirt: ["免烫白衬衫", "从洗衣机里拿出来就能穿", "不透肤 加长不缩水", "上班族", "开会 面试"],
  jacket: ["机能夹克", "八个口袋，出门不用带包", "防风防水 立体剪裁", "通勤男生", "骑行 出差"],
  sportswear: ["速干运动服", "出汗也不贴身", "四面弹 夜跑反光条", "健身的人", "跑步 瑜伽"],
  childdress: ["公主裙童装", "转圈时会开花", "纯棉内衬 不勒腰", "女孩 宝妈", "生日 幼儿园演出"],
  childhoodie: ["童趣卫衣", "怎么滚都不脏", "A类面料 领口好穿脱", "男孩 宝妈", "上学 郊游"],
  noodleshop: ["老巷面馆", "三十年只卖一碗面", "汤底现熬 加面不加钱", "附近上班族", "午饭 夜宵"],
  coffeeshop: ["夜灯咖啡", "开到凌晨两点的小店", "手冲现磨 可以带猫", "加班的人 写作的人", "独处 见朋友"],
  flowershop: ["初见花店", "老板会替你写卡片", "每天早上到货 教你养花", "情侣 上班族", "约会前 周五"],
  bookshop: ["猫咪书店", "有六只猫陪你看书", "旧书半价 楼上能坐一天", "爱书的人 爱猫的人", "周末 下雨天"],
  homestay: ["海风民宿", "推开窗就是海", "免费接站 早餐管饱", "情侣 亲子", "周末 假期"],
  breakfast: ["四点早餐", "凌晨四点第一笼包子", "现包现蒸 豆浆现磨", "早起的人 夜班族", "早餐 下夜班"],
  teahouse: ["听雨茶馆", "雨天坐一下午只要一壶茶", "临窗看河 有评弹", "爱喝茶的人", "约老友 发呆"],
  dessert: ["半糖甜品", "不甜，是这里最高的表扬", "当天现做 卖完关门", "闺蜜 情侣", "下午茶 生日"],
  hotpot: ["巷口火锅面", "一个人也能吃的火锅", "辣度可选 十分钟上桌", "一个人吃饭的人", "冬天 下班后"],
} as const satisfies Record<string, GoodsRow>;

export type GoodsKey = keyof typeof rows;

/** What counts most of it, and what else is said of it. */
export function salesTalk(key: GoodsKey) {
  const [name, main, more] = rows[key];
  return { name, main, more: more.split(" ") };
}

/** Those that are sold abroad as well, in English: the name, and what is good about it. */
// biome-ignore format: one product a line
const abroad: Partial<Record<GoodsKey, readonly [name: string, ...points: string[]]>> = {
  coffee: ["Instant black coffee", "Ready in three seconds, even in cold water", "No sugar, no fat"],
  tea: ["Mountain oolong tea", "Seven cups from one bag", "Good hot or cold"],
  mooncake: ["Lava mooncakes", "A soft centre in ten seconds", "In a box made for gifts"],
  perfume: ["White tea perfume", "Fresh as a clean white shirt", "Lasts for six hours"],
  thermos: ["Travel thermos", "Hot from morning till night", "Opens with one hand and never leaks"],
  pillow: ["Cloud pillow", "Your neck lets go in minutes", "The cover is washable"],
  candle: ["Wooden scent candle", "Makes any room feel like a hotel", "Soy wax, no smoke"],
  lamp: ["Reading lamp", "Two hours of reading, no tired eyes", "Three warm tones of light"],
  umbrella: ["All-weather umbrella", "Stands up to strong wind", "Closes at the push of a button"],
  magnet: ["City fridge magnets", "Take every trip home with you", "Strong, and small enough to give away"],
  sofa: ["Cloud sofa", "Sit down once and stay", "Safe from cats, and easy to rearrange"],
  gift: ["Birthday gift box", "Made to be remembered", "Comes with a card in your own words"],
  headphones: ["Quiet headphones", "The train goes silent", "Thirty hours on one charge"],
  watch: ["Classic wrist watch", "Sapphire glass", "Safe in water down to thirty metres"],
  phone: ["Camera phone", "Sharp pictures, even at night", "A full day on one charge"],
  bag: ["City backpack", "Laptop, lunch and umbrella all fit", "Light on your shoulders, safe in the rain"],
  sneaker: ["Running shoes", "Soft on every step", "Only two hundred grams each"],
};

/** What a shop would write of it for customers abroad. */
export function sellingPointAbroad(key: GoodsKey): string | undefined {
  const [name, ...points] = abroad[key] ?? [];
  return (
    name && ["Product", `-${name}`, "Highlights", ...points.map((point) => `-${point}`)].join("\n")
  );
}

const items = (words: string) => words.split(" ").map((word) => `-${word}`);

/** What a shop would write of it, in the form that every brief has. */
export function sellingPointOf(key: GoodsKey): string {
  const { name, main, more } = salesTalk(key);
  const [, , , people, places] = rows[key];
  return [
    "商品名称",
    `-${name}`,
    "核心卖点",
    `主卖点：${main}`,
    `次卖点：${more.join("、")}`,
    "适用人群",
    ...items(people),
    "适用场景",
    ...items(places),
  ].join("\n");
}
