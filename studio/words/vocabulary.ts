import type { Draws, Kind, Meaning } from "./meanings";
import { toyWords } from "./toys";

/**
 * What the studio draws for words. "…犬" stands for itself and for every longer word that ends so; the longest
 * that fits counts. Nobody can draw what stands behind empty braces.
 */
type Entries = readonly (readonly [draws: Draws, words: string])[];

/** Words that differ in one thing only: which animal it is, which hat or which room. */
const each = <Part extends keyof Draws>(
  part: Part,
  words: { [Name in Extract<Draws[Part], string>]?: string },
  others: Draws = {},
): Entries =>
  Object.entries<string | undefined>(words).map(([name, text = ""]) => [
    { ...others, [part]: name },
    text,
  ]);

// biome-ignore format: one meaning a line
const entries: Record<Kind, Entries> = {
  person: [
    ...each("costume", {
      shirt: "同桌 房东 邻居 室友 客户", tee: "学生 …学生 同学 高中生", gown: "新娘 新娘子", fairy: "仙女 仙子 嫦娥奔月 嫦娥 神女 飞天 女仙 花仙子 天女 洛神 女鬼 九尾狐 狐仙",
      hanfu: "格格 武则天 杨贵妃 西施 貂蝉 王昭君 公主 贵妃 皇后 宫女 妃子 …妃 娘娘 王后 女王 女帝 丫鬟 花魁",
    }, { people: ["woman"] }),
    [{ people: ["woman"] }, "…女 女性 女士 女郎 女生 女孩 女孩子 女子 女人 美女 姑娘 少女 小姐 小姐姐 …姐 阿姨 太太 妻子 老婆 儿媳 女友 女朋友 妈妈 …妈 母亲 妈咪 模特 主播 博主 达人 网红 女神 摇滚歌手 主唱 美人 闺女 老板娘 舞者 歌手 伴娘 她 …姨 …娘 …嫂 …妇 …妹 女主 女主角"],
    [{ people: ["man"] }, "中介 业主 家长 客人 顾客 …男 男性 男士 先生 男生 男孩 男孩子 男子 男人 小伙 小伙子 小哥 …哥 大叔 …叔 伯伯 …伯 …爹 帅哥 少年 青年 丈夫 老公 男友 男朋友 爸爸 …爸 父亲 程序员 司机 海盗 海盗船长 船长 …工 …匠 …民 …员 …夫 小丑 他 年轻人 …师 …法家 …蹈家 …食家 …险家 …说家 教授 …教授 博士 院士 导演 明星 偶像 歌星 校长 院长 队长 …队长 班主任 街坊 …街坊 …学家 …术家 …乐家 …琴家 …手 …农 …者 作家 专家 选手 乐手 鼓手 骑手 …客 男主 男主角 …人 师傅 …师傅 门卫 导游 舅舅 裁缝"],
    [{ people: ["girl"] }, "小女孩 女童 萌娃 女儿 小姑娘 妹妹 小丫头 小公主 小妹妹 孙女 女娃"],
    [{ people: ["boy"], isBaby: true }, "宝宝 婴儿 …婴儿 小婴儿 婴幼儿 小宝宝 新生儿 宝贝"],
    [{ people: ["boy"] }, "小学生 熊孩子 小男孩 男童 儿童 孩子 小朋友 小孩 小孩子 …娃 儿子 弟弟 孙子 小孙子 孩童 …童 男娃"],
    [{ people: ["grandmother"] }, "奶奶 大妈 大娘 外婆 姥姥 老太 老太太 婆婆 老婆婆 阿婆 老妇人 老妇"],
    [{ people: ["grandfather"] }, "爷爷 外公 老人 老爷 姥爷 老爷爷 老头 大爷 老者 老人家 …翁 老汉 阿公 老翁 老头子 老爷子"],
    [{ people: ["woman"], costume: "shirt", setting: "room", room: "class" }, "老师 教师 讲师"],
    [{ people: ["woman"], costume: "shirt", setting: "room", room: "office" }, "白领 秘书 前台 客服 助理 实习生 同事 上班族 打工人 打工族"],
    [{ people: ["woman"], costume: "doctor", setting: "room", room: "ward" }, "医生 …医 宠物医生 护士 大夫 医师 药师"],
    [{ people: ["woman"], costume: "tee", headwear: "mortarboard" }, "毕业生"],
    [{ people: ["woman"], costume: "armour", headwear: "helmet" }, "女将军 花木兰 木兰 女战士 女将"],
    [{ people: ["man"], costume: "armour" }, "赵云 吕布 岳飞 张飞 项羽 将军 骑士 战士 武将 副将 士兵 …兵 勇士 侍卫"],
    [{ people: ["man"], costume: "hanfu" }, "书生 和尚 僧人 大臣 丞相 太监 皇子 武士 剑客 侠客 大侠 剑修 剑仙 仙尊 仙君 道长 道士 …侠 公子 皇帝 皇上 王爷 诗人 诸葛亮 曹操 刘备 孔子 杜甫 苏轼 苏东坡 屈原 秦始皇 唐僧 李白 掌柜 太子 师父 师兄 王子 国王 古人 城主 村长 驸马"],
    [{ people: ["man"], costume: "suit" }, "法官 总裁 霸总 保镖 商务人士 …人士 老板 店长 …总 经理 律师 新郎 绅士 管家 商人 企业家 老总"],
    [{ people: ["man"], headwear: "chef", costume: "shirt", setting: "room", room: "kitchen" }, "厨师 大厨 面点师 主厨 烘焙师"],
    [{ people: ["man"], headwear: "cap", costume: "hoodie" }, "快递员 外卖员 外卖小哥 快递小哥 外卖骑手"],
    [{ people: ["man"], headwear: "visor", costume: "spacesuit" }, "宇航员 太空人 航天员"],
    [{ people: ["man"], headwear: "cap", costume: "suit" }, "警察 交警 民警 …警 保安 军人 空少 机长 飞行员"],
    [{ people: ["woman"], headwear: "cap", costume: "suit" }, "空姐 女警 女警察"],
    [{ people: ["man"], headwear: "hardhat", costume: "coat" }, "消防员 矿工 建筑工人 工程师 电工"],
    [{ people: ["man"], headwear: "beret", costume: "coat" }, "侦探 特工 间谍 名侦探"],
    [{ people: ["man"], costume: "apron", setting: "room", room: "shop" }, "…店老板 店主 店员 收银员 营业员"],
    [{ people: ["man"], costume: "apron" }, "…摊老板 摊主 …贩 …馆老板 …服务员"],
    [{ people: ["man"], headwear: "straw", costume: "shirt" }, "牛仔 西部牛仔"],
    [{ people: ["man"], costume: "sport" }, "冠军 奥运冠军 …冠军 运动员 球员 跑者 健身教练 教练"],
    [{ shot: "close" }, "写真 肖像 人像 近照 证件照 自拍照 大头照"],
    [{ people: ["grandfather"], costume: "coat", headwear: "beanie", beard: 2, tint: 25 }, "圣诞老人 圣诞爷爷"],
    [{ people: ["woman"], costume: "cloak", headwear: "witch", tint: "black" }, "女巫 …女巫 巫师 魔法师"],
    [{ people: ["girl"], costume: "cloak", tint: 25 }, "小红帽"],
    [{ people: ["woman"], costume: "dress", headwear: "wreath" }, "精灵 …精灵"],
    [{ people: ["woman", "man"], costume: "gown" }, "新郎新娘 新郎和新娘"],
    [{ people: ["woman", "man"] }, "爸爸妈妈 爸妈 父母 情侣 夫妻 恋人 小情侣 夫妇 新人 两口子 小两口"],
    [{ people: ["girl", "girl"] }, "双胞胎 双胞胎姐妹"],
    [{ people: ["man", "man"] }, "兄弟 好兄弟 战友"],
    [{ people: ["man", "woman", "man"] }, "乐队 粉丝 …粉丝 团队 …团队 员工们 小组"],
    [{ people: ["man", "woman"], costume: "hanfu" }, "牛郎织女 梁祝"],
    [{ people: ["man", "woman"] }, "游客 朋友 好友 老朋友 好朋友 同伴 兄妹"],
    [{ people: ["woman", "woman"] }, "闺蜜 姐妹 姐妹花"],
    [{ people: ["grandmother", "grandfather"] }, "爷爷奶奶 老两口 老夫妻 老夫妇"],
    [{ people: ["woman", "man", "girl"] }, "全家 一家人 一家三口 全家人 全家福 家人 三口之家"],
    [{ people: ["woman", "man", "girl", "boy"] }, "一家四口 四口之家"],
    [{ people: ["woman", "man", "grandmother", "boy"] }, "三代同堂 祖孙三代 三代人"],
    [{ people: ["grandmother", "boy"] }, "祖孙 祖孙俩"],
    [{ people: ["grandfather", "boy"] }, "爷孙 爷孙俩"],
    [{ people: ["man", "man"], costume: "hanfu" }, "师徒 师兄弟"],
    [{ people: ["woman", "girl"] }, "母女 亲子"],
    [{ people: ["woman", "boy"] }, "母子"],
    [{ people: ["man", "girl"] }, "父女"],
    [{ people: ["man", "boy"] }, "父子"],
    [{ isView: true }, "人们 大家 行人 路人 人群 观众 众人"],
    [{}, "人 一个人 人物 主角 主人公 真人"],
  ],
  animal: [
    ...each("animal", {
      cat: "英短 美短 …猫 猫咪 小猫咪 喵星人 喵 宠物 萌宠", tabby: "橘猫 大橘 胖橘", siamese: "布偶 布偶猫 暹罗 暹罗猫", dog: "边牧 边境牧羊犬 比熊 博美 法斗 …狗 狗狗 …犬 狗子 汪星人", corgi: "柯基 柯基犬", husky: "哈士奇 二哈 …狼 狼",
      samoyed: "萨摩耶 萨摩", poodle: "泰迪 贵宾犬 泰迪犬", retriever: "金毛 金毛犬 拉布拉多", rabbit: "…兔 兔子 兔兔 小兔子", fox: "…狐 狐狸 小狐狸", bear: "…熊", polar: "北极熊", panda: "熊猫 大熊猫",
      redpanda: "小熊猫", tiger: "…虎 老虎 小老虎 虎宝", lion: "…狮 狮子 小狮子", koala: "考拉 树袋熊", hamster: "仓鼠", deer: "…鹿", pig: "…猪 猪猪", chick: "小鸡 小鸭 小鸭子 小黄鸭 小黄鸡", penguin: "企鹅",
      dragon: "…龙 恐龙 小恐龙 龙宝 怪兽 小怪兽", sprout: "小芽 种子精灵 小精灵 卡通精灵 精灵宝", mushroom: "蘑菇精灵", cloud: "云朵精灵 云宝", star: "星星精灵 小星星", drop: "水滴精灵 史莱姆", robot: "…机器人", cactus: "仙人掌",
      dumpling: "汤圆精灵", flame: "小火苗 火焰精灵", strawberry: "草莓精灵",
    }),
    [{ animal: "snowman", setting: "snow", land: ["snowfield"] }, "雪人"],
    [{ weather: "birds" }, "飞鸟 鸟群 鸟儿 海鸥 大雁 白鸽 鸽群 候鸟"],
    [{}, "动物 小动物 …貂 …蛙 麒麟 独角兽 …兽 海星 …妖 小矮人 七个小矮人 小人国 醒狮 舞龙 舞狮 美人鱼 孙悟空 哪吒 奥特曼 变形金刚 财神 外星人 稻草人 蜘蛛侠 钢铁侠 蝙蝠侠 超人 僵尸 丧尸"],
  ],
  plant: [
    [{ thing: "bouquet" }, "花 花篮 花束 捧花 玫瑰 玫瑰花 鲜花 郁金香 康乃馨 花朵 …花束 牡丹 百合"],
    [{ thing: "sunflowers", setting: "blossom" }, "向日葵 向日葵花束"],
    [{ setting: "blossom", land: ["flowers"] }, "…花 花海 花田 …花田 …花海 花丛 野花 郁金香花田 格桑花 花地"],
    [{ setting: "blossom", land: ["sunflowers"] }, "向日葵花田 向日葵花海 葵花田 向日葵田"],
    [{ setting: "blossom", land: ["lavender"] }, "薰衣草田 薰衣草花田 薰衣草花海"],
    [{ thing: "toy 🪻", setting: "blossom", land: ["lavender"] }, "薰衣草"],
    [{ setting: "blossom", land: ["rapeseed"] }, "油菜花 油菜花田 油菜花海 油菜田"],
    [{ setting: "garden", land: ["cherry"] }, "樱花 桃花 梨花 桃花树 梨花树 樱花树 樱花季 …花树 桃树 桃林 桃花林 樱花林"],
    [{ setting: "lotus", land: ["lotus"] }, "荷花 莲花 荷叶 睡莲"],
    [{ setting: "plum", mood: "snow", land: ["plum"] }, "梅花 红梅 腊梅 梅枝"],
    [{ setting: "autumn", mood: "golden", land: ["autumn"] }, "银杏 枫叶 枫树 落叶 秋叶 枫林 银杏树 梧桐 红叶 胡杨 胡杨林"],
    [{ setting: "forest", land: ["bamboo"] }, "竹子 竹 竹叶"],
    [{ setting: "woods", land: ["leafy"] }, "树木 树荫 树丛 果树"],
    [{ setting: "meadow", land: ["tree"] }, "树 …树 大树 老树 古树"],
    [{ setting: "woods", land: ["willows"] }, "柳树 垂柳 杨柳 柳 …柳 柳枝 柳条"],
    [{ setting: "woods", land: ["firs"] }, "迎客松 青松 松树 松林 松树林 …松林 云杉 冷杉 雪松 松柏 杉树"],
    [{ isPlain: true }, "绿叶 叶子 …叶 嫩叶 种子"],
    [{ setting: "meadow", land: ["meadow"] }, "草 小草 …草"],
    [{ setting: "meadow", land: ["wheat"] }, "麦子"],
  ],
  food: [
    ...each("thing", {
      coffee: "杯子 马克杯 陶瓷杯子 咖啡豆 咖啡 拿铁 …咖啡 可可 卡布奇诺 美式", tea: "…茶 紫砂壶 …茶壶 茶叶 茶壶 茶具 功夫茶 茶杯", juice: "柠檬茶 冰红茶 冷饮 橙汁 果汁 …橙汁",
      bottle: "汽水 气泡水 饮料 …酒 酱油 矿泉水 香油 橄榄油 食用油 花生油 菜籽油 山茶油", "toy 🍚": "…粥 汤圆 米饭 …米饭 盖饭 炒饭 大米 …饭", fish: "红烧鱼 清蒸鱼 烤鱼 酸菜鱼 水煮鱼 糖醋鱼 鱼片", meat: "…肉 红烧肉 牛肉 …排骨 排骨 回锅肉 东坡肉 …丁",
      stirfry: "…菜 …豆腐 豆腐 营养餐 套餐 简餐 炒菜 小炒 家常菜 菜肴 饭菜 年夜饭 大餐 晚餐 午餐 晚饭 午饭", buns: "包子 …包子 小笼包 小笼 馒头 点心 早餐 早点", zongzi: "粽子",
    }),
    [{}, "火龙果 荔枝 杨枝甘露 …粉 秋梨膏 梨膏 …膏 红糖"],
  ],
  thing: [
    ...each("thing", {
      lipstick: "口红 唇釉 唇膏", perfume: "香水", serum: "精华 精华液 护肤品 护肤 美妆 化妆品 防晒霜 洗面奶 护发素 身体乳 卸妆油 精油 洗发水 沐浴露 …水乳 爽肤水", cream: "…霜 面膜 乳液 护手霜", phone: "…手机 手机壳",
      laptop: "…电脑 幻灯片 PPT 键盘 笔记本电脑", book: "书 书本 …书 书页 课本 小说 杂志", sword: "…剑 宝剑 长剑", tanghulu: "糖葫芦 冰糖葫芦", easel: "画架 画板", cane: "拐杖 手杖", chess: "棋子 象棋 围棋 棋盘 …棋",
      brush: "毛笔 画笔", "toy 🎤": "麦克风 话筒", "toy 💿": "唱片 黑胶 专辑", piano: "钢琴", zither: "古筝 古琴", candle: "蜡烛 香薰 香薰机 …蜡烛", lamp: "台灯 阅读灯", magnet: "冰箱贴 文创", sofa: "沙发",
      dumbbell: "…铃 哑铃", umbrella: "…伞", thermos: "保温杯 水杯 水壶", pillow: "抱枕 枕头", crane: "…鹤", car: "…车 汽车 …汽车 …小车 敞篷车 出租车 …轿车 跑车 …跑车 小汽车 越野车 电动汽车 新能源车", plane: "飞机 客机",
      train: "火车 高铁 列车 动车", bottle: "瓶子 酒瓶",
    }),
    [{ thing: "toy 🏮", land: ["lamps"] }, "灯笼 …灯笼 花灯 …花灯 提灯 宫灯 兔子灯 荷花灯 走马灯"],
    [{ isPlain: true }, "桌子 柜子 架子 抽屉 家具 被子 石头 石块 沙子 沙堆 泥坑 砖墙 瓦片 黄瓦 青瓦 红瓦 琉璃瓦 门 木门 大门 电线杆 红绿灯 横幅 标语 口袋 袖子 布料 丝绸 羽毛 餐盘 鱼缸 井 菜地 船头 甲板上 栏杆 围栏 橱窗 栅栏 木栅栏 篱笆 墙 墙上 墙壁 窗帘 地毯 台阶 楼梯 路灯 灯 …灯 聚光灯 树枝 枝头 工作台 葡萄架 …碗 …锅 水柱 玩偶服 商队 车队 队伍 水坑 叉子 勺子 …叉 水滴 露珠 走廊 …走廊 窗框 公式 车灯 木架 绳子 屋檐 石板路 青石板 青石板路 地板 天花板 大理石 玻璃 玻璃杯 木板 碗 一碗 盘 托盘 烤箱 冰箱 洗碗池 毛巾 水珠 水花 泡沫 灰尘 招牌 吸管 桌布 锅 平底锅 铁锅"],
    [{}, "扫地机器人 飞艇 泡泡 肥皂泡 闪电 雷电 龙卷风 空气炸锅 一家五口 五口之家 一家六口 红领巾 风扇 电风扇 空调 洗衣机 吸尘器 渔网 春联 福字 黄包车 耳环 耳钉 餐车 推车 手推车 马车 缆车 外星人 婴儿车 孕妇 纸飞机 跑步机 琵琶 坦克 …琴 …笛 …筝 琵琶 金字塔"],
  ],
  place: [
    ...each("setting", {
      reef: "海洋馆 水族馆 海底 海里 海中 水里 水中 水下 深海 珊瑚 珊瑚礁 龙宫", galaxy: "太空 太空站 空间站 宇宙 星球 星际 月球 火星 行星 星云 外太空", heaven: "云中 云里 云间 云朵上 仙境 云端 天宫 仙侠 云层 天堂 云上", wall: "红墙 宫墙",
      alley: "江南小巷 …巷 小巷 巷子 巷口 胡同 胡同口 弄堂 老街 古街 …老街 …古街 石板路 青石板路", street: "…街 街道 街头 街边 街上 街角 乡镇 县城 停车场 赶集 集镇 大马路 路口 路边 路上 小摊 …摊 摊位 站台 公交站 车站 集市 市场 斑马线 便利店门口",
      stage: "KTV 发布会 音乐厅 T台 擂台 讲台上 领奖台 舞台 演唱会 …舞台 秀场 剧场", canvas: "布景 暗调 深色背景 黑色背景 深色调 暗黑", studio: "影棚 摄影棚 直播间 棚拍 纯色背景 素色背景",
      room: "室内 房间 …房间 家里 家中 屋里 屋子 …馆 …院 酒店 …桌 桌面 台面 茶几 衣柜 桌上 家 老家 …厅 …房 …室 桌边 灯下",
    }),
    ...each("room", {
      station: "机场 高铁站 火车站 候车室 候机厅 航站楼 候车厅", window: "落地窗 练功房 舞蹈室 舞蹈房", bedroom: "出租屋 卧室 …卧室 宿舍 床上 床边 儿童房 床 客房 病床上", kitchen: "灶台 灶台前 厨房 …厨房 后厨",
      restaurant: "食堂 深夜食堂 …食堂 餐厅 …餐厅 饭店 …饭店 餐桌 …馆子 面馆 …面馆 饭馆 火锅店 酒楼 …酒楼 小吃店", study: "书房 工作室 书桌 书桌前 实验室", library: "图书馆 书架 书店 自习室 …书店 …图书馆 阅览室",
      cafe: "咖啡馆 咖啡厅 咖啡店 …咖啡馆 茶室 …茶室 茶馆 酒吧 甜品店 奶茶店 …咖啡店 面包店 …面包店 吧台 蛋糕店 烘焙店", living: "客厅 …客厅 家居 装修 …装修 样板间 民宿 …民宿",
      shop: "…店 店铺 店里 店内 柜台 柜台前 商场 超市 便利店 收银台 货架 …货架 仓库 …超市 卖场 专柜", class: "教室 …教室 学校 黑板 课堂 讲台 教室里 培训班 幼儿园", ward: "医院 …医院 病房 诊所 诊室 病床 病床前 急诊室 手术室",
      carriage: "地铁 车厢 …车厢 地铁站 机舱 高铁上 火车上 地铁上 公交车上", cinema: "电影院 影院 剧院 放映厅", atelier: "画室 …画室 美术室 展厅 美术馆 画廊", bath: "浴室 浴缸 卫生间 洗手间 浴缸里",
    }, { setting: "room" }),
    [{ setting: "mountains", land: ["green"] }, "…山 山水 高山 山峰 山谷 峡谷 悬崖 山顶 山坡 群山 山间 山脚 …谷 山脉 山峦 远山 青山 山里 山上 大山 山峡 山崖 泰山 武夷山"],
    [{ isPlain: true }, "门口 北海道 北欧 欧洲 瑞士 日本 冰岛 挪威 法国 意大利 希腊 英国 美国 泰国 新疆 西藏 云南 青海 内蒙古 四川 海南 贵州 东北 南方 北方 海外 国外"],
    [{ setting: "mountains", land: ["snowy", "lake", "firs"] }, "稻城亚丁 亚丁 喀纳斯 喀纳斯湖 九寨沟 香格里拉 天山 阿勒泰"],
    [{ setting: "sea", land: ["sea", "village"] }, "圣托里尼 鼓浪屿 渔村"],
    [{ setting: "sea", land: ["sea", "boats"] }, "渔港 渔船码头"],
    [{ setting: "meadow", land: ["cabin", "meadow"] }, "庄园 …庄园 酒庄 农庄 农场 …农场"],
    [{ setting: "mountains", land: ["cherry", "river", "cabin"] }, "桃花源 世外桃源"],
    [{ setting: "mountains", land: ["karst"] }, "桂林 漓江 桂林山水 张家界 阳朔 黄山 喀斯特"],
    [{ setting: "mountains", land: ["volcano", "lake"] }, "富士山"],
    [{ setting: "mountains", land: ["lake"] }, "湖 …湖 湖边 湖面 湖泊 湖畔 湖水 湖心 水库 天池 水面"],
    [{ setting: "mountains", land: ["river"] }, "…江 江边 江面 …河 河边 长江 渡口 河流 小溪 溪流 溪水 …溪 黄河 江水 河畔 小河 河岸"],
    [{ setting: "mountains", land: ["green", "lake"] }, "三峡 长江三峡"],
    [{ setting: "mountains", land: ["falls", "river"] }, "瀑布 …瀑布"],
    [{ setting: "sea", costume: "dress", land: ["sea"] }, "…海 海边 大海 海岸 海上 海面 海滨 码头 海浪 洱海 海景 港口 甲板 海洋 海港 海湾 …湾 浪花 波涛"],
    [{ setting: "sea", costume: "dress", land: ["sea", "sand"] }, "海滩 沙滩"],
    [{ setting: "sea", costume: "dress", land: ["sea", "sand", "palms"] }, "海岛 岛 小岛 …岛 热带海滩 椰林 马尔代夫 三亚"],
    [{ setting: "sea", land: ["lighthouse"] }, "灯塔 …灯塔"],
    [{ setting: "snow", mood: "snow", costume: "knit", land: ["snowfield"] }, "雪地 雪原 滑雪场 冰面 冰雪世界 雪国"],
    [{ setting: "snow", costume: "knit", land: ["snowy", "snowfield"] }, "冰川 冰山"],
    [{ setting: "snow", costume: "knit", land: ["snowy"] }, "雪山 …雪山 雪峰 珠穆朗玛峰 珠峰 阿尔卑斯山 喜马拉雅"],
    [{ setting: "snow", mood: "snow", costume: "knit", land: ["snowy", "snowfield", "sea"] }, "南极 北极"],
    [{ setting: "forest", land: ["bamboo"] }, "竹林 竹海"],
    [{ setting: "woods", land: ["leafy"] }, "果园 森林 树林 林间 …林 林子 丛林 林中 …森林 密林 雨林"],
    [{ setting: "desert", land: ["dunes"] }, "沙漠 大漠孤烟 沙丘 大漠 戈壁 敦煌 撒哈拉 …沙漠"],
    [{ setting: "desert", land: ["dunes", "palms", "lake"] }, "绿洲"],
    [{ setting: "desert", land: ["mesa"] }, "丹霞 大峡谷 雅丹 荒野 荒原"],
    [{ setting: "mountains", land: ["clouds"] }, "云海 …云海"],
    [{ setting: "garden", land: ["pavilion", "lake", "cherry"] }, "园林 …园林 江南 苏州园林"],
    [{ setting: "garden", land: ["flowers", "pavilion"] }, "花园 …花园 园子"],
    [{ setting: "garden", land: ["cabin", "path", "leafy"] }, "古宅 老宅 大宅 …老宅 宅子 宅院 庭院 院子 小院 …院子 …小院 后院 四合院 院落"],
    [{ setting: "woods", land: ["leafy", "path"] }, "林荫道 …荫道 林荫小道"],
    [{ setting: "garden", land: ["pavilion", "lake"] }, "湖心亭"],
    [{ setting: "meadow", costume: "dress", land: ["meadow"] }, "草甸 高山草甸 草原 草地 草坪 草坡 芦苇荡 芦苇 芦苇丛 赛道 草丛 广场 花坛 停机坪 葡萄园 …草地 …草坪 …草原 公园 动物园 田野 田园 操场 球场 …球场 校门 校门口 校园 体育场 露营地 田里 牧场 原野 山野 跑道 郊外"],
    [{ setting: "meadow", costume: "dress", land: ["village"] }, "乡村 农村 村庄 村口 村子 …村 山村 小村庄 村落 …村庄"],
    [{ setting: "meadow", costume: "dress", land: ["wheat"] }, "麦田 麦浪 …麦田 金色麦浪 稻浪"],
    [{ setting: "meadow", land: ["rice"] }, "稻田 …稻田 水田"],
    [{ setting: "meadow", land: ["windmill"] }, "风车 …风车"],
    [{ setting: "garden", land: ["pavilion"] }, "亭子 凉亭 …亭 楼阁 亭台楼阁 亭台"],
    [{ setting: "lotus", land: ["lotus"] }, "荷塘 池塘 莲池 莲花池 荷花池 锦鲤池 鱼池"],
    [{ setting: "mountains", land: ["boats"] }, "一叶扁舟 扁舟 渔舟 渔火"],
    [{ setting: "lotus", land: ["lotus"], mood: "night" }, "荷塘月色"],
    [{ setting: "terraces", land: ["terraces"] }, "梯田 …梯田"],
    [{ setting: "terraces", land: ["tea"] }, "茶山 茶园 茶田"],
    [{ setting: "plum", land: ["plum"] }, "梅林"],
    [{ setting: "palace", land: ["palace"] }, "角楼 钟楼 鼓楼 箭楼 天坛 皇宫 宫殿 宫 故宫 宫廷 长安 大唐 城墙 大殿 朝堂 紫禁城 寺庙 …寺 古建筑 客栈 古楼 城楼 宫里 宫中"],
    [{ setting: "mountains", land: ["longWall"] }, "长城 万里长城"],
    [{ setting: "street", mood: "neon" }, "夜市 霓虹灯 霓虹 酒吧街"],
    [{ setting: "alley", mood: "rain", weather: "rain" }, "雨巷 江南雨巷 江南烟雨巷"],
    [{ setting: "street", thing: "toy 🥬" }, "菜市场 菜场 菜摊 农贸市场"],
    [{ setting: "street", thing: "toy 🍎" }, "水果摊 水果店"],
    [{ setting: "city", land: ["city"] }, "吉林 城 城市 工地 都市 大厦 高楼 摩天楼 写字楼 天台 天际线 楼顶 屋顶 房顶 大楼 …楼 小区 上海 北京 纽约 …市 楼下 东京 香港 深圳 广州 重庆"],
    [{ setting: "city", land: ["city", "green"] }, "山城"],
    [{ setting: "city", land: ["city", "river"] }, "外滩 维多利亚港 陆家嘴"],
    [{ setting: "hut", land: ["cabin"] }, "农家 农家院 老屋 木屋 小木屋 小屋 …木屋 …小屋 木房子"],
    [{ setting: "hut", land: ["village"] }, "苗寨 村寨 寨子 …寨"],
    [{ setting: "watertown", land: ["oldTown", "boats"] }, "乌篷船 摇橹船"],
    [{ setting: "watertown", land: ["oldTown"] }, "小桥流水 白墙黑瓦 粉墙黛瓦 白墙黛瓦 乌镇 周庄 水乡 古镇 古城 …古城 …古镇 威尼斯 …水乡 水城"],
    [{ setting: "watertown", land: ["village"] }, "小镇 …镇"],
    [{ setting: "watertown", land: ["bridge"] }, "…桥 桥头 断桥 石桥 小桥 拱桥 石拱桥"],
    [{ setting: "room", room: "office", costume: "shirt" }, "办公室 会议室 公司 …公司 工位 电梯 大堂 办公桌 …办公室"],
    [{ setting: "room", room: "gym", costume: "sport" }, "健身房 …健身房 瑜伽馆"],
    [{ setting: "room", room: "window" }, "窗 窗边 窗前 窗台 窗户 阳台 窗台上 飘窗"],
    [{}, "…坊 工厂 车间 流水线 战场 火场 地下通道 温泉 天安门 兵马俑 东方明珠 鸟巢 …桥洞 监狱 墓地 隧道 矿井"],
  ],
  hour: [
    ...each("mood", {
      dawn: "清晨 天刚亮 早晨 日出 凌晨 破晓 拂晓 早上 天亮 晨光 晨曦 朝阳 一早 晨 朝霞 黎明 大清早", day: "雨后 太阳 大太阳 白天 中午 正午 上午 下午 午后 晴天 阳光 日光 晴 晴朗 蓝天 白云 明媚 艳阳 烈日", golden: "夕阳 日落 落日 余晖 金色阳光 夕阳西下 斜阳 逆光",
      dusk: "黄昏 晚霞 傍晚 暮色 暮光 日暮", night: "…夜 天黑 入夜 夜幕降临 夜晚 晚上 深夜 夜里 夜空 月光 月亮 明月 圆月 夜色 月下 …月夜 午夜 半夜 月夜 满月 黑夜 夜间 弯月 月色", neon: "赛博朋克 赛博 霓虹夜景", lamp: "灯光 暖光 烛光 灯火 暖黄 …灯光",
      studio: "纯色 白底 蓝底 红底 灰底",
    }),
    [{ mood: "day", land: ["snowfield"] }, "雪后 雪霁"],
    [{ mood: "night", land: ["stars"] }, "星空 …星空 星星 星星满天 满天星星 满天星 漫天星光 繁星 星光 银河 星河 星夜"],
    [{ land: ["balloons"] }, "热气球"],
    [{ mood: "night", land: ["aurora"] }, "极光 北极光 …极光"],
  ],
  season: [
    [{ mood: "day", costume: "dress" }, "春天 春日 春 春季 夏天 夏日 夏 夏季 盛夏 初夏 初春"],
    [{ setting: "autumn", mood: "golden", costume: "coat", land: ["autumn"] }, "秋色 秋景 秋天 秋日 秋 秋季 深秋 金秋 初秋"],
    [{ setting: "snow", mood: "snow", costume: "knit", land: ["snowfield"] }, "冬天 冬日 冬 冬季 寒冬 初冬 腊月 隆冬"],
  ],
  weather: [
    ...each("weather", {
      petals: "花瓣 落花 花瓣雨 落英", steam: "热气 蒸汽 白雾 香气 炊烟 热气腾腾 白烟", fireflies: "萤火 萤火虫 光点", sparks: "火光 火焰 火花 火把 烟火", confetti: "彩带 彩纸 气球",
    }),
    [{ mood: "rain", weather: "rain" }, "…雨 下雨 雨中 雨水 雨夜 雨天 雨里 淋雨 雨滴 雷雨 烟雨"],
    [{ mood: "night", weather: "snow", setting: "snow", costume: "knit", land: ["snowfield"] }, "雪夜"],
    [{ mood: "snow", weather: "snow", setting: "snow", costume: "knit", land: ["snowfield"] }, "…雪 下雪 雪花 雪中 飘雪 雪里 风雪 雪天 雪景 白雪 冰雪 雪"],
    [{ mood: "mist", land: ["fog"] }, "…雾 薄雾 雾气 云雾 烟雾 雾霭 雾蒙蒙 水雾 晨雾 云雾缭绕"],
    [{ weather: "sparks", mood: "night", land: ["fireworks"] }, "烟花 放烟花 烟花秀 焰火"],
    [{}, "风 微风 寒风 大风 晚风 海风 春风 秋风 …狂风 雷声 台风"],
  ],
  occasion: [
    ...each("thing", {
      "toy 🎂": "生日 生日会 周岁 生日派对 百日宴", zongzi: "端午 端午节", bouquet: "情人节 七夕 母亲节 教师节 妇女节 三八节", "toy 👔": "父亲节", "toy 🎁": "开业 周年 周年庆 双十一 双11 618 大促 促销 店庆 年会 年货",
    }),
    [{ costume: "suit" }, "面试 招聘 招募 招新 招生 培训 讲座 沙龙 论坛"],
    [{ costume: "sport" }, "运动会 马拉松"],
    [{ people: ["woman", "man"], setting: "garden", costume: "gown" }, "婚礼 结婚 婚宴 订婚 结婚纪念日 婚庆"],
    [{ setting: "lanterns", mood: "night" }, "春节 新年 元宵 元宵节 灯会 孔明灯 天灯 除夕 过年 庙会 元旦"],
    [{ thing: "toy 🥮", mood: "night" }, "中秋 中秋节"],
    [{ thing: "toy 🎄", mood: "snow" }, "圣诞 圣诞节"],
    [{ setting: "palace", land: ["palace", "fireworks"], mood: "night" }, "国庆 国庆节"],
    [{ land: ["willows"], weather: "rain" }, "清明 清明节 谷雨"],
    [{ headwear: "mortarboard", costume: "tee" }, "高考 中考 考研 毕业 毕业季 毕业典礼 开学 开学季"],
    [{ thing: "toy 🎤", costume: "dress", setting: "stage" }, "音乐节 晚会 歌会"],
    [{}, "…节 儿童节 重阳节 搬家 离别"],
  ],
  clothing: [
    ...each("costume", {
      apron: "围裙", qipao: "旗袍", blazer: "西装外套 休闲西装", shirt: "睡衣 衬衫 白衬衫 衬衣 T恤衫 …衬衫", doctor: "白大褂", sport: "运动服 运动装 瑜伽服 球衣 运动衣", coat: "大衣 风衣 夹克 外套 …大衣 皮衣 呢子大衣 羽绒服 棉袄",
      hoodie: "卫衣 连帽衫", dress: "…裙 裙子 连衣裙 长裙 白裙 …长裙 裙摆", tee: "T恤 短袖 校服 背带裤 牛仔裤 牛仔服 …裤 裤子", festival: "民族 民族服饰 少数民族",
    }),
    ...each("headwear", {
      silver: "银冠 银饰", fur: "皮帽", blossoms: "簪花", turban: "头帕", phoenix: "凤冠", bamboo: "斗笠", official: "乌纱", veil: "头纱", straw: "草帽 …草帽", beret: "贝雷帽", beanie: "毛线帽 针织帽",
      cap: "鸭舌帽 棒球帽 帽子 …帽", mortarboard: "学士帽 学士服", chef: "厨师帽", crown: "皇冠 王冠 …皇冠", visor: "面罩", helmet: "头盔", hardhat: "安全帽", party: "生日帽 派对帽", antlers: "鹿角",
      wreath: "花环 花冠",
    }),
    [{ costume: "armour", outfit: "cape" }, "铠甲 盔甲 …甲 战甲 机甲"],
    [{ costume: "cloak", outfit: "cape" }, "斗篷 披风 龙袍 红斗篷"],
    [{ costume: "hanfu", outfit: "brocade" }, "汉服 襦裙 …襦裙 马面裙 和服 古装 唐装 新年装 …袍"],
    [{ costume: "hanfu", headwear: "phoenix" }, "秀禾服 凤冠霞帔 中式婚服 中式嫁衣 嫁衣"],
    [{ costume: "gown", outfit: "suit" }, "婚纱 礼服 晚礼服"],
    [{ costume: "suit", outfit: "suit" }, "西装 正装 职业装 制服 燕尾服 形象照"],
    [{ costume: "spacesuit", headwear: "visor" }, "宇航服 太空服"],
    [{ costume: "coat", outfit: "raincoat" }, "雨衣"],
    [{ costume: "knit", outfit: "jumper" }, "毛衣 针织衫 …毛衣 开衫"],
    [{ costume: "knit", outfit: "scarf" }, "围巾"],
    [{ costume: "festival", headwear: "silver" }, "苗族"],
    [{ costume: "robe", headwear: "fur" }, "藏族"],
    [{ costume: "robe", headwear: "beads" }, "蒙古族"],
    [{ costume: "sarong", headwear: "blossoms" }, "傣族"],
    [{ costume: "waistcoat", headwear: "turban" }, "彝族"],
    [{ costume: "waistcoat", headwear: "doppa" }, "维吾尔 维吾尔族 新疆 小花帽"],
    [{ outfit: "bell" }, "铃铛"],
    [{ outfit: "bow" }, "领结 蝴蝶结"],
    [{ outfit: "shades", glasses: "dark" }, "墨镜 太阳镜 太阳眼镜"],
    [{ glasses: "mask" }, "口罩"],
    [{ glasses: true }, "眼镜 …镜 …眼镜 金丝眼镜"],
    [{ isPlain: true }, "衣服 服装 服饰 上衣 单品 平铺 女装 男装 童装 时装 新装 新衣 新衣服"],
    [{}, "…衣 …服 手套 袜子"],
  ],
  hair: [
    ...each("hair", {
      bob: "短发 …短发 齐肩发", long: "长发 …长发 直发 黑长直 长直发 头发 秀发 发丝 …发", curls: "卷发 羊毛卷 大波浪 …卷发", twins: "双马尾", ponytail: "马尾 马尾辫", bun: "丸子头 盘发 发髻", bangs: "刘海",
      braids: "辫子 …辫 麻花辫",
    }),
    [{ beard: 1 }, "胡子 …胡 胡茬 小胡子 络腮胡"],
    [{ beard: 2 }, "白胡子 长胡子 大胡子 胡须 长须"],
  ],
  colour: [
    [{ tint: 70 }, "米色 棕色 驼色 杏色 奶油色 咖啡色 奶油 米白 米白色 卡其色 原木"],
    [{ tint: 25 }, "…红 酒红色 红色 …红色 大红"],
    [{ tint: 55 }, "橙 橙色 橘色 …橙色 橘黄色"],
    [{ tint: 85 }, "黄 黄色 金色 …黄色 …金色 金 金黄 金黄色 鹅黄"],
    [{ tint: 155 }, "绿 绿色 青色 …绿色 青 墨绿 …绿 薄荷"],
    [{ tint: 250 }, "蓝 蓝色 …蓝色 …蓝 青花"],
    [{ tint: 300 }, "紫 紫色 …紫色 …紫"],
    [{ tint: 5 }, "粉 粉色 …粉色 粉嫩 粉红 粉红色 少女粉"],
    [{ tint: "white" }, "白 白色 纯白 …白色 洁白 雪白"],
    [{ tint: "black" }, "黑 黑色 …黑色 深色 暗色"],
    [{ tint: "grey" }, "灰 灰色 银色 …灰色 银 …银色"],
    [{}, "…色 五彩 彩色 色彩 透明"],
  ],
  act: [
    ...each("play", {
      cheer: "庆祝", twirl: "旋转 转圈 转了一圈 飞扬", welcome: "张开 迎接 欢迎 张开双臂", talk: "说 说话 问 说道 道 答 喊道 问道 做游戏",
    }),
    ...each("thing", {
      "toy 🚬": "抽 抽烟 吸烟", "toy 🪥": "刷牙", bamboo: "吃竹子 啃竹子 吃竹笋 吃竹叶", thermos: "喝水", "toy 🍷": "独酌 饮酒 品酒 喝酒",
    }, { pose: "bite" }),
    ...each("thing", {
      tea: "泡茶 沏茶 煮茶 围炉煮茶 喝茶 品茶 喝下午茶 下午茶", chess: "下棋 下象棋 下围棋", "toy 🀄": "打麻将 搓麻将", "toy 🃏": "打牌 打扑克 斗地主",
    }, { pose: "meet" }),
    ...each("thing", {
      coffee: "拉花 冲咖啡 做咖啡 磨咖啡 煮咖啡 手冲咖啡", "toy 🔪": "切菜 切 切开", "toy 🥟": "包饺子 擀饺子皮 擀皮 包馄饨", "toy 🔨": "雕刻 木雕 刨木头 修鞋", "toy 🏺": "做陶艺 拉坯 做陶瓷",
    }, { pose: "craft" }),
    ...each("thing", {
      "toy 🏸": "打羽毛球", "toy 🎾": "打网球", "toy 🏓": "打乒乓球", "toy 🔨": "打铁",
    }, { pose: "swing" }),
    ...each("pose", {
      raise: "指挥 指挥交通 举手 举起手 击掌 抛学士帽 扔学士帽 抛帽子 扔帽子 挥拳 伸懒腰 加油 加油打气 摸高", salute: "敬礼 行军礼", clap: "鼓掌 拍手", despair: "崩溃 抱头 捂脸 抓狂 头疼 头痛", kick: "踢腿 踢", carry: "搬 搬着 搬运 抬 抬着",
      rock: "荡秋千 坐秋千 秋千", board: "滑滑板 玩滑板", embrace: "拥抱 相拥 依偎 相拥而泣 抱住 抱在一起 紧紧相拥", kiss: "亲吻 接吻 拥吻 亲 亲亲 吻 亲了", join: "牵手 手牵手 手拉手 牵着手 挽着 牵着 扶 扶着 搀扶 搀着 手挽手",
      aside: "等 等着 等待 等候 侧脸 侧颜 侧影 侧身 侧面", away: "背影 背对", upward: "仰望 抬头 仰头 仰视 望 看着天", lowered: "低头 垂眸 哭 流泪 叹气 沉默 难过 哭泣 低下头 落泪", think: "托腮 沉思 思考 发呆 想 犹豫 琢磨",
      crossed: "抱臂 双手抱胸", meditate: "打坐 冥想 盘腿 盘腿坐 盘腿坐着", sit: "坐 坐着 坐下 坐在 围坐 端坐 围着", squat: "蹲 蹲着 蹲下 蹲在", hug: "哄 哄着 抱 抱着 抱起 搂 搂着 怀抱 抱紧", swing: "挥拍 接球 发球",
      bite: "吃 吃着 喝 喝着 尝 品尝 啃 啃着 咬 咬着 舔 舔着 品 闻 闻着 嗅 偷吃", cook: "烤 炒 煎 炸 烤着 炒着", give: "送来 送 送给 递给 颁奖 交给 分给 倒 倒上", feed: "喂 喂食 喂养", craft: "做 制作 亲手做 裱花 包 包着",
      wash: "洗衣服 洗菜", hip: "叉腰", point: "指着 指向 指 指路", pray: "许愿 祈祷 祈福 上香 烧香 拜佛 双手合十 合十", skate: "滑冰 溜冰 轮滑 滑旱冰",
    }),
    [{ thing: "phone" }, "玩手机 刷手机 刷短视频 扫码 看手机"],
    [{ thing: "toy 🎸" }, "弹尤克里里 弹电吉他 弹吉他 弹着吉他 弹起吉他"],
    [{ pose: "dance", dance: "sway" }, "…舞 跳舞 起舞 舞蹈 热舞 跳 翩翩起舞 共舞 跳起舞 跳广场舞"],
    [{ pose: "ballet", dance: "sway", costume: "dress" }, "芭蕾 芭蕾舞 跳芭蕾"],
    [{ pose: "leap", play: "cheer" }, "跃出 跳出 欢呼 雀跃 跳跃 跳起 跃起 蹦 蹦蹦跳跳 跳起来"],
    [{ pose: "lunge", play: "fight", thing: "sword" }, "舞剑 拔剑 挥剑 练剑 持剑 比剑 执剑 对决 决斗"],
    [{ pose: "lunge", play: "fight" }, "打斗 出拳 格斗 战斗 比武 打拳 练武 太极 太极拳 打太极 打太极拳 武术 练功 拳击 打拳击"],
    [{ pose: "stretch", costume: "sport" }, "瑜伽 做瑜伽 练瑜伽 练习瑜伽 拉伸 压腿 健身操 做操"],
    [{ pose: "toast", thing: "toy 🥂" }, "干杯 碰杯 举杯 敬酒"],
    [{ pose: "call", thing: "toy 🪮" }, "梳头 扎头发 梳 梳着 梳头发 扎辫子 编辫子"],
    [{ pose: "give", thing: "toy 🎤" }, "采访"],
    [{ pose: "skip", thing: "rope" }, "跳绳"],
    [{ pose: "hug", animal: "cat" }, "撸猫"],
    [{ pose: "squat", thing: "toy 🔧" }, "修 修理 维修 修车"],
    [{ pose: "heart", smile: 1 }, "比心 比爱心 比耶 比赞"],
    [{ sleeps: true, lies: true }, "睡 睡觉 睡着 熟睡 入睡 打盹 小憩 午睡 打瞌睡 安睡 沉睡 酣睡 睡懒觉 打呼噜 午休 呼呼大睡 睡大觉 酣然入睡"],
    [{ lies: true, isPlain: true, setting: "garden", mood: "day" }, "晒太阳"],
    [{ lies: true, pose: "lie" }, "打滚 趴 趴着 趴在 躺 躺着 躺在 卧 卧着 蜷缩 蜷 趴下 躺下 窝在 蜷成"],
    [{ pose: "glance", play: "turn" }, "回头 回眸 转头 转身 转过身 回过头 回眸一笑 蓦然回首 回首"],
    [{ pose: "upward", setting: "mountains" }, "登高 登高望远"],
    [{ setting: "room", room: "carriage" }, "挤地铁 坐地铁"],
    [{ pose: "drive", thing: "car" }, "开车 自驾 驾车 驾驶 自驾游 兜风"],
    [{ pose: "row", thing: "toy 🛶" }, "划船 泛舟 撑船 划龙舟 赛龙舟 龙舟赛"],
    [{ pose: "lift", thing: "toy 🏀" }, "打篮球 打球 投篮 灌篮 扣篮"],
    [{ pose: "kick", thing: "toy ⚽" }, "踢足球 踢球"],
    [{ pose: "wave", thing: "toy 🪁" }, "放风筝"],
    [{ pose: "fish", thing: "rod" }, "钓鱼 垂钓"],
    [{ pose: "read", thing: "book" }, "看书 读书 阅读 读 翻书 看小说 学习 复习 备考 挑灯夜读 温习 朗读 背诵 背书 讲绘本 看绘本"],
    [{ pose: "type", thing: "laptop" }, "打字 敲键盘 办公 敲代码 写代码 编程 上网 加班 剪辑 剪视频 上网课 远程办公 写论文 写方案"],
    [{ pose: "write", thing: "brush" }, "写 写字 写信 写作业 做作业 做题 签字 签名 签合同 记笔记 批改作业 批阅 批改 考试 写日记 写毛笔字 写书法 练字 练书法 写春联"],
    [{ pose: "paint", thing: "brush" }, "画画 作画 绘画 写生 画油画 画国画 画水墨画 画肖像"],
    [{ pose: "dine", thing: "toy 🍚" }, "吃饭 用餐 就餐 聚餐 吃早餐 吃早饭 吃午饭 吃晚饭 吃年夜饭 吃团圆饭 共进晚餐"],
    [{ pose: "dine", thing: "toy 🍲" }, "吃火锅 涮火锅"],
    [{ pose: "cook", thing: "toy 🍳" }, "做饭 做菜 炒菜 烹饪 下厨 煮饭 烧菜 颠勺 炒锅"],
    [{ pose: "cook", thing: "toy 🍲" }, "熬药 煎药 熬粥 煮粥 煮 煮面 煮汤 熬 熬制 熬汤 炖 炖汤 蒸 煲汤"],
    [{ pose: "water", thing: "can" }, "浇花 浇水 浇菜"],
    [{ pose: "give", thing: "bouquet" }, "送花 献花"],
    [{ pose: "sit", thing: "sofa" }, "看电视 看电影 看球赛 追剧"],
    [{ pose: "give", thing: "tea" }, "倒茶 敬茶 端茶"],
    [{ pose: "squat", thing: "toy 🌱" }, "种树 植树 插秧 种菜 播种 种地"],
    [{ pose: "sweep", thing: "toy 🧹" }, "扫 清扫 打扫 扫雪 扫地 拖地 打扫卫生 大扫除"],
    [{ pose: "call", thing: "phone" }, "打电话 接电话 通话"],
    [{ pose: "selfie", thing: "phone" }, "自拍"],
    [{ pose: "shoot", thing: "toy 📷" }, "拍照 拍照片 按快门"],
    [{ pose: "wave", play: "greet" }, "挥手 招手 招呼客人 招呼 打招呼 告别 挥舞 再见 喊"],
    [{ pose: "clasp", play: "bow" }, "行礼 鞠躬 作揖 拱手 抱拳 道歉 赔罪 拜年"],
    [{ pose: "kneel", play: "bow" }, "跪 下跪 跪在 跪着 单膝跪地"],
    [{ pose: "kneel", thing: "toy 💍" }, "求婚"],
    [{ pose: "run", play: "stride" }, "冲出 冲进 跑出 跑进 冲向 跑向 跑 奔跑 追 冲 跑步 追逐 奔 狂奔 飞奔 慢跑 奔腾 奔驰 飞驰 疾驰 驰骋 跑过 跑来 冲刺 冲锋 逃跑 赛跑 晨跑 夜跑"],
    [{ pose: "walk", play: "stride" }, "上马 下马 立马 刹车 停车 上车 下车 下山 上山 登山 爬山 走 散步 漫步 走来 走去 走过 前行 行走 走进 走出 赶路 穿过 穿行 走向 逛 行驶 驶过 驶 开过 溜达 穿越 潜行 赶 赶着 赶海 徒步"],
    [{ pose: "walk", play: "stride", animal: "dog" }, "遛狗 溜狗"],
    [{ pose: "walk", play: "stride", thing: "toy 🛍" }, "逛街 购物"],
    [{ pose: "swim", costume: "sport", setting: "sea" }, "游泳 戏水 玩水"],
    [{ pose: "ski", costume: "coat", setting: "snow", mood: "snow" }, "滑雪"],
    [{ pose: "surf", costume: "sport", setting: "sea" }, "冲浪"],
    [{ play: "sing", pose: "sing", thing: "toy 🎤" }, "唱歌 歌唱 唱 演唱 高歌 弹唱 唱着歌"],
    [{ play: "offer", pose: "show" }, "展示 推荐 介绍 递 带货 手持 捧 拿 端 举 拿起 拿出 拿着 捧着 端着 举起 提 提着 拎 拎着 拖 拖着 握 握着 握住 攥 攥着 撑 撑着 打着 叼 叼着 掏出 抽出 摘 剪 采 捡 采起 捡起 拄 拄着 背 背着 扛 扛着"],
    [{ pose: "speak", play: "talk" }, "指导 讲学 讲 讲述 讲解 直播 主持 演讲 配音 播音 讲故事 讲题 上课 讲课 吆喝 叫卖 卖 汇报 述职 发言"],
    [{ pose: "chat", play: "talk" }, "聊天 交谈 开会 辩论 吵架 讨论 商量 开会讨论 谈判 握手 谈心 把脉 聊着天 说笑 有说有笑 面试 相亲 约会"],
    [{ mood: "night" }, "赏月"],
    [{ isAfloat: true }, "漂浮 悬浮 飘浮"],
    [{ thing: "zither", pose: "pluck" }, "弹古筝 弹奏古筝 弹古琴 弹奏古琴 抚琴 抚古琴 弹筝 奏琴"],
    [{ thing: "piano", pose: "play" }, "弹钢琴 弹琴 练琴 弹起钢琴 弹着钢琴"],
    [{ thing: "dumbbell", pose: "lift", costume: "sport" }, "举重 举铁 撸铁 举哑铃"],
    // A thing alone would only stand for it.
    [{}, "打雪仗 玩雪 捉迷藏 抓 捉 踩水 玩沙子 倒进 倒入 开门 关门 脱下 做实验 抛 扔 卖唱 洗澡 泡澡 洗脸 洗手 洗头 看牙 拔牙 砌墙 盖房 揉面 和面 烧陶瓷 摘菜 择菜 做手术 挑水 输液 喂饭 擦鞋 洗车 洗碗"],
    [{ isPlain: true }, `探店 诱人 迷人 动人 感人 惊人 歪 歪着 歪头 歪着头 探 探出 探出头 采蜜 演奏 回答 回答问题 提问 告白 奔月 敬老 要 切成 四溅 飞溅 扎 扎着 装盘 切片 涅槃 排队 光脚 赤脚 进球 开着 踮脚 踮起脚 分享 散落 留 留着 蓄 成 围成 手捧 上市 上新 系 系着 独立 保持 听见 听到 滴落 遇到 碰到 试 串 翻 翻着 交 回国 出门 进门 是 起来 站 站着 站在 站立 放 放着 放在 摆 摆着 摆放 摆满 摆在 堆满 有 带 带着 穿 穿着 身穿 身着 戴 戴着 头戴 佩戴 披 披着 看 看着 看向 看见 看到 盯着 观看 欣赏 赏 来 来到 去 到 过 回 回家 出 出来
      出去 进 用 铺 铺满 挂 挂着 挂满 开 盛开 开满 绽放 照 照进 照进来 照在 洒 洒在 洒满 映 映照 倒映 充满 环绕 围绕 围 围在 飘 飘落 飘着 落 落下 吹 吹过 吹着 靠 靠着 靠在 倚 停 停着 停在 面对 对着 陪 陪着
      陪伴 准备 开始 正在 学 躲 躲在 藏 藏在 摸 抚摸 打开 看护 归来 返航 出海 归 收集 寻找 找 受伤 挑选 选 买 牵 拉着 表白 乘凉 接机 听 飞舞 飘舞 舞动 挥汗如雨 摘下 摇 摇尾巴 吃草 冒着热气 撒 撒着 包装 刚出生 发现 遇见 探险 探索 观察 保护 救 救援 听讲 认真听讲 升起 升起来 醒 睡醒 刚睡醒 醒来 适合 望向 远望 垂下 晃动 轻晃 覆盖 勾边 束起 挽起 盘起 展开 延伸 占满 居中 悬 悬在 缀着 铺开 过渡 叠着 映着 映入 堆 照顾 照料 丰收 整理 收拾 张望 盼 盼望 盼着 推 推着 惊叹 辅导 守望 立于 立在 立 搬进 插 挥 从军 出征 回头率 迎客 接待 服务 打卡 南飞 逗 工作 上班 下班 生活 享受 感受 爱 喜欢 合影 合照 合影留念 留念 见面 相遇 相伴 放松 休息 度假 玩 玩耍 嬉戏 忙碌 忙 打工 创业  教 接 带领 露出 流露 散发 冒着 冒 飘出 装 装满 装着 写着 发光
      发亮 闪烁 闪耀 亮 亮着 点亮 照亮 照耀 点 点着 生长 长满 长 坐落 流 流淌 流过 映衬 点缀 搭配 穿插 拍摄 拍 特色 刚出炉 出炉 放学 上学 营业 经营 团圆 团聚 聚会  聚  散 当 成为 叫 变 变成 刚 想要 作 做成 有点 没
      送到 哈哈大笑 对视 相视 比赛 参加 训练 练习 表演 演出 出发 路过 经过 守护 守着 陪玩 感谢 祝福 祝 迎 迎着 背靠 面向 朝着 显得 露 住 住在 热爱 努力 奋斗 打扮 穿搭 回望 眺望 遥望 远眺 俯视`],
  ],
  feeling: [
    [{ smile: 1 }, "开心 快乐 幸福 高兴 欢乐 喜悦 笑 微笑 大笑 笑容 灿烂 可爱 甜美 活泼 热情 兴奋 激动 欢快 喜庆 甜蜜 笑着 热闹"],
    [{ smile: 0.5 }, "无辜 感动 温柔 温暖 治愈 宁静 安静 平静 优雅 浪漫 温馨 恬静 悠闲 慵懒 自信 亲切 唯美 惬意 清新"],
    [{ smile: 0.1 }, "孤独 忧郁 悲伤 伤感 忧伤 冷漠 高冷 冷酷 严肃 坚定 霸气 冷静 沉稳 愤怒 生气 神秘 恐怖 紧张 寂寞 凄凉 失落 委屈 冷艳 害怕 愣住 愣住了 呆住 怔住 哽咽 哭泣 流泪 落泪"],
  ],
  view: [
    ...each("shot", {
      face: "大特写 脸部特写 面部特写", close: "特写 头像 妆容", half: "半身 半身照 近景 半身像 上半身", full: "全身 全身照 中景 走秀 穿搭 全身像", far: "远景 全景 大远景 航拍 俯瞰 鸟瞰 广角",
    }),
  ],
  style: [
    ...each("look", {
      wash: "水彩 水彩画", crayon: "绘本 蜡笔 蜡笔画 儿童画 儿童绘本", clay: "黏土 粘土", flat: "扁平 扁平化 矢量", anime: "二次元 动漫 日漫",
    }),
    ...each("costume", {
      hanfu: "武侠 古风 国风 国潮 古代 江湖 仙侠风 古典 新中式", qipao: "民国 老上海", suit: "商务 职场", sport: "运动 健身", hoodie: "潮流 嘻哈 街舞",
    }),
    [{ look: "ink", style: "ink", setting: "mountains", mood: "mist" }, "水墨 水墨画 水墨风 国画 中国画"],
    [{ look: "wash", costume: "hanfu" }, "工笔 工笔画"],
    [{ look: "impasto", style: "oil" }, "厚涂 油画 油画风"],
    [{ look: "comic", style: "comic" }, "美漫"],
    [{ look: "meadow", style: "comic" }, "漫画 宫崎骏 吉卜力 漫画风"],
    [{ look: "photo", style: "film" }, "胶片 老照片 复古"],
    [{ look: "pixel", style: "pixel" }, "像素 像素风 像素画"],
    [{ look: "sketch", style: "sketch" }, "素描 线稿"],
    [{ look: "mono", style: "mono" }, "黑白 黑白照 黑白照片"],
  ],
  /** Shown standing there, nobody would be doing this. */
  feat: [
    [{ pose: "ride", play: "stride" }, "骑 骑着 骑上 骑在"],
    [{ pose: "ride", play: "stride", thing: "toy 🚲" }, "骑行 骑车 骑单车 骑自行车"],
    [{ pose: "ride", play: "stride", thing: "beast 🐎" }, "骑马 策马 策马奔腾"],
    [{ isAfloat: true, play: "stride" }, "飞 飞过 飞来 飞行 飞翔 翱翔 盘旋 游 游动 游过 游来 游来游去 升空 航行"],
    [{}, "潜水 攀岩 跳伞 弹 弹奏 拉琴 吹奏 拔河 倒立 打架 爬 喷火 驮着 扫墓 挤 让座 拥挤 吹泡泡 跳水 蹦极 骑大马"],
  ],
  body: [[{}, `脸 脸庞 脸颊 手 双手 手里 手中 手上 眼睛 …眼 眼 眼里 眼眶 嘴 嘴角 鼻子 耳朵 头 肩 肩膀 肩上 腿 脚 脚下 脚步 身体 身上 身后 身旁 身边 身影 肚子 左手 右手 小手 大手 怀里 怀中 皮肤 尾巴 爪子 毛 绒毛 毛发
      翅膀 牙齿 指尖 手指 掌心 心里 泪水 眼泪 泪 汗水 背后`]],
  /** What speaks of the picture itself, or of what nobody sees. */
  idea: [
    [{ isView: true, mood: "night" }, "夜景"],
    [{ land: ["mirror"] }, "倒影 水中倒影 镜面"],
    [{ land: ["path"] }, "小路 小径 公路 …公路 山路 乡间小路 道路 …路 马路 大道 …大道"],
    [{ isView: true }, "无人 空无一人 风景 景色 壁纸 美景 风光"],
    [{ isStrong: true }, "肌肉 增肌 健美 腹肌"],
    [{ isCrystal: true }, "水晶 琉璃"],
    [{ isAside: true }, "留白"],
    [{}, `图 图片 家政 巅 之巅 魔法 魔幻 奇幻 梦幻 木质 皮质 营养 圆脸 鬃毛 丝绒 绒布 绸缎 倒计时 花边 蒸汽朋克 班 …班 …课 课程 红火 水波纹 波纹 复古风格 简约风格 私教 大吉 钜惠 特惠 优惠 折扣 打折 满减 秒杀 福利 新品 爆款 首发 限时 会员 团购 靠窗 电商 小红书 公众号 抖音 淘宝 头图 对象 现象 印象 景象 气象 抽象 想象 米其林 微距 车窗 烤炉 脚印 足迹 果肉 竹影 表带 皮表带 外壳 瓶身 杯身 机身 照片 …照 插画 海报 …海报 封面 画面 镜头 场景 背景 风格 …风 …式 氛围 光线 光影 光 光晕 构图 主体 主题 标题 文字 字 字体 文案 细节 质感 感觉 …感 色调 …调 画风 作品 视频
      短片 …片 …剧 …动画 广告 宣传 品牌 产品 商品 主图 效果 比例 画质 高清 超清 分辨率 镜头感 自然 天空 天上 空气 大自然 水 火 石头 土 地面 水面 世界 生活 日常 故事 传说 童话 爱情 时光 岁月
      记忆 梦 梦境 未来 科技 科幻 …力 …性 …度 …味 …意 美 瞬间 时刻 一天 周末 节日 假期 春游 秋游 郊游 时代 年代 季节 时间 东西 事 事情 样子 状态 方向 上空 远处 远方 近处 上方 下方 前方 后方 中央 中间 旁边
      面容 大大的 浓墨 重笔 字画 红纸 金字 烫金 高端 高级 高档 精致 奢华 简约 极简 现代 时尚 复古风 摄影 披肩 留出 渲染 现代化 超高清 双重曝光 目光 呼吸 姓氏 祥云 书法 书法字 毛笔书写 印章 宣纸 浮雕 金边 圆框 边框 朋友圈 配图 主题曲 冷光 高峰 晚高峰 早高峰 搞笑 早安 晚安 睡前 睡前故事 面前 眼前 跟前 四周 周围 边 角落 前景 后景 中心 左侧 右侧 前面 后面 里面 外面 底部 顶部 新品 新款 爆款 同款 旧款 部分 电影 人间 世间 民间 时间 一盏盏 产品设计 设计 窗外 现场 …图 声音
      …声 音乐 …曲 歌 歌曲 旋律 名字 国家 大家庭 手工 功夫 工夫 人生 青春 梦想 回忆 思念 心 心情 情绪 眼神 表情 姿势 姿态 动作 造型 形象 …形 参考 参考照 拼贴 补充 描述 创建 …状 头顶 全国 模样 气质 气息 …气
      诗意 禅意 影子 轮廓 线条 图案 花纹 纹理 材质 空间 元素`],
  ],
};

