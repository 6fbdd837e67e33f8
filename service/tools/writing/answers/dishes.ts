import { readWish } from "../../../../studio/studio";
import { refuse } from "../../../refusal";
import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

const kinds = {
  meat: /肉|排骨|牛|羊|鸡(?!蛋)|鸭|肠|虾|鱼|蟹|贝|鱿/,
  egg: /(?<![皮咸卤])蛋/,
  soft: /皮蛋|咸蛋|豆腐|茄子|冬瓜|丝瓜|西红柿|番茄|菌|菇|木耳/,
  staple: /面|米|饭|粉|饺|馒头|年糕/,
  sweet: /梨|银耳|雪耳|莲子|桂圆|冰糖|红枣|苹果|香蕉/,
  greens: /菜|瓜|豆|笋|椒|葱|藕|萝卜|芹|菠/,
};
const isFood = (word: string) => Object.values(kinds).some((signs) => signs.test(word));
const isSeafood = (food: string) => /虾|鱼|蟹|贝|鱿/.test(food);

/** What is to be done with a food before it goes into the pan, and how long it stays there. */
function prepared(food: string): [before: string, cooking: string] {
  if (/虾皮|虾米|海米|紫菜|瑶柱/.test(food))
    return ["温水泡五分钟，沥干", "小火炒出香味，先盛出来"];
  if (isSeafood(food)) return ["洗净，用厨房纸吸干，撒一点盐和料酒", "两面各煎一分钟，先盛出来"];
  if (/翅|鸡腿|鸡爪/.test(food))
    return ["两面各划两刀，加生抽、料酒抓匀，放二十分钟", "小火煎八分钟，两面金黄，先盛出来"];
  if (/末$|馅$/.test(food)) return ["加生抽、料酒抓匀", "大火炒散，变色就盛出来"];
  if (kinds.meat.test(food))
    return ["切薄片，加生抽、淀粉抓匀，放十分钟", "大火滑到变色，先盛出来"];
  if (/花生|瓜子|腰果|坚果/.test(food)) return ["小火炒香，放凉才脆", "最后撒进去，不用再炒"];
  if (kinds.egg.test(food)) return ["打散，加一小撮盐", "炒到七成熟，先盛出来"];
  if (kinds.staple.test(food)) return ["先煮熟或热好，留着最后放", "最后放进去拌匀"];
  if (kinds.soft.test(food)) return ["切成两厘米的小块", "下锅后少翻动，加半碗水焖三分钟"];
  if (/豆角|四季豆|扁豆|刀豆/.test(food))
    return ["撕去筋，掰成段", "翻炒一分钟，加半碗水，盖锅焖十分钟，一定要熟透才能吃"];
  if (/西兰花|花菜|菜花/.test(food)) return ["掰成小朵，开水烫一分钟", "下锅翻一分钟，保持脆绿"];
  return /(?:菜|芹|菠|蒿|苔)$/.test(food)
    ? ["洗净切好，叶和梗分开", "先放梗，半分钟后再放叶，炒到变软"]
    : ["洗净，切薄片", "炒两分钟，淋两勺水，焖到断生"];
}

/** What takes long goes into the pot first. */
const stewed = (main: string, others: string[]) =>
  [
    `🍽️ 今天就吃：${others.slice(0, 2).join("")}${main}汤`,
    "",
    `${[main, ...others].join("、")}都用上，一锅出，汤和菜都有了，配米饭就行。`,
    "",
    "📝 怎么做",
    `1. ${main}冷水下锅，加两片姜、一勺料酒，煮开撇掉浮沫，捞出来用温水冲净。`,
    `2. 换一锅开水，放${main}和姜，小火炖50分钟。`,
    `3. ${others.join("、")}切块下锅，再炖20分钟。`,
    "4. 最后放盐，尝一口再关火。",
    "",
    "有高压锅的话，上汽以后压25分钟就够。",
  ].join("\n");

