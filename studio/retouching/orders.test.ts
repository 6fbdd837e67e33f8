import { ordersIn } from "./orders";
import { isPainted, viewFor } from "./views";

/** What is to happen, and where. */
const said = (text: string) =>
  ordersIn(text).map(({ region, acts, tint, scene, which, shape, spared, worn }) =>
    [
      ...which,
      region,
      ...acts,
      ...scene.map((word) => word.text),
      ...[tint, shape, worn?.headwear, spared && `but ${spared}`].filter(
        (value) => value !== undefined,
      ),
    ].join(" "),
  );

test.each([
  ["把“拾光咖啡馆”改成“小满”", "拾光咖啡馆", "小满"],
  ["加上“新品”和“五折”", "", "新品 五折"],
  ["把“新品”加上去", "", "新品"],
  ["把招牌上的字改成“小满”和“咖啡”", "", "小满 咖啡"],
  ["把招牌上的“拾光”去掉", "拾光", ""],
  ["删除水印“拾光”", "拾光", ""],
  ["做成证件照，去掉“拾光”", "拾光", ""],
])("%s replaces “%s” with “%s”", (text, old, quote) => {
  const [order] = ordersIn(text);
  expect([(order?.region === "writing" && order.old) || "", order?.quote ?? ""]).toEqual([
    old,
    quote,
  ]);
});

test.each([
  ["把左边女生的裙子换成蓝色", ["左边 女生 dress 250"]],
  ["把短裙换成蓝色", ["dress 250"]],
  ["把黑色上衣改成白色", ["黑色 top white"]],
  ["背景太亮了，压暗一点", ["background darker"]],
  ["照片太暗了", ["photo lighter"]],
  ["照片曝光过度，压暗一点", ["photo darker"]],
  ["把红裙子变成蓝裙子", ["红 dress 250"]],
  ["黄椒变成红椒", ["黄 thing 25"]],
  ["背景换成樱花树下", ["background 樱花树"]],
  ["照片太暗了，调亮一点，再自然一点", ["photo lighter"]],
  ["裁剪一下，只留脸", ["face crop"]],
  ["裁成3:4，颜色鲜艳一点", ["photo crop 0.75", "photo vivid"]],
  ["照片变成黑白，人保留彩色", ["photo grey but people"]],
  ["人物调亮，背景压暗", ["people lighter", "background darker"]],
  ["把白天改成晚上", ["photo 晚上"]],
  ["去掉右下角的水印", ["右下角 writing remove"]],
  ["把背景换成海边日落，保持人物和光线协调", ["background 海边 日落"]],
  ["把这张模糊的照片变清晰", ["photo sharpen"]],
  ["去掉背景，换成白色", ["background white"]],
  ["把人抠出来，背景换成透明", ["background remove"]],
  ["照片太暗了，把背景换成海边", ["photo lighter", "background 海边"]],
  ["把她的头发染成红色保持发型不变", ["hair 25"]],
  ["背景换成湖蓝色", ["background 250"]],
  ["背景换成白色，做头像用", ["background white"]],
  ["我想发朋友圈，背景换成海边", ["background 海边"]],
  ["背景换成纯白，淘宝主图", ["background white"]],
  ["白底图，加一行红字“买三送一”", ["background white", "photo 25"]],
  ["把香蕉放在木桌上", ["thing 木桌"]],
  ["这条裙子还有墨绿色的，帮我改成墨绿色", ["dress 155"]],
  ["把照片调亮，背景干净一点", ["photo lighter"]],
  ["标题改成“小满”，左上角加上文字“新品”", ["writing", "左上角 photo"]],
  ["脸看不清，调亮一点，腰收细一点", ["photo lighter", "waist smaller smaller"]],
  ["加上文字“新品”，字大一点，用红色，放在上面", ["上面 photo larger 25"]],
  ["给猫咪戴个小皇冠，做头像用", ["thing crown"]],
  ["把照片上的日期和左上角的字去掉", ["writing remove", "左上角 writing remove"]],
  ["去掉水印和路人", ["writing remove", "people remove"]],
  ["把衬衫和裤子都改成黑色", ["top black", "legs black"]],
  ["短袖改成很深的墨绿色", ["top 155"]],
  ["把杯子和碟子改成蓝色的，我店里换了新杯子", ["thing 250"]],
  ["背景换成海边，我爸一直想去三亚", ["background 海边"]],
  ["把上衣改成红色，过年想喜庆一点", ["top 25"]],
  ["加上文字“生日快乐”，送给我老婆", ["photo"]],
  ["在下面加上电话13800000000，用红色", ["下面 photo 25"]],
  ["在照片上方加字：早安，来杯咖啡", ["上方 photo"]],
  ['加上文字"早安，来杯咖啡"，用红色', ["photo 25"]],
  ["照片有点发黄，帮我调正常", ["photo colder"]],
  ["把左后面坐着的路人去掉，我们三个留着", ["左 后面 people remove"]],
  ["把衣服平铺在干净的白色背景上，颜色别变", ["background white"]],
  ["后面太乱了，帮我弄模糊点", ["background blur"]],
  ["这张晚上拍的太黑了，弄亮点，谢谢", ["photo lighter"]],
  ["人保留彩色，其他变成黑白", ["photo grey but people"]],
  ["给他p一顶草帽，搞笑一点", ["people straw"]],
  ["眼睛太小了", ["eyes larger"]],
  ["我们三个都瘦一点点，别太夸张", ["三个 photo smaller"]],
  ["背景换成傍晚的海边", ["background 傍晚 海边"]],
  ["背景换成海边，最好是晚上", ["background 海边 晚上"]],
  ["背景换成古城墙，要傍晚的感觉", ["background 古城墙 傍晚"]],
  ["背景换成海边，昨天晚上拍的", ["background 海边"]],
  ["后面换成大草原", ["background 草原"]],
  ["把地板背景换成白墙", ["background 墙 white"]],
  ["把头发剪到齐肩，栗棕色", ["hair hairdo 70"]],
  ["染成栗棕色", ["hair 70"]],
  ["把她的卷发染成黑色", ["hair black"]],
  ["衣服换个颜色，换成蓝色的", ["top 250"]],
  ["后面那个穿红衣服的人太抢镜了，弄掉", ["后面 红 people remove"]],
  ["那天天气不好，换成蓝天白云", ["sky 蓝天白云"]],
  ["后面太花了，弄模糊", ["background blur"]],
  ["照片扩成16:9，做封面", ["photo widen 1.7777777777777777"]],
  ["扩成手机壁纸", ["photo widen 0.5625"]],
  ["去掉水印，微笑", ["writing remove", "photo smile"]],
  ["去掉水印和背景虚化", ["writing remove", "background blur"]],
  ["人亮一点背景暗一点", ["people lighter", "background darker"]],
  ["衣架去掉换白底", ["thing remove", "background white"]],
  ["背景换成雪山最好有日出", ["background 雪山 日出"]],
  ["标题去掉，换成“小满”", ["writing"]],
  ["右上角的水印去掉，左下角写“小满”", ["右上角 writing remove", "左下角 photo"]],
  ["裁剪一下，虚化背景", ["photo crop", "background blur"]],
  ["做成手办，放在桌上", ["photo figurine"]],
  ["把后面的人虚化", ["后面 people blur"]],
  ["背景换成湖边，远处有山，蓝天白云", ["background 湖边 山 蓝天白云"]],
  ["做成手办，盒子上写小满", ["photo figurine"]],
  ["左上角写“小满”，竖着写", ["左上角 photo upright"]],
  ["背景换成西湖边，有荷花和断桥", ["background 西湖 荷花 断桥"]],
  ["裙子熨平", ["dress press"]],
  ["衣服皱巴巴的，弄平整一点", ["top press"]],
  ["把裙子上的褶子去掉", ["creases remove"]],
  ["Polo衫改成蓝色，吊带换成黑色", ["top 250", "top black"]],
  ["背景太花换纯色", ["background white"]],
  ["去掉背景只留辣椒", ["background remove"]],
  ["去黑眼圈，换成大红色口红", ["spots remove", "lips 25"]],
  ["茄子放大理石台面上，亮一点", ["thing 大理石 台面", "photo lighter"]],
  ["颜色浓一点，头发颜色浅一点", ["photo deeper", "hair paler"]],
  ["脸很黑，人亮一点", ["people lighter"]],
  ["背景换成新疆的草原", ["background 新疆 草原"]],
  ["对比度高一点，饱和度高一点", ["photo crisp", "photo vivid"]],
  ["写着HappyBirthdayCongratulations的气球改成红色", ["thing 25"]],
])("“%s” asks for one thing at one place each", (text, orders) => {
  expect(said(text)).toEqual(orders);
});

