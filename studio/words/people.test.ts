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
])("%s tells of people who are called so", (story, people) => {
  expect(peopleIn(story)).toEqual(people);
});
