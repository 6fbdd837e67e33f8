import type { Draws, Kind, Meaning } from "./meanings";

/**
 * What the studio draws for words. "…犬" stands for itself and for every longer word that ends so; the longest
 * that fits counts. Nobody can draw what stands behind empty braces.
 */
type Entries = readonly (readonly [draws: Draws, words: string])[];

// biome-ignore format: one meaning a line
const people: Entries = [
  [{ people: ["woman"] }, "…女 女性 女士 女郎 女生 女孩 女孩子 女子 女人 美女 姑娘 少女 小姐 小姐姐 …姐 阿姨 太太 妻子 老婆 儿媳 女友 女朋友 妈妈 …妈 母亲 妈咪 模特 主播 博主 达人 网红 女神 美人 闺女 老板娘 舞者 歌手 伴娘 她 …姨 …娘 …嫂 …妇 …妹 女主 女主角"],
  [{ people: ["man"] }, "…男 男性 男士 先生 男生 男孩 男孩子 男子 男人 小伙 小伙子 小哥 …哥 大叔 …叔 帅哥 少年 青年 丈夫 老公 男友 男朋友 爸爸 …爸 父亲 程序员 司机 警察 船长 …工 …匠 …民 …员 …夫 小丑 他 年轻人 …学家 …术家 …乐家 …琴家 画家 作家 专家 选手 乐手 鼓手 骑手 …客 男主 男主角 …人 …师 …贩 保安 门卫 导游 舅舅 裁缝"],
  [{ people: ["girl"] }, "小女孩 女童 萌娃 女儿 小姑娘 妹妹 小丫头 小公主 小妹妹 孙女 女娃"],
  [{ people: ["boy"] }, "小男孩 男童 儿童 孩子 宝宝 小朋友 小孩 小孩子 …娃 儿子 弟弟 孙子 小孙子 孩童 …童 男娃"],
  [{ people: ["grandmother"] }, "奶奶 外婆 姥姥 老太 老太太 婆婆 老婆婆 阿婆 老妇人 老妇"],
  [{ people: ["grandfather"] }, "爷爷 外公 老人 老爷 姥爷 老爷爷 老头 大爷 老者 老人家 老汉 阿公 老翁 老头子 老爷子"],
  [{ people: ["woman"], costume: "shirt" }, "老师 教师 教练 讲师 白领 秘书 前台 客服 店主 摊主 房东 助理 实习生 同事 邻居 室友 客户"],
  [{ people: ["woman"], costume: "doctor" }, "医生 宠物医生 护士 大夫 医师 药师"],
  [{ people: ["woman"], costume: "tee" }, "学生 …学生 同学 高中生"],
  [{ people: ["woman"], costume: "gown" }, "新娘 新娘子"],
  [{ people: ["woman"], costume: "fairy" }, "仙女 仙子 嫦娥 神女 飞天 女仙 花仙子 天女 洛神 女鬼"],
  [{ people: ["woman"], costume: "hanfu" }, "公主 贵妃 皇后 宫女 妃子 …妃 娘娘 王后 女王 女帝 丫鬟 花魁"],
  [{ people: ["woman"], costume: "armour", headwear: "helmet" }, "女将军 花木兰 木兰 女战士 女将"],
  [{ people: ["man"], costume: "armour" }, "将军 骑士 战士 武将 副将 士兵 …兵 勇士 侍卫"],
  [{ people: ["man"], costume: "hanfu" }, "书生 剑客 侠客 大侠 剑修 剑仙 仙尊 仙君 道长 道士 …侠 公子 皇帝 皇上 王爷 诗人 李白 掌柜 太子 师父 师兄 王子 国王 古人 城主 村长"],
  [{ people: ["man"], costume: "suit" }, "总裁 霸总 老板 店长 …总 经理 律师 新郎 绅士 管家 商人 企业家 老总"],
  [{ people: ["man"], headwear: "chef", costume: "shirt" }, "厨师 大厨 面点师 主厨 烘焙师"],
  [{ people: ["man"], headwear: "cap", costume: "hoodie" }, "快递员 外卖员 外卖小哥 快递小哥 外卖骑手"],
  [{ people: ["man"], headwear: "visor", costume: "spacesuit" }, "宇航员 太空人 航天员"],
  [{ people: ["man"], costume: "sport" }, "运动员 球员 跑者 健身教练"],
  [{ shot: "close" }, "写真 肖像 人像 近照 证件照 自拍照 大头照"],
  [{ people: ["man"], costume: "hanfu" }, "驸马"],
  [{ people: ["woman", "man"] }, "情侣 夫妻 恋人 小情侣 夫妇 新人 两口子 小两口"],
  [{ people: ["woman", "woman"] }, "闺蜜 姐妹 姐妹花"],
  [{ people: ["grandmother", "grandfather"] }, "爷爷奶奶 老两口 老夫妻 老夫妇"],
  [{ people: ["woman", "man", "girl"] }, "全家 一家人 一家三口 一家四口 全家人 全家福 家人"],
  [{ people: ["woman", "girl"] }, "母女 亲子"],
  [{ people: ["woman", "boy"] }, "母子"],
  [{ people: ["man", "girl"] }, "父女"],
  [{ people: ["man", "boy"] }, "父子"],
  [{ isView: true }, "人们 大家 行人 路人 人群 顾客 客人 观众 游客 众人"],
  [{}, "人 一个人 人物 主角 主人公 真人"],
];

