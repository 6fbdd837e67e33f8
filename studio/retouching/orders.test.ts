import { ordersIn } from "./orders";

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
  ["把左边女生的裙子换成蓝色", ["左边 女生 dress 250"]],
  ["把短裙换成蓝色", ["dress 250"]],
  ["把黑色上衣改成白色", ["黑色 top white"]],
  ["背景太亮了，压暗一点", ["background darker"]],
  ["照片太暗了", ["photo lighter"]],
  ["照片曝光过度，压暗一点", ["photo darker"]],
  ["把红裙子变成蓝裙子", ["dress 250"]],
  ["黄椒变成红椒", ["thing 25"]],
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
  ["照片太暗了，把背景换成海边", ["photo lighter", "background 海边"]],
  ["把她的头发染成红色保持发型不变", ["hair 25"]],
  ["背景换成湖蓝色", ["background 250"]],
  ["背景换成白色，做头像用", ["background white"]],
  ["我想发朋友圈，背景换成海边", ["background 海边"]],
  ["背景换成纯白，淘宝主图", ["background white"]],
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
  ["把杯子和碟子改成蓝色的，我店里换了新杯子", ["thing 250"]],
  ["背景换成海边，我爸一直想去三亚", ["background 海边"]],
  ["把上衣改成红色，过年想喜庆一点", ["top 25"]],
  ["加上文字“生日快乐”，送给我老婆", ["photo"]],
  ["在照片上方加字：早安，来杯咖啡", ["上方 photo"]],
  ['加上文字"早安，来杯咖啡"，用红色', ["photo 25"]],
  ["照片有点发黄，帮我调正常", ["photo colder"]],
  ["把左后面坐着的路人去掉，我们三个留着", ["左 people remove"]],
  ["把衣服平铺在干净的白色背景上，颜色别变", ["background white"]],
  ["后面太乱了，帮我弄模糊点", ["background blur"]],
  ["这张晚上拍的太黑了，弄亮点，谢谢", ["photo lighter"]],
  ["人保留彩色，其他变成黑白", ["photo grey but people"]],
  ["给他p一顶草帽，搞笑一点", ["people straw"]],
  ["眼睛太小了", ["eyes larger"]],
  ["我们三个都瘦一点点，别太夸张", ["三个 photo smaller"]],
])("“%s” asks for one thing at one place each", (text, orders) => {
  expect(said(text)).toEqual(orders);
});

test.each([
  ["把草地改成雪地", "草地"],
  ["把毛衣换成黑色西装", "西装"],
  ["给他换上黑色西装", "西装"],
  ["把咖啡变成抹茶", "抹茶"],
  ["提高对比度", "对比度"],
  ["变清晰，让她抬起右手", "抬起"],
  ["调亮一点，旁边放一只狗", "狗"],
  ["把她的头发变成短发，脸不要变", "短发"],
  ["给他戴一顶草帽，手里拿一串香蕉，搞笑一点", "手里拿"],
])("of “%s” the word is named that nothing can be done with", (text, word) => {
  expect(() => ordersIn(text)).toThrow(`“${word}”`);
});
