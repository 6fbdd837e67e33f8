import type { TemplateFamily } from "../templateFamily";

/** Stories that become films. */
export const storyTemplates: TemplateFamily[] = [
  {
    insId: 339,
    categories: [61],
    ratio: 0.75,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 221060, title: "灯塔守夜人的信", hot: true },
      { id: 221043, title: "当铺只收遗憾", hot: true },
      { id: 221045, title: "白鹤守城三十年", hot: true },
      { id: 221054, title: "红嫁衣" },
      { id: 221058, title: "第九十九次重来" },
      { id: 221042, title: "皇帝的哑巴厨娘" },
      { id: 221048, title: "沙漠里的信号灯" },
      { id: 221046, title: "天台上的第七个人" },
      { id: 221056, title: "状元郎他不识字" },
      { id: 221049, title: "她每天买两张电影票" },
      { id: 221044, title: "我替闺蜜去相亲" },
      { id: 221059, title: "渡口的伞" },
      { id: 221051, title: "消失的三楼" },
      { id: 221055, title: "机器人奶奶的毛衣" },
      { id: 221053, title: "深夜食摊不收钱" },
      { id: 221057, title: "隔壁的琴声" },
      { id: 221052, title: "山神欠我一碗面" },
      { id: 221050, title: "小镇最后一个裁缝" },
      { id: 221047, title: "外婆的存折" },
      { id: 180013, title: "狐狸借走了月亮" },
    ],
  },
  {
    insId: 332,
    otherSupport: 8002,
    categories: [61],
    ratio: 0.75,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 180015, title: "村口那棵老槐树" },
      { id: 180020, title: "少年与断剑" },
      { id: 180017, title: "小熊邮差的最后一封信" },
      { id: 180014, title: "会修星星的老木匠" },
      { id: 180018, title: "雨夜末班车" },
      { id: 180016, title: "三块钱的糖葫芦" },
      { id: 180019, title: "井底的声音" },
    ],
  },
];
