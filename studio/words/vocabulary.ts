import type { PoseName } from "../figures/poses";
import type { ThingName } from "../things/things";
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

/** The same for what a landscape has in it, and for several people. */
const among = <Part extends "land" | "people">(
  part: Part,
  others: Draws,
  ...rows: readonly (readonly [NonNullable<Draws[Part]>, string])[]
): Entries => rows.map(([own, words]) => [{ ...others, [part]: own }, words]);

/** What people do, and with what. */
const doing = (...rows: readonly (readonly [PoseName, ThingName, string])[]): Entries =>
  rows.map(([pose, thing, words]) => [{ pose, thing }, words]);

// biome-ignore format: one meaning a line
const entries: Record<Kind, Entries> = {
  person: [
    ...each("costume", { shirt: "销售 销售员 会计 财务 人事 研究生 博士生 同桌 房东 邻居 室友 客户", tee: "学生 学员 …学生 同学 高中生", gown: "新娘 新娘子", fairy: "仙女 仙子 嫦娥奔月 嫦娥 白骨精 神女 飞天 女仙 花仙子 天女 洛神 女鬼 九尾狐 狐仙", hanfu: "格格 龙女 尼姑 武则天 西施 貂蝉 王昭君 公主 白雪公主 贵妃 皇后 宫女 妃子 …妃 娘娘 王后 女王 女帝 丫鬟 婢女 侍女 花魁", }, { people: ["woman"] }),
    [{ people: ["woman"] }, "…女 女演员 女性 女士 夫人 贵妇 少妇 少奶奶 女郎 女生 女方 女孩 女孩子 女子 女人 美女 姑娘 少女 小姐 小姐姐 …姐 阿姨 姑姑 婶婶 婶子 …婶 伯母 岳母 嫂子 弟媳 前妻 未婚妻 空乘 导购 小姨 姨妈 舅妈 太太 妻子 老婆 儿媳 女友 女朋友 妈妈 …妈 母亲 妈咪 宝妈 辣妈 模特 博主 达人 网红 女神 摇滚歌手 主唱 美人 闺女 老板娘 舞者 歌手 伴娘 她 …姨 …娘 …嫂 …妇 …妹 女主 女主角"],
    [{ people: ["man"] }, "黑人 白人 中介 宅男 顾问 …顾问 村支书 业主 家长 客人 来宾 嘉宾 访客 家属 亲友 亲属 亲戚 顾客 …男 男性 男士 汉子 男子汉 硬汉 大汉 先生 男生 男方 男孩 男孩子 男子 男人 小伙 小伙子 女婿 侄子 表弟 外甥 发小 舍友 物业 吃货 编剧 记者 原告 被告 鞋匠 修鞋匠 修表匠 补鞋匠 驴友 裁判 队友 学徒 徒工 堂弟 堂哥 表哥 姑父 姨父 继父 小舅子 亲家 车主 …主任 司仪 乞丐 叫花子 流浪汉 骗子 铲屎官 徒弟 小偷 扒手 窃贼 小哥 …哥 大叔 …叔 伯伯 叔父 舅父 …伯 …爹 帅哥 少年 学童 青年 丈夫 老公 男友 男朋友 爸爸 …爸 宝爸 奶爸 父亲 司机 …工 …匠 …民 …员 …夫 他 人类 …师 …法家 …蹈家 …食家 …险家 …说家 教授 …教授 博士 院士 导演 明星 偶像 歌星 校长 院长 队长 …队长 街坊 …街坊 …学家 …术家 …乐家 …琴家 …手 …者 作家 专家 选手 乐手 鼓手 骑手 …客 男主 男主角 …人 师傅 …师傅 导游 舅舅 裁缝"],
    ...each("shape", { tall: "高个子", short: "小个子 矮个子", full: "胖子 大胖子", slim: "瘦子" }, { people: ["man"] }),
    [{ people: ["girl"] }, "小女孩 女童 萌娃 女儿 小姑娘 妹妹 小丫头 小公主 孙女 女娃"],
    [{ people: ["boy"], isBaby: true }, "宝宝 婴儿 男婴 女婴 …婴儿 小婴儿 婴幼儿 新生儿 宝贝"],
    [{ people: ["woman"], years: 48 }, "中年女人 中年妇女 中年女子 中年女士 中年女性"],
    [{ people: ["man"], years: 48 }, "中年人 中年男人 中年男子 中年男士 中年男性"],
    [{ people: ["boy"], years: 14, costume: "tee" }, "初中生 中学生"],
    [{ people: ["girl", "boy"] }, "同学们 全班同学 全班 学生们 少儿 孩子们 小朋友们"],
    [{ people: ["woman", "man", "girl"], shot: "full" }, "全家福"],
    [{ people: ["boy"] }, "小主人 重孙 小明 小学生 熊孩子 小男孩 外孙 幼儿 班长 男童 儿童 孩子 小朋友 小孩 …娃 儿子 弟弟 孙子 牧童 孩童 …童 男娃"],
    [{ people: ["grandmother"] }, "奶奶 老伴 大妈 大娘 外婆 姥姥 老太 老太太 婆婆 阿婆 老妇人 老妇"],
    [{ people: ["grandfather"] }, "爷爷 岳父 公公 寿星 神仙 仙人 外公 老先生 老人 老爷 姥爷 老头 大爷 老者 老人家 …翁 老汉 阿公 老翁 老头子 老爷子"],
    ...each("room", { class: "班主任 老师 教师 讲师", office: "白领 面试官 人事经理 秘书 助理 助手 实习生 同事 上班族 打工人 打工族" }, { people: ["woman"], costume: "shirt", setting: "room" }),
    [{ people: ["woman"], costume: "shirt", headwear: "headphones", setting: "room", room: "office" }, "客服"],
    [{ people: ["woman"], thing: "toy 🎤" }, "主播"],
    [{ people: ["woman"], costume: "doctor", setting: "room", room: "ward" }, "义诊 医生 …医 宠物医生 医护 大夫 医师 药师"],
    [{ people: ["woman"], costume: "doctor", headwear: "nurse", setting: "room", room: "ward" }, "护士 …护士 护士长 护士小姐姐 白衣天使"],
    [{ people: ["woman"], costume: "doctor", thing: "toy 🦷", setting: "room", room: "ward" }, "牙医 牙科医生 牙科大夫"],
    [{ people: ["grandfather"], costume: "doctor", setting: "room", room: "ward" }, "老中医 老医生 老大夫"],
    [{ people: ["woman"], costume: "coat", headwear: "mortarboard", tint: "black" }, "毕业生"],
    [{ people: ["woman"], costume: "armour", headwear: "helmet" }, "女将军 花木兰 木兰 女战士 女将"],
    [{ people: ["man"], headwear: "chef", costume: "shirt", setting: "room", room: "kitchen" }, "厨师 厨子 伙夫 大厨 面点师 主厨 烘焙师"],
    [{ people: ["man"], headwear: "cap", costume: "hoodie", tint: 250 }, "邮差 邮递员 快递员 快递小哥"],
    [{ people: ["man"], headwear: "cap", costume: "hoodie", tint: 85 }, "外卖员 外卖小哥 外卖骑手"],
    [{ people: ["man"], headwear: "peaked", costume: "uniform", tint: 250 }, "警官 警察 刑警 特警 交警 教官 民警 …警 保安 门卫"],
    [{ people: ["man"], headwear: "peaked", costume: "uniform", tint: 155 }, "军人 解放军 兵哥哥"],
    [{ people: ["man"], headwear: "peaked", costume: "suit" }, "空少 机长 飞行员 船长 …船长 水手 海员"],
    [{ people: ["woman"], headwear: "cap", costume: "suit" }, "空姐"],
    [{ people: ["woman"], headwear: "peaked", costume: "uniform", tint: 250 }, "女警 女警察 女交警"],
    [{ people: ["man"], costume: "apron", setting: "room", room: "shop" }, "宠物店员 宠物店老板 …店老板 店主 店员 收银员 营业员"],
    [{ people: ["man"], costume: "apron", setting: "room", room: "restaurant" }, "…服务员"],
    [{ people: ["man"], headwear: "fur", costume: "robe" }, "牧民 牧羊人 牧羊女 牧人"],
    [{ people: ["man"], headwear: "straw", costume: "shirt" }, "牛仔 西部牛仔 园丁 花匠 果农 农民 …农 农夫 农民伯伯 老农 养蜂人 采茶人"],
    [{ people: ["woman"], headwear: "straw", costume: "apron" }, "农妇 采茶女 茶农 采茶姑娘"],
    [{ people: ["woman"], costume: "apron", thing: "coffee", setting: "room", room: "cafe" }, "咖啡师 女咖啡师"],
    ...each("thing", { "toy ✂": "理发师 发型师 托尼老师 造型师", polish: "美甲师", "toy 💄": "化妆师 彩妆师 跟妆师" }, { people: ["woman"], setting: "room", room: "salon" }),
    [{ people: ["woman"], costume: "qipao", thing: "tea" }, "茶艺师 茶艺老师"],
    [{ people: ["woman"], costume: "apron", thing: "bouquet", setting: "room", room: "shop" }, "花艺师 花店老板 花店老板娘 花艺老师"],
    [{ people: ["man"], headwear: "chef", costume: "apron", thing: "toy 🥖", setting: "room", room: "kitchen" }, "面包师"],
    [{ people: ["man"], costume: "hanfu", thing: "sword" }, "剑客 剑士 侠客 大侠 剑修 剑仙"],
    [{ people: ["grandfather"], beard: 2, headwear: "straw", thing: "toy 🎣" }, "渔翁 老渔翁 老渔夫 老渔民"],
    [{ people: ["woman"], headwear: "chef", costume: "apron", thing: "toy 🎂", setting: "room", room: "kitchen" }, "糕点师 甜点师 蛋糕师"],
    [{ people: ["man"], costume: "doctor", thing: "toy 🧪" }, "科学家 化学家 研究员 药剂师"],
    [{ people: ["man"], costume: "suit", thing: "toy 🪄" }, "魔术师"],
    [{ people: ["man"], costume: "sport", thing: "toy 🥊" }, "拳击手 拳击运动员 拳王"],
    ...each("costume", { spacesuit: "宇航员 太空人 航天员", sport: "车手" }, { people: ["man"], headwear: "visor" }),
    ...each("costume", { apron: "…店老板娘 …馆老板娘 …摊老板娘 宠物美容师 美容师 保姆 奶妈 月嫂 育婴师 保洁阿姨 家政阿姨 阿姨们", sport: "瑜伽老师 女教练 舞蹈老师 体操运动员 女运动员 瑜伽教练" }, { people: ["woman"] }),
    [{ people: ["man"], costume: "hoodie", glasses: true, thing: "laptop" }, "程序员"],
    [{ people: ["woman"], costume: "hanfu", headwear: "phoenix", setting: "stage" }, "花旦 青衣 京剧演员 戏曲演员 旦角 名角 戏子 昆曲演员"],
    [{ people: ["man"], costume: "hanfu", glasses: "mask", tint: "black", thing: "sword" }, "忍者 刺客 黑衣人 杀手 蒙面人"],
    [{ people: ["man"], headwear: "fireman", costume: "turnout" }, "消防员 消防队员 消防战士 消防兵"],
    [{ people: ["man"], headwear: "hardhat", costume: "shirt" }, "矿工 工人 …工人 施工员 工程师 电工"],
    ...each("headwear", { beret: "侦探 特工 间谍 名侦探", turban: "海盗 …海盗 海盗船长" }, { people: ["man"], costume: "coat" }),
    [{ people: ["man"], costume: "cloak", tint: "black" }, "吸血鬼 死神 魔王 反派"],
    [{ people: ["man"], costume: "hanfu", headwear: "official", beard: 2, tint: 25, thing: "toy 💰" }, "财神 财神爷"],
    [{ people: ["boy"], costume: "hanfu", tint: 25 }, "哪吒"],
    [{ people: ["man"], costume: "hanfu", headwear: "crown", tint: 85, beard: 1 }, "皇帝 皇上 陛下 天子"],
    [{ people: ["man"], costume: "hanfu", headwear: "official", tint: 250 }, "太监 大臣 丞相 县令 知县 知府 县太爷"],
    [{ animal: "monkey", costume: "armour", headwear: "crown", thing: "staff" }, "美猴王 大圣 悟空"],
    [{ animal: "pig", costume: "hanfu", thing: "cane" }, "猪八戒 八戒"],
    ...each("costume", { armour: "赵云 吕布 岳飞 张飞 项羽 将军 关羽 骑士 战士 武将 副将 士兵 官兵 将士 兵士 伞兵 …兵 勇士 侍卫", hanfu: "书生 秀才 状元 盗贼 土匪 强盗 劫匪 山贼 许仙 武松 店小二 皇子 武士 仙尊 仙君 道长 道士 …侠 公子 王爷 诗人 诸葛亮 曹操 刘备 孔子 杜甫 苏轼 苏东坡 屈原 秦始皇 唐僧 李白 掌柜 师父 师兄 王子 国王 古人 隐士 高人 城主 村长 驸马", suit: "伴郎 法官 总裁 董事长 富二代 市长 局长 少爷 霸总 保镖 商务人士 …人士 老板 店长 …总 经理 主管 领导 总监 组长 上司 律师 新郎 绅士 管家 商人 商贩 富商 卖家 企业家 老总 产品经理 客户经理 大堂经理", apron: "…摊老板 摊主 …贩 …馆老板", sport: "冠军 …冠军 运动员 球员 前锋 守门员 后卫 跑者 骑行者 骑友 车友 健身教练 教练" }, { people: ["man"] }),
    [{ people: ["woman"], shape: "expecting", costume: "tee" }, "孕妇 孕妈 孕妈妈 准妈妈"],
    [{ shot: "close" }, "写真 肖像 人像 近照 证件照 自拍照 大头照"],
    [{ people: ["grandfather"], costume: "coat", headwear: "santa", beard: 2, tint: 25 }, "圣诞老人 圣诞爷爷"],
    [{ people: ["woman"], costume: "cloak", tint: "black" }, "修女"],
    [{ people: ["woman"], costume: "cloak", headwear: "witch", tint: "black" }, "女巫 …女巫 巫师 魔法师"],
    [{ people: ["boy"], costume: "hanfu" }, "小道士 小公子 书童 小皇子 太子"],
    [{ people: ["boy"], costume: "hanfu", hair: "bald", tint: 70 }, "小和尚 小沙弥"],
    [{ people: ["man"], costume: "hanfu", hair: "bald", tint: 70 }, "和尚 …僧 僧人 方丈"],
    [{ people: ["girl"], costume: "cloak", tint: 25 }, "小红帽"],
    [{ people: ["woman"], costume: "dress", headwear: "wreath" }, "精灵 …精灵"],
    [{ people: ["girl", "boy"], thing: "toy 🎤" }, "合唱团 合唱队"],
    [{ people: ["man", "woman", "man"], thing: "toy 🎤" }, "乐队 摇滚乐队 …乐队"],
    [{ people: ["woman", "man"], costume: "gown" }, "新郎新娘 新郎和新娘"],
    ...among("people", {},
      [["woman", "man"], "爸爸妈妈 爸妈 父母 父母亲 情侣 夫妻 夫妻俩 小夫妻 恋人 小情侣 夫妇 新人 新娘新郎 两口子 小两口"], [["girl", "girl", "girl"], "三胞胎 三姐妹"], [["grandmother", "grandfather"], "公婆"], [["girl", "girl"], "双胞胎 双胞胎姐妹"], [["man", "man"], "兄弟 兄弟俩 哥俩 好兄弟 战友"], [["man", "woman", "man"], "…粉丝 团队 …团队 员工们 小组"], [["man", "woman"], "一男一女 男男女女 游客 旅客 旅行者 外国人 老外 朋友 球迷 观众席 伙伴 伙伴们 好友 好朋友 同伴 兄妹"], [["woman", "woman"], "闺蜜 姐妹 姐妹俩 姐俩 姐妹花"], [["grandmother", "grandfather"], "爷爷奶奶 老人们 老两口 老夫妻 老夫妇"], [["woman", "man", "girl"], "全家 一家三口 家人 三口之家"],
      [["woman", "man", "girl", "boy"], "一家四口 四口之家"], [["woman", "man", "grandmother", "girl", "boy"], "一家五口 五口之家"], [["woman", "man", "grandmother", "grandfather", "girl", "boy"], "一家六口 六口之家"], [["woman", "man", "grandmother", "boy"], "三代同堂 一大家子 一大家人 祖孙三代 三代人"], [["grandmother", "boy"], "祖孙 祖孙俩"], [["grandfather", "boy"], "爷孙 爷孙俩"], [["woman", "girl"], "母女 母女俩 亲子"], [["woman", "boy"], "母子 母子俩"], [["man", "girl"], "父女 父女俩"], [["man", "boy"], "父子 父子俩"],
    ),
    [{ people: ["man", "woman"], costume: "hanfu" }, "牛郎织女 梁祝"],
    [{ people: ["man", "man"], costume: "hanfu" }, "师徒 师兄弟"],
    [{ isView: true }, "人们 大家 行人 全体 大伙 所有人 路人 人群 观众 众人"],
    [{}, "每人 每个人 人 一个人 人物 主角 主人公 真人"],
  ],
  animal: [
    ...each("animal", {
      calico: "三花猫 三花 花猫", moggy: "狸花猫 狸花 虎斑猫", tuxedo: "奶牛猫 黑白猫", british: "英短 蓝猫 灰猫 英短蓝猫", cat: "美短 …猫 猫咪 喵星人 喵 宠物 萌宠", tabby: "橘猫 大橘 胖橘", siamese: "布偶 布偶猫 暹罗 暹罗猫", dog: "边牧 边境牧羊犬 比熊 博美 法斗 吉娃娃 雪纳瑞 松狮 斗牛犬 腊肠犬 巴哥 马尔济斯 可卡 比格 藏獒 小奶狗 …狗 狗狗 野狗 …犬 狗子 汪星人", corgi: "柯基 柯基犬 柴犬 秋田犬 秋田 中华田园犬 田园犬 土狗", husky: "哈士奇 二哈 阿拉斯加", wolf: "…狼 狼 德牧 狼狗 狼犬 德国牧羊犬 杜宾", monkey: "…猴 猴子 猴哥 猕猴",
      samoyed: "萨摩耶 萨摩", poodle: "泰迪 贵宾犬 泰迪犬", retriever: "金毛 金毛犬 拉布拉多", rabbit: "…兔 兔子 兔兔", fox: "…狐 狐狸 小狐狸", bear: "…熊", polar: "北极熊 白熊", panda: "熊猫", redpanda: "小熊猫", tiger: "…虎 老虎 猛虎 虎宝", lion: "…狮 狮子 雄狮", koala: "考拉 树袋熊", hamster: "仓鼠", deer: "…鹿", pig: "…猪 猪猪", chick: "小鸡 小鸭 小鸭子 小黄鸭 小黄鸡", penguin: "企鹅", dragon: "…龙 恐龙 小恐龙 龙宝 怪兽 小怪兽", sprout: "小芽 种子精灵 小精灵 卡通精灵 精灵宝", mushroom: "蘑菇精灵", cloud: "云朵精灵 云宝", star: "星星精灵 小星星", drop: "水滴精灵 史莱姆", robot: "…机器人", cactus: "仙人掌", dumpling: "汤圆精灵", flame: "小火苗 火焰精灵", strawberry: "草莓精灵",
    }),
    [{ animal: "snowman", setting: "snow", land: ["snowfield"] }, "雪人"],
    [{ weather: "birds" }, "飞鸟 鸟群 鸟儿 海鸥 大雁 白鸽 鸽群 候鸟"],
    [{ thing: "beast 🧜‍♀️", setting: "reef" }, "美人鱼 人鱼 小美人鱼 人鱼公主"],
    [{ thing: "beast 🐟", tint: 55 }, "锦鲤 …鲤 金鱼 红鲤鱼 小丑鱼"],
    ...each("thing", { "beast 🐦‍⬛": "乌鸦 八哥", "beast magpie": "喜鹊", "beast swallow": "燕子 …燕", "beast dragonfly": "蜻蜓 …蜻蜓", "beast silkworm": "蚕 蚕宝宝", "beast farm": "农场动物 农场里的动物", "beast poultry": "家禽", "beast cattle": "家畜 牲畜 牲口", "beast bugs": "昆虫 小昆虫 虫子" }),
    [{ thing: "beast lion", setting: "alley" }, "舞狮 醒狮 狮子舞 舞狮表演 舞狮队 舞狮子"],
    [{ thing: "beast dragonDance", setting: "alley" }, "舞龙 龙灯 舞龙表演 舞龙队 舞龙灯"],
    [{ thing: "beast parade", setting: "alley" }, "舞龙舞狮 舞狮舞龙 龙狮"],
    [{ thing: "beast ocean", setting: "reef" }, "海洋动物 海洋生物 海底动物"],
    [{ thing: "beast tadpoles", setting: "lotus" }, "蝌蚪"],
    [{ animal: "rabbit", friends: ["bear", "fox"] }, "动物 小动物 动物们 小动物们 森林动物"],
    [{}, "海象 娃娃鱼 鸵鸟 啄木鸟 蜂鸟 犀鸟 极乐鸟 羚羊 藏羚羊 穿山甲 鹦鹉螺 海马 黄鼠狼 龙猫 机械狗 机器狗 机械猫 机器猫 …貂 麒麟 …兽 海星 …妖 小矮人 七个小矮人 小人国 奥特曼 变形金刚 木鱼 原始人 野人 埃及艳后 小丑 蜘蛛侠 钢铁侠 蝙蝠侠 超人 僵尸 丧尸"],
  ],
  plant: [
    [{ thing: "bouquet" }, "干花 花 一束花 花篮 花束 捧花 玫瑰 玫瑰花 鲜花 盆花 花朵 …花束"],
    ...each("thing", { daisies: "雏菊 小雏菊 洋甘菊", tulips: "郁金香", lilies: "百合 百合花" }),
    [{ thing: "bouquet", tint: 85 }, "黄玫瑰"],
    [{ thing: "peonies", tint: 5 }, "康乃馨"],
    // They grow in gardens, until somebody has a bunch of them.
    ...among("land", { thing: "roses", setting: "blossom" }, [["roses"], "月季 月季花 蔷薇 蔷薇花 爬藤月季 藤本月季 玫瑰园"]),
    ...among("land", { thing: "peonies", setting: "blossom" }, [["peonies"], "牡丹 牡丹花 芍药 芍药花 牡丹园"]),
    ...among("land", { thing: "hydrangeas", setting: "blossom" }, [["hydrangeas"], "绣球 绣球花 紫阳花 八仙花 无尽夏"]),
    ...among("land", { thing: "chrysanthemums", setting: "blossom" }, [["chrysanthemums"], "…菊 菊花 大丽花 非洲菊"]),
    ...among("land", { thing: "camellias", setting: "blossom" }, [["camellias"], "夹竹桃 山茶 山茶花 茶花 杜鹃 杜鹃花 映山红 海棠 海棠花 长寿花 凤仙花 凤仙 指甲花 太阳花 扶桑花 木槿花 石榴花 虞美人 天竺葵 杜鹃花海 芙蓉 芙蓉花"]),
    ...among("land", { thing: "camellias", setting: "blossom", tint: "white" }, [["camellias"], "茉莉 茉莉花 栀子花 栀子 白兰花 昙花 玉簪花"]),
    ...among("land", { thing: "camellias", setting: "blossom", tint: 85 }, [["camellias"], "迎春花 连翘 黄花"]),
    ...among("land", { thing: "camellias", setting: "blossom", tint: 300 }, [["camellias"], "紫罗兰 三角梅 鸢尾 鸢尾花 紫茉莉 三色堇 桔梗花 铁线莲"]),
    [{ thing: "sunflowers", setting: "blossom" }, "向日葵 向日葵花束"],
    ...among("land", { setting: "blossom" }, [["flowers"], "…花 花海 花田 …花田 …花海 花丛 花坛 野花 郁金香花田 格桑花 花地"], [["sunflowers"], "向日葵花田 向日葵花海 葵花田 向日葵田"], [["lavender"], "薰衣草田 薰衣草花田 薰衣草花海"], [["rapeseed"], "油菜花 油菜花田 油菜花海 油菜田"]),
    [{ thing: "toy 🪻", setting: "blossom", land: ["lavender"] }, "薰衣草"],
    [{ setting: "garden", land: ["cherry"] }, "玉兰 玉兰花 丁香 丁香花 紫荆花 杏花 李花 海棠树 樱花 桃花 梨花 桃花树 梨花树 樱花季 桃花开 樱花开 梨花开 …花树 桃树 桃林 桃花林 樱花林"],
    [{ setting: "lotus", land: ["lotus"] }, "荷花 莲花 荷叶 睡莲"],
    [{ setting: "plum", mood: "snow", land: ["plum"] }, "梅 梅花 红梅 腊梅 梅枝"],
    [{ setting: "autumn", mood: "golden", land: ["autumn"] }, "银杏 银杏叶 枫叶 枫树 落叶 秋叶 枫林 银杏树 桂花树 桂树 梧桐 红叶 胡杨 胡杨林"],
    [{ setting: "forest", land: ["bamboo"] }, "竹子 竹 竹叶"],
    ...among("land", { setting: "woods" }, [["leafy"], "树木 树荫 树丛 果树"], [["willows"], "柳树 垂柳 杨柳 柳 …柳 柳枝 柳条"], [["firs"], "迎客松 青松 松树 松林 松树林 …松林 云杉 冷杉 雪松 松柏 杉树"]),
    ...among("land", { setting: "meadow" }, [["tree"], "树 …树 大树 老树 古树"], [["meadow"], "草 小草 …草"], [["wheat"], "麦子"]),
    [{}, "桂花 鸡冠花 一串红 水仙 水仙花 牵牛花 喇叭花 爬山虎 紫藤 吊兰 常春藤"],
    [{ thing: "posy" }, "几种花 各种花 各种鲜花 混搭花束 五颜六色的花"],
    [{ thing: "dandelion" }, "蒲公英"],
    [{ thing: "toy 🪻" }, "风信子"],
    [{ isPlain: true }, "绿叶 叶子 …叶 嫩叶 种子"],
  ],
  food: [
    ...each("thing", {
      "bowl #f0dca8 #fbf3e0 #e8a060 #7fa04a": "汤 …汤 高汤 清汤",
      "balls #9a4a1e #b8602a": "狮子头 四喜丸子 肉圆",
      "seeds #fffaf0 #f6eeda": "糯米 米粒 大米粒 薏米", "seeds #f4c84a #e8b63a": "小米 玉米粒", "seeds #2c2622 #3c342e #f0e8d8": "瓜子 葵花籽 黑芝麻", "rolls #d89038 #e0a048": "菠萝包 欧包 小面包 餐包 老面包 司康 蛋黄酥 泡芙 肉松小贝 麻球", "rolls #fbf3ee #fff9f4": "雪媚娘 大福 …大福 麻薯", "discs #e0b468 #d8a050": "烧饼 葱油饼 烙饼 老婆饼 鲜花饼 …烧饼 糖饼 馅饼 肉饼 韭菜盒子 鸡蛋饼", "bowl #8a9a4a #6f7f34": "绿豆汤 绿豆沙", gingerbread: "姜饼人 姜饼", candyCane: "拐杖糖", candyFloss: "棉花糖", popsicle: "冰棍 冰棒 雪糕 冰糕", pinecone: "松果 松塔",
      "seeds #f6e3b0 #f4c94a #e8862a #5c8f34 #fbf3e0": "炒饭 …炒饭", "bowl #fbf6ea #8a3a1c #c8642c #5c8f34": "卤肉饭 盖饭 盖浇饭 …盖饭 …盖浇饭 煲仔饭 牛肉饭 鸡腿饭", "bowl #fbf6ea #fffdf6": "粥 白粥 稀饭 大米粥", "bowl #f0c24a #f6d470": "小米粥 玉米粥 玉米糊",
      loofah: "丝瓜 角瓜", bitterMelon: "苦瓜", waxGourd: "冬瓜 木瓜 西葫芦", okra: "秋葵 芦笋", radish: "白萝卜 萝卜 青萝卜", cabbage: "包菜 卷心菜 圆白菜 甘蓝 紫甘蓝", lettuce: "生菜 …生菜", greens: "油菜 小油菜 小白菜 青菜 菠菜 空心菜 油麦菜 上海青 娃娃菜苗 荠菜 苋菜 茼蒿 韭菜 菜苗", herbs: "芹菜 香菜 芫荽 艾草 艾叶 茴香 蒜苗 蕨菜", cauliflower: "花菜 菜花 花椰菜", pumpkin: "南瓜 小南瓜 大南瓜", calabash: "葫芦", harvest: "*蔬菜 *农产品 新鲜蔬菜 时令蔬菜", snacks: "*零食", yam: "山药 铁棍山药", lotusRoot: "莲藕 藕 …藕", taro: "芋头 香芋 芋艿",
      noodles: "长寿面 阳春面 手擀面 炸酱面 担担面 …酱面 …拌面 …炒面 …干面 …削面 火锅面 螺蛳粉 酸辣粉 桂林米粉 面 面条 …拉面 拉面 …汤面 …肉面 牛肉面 兰州拉面 …面条 米线 …米粉 泡面 面食", fruitPlate: "*水果 果盘 水果拼盘 水果盘", hotpot: "锅底 红油锅底 鸳鸯锅 …火锅 火锅", "cubes #e8483a #f0b83c #6aa83c #f4ecd0 #d83c6a": "水果沙拉 果切", coffee: "杯子 瓷杯 马克杯 咖啡杯 滤杯 陶瓷杯子 咖啡豆 咖啡 拿铁 …咖啡 可可 热饮 饮品 热可可 卡布奇诺", americano: "黑咖啡 美式 美式咖啡 浓缩 浓缩咖啡", tea: "…茶 绿茶 红茶 白茶 黑茶 茉莉花茶 茶礼 紫砂壶 …茶壶 茶叶 茶壶 茶具 功夫茶 茶杯 茶碗", icedCoffee: "冰美式 冰咖啡 冰拿铁 冷萃 冷萃咖啡 生椰拿铁", juice: "…汁 饮料 柠檬水 酸梅汤 柠檬茶 冰红茶 冷饮 橙汁 果汁 …橙汁", bottle: "陈醋 老陈醋 …醋 醋 汽水 气泡水 …酒 酱油 矿泉水 香油 橄榄油 食用油 花生油 菜籽油 山茶油", "toy 🥣": "腊八粥 八宝粥 杂粮粥 红豆粥 绿豆粥 南瓜粥 皮蛋瘦肉粥", "toy 🍚": "…粥 米饭 …米饭 大米 …饭", fish: "红烧鱼 清蒸鱼 烤鱼 酸菜鱼 水煮鱼 糖醋鱼 鱼片", meat: "…肉 牛肉 …排骨 排骨 …丁", "bowl #fff6e8 #c8402c #e8b04a": "豆腐脑 豆花 胡萝卜泥 土豆泥 南瓜泥 苹果泥 辅食泥 果泥 银耳羹 …羹 燕窝 双皮奶 酸奶 冰粉 凉粉 麦片 燕麦 炖奶 酒酿 糖水 米糊 醪糟", "bowl #f4ead6 #fffaf2": "汤圆 小圆子 芋圆", "bowl #2a1a14 #3a2418": "龟苓膏 烧仙草 芝麻糊 仙草", "bowl #a82418 #c8402c #5c8f34": "辣椒酱 …酱 火锅底料 底料 番茄酱 酱料 调料", "bowl #f3dca8 #f8ecd0 #5c8f34": "馄饨 云吞 抄手 …馄饨 鱼丸 …丸 丸子 肉丸 牛杂 胡辣汤",
      "sticks #f3e6c8 #fbf3e0 #f3e6c8 #c8402c #fbf3e0 #f3e6c8 #5c8f34": "肠粉 豆皮 腐竹 竹笋 春笋 冬笋 笋 豆芽 金针菇", "twin #d08428": "油条 麻花", "long #a83a24": "香肠 腊肠 火腿肠 烤肠 热狗肠", "sticks #d8902e #e8a83c #c87c24": "春卷 炸串 鱼条 辣条 牛肉串 肉串 烤串儿 江米条 锅巴 鱿鱼丝", leeks: "葱 大葱 小葱 香葱", "sticks #6a3a4a #8a5a6a #7a4a5a": "甘蔗", "sticks #a83a24 #c04a30 #8f2c1a": "…肠 鸭脖 鸡爪 凤爪 鸡脚 牛肉干 …肉干 肉脯 猪蹄",
      "slices #a83220 #c24a2e #8a2416 #5c8f34": "羊肉卷 肥牛 肥牛卷 毛肚 黄喉 牛肉片 羊肉片 …肉卷 叉烧 烧腊 卤味 …卤味 腊肉 火腿 培根", "slices #f2602c #f88a58 #ee5a28": "刺身 三文鱼 生鱼片 三文鱼刺身", "slices #fbf3e6 #fff9ee #f0e2c8": "年糕 糍粑 藕片 白切鸡 口水鸡", "slices #f0d8a0 #e8c070 #5c8f34": "锅贴 生煎 生煎包 烤冷面 手抓饼 …馍 馍 羊肉泡馍", "cakes #7fa04a #8fb05a": "绿豆糕 抹茶糕 青团 艾草糕", "cakes #f0c060 #f8d890 #fff3d8": "瑞士卷 蛋糕卷 桂花糕 …糕 糕点 凤梨酥 …酥 铜锣烧 舒芙蕾 驴打滚",
      "balls #24120c #3a1c10 #1c0e08": "黑糖珍珠 珍珠粉圆 粉圆 波霸", "balls #8f2014 #a82c1c #7a1810": "红枣 …枣 枸杞 阿胶 山楂 杨梅", roast: "烤鸭 …烤鸭 烧鸡 烤鸡 烧鹅 …烧鹅", "slices #f0c04a #f6d470 #e8ac38": "薯片 虾片", "slices #f0dcae #e0bc80 #f6e8c8": "薄饼 …饼 煎饼", "sticks #4f8f2c #7ab04a #3f7a24": "炒青菜 炒时蔬 清炒时蔬 时蔬 菜心", "slices #5c8f34 #8fc050 #e8483a #f4ecd0": "沙拉 轻食 …沙拉", sushi: "寿司 …寿司", macarons: "马卡龙", cakeSlice: "提拉米苏 千层 慕斯 …慕斯 千层蛋糕 慕斯蛋糕 黑森林", "balls #34408a #46549c #2a3270": "蓝莓 桑葚 黑加仑", "balls #b87c3c #d09a58 #8f5a2a": "坚果 …坚果 腰果 开心果 核桃 …核桃 杏仁 干果 桂圆 龙眼 莲子 榛子 夏威夷果 肉松 板栗 糖炒栗子", "balls #e03a4a #ff7a5a #ffc04a #7ac05a": "果冻 软糖 葡萄干 蜜饯 果脯 喜糖 水果糖",
      "spikes #c8283a": "荔枝", "spikes #b0a040": "榴莲 菠萝蜜", "fruits #e8701e": "柿子 柿饼 杏子 枇杷 杏 金桔 百香果", "fruits #c83040": "石榴 李子", "fruits #5a2a4a": "山竹 无花果 …梅 西梅", "fruits #d8d060": "柚子 …柚 西柚", "spikes #e02a6a": "火龙果", "fruits #6a4a34": "香菇 …菇 木耳 松茸 菌菇", "slices #f8cc3c #f6d460 #e03420 #f8cc3c #f6d460": "番茄炒蛋 西红柿炒蛋 西红柿炒鸡蛋 番茄炒鸡蛋 炒鸡蛋 …炒蛋", "cubes #b8301c #f6ecd8 #fbf3e4 #f6ecd8 #fbf3e4": "…豆腐", "cubes #fbf6ea #fff9ee": "豆腐 嫩豆腐 老豆腐 臭豆腐 豆干", feast: "年夜饭 团圆饭 大餐 大席 宴席 酒席 流水席 宴会", stirfry: "烧麦 寿喜烧 佛跳墙 …菜 营养餐 套餐 简餐 健身餐 减脂餐 儿童餐 工作餐 …餐 油炸 小炒 菜肴 饭菜 晚餐 午餐 晚饭 午饭", buns: "花卷 包子 鲜肉包 肉包 豆沙包 菜包 青菜包 奶黄包 叉烧包 灌汤包 蒸笼 …包子 小笼包 小笼 馒头 点心 早餐 早点", zongzi: "粽子",
    }),
    // Seen where they have a dish of their own: "一碟辣椒油".
    ...each("thing", { "dip #b02a14": "辣油 辣子 辣椒油 红油", "dip #5c8f34": "葱花", "dip #f4ead0": "芝麻 蒜末 蒜蓉 姜丝", "dip #6a3418": "酱汁 佐料" }, { isPlain: true }),
    ...each("thing", { "dip #3a1a10": "醋碟 蘸碟 酱碟 蘸料 蘸水" }),
    [{ isPlain: true }, "汤汁 油花"],
    [{}, "杨枝甘露 …粉 秋梨膏 梨膏 …膏 红糖 臭鳜鱼"],
  ],
  thing: [
    [{ thing: "toy 🪨", land: ["rocks"] }, "礁石 暗礁"],
    ...each("thing", {
      emptyBowl: "瓷碗 饭碗 空碗 青花碗", pan: "煎锅 不粘锅", pot: "汤锅 蒸锅 奶锅 炖锅", turner: "锅铲 铲子", whisk: "打蛋器", crock: "水缸 米缸 大缸 陶缸 酒缸", jar: "坛子 酒坛 酒坛子 泡菜坛子 泡菜坛 菜坛子", hammock: "吊床", hulaHoop: "呼啦圈", trampoline: "蹦床",
      stoneTable: "石桌石凳 石桌椅 石桌和石凳", well: "水井 井 古井 老井", mill: "石磨 磨盘 石碾 碾子", haystack: "草垛 稻草堆 麦秸垛 干草堆 稻草垛", scarecrow: "稻草人", birdcage: "笼子 鸟笼 鸡笼", aquarium: "鱼缸 …鱼缸", beehive: "蜂箱", firewood: "柴 柴堆 柴垛 木柴 木柴堆", stump: "树桩 树墩 木桩",
      pliers: "钳子 老虎钳 尖嘴钳 …钳", nails: "钉子 铁钉", sickle: "镰刀", rake: "耙子 钉耙", spade: "铁锹 铁铲 小铲子", paint: "油漆桶 油漆 涂料 乳胶漆", paintbrush: "刷子 油漆刷 毛刷", dustpan: "簸箕", hose: "水管 软管", pump: "打气筒", petrolCan: "机油 机油桶 油桶 汽油桶", jack: "千斤顶", woodPlane: "刨子", tape: "胶带 透明胶", tap: "水龙头 …龙头",
      tanker: "洒水车 罐车 牛奶车", mixer: "搅拌车 水泥车 水泥罐车 混凝土车", bin: "垃圾车 环卫车", tipper: "渣土车 翻斗车 自卸车 泥头车", craneLorry: "吊车 起重机 吊机", excavator: "挖掘机 挖机 挖土机", bulldozer: "推土机 铲车 装载机", forklift: "叉车", harvester: "收割机 联合收割机", carriage: "马车 …马车 牛车 驴车",
      doll: "娃娃 …布娃娃 …洋娃娃", cube: "魔方", spinningTop: "陀螺", musicBox: "八音盒 音乐盒", dummy: "奶嘴 安抚奶嘴", seesaw: "跷跷板", surfboard: "冲浪板", whistle: "哨子", paperPlane: "纸飞机", paperBoat: "纸船 小纸船", paperCrane: "千纸鹤 纸鹤", eraser: "橡皮 橡皮擦", chalk: "粉笔", blackboardRubber: "黑板擦", compasses: "圆规", calculator: "计算器", inkBottle: "墨水 墨汁 墨水瓶", hoop: "篮球架 篮筐 篮球框",
      suona: "唢呐", erhu: "二胡 高胡 板胡", chandelier: "吊灯 水晶灯 …吊灯", sachet: "香包 香囊 荷包", burrow: "洞 兔子洞 鼠洞 蚂蚁洞 狐狸洞",
      seashell: "贝壳 小贝壳 扇贝壳", toothpaste: "牙膏", roundFan: "团扇 …团扇 蒲扇 芭蕉扇", featherBall: "毽子",
      "dragon 🛶": "龙舟", toolkit: "*工具", stationery: "*文具 学习用品", instruments: "*乐器", playroom: "各种玩具 几种玩具 一堆玩具 玩具堆", cookware: "*厨具 *炊具 锅具", sportsGear: "*运动器材 *体育器材 *体育用品", vehicles: "*交通工具",
      paper: "试卷 卷子 考卷 答题卡 答案 考试卷 成绩单", doubleJoy: "喜字 双喜 双喜字 囍字 囍", luck: "福字", knot: "中国结", stocking: "圣诞袜", wreath: "圣诞花环", stringLights: "彩灯 小彩灯 串灯 灯串", balloonArch: "气球拱门 拱门", sedan: "花轿 轿子 大花轿",
      flute: "笛子 …笛 箫 …箫", inkstone: "砚台 砚 墨块", fence: "栏杆 围栏 栅栏 木栅栏 篱笆", wallClock: "挂钟 时钟", pennant: "锦旗", rollingPin: "擀面杖", lipstick: "口红 唇釉 唇膏", polish: "指甲油 甲油 甲油胶", perfume: "香水", careSet: "护肤品 美妆 化妆品 护肤套装 水乳 …水乳 水乳套装", serum: "精华 精华液 防晒霜 洗面奶 护发素 身体乳 卸妆油 精油 洗发水 沐浴露 爽肤水", cream: "…霜 面膜 乳液", phone: "平板 电话 …手机 手机壳", laptop: "…电脑 幻灯片 PPT 笔记本电脑", book: "相册 画册 书 书本 …书 书页 课本 小说 杂志", sword: "…剑 宝剑 长剑", tanghulu: "糖葫芦 冰糖葫芦", easel: "画架 画板", hoe: "锄头", spear: "长枪 长矛 红缨枪 标枪", cane: "拐杖 手杖 登山杖", staff: "法杖 金箍棒 棍子 长棍 木棍", chess: "棋子 象棋 围棋 棋盘 …棋", brush: "毛笔 画笔", "toy 🎤": "麦克风 话筒", "toy 💿": "唱片 黑胶 专辑", piano: "钢琴", zither: "古筝 古琴", candle: "油灯 蜡烛 红烛 香薰 香薰机 烛台 …蜡烛", lamp: "台灯 阅读灯", magnet: "冰箱贴 文创", sofa: "沙发", torch: "火把 火炬", ingot: "元宝 金元宝", tie: "领带", dumbbell: "哑铃 杠铃", umbrella: "…伞", hareLantern: "兔子灯 兔子灯笼 兔儿灯", couplets: "春联 对联 福",
      oven: "微波炉 烤箱 …烤箱 消毒柜 蒸烤箱", cooker: "空气炸锅 …饭煲 电饭锅 高压锅 电压力锅 电炖锅", blender: "榨汁机 破壁机 豆浆机 料理机 搅拌机 榨汁杯 原汁机", kettle: "热水壶 养生壶 手冲壶 烧水壶 开水壶", espresso: "咖啡机 …咖啡机 意式咖啡机 胶囊咖啡机", fridge: "冰箱 冰柜 …冰箱", washer: "洗衣机 …洗衣机 烘干机 洗碗机",
      fan: "风扇 …风扇 落地扇 电扇", tower: "加湿器 空气净化器 净化器 净水器 音箱 …音箱 音响 …音响 取暖器 暖风机 除湿机 热水器 饮水机", dryer: "吹风机 电吹风 …吹风机", vacuum: "吸尘器 …吸尘器 洗地机 拖把 …拖把", rover: "扫地机器人 扫地机 拖地机器人", aircon: "空调 …空调", projector: "投影仪 …投影仪 投影机", charger: "充电宝 充电器 移动电源 路由器 数据线", flag: "红旗 国旗", necklace: "项链 …项链 珍珠 珍珠项链 珠宝 首饰 饰品 …首饰", earrings: "耳环 耳钉 耳坠 …耳环 …耳钉", bangle: "手镯 玉镯 …手镯 镯子 …镯", sewer: "缝纫机", pram: "婴儿车 …婴儿车 童车 婴儿推车 宝宝推车",
      thermos: "保温杯 水杯 水壶", pillow: "抱枕 枕头 靠垫", towels: "毛巾 手巾 浴巾 蓝印花布 蓝布 花布 土布 瑜伽垫 地垫 爬行垫 脚垫 野餐垫 毯子 毛毯 四件套 床单 被子 被套 床品 棉被 布料 凉席 家纺", crane: "白鹭 …鹭 …鹤", car: "驾校 学车 考驾照 …车 汽车 车子 老爷车 赛车 …汽车 …小车 车流 的士 …轿车 跑车 …跑车 新能源车", plane: "飞机 战机 客机", "toy 🚂": "火车 蒸汽火车", train: "高铁 列车 动车", bottle: "瓶子 药瓶 酒瓶",
    }),
    [{ thing: "toy 🏺", isCrystal: true }, "玻璃瓶"],
    [{ thing: "arbour", setting: "garden" }, "葡萄架 花架"],
    ...each("thing", { rockingHorse: "木马 摇摇马 小木马", rockingChair: "摇椅 躺椅 藤摇椅", screen: "屏风", cradle: "摇篮", floorLamp: "落地灯", treadmill: "跑步机", appliances: "*家电 家用电器" }, { setting: "room", room: "living" }),
    [{ thing: "kerchief", outfit: "scarf" }, "红领巾"],
    [{ thing: "toy 🏮", land: ["lamps"] }, "灯笼 …灯笼 花灯 …花灯 提灯 宫灯"],
    [{ isPlain: true }, "车筐 车篮 面粉 菜板 纱帘 白板 疫苗 桌布 餐布 牛皮纸 包装纸 不锈钢 真皮 头层牛皮 实木 硅胶 相间 烧烤架 烤架 柜子 架子 抽屉 家具 沙子 沙堆 瓦片 黄瓦 青瓦 红瓦 琉璃瓦 门 木门 大门 店门 家门 剑柄 刀柄 瓶口 杯口 杯壁 碗边 衣角 衣袖 袖口 衣领 桌角 门把手 瑜伽垫上 垫子上 东门 西门 南门 北门 正门 后门 角落里 前排 后排 标语 口袋 袖子 丝绸 砧板 石阶 橱柜 岛台 吧椅 墙砖 灶具 墙面 上下铺 案板 屏幕 投影屏幕 显示屏 大屏 荧幕 幕布 机器 凳子 板凳 小板凳 套装 零件 液体 后座 外墙 渔网 扶手 餐盘 墙 墙上 墙壁 窗帘 地毯 灯 …灯 树枝 枝头 工作台 …碗 …锅 …盘 水柱 队伍 …叉 窗框 窗格 窗棂 圆台 底座 表盘 奶泡 公式 车灯 青石板 地板 天花板 大理石 玻璃杯 木板 碗 一碗 盘 托盘 洗碗池 水花 泡沫 灰尘 招牌 吸管 锅 铁锅"],
    [{ pose: "sit", isPlain: true }, "长椅 长凳 石凳"],
    [{ isPlain: true, isWanted: true }, "泥坑 绣花针 手帕 琴盒 电线杆 横幅 木屑 手绢 玩偶服 商队 车队 遥控器 水坑 木架 电线 梯 碎片 纸屑 垃圾"],
    [{}, "暖气片 暖气 长命锁 铁饼 战车 装甲车 坦克车 人力车 板车 架子车 纺车 花车 彩车 潜艇 潜水艇 风琴 皮影戏 不倒翁 平衡车 学步车 独轮车 水车 石狮子 姜饼屋 怀表 吊椅 佛像 雕像 雕塑 香炉 飞艇 龙卷风 黄包车 外星人 坦克 …琴 …筝 金字塔"],
  ],
  place: [
    ...each("setting", {
      reef: "海洋馆 水族馆 海底 水下 深海 珊瑚 珊瑚礁 龙宫", moon: "月球 月亮上 月宫 月球表面 月球上 月面", mars: "火星 火星上", cave: "山洞 洞穴 岩洞 溶洞 隧道 矿井 地下城 地洞 洞里 防空洞 …山洞 …溶洞", pool: "水上乐园 泳池 游泳池 游泳馆 …泳池", galaxy: "太空 太空站 空间站 飞船里 宇宙 太阳系 星球 星际 行星 星云", heaven: "云中 云里 云间 云朵上 仙境 云端 天宫 仙侠 云层 天堂 云上", wall: "红墙 宫墙",
      alley: "石库门 江南小巷 街市 古代街市 古街市 …巷 小巷 巷子 巷口 胡同 胡同口 弄堂 老街 老城区 旧城区 老城 古街 …老街 …古街 石板路 青石板路", street: "…街 街道 街头 街边 街上 街角 乡镇 县城 洗车店 洗车行 集镇 马路 电话亭 报亭 书报亭 路口 路边 餐车 早餐车 小吃车 摊车 地铁口 地铁站口 地铁出口 车站 斑马线", stage: "KTV 舞厅 歌厅 歌剧院 发布会 音乐厅 T台 擂台 领奖台 舞台 演唱会 …舞台 秀场 剧场", studio: "布景 录音棚 影棚 摄影馆 照相馆 影楼 儿童摄影馆 直播间 演播室 演播厅 棚拍 纯色背景 素色背景", room: "室内 屋 屋内 房间 包厢 包间 厢房 包房 …房间 家里 家中 屋里 屋子 …馆 …院 酒店 桌子 …桌 桌面 台面 茶几 衣柜 衣橱 壁橱 桌上 家 老家 …厅 …房 …室 桌边 灯下",
    }),
    ...each("setting", { market: "菜市场 菜场 菜摊 水果摊 水果店 集市 市场 赶集 大集 早市 果蔬店 蔬菜店 ", shopfront: "小摊 摊位 …摊 橱窗 门面 店面 门头 铺面 店门口 店门前 店门外 店铺门口 橱窗前 橱窗外", doorway: "门口 家门口 门前 门外 家门前 大门前 屋檐 楼下 单元楼下 楼门口 门槛 门槛上 台阶 台阶上", bricks: "砖墙 墙边 老墙 老墙边 墙角 墙根 墙下 墙前 围墙 围墙边", vault: "桥下 桥洞 桥洞下 桥底 桥底下", busStop: "公交站 公交站台 公交车站 公交站牌 站牌 站台", }),
    [{ setting: "room", room: "cafe", animal: "cat" }, "猫咖 撸猫馆 猫咪咖啡馆"],
    [{ setting: "studio", thing: "car" }, "4S店 汽车4S店 车行 汽车展厅 车展 汽车店"],
    ...each("room", {
      tavern: "茶室 …茶室 茶馆 …茶馆 茶楼 酒馆 …酒馆 酒肆 客栈 …客栈 当铺 药铺 …铺 驿站", salon: "理发店 养生馆 足疗店 足浴店 按摩店 按摩馆 美体馆 理疗馆 理发馆 美发店 …美发店 发廊 美容院 美容店 美甲店 …美甲店 造型室 化妆间 化妆室 试衣间 后台 美发沙龙", hearth: "壁炉 火炉 炉子 火炉旁 火炉边 炉火旁 壁炉前 壁炉边 炉边", workshop: "…坊 工坊 汽修 修车铺 修车行 作坊 工厂 …工厂 车间 流水线 车库 地下车库 汽修店 修理厂 修理店 工作间 五金店 木工房 机房", hall: "银行 邮局 派出所 警局 警察局 服务大厅 售楼处 …中心 法庭 法院 营业厅 税务局 民政局 酒店大堂 前台 机关", station: "机场 高铁站 火车站 候车室 候机厅 航站楼 候车厅", window: "窗 窗边 窗前 窗台 窗户 阳台 窗台上 飘窗 落地窗 练功房 舞蹈教室 瑜伽教室 舞蹈室 舞蹈房", bedroom: "炕 炕头 炕上 火炕 民宿 …民宿 出租屋 卧室 洞房 婚房 阁楼 酒店房间 宾馆 旅馆 …宾馆 旅店 大酒店 套房 卧房 闺房 寝室 …卧室 宿舍 床头柜 床头柜上 床头 床上 床边 儿童房 床 客房 主卧 次卧 客卧", kitchen: "灶台 灶台前 厨房 …厨房 后厨",
      restaurant: "食堂 深夜食堂 …食堂 餐厅 宴会厅 …餐厅 饭店 餐馆 …菜馆 酒家 小饭馆 …饭店 餐桌 …馆子 面馆 牛肉面馆 羊肉面馆 刀削面馆 重庆小面馆 …面店 …拉面店 …面馆 饭馆 火锅店 酒楼 …酒楼 小吃店 早餐店 早餐铺 早点铺 烧烤店 饺子店 饺子馆 粥店 粥铺 快餐店 串串店", study: "书房 工作室 书桌 书桌前 实验室", library: "图书馆 书柜 书架 书店 自习室 …书店 …图书馆 阅览室", cafe: "咖啡馆 咖啡厅 咖啡店 …咖啡馆 酒吧 甜品店 奶茶店 …咖啡店 面包店 …面包店 吧台 蛋糕店 烘焙店 烘焙坊 …烘焙坊 面包坊 面包房", living: "堂屋 敬老院 养老院 福利院 客厅 …客厅 家居 装修 …装修 样板间", shop: "…店 店铺 店里 店内 柜台 柜台前 商场 超市 小卖部 收银台 货架 …货架 仓库 …超市 卖场 专柜", class: "课桌 教室 …教室 学校 小学 中学 初中 高中 黑板 课堂 讲台 教室里 培训班 幼儿园", ward: "医院 …医院 病房 诊所 医馆 …医馆 诊室 病床 病床上 病床前 急诊室 手术室", carriage: "地铁 车厢 …车厢 地铁站 机舱 高铁上 火车窗边 车窗边 高铁窗边 火车车窗边 列车上 火车上 地铁上 地铁站台 站台上 公交车上", cinema: "影院 剧院 放映厅", atelier: "画室 …画室 美术室 展厅 博物馆 …博物馆 展览馆 纪念馆 美术馆 画廊", bath: "浴室 卫生间 洗手间 浴缸里",
    }, { setting: "room" }),
    ...among("land", { setting: "mountains" }, [["green"], "…山 山水 高山 山峰 山谷 峡谷 悬崖 山顶 山坡 群山 山间 山脚 …谷 山脉 山峦 远山 青山 山里 山上 大山 山峡 山崖 泰山"], [["snowy", "lake", "firs"], "稻城亚丁 亚丁 喀纳斯 喀纳斯湖 九寨沟 香格里拉 天山 阿勒泰"], [["cherry", "river", "cabin"], "桃花源 世外桃源"], [["karst"], "桂林 漓江 桂林山水 张家界 阳朔 黄山 喀斯特"], [["volcano", "lake"], "富士山"], [["lake"], "湖 …湖 湖边 湖面 河面 湖泊 湖畔 湖水 湖心 水里 水中 鱼塘 水库 天池"], [["lake"], "…江 江边 江面 江畔 江水 长江 渡口 黄河"], [["river"], "…河 河边 河流 小溪 溪流 溪水 …溪 河畔 小河 河岸"], [["green", "lake"], "三峡 长江三峡 洱海 大理"], [["falls", "river"], "瀑布 飞瀑 …瀑布"], [["clouds"], "云海 …云海"], [["boats"], "扁舟 渔舟 渔火"], [["longWall"], "长城"], [["pagoda", "lake"], "黄鹤楼 岳阳楼 雷峰塔 大雁塔 …阁"]),
    [{ isPlain: true }, "洗澡区 休息区 儿童区 游乐区 阅读区 零食区 红毯 红地毯 地毯上 北海道 北欧 欧洲 瑞士 日本 冰岛 挪威 法国 意大利 希腊 英国 美国 泰国 西藏 云南 青海 内蒙古 四川 海南 贵州 东北 南方 北方 海外 国外"],
    ...among("land", { setting: "sea" }, [["sea", "village"], "圣托里尼 鼓浪屿 渔村"], [["sea", "boats"], "渔港 渔船码头"], [["lighthouse"], "灯塔 …灯塔"]),
    ...among("land", { setting: "meadow" }, [["cabin", "meadow"], "庄园 …庄园 酒庄 农庄 农场 …农场"], [["lake", "wheat"], "芦苇荡 芦苇 芦苇丛"], [["rice"], "稻田 …稻田 水田"], [["yurts"], "蒙古包 毡房"], [["windmill"], "风车 …风车"]),
    ...among("land", { setting: "sea", costume: "dress" }, [["sea"], "…海 海水 海边 海里 海中 大海 海岸 海上 海面 海滨 码头 海浪 海景 港口 海洋 海港 海湾 …湾 浪花 波涛"], [["sea", "sand"], "海滩 沙滩"], [["sea", "sand", "palms"], "海岛 岛 小岛 …岛 热带海滩 椰林 马尔代夫 三亚"]),
    ...among("land", { setting: "snow", mood: "snow", costume: "knit" }, [["snowfield"], "雪地 雪原 滑雪场 冰场 冰面 冰雪世界 雪国"], [["snowy", "snowfield", "sea"], "南极 北极"]),
    ...among("land", { setting: "snow", costume: "knit" }, [["snowy", "snowfield"], "冰川 冰山 浮冰 冰原 冰层"], [["snowy"], "雪山 …雪山 雪峰 珠穆朗玛峰 珠峰 阿尔卑斯山 喜马拉雅"]),
    [{ setting: "forest", land: ["bamboo"] }, "竹林 竹海"],
    ...among("land", { setting: "woods" }, [["leafy"], "果园 采摘园 森林 树林 林间 …林 林子 丛林 林中 …森林 密林 雨林"], [["leafy", "path"], "林荫道 …荫道 林荫小道"]),
    ...among("land", { setting: "desert" }, [["dunes"], "沙漠 大漠孤烟 沙丘 大漠 戈壁 敦煌 撒哈拉 …沙漠"], [["dunes", "palms", "lake"], "绿洲"], [["dunes", "mesa", "fog"], "战场 沙场"], [["mesa"], "丹霞 大峡谷 雅丹 荒野 荒原"]),
    ...among("land", { setting: "garden" }, [["pavilion", "lake", "cherry"], "颐和园 植物园 园林 …园林 江南"], [["flowers", "pavilion"], "花园 …花园 园子"], [["courtyard", "path", "leafy"], "农家 农家院 农家乐 农家小院 祠堂 古宅 老宅 大宅 …老宅 宅子 宅院 庭院 院子 小院 大院 前院 …院子 …小院 后院 四合院 院落"], [["pavilion", "lake"], "湖心亭"], [["pavilion"], "长廊 回廊 水榭 亭子 凉亭 …亭 楼阁 亭台楼阁 亭台"]),
    [{ setting: "meadow", costume: "dress", land: ["meadow"] }, "石头上 大石头上 田埂 田边 地里 庄稼地 地头 草甸 高山草甸 草原 高原 草地 草坪 草坡 赛道 看台 军训场 训练场 草丛 葡萄园 …草地 …草坪 …草原 公园 动物园 田野 田园 球场 …球场 体育场 露营地 田里 牧场 原野 山野 跑道 郊外"],
    [{ setting: "meadow", land: ["school"] }, "校园 校门 校门口 操场 升旗台 主席台"],
    [{ setting: "meadow", costume: "dress", land: ["village"] }, "晒谷场 打谷场 乡村 农村 村庄 村口 村子 …村 山村 小村庄 村落 …村庄 人家"],
    [{ setting: "meadow", costume: "dress", land: ["wheat"] }, "麦田 麦浪 …麦田 金色麦浪 稻浪"],
    [{ setting: "lotus", land: ["lotus"] }, "荷塘 池塘 莲池 莲花池 荷花池 锦鲤池 鱼池"],
    [{ setting: "lotus", land: ["lotus"], mood: "night" }, "荷塘月色"],
    [{ setting: "terraces", land: ["terraces"] }, "梯田 …梯田"],
    ...each("setting", { meadow: "菜园 菜地 大棚 蔬菜大棚 菜畦 玉米地 草莓园 …菜园", terraces: "茶山 茶园 茶田" }, { land: ["tea"] }),
    [{ setting: "plum", land: ["plum"] }, "梅林"],
    [{ setting: "palace", land: ["palace"] }, "龙椅 衙门 县衙 公堂 将军府 宝座 天安门 天安门广场 道观 太庙 角楼 钟楼 鼓楼 箭楼 天坛 皇宫 宫殿 宫 故宫 宫廷 长安 大唐 城墙 大殿 朝堂 紫禁城 庙 小庙 古庙 …庙 寺庙 寺院 破庙 …寺 古建筑 古楼 城楼 宫里 宫中"],
    [{ setting: "street", mood: "dusk" }, "路灯 路灯下"],
    [{ setting: "alley" }, "跳蚤市场 旧货市场 二手市场 古玩市场 小商品市场"],
    [{ setting: "street", mood: "neon" }, "夜市 大排档 …大排档 霓虹灯 霓虹 酒吧街"],
    [{ setting: "alley", mood: "rain", weather: "rain" }, "雨巷 江南雨巷 江南烟雨巷"],
    ...among("land", { setting: "city" }, [["city"], "吉林 城 城市 广场 停机坪 篮球场 排球场 都市 天桥 大厦 高楼 写字楼 办公楼 天际线 大楼 …楼 小区 上海 北京 纽约 …市 东京 香港 深圳 广州 重庆"], [["city", "terrace"], "天台 天台上 楼顶 楼顶上 露台"], [["city", "roof"], "屋顶 屋顶上 房顶 房顶上 瓦顶 屋脊"], [["city", "green"], "山城"], [["city", "river"], "外滩 维多利亚港 陆家嘴"]),
    ...among("land", { setting: "hut" }, [["courtyard"], "砖房 瓦房 平房 老屋 土房 石屋 房前 屋前"], [["cabin"], "木屋 小屋 …木屋 …小屋 木房子"]),
    ...among("land", { setting: "watertown" }, [["bridge", "river"], "小桥流水"], [["oldTown"], "老房子 古民居 白墙黑瓦 粉墙黛瓦 白墙黛瓦 乌镇 周庄 水乡 古镇 古城 …古城 …古镇 威尼斯 …水乡 水城"], [["bridge"], "…桥 …大桥 桥头 断桥 石桥 小桥 拱桥"]),
    ...each("setting", { hut: "苗寨 村寨 寨子 …寨", watertown: "小镇 …镇" }, { land: ["village"] }),
    [{ setting: "room", room: "office", costume: "shirt" }, "网吧 办公室 会议室 公司 …公司 工位 大堂 办公桌 …办公室"],
    [{ setting: "room", room: "gym", costume: "sport" }, "健身房 …健身房 瑜伽馆"],
    [{ thing: "toy 🏗", setting: "city" }, "工地 施工现场"],
    [{ setting: "snow", land: ["castle", "snowfield"] }, "冰雕 冰雪大世界 冰城 冰雪城堡"],
    [{}, "温泉 …温泉 汤泉 走廊 楼道 过道 楼梯间 网球场 楼梯 电梯 停车场 火场 地下通道 兵马俑 东方明珠 鸟巢 监狱 墓地"],
  ],
  hour: [
    ...each("mood", { dawn: "清晨 天刚亮 早晨 日出 凌晨 破晓 拂晓 早上 天亮 晨光 晨曦 朝阳 太阳刚出来 太阳出来 太阳刚升起 太阳升起 太阳刚露头 太阳初升 刚升起的太阳 初升的太阳 旭日 旭日东升 红日 一早 晨 朝霞 黎明 大清早", day: "雨后 太阳 大太阳 白天 中午 正午 上午 下午 午后 晴天 阳光 日光 晴 晴朗 蓝天 白云 明媚 艳阳 烈日", golden: "夕阳 日落 落日 太阳落山 太阳下山 太阳西下 余晖 金色阳光 夕阳西下 斜阳 逆光 傍晚 黄昏", dusk: "晚霞 暮色 暮光 日暮", night: "…夜 天黑 入夜 夜幕降临 夜晚 晚上 深夜 夜里 夜空 月光 夜色 月下 …月夜 午夜 半夜 月夜 黑夜 夜间 月色", neon: "赛博朋克 赛博 霓虹夜景", lamp: "灯光 暖光 烛光 灯火 暖黄 …灯光", studio: "纯色 灰底", }),
    [{ mood: "studio", tint: "white" }, "白底"], [{ mood: "studio", tint: "black" }, "黑底 暗调 深色背景 黑色背景 深色调 暗黑"], [{ mood: "studio", tint: 250 }, "蓝底"], [{ mood: "studio", tint: 25 }, "红底"],
    [{ mood: "night", isSky: true }, "月亮 月圆之夜 月圆 明月 圆月 满月 弯月"],
    [{ mood: "day", land: ["snowfield"] }, "雪后 雪霁"],
    [{ mood: "night", land: ["stars"] }, "流星 流星雨 星 星光闪闪 星空 …星空 星星 星星满天 满天星星 满天星 漫天星光 繁星 星光 银河 星河 星夜"],
    [{ land: ["balloons"] }, "热气球"],
    [{ mood: "night", land: ["skyLanterns"] }, "孔明灯 天灯"],
    [{ mood: "night", land: ["aurora"] }, "极光 …极光"],
  ],
  season: [
    [{ mood: "day", costume: "dress" }, "春天 春日 春 春季 立春 惊蛰 春分 立夏 小满 芒种 夏至 小暑 大暑 夏天 夏日 夏 夏季 盛夏 初夏 初春"],
    [{ setting: "autumn", mood: "golden", costume: "coat", land: ["autumn"] }, "秋色 秋景 秋天 秋日 秋 秋季 立秋 白露 秋分 寒露 霜降 深秋 金秋 初秋"],
    [{ setting: "snow", mood: "snow", costume: "knit", land: ["snowfield"] }, "冬天 冬日 冬 冬季 立冬 冬至 小寒 大寒 寒冬 初冬 腊月 隆冬"],
  ],
  weather: [
    ...each("weather", { petals: "花瓣 落花 花瓣雨 落英", steam: "水蒸气 水汽 热气 冒着热气 冒热气 蒸汽 白雾 香气 炊烟 热气腾腾 热腾腾 白烟", fireflies: "萤火 萤火虫 光点", sparks: "火光 火花 烟火", confetti: "彩带 彩纸", }),
    [{ mood: "storm", weather: "rain", land: ["lightning"] }, "闪电 打雷 雷电 电闪雷鸣 雷声 打雷闪电"],
    [{ mood: "storm", weather: "rain" }, "乌云 暴风雨 暴雨 狂风暴雨 台风 雷雨"],
    [{ mood: "rain", weather: "rain" }, "…雨 下雨 雨中 雨水 雨夜 雨天 雨里 淋雨 雨滴 烟雨"],
    ...each("mood", { night: "雪夜", snow: "…雪 下雪 雪花 雪中 飘雪 雪里 风雪 雪天 雪景 白雪 冰雪 雪" }, { weather: "snow", setting: "snow", costume: "knit", land: ["snowfield"] }),
    [{ mood: "mist", land: ["fog"] }, "…雾 薄雾 雾气 云雾 烟雾 雾霭 雾蒙蒙 水雾 晨雾 云雾缭绕"],
    [{ weather: "sparks", mood: "night", land: ["fireworks"] }, "烟花 烟花秀 焰火"],
    [{ weather: "sparks", mood: "night", land: ["fireworks"], pose: "raise" }, "放烟花"],
    [{}, "风 云 云朵 云彩 云影 微风 寒风 大风 晚风 海风 春风 秋风 …狂风"],
  ],
  occasion: [
    ...each("thing", { "toy 🎂": "生日 生日会 周岁 生日派对 庆生 庆生会 百日宴 满月宴 满月酒 周岁宴 生日宴 寿宴 大寿", zongzi: "端午 端午节", bouquet: "情人节 七夕 母亲节 教师节 妇女节 三八节", "toy 👔": "父亲节", "toy 🎈": "儿童节 六一 六一儿童节", "toy 🎁": "开业 新店开业 周年 周年庆 双十一 双11 618 大促 促销 店庆 年会 年货", }),
    [{ costume: "suit" }, "招聘 招募 培训 讲座 沙龙 论坛"],
    [{ people: ["girl", "boy"], costume: "sport", pose: "run", setting: "meadow", land: ["school"] }, "运动会"],
    [{ people: ["woman", "man"], costume: "sport", pose: "run" }, "马拉松"],
    [{ people: ["woman", "man", "woman"], pose: "dine", thing: "feast", setting: "room", room: "restaurant" }, "聚会 同学聚会 同学会 高中同学聚会 大学同学聚会 初中同学聚会 小学同学聚会 战友聚会 朋友聚会"],
    [{ people: ["woman", "man"], setting: "garden", costume: "gown" }, "婚礼 结婚 婚宴 订婚 结婚纪念日 婚庆"],
    [{ setting: "lanterns", mood: "night" }, "春节 新春 新年 元宵 元宵节 灯会 祭典 夏日祭 除夕 过年 庙会 元旦"],
    [{ setting: "palace", land: ["palace"], mood: "night" }, "夜宴 宫宴"],
    [{ thing: "toy 🥮", mood: "night" }, "中秋 中秋节"],
    [{ thing: "toy 🎃", mood: "night" }, "万圣节 万圣夜"],
    [{ thing: "toy 🎄", mood: "snow" }, "圣诞 圣诞节"],
    [{ setting: "palace", land: ["palace", "fireworks"], mood: "night" }, "国庆 国庆节"],
    [{ land: ["willows"], weather: "rain" }, "清明 清明节 谷雨"],
    [{ headwear: "mortarboard", costume: "tee" }, "毕业 毕业季"],
    [{ headwear: "mortarboard", costume: "tee", setting: "meadow", land: ["school"] }, "毕业典礼"],
    [{ costume: "shirt" }, "高考 中考 考研 开学 开学季 招生 招新"],
    [{ thing: "toy 🎤", costume: "dress", setting: "stage" }, "音乐节 音乐会 晚会 歌会"],
    [{}, "…节 离别"],
  ],
  clothing: [
    ...each("costume", { apron: "围裙", padded: "棉袄 棉衣 花棉袄 大棉袄", qipao: "旗袍", blazer: "西装外套 休闲西装", sailor: "水手服 JK制服 JK", shirt: "工装 工作服 工服 校服 睡衣 衬衫 恤衫 长袖 白衬衫 t恤衫 打底衫 …衬衫 …衫", doctor: "白大褂", sport: "背心 吊带 马甲 …马甲 …背心 运动服 运动装 瑜伽服 泳衣 泳装 比基尼 球衣 运动衣", coat: "大衣 大氅 风衣 夹克 外套 …大衣 皮衣 羽绒服 棉服 冬装 秋装", hoodie: "卫衣 连帽衫 冲锋衣", dress: "…裙 裙子 长裙 白裙 …长裙 裙摆", tee: "夏装 T恤 t恤 短袖 牛仔裤 牛仔服 …裤 裤子", festival: "民族 民族服饰 壮族 侗族 瑶族 土家族 白族 纳西族 布依族 黎族 畲族", }),
    ...each("headwear", { silver: "银冠 银饰", fur: "皮帽", blossoms: "簪花", turban: "头帕", phoenix: "凤冠", bamboo: "斗笠", official: "乌纱", veil: "头纱", straw: "草帽 …草帽", beret: "贝雷帽", beanie: "毛线帽 针织帽", cap: "鸭舌帽 棒球帽 渔夫帽 帽子", mortarboard: "学士帽", chef: "厨师帽", crown: "皇冠 王冠 …皇冠", visor: "宇航头盔 太空头盔 面罩", helmet: "头盔", witch: "尖帽子 尖帽 尖顶帽 女巫帽 巫师帽 魔法帽", hardhat: "安全帽", party: "生日帽 派对帽", antlers: "鹿角", catEars: "猫耳 猫耳朵", hareEars: "兔耳 兔耳朵 兔女郎", santa: "圣诞帽", }),
    ...each("costume", { armour: "铠甲 盔甲 …甲 战甲", cloak: "斗篷 披风 龙袍" }, { outfit: "cape" }),
    [{ headwear: "wreath" }, "花冠 花环"],
    [{ costume: "hanfu", outfit: "brocade" }, "汉服 襦裙 …襦裙 马面裙 和服 浴衣 古装 唐装 新年装 …袍"],
    [{ costume: "hanfu", headwear: "phoenix" }, "秀禾服 凤冠霞帔 盖头 红盖头 中式婚服 中式嫁衣 嫁衣"],
    ...each("costume", { gown: "婚纱 礼服", suit: "西装 西服 正装 职业装 制服 燕尾服 形象照" }, { outfit: "suit" }),
    [{ costume: "spacesuit", headwear: "visor" }, "宇航服 太空服"],
    [{ costume: "coat", outfit: "raincoat" }, "雨衣"],
    [{ costume: "coat", headwear: "mortarboard", tint: "black" }, "学士服 硕士服 博士服 毕业袍"],
    [{ costume: "knit", outfit: "jumper" }, "毛衣 针织衫 …毛衣 开衫"],
    [{ costume: "knit", outfit: "scarf" }, "围巾"],
    [{ costume: "festival", headwear: "silver" }, "苗族"],
    ...each("headwear", { fur: "藏族", beads: "蒙古族" }, { costume: "robe" }),
    [{ costume: "sarong", headwear: "blossoms" }, "傣族"],
    ...each("headwear", { turban: "彝族", doppa: "维吾尔 维吾尔族 新疆 小花帽" }, { costume: "waistcoat" }),
    [{ outfit: "bell" }, "铃铛"],
    [{ outfit: "bow" }, "领结 蝴蝶结"],
    [{ outfit: "shades", glasses: "dark" }, "墨镜 太阳镜 太阳眼镜"],
    [{ glasses: "mask" }, "口罩"],
    [{ glasses: true }, "眼镜 …镜 …眼镜 金丝眼镜"],
    [{ costume: "tee" }, "阔腿裤 工装裤 束脚裤 束脚运动裤 直筒裤 喇叭裤"],
    [{ isPlain: true }, "衣服 服装 服饰 上衣 单品 女装 男装 童装 时装 新装 新衣 新衣服"],
    [{}, "机甲 亲子装 情侣装 姐妹装 …衣 …服"],
  ],
  hair: [
    ...each("hair", { bob: "短头发 短发 …短发 齐肩发 短卷发 …短卷发", long: "长头发 长发 …长发 直发 黑长直 长直发 头发 秀发 发丝 …发", curls: "卷发 羊毛卷 微卷 大卷 波浪卷 大波浪 …卷发", tails: "双马尾", ponytail: "扎马尾 马尾 马尾辫", bun: "丸子头 盘发 发髻", bangs: "刘海", bald: "光头 秃头", braids: "辫子 …辫 麻花辫", }),
    [{ beard: 1 }, "胡子 …胡 胡茬"],
    [{ beard: 2 }, "白胡子 长胡子 大胡子 胡须 长须"],
  ],
  colour: [
    [{ tint: 70 }, "棕色 棕 褐色 咖啡色 咖色 焦糖色 深棕色 栗色 栗棕色 …棕色 …褐色"],
    [{ tint: 75 }, "米色 驼色 杏色 燕麦色 奶油色 奶油 米白 米白色 香槟色 香槟金 香槟金色 卡其色 原木"],
    [{ tint: 25 }, "…红 酒红色 砖红色 玫红色 红色 …红色 大红"],
    [{ tint: 55 }, "橙 橙色 橘色 …橙色 橘黄色"],
    [{ tint: 85 }, "黄 黄色 姜黄色 柠檬黄 金色 …黄色 …金色 金 金黄 金黄色 鹅黄"],
    [{ tint: 155 }, "绿 绿色 天青色 湖绿色 青色 …绿色 青 墨绿 …绿 青瓷"],
    [{ tint: 250 }, "蓝 蓝色 藏青 藏青色 藏蓝 藏蓝色 湖蓝 湖蓝色 …蓝色 …蓝 青花"],
    [{ tint: 300 }, "紫 紫色 …紫色 …紫"],
    [{ tint: 5 }, "粉 粉色 …粉色 粉嫩 玫瑰金 玫瑰金色 粉红 粉红色 少女粉"],
    [{ tint: "white" }, "白 白色 纯白 …白色 洁白 雪白"],
    [{ tint: "black" }, "黑 黑色 …黑色 深色 暗色"],
    [{ tint: "grey" }, "灰 灰色 银灰色 青灰色 银色 …灰色 银 …银色"],
    [{}, "…色 五彩 彩色 色彩 透明"],
  ],
  act: [
    ...each("play", { cheer: "庆祝", twirl: "飞扬", welcome: "迎接 欢迎", talk: "说 说话 问 说道 道 答 喊道 问道", }),
    ...each("thing", { "toy 🚬": "抽烟 点烟 点燃一支烟 叼着烟 吸烟", bamboo: "吃竹子 啃竹子 吃竹笋 吃竹叶", "toy 🌿": "吃树叶 吃叶子", thermos: "喝水", "toy 🍼": "喝奶 吃奶 喝奶粉", "toy 🍷": "独酌 饮酒 品酒 喝酒", "toy 🍢": "撸串 吃烧烤", "toy 🌰": "嗑瓜子 吃瓜子", "toy 🥣": "喝药 吃药 喝粥", }, { pose: "bite" }),
    ...each("thing", { tea: "煮茶 围炉煮茶 喝茶 品茶 喝下午茶 下午茶", chess: "下棋 下象棋 下围棋 下跳棋 下五子棋 下飞行棋 下国际象棋", "toy 🀄": "打麻将 搓麻将", "toy 🃏": "打牌 打扑克 斗地主", }, { pose: "meet" }),
    ...each("thing", {
      kneading: "做面包 做饼干 做馒头 做月饼 揉面 揉面团 和面 擀面 擀面条 揉 搓汤圆 做汤圆 包汤圆 捏面人 捏泥巴 玩泥巴 捏橡皮泥 玩橡皮泥 捏黏土", suds: "洗碗 刷碗 洗盘子 擦盘子", ironing: "熨衣服 熨烫 烫衣服 熨", sawing: "锯木头 锯", blocks: "搭积木 拼积木 玩积木 堆积木", "toy 🛍": "装袋 打包 打包好 装盒", "toy 📦": "拆快递 寄快递 装箱 拆箱 开箱 拆包裹", "toy 🧽": "擦桌子 擦灶台 擦柜子 擦", "toy 🧪": "做实验 化学实验", "toy 🪛": "组装家具 组装 拼装 装家具 组装电脑 安装 焊接 拧螺丝", "toy 🧺": "编竹篮 编竹筐 编草帽 编篮子 编织", "toy 🪆": "捏泥人 捏糖人 吹糖人 做手工", "toy 🧵": "织布 纺纱 染布 裁布 做衣服", "toy 🍡": "画糖画 做糖葫芦", coffee: "拉花 冲咖啡 做咖啡 磨咖啡 煮咖啡 手冲咖啡", "toy 🔪": "磨刀 磨菜刀 磨剪刀", cutting: "切块 切丝 刮鳞 去皮 剁块 切肉 切菜 剁 剁肉 切好 切 切开", dumplings: "包饺子 擀饺子皮 擀皮 包馄饨", "toy 🥬": "洗菜 择菜 摘菜 择", buns: "包包子 做包子", "toy 🎂": "做蛋糕 做生日蛋糕 抹奶油 挤奶油 裱奶油 裱花 裱蛋糕", "toy 🍼": "冲奶粉 冲奶 泡奶粉 冲牛奶", "toy 🍎": "削苹果 削皮 削水果", "toy 🏺": "做陶艺 拉坯 做陶瓷", "toy ⚖": "称重 过秤 称 称着 称一称 过磅",
    }, { pose: "craft" }),
    ...each("thing", { "toy 🏸": "打羽毛球", "toy 🎾": "打网球", "toy 🏓": "打乒乓球" }, { pose: "swing", costume: "sport" }),
    [{ thing: "toy 🎂" }, "吹蜡烛 吹灭蜡烛 吹熄蜡烛 吹生日蜡烛"],
    [{ thing: "toy 🔨", pose: "swing" }, "打铁"],
    [{ thing: "toy 🏀", pose: "dunk", costume: "sport" }, "打篮球 投篮 灌篮 扣篮"],
    ...each("thing", { brush: "刷墙 粉刷 刷漆", "toy 🪁": "放风筝" }, { pose: "wave" }),
    ...each("thing", { vacuum: "吸尘 吸地", "toy 🧹": "扫 清扫 打扫 扫落叶 扫地 打扫卫生 大扫除" }, { pose: "sweep" }),
    [{ pose: "sweep", thing: "toy 🧹", setting: "room", room: "living" }, "拖地 擦地 拖地板 擦地板"],
    [{ pose: "leap", thing: "beast 🦋", setting: "meadow" }, "扑蝴蝶 捉蝴蝶 追蝴蝶 抓蝴蝶"],
    ...each("thing", { "beast 🐄": "放牛 牧牛", "beast 🐑": "放羊 牧羊 赶羊" }, { pose: "walk", setting: "meadow" }),
    // What two do with each other's hands, or with one rope.
    [{ pose: "shake" }, "握手 握握手 拉钩 拉勾 碰拳"],
    [{ pose: "tug", setting: "meadow" }, "拔河"],
    [{ pose: "hide" }, "躲 躲在 躲进 躲到 躲起来 藏 藏在 藏到 藏进 藏起来"],
    [{ pose: "show", thing: "toy 🧨", setting: "alley" }, "放鞭炮 放炮仗 放炮 点鞭炮 点炮仗"],
    // Seen as talk between two.
    [{ pose: "chat", play: "talk" }, "表扬 夸奖 夸 夸赞 称赞 批评 责怪 责备 骂 教训 训斥 安慰 鼓励 叮嘱 嘱咐 感谢 道谢 感激 告诉 提醒 答应 解释 求 请求 哀求 介绍给"],
    [{ pose: "cook", thing: "toy 🔥" }, "烧糊 烧焦 炒糊 煮糊 煎糊 烤焦 炒焦"],
    [{ pose: "read", thing: "book", setting: "room", room: "class" }, "自习 上自习 晚自习"],
    [{ pose: "climb", thing: "toy 🪜" }, "爬梯子 爬上梯子"],
    [{ pose: "stool" }, "站凳子"],
    [{ pose: "hang", thing: "toy 📄" }, "贴海报 贴启事 贴寻狗启事 贴寻人启事 贴寻猫启事 贴通知 贴告示 贴广告 贴照片"],
    [{ pose: "hug", thing: "toy 🍼" }, "喂奶 喂奶粉 喂奶瓶"],
    ...doing(
      ["dangle", "toy 🗑", "倒垃圾 扔垃圾 丢垃圾"], ["plant", "toy 🧱", "砌墙 砌砖 垒墙"], ["plant", "toy 🌱", "种树 植树 插秧 种菜 播种 种地"], ["raise", "toy 🛝", "滑滑梯 玩滑梯"], ["blow", "toy 🫧", "吹泡泡 吹肥皂泡"],
      ["read", "book", "读书会 点餐 点菜 看菜单 看书 翻看 翻阅 查阅 看文件 看报表 看信 读信 看地图 看资料 念书 读书 阅读 读 翻书 看小说 学习 复习 备考 挑灯夜读 温习 朗读 背诵 背书 背单词 记单词 讲绘本 看绘本 看漫画 看漫画书 看杂志 温书"], ["pour", "pouring", "倒茶 倒水 接水 倒热水 斟茶 沏茶 泡茶 冲茶"],
      ["sit", "erhu", "拉二胡 拉高胡"], ["strum", "toy 🪕", "弹琵琶 弹奏琵琶 弹三弦 弹阮"], ["dance", "toy 🪭", "扭秧歌 跳扇子舞"], ["pray", "candle", "祭祖 祭拜 守岁"], ["raise", "bouquet", "抛捧花 扔捧花"], ["skip", "rope", "跳绳 跳皮筋"], ["row", "toy 🛶", "划船 泛舟 撑船 摇橹 划桨"],
      ["lift", "toy 🏀", "打球 抢球 抢篮板"], ["type", "laptop", "打字 敲键盘 办公 敲代码 写代码 编程 上网 加班 剪辑 剪视频 上网课 远程办公 写论文 写方案"], ["water", "can", "浇花 浇水 浇灌 洒水 浇菜"], ["sit", "sofa", "看电视 看电影 看球赛 追剧 看直播"], ["selfie", "phone", "自拍"],
      ["shoot", "toy 📷", "拍照 录像 录视频 拍视频 拍合影 拍照片 按快门"], ["kneel", "toy 💍", "求婚"], ["hang", "laundry", "挂衣服 晾衣服 晒衣服 收衣服 晾被子 晒被子"], ["bathe", "tub", "洗澡"], ["lead", "leash", "遛"], ["show", "beast 🐦", "遛鸟"], ["carry", "toy 📦", "送单 跑单 进货 上货 卸货 搬货 装货 理货 拿货"], ["carry", "toy 🍱", "打饭 领饭 取餐"], ["squat", "beast 🦀", "抓螃蟹 捉螃蟹"], ["squat", "beast 🐟", "抓鱼 摸鱼 捉鱼"], ["give", "toy ✂", "剪指甲 修指甲 剪趾甲"], ["give", "toy 💊", "送药 喂药片"],
      ["chop", "toy 🪓", "砍柴 劈柴 劈木头"], ["lift", "toy 🏐", "打排球 垫排球"], ["treat", "toy 🩹", "包扎 包扎伤口 贴创可贴 上药 涂药 处理伤口"], ["tie", "toy 👟", "系鞋带 穿鞋 穿鞋子"], ["tie", "toy 🧦", "穿袜子"], ["mend", "toy 👞", "修鞋 补鞋 擦鞋"], ["mend", "toy 🪵", "雕刻 木雕 刨木头 雕木头"], ["mend", "toy ⌚", "修表 修手表"], ["mend", "toy 💍", "打银 打首饰"], ["repair", "car", "修车 换轮胎 补胎 打气 修汽车"], ["plant", "sandcastle", "堆沙堡 堆沙子 堆城堡 堆沙雕 堆沙城堡 玩沙子 挖沙子 玩沙"],
    ),
    ...each("thing", { "toy 🪣": "玩水 打水仗 泼水 戏水 施肥", "toy 🧸": "过家家", "toy 🧱": "贴瓷砖 铺地砖 铺砖", "toy 🏺": "炼丹 炼药 烧窑 上釉 酿酒", "beast 🐄": "挤牛奶 挤奶", "toy 🔧": "修 修理 维修" }, { pose: "squat" }),
    ...each("thing", { "toy 🪶": "踢毽子", "toy ⚽": "蹴鞠 踢球" }, { pose: "kick" }),
    [{ thing: "toy ⚽", pose: "kick", costume: "sport" }, "踢足球 射门 盘球 带球 颠球"],
    [{ pose: "picnic", thing: "toy 🧺", setting: "meadow", mood: "day" }, "野餐"],
    [{ pose: "plant", thing: "snowman", setting: "snow", mood: "snow", land: ["snowfield"] }, "堆雪人 滚雪球 做雪人"],
    ...each("thing", { "toy 🏆": "领奖 捧杯 夺冠", "toy 🥂": "干杯 碰杯 举杯 敬酒" }, { pose: "toast" }),
    ...each("thing", { phone: "扫码付款 付款 结账 扫码支付 买单", umbrella: "打伞 撑伞 打着伞 撑着伞" }, { pose: "show" }),
    ...each("thing", { "toy 💵": "给钱 多付 付 还钱 付钱 多给钱 找钱", "toy 💌": "送信 递信 送情书", "toy 🎤": "采访", bouquet: "送花 献花", thermos: "递水 送水", tea: "敬茶 端茶" }, { pose: "give" }),
    ...each("thing", { "toy 🪘": "敲木鱼 打腰鼓 敲腰鼓 打手鼓", "toy 🥁": "敲锣打鼓 敲架子鼓 打架子鼓" }, { pose: "drum" }),
    [{ pose: "blow", thing: "flute" }, "吹笛子 吹笛 吹竹笛 吹箫"],
    [{ pose: "squat", thing: "toy 🏮", setting: "lanterns", mood: "night" }, "放荷花灯 放河灯 放水灯 放花灯 放莲花灯"],
    [{ pose: "raise", thing: "skyLantern", mood: "night", land: ["skyLanterns"] }, "放孔明灯 放天灯 放飞孔明灯"],
    ...each("thing", { "toy 🪮": "梳头 扎头发 梳 梳着 梳头发 扎辫子 编辫子 扎小辫 扎辫 扎小辫子 梳小辫 编小辫 梳辫子", dryer: "吹头 吹风 吹头发 吹干头发 吹干", "toy ✂": "剪头 剃头 剃发 推头 理发 剪头发 剪发 烫头 染发 烫发 做头发 洗剪吹 做造型" }, { pose: "comb" }),
    ...each("thing", { "toy 🌡": "量体温 测体温 试体温", "toy 📏": "量身高 量尺寸 量体裁衣 量腰围", "toy 💉": "打疫苗 打针 抽血", "toy 🩺": "量血压 检查牙齿 检查身体 看病 看诊 听诊 体检 问诊" }, { pose: "treat" }),
    ...each("thing", { "toy 🥣": "喂饭 喂药 喂粥" }, { pose: "spoon" }),
    ...each("thing", { "toy 💄": "化妆 涂口红 画眉 描眉 上妆 抹口红 擦口红 补口红", "toy 🪥": "刷牙", "toy 🪒": "刮胡子 剃须" }, { pose: "lips" }),
    ...each("thing", { phone: "打视频 视频通话 打通视频 打通电话 打通 视频聊天 打电话 拨通 接听 通电话 拨打 接电话 通话 挂电话 挂掉电话 挂断电话 挂了电话 放下电话 接起电话 接完电话" }, { pose: "call" }),
    ...each("pose", { wash: "洗车 擦车 冲车 冲洗车 给车打蜡", drive: "开车 握着方向盘 握方向盘 倒车 自驾 驾车 驾驶 自驾游 开走 开回家 兜风" }, { thing: "car" }),
    [{ pose: "think", setting: "room", room: "window" }, "趴在窗户上 趴在窗台上 趴在窗边 趴在窗前 趴在窗台"],
    ...each("pose", { write: "写 写字 记账 算账 签 签下 填写 填表 登记 画图 抄写 记录 做笔记 写信 写作业 做作业 做题 签字 签收 签名 签合同 记笔记 批改作业 批阅 批改 考试 写日记 书法班 书法课 写毛笔字 写书法 书法 练字 练书法 挥毫 挥毫泼墨 题字 泼墨 写春联", paint: "画像 画头像 画画 画了 作画 绘画 写生 画油画 画国画 画水墨画 画肖像" }, { thing: "brush" }),
    ...each("thing", { "toy 🍚": "吃饭 用餐 就餐 吃早餐 吃早饭 吃午饭 吃晚饭 共进晚餐", feast: "聚餐 吃年夜饭 吃团圆饭 吃大餐 家庭聚餐", soup: "吃火锅 涮 涮毛肚 涮肉 涮羊肉 涮菜 涮火锅" }, { pose: "dine" }),
    ...each("thing", { oven: "烤蛋糕 烤面包 烤饼干 烤箱烤", grill: "在烧烤 户外烧烤 露天烧烤 烤肉串 烤鸡翅", wok: "做饭 做菜 炒菜 烹饪 下厨 煮饭 烧菜 颠勺 翻炒 下锅 下锅炒 炒熟 爆炒 炒制 煎炸 烘烤 烤制 颠锅 热锅 煎鸡蛋 摊煎饼 炒锅", soup: "下饺子 下面条 煮火锅 熬药 煎药 熬粥 煮粥 煮 煮面 熬煮 焖 炖煮 煮开 煮沸 煮饺子 煮汤圆 煮奶茶 煮汤 熬 熬制 熬汤 炖 炖汤 蒸 煲汤" }, { pose: "cook" }),
    [{ pose: "walk", play: "stride", setting: "meadow", land: ["meadow"] }, "犁地 耕地 耕田 翻地 犁田"],
    [{ pose: "plant", thing: "sickle", setting: "meadow", land: ["wheat"] }, "收割 割稻子 割水稻 割稻 收稻子 割麦子 割麦 收麦子 割草"],
    [{ pose: "sweep", thing: "hoe", setting: "meadow" }, "锄地 挖土 锄草 翻土 干农活 做农活 忙农活 下地干活 地里干活 田里干活 田间干活 务农 松土 刨地"],
    [{ thing: "papercut" }, "剪纸 剪窗花 剪喜字 剪福字"],
    [{ pose: "fish", thing: "rod", setting: "mountains", land: ["lake"] }, "钓 独钓 钓鱼 垂钓"],
    [{ thing: "sewing" }, "缝 缝制 穿针 穿线 穿针引线 刺绣 绣花 缝衣服 缝扣子 缝纽扣 钉扣子 缝补 纳鞋底 补衣服 绣十字绣"],
    ...each("thing", { "toy 🍎": "摘苹果 摘水果 采摘水果 摘果子 采苹果", "toy 🍊": "摘橘子 摘橙子 采橘子 摘柑橘", "toy 🍑": "摘桃子 采桃子", "toy 🍒": "摘樱桃 采樱桃", "toy 🍐": "摘梨 摘梨子" }, { pose: "pick", setting: "meadow" }),
    [{ thing: "knitting" }, "织帽子 织毛衣 针织 织围巾 打毛衣 织毛线"],
    ...each("pose", {
      raise: "举过头顶 高举 抛 扔 丢 抛起 扣球 垫球 传球 扔起 抛向空中 指挥 指挥交通 举手 比了个耶 比个耶 竖起大拇指 竖大拇指 点赞 比了个赞 比个赞 比了个OK 举起手 击掌 挥拳 伸懒腰 加油 加油打气 摸高", salute: "敬礼 行军礼", clap: "鼓掌 喝彩 叫好 拍手", despair: "崩溃 抱头痛哭 痛哭 大哭 嚎啕大哭 抱头 捂脸 抓狂 头疼 头痛", kick: "踢腿 踢", carry: "搬 搬着 搬运 抬 抬着",
      rock: "荡秋千 坐秋千 秋千", board: "滑滑板 玩滑板", embrace: "拥抱 拥抱在一起 扑进 扑进怀里 扑到 扑入 抱成一团 拥入怀中 搂住 紧抱 依偎着 依偎在 紧紧抱住 抱作一团 相拥 依偎 相拥而泣 抱住 抱在一起 紧紧相拥", kiss: "吻别 亲吻 接吻 拥吻 亲 亲亲 吻 亲了", join: "牵手 挽 拉住 拉手 牵起 牵住 拉着手 十指相扣 手挽着手 手牵手 手拉手 牵着手 携手 挽着 牵着 扶 扶着 搀扶 搀着 手挽手", aside: "等 等着 等待 等候 侧脸 侧颜 侧影 侧身 侧面", away: "背影 背对 背对着", upward: "仰望 抬头 仰头 仰视 望 看着天", lowered: "低头 垂头 弯腰 抽泣 哭着 哭了出来 哭了 垂下头 红着眼眶 红了眼眶 垂眸 哭 叹气 沉默 难过 低下头", think: "挠头 挠挠头 抓头 抓抓头 托腮 沉思 思考 发呆 想 犹豫 琢磨",
      crossed: "抱臂 双手抱胸", meditate: "修炼 修仙 修行 运功 打坐 冥想 盘腿 盘腿坐 盘腿坐着", sit: "坐 坐着 坐下 入座 落座 坐下来 坐好 坐进 瘫坐 坐到 坐在 围坐 端坐", squat: "蹲 蹲着 缩在 缩着 缩成一团 蹲下 蹲下来 挖坑 刨土 拔草 除草 捡垃圾 蹲下身 蹲在 拔 挖 挖出 拔出 深蹲 铲 刨", hug: "救下 救出 救起 抱出 抱出来 哄 哄着 抱 抱着 抱回 抱走 抱进 抱起 搂 搂着 怀抱 抱紧", swing: "挥拍 击球 挥拍击球 接球 发球",
      bite: "吃 吃着 喝 喝着 尝 品尝 吃完 狼吞虎咽 大口吃 抿 抿了一口 抿一口 喝下 喝完 一饮而尽 痛饮 嚼 啃 啃着 咬 咬着 舔 舔着 品 闻 闻着 嗅 偷吃", cook: "烤 炒 煎 炸 烤着 炒着", give: "发 送来 送 送给 让给 借给 赠 献给 付了钱 掏钱 递来 递过 递过来 递上 递出 交还 归还 还给 赠送 塞给 端给 夹给 献上 奉上 转交 发给 分发 派发 传给 捐给 盛给 递到 送到 送上 递给 颁奖 交给 分给 倒 倒上", feed: "喂 喂食 投喂 喂养", craft: "分拣 榨 整理着 做 制作 改裤子 改衣服 改 浇 抹 加入 加上 放入 加点 淋上 浇上 撒上 拌匀 搅匀 捏面团 摆盘 调制 冲泡 研磨 拆卸 剪裁 刻 折纸 测量 卤制 酿 亲手做 包 包着 剥 剥开 拆 拆开 重新做 重做 再做 装好盘 搅拌 打磨 补 拼 捏 织 织着 编 腌 腌制 雕 雕琢 叠 装裱 调配 组装着 加工 手工制作",
      wash: "洗手 洗衣服 清洗 冲洗 搓洗 洗衣", hip: "叉腰 发火 发脾气", point: "指着 指给 指向 指 指路 召唤", pray: "许愿 祈祷 念经 祈福 上香 烧香 拜佛 双手合十 合十 祭奠", skate: "滑冰 溜冰 轮滑 滑旱冰", rub: "按摩 捶背 捶腿 揉肩 捏肩 捏肩膀 揉肩膀 按肩膀 敲背 洗头", row: "划 划着", cover: "打哈欠 打喷嚏 捂嘴 捂住嘴 捂着嘴 咳嗽 擦眼泪 擦掉 擦去 擦干 擦了擦 抹去 擦着 抹眼泪 擦汗 打呵欠", dab: "捉迷藏 躲猫猫 洗脸 涂防晒 护肤 抹脸 涂面霜 擦脸 揉眼睛 捂住眼睛 化好妆 化了妆 补妆 捂着眼睛 蒙住眼睛 按摩脸", soak: "泡脚 洗脚", doze: "趴在桌上 趴在桌子上 趴在桌边 趴在柜台上 趴在书桌上 趴在办公桌上 趴桌上",
    }),
    [{ pose: "hang", thing: "couplets", setting: "alley" }, "贴春联 贴对联 贴福字 挂春联 贴窗花 贴福"],
    [{ pose: "pray", thing: "bouquet", setting: "meadow" }, "扫墓 上坟 祭扫"],
    [{ play: "welcome", pose: "open" }, "张开双臂 拥抱夕阳 拥抱阳光 拥抱自然 拥抱大海 拥抱生活 拥抱未来 拥抱春天 拦住 拦 阻拦 挡住 拦着 张开手臂 展开双臂 张开怀抱 敞开怀抱 张开 拥抱大自然"],
    [{ play: "twirl", pose: "dance" }, "旋转 转圈 转了一圈"],
    [{ thing: "flag" }, "插国旗 插红旗"],
    [{ pose: "wave", thing: "toy 🧽", setting: "room", room: "window" }, "擦窗户 擦玻璃 擦窗 擦黑板"],
    [{ pose: "carry", thing: "pillow", setting: "room", room: "bedroom" }, "叠被子 铺床 整理床铺"],
    [{ pose: "raise", setting: "room", room: "bedroom" }, "起床"],
    [{ pose: "raise", thing: "toy ⚪", setting: "snow", mood: "snow", land: ["snowfield"] }, "打雪仗 扔雪球 丢雪球"],
    [{ pose: "leap", weather: "rain", mood: "rain" }, "踩水坑 踩水"],
    [{ pose: "raise", mood: "night", weather: "fireflies" }, "捉萤火虫 抓萤火虫 扑萤火虫 追萤火虫"],
    [{ pose: "show", thing: "toy 🌿", setting: "terraces", land: ["tea"] }, "采茶 摘茶 采茶叶"],
    [{ pose: "leap", costume: "sport", setting: "reef" }, "潜水 浮潜"],
    [{ pose: "sing", costume: "hanfu", headwear: "phoenix", setting: "stage" }, "唱戏 唱京剧 唱昆曲 唱越剧 唱黄梅戏"],
    [{ pose: "point", thing: "toy 🪄", weather: "sparks" }, "施法 念咒 念咒语 施展魔法 施展法术 作法"],
    [{ pose: "row", thing: "toy 🛶", setting: "lotus", land: ["lotus"] }, "采莲 采莲蓬 荡舟"],
    [{ thing: "phone" }, "玩手机 刷手机 刷短视频 扫码 看手机 发信息 发微信 发消息 发短信 回信息"],
    [{ thing: "toy 🎸" }, "弹尤克里里 弹电吉他 弹吉他 弹着吉他 弹起吉他"],
    [{ pose: "dance", dance: "sway", setting: "city" }, "跳广场舞 广场舞"],
    [{ pose: "dance", dance: "sway" }, "…舞 跳交谊舞 跳舞 起舞 扭动 摇摆 蹦迪 舞蹈 热舞 跳 翩翩起舞 共舞 跳起舞"],
    [{ pose: "ballet", dance: "sway", costume: "dress" }, "芭蕾 芭蕾舞 跳芭蕾"],
    [{ pose: "leap", play: "cheer" }, "做游戏 玩游戏 跳远 跳高 立定跳远 跃出 跃 跃下 跃过 跳出 欢呼 雀跃 跳跃 跳起 跳到 跳在 跳向 跳来跳去 跳上 跳下 跳下来 跳过 跳进 蹦跳 跳上来 蹦起来 跃起 蹦 蹦蹦跳跳 跳起来"],
    [{ pose: "lunge", play: "fight", thing: "sword" }, "舞剑 耍大刀 耍剑 拔剑 挥剑 练剑 持剑 比剑 执剑 对决 决斗"],
    ...each("thing", { staff: "练棍 耍棍 舞棍", spear: "练枪 耍枪" }, { pose: "lunge", play: "fight" }),
    [{ pose: "lunge", play: "fight" }, "对峙 交手 过招 厮杀 打斗 出拳 格斗 对打 挥刀 拔刀 出剑 战斗 比武 打架 打拳 练武 练拳 太极 太极拳 打太极 打太极拳 武术 练功 拳击 打拳击"],
    [{ pose: "stretch", costume: "sport" }, "瑜伽 做瑜伽 练瑜伽 练习瑜伽 拉伸 压腿 健身操 做操 广播体操 做广播体操 早操 课间操 热身 做拉伸"],
    [{ pose: "hug", animal: "cat" }, "撸猫"],
    [{ pose: "heart", smile: 1 }, "比心 比爱心 比耶 比赞"],
    [{ pose: "sleep", setting: "room", room: "bedroom" }, "病倒 病倒了 卧病在床 躺在床上 趴在床上 躺床上 躺在病床上 靠在床上 躺在被窝里"],
    [{ sleeps: true, lies: true }, "赖床 睡 睡觉 上床 做梦 睡着 熟睡 入睡 打盹 小憩 午睡 打瞌睡 安睡 沉睡 酣睡 睡懒觉 打呼噜 午休 睡午觉 呼呼大睡 睡大觉 酣然入睡"],
    [{ lies: true, isPlain: true, setting: "garden", mood: "day" }, "晒太阳"],
    [{ lies: true, pose: "lie" }, "打滚 趴 趴着 趴在 躺 躺着 躺在 卧 卧着 蜷缩 蜷 趴下 躺下 窝在 蜷成"],
    [{ pose: "glance", play: "turn" }, "回头 回眸 转头 转身 转过身 回过头 回眸一笑 蓦然回首 回首"],
    [{ pose: "walk", play: "stride", setting: "mountains", land: ["green"] }, "下山 上山 登山 爬山"],
    [{ pose: "knock", setting: "doorway" }, "敲门 打开门 开门 关门 推开门 推门 叩门 拉开门"],
    [{ pose: "salute", thing: "flag", setting: "meadow", land: ["school"] }, "升旗 升国旗"],
    [{ pose: "speak", play: "talk", setting: "room", room: "living" }, "讲故事 讲睡前故事"],
    [{ pose: "doze", setting: "room", room: "class" }, "趴在课桌上"],
    [{ pose: "upward", setting: "mountains" }, "登高 登高望远"],
    [{ pose: "sweep", thing: "toy 🧹", setting: "snow", mood: "snow", land: ["snowfield"] }, "扫雪 铲雪"],
    [{ pose: "wave", play: "greet" }, "挥手 挥挥手 招招手 送别 挥别 呼唤 呼喊 道别 摆手 摆摆手 招手 招呼客人 招呼 打招呼 告别 挥舞 再见 喊"],
    ...each("pose", { clasp: "行礼 鞠躬 作揖 拱手 抱拳 道歉 赔罪 拜年 认错 承认错误 检讨 赔礼道歉 赔礼 赔不是", kneel: "跪 下跪 磕 磕了个头 磕了三个头 磕头 跪拜 跪在 跪着 单膝跪地" }, { play: "bow" }),
    [{ pose: "walk", play: "stride", setting: "stage" }, "上台 登台"],
    [{ pose: "walk", play: "stride", setting: "doorway" }, "爬楼 爬楼梯 上楼 下楼 上楼梯 下楼梯"],
    ...each("pose", { run: "冲出 冲进 跑来跑去 跑出 跑进 冲向 跑向 跑 奔跑 冲过来 冲上去 冲下来 扑 扑向 扑过去 奔向 奔来 追赶 追上 追着 逃 逃走 逃离 冲线 起跑 跑过来 跑过去 跑回 跑上 跑下 跑去 跑到 跑开 追 冲 跑步 追逐 奔 狂奔 飞奔 慢跑 奔腾 奔驰 飞驰 疾驰 驰骋 跑过 跑来 冲刺 冲锋 逃跑 接力 接力跑 接力赛 跑接力 短跑 长跑 跨栏 赛跑 晨跑 夜跑", walk: "回家 上马 下马 立马 刹车 停车 上车 下车 走 散步 后退 倒退 退后 涌入 涌进 涌上 登机 登船 迈步 踱步 闲逛 走动 走路 走上 走下 走到 走回 走出来 走过来 走过去 走进来 走出去 下台 入场 进场 离场 出场 跋涉 赶去 赶来 踏进 踏雪 迈进 迈向 跨过 跨进 走远 走开 走上前 漫步 走来 走去 走过 前行 行走 走进 走出 赶路 穿过 穿行 走向 逛 行驶 驶过 驶 开过 溜达 穿越 潜行 赶 赶着 赶海 徒步" }, { play: "stride" }),
    [{ pose: "lead", play: "stride", animal: "dog", thing: "leash" }, "遛狗 溜狗"],
    [{ pose: "walk", play: "stride", thing: "toy 🛍" }, "购物"],
    [{ pose: "walk", play: "stride", thing: "toy 🛍", setting: "street" }, "逛街"],
    [{ pose: "ski", costume: "coat", setting: "snow", mood: "snow", land: ["snowfield"] }, "滑雪"],
    ...each("pose", { swim: "游泳", surf: "冲浪" }, { costume: "sport", setting: "sea" }),
    [{ play: "sing", pose: "sing", thing: "toy 🎤" }, "唱歌 歌唱 唱 演唱 高歌 弹唱 唱着歌"],
    [{ play: "offer", pose: "show" }, "展示 推荐 介绍 递 带货 手持 捧 拿 端 举 拿起 捧起 端起 端来 端上来 端出 举着 亮出 抓起 抓着 抓住 夹起 夹着 捏着 捏起 托着 托起 拾起 拾 挑着 接过 接过来 接住 收下 取出 取下 取来 掏 翻出 摸出 拧开 掀开 揭开 撕开 剥着 削着 舀 舀起 盛 盛出 捞 捞起 捞出 拿出 拿着 捧着 端着 举起 提 提着 拎 拎着 拖 拖着 握 握着 握住 攥 攥着 撑 撑着 打着 叼着 掏出 抽出 摘 剪 采 捡 捡到 拾到 采起 捡起 拄 拄着 背 背着 扛 扛着"],
    [{ pose: "speak", play: "talk", setting: "market" }, "吆喝 叫卖 卖 摆摊"],
    ...each("pose", { speak: "教 辅导 指导 讲学 讲话 致辞 讲 讲述 讲解 直播 主持 演讲 劝 劝说 唠叨 抱怨 宣讲 教书 配音 播音 讲题 上课 讲课 答辩 毕业答辩 吟诗 作诗 朗诵 吟诵 卖货 直播卖货 直播带货 汇报 述职 发言", chat: "聊天 聊着 聊着聊着 争吵 争执 聊 谈话 攀谈 闲聊 谈笑 砍价 讨价还价 商议 拌嘴 斗嘴 交谈 开会 辩论 吵架 讨论 商量 开会讨论 谈判 谈心 把脉 聊着天 说笑 有说有笑 面试 相亲 约会" }, { play: "talk" }),
    [{ mood: "night", isSky: true }, "赏月"],
    ...each("room", { carriage: "挤地铁 坐地铁", atelier: "看展 逛展 看画展 看展览" }, { setting: "room" }),
    [{ setting: "palace", land: ["palace"] }, "登基 上朝 早朝"],
    [{ isAfloat: true }, "漂浮 悬浮 飘浮"],
    [{ thing: "zither", pose: "pluck" }, "弹古筝 弹奏古筝 弹古琴 弹奏古琴 抚琴 抚古琴 弹筝 奏琴"],
    [{ thing: "piano", pose: "play" }, "弹钢琴 练钢琴 学钢琴 练习钢琴 弹琴 练琴 弹起钢琴 弹着钢琴"],
    [{ thing: "dumbbell", pose: "lift", costume: "sport" }, "举重 举铁 撸铁 举哑铃"],
    [{ isPlain: true, isBarefoot: true }, "光脚 赤脚 赤足 光着脚 赤着脚 光着脚丫 光着小脚"],
    // A thing alone would only stand for it.
    [{}, "哺乳 涂指甲油 美甲 做指甲 涂指甲 倒进 倒入 抛学士帽 扔学士帽 抛帽子 扔帽子 种下 栽下 着火 起火 失火 划龙舟 赛龙舟 龙舟赛 撒网 玩雪 抓 捉 脱下 卖唱 泡澡 看牙 拔牙 盖房 烧陶瓷 做手术 挑水 输液"],
    [{ isPlain: true }, `并排 并肩 推开 敲开 拉开 上坡 下坡 踮脚 踮着脚 踮起脚尖 做朋友 交朋友 成为朋友 修剪整齐 搭 外搭 内搭 梳理 扬起 吹起 风吹 照着 颤动 卷起 掀起 溅起 激起 撒下 期待 渴望 怀念 回味 沉浸 沉醉 陶醉 凝望 倾听 聆听 激励 拼搏 挑战 超越 追求 追梦 觉醒 穿梭 停留 驻足 停泊 守候 徘徊 弥漫 笼罩 蜿蜒 连绵 起伏 矗立 耸立 屹立 簇拥 燃烧 沸腾 翻滚 翻腾 涌动 汹涌 拍打 摇曳 荡漾 飘扬 飘逸 飘动 喷出 洒落 滑落 滴下 交织 交错 交融 融合 融化 凝聚 呼啸 倾斜 倾泻
      低垂 伸展 伸出 伸手 展翅 舒展 显露 展现 突出 凸显 体现 象征 代表 表现 传递 传达 营造 打造 塑造 结合 搭建 布置 装饰 点睛 悬挂 摆动 镶嵌 排列 堆叠 重叠 堆积 环抱 包围 掩映 遮挡 遮住 隐藏 延续 延长 横跨 贯穿 窜 窜起 升腾 腾空 冲天 扑面而来 扑鼻 飞扬着 纷飞 漫天飞舞 飞速 快速 奔涌 奔流 倒挂 回荡 迎风 随风 踏上 踏着 踩 踩着 踩在 专注 专心 着急 得意 骄傲 疲惫 好奇 发呆着 加班加点 招揽 招揽顾客 光顾 等车 候车 挑 挑选着 赶往 赶路着 治疗 帮 相拥着 团结 迎接着 开启 开幕 庆祝着 冒出 冒起 缭绕 升 升空着 下沉 沉 浮 浮在 浮着 半躺 眯眼 睁 睁大 眨 闭 闭着 闭眼 张 张着 张嘴 竖 吐 吐着 吐舌头 喘 摇晃 晃 晃着 颤抖 发抖 滴 滴着 淌 渗出 沾 沾着 沾满 裹 裹着 包裹着 缠绕 绕 绕着 穿插着 探店 诱人 空荡 空荡荡 排长队 排起长队 敲响 等客 接客 拉客 动手 着手 随手 顺手 亲手 联手 放手 得手 插手 抬手 松手 空手 徒手 反手 住手 还手 脱手 失手 施工 罢工 分工 动工 复工 做工 上工 务工 动员 裁员 请客 做客 载客 出兵 当兵 阅兵 征兵 移民 便民 汇总 报警 预警 就医 求医 行医 学医 拜师 出师 开发 爆发 引发 激发 突发 打发 启发 自发 蒸发 揭发 诱发 喷发 萌发 挥发 焕发 抒发 颁发 迸发 奋发 出马 落马 拍马 吹牛 吃醋 完蛋 滚蛋 出院 通车 分摊 开店 买房 晒 晒着 靠墙 晾晒 晾 晾在 湿透 熄灭 起 燃起 亮起 吹乱 愣 愣着 怔 怔着 盖 盖着 盖上 叼 泛 泛着 泛起 透着 透出 迷人 动人 感人 惊人 歪 歪着 歪头 歪着头 探 探出 探出头 采蜜 演奏 回答 回答问题 提问 告白 奔月 敬老 要 切成 四溅 飞溅 扎 扎着 装盘 切片 涅槃 排队 进球 开着 踮起脚 分享 散落 留 留着 蓄 成 围成 手捧 上市 上新 系 系着 独立 保持 听见 听到 滴落 遇到 碰到 试 串 翻 翻着 交 回国 出门 进门 是 起来 站 站着 站在 站立 放 放着 放在 摆 摆着 摆放 摆满 位置 还有 挤 拥挤着 挤在一起 摆在 堆满 有 带 带着 穿 穿着 身穿 身着 戴 戴着 头戴 佩戴 披 披着 看 看着 看向 看见 看到 盯着 观看 欣赏 赏 来 来到 去 到 过 回 出 出来
      出去 进 用 平铺 铺 铺着 铺满 挂 挂着 挂满 开 盛开 开满 绽放 照 照进 照进来 照在 洒 洒在 洒满 映 映照 倒映 充满 环绕 围绕 围 围着 围在 飘 飘落 飘着 落 落下 吹 吹过 吹着 靠 靠着 靠在 倚 停 停着 停在 面对 对着 陪 陪着
      陪伴 准备 开始 正在 学 摸 抚摸 打开 眯 眯着 眯起 看护 归来 返航 出海 归 收集 寻找 找 受伤 挑选 选 买 牵 拉着 表白 乘凉 纳凉 接机 听 飞舞 飘舞 舞动 挥汗如雨 摘下 淋 淋着 淋湿 摇 摇尾巴 吃草 撒 撒着 包装 刚出生 发现 遇见 探险 探索 观察 保护 救 救援 听讲 认真听讲 升起 升起来 醒 睡醒 刚睡醒 醒来 适合 望向 远望 垂下 晃动 轻晃 覆盖 勾边 束起 挽起 盘起 展开 延伸 占满 居中 悬 悬在 缀着 铺开 过渡 叠着 映着 映入 堆 照顾 照料 丰收 整理 收拾 张望 盼 盼望 盼着 推 推着 推倒 惊叹 守望 立于 立在 立 搬进 插 挥 从军 出征 回头率 迎客 接待 服务 打卡 南飞 逗 工作 上班 下班 享受 感受 爱 喜欢 合影 合照 合影留念 留念 见面 相遇 相伴 放松 休息 度假 玩 玩耍 嬉戏 忙碌 忙 打工 创业 接 带领 露出 流露 散发 冒着 冒 飘出 装 装满 装着 写着 发光
      发亮 闪烁 闪耀 亮 亮着 点亮 照亮 照耀 点 点着 生长 长满 长 坐落 流 流淌 流过 映衬 点缀 搭配 穿插 拍摄 拍 特色 刚出炉 出炉 放学 上学 营业 经营 团圆 团聚 聚 散 当 成为 叫 变 变成 刚 想要 作 做成 有点 没
      对视 相视 比赛 参加 训练 练习 表演 演出 出发 路过 经过 守护 守着 陪玩 祝福 祝 迎 迎着 背靠 面向 朝着 显得 露 住 住在 热爱 努力 奋斗 打扮 回望 眺望 遥望 远眺 俯视`],
    // Told of people, and seen of nobody.
    [{ isPlain: true }, `没想到 谁知道 谁知 不料 暖手 捂手 知道 进行 决定 认为 需要 出现 使用 要求 提出 表示 得到 进入 完成 获得 觉得 希望 回来 离开 见到 支持 接受 注意 感到 认识 结束 相信 听说 找到 恢复 帮忙 帮助 看看 想到 想起 忘记 忘了 懂得 懂 理解 担心 失去 回到 回去 进来 进去
       承认 点头 点点头 摇头 摇摇头 停止 放心 接近 靠近 走近 返回 怀疑 继续 不见 看出 说完 说出 说起 忍不住 起身 赶到 到达 抵达 拿到 收到 遭到 留下 留在 答道 叹息 叹了口气 佩服 羡慕 后悔 原谅 想念
      重逢 偶遇 相识 相认 认出 认出来 分手 离婚 退休 辞职 升职 加薪 失业 失恋 考上 得知 获奖 赢得 赢 赢了 输了 胜利 失败 成功 迟到 回应 打算 尝试 试着 习惯 惊醒 早起 早睡 赖床不起 上大学 上小学 上中学 上高中 上幼儿园 考上大学 做鬼脸 扭扭腰 转转脖子 扭腰 拉得很长 拉长 拉得长长的 埋头 说不出话 说不出 摔一跤 口渴 渴了 饿了 肚子饿 饿肚子 小课堂 抽奖 考 科目 停电 跑题 加把劲 等着吃 上钩 鱼上钩了 指点 困 困得 累得 新手 关灯 买票 安检 减肥 爬起来 挑眉 戒烟 录取 出嫁 练 排着队 改造 翻修 进站 出站 到站 发抖音 发朋友圈 发快手 发视频号 发小红书 发公众号 发群里 急 备注 嫌 嫌弃 发烧 感冒 头晕 病了 丢人 丢脸 走丢 走丢了 走失 走散 上桌 端上桌 换 换好 做好 做完 抢 抢着 试戴 试穿 门打开 吵醒 叫醒 翻遍 惊讶 震惊 惊喜 吃惊 皱眉 皱起眉头 皱着眉 皱着眉头 皱眉头 皱了皱眉 眨眼
      踢水花 溅水花 空着 空无 不肯 不愿 不愿意 不想 不敢 舍不得 吹口哨 吹哨 吹哨子 眨了眨眼 瞪 瞪大 瞪着 睁开 睁开眼 睁开眼睛 闭上 闭上眼 闭上眼睛 闭着眼 闭着眼睛 松了口气 松口气 深呼吸 凝视 注视 盯 打量 偷看 目送 端详 参观 游览 检查 查看 了解 咨询 询问 打听 商讨 选择 决心 证明 说明 提供 体验 品味 发生 改变 变得 变为
      属于 拥有 具有 存在 包含 包括 位于 来自 带来 带走 跟随 跟着 跟上 跟在 紧跟 追随 路遇 撞见 撞上 迎面 迎面走来 迎上去 转入 传来 响起 响 停下 停下来 停住 停下脚步 站住 站起来 站起身 坐起来 坐起身 赶快 赶紧 赶忙 连忙 急忙 匆忙 抓紧 搞定 解决
      处理 办理 负责 管理 组织 举办 举行 开展 推出 发布 庆贺 恭喜 迎来 度过 过节 过生日 经历 长大 成长 老去 变老 出生 诞生 去世 离去 消失 消失在 隐约 显现 呈现 浮现 流逝 过去 到来 来临 降临 抵挡 忍住 忍着 憋 憋着 强忍 强忍着 拒绝 同意 答复
      许诺 承诺 欺骗 骗 骗了 误会 嘲讽 看不起 瞧不起 命令 吩咐 威胁 逼 逼迫 背叛 报仇 复仇 逆袭 重生 穿越到 归隐 坚持 放弃 努力学习 拼命 奋力 用力 使劲 小心 小心翼翼 不小心 一不小心 无意 故意 假装 装作 好像 似乎
      显示 提示 通知 宣布 宣告 公布 拥有着 率领 带队 指引 引导 教会 学会 掌握 明白 清楚 记得 记住 记起 牢记 珍惜 珍藏 收藏 保存 保管 保留 保证 保障 满足 满意 合作 配合 协作 互动 互相 相互 相随 相依 相守 相约 相聚 相见 碰面 会面 会合 集合
      出门去 回家去 回老家 返乡 回乡 归乡 离家 离乡 出差 出国 出游 游玩 玩闹 打闹 嬉闹 闹 闹着 吵闹 哭闹 撒娇 耍赖 犯错 闯祸 捣乱 淘气 生病 住院 康复 痊愈 值班 执勤 巡逻 上岗 营业中 待客 招待 款待 关门了 早上开门 开门营业 开门迎客 开门做生意 开门啦 打烊 开工 收工 完工 竣工`],
  ],
  feeling: [
    [{}, "新鲜 鲜嫩 饱满 香甜 酸甜"],
    [{ smile: 1 }, "开心 快乐 幸福 高兴 欢乐 喜悦 笑 微笑 大笑 哈哈大笑 笑容 灿烂 可爱 甜美 活泼 热情 兴奋 激动 欢快 喜庆 甜蜜 笑着 热闹 冷笑 苦笑 偷笑 傻笑 坏笑 嘲笑"],
    [{ smile: 0.5 }, "面带 无辜 感动 温柔 温暖 治愈 宁静 安静 平静 优雅 浪漫 温馨 恬静 悠闲 慵懒 自信 亲切 唯美 惬意 清新"],
    [{ smile: 0.1 }, "孤独 忧郁 悲伤 伤感 忧伤 冷漠 高冷 冷酷 严肃 坚定 霸气 冷静 沉稳 愤怒 生气 神秘 恐怖 紧张 寂寞 凄凉 失落 委屈 冷艳 害怕 愣住 愣住了 呆住 怔住 哽咽 哭泣 流泪 落泪"],
  ],
  view: [
    ...each("shot", { face: "大特写 脸部特写 面部特写", close: "特写 头像 妆容", half: "半身 半身照 近景 半身像", full: "全身 全身照 中景 走秀 穿搭 全身像", far: "远景 全景 大远景 航拍 俯瞰 鸟瞰 广角", }),
  ],
  style: [
    ...each("look", { wash: "水彩 水彩画 水彩风 水彩画风", crayon: "绘本 儿童画 儿童绘本", clay: "黏土 粘土", flat: "扁平 扁平化 矢量", anime: "二次元 动漫 日漫", }),
    ...each("costume", { hanfu: "唐代 宋代 唐朝 宋朝 明朝 明代 清朝 清代 汉代 秦朝 汉朝 三国 大宋 大明 古时候 武侠 古风 国风 国潮 古代 江湖 仙侠风 古典 新中式", qipao: "民国 老上海", suit: "商务 职场", sport: "运动 健身", hoodie: "潮流 嘻哈 街舞", }),
    [{ look: "ink", style: "ink", setting: "mountains", mood: "mist" }, "水墨 水墨画 水墨风 毛笔画 写意画 山水画 国画 国画风 国画风格 水墨画风"],
    [{ look: "wash", costume: "hanfu" }, "工笔 工笔画"],
    [{ look: "impasto", style: "oil" }, "厚涂"],
    [{ look: "oil", style: "oil" }, "油画 油画风 油画风格 丙烯 丙烯画 水粉 水粉画"],
    ...each("look", { comic: "美漫", meadow: "漫画 宫崎骏 吉卜力 漫画风" }, { style: "comic" }),
    [{ look: "photo", style: "film" }, "胶片 老照片 复古"],
    [{ look: "pixel", style: "pixel" }, "像素 像素风 像素画"],
    [{ look: "sketch", style: "sketch" }, "素描 素描风 素描画 铅笔画 速写 炭笔画 钢笔画 铅笔素描"],
    ...each("look", {
      outline: "线稿 简笔画风 线稿风 线描 白描 简笔画 简笔 线条画 线描画 线条图 涂色 涂色画 涂色图 涂颜色 填色 填色画 填色图 涂鸦本 黑线条 黑色线条 黑白线条 单色线条 单线条 细线条 粗线条 简单线条 简洁线条 勾线 勾线画 描边画",
      chalk: "粉笔画 粉笔画风 黑板画 黑板报 板报", papercut: "剪纸画 剪纸风 剪纸风格 窗花", pencil: "蜡笔画风 蜡笔风 彩铅风 蜡笔 蜡笔画 油画棒 油画棒画 涂鸦画 彩铅 彩铅画 彩色铅笔 彩色铅笔画 彩笔画 水彩笔画 手抄报", woodcut: "版画 版画风 木刻 木刻版画 黑白版画 印章画",
      sticker: "贴纸 贴画 不干胶 表情包", mark: "标志 logo Logo LOGO 图标 徽标 商标 店标 班徽 校徽 队徽 会徽 徽章", stitch: "十字绣 拼豆 拼豆图 钻石画",
    }),
    // Plans and crafts that nobody here knows.
    [{}, `示意图 原理图 流程图 结构图 解剖图 平面图 户型图 思维导图 关系图 路线图 电路图 图表 折线图 柱状图 饼图 地形图 浮世绘 敦煌壁画 唐卡 沙画 年画 木版年画 连环画 皮影画 皮影戏风格 布贴画 布艺画 衍纸画 掐丝珐琅 景泰蓝 漆画 玻璃彩绘 彩绘玻璃 烙画 糖画 麦秆画 羊毛毡 毛毡 低多边形 抽象画 波普 波普风 立体派 印象派 莫奈 梵高 马赛克
      刺绣画 折纸画 木雕画 石雕画 泥塑画 浮雕画 编织画 扎染画 蜡染画`],
    [{ look: "mono", style: "mono" }, "黑白 黑白照 黑白照片"],
  ],
  /** Shown standing there, nobody would be doing this. */
  feat: [
    [{ pose: "ride", play: "stride" }, "骑 骑着 载着 载 跨上 骑上 骑在"],
    ...each("thing", { "toy 🚲": "骑行 骑车 骑单车 骑自行车", "beast 🐎": "坐在马背上 骑在马背上 骑马 策马 策马奔腾" }, { pose: "ride", play: "stride" }),
    [{ isAfloat: true, play: "stride" }, "飞 飞过 飞来 飞行 飞翔 翱翔 盘旋 游 游动 游过 游来 游来游去 升空 航行"],
    [{}, "敲钟 撞钟 攀岩 跳伞 弹 弹奏 拉琴 吹奏 倒立 爬 喷火 驮着 让座 拥挤 跳水 蹦极 骑大马"],
  ],
  body: [[{ years: 14 }, "上初中 读初中 念初中"], [{}, `膝盖 额头 脖子 后背 脸 脸庞 脸颊 浑身 肩头 全身上下 脸蛋 脸蛋儿 小脸 手 双手 手里 手中 手上 眼睛 …眼 …瞳 瞳孔 …眸 眼 眼里 眼眶 嘴 嘴角 鼻子 耳朵 头 肩 肩膀 肩上 腿 脚 脚下 脚步 身体 身上 身后 身旁 身边 身影 肚子 左手 右手 小手 大手 怀里 怀中 皮肤 尾巴 爪子 毛 绒毛 毛发
      翅膀 牙齿 指尖 指甲 手指 掌心 心里 泪水 眼泪 泪 汗水 背后`]],
  /** What speaks of the picture itself, or of what nobody sees. */
  idea: [
    ...each("shape", { round: "圆脸 圆脸蛋 圆圆脸", tall: "高挑 个子高 个子很高 大高个 高高瘦瘦", short: "矮 矮矮 矮矮的 矮小 个子矮 个子很矮", full: "胖 矮胖 胖胖 胖胖的 胖乎乎 胖乎乎的 微胖 圆滚滚 丰满 胖墩墩 发福", expecting: "怀孕 挺着大肚子 大着肚子", slim: "瘦 瘦瘦 瘦瘦的 瘦高 瘦小 苗条 纤细 瘦弱" }),
    [{ isView: true, mood: "night" }, "夜景"],
    [{ land: ["mirror"] }, "倒影 水中倒影 镜面"],
    [{ land: ["path"] }, "石板小路 石板小径 石子路 鹅卵石路 鹅卵石小路 碎石路 小路 小径 山路 乡间小路 路上 …路"],
    [{ land: ["road"] }, "公路 …公路 道路 大道 …大道"],
    [{ isView: true }, "无人 空无一人 风景 景色 壁纸 手机壁纸 电脑壁纸 桌面壁纸 美景 风光"],
    [{ isWanted: true }, "中式 日式 欧式 法式"],
    [{ isStrong: true }, "肌肉 增肌 健美 腹肌"],
    [{ isCrystal: true }, "水晶 琉璃 玻璃"],
    [{ isWet: true }, "水珠 水滴 露珠 露水"],
    [{ isAside: true }, "留白"],
    [{}, "底稿 草稿 图样 样稿 草图 花样 样图 大方 大气 朴素 朴实 萌 呆萌 软萌 酷 文艺 美观 别致 新颖 耐看 端正 接地气 立体 立体感 圆润 虚化 线 粗线 细线 横着 竖着 横着的 竖着的 横的 竖的 横版 竖版 横图 竖图 简单点 粗点 细点 大点 小点 亮点 暗点 淡点 浓点 深点 浅点 清楚点 可爱点 好看点 漂亮点 热闹点 喜庆点 干净点 大方点 鲜艳点"],
    [{}, `美食摄影 手机摄影 手机拍摄 产品摄影 静物摄影 站姿 姿 金发碧眼 非裔 拉丁裔 亚裔 混血 线索 无糖 无籽 无骨 无核 无油 无添加 无刺 无烟 四格 多格 格 竖排 横排 大字 小字 宫格 九宫格 四宫格 三宫格 图 图片 家政 巅 之巅 魔法 魔幻 奇幻 梦幻 木质 皮质 营养 鬃毛 丝绒 绒布 绸缎 倒计时 花边 蒸汽朋克 班 …班 …课 课程 红火 水波纹 波纹 复古风格 简约风格 私教 大吉 钜惠 特惠 优惠 折扣 打折 满减 秒杀 福利 首发 限时 会员 团购 靠窗 电商 贺图 大盘 大碗 大杯 小红书 公众号 微信 微博 快手 抖音 淘宝 作文 科普 头图 对象 现象 印象 景象 气象 抽象 想象 米其林 微距 车窗 烤炉 脚印 足迹 果肉 竹影 表带 皮表带 外壳 瓶身 杯身 机身 照片 …照 插画 宣传画 墙画 挂画 海报 …海报 封面 画面 镜头 场景 背景 风格 …风 …式 氛围 光线 光影 光 光晕 构图 主体 主题 标题 文字 字 字体 文案 细节 质感 感觉 …感 色调 …调 画风 作品 视频
      短片 …片 …剧 …动画 广告 宣传 品牌 产品 商品 主图 效果 比例 画质 高清 超清 分辨率 镜头感 自然 天空 天上 空气 大自然 水 火 石头 土 地面 地面上 水面 世界 生活 日常 故事 传说 童话 爱情 时光 岁月
      记忆 梦 梦境 未来 科技 科幻 …力 …性 …度 …味 …意 美 瞬间 时刻 一天 周末 节日 假期 春游 秋游 郊游 时代 年代 季节 东西 事 事情 样子 状态 方向 地上 上空 远处 远方 近处 上方 下方 前方 后方 中央 中间 旁边
      面容 问题 话题 难题 方案 建议 计划 醒木 冰镇 一笼 笼 屉 电竞 黄沙 风沙 题 …题 大大的 浓墨 换季 清仓 甩卖 大甩卖 化工 人工 轻工 军工 把手 人手 棘手 三农 全民 前者 后者 两者 二者 总动员 糟糕 傻瓜 混蛋 坏蛋 泪花 眼花 天花 心肠 补丁 九龙 一条龙服务 宝鸡 好象 迹象 意象 股市 楼市 牛市 脑海 先河 低谷 全市 票房 王室 皇室 辅食 建盏 原地 表 遍 话 上门 瓶 罐 盒 袋 Q版 Q版卡通 卡通 卡通形象 萌系 拟人 剪影 励志 自然光 浅景深 景深 俯拍 仰拍 平视 亚洲 东方 西方 欧美 人种 竹编 草编 藤编 手编 当众 当场 当面 一篮 一筐 一碟 一屉 一捆 一摞 一沓 一扎 …光 军训 重笔 字画 红纸 金字 烫金 高端 高级 高档 精致 奢华 简约 极简 现代 时尚 复古风 摄影 披肩 留出 渲染 现代化 超高清 双重曝光 出镜 目光 呼吸 姓氏 祥云 书法字 毛笔书写 印章 宣纸 浮雕 金边 圆框 边框 朋友圈 配图 主题曲 冷光 高峰 晚高峰 早高峰 搞笑 早安 晚安 睡前 睡前故事 面前 眼前 跟前 四周 周围 边 角落 前景 后景 中心 左侧 右侧 前面 后面 里面 外面 底部 顶部 新品 新款 爆款 同款 旧款 部分 电影 人间 世间 民间 时间 一盏盏 产品设计 设计 窗外 现场 会议 线上 线下 …图 声音
      …声 音乐 …曲 歌 歌曲 …歌 旋律 名字 国家 大家庭 手工 功夫 工夫 人生 青春 梦想 回忆 思念 心 心情 情绪 眼神 表情 姿势 姿态 动作 造型 形象 …形 参考 参考照 拼贴 补充 描述 创建 …状 头顶 全国 模样 气质 气息 …气
      诗意 禅意 影子 轮廓 线条 图案 花纹 纹理 材质 空间 元素`],
  ],
};

/** "*水果" stands for some of all kinds, and so does "几种水果". */
const formsOf = (word: string) =>
  word.startsWith("*")
    ? ["", "几种", "各种", "多种", "几样"].map((some) => some + word.slice(1))
    : [word];

/** Words as they stand, and by how they end. */
const whole = new Map<string, Meaning>();
const endings = new Map<string, Meaning>();
const kinds = Object.keys(entries) as Kind[];
const told = kinds.flatMap((kind) =>
  entries[kind].map(([draws, words]) => ({ kind, draws, words })),
);
for (const { kind, draws, words } of [...told, ...toyWords])
  for (const word of words.split(/\s+/).filter(Boolean).flatMap(formsOf))
    if (word.startsWith("…")) endings.set(word.slice(1), { kind, draws });
    else whole.set(word, { kind, draws });

/** Every word that a dictionary has to know, so that it is never cut in two. */
export const known = [...whole.keys(), ...endings.keys()].filter((word) => word.length > 1);

/** Whether a word is known as it stands, and not only by how it ends. */
export const isListed = (word: string) => whole.has(word);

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