// biome-ignore format: one meaning a line
const animals: Entries = [
  [{ animal: "cat" }, "…猫 猫咪 小猫咪 喵星人 喵 宠物 萌宠"],
  [{ animal: "tabby" }, "橘猫 大橘 胖橘"],
  [{ animal: "siamese" }, "暹罗 暹罗猫"],
  [{ animal: "dog" }, "…狗 狗狗 …犬 狗子 汪星人"],
  [{ animal: "corgi" }, "柯基 柯基犬"],
  [{ animal: "husky" }, "哈士奇 二哈"],
  [{ animal: "samoyed" }, "萨摩耶 萨摩"],
  [{ animal: "poodle" }, "泰迪 贵宾犬 泰迪犬"],
  [{ animal: "retriever" }, "金毛 金毛犬 拉布拉多"],
  [{ animal: "rabbit" }, "…兔 兔子 兔兔 小兔子"],
  [{ animal: "fox" }, "…狐 狐狸 小狐狸"],
  [{ animal: "bear" }, "…熊"],
  [{ animal: "polar" }, "北极熊"],
  [{ animal: "panda" }, "熊猫 大熊猫"],
  [{ animal: "redpanda" }, "小熊猫"],
  [{ animal: "tiger" }, "…虎 老虎 小老虎 虎宝"],
  [{ animal: "lion" }, "…狮 狮子 小狮子"],
  [{ animal: "koala" }, "考拉 树袋熊"],
  [{ animal: "hamster" }, "仓鼠"],
  [{ animal: "deer" }, "…鹿"],
  [{ animal: "pig" }, "…猪 猪猪"],
  [{ animal: "chick" }, "小鸡 小鸭 小鸭子 小黄鸭 小黄鸡"],
  [{ animal: "penguin" }, "企鹅"],
  [{ animal: "dragon" }, "…龙 恐龙 小恐龙 龙宝"],
  [{ animal: "spirit" }, "…精灵 怪兽 小怪兽"],
  [{ animal: "sprout" }, "小芽 种子精灵"],
  [{ animal: "mushroom" }, "蘑菇精灵"],
  [{ animal: "cloud" }, "云朵精灵 云宝"],
  [{ animal: "star" }, "星星精灵 小星星"],
  [{ animal: "drop" }, "水滴精灵 史莱姆"],
  [{ animal: "snowman" }, "雪人"],
  [{ animal: "robot" }, "…机器人"],
  [{ animal: "cactus" }, "仙人掌"],
  [{ animal: "dumpling" }, "汤圆精灵"],
  [{ animal: "flame" }, "小火苗 火焰精灵"],
  [{ animal: "strawberry" }, "草莓精灵"],
  [{ weather: "horses" }, "骏马 马群 奔马 骏马群 万马"],
  [{ weather: "birds" }, "飞鸟 鸟群 鸟儿 海鸥 大雁 白鸽 鸽群 候鸟"],
  [{}, "动物 小动物 …马 …鸟 …燕 …鸽 鸽子 燕子 …牛 …羊 …猴 猴子 …鸡 …鸭 鸭子 …鹅 …鱼 …鲸 …豚 …鲨 …龟 …蛇 …虫 …蜂 …蝶 …虾 …蟹 …鼠 …象 长颈鹿 …鹰 …雀 …凤 …凰 …豹 豹子 …狼 …猿 猩猩 骆驼 刺猬 …貂 水母 …蛙 …蝠 鹦鹉 羊驼 麒麟 独角兽 …兽 …鳄 蜗牛 章鱼 海星 …妖 醒狮 舞龙 美人鱼 圣诞老人 孙悟空 哪吒 奥特曼 变形金刚 财神 外星人 稻草人 蜘蛛侠 钢铁侠 蝙蝠侠 超人 僵尸 丧尸 新生儿"],
];

// biome-ignore format: one meaning a line
const plants: Entries = [
  [{ thing: "bouquet" }, "花束 捧花 玫瑰 玫瑰花 鲜花 郁金香 康乃馨 花朵 …花束 牡丹 百合"],
  [{ thing: "sunflowers", setting: "blossom" }, "向日葵 向日葵花束"],
  [{ thing: "tree" }, "圣诞树"],
  [{ setting: "blossom" }, "花海 花田 …花田 薰衣草 油菜花 花丛"],
  [{ setting: "garden" }, "…花 樱花 桃花 梨花 桃花树 梨花树 …花树 桃树 桃林"],
  [{ setting: "lotus" }, "荷花 莲花 荷叶 睡莲"],
  [{ setting: "plum", mood: "snow" }, "梅花 红梅 腊梅 梅枝"],
  [{ setting: "autumn", mood: "golden" }, "银杏 枫叶 枫树 落叶 秋叶 枫林 银杏树 梧桐 红叶"],
  [{ setting: "forest" }, "竹子 竹 竹叶"],
  [{ setting: "woods" }, "…树 大树 树木 松树 树荫"],
  [{ setting: "meadow" }, "草 小草 麦子 …草"],
  [{}, "盆栽 绿植 多肉 …叶 绿萝"],
];

