interface Plot {
  /** Who and what is seen in it. Each is a picture that the user gives. */
  pictures: readonly string[];
  /** What is said, with the name of the product in place of the braces. */
  lines: readonly string[];
}

/** What happens in the films that users remake with their own people and product. */
const plots = {
  duo: { pictures: ["男主", "女主", "产品"], lines: [] },
  wedding: {
    pictures: ["新郎", "新娘", "前女友", "产品"],
    lines: [
      "等一下，这个先给你",
      "你怎么会来？",
      "我只是来送{}",
      "他说你一直想要",
      "原来你都记得",
      "那就祝你们幸福",
    ],
  },
  talk: {
    pictures: ["人物", "产品"],
    lines: ["先别划走，就说三句", "{}我试了一个月", "好不好，你试了就知道"],
  },
  queen: {
    pictures: ["女主形象", "产品"],
    lines: ["你说我配不上它？", "看清楚，这是{}", "我自己买得起", "下次，记得叫我老板"],
  },
  friends: {
    pictures: ["人物A", "人物B", "产品"],
    lines: ["我的{}呢？", "借我一天会怎样", "你上次也这么说", "行，给你也买一份"],
  },
  boss: {
    pictures: ["男主形象", "产品"],
    lines: ["会议取消，先看这个", "{}，全公司一人一份", "算我的"],
  },
  chase: {
    pictures: ["男主", "前女友", "产品"],
    lines: ["你先听我说完", "你还留着{}？", "一直没舍得用", "那就一起用吧"],
  },
  closeup: { pictures: ["产品"], lines: ["靠近一点看", "这就是{}"] },
  unbox: { pictures: ["人物图片", "产品"], lines: [] },
  street: {
    pictures: ["人物1面部", "人物2面部", "产品"],
    lines: ["打扰一下，试试这个？", "这是{}？", "比我想的好太多", "链接发我一下"],
  },
  trip: { pictures: ["人物设定与穿搭", "产品"], lines: ["出门前，只带一样", "我选{}"] },
} satisfies Record<string, Plot>;

export type PlotKey = keyof typeof plots;

export const plotOf = (key: PlotKey): Plot => plots[key];
