import { createPeople } from "./people";

/** Everyone in a story, as its films will show them. */
function peopleIn(story: string) {
  const { read, rolesIn } = createPeople(story);
  const roles = story.split(/(?<=。)/).flatMap((part) => rolesIn(read(part)));
  return Object.fromEntries(roles.map(({ name, age }) => [name, age]));
}

test.each([
  ["小雅推开咖啡馆的门，看见阿梨坐在窗边织毛衣。", { 小雅: "woman", 阿梨: "woman" }],
  ["小雅和阿诚开了一家花店。阿诚每天凌晨去进花。", { 小雅: "woman", 阿诚: "man" }],
  ["酒店前台林夏发现客人没有出门。夜里，她推着餐车送餐。", { 林夏: "woman", 客人: "man" }],
  ["女焊工孟瑶第一次参加全国焊接比赛，师傅哭了。", { 孟瑶: "woman", 师傅: "man" }],
  ["司机方舟弹着吉他。", { 方舟: "man" }],
  ["何苗煮了一锅粥。", { 何苗: "woman" }],
  ["沈砚是年轻的将军。公主摘下他的面具。", { 沈砚: "man", 公主: "woman" }],
  ["宋知夏背着吉他唱歌。男生把伞递给了她。", { 宋知夏: "woman", 男生: "man" }],
  ["爸爸带着乐乐去钓鱼。乐乐坐不住。", { 爸爸: "man", 乐乐: "boy" }],
  ["王大爷是小区的保安。保安泡了一壶茶。", { 王大爷: "grandfather" }],
  ["放学后，小梅总爱写作业。小梅考上了大学。", { 小梅: "woman" }],
  ["许南乔等了一个下午。贺延川才从车里下来。他把笔递给她。", { 许南乔: "woman", 贺延川: "man" }],
  ["守将裴照站在城楼上。敌军喊话，他们要他投降。", { 裴照: "man" }],
  ["刘胖子冷笑一声。陈默低着头。", { 刘胖子: "man", 陈默: "man" }],
  ["小刺猬豆豆不敢出门。", { 豆豆: "animal" }],
  ["我是沈家的庶女沈知意。丫鬟小翠塞给我一个馒头。", { 我: "woman", 小翠: "woman" }],
  ["小雨坐火车回老家。下起了小雨，小雨帮爷爷撑伞。", { 小雨: "woman", 爷爷: "grandfather" }],
  ["晓月看见朝阳站在楼下。朝阳抱着一束向日葵。", { 晓月: "woman", 朝阳: "man" }],
  ["林小满是快递员。陈奶奶总给她留一杯茶。", { 林小满: "woman", 陈奶奶: "grandmother" }],
  ["阿明和大黄走了三天。大黄是一条老狗。", { 阿明: "man", 大黄: "animal" }],
  ["张妈把存折放在桌上。顾长安推开门。", { 张妈: "woman", 顾长安: "man" }],
  ["我和男友陆一鸣在超市吵架。", { 我: "woman", 陆一鸣: "man" }],
  ["清晨，大雾把山路藏了起来。许久没下雨。那张纸很薄，米饭没有动。", {}],
])("%s tells of people who are called so", (story, people) => {
  expect(peopleIn(story)).toEqual(people);
});