// biome-ignore format: one meaning a line
const food: Entries = [
  [{ thing: "coffee" }, "咖啡 拿铁 …咖啡 可可 卡布奇诺 美式"],
  [{ thing: "tea" }, "…茶 茶叶 茶壶 茶具 功夫茶 茶杯"],
  [{ thing: "bubbletea" }, "…奶茶 …奶昔 果茶 水果茶"],
  [{ thing: "juice" }, "橙汁 橙子 鲜橙 果汁 …橙汁"],
  [{ thing: "bottle" }, "汽水 气泡水 饮料 …酒 酱油 矿泉水 香油"],
  [{ thing: "noodles" }, "面条 …拉面 …汤面 …肉面 …拌面 …炒面 …干面 …削面 泡面 米线 …米粉 美食 小吃 面食"],
  [{ thing: "rice" }, "米饭 …米饭 盖饭 炒饭 大米 …饭"],
  [{ thing: "buns" }, "包子 …包子 小笼包 小笼 馒头 点心 早餐 早点"],
  [{ thing: "dumplings" }, "饺子 水饺 馄饨 …饺子"],
  [{ thing: "zongzi" }, "粽子"],
  [{ thing: "mooncake" }, "月饼"],
  [{ thing: "bread" }, "…面包 吐司 法棍 可颂 牛角包"],
  [{ thing: "cake" }, "…蛋糕 甜品 甜点"],
  [{ thing: "icecream" }, "冰淇淋 冰激凌 甜筒 雪糕"],
  [{ thing: "burger" }, "汉堡 汉堡包"],
  [{ thing: "pizza" }, "披萨 比萨"],
  [{ thing: "fruit" }, "樱桃 车厘子 水果"],
  [{ thing: "apple" }, "苹果"],
  [{ thing: "peach" }, "桃子 水蜜桃 …桃"],
  [{ thing: "melon" }, "西瓜"],
  [{}, "…火锅 小龙虾 烧烤 烤串 蘑菇 汤圆 …汤 …菜 …肉 糖葫芦 …饼 …粉 豆浆 草莓 螃蟹"],
];

// biome-ignore format: one meaning a line
const things: Entries = [
  [{ thing: "lipstick" }, "口红 唇釉 唇膏"],
  [{ thing: "perfume" }, "香水"],
  [{ thing: "serum" }, "精华 精华液 护肤品 护肤 美妆 化妆品 防晒霜 洗发水 沐浴露 …水乳 爽肤水"],
  [{ thing: "cream" }, "…霜 面膜 乳液 护手霜"],
  [{ thing: "phone" }, "…手机 手机壳"],
  [{ thing: "laptop" }, "…电脑 幻灯片 PPT"],
  [{ thing: "headphones" }, "…耳机"],
  [{ thing: "microphone" }, "麦克风 话筒"],
  [{ thing: "record" }, "唱片 黑胶 专辑"],
  [{ thing: "piano" }, "钢琴"],
  [{ thing: "globe" }, "地球仪"],
  [{ thing: "watch" }, "手表 腕表"],
  [{ thing: "bag" }, "包包 手袋 …提包 …皮包 …背包 …挎包 书包 钱包 公文包"],
  [{ thing: "sneaker" }, "…鞋 鞋子 运动鞋 球鞋"],
  [{ thing: "gift" }, "礼盒 …礼盒 礼物"],
  [{ thing: "candle" }, "蜡烛 香薰 香薰机 …蜡烛"],
  [{ thing: "lamp" }, "台灯 阅读灯"],
  [{ thing: "magnet" }, "冰箱贴 文创"],
  [{ thing: "sofa" }, "沙发"],
  [{ thing: "umbrella" }, "…伞"],
  [{ thing: "thermos" }, "保温杯 水杯"],
  [{ thing: "pillow" }, "抱枕 枕头"],
  [{ thing: "ball" }, "足球 皮球 …皮球"],
  [{ thing: "crane" }, "…鹤"],
  [{ thing: "car" }, "汽车 …汽车 …小车 敞篷车 出租车 …轿车 跑车 …跑车 小汽车 越野车 电动汽车 新能源车"],
  [{ thing: "plane" }, "飞机 客机"],
  [{ thing: "train" }, "火车 高铁 列车 动车"],
  [{ thing: "van" }, "房车 露营车 面包车 巴士 公交车"],
  [{ thing: "motorbike" }, "机车 摩托 摩托车"],
  [{ thing: "bottle" }, "瓶子 酒瓶"],
  [{}, "…船 …艇 …舰 …舟 …帆 …车 …单车 电动车 …电动车 坦克 火箭 …飞船 直升机 热气球 风筝 吉他 …琴 …鼓 …笛 …筝 琵琶 二胡 篮球 羽毛球 金字塔 雪橇 轮椅 滑板"],
];