test.each([
  ["把草地改成雪地", "草地"],
  ["把毛衣换成黑色西装", "西装"],
  ["给他换上黑色西装", "西装"],
  ["把咖啡变成抹茶", "抹茶"],
  ["变清晰，让她抬起右手", "抬起"],
  ["调亮一点，旁边放一只狗", "狗"],
  ["把她的头发变成短发，脸不要变", "短发"],
  ["把头发弄直", "弄直"],
  ["给他戴一顶草帽，手里拿一串香蕉，搞笑一点", "拿"],
  ["头发改成爆炸头，再让她跳起来", "爆炸头”、“跳"],
])("of “%s” the word is named that nothing can be done with", (text, word) => {
  expect(() => ordersIn(text)).toThrow(`“${word}”`);
});

test("whatever is asked for first, all of it is read", () => {
  const wishes =
    "左上角写“生日快乐”/调亮一点/磨皮/背景换成海边/上衣改成红色/去掉水印/眼睛大一点/裁成正方形";
  for (const one of wishes.split("/"))
    for (const other of wishes.replace(one, "微笑").split("/"))
      expect(said(`${one}，${other}`)).toEqual([...said(one), ...said(other)]);
});

test.each([
  ["海边", "sea"],
  ["漂亮的海边，蓝天白云", "sea"],
  ["傍晚的海边", "evening"],
  ["医院走廊", "corridor"],
  ["城市街道", "street"],
  // Everybody knows what is there.
  ["泉州的街道", undefined],
  ["公园，有樱花和喷泉", undefined],
  ["晚上的海边", undefined],
  ["果园", undefined],
  ["花园", undefined],
  ["日本", undefined],
])("of “%s” there is the photo %s, and none that shows less", (place, file) => {
  const [order] = ordersIn(`背景换成${place}`);
  expect(viewFor(order!.scene)?.file).toBe(file);
});

test.each([
  ["客厅", true],
  ["果园", true],
  ["雪山", true],
  ["冰川", false],
  // The painter would leave out what makes it one of the New Year, and blocks of colour are no market.
  ["过年的客厅", false],
  ["菜市场", false],
  ["老街", false],
])("whether a painted “%s” looks like a photo: %s", (place, isAlike) => {
  const [order] = ordersIn(`背景换成${place}`);
  expect(isPainted(order!.scene)).toBe(isAlike);
});