/** Between two slices of bread, or in a bowl. */
function uncooked(foods: string[]): string {
  const bread = foods.find((food) => /面包|吐司|馒头|饼/.test(food));
  const filling = foods.filter((food) => food !== bread).join("、");
  const steps = bread
    ? [`${filling}切薄片，撒一点盐和黑胡椒。`, `${bread}切开，铺上去，压一压，对半切。`]
    : [
        `${filling}洗净切好，放进大碗。`,
        "加两勺醋、一勺生抽、几滴香油、一点蒜末，拌匀，放五分钟。",
      ];
  const name = bread
    ? `${filling.replace("、", "")}夹${bread}`
    : `凉拌${filling.replace("、", "")}`;
  return [
    `🍽️ 今天就吃：${name}`,
    "",
    "不用开火，五分钟就好。",
    "",
    "📝 怎么做",
    ...steps.map((step, index) => `${index + 1}. ${step}`),
  ].join("\n");
}

/** Soft enough for children, old people and whoever is ill. */
function porridge(grain: string, others: string[]): string {
  const egg = others.find((food) => kinds.egg.test(food));
  const rest = others.filter((food) => food !== egg);
  return [
    `🍽️ 今天就吃：${rest.slice(0, 2).join("")}${grain}粥`,
    "",
    "软和，好消化，一口锅就够。",
    "",
    "📝 怎么做",
    `1. ${grain}淘一遍，加十倍的水，大火煮开。`,
    `2. ${rest.length > 0 ? `${rest.join("、")}切小块下锅，` : ""}转小火煮30分钟，隔一会儿搅一搅底。`,
    egg ? `3. ${egg}打散，淋进去搅成细花，关火焖五分钟。` : "3. 关火焖五分钟，更稠。",
    "4. 先盛小半碗晾温，想吃再添。",
  ].join("\n");
}

/** Bread with something between, from the pan. */
function toasted(bread: string, others: string[]): string {
  const egg = others.find((food) => kinds.egg.test(food));
  const rest = others.filter((food) => food !== egg).join("、");
  return [
    `🍽️ 今天就吃：${rest.replace("、", "")}煎${bread}`,
    "",
    "外面脆，里面软，十分钟就好。",
    "",
    "📝 怎么做",
    `1. ${rest ? `${rest}切薄片，夹在两片${bread}中间，压紧。` : `${bread}对半切开。`}`,
    `2. ${egg ? `${egg}打散，两面各浸三秒。` : "两面薄薄抹一层油。"}`,
    "3. 平底锅小火，放一点油，两面各煎两分钟，到金黄。",
    "4. 对半切开，趁热吃。",
  ].join("\n");
}

/** For those who have just begun to eat. */
const mashed = (foods: string[]) =>
  [
    `🍽️ 今天就吃：${foods.slice(0, 3).join("")}烂饭`,
    "",
    "软、碎、不加盐，一岁以后的宝宝自己也能舀着吃。",
    "",
    "📝 怎么做",
    `1. ${foods.filter((food) => !kinds.staple.test(food)).join("、")}上锅蒸12分钟，蒸到一压就碎。`,
    "2. 鱼和肉仔细摸一遍，挑干净刺和骨头，再压成泥。",
    "3. 拌进软米饭或煮烂的面，加两勺温水，搅到湿润。",
    "4. 第一次吃的食材只放一小勺，看三天有没有起疹子。",
  ].join("\n");

/** Yesterday's rice with all the rest. */
function fried(others: string[]): string {
  const egg = others.find((food) => kinds.egg.test(food));
  const rest = others.filter((food) => food !== egg && !/葱/.test(food));
  const steps = [
    "米饭先用勺子压散，不留硬块。",
    ...(egg ? ["鸡蛋打散，热锅多放一点油，炒到刚凝固，先盛出来。"] : []),
    ...(rest.length > 0 ? [`${rest.join("、")}切小丁，炒到断生。`] : []),
    `倒米饭，中火翻到粒粒分开${egg ? "，倒回鸡蛋" : ""}，加半勺生抽、少许盐。`,
    `${others.some((food) => /葱/.test(food)) ? "撒上葱花" : "出锅前滴几滴香油"}，翻两下就好。`,
  ];
  return [
    `🍽️ 今天就吃：${rest.slice(0, 2).join("")}${egg ? "蛋" : ""}炒饭`,
    "",
    "剩饭比新煮的更好炒，十分钟就能端上桌。",
    "",
    "📝 怎么做",
    ...steps.map((step, index) => `${index + 1}. ${step}`),
  ].join("\n");
}