// biome-ignore format: one meaning a line
const places: Entries = [
  [{ setting: "mountains" }, "…山 山水 高山 山峰 山谷 峡谷 悬崖 …江 江边 江面 湖 …湖 湖边 湖面 …河 河边 瀑布 山顶 山坡 群山 山间 长江 渡口 山脚 …谷"],
  [{ setting: "sea", costume: "dress" }, "…海 海边 大海 海滩 沙滩 海岸 海上 海面 海滨 海岛 海浪 海景 灯塔 港口 甲板 岛 小岛 …岛"],
  [{ setting: "snow", mood: "snow", costume: "knit" }, "雪地 雪原 雪山 冰川 南极 北极 滑雪场 冰面"],
  [{ setting: "forest" }, "竹林 竹海"],
  [{ setting: "woods" }, "森林 树林 林间 …林 林子 丛林 林中"],
  [{ setting: "desert" }, "沙漠 沙丘 大漠 戈壁 敦煌"],
  [{ setting: "reef" }, "海底 水下 深海 珊瑚 珊瑚礁 龙宫"],
  [{ setting: "galaxy" }, "太空 宇宙 星球 银河 星河 星际 月球 火星 行星 星云 外太空"],
  [{ setting: "heaven" }, "云海 仙境 云端 天宫 仙侠 云层 天上 天堂 云上"],
  [{ setting: "garden" }, "花园 园林 庭院 院子 小院 …院子 江南 后院 苏州园林 四合院 亭子 园子"],
  [{ setting: "meadow", costume: "dress" }, "草原 草地 草坪 草坡 …草地 …草坪 公园 田野 乡村 田园 麦田 稻田 农村 村庄 村口 村子 …村 操场 球场 …球场 校园 体育场 露营地 田里 牧场 原野 山野 跑道 郊外"],
  [{ setting: "lotus" }, "荷塘 池塘 莲池 莲花池"],
  [{ setting: "terraces" }, "梯田 茶山 茶园"],
  [{ setting: "plum" }, "梅林"],
  [{ setting: "palace" }, "皇宫 宫殿 宫 故宫 宫廷 古城 长安 大唐 城墙 大殿 朝堂 紫禁城 寺庙 …寺 古建筑 客栈 古楼 城楼 宫里 宫中"],
  [{ setting: "wall" }, "红墙 宫墙"],
  [{ setting: "street", mood: "neon" }, "夜市 霓虹灯 霓虹 酒吧街"],
  [{ setting: "street" }, "…街 街道 街头 街边 街上 街角 …巷 巷子 巷口 胡同 大马路 路口 路边 路上 小摊 摊位 站台 公交站 车站 集市 菜市场 市场 斑马线 超市 便利店门口 桥上 …桥"],
  [{ setting: "city" }, "城市 都市 大厦 高楼 摩天楼 写字楼 天台 楼顶 屋顶 房顶 大楼 …楼 小区 上海 北京 纽约 …市 楼下 东京 香港 深圳 广州 重庆"],
  [{ setting: "hut" }, "木屋 小木屋 小屋 …木屋"],
  [{ setting: "watertown" }, "水乡 古镇 石桥 乌篷船 小镇 …镇 …古镇 威尼斯"],
  [{ setting: "office", costume: "suit" }, "办公室 会议室 落地窗 公司 电梯 …公司 大堂 工位"],
  [{ setting: "stage" }, "舞台 演唱会 …舞台 秀场 剧场 音乐节"],
  [{ setting: "canvas" }, "布景 暗调 深色背景 黑色背景 深色调 暗黑"],
  [{ setting: "studio" }, "影棚 摄影棚 直播间 棚拍"],
  [{ setting: "room", room: "bedroom" }, "卧室 …卧室 宿舍 床上 床边 儿童房"],
  [{ setting: "room", room: "kitchen" }, "厨房 餐厅 …餐厅 饭店 餐桌 …馆子 面馆 饭馆 火锅店"],
  [{ setting: "room", room: "study" }, "书房 工作室 书桌 图书馆 教室 书店 自习室 …书店 实验室 …教室 学校 黑板"],
  [{ setting: "room", room: "cafe" }, "咖啡馆 咖啡厅 咖啡店 …咖啡馆 茶室 …茶室 茶馆 酒吧 甜品店 奶茶店 …咖啡店"],
  [{ setting: "room", room: "living" }, "客厅 …客厅 家居 装修 …装修 样板间 阳台 民宿 …民宿 客房"],
  [{ setting: "room" }, "室内 房间 …房间 家里 家中 屋里 屋子 窗 窗边 窗前 窗台 窗户 …店 店铺 店里 店内 …馆 …院 医院 酒店 商场 车厢 柜台 …桌 桌面 茶几 吧台 衣柜 地铁 地铁站 健身房 工厂 车间 门口 桌上 床 家 老家 …厅 …房 …室 展厅 仓库 浴室 桌边 柜台前 灯下"],
  [{}, "长城 埃菲尔铁塔 自由女神像 火山 …城堡 城堡 天安门 兵马俑 东方明珠 游乐园 摩天轮 鸟巢 …桥洞 监狱 墓地 隧道 矿井"],
];

