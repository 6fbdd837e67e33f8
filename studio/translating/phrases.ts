/** What signs, menus and labels say, in Chinese and in English. The first of several is said. */
const book = `
营业时间 Opening hours | 营业时间 Business hours | 营业时间 Hours | 营业中 Open | 休息中 Closed | 正在营业 Open | 暂停营业 Temporarily closed
24小时营业 Open 24 hours | 全天营业 Open all day | 每日营业 Open daily | 节假日正常营业 Open on holidays | 节假日休息 Closed on holidays
欢迎光临 Welcome | 谢谢惠顾 Thank you for your custom | 谢谢 Thank you | 谢谢合作 Thank you for your cooperation | 感谢您的配合 Thank you for your cooperation
周一 Monday | 周二 Tuesday | 周三 Wednesday | 周四 Thursday | 周五 Friday | 周六 Saturday | 周日 Sunday | 周末 Weekend | 周末 Weekends | 节假日 Holidays
周一 Mon | 周二 Tue | 周三 Wed | 周四 Thu | 周五 Fri | 周六 Sat | 周日 Sun | 星期一 Monday | 星期二 Tuesday | 星期三 Wednesday | 星期四 Thursday | 星期五 Friday | 星期六 Saturday | 星期日 Sunday
入口 Entrance | 出口 Exit | 出口 Way out | 入口 Way in | 安全出口 Emergency exit | 紧急出口 Emergency exit | 消防通道 Fire exit | 安全通道 Safety exit
推 Push | 拉 Pull | 停 Stop | 电梯 Elevator | 电梯 Lift | 楼梯 Stairs | 扶梯 Escalator | 洗手间 Toilets | 洗手间 Toilet | 洗手间 Restroom | 洗手间 Restrooms | 卫生间 Restroom | 厕所 Toilet
男 Men | 女 Women | 男洗手间 Men's restroom | 女洗手间 Women's restroom | 无障碍通道 Wheelchair access | 母婴室 Baby care room
停车场 Parking | 停车场 Car park | 停车场 Car parks | 停车场 Parking lot | 停车 Parking | 收银台 Cashier | 服务台 Service desk | 问讯处 Information | 前台 Reception | 售票处 Ticket office | 行李寄存 Luggage storage
会议室 Meeting room | 办公室 Office | 更衣室 Changing room | 试衣间 Fitting room | 候车室 Waiting room | 吸烟区 Smoking area | 取餐处 Pick up here | 点餐处 Order here | 请在此排队 Please queue here | 请排队 Please queue
一楼 1F | 二楼 2F | 三楼 3F | 注意 Notice | 通知 Notice | 警告 Warning | 小心 Caution | 危险 Danger | 温馨提示 Kind reminder | 温馨提示 Please note | 注意安全 Safety first | 重要通知 Important notice
禁止吸烟 No smoking | 请勿吸烟 No smoking | 禁止停车 No parking | 请勿停车 No parking | 禁止入内 No entry | 禁止通行 No entry | 请勿入内 Do not enter | 禁止拍照 No photography | 请勿拍照 No photos | 禁止饮食 No food or drink | 禁止饮食 No food or drinks
禁止携带宠物 No pets | 宠物禁止入内 No pets allowed | 禁止游泳 No swimming | 禁止钓鱼 No fishing | 禁止擅自闯入 No trespassing | 私人领地 Private property | 私人领地 Private | 闲人免进 Staff only | 员工专用 Staff only | 员工专用 Employees only | 非工作人员禁止入内 Authorized personnel only
请勿触摸 Do not touch | 请勿触摸 Please do not touch | 请勿打扰 Do not disturb | 请勿喧哗 Quiet please | 请保持安静 Please keep quiet | 请保持安静 Please be quiet | 请勿乱扔垃圾 No littering | 请勿随地吐痰 No spitting | 垃圾请入桶 Please use the bins | 请勿践踏草坪 Keep off the grass | 请勿踩踏草坪 Keep off the grass
请勿倚靠 Do not lean | 请勿倚靠车门 Do not lean on the door | 请勿攀爬 Do not climb | 禁止攀爬 No climbing | 禁止跨越 Do not cross | 请勿靠近 Keep away | 请勿靠近 Keep clear | 请勿堵塞通道 Do not block the passage | 火灾时禁止使用电梯 Do not use the elevator in case of fire | 火灾时请勿乘坐电梯 In case of fire do not use the elevator
小心地滑 Wet floor | 小心地滑 Slippery floor | 小心地滑 Caution wet floor | 小心台阶 Watch your step | 请小心台阶 Please watch your step | 小心台阶 Mind the step | 小心碰头 Mind your head | 小心间隙 Mind the gap | 小心有电 Danger electricity | 高压危险 High voltage | 内有恶犬 Beware of the dog | 内有恶犬 Beware of dog | 小心烫伤 Caution hot | 小心玻璃 Mind the glass
请随手关门 Please close the door | 请随手关门 Keep the door closed | 请随手关灯 Please turn off the lights | 节约用水 Save water | 请节约用水 Please save water | 节约用电 Save electricity | 请按门铃 Please ring the bell | 请敲门 Please knock | 请洗手 Please wash your hands | 请戴口罩 Please wear a mask | 请出示证件 Please show your ID
请扫码 Please scan the code | 扫码点餐 Scan to order | 扫码支付 Scan to pay | 扫码关注 Scan to follow us | 免费无线网络 Free Wi-Fi | 免费停车 Free parking | 免费入场 Free entry | 免费送货 Free delivery | 监控区域 CCTV in operation | 您已进入监控区域 You are under video surveillance | 正在维修 Under repair | 暂停使用 Out of order | 正在施工 Under construction | 有人 Occupied | 无人 Vacant | 已预订 Reserved | 已售完 Sold out
特价 Sale | 特价 Special offer | 大减价 Big sale | 清仓 Clearance | 清仓特卖 Clearance sale | 新品 New arrival | 新品上市 New arrivals | 买一送一 Buy one get one free | 全场 Storewide | 打折 Discount | 限时优惠 Limited offer | 会员价 Member price | 价格 Price | 招聘 Now hiring | 出租 For rent | 出售 For sale | 外卖 Takeaway | 外卖 Take away | 堂食 Eat in
限载 Maximum load | 限高 Maximum height | 限速 Speed limit | 电话 Phone | 电话 Tel | 地址 Address | 网址 Website | 时间 Time | 日期 Date | 地点 Place | 联系人 Contact | 房间 Room | 上午 Morning | 下午 Afternoon | 晚上 Evening
净含量 Net weight | 净含量 Net wt | 保质期 Shelf life | 保质期 Best before | 生产日期 Production date | 产地 Origin | 产地 Place of origin | 中国制造 Made in China | 配料 Ingredients | 配料表 Ingredients | 规格 Size | 成分 Ingredients | 材质 Material | 颜色 Colour | 尺码 Size | 用法 Directions | 使用方法 How to use | 使用方法 Directions | 食用方法 Serving suggestion | 贮存条件 Storage | 储存方法 Storage | 生产商 Manufacturer | 营养成分表 Nutrition facts | 营养成分 Nutrition facts
请置于阴凉干燥处 Store in a cool dry place | 请置于阴凉干燥处 Keep in a cool dry place | 置于阴凉干燥处 Store in a cool dry place | 阴凉干燥处保存 Store in a cool dry place | 避免阳光直射 Keep out of direct sunlight | 请放在儿童接触不到的地方 Keep out of reach of children | 请冷藏 Keep refrigerated | 开封后请冷藏 Refrigerate after opening | 开封后请尽快食用 Consume soon after opening | 使用前请摇匀 Shake well before use | 仅供外用 For external use only | 易碎品 Fragile | 小心轻放 Handle with care | 此面向上 This side up | 保持干燥 Keep dry
每日两次 Use twice a day | 每日两次 Twice a day | 每日一次 Once a day | 饭后服用 Take after meals | 饭前服用 Take before meals | 干性皮肤适用 For dry skin | 敏感肌肤适用 For sensitive skin | 适合所有肤质 For all skin types | 护手霜 Hand cream | 洗手液 Hand soap | 洗发水 Shampoo | 沐浴露 Shower gel | 面膜 Face mask | 牙膏 Toothpaste | 防晒霜 Sunscreen | 可回收物 Recyclable | 可回收物 Recycling | 厨余垃圾 Food waste | 有害垃圾 Hazardous waste | 其他垃圾 Other waste
菜单 Menu | 今日特价 Today's special | 今日推荐 Today's special | 今日推荐 Today's specials | 套餐 Set meal | 早餐 Breakfast | 午餐 Lunch | 晚餐 Dinner | 小吃 Snacks | 甜品 Desserts | 甜品 Dessert | 饮料 Drinks | 饮品 Drinks | 饮品 Beverages | 酒水 Drinks | 主食 Staple food | 主菜 Main courses | 主菜 Mains | 前菜 Starters | 汤类 Soups | 凉菜 Cold dishes | 热菜 Hot dishes | 家常菜 Home-style dishes | 招牌菜 Signature dishes | 配菜 Sides
番茄炒蛋 Scrambled eggs with tomato | 西红柿炒鸡蛋 Scrambled eggs with tomato | 番茄炒鸡蛋 Scrambled eggs with tomato | 扬州炒饭 Yangzhou fried rice | 蛋炒饭 Egg fried rice | 炒饭 Fried rice | 炒面 Fried noodles | 米饭 Rice | 夫妻肺片 Sliced beef in chili sauce | 鱼香肉丝 Yuxiang shredded pork | 回锅肉 Twice-cooked pork | 红烧肉 Braised pork belly | 红烧牛肉面 Braised beef noodles | 酸辣土豆丝 Hot and sour shredded potato | 小笼包 Soup dumplings | 饺子 Dumplings | 馄饨 Wonton soup | 春卷 Spring rolls | 豆浆 Soy milk | 油条 Fried dough stick | 酸梅汤 Sour plum drink | 珍珠奶茶 Bubble tea | 奶茶 Milk tea
美式咖啡 Americano | 拿铁 Latte | 冰美式 Iced americano | 摩卡 Mocha | 热巧克力 Hot chocolate | 柠檬水 Lemonade | 鲜榨橙汁 Fresh orange juice | 橙汁 Orange juice | 苹果汁 Apple juice | 矿泉水 Mineral water | 气泡水 Sparkling water | 红酒 Red wine | 白葡萄酒 White wine | 牛排 Steak | 薯条 French fries | 薯条 Fries | 炸鱼薯条 Fish and chips | 汉堡 Burger | 芝士汉堡 Cheeseburger | 凯撒沙拉 Caesar salad | 沙拉 Salad | 三明治 Sandwich | 披萨 Pizza | 意大利面 Spaghetti | 意大利面 Pasta | 煎饼 Pancakes | 冰淇淋 Ice cream | 芝士蛋糕 Cheesecake | 巧克力蛋糕 Chocolate cake | 今日例汤 Soup of the day | 鸡翅 Chicken wings | 烤鸡 Roast chicken | 烤三文鱼 Grilled salmon | 鸡肉 Chicken | 鱼 Fish | 汤 Soup
桂花龙井茶 Osmanthus Longjing tea | 龙井茶 Longjing tea | 体育 Sports | 中心 Centre | 书 Books | 街 Street | 路 Road | 复印 Copy | 图书馆 Library | 药店 Pharmacy | 医院 Hospital | 银行 Bank | 地铁站 Subway station | 公交站 Bus stop | 火车站 Railway station | 机场 Airport | 派出所 Police station
自来水 Tap water | 饮用水 Drinking water | 非饮用水 Not drinking water | 水深危险 Danger deep water | 儿童 Children | 成人 Adults | 成人 Adult | 儿童 Child | 学生 Students | 学生票 Student ticket | 成人票 Adult ticket | 儿童票 Child ticket | 儿童免费 Children free | 仅收现金 Cash only | 本店只收现金 Cash only | 本店仅收现金 Cash only | 只收现金 Cash only | 不收现金 No cash | 本店不收现金 We do not accept cash | 仅限刷卡 Cards only | 请在此付款 Please pay here | 请在此付款 Pay here | 请在此处付款 Please pay here | 仅限自行车 Bicycles only | 仅限会员 Members only | 仅限顾客使用 Customers only | 推杆开门 Push bar to open | 禁止携带犬只 No dogs allowed | 禁止携带犬只 No dogs | 请勿投喂动物 Do not feed the animals | 请系好安全带 Fasten your seat belt | 请扶好扶手 Hold the handrail | 请扶好扶手 Please hold the handrail | 前方施工 Road work ahead | 前方学校 School ahead | 单行道 One way | 减速慢行 Slow down | 减速慢行 Slow | 让行 Give way | 禁止掉头 No U-turn | 禁止左转 No left turn | 禁止右转 No right turn | 每人限购 Limit per person
尊敬的顾客 Dear customers | 各位顾客 Dear customers | 请保管好随身物品 Please look after your belongings | 请看管好您的物品 Please look after your belongings | 请看管好小孩 Please watch your children | 请在此等候 Please wait here | 请稍候 Please wait | 请等候带位 Please wait to be seated | 请取号 Please take a number | 请走侧门 Please use the side door | 请绕行 Detour | 前方施工请绕行 Road work ahead, please detour | 此路不通 No through road | 此路不通 Dead end | 道路封闭 Road closed | 私人道路 Private road | 违停拖车 Tow away zone | 禁止停车 No parking any time | 全天禁止停车 No parking at any time
大声喧哗 loud noise | 注意脚下 Watch your step | 小心脚下 Mind your step | 表面高温 hot surface | 当心触电 Danger: electric shock | 防晒霜 Sun cream | 油漆未干 Wet paint | 仓库重地 Warehouse | 电梯维修中 Elevator under repair | 维修中 Under repair | 装修停业 Closed for renovation | 暂停服务 Out of service | 我们在营业 We are open | 本店已打烊 We are closed | 儿童免费用餐 Kids eat free | 抱歉，本店已打烊 Sorry, we are closed | 抱歉，本店已打烊 Sorry we are closed | 马上回来 Back soon | 老人儿童优先 Priority for seniors and children | 爱心座位 Priority seats | 优先座位 Priority seating | 价目表 Price list | 收费标准 Price list | 首小时免费 First hour free | 售票时间 Ticket office hours | 免费开放 Free admission | 免费开放 Admission free | 闭馆 Closed | 打烊 Closed
失物招领 Lost and found | 行李提取 Baggage claim | 礼品店 Gift shop | 游客中心 Visitor centre | 游客中心 Visitor center | 游客中心 Tourist information | 无障碍设施 Wheelchair accessible | 站台 Platform | 登机口 Gate | 到达 Arrivals | 出发 Departures | 海关 Customs | 换乘 Transfer | 健身中心 Fitness centre | 茶水间 Pantry | 财务室 Finance office | 经理室 Manager's office | 会议中 Meeting in progress | 儿童乐园 Kids' playground | 游乐场 Playground | 请勿使用闪光灯 No flash photography | 请勿使用闪光灯 No flash | 请勿大声喧哗 Please keep your voice down | 请勿跨越护栏 Do not climb over the railing | 禁止车辆通行 No vehicles | 请勿随意停车 No parking | 请勿坐卧 Do not sit or lie here
请牵好您的狗 Please keep your dog on a lead | 请牵好您的狗 Dogs must be on a leash | 请牵好您的狗 Dogs must be kept on a lead | 请牵好您的狗 Keep dogs on a leash | 请关闭手机 Please turn off your phone | 请关闭手机 Turn off your mobile phone | 请洗手 Wash your hands | 请穿鞋套 Please wear shoe covers | 请脱鞋 Please take off your shoes | 请脱鞋 Please remove your shoes | 请节约用纸 Please save paper | 请勿投喂鸭子 Please do not feed the ducks | 钓鱼 fishing | 游泳 swimming | 骑车 cycling | 露营 camping | 烧烤 barbecues | 生火 fires | 乱丢垃圾 littering
夏季特卖 Summer sale | 冬季特卖 Winter sale | 春季特卖 Spring sale | 秋季特卖 Autumn sale | 最后清仓 Final sale | 年终特卖 End of year sale | 半价 Half price | 新品系列 New collection | 新品到店 New in | 仅限本周末 This weekend only | 仅限今天 Today only | 限时特惠 Limited time offer | 感谢您的惠顾 Thank you for shopping with us | 感谢您的光临 Thank you for your visit | 欢迎光临本店 Welcome to our shop | 欢迎光临本店 Welcome to our store | 欢迎品尝 Try our food | 免费试吃 Free samples | 新店开业 Grand opening | 新店开业 Now open | 开业大吉 Grand opening | 热卖 Best seller | 热卖 Best sellers | 招聘服务员 Waiters wanted | 包吃住 Meals and housing included | 旺铺转让 Shop for transfer | 欢乐时光 Happy hour | 扫码领优惠券 Scan for a coupon | 关注公众号 Follow our account | 优惠券 Coupon | 礼品卡 Gift card | 礼品卡 Gift cards
抹茶拿铁 Matcha latte | 手冲咖啡 Pour-over coffee | 提拉米苏 Tiramisu | 澳白 Flat white | 卡布奇诺 Cappuccino | 浓缩咖啡 Espresso | 美式咖啡 Black coffee | 冷萃咖啡 Cold brew | 冷萃咖啡 Cold brew coffee | 红茶 Black tea | 酸菜鱼 Fish with pickled cabbage | 老坛酸菜鱼 Fish with pickled cabbage | 牛肉拉面 Beef noodles | 皮蛋瘦肉粥 Pork and century egg congee | 小米粥 Millet congee | 酸辣粉 Hot and sour noodles | 麻辣烫 Spicy hot pot | 葱油拌面 Scallion oil noodles | 鲜肉馄饨 Pork wonton soup | 杨枝甘露 Mango pomelo sago | 原味酸奶 Plain yogurt | 火锅 Hot pot | 烧烤 Barbecue | 凉皮 Cold rice noodles | 肉夹馍 Chinese pork burger | 煎饼果子 Chinese crepe | 包子 Steamed buns | 儿童菜单 Kids menu | 儿童菜单 Kids' menu | 每日特餐 Daily specials | 巧克力曲奇 Chocolate chip cookies | 松饼 Muffin | 法式吐司 French toast | 炸鸡 Fried chicken | 热狗 Hot dog | 洋葱圈 Onion rings | 特级初榨橄榄油 Extra virgin olive oil
纯棉 100% cotton | 可机洗 Machine washable | 冷水机洗 Machine wash cold | 不可漂白 Do not bleach | 低温熨烫 Iron on low heat | 低温熨烫 Cool iron | 手洗 Hand wash | 手洗 Hand wash only | 不可烘干 Do not tumble dry | 手工制作 Handmade | 手工制作 Hand made | 天然无添加 Natural, no additives | 无添加 No additives | 不含麸质 Gluten free | 无糖 Sugar free | 开盖即饮 Ready to drink | 冷藏保存 Keep refrigerated | 适用人群 Suitable for | 生产许可证 Production licence | 补水保湿 Hydrating | 保湿 Moisturizing | 温和不刺激 Gentle | 每天早晚使用 Use morning and night | 桂花乌龙茶 Osmanthus oolong tea | 桂花 Osmanthus | 充分摇匀 Shake well | 意大利制造 Made in Italy | 日本制造 Made in Japan | 法国制造 Made in France | 德国制造 Made in Germany
最后入场 Last entry | 最后入场 Last admission | 儿童免费入场 Free entry for children | 开放时间 Museum hours | 开放时间 Visiting hours | 请随手关门 Please keep this door closed | 请随手关门 Keep this door closed | 门请关好 door closed | 温和亲肤 Gentle on skin | 停水 No water | 停电 No electricity | 停水通知 Water outage notice | 停电通知 Power outage notice | 设备检修 Maintenance | 因设备检修 Due to maintenance | 敬请谅解 Thank you for your understanding | 给您带来不便敬请谅解 Sorry for the inconvenience | 给您带来不便，敬请谅解 Sorry for the inconvenience | 物业管理处 Property management | 请提前做好准备 Please prepare in advance | 冻豆腐 Frozen tofu | 虾滑 Shrimp paste | 手工虾滑 Handmade shrimp paste | 肥牛 Sliced beef | 毛肚 Tripe | 金针菇 Enoki mushrooms | 鸳鸯锅 Half spicy hot pot
易碎 Fragile | 请勿倒置 Do not turn upside down | 请勿倒置 Keep upright | 最后三天 Last three days | 最后一天 Last day | 请将手机调至静音 Please silence your phone | 请将手机调至静音 Silence your phones | 儿童须由家长陪同 Children must be accompanied by an adult | 退房时间 Check-out time | 退房 Check-out | 入住时间 Check-in time | 入住 Check-in | 游泳池 Swimming pool | 健身房 Gym | 供应至 Served until | 截止到 Until | 蜂蜜 Honey | 水深 Water depth | 禁止跳水 No diving | 禁止奔跑 No running
谢谢光临 Thank you for coming | 可刷卡 Cards accepted | 本店可刷卡 Cards accepted | 请自觉排队 Please line up | 凭票入场 Tickets required | 游客止步 No visitors | 内部停车场 Private parking | 老年人半价 Half price for seniors | 电梯检修 Elevator under maintenance | 请走楼梯 Please use the stairs | 请勿外带食品 No outside food | 最低消费 Minimum charge | 清炒时蔬 Stir-fried seasonal vegetables | 时蔬 Seasonal vegetables | 本店提供外卖 Takeaway available | 请当面点清 Please check your change | 谢绝还价 Fixed prices | 先到先得 First come, first served | 售完即止 While stocks last | 消毒餐具 Sterilized tableware | 老板推荐 Owner's choice | 必点 Must try
全天供应早餐 Breakfast served all day | 全天供应早餐 All day breakfast | 今日午餐 Lunch special | 今日午餐 Lunch specials | 今日鲜鱼 Fish of the day | 今日例汤 Today's soup | 总会三明治 Club sandwich | 蒜香面包 Garlic bread | 蔬菜沙拉 Green salad | 蔬菜沙拉 Garden salad | 肉酱意面 Spaghetti bolognese | 芝士拼盘 Cheese platter | 芝士拼盘 Cheese board | 无气水 Still water | 提供儿童菜单 Kids menu available | 洗手间在楼上 Restrooms upstairs | 洗手间在楼上 Toilets upstairs | 价格含税 All prices include tax | 价格含税 Prices include tax | 不含服务费 Service charge not included | 已含服务费 Service charge included | 提供素食 Vegetarian options available | 素食 Vegetarian | 纯素 Vegan | 辣 Spicy | 加芝士 Extra cheese | 加牛油果 Add avocado | 配薯条 Served with fries | 配薯条或沙拉 Served with fries or salad | 室内禁止吸烟 No smoking inside | 仅作安全出口 Fire exit only | 祝您用餐愉快 Enjoy your meal | 招牌酒 House wine | 招牌沙拉 House salad | 招牌菜 House special | 遮阳帽 Sun hat | 下午茶 Afternoon tea | 班尼迪克蛋 Eggs Benedict | 炒蛋 Scrambled eggs | 水波蛋 Poached eggs | 炸薯角 Potato wedges | 土豆泥 Mashed potatoes | 海鲜浓汤 Clam chowder | 鲜榨果汁 Fresh juice | 奶昔 Milkshake | 生啤 Draft beer | 拼盘 Platter`;