/** Noodles in a soup of all the rest. */
function boiled(noodles: string, others: string[]): string {
  const eggs = others.find((food) => kinds.egg.test(food));
  const rest = others.filter((food) => food !== eggs);
  const steps = [
    ...(rest.length > 0 ? [`${rest.join("、")}切小块，热锅少油，炒到出汁变软。`] : []),
    `加两碗水煮开，放${noodles}，用筷子拨散，煮到没有硬心。`,
    ...(eggs ? [`${eggs}打散，转小火，绕着圈淋进去，数十下再搅。`] : []),
    "加盐和几滴香油，有葱花就撒一点。",
  ];
  return [
    `🍽️ 今天就吃：${others.slice(0, 2).join("")}${noodles}`,
    "",
    "一口锅，连汤带面都有了。",
    "",
    "📝 怎么做",
    ...steps.map((step, index) => `${index + 1}. ${step}`),
  ].join("\n");
}

const foodsIn = (text: string) =>
  readWish(text)
    .words.filter(
      ({ text: word, kind, isDenied }) => !isDenied && (kind === "food" || isFood(word)),
    )
    .map((word) => word.text);

/** Fruit and what grows sweet in a pot make a soup without salt. */
const sweetened = (main: string, others: string[]) =>
  [
    `🍽️ 今天就吃：${[main, ...others.filter((food) => !/糖|蜜/.test(food))].slice(0, 3).join("")}甜汤`,
    "",
    "温温的，甜丝丝的，一口锅慢慢炖。",
    "",
    "📝 怎么做",
    "1. 干货先用凉水泡软，去掉硬蒂，撕成小朵；水果去核切块。",
    `2. ${[main, ...others].filter((food) => !/糖|蜜/.test(food)).join("、")}下锅，加五碗水，大火煮开。`,
    "3. 转小火炖四十分钟，汤变稠了就好。",
    "4. 关火前十分钟放糖，尝一口再添。",
    "",
    "咳了好几天，或者发烧，先去看医生。",
  ].join("\n");

/** Foods that are cooked in a way of their own, the first that is there, and what has to be there with them. */
const ways: [food: RegExp, cook: (food: string, others: string[]) => string, beside?: RegExp][] = [
  [/梨|银耳|雪耳|莲子|百合|桂圆/, sweetened],
  [/排骨|牛腩|猪蹄|棒骨|羊排|整鸡|老鸭/, stewed],
  [/^(?:小米|大米|米|燕麦|糯米|薏米|紫米)$/, porridge],
  [/^(?:切片)?(?:面包|吐司)片?$/, toasted],
  [/饭$/, (_, others) => fried(others)],
  [/面(?!包)|粉$|米线/, boiled, /番茄|西红柿|蛋|肉|青菜|白菜/],
];