// biome-ignore format: one meaning a line
const hours: Entries = [
  [{ mood: "dawn" }, "清晨 早晨 日出 凌晨 破晓 拂晓 早上 天亮 晨光 晨曦 朝阳 一早 晨 朝霞 黎明 大清早"],
  [{ mood: "day" }, "白天 中午 正午 上午 下午 午后 晴天 阳光 日光 晴 晴朗 蓝天 白云 明媚 艳阳 烈日"],
  [{ mood: "golden" }, "夕阳 日落 落日 余晖 金色阳光 夕阳西下 斜阳 逆光"],
  [{ mood: "dusk" }, "黄昏 晚霞 傍晚 暮色 暮光 日暮"],
  [{ mood: "night" }, "…夜 夜晚 晚上 深夜 夜里 夜空 星空 月光 月亮 明月 圆月 夜色 月下 …月夜 午夜 半夜 月夜 星星 繁星 满月 黑夜 夜间 弯月 月色 星光"],
  [{ mood: "neon" }, "赛博朋克 赛博 霓虹夜景"],
  [{ mood: "lamp" }, "灯光 暖光 烛光 灯火 暖黄 …灯光"],
  [{ mood: "studio" }, "纯色 白底 蓝底 红底 灰底 纯色背景"],
];

// biome-ignore format: one meaning a line
const seasons: Entries = [
  [{ mood: "day", costume: "dress" }, "春天 春日 春 春季 夏天 夏日 夏 夏季 盛夏 初夏 初春"],
  [{ setting: "autumn", mood: "golden", costume: "coat" }, "秋天 秋日 秋 秋季 深秋 金秋 初秋"],
  [{ setting: "snow", mood: "snow", costume: "knit" }, "冬天 冬日 冬 冬季 寒冬 初冬 腊月 隆冬"],
];

// biome-ignore format: one meaning a line
const weathers: Entries = [
  [{ mood: "rain", weather: "rain" }, "…雨 下雨 雨中 雨水 雨夜 雨天 雨巷 雨里 淋雨 雨滴 雷雨 烟雨"],
  [{ mood: "snow", weather: "snow", setting: "snow", costume: "knit" }, "…雪 下雪 雪花 雪中 飘雪 雪夜 雪里 风雪 雪天 雪景 白雪 冰雪 雪"],
  [{ mood: "mist" }, "…雾 薄雾 雾气 云雾 烟雾 雾霭 雾蒙蒙 水雾"],
  [{ weather: "petals" }, "花瓣 落花 花瓣雨 落英"],
  [{ weather: "steam" }, "热气 蒸汽 白雾 香气 炊烟 热气腾腾 白烟"],
  [{ weather: "fireflies" }, "萤火 萤火虫 光点"],
  [{ weather: "sparks" }, "火光 火花 烟花 火把 篝火 烟火"],
  [{ weather: "confetti" }, "彩带 彩纸 气球"],
  [{}, "风 微风 寒风 大风 晚风 海风 春风 秋风 …狂风 闪电 雷电 雷声 彩虹 极光 台风"],
];

// biome-ignore format: one meaning a line
const occasions: Entries = [
  [{ thing: "cake" }, "生日 生日会 周岁 生日派对 百日宴"],
  [{ setting: "garden", costume: "gown" }, "婚礼 结婚 婚宴 求婚 订婚 结婚纪念日 婚庆"],
  [{ setting: "lanterns", mood: "night" }, "春节 新年 元宵 元宵节 灯会 花灯 孔明灯 天灯 除夕 过年 庙会 舞狮 灯笼 红灯笼 元旦 年货"],
  [{ thing: "zongzi" }, "端午 端午节"],
  [{ thing: "mooncake", mood: "night" }, "中秋 中秋节"],
  [{ thing: "tree", mood: "snow" }, "圣诞 圣诞节"],
  [{ thing: "bouquet" }, "情人节 七夕 母亲节 教师节 妇女节 三八节"],
  [{ thing: "gift" }, "开业 周年庆 双十一 促销 店庆 年会"],
  [{ headwear: "mortarboard" }, "毕业 毕业季 毕业典礼"],
  [{}, "国庆 国庆节 儿童节 父亲节 清明 重阳节 面试 招聘 搬家 离别 高考 中考"],
];