/** Words as they stand, and by how they end. */
const whole = new Map<string, Meaning>();
const endings = new Map<string, Meaning>();
const kinds = Object.keys(entries) as Kind[];
const told = kinds.flatMap((kind) =>
  entries[kind].map(([draws, words]) => ({ kind, draws, words })),
);
for (const { kind, draws, words } of [...told, ...toyWords])
  for (const word of words.split(/\s+/).filter(Boolean))
    if (word.startsWith("…")) endings.set(word.slice(1), { kind, draws });
    else whole.set(word, { kind, draws });

/** Every word that a dictionary has to know, so that it is never cut in two. */
export const known = [...whole.keys(), ...endings.keys()].filter((word) => word.length > 1);

/** What a word means, or the end of one: "人" is anybody, but "病人" someone. */
export const meaningOf = (word: string, isEnd = false) =>
  isEnd ? (endings.get(word) ?? whole.get(word)) : (whole.get(word) ?? endings.get(word));

/** Where in a word the longest ending begins that tells what it is: "竹椅" is a chair. */
export function endingOf(word: string): number | undefined {
  const ends = (at: number) =>
    endings.has(word.slice(at)) || (at < word.length - 1 && whole.has(word.slice(at)));
  const at = [...word].findIndex((_, index) => index > 0 && ends(index));
  return at > 0 ? at : undefined;
}
