/*
 * Holds the dances once, in a flat list, and derives from it the groups that the photo dance tool
 * shows. Each row says where it belongs, so a dance can stand in several groups without being
 * written twice. The catalog is built once, when the module loads, and the lookups in
 * `effectTools` search its groups, not the flat list.
 */
import type { EffectItem } from "./effectRow";

/**
 * Naming groups replaces the default instead of adding to it: 91844 with [11] is not among the
 * popular dances, while 91852 with [7, 11] is. An empty list, or ids that no group has, would
 * leave a dance out of the catalog, and `nativeEffect` would then refuse its id.
 */
interface PhotoDanceItem extends EffectItem {
  /** The groups that list it; the one of the popular dances if nothing is said. */
  groups?: number[];
}

/**
 * The order matters: the form of this tool begins with the first item of the first group, at
 * present 91852. The id 7 is also written into the default of `listed` and into the ordering of
 * the catalog, so it can't be changed here alone.
 */
const groups = [
  { id: 7, title: "热门舞蹈" },
  { id: 14, title: "贺新年" },
  { id: 11, title: "萌娃跳舞" },
];

/** The popular ones come first. Tasks and receipts name a dance by id and title, so no row ever changes. */
// biome-ignore format: one dance a line
const dances: PhotoDanceItem[] = [
  { id: 91852, title: "海豹舞", groups: [7, 11] },
  { id: 91894, title: "过年啦过年啦", groups: [7, 14], ratio: 0.58 },
  { id: 91896, title: "恭喜中国年", groups: [7, 14] },
  { id: 91866, title: "蒙古舞", groups: [7, 11], ratio: 0.57 },
  { id: 91881, title: "大花轿", ratio: 0.55 },
  { id: 91906, title: "顺风顺水", ratio: 0.53 },
  { id: 91831, title: "踩点摇摆" },
  { id: 91832, title: "千年等一回" },
  { id: 91853, title: "兔子跳", groups: [7, 11] },
  { id: 91833, title: "抖肩舞" },
  { id: 91836, title: "手势舞" },
  { id: 91860, title: "海草手", groups: [7, 11] },
  { id: 91835, title: "侧滑步" },
  { id: 91834, title: "千年等一回" },
  { id: 91898, title: "舞狮步", groups: [7, 14] },
  { id: 91837, title: "转圈圈" },
  { id: 91838, title: "水袖舞" },
  { id: 91858, title: "扭扭舞", groups: [7, 11] },
  { id: 91839, title: "扇子舞" },
  { id: 91840, title: "机械舞" },
  { id: 91854, title: "企鹅步", groups: [7, 11] },
  { id: 91841, title: "长拳舞" },
  { id: 91842, title: "踏步舞" },
  { id: 91899, title: "红包拿来", groups: [7, 14] },
  { id: 91843, title: "孔雀舞" },
  { id: 91855, title: "小鸡舞", groups: [7, 11] },
  { id: 91857, title: "千年等一回" },
  { id: 91886, title: "秧歌扭起来" },
  { id: 91887, title: "健身操" },
  { id: 91859, title: "小熊摇", groups: [7, 11] },
  { id: 91888, title: "草裙摇" },
  { id: 91900, title: "锣鼓喧天", groups: [7, 14] },
  { id: 91889, title: "波浪手" },
  { id: 91890, title: "拍手舞" },
  { id: 91861, title: "蹦蹦跳", groups: [7, 11] },
  { id: 91891, title: "太空步" },
  { id: 91892, title: "广场舞" },
  { id: 91856, title: "螃蟹步", groups: [7, 11] },
  { id: 91901, title: "福字舞", groups: [7, 14] },
  { id: 91893, title: "探戈步" },
  { id: 91895, title: "西域旋转" },
  { id: 91862, title: "点头舞", groups: [7, 11] },
  { id: 91902, title: "财神到", groups: [7, 14] },
  { id: 91904, title: "大花轿", ratio: 0.58 },
  { id: 91911, title: "江南伞舞" },
  { id: 91863, title: "小鸭步", groups: [7, 11] },
  { id: 91912, title: "甩手舞" },
  { id: 91903, title: "团圆舞", groups: [7, 14] },
  { id: 91913, title: "恰恰步" },
  { id: 91914, title: "比心舞" },
  { id: 91897, title: "过年啦", groups: [14] },
  { id: 91905, title: "灯笼舞", groups: [14] },
  { id: 91907, title: "拜年操", groups: [14] },
  { id: 91908, title: "年货舞", groups: [14] },
  { id: 91909, title: "爆竹跳", groups: [14] },
  { id: 91910, title: "春到了", groups: [14] },
  { id: 91844, title: "东北摇", groups: [11] },
  { id: 91845, title: "高高的灯笼", groups: [11] },
  { id: 91846, title: "表情摇", groups: [11] },
  { id: 91847, title: "拍拍手", groups: [11] },
  { id: 91848, title: "转圈圈", groups: [11] },
  { id: 91849, title: "小青蛙", groups: [11] },
  { id: 91850, title: "小飞机", groups: [11] },
  { id: 91851, title: "开火车", groups: [11] },
  { id: 91864, title: "泡泡舞", groups: [11] },
  { id: 91865, title: "小星星", groups: [11] },
  { id: 91867, title: "数鸭子", groups: [11] },
  { id: 91868, title: "找朋友", groups: [11] },
  { id: 91869, title: "洗手舞", groups: [11] },
  { id: 91870, title: "刷牙舞", groups: [11] },
  { id: 91871, title: "摘果子", groups: [11] },
  { id: 91872, title: "拔萝卜", groups: [11] },
  { id: 91873, title: "丢手绢", groups: [11] },
  { id: 91874, title: "小兔蹦蹦", groups: [11] },
  { id: 91875, title: "彩虹舞", groups: [11] },
  { id: 91876, title: "雨点舞", groups: [11] },
  { id: 91877, title: "打气球", groups: [11] },
  { id: 91878, title: "小马跑", groups: [11] },
  { id: 91879, title: "大象步", groups: [11] },
  { id: 91880, title: "小猫步", groups: [11] },
  { id: 91882, title: "风车转", groups: [11] },
  { id: 91883, title: "睡醒操", groups: [11] },
  { id: 91884, title: "加油操", groups: [11] },
  { id: 91885, title: "晚安舞", groups: [11] },
];

/**
 * Picks the rows of one group and drops their `groups` field, so that items go out as plain
 * templates. 91881 names no groups and is found under 7 only; 91894 is found under 7 and 14, as
 * two equal copies. The result is a new array, so the catalog can sort it in place without
 * disturbing `dances`. In group 14 that sorting puts 91897 third, after 91894 and 91896, though it
 * is written below 91903.
 */
const listed = (id: number): EffectItem[] =>
  dances
    .filter(({ groups: own = [7] }) => own.includes(id))
    .map(({ groups: _, ...dance }) => dance);

/** The popular dances stand as they are written down, all others by their ids. */
export const photoDanceCatalog = groups.map(({ id, title }) => ({
  id,
  title,
  items: id === 7 ? listed(id) : listed(id).sort((one, other) => one.id - other.id),
}));