// biome-ignore format: one meaning a line
const clothing: Entries = [
  [{ costume: "armour", outfit: "cape" }, "铠甲 盔甲 …甲 战甲 机甲"],
  [{ costume: "cloak", outfit: "cape" }, "斗篷 披风 龙袍 红斗篷"],
  [{ costume: "hanfu", outfit: "brocade" }, "汉服 襦裙 …襦裙 马面裙 和服 古装 唐装 新年装 …袍"],
  [{ costume: "qipao" }, "旗袍"],
  [{ costume: "gown", outfit: "suit" }, "婚纱 礼服 晚礼服"],
  [{ costume: "suit", outfit: "suit" }, "西装 正装 职业装 制服 燕尾服 形象照"],
  [{ costume: "blazer" }, "西装外套 休闲西装"],
  [{ costume: "shirt" }, "衬衫 白衬衫 衬衣 T恤衫 …衬衫"],
  [{ costume: "doctor" }, "白大褂"],
  [{ costume: "spacesuit", headwear: "visor" }, "宇航服 太空服"],
  [{ costume: "sport" }, "运动服 运动装 瑜伽服 球衣 运动衣"],
  [{ costume: "coat" }, "大衣 风衣 夹克 外套 …大衣 皮衣 呢子大衣 羽绒服 棉袄"],
  [{ costume: "coat", outfit: "raincoat" }, "雨衣"],
  [{ costume: "hoodie" }, "卫衣 连帽衫"],
  [{ costume: "knit", outfit: "jumper" }, "毛衣 针织衫 …毛衣 开衫"],
  [{ costume: "knit", outfit: "scarf" }, "围巾"],
  [{ costume: "dress" }, "…裙 裙子 连衣裙 长裙 白裙 …长裙 裙摆"],
  [{ costume: "tee" }, "T恤 短袖 校服 背带裤 牛仔裤 牛仔 …裤 裤子"],
  [{ costume: "festival", headwear: "silver" }, "苗族"],
  [{ headwear: "silver" }, "银冠"],
  [{ costume: "robe", headwear: "fur" }, "藏族"],
  [{ headwear: "fur" }, "皮帽"],
  [{ costume: "robe", headwear: "beads" }, "蒙古族"],
  [{ costume: "sarong", headwear: "blossoms" }, "傣族"],
  [{ costume: "waistcoat", headwear: "turban" }, "彝族"],
  [{ costume: "waistcoat", headwear: "doppa" }, "维吾尔 维吾尔族 小花帽"],
  [{ costume: "festival" }, "民族 民族服饰 少数民族"],
  [{ headwear: "blossoms" }, "簪花"],
  [{ headwear: "turban" }, "头帕"],
  [{ headwear: "phoenix" }, "凤冠"],
  [{ headwear: "bamboo" }, "斗笠"],
  [{ headwear: "official" }, "乌纱"],
  [{ headwear: "veil" }, "头纱"],
  [{ headwear: "straw" }, "草帽 …草帽"],
  [{ headwear: "beret" }, "贝雷帽"],
  [{ headwear: "beanie" }, "毛线帽 针织帽"],
  [{ headwear: "cap" }, "鸭舌帽 棒球帽 帽子 …帽"],
  [{ headwear: "mortarboard" }, "学士帽 学士服"],
  [{ headwear: "chef" }, "厨师帽"],
  [{ headwear: "crown" }, "皇冠 王冠 …皇冠"],
  [{ headwear: "visor" }, "面罩"],
  [{ headwear: "helmet" }, "头盔"],
  [{ headwear: "hardhat" }, "安全帽"],
  [{ headwear: "party" }, "生日帽"],
  [{ headwear: "antlers" }, "鹿角"],
  [{ headwear: "wreath" }, "花环 花冠"],
  [{ outfit: "bell" }, "铃铛"],
  [{ outfit: "bow" }, "领结 蝴蝶结"],
  [{ outfit: "shades" }, "墨镜 太阳镜"],
  [{ glasses: true }, "眼镜 …眼镜 金丝眼镜"],
  [{}, "衣服 服装 服饰 上衣 单品 平铺 …衣 …服 女装 男装 童装 时装 新装 口罩 手套 袜子"],
];

// biome-ignore format: one meaning a line
const hair: Entries = [
  [{ hair: "bob" }, "短发 …短发 齐肩发"],
  [{ hair: "long" }, "长发 …长发 直发 黑长直 长直发 头发 秀发 发丝 …发"],
  [{ hair: "curls" }, "卷发 羊毛卷 大波浪 …卷发"],
  [{ hair: "twins" }, "双马尾"],
  [{ hair: "ponytail" }, "马尾 马尾辫"],
  [{ hair: "bun" }, "丸子头 盘发 发髻"],
  [{ hair: "bangs" }, "刘海"],
  [{ hair: "braids" }, "辫子 …辫 麻花辫"],
];

// biome-ignore format: one meaning a line
const colours: Entries = [
  [{ tint: 70 }, "米色 棕色 驼色 杏色 奶油色 咖啡色 奶油 米白 米白色 卡其色 原木"],
  [{ tint: 25 }, "…红 红色 …红色 大红"],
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
];