/** A dish from what the user has at home; nothing where they haven't said what that is. */
export function cookDish({ text }: Brief, dice: Dice): string | undefined {
  // "小米椒" is no millet.
  const told = text.replace(/小米[椒辣]/g, "辣椒");
  const [, stock = ""] = /(?:有|剩下?|只有)([^。！？]+)/.exec(told) ?? [];
  const named = foodsIn(stock).length > 1 ? foodsIn(stock) : foodsIn(told);
  const foods = [...new Set(named)]
    .filter((food) => !/^(?:老?姜|大?葱|小葱|蒜|大蒜)$/.test(food))
    .sort((one, other) => Number(kinds.meat.test(other)) - Number(kinds.meat.test(one)));
  const [main, side] = foods;
  // Who has told what there is gets no dish of other things.
  if (/有[^。]*[、和]/.test(text) && !side)
    refuse(400, "这几样食材还搭不出一道菜，请再写一两样，或换一种叫法。");
  if (!main || !side || foods.every((food) => /蛋|土豆|番茄|西红柿/.test(food))) return undefined;
  if (/不[想开]?动?火|没有?[火锅灶]|凉拌/.test(text)) return uncooked(foods);
  if (/宝宝|辅食|[一1]岁|个月大/.test(text)) return mashed(foods);
  const beside = (food: string) => foods.filter((other) => other !== food);
  for (const [sign, cook, needed = /./] of ways) {
    const food = foods.find((each) => sign.test(each));
    if (food && beside(food).some((other) => needed.test(other))) return cook(food, beside(food));
  }
  const isPot = /砂锅|炖锅|高压锅/.test(text) && kinds.meat.test(main) && !isSeafood(main);
  return isPot ? stewed(main, beside(main)) : stirred(main, side, foods[2], text, dice);
}

function stirred(main: string, side: string, extra: string | undefined, text: string, dice: Dice) {
  const isHot =
    /(?<!不能?吃?|不想吃|不想|别|怕|不要|不吃|不)辣/.test(text) && !/小孩|孩子|宝宝/.test(text);
  const isSoup = /汤/.test(text) || (kinds.soft.test(side) && isSeafood(main) && dice.next() < 0.5);
  const [first, second] = [prepared(main), prepared(side)];
  return [
    `🍽️ 今天就吃：${isSoup ? `${main}${side}汤` : `${isHot ? "香辣" : ""}${main}${kinds.soft.test(side) ? "烧" : "炒"}${side}`}`,
    "",
    `按“${text}”来选：${main}和${side}家里都有，不用再出门买。`,
    "",
    "📝 怎么做",
    `1. ${main}：${first[0]}。`,
    `2. ${side}：${second[0]}。`,
    `3. 热锅放油，下葱姜${isHot ? "和干辣椒" : ""}炒香，放${main}，${first[1]}。`,
    `4. 原锅放${side}，${second[1]}。`,
    ...(extra ? [`5. ${extra}：${prepared(extra).join("；")}。`] : []),
    `${extra ? 6 : 5}. ${isSoup ? `加三碗开水煮开，倒回${main}，再煮两分钟，加盐` : `倒回${main}，加${/酸甜|糖醋/.test(text) ? "两勺番茄酱、一勺醋、一勺糖" : "一勺生抽"}、少许盐，翻匀出锅`}。`,
    "",
    dice.pick([
      "别纠结了，选定就去洗菜。好好吃饭，也是认真生活。",
      "人多就多蒸一碗米饭，汤汁拌着吃。",
      "如果三秒内没有反对，就它了！",
    ]),
  ].join("\n");
}

/** Oats need no more than hot water. */
function soaked(foods: string[]): string {
  const oats = foods.find((food) => /燕麦|麦片/.test(food)) ?? "燕麦";
  const others = foods.filter((food) => food !== oats);
  const steps = [
    `${oats}放进带盖的大碗，水烧开，倒到刚没过，盖住焖五分钟。`,
    ...others.map((food) =>
      /奶/.test(food) ? `${food}倒进去搅匀。` : `${food}切小块，铺在上面。`,
    ),
  ];
  return [
    `👩‍🍳 今天的极限料理：${others.join("")}${oats}碗`,
    "",
    ...steps.map((step, index) => `${index + 1}. ${step}`),
  ].join("\n");
}

/** What is cooked without a stove has a way of its own. */
const odd = /水壶|微波炉|泡面|方便面|电煮锅|电饭/;

export function cookFromLittle(brief: Brief, dice: Dice): string | undefined {
  const foods = foodsIn(brief.text);
  if (/水壶/.test(brief.text) && /燕麦|麦片/.test(brief.text) && foods.length > 1)
    return soaked(foods);
  return odd.test(brief.text)
    ? undefined
    : cookDish(brief, dice)?.replace("🍽️ 今天就吃：", "👩‍🍳 今天的极限料理：");
}
