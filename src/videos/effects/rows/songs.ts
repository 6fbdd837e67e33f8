import type { EffectItem } from "./effectRow";

/** What is sung or acted, by tool. Tasks name a row by id and title, so none ever changes. */
// biome-ignore format: one template a line
export const petSongCatalog: EffectItem[] = [
  { id: 91701, title: "妈咪养的可爱猪" },
  { id: 91681, title: "爱青山爱绿水" },
  { id: 91667, title: "做猫好难" },
  { id: 91676, title: "面部狂欢-宠物版" },
  { id: 91677, title: "序曲-宠物版" },
  { id: 91663, title: "苹果香" },
  { id: 91654, title: "老天保佑" },
  { id: 91657, title: "佤写不来情歌" },
  { id: 91655, title: "做猫好难" },
  { id: 91659, title: "猫说唱" },
  { id: 91668, title: "做猫好难" },
  { id: 91645, title: "奔波儿灞" },
  { id: 91669, title: "做猫好难" },
  { id: 91670, title: "土鸡土鸡蛋" },
  { id: 91671, title: "土鸡土鸡蛋" },
  { id: 91673, title: "佤写不来情歌" },
  { id: 91675, title: "土鸡土鸡蛋" },
  { id: 91648, title: "老天保佑" },
  { id: 91650, title: "寨子的明星" },
  { id: 91651, title: "做猫好难" },
  { id: 91678, title: "苹果香-特" },
];

// biome-ignore format: one template a line
export const lipSyncSongCatalog: EffectItem[] = [
  { id: 91700, title: "妈咪养的可爱猪" },
  { id: 91680, title: "爱青山爱绿水" },
  { id: 91644, title: "女人是老虎" },
  { id: 91647, title: "苹果香(咆哮版)" },
  { id: 91649, title: "英雄胆" },
  { id: 91652, title: "苹果香(女孩版)" },
  { id: 91653, title: "黄河水哗啦啦" },
  { id: 91656, title: "月老掉线" },
  { id: 91661, title: "苹果香" },
  { id: 91662, title: "苹果香" },
  { id: 91664, title: "苹果香" },
  { id: 91665, title: "苹果香" },
  { id: 91666, title: "苹果香" },
  { id: 91678, title: "苹果香-特" },
];

// biome-ignore format: one template a line
export const expressionMimicCatalog: EffectItem[] = [
  { id: 91639, title: "欢快抖眉毛" },
  { id: 91640, title: "面部狂欢" },
  { id: 91641, title: "吗咿呀嘿" },
  { id: 91642, title: "序曲" },
  { id: 91643, title: "序曲2" },
  { id: 92001, title: "公鸡舞" },
  { id: 92002, title: "霸总卖萌" },
  { id: 92003, title: "活力崽崽" },
  { id: 92004, title: "抖音热门" },
  { id: 92005, title: "萌宝秀" },
  { id: 92006, title: "表情恶搞" },
  { id: 92007, title: "抖音热门" },
  { id: 92008, title: "抖音热门" },
  { id: 92009, title: "不能睁开眼" },
];