// biome-ignore format: one meaning a line
const acts: Entries = [
  [{ pose: "dance", dance: "sway", shot: "full" }, "跳舞 起舞 舞蹈 热舞 跳 翩翩起舞 共舞 跳起舞"],
  [{ pose: "leap", play: "cheer" }, "欢呼 雀跃 庆祝 跳跃 跳起 跃起 蹦"],
  [{ play: "twirl" }, "旋转 转圈 转了一圈 飞扬"],
  [{ play: "fight" }, "拔剑 挥剑 打斗 出拳 格斗 比武 舞剑 打拳 练剑 练武 持剑"],
  [{ pose: "glance", play: "turn" }, "回头 回眸 转头 转身 转过身 回过头 回眸一笑 蓦然回首 回首"],
  [{ pose: "aside" }, "侧脸 侧颜 侧影 侧身 侧面"],
  [{ pose: "away" }, "背影 背对"],
  [{ pose: "upward" }, "仰望 抬头 仰头 仰视 望 看着天"],
  [{ pose: "lowered" }, "低头 垂眸 哭 流泪 叹气 沉默 难过 哭泣 低下头 落泪"],
  [{ pose: "think" }, "托腮 沉思 思考 发呆 想 犹豫 琢磨"],
  [{ pose: "crossed" }, "抱臂 双手抱胸"],
  [{ pose: "hip" }, "叉腰"],
  [{ pose: "wave", play: "greet" }, "挥手 招手 打招呼 告别 挥舞 再见 喊"],
  [{ pose: "clasp", play: "bow" }, "行礼 鞠躬 作揖 拱手 抱拳 跪 下跪"],
  [{ pose: "walk", play: "stride", shot: "full" }, "上马 下马 立马 刹车 停车 开车 上车 下车 下山 上山 登山 爬山 走 跑 奔跑 追 散步 漫步 走来 走去 走过 冲 前行 跑步 追逐 奔 行走 走进 走出 赶路 穿过 走向 逛街 逛 遛狗 狂奔 飞奔 慢跑 奔腾 奔驰 飞驰 行驶 驶过 驶 开过 疾驰 驰骋 跑过 跑来 冲刺 溜达"],
  [{ play: "welcome" }, "张开 拥抱 迎接 欢迎 张开双臂 抱住"],
  [{ play: "sing", thing: "microphone" }, "唱歌 歌唱 唱 演唱 高歌 弹唱 唱着歌"],
  [{ play: "offer", pose: "show", shot: "half" }, "展示 推荐 介绍 递 带货 手持 捧 拿 端 举 拿起 拿出 递给 拿着 捧着 端着 举起"],
  [{ play: "talk" }, "说 说话 讲 讲述 讲解 问 聊天 交谈 说道 直播 主持 演讲 配音 播音 道 答 喊道 问道"],
];

/** Shown standing there, nobody would be doing this. */
const feats = `游泳 滑雪 滑冰 冲浪 潜水 攀岩 跳伞 骑 骑马 骑车 骑行 骑着 打篮球 踢足球 打羽毛球 弹 弹奏 弹吉他 拉琴 吹奏 拔河 跳绳 放风筝
  划船 倒立 下棋 打麻将 飞 会飞 飞行 飞翔 翱翔 打架 接吻 亲吻 举重 举铁 钓鱼 打铁 爬 喷火`;

// biome-ignore format: one meaning a line
const feelings: Entries = [
  [{ smile: 1 }, "开心 快乐 幸福 高兴 欢乐 喜悦 笑 微笑 大笑 笑容 灿烂 可爱 甜美 活泼 热情 欢快 喜庆 甜蜜 笑着 热闹"],
  [{ smile: 0.5 }, "温柔 温暖 治愈 宁静 安静 平静 优雅 浪漫 温馨 恬静 悠闲 慵懒 自信 亲切 唯美 惬意 清新"],
  [{ smile: 0.1 }, "孤独 忧郁 悲伤 伤感 忧伤 冷漠 高冷 冷酷 严肃 坚定 霸气 冷静 沉稳 愤怒 生气 神秘 恐怖 紧张 寂寞 凄凉 失落 委屈 冷艳 害怕"],
];

// biome-ignore format: one meaning a line
const views: Entries = [
  [{ shot: "face" }, "大特写 脸部特写 面部特写"],
  [{ shot: "close" }, "特写 头像 妆容"],
  [{ shot: "half" }, "半身 半身照 近景 半身像 上半身"],
  [{ shot: "full" }, "全身 全身照 中景 走秀 穿搭 全身像"],
  [{ shot: "far" }, "远景 全景 大远景 航拍 俯瞰 鸟瞰 广角"],
];