/** Only the signs or letters of a text: readers add dots and dashes. */
const bare = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]/gu, "");

const english = new Map<string, string>(),
  chinese = new Map<string, string>();
for (const phrase of book.trim().split(/ \| |\n/)) {
  const [, said = "", told = ""] = phrase.match(/^(\S+) (.+)$/) ?? [];
  if (!english.has(said)) english.set(said, told);
  if (!chinese.has(bare(told))) chinese.set(bare(told), said);
}

export const englishOf = (text: string) => english.get(bare(text));
export const chineseOf = (text: string) => chinese.get(bare(text));

/** Signs that turn the sense of what follows. */
const turning = /[不只勿禁无非仅限]/;

/**
 * The phrase of a text in which one sign or letter was misread, lost or added, in the other language. What makes
 * sense as it stands wasn't misread.
 */
export function misread(text: string, isSound: (at: number, text: string) => boolean) {
  const said = bare(text);
  const [book, least] = /\p{Script=Han}/u.test(text) ? [english, 5] : [chinese, 12];
  if (said.length < least) return undefined;
  const near = [...book.keys()].filter((phrase) => {
    const at = phrase.length >= least ? slipIn(said, phrase) : undefined;
    // One sign makes the difference between "只收现金" and "不收现金".
    return at !== undefined && !isSound(at, said) && !turning.test(said[at]! + phrase[at]!);
  });
  return near.length === 1 ? book.get(near[0]!) : undefined;
}

/** Where two texts differ, if it is by one sign only. */
function slipIn(one: string, other: string): number | undefined {
  if (Math.abs(one.length - other.length) > 1) return undefined;
  let start = 0;
  while (start < one.length && one[start] === other[start]) start++;
  const rest = Math.min(one.length, other.length) - start - (one.length === other.length ? 1 : 0);
  return rest <= 0 || one.slice(-rest) === other.slice(-rest) ? start : undefined;
}

/** How texts hang together, and how the other language says so. */
export type Joint = readonly [between: RegExp, said: string];

/** Translates a text piece by piece, where it has several. */
export function byPieces(
  text: string,
  joints: readonly Joint[],
  say: (piece: string) => string | undefined,
): string | undefined {
  for (const [between, joint] of joints) {
    const pieces = text.split(between).filter((piece) => piece.trim() !== "");
    if (pieces.length < 2) continue;
    const said = pieces.map((piece) => say(piece.trim()));
    if (said.every((piece) => piece !== undefined)) return said.join(joint);
  }
  return undefined;
}