// biome-ignore format: one meaning a line
const styles: Entries = [
  [{ costume: "hanfu" }, "古风 国风 国潮 古代 江湖 仙侠风 古典 新中式"],
  [{ costume: "qipao" }, "民国 老上海"],
  [{ costume: "suit" }, "商务 职场"],
  [{ costume: "sport" }, "运动 健身 瑜伽"],
  [{ costume: "hoodie" }, "潮流 嘻哈 街舞"],
  [{ look: "ink", style: "ink", setting: "mountains", mood: "mist" }, "水墨 水墨画 水墨风 国画 中国画"],
  [{ look: "wash" }, "水彩 水彩画"],
  [{ look: "wash", costume: "hanfu" }, "工笔 工笔画"],
  [{ look: "crayon" }, "绘本 蜡笔 蜡笔画 儿童画 儿童绘本"],
  [{ look: "clay" }, "黏土 粘土"],
  [{ look: "flat" }, "扁平 扁平化 矢量"],
  [{ look: "impasto", style: "oil" }, "厚涂 油画 油画风"],
  [{ look: "anime" }, "二次元 动漫 日漫"],
  [{ look: "comic", style: "comic" }, "美漫"],
  [{ look: "meadow", style: "comic" }, "漫画 宫崎骏 吉卜力 漫画风"],
  [{ look: "photo", style: "film" }, "胶片 老照片 复古"],
  [{ look: "pixel", style: "pixel" }, "像素 像素风 像素画"],
  [{ look: "sketch", style: "sketch" }, "素描 线稿"],
  [{ look: "mono", style: "mono" }, "黑白 黑白照 黑白照片"],
];

/** What speaks of the picture itself, or of what nobody sees. */
const ideas = `
  图 图片 照片 …照 插画 海报 …海报 封面 画面 镜头 场景 背景 风格 …风 …式 氛围 光线 光影 光 光晕 构图 主体 主题 标题 文字
  字 字体 文案 细节 质感 感觉 …感 色调 …调 画风 作品 视频 短片 …片 …剧 …动画 广告 宣传 品牌 产品 商品 主图 效果 比例 画质 高清 超清 分辨率
  镜头感 自然 天空 空气 大自然 水 火 石头 土 地面 水面 世界 生活 日常 故事 传说 童话 爱情 时光 岁月 记忆
  梦 梦境 未来 科技 科幻 …力 …性 …度 …味 …意 美 瞬间 时刻 一天 周末 节日 假期 时代 年代 季节 时间 东西 事 事情 样子 状态 方向
  远处 远方 近处 上方 下方 前方 后方 中央 中间 旁边 四周 周围 边 角落 前景 后景 中心 左侧 右侧 前面 后面 里面 外面 底部 顶部
  新品 部分 电影 人间 世间 民间 时间 一盏盏 拉花 产品设计 设计 窗外 楼阁 道路 …路 公路 马路 小径 现场 …图 声音 …声 音乐 …曲 歌 歌曲 旋律 名字 …者 国家 大家庭 手工 功夫 工夫 广场舞 人生 青春 梦想 回忆 思念 心 心情 情绪 眼神 表情
  姿势 姿态 动作 造型 形象 …形 …状 头顶 全国 模样 气质 气息 …气 诗意 禅意 影子 倒影 轮廓 线条 图案 花纹 纹理 材质 空间 元素`;

const body = `脸 脸庞 脸颊 手 双手 手里 手中 手上 眼睛 …眼 眼 眼里 眼眶 嘴 嘴角 鼻子 耳朵 头 肩 肩膀 肩上 背 腿 脚 脚下 脚步 身体
  身上 身后 身旁 身边 身影 怀里 怀中 皮肤 尾巴 爪子 毛 绒毛 毛发 翅膀 牙齿 指尖 手指 掌心 心里 泪水 眼泪 泪 汗水 背后`;

const entries: Record<Kind, Entries> = {
  person: people,
  animal: animals,
  plant: plants,
  food,
  thing: things,
  place: places,
  hour: hours,
  season: seasons,
  weather: weathers,
  occasion: occasions,
  clothing,
  hair,
  colour: colours,
  act: acts,
  feat: [[{}, feats]],
  feeling: feelings,
  view: views,
  style: styles,
  body: [[{}, body]],
  idea: [
    [{ isView: true, mood: "neon" }, "夜景"],
    [{ isView: true }, "无人 空无一人 风景 景色 壁纸 美景 风光"],
    [{ isStrong: true }, "肌肉 增肌 健美 腹肌"],
    [{ isCrystal: true }, "水晶 琉璃"],
    [{ isAside: true }, "留白"],
    [{}, ideas],
  ],
};

/** Words as they stand, and by how they end. */
const whole = new Map<string, Meaning>();
const endings = new Map<string, Meaning>();
for (const kind of Object.keys(entries) as Kind[])
  for (const [draws, words] of entries[kind])
    for (const word of words.split(/\s+/).filter(Boolean))
      if (word.startsWith("…")) endings.set(word.slice(1), { kind, draws });
      else whole.set(word, { kind, draws });

/** Every word that a dictionary has to know, so that it is never cut in two. */
export const known = [...whole.keys(), ...endings.keys()].filter((word) => word.length > 1);

export const meaningOf = (word: string) => whole.get(word) ?? endings.get(word);

/** Where in a word the longest ending begins that tells what it is: "竹椅" is a chair. */
export function endingOf(word: string): number | undefined {
  const ends = (at: number) =>
    endings.has(word.slice(at)) || (at < word.length - 1 && whole.has(word.slice(at)));
  const at = [...word].findIndex((_, index) => index > 0 && ends(index));
  return at > 0 ? at : undefined;
}
