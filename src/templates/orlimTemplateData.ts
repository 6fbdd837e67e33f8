import { dramaTemplates } from "./rows/dramas";
import { goodsTemplates } from "./rows/goods";
import { motionTemplates } from "./rows/motions";
import { peopleTemplates } from "./rows/people";
import { pictureTemplates } from "./rows/pictures";
import { portraitTemplates } from "./rows/portraits";
import { storyTemplates } from "./rows/stories";
import { wordTemplates } from "./rows/words";
import { type TemplateFamily, withFamily } from "./templateFamily";

const families: TemplateFamily[] = [
  ...goodsTemplates,
  ...dramaTemplates,
  ...peopleTemplates,
  ...storyTemplates,
  ...motionTemplates,
  ...portraitTemplates,
  ...pictureTemplates,
  ...wordTemplates,
];

/**
 * What the catalog is made of, in its order; the account service reads it too. Forms, receipts and
 * tasks name templates by id and title, so neither ever changes or goes away.
 */
export const orlimTemplateData = {
  categories: [
    { id: 69, name: "带货视频" },
    { id: 68, name: "AI漫剧短剧" },
    { id: 64, name: "数字人" },
    { id: 61, name: "故事小说" },
    { id: 58, name: "💃美女视频" },
    { id: 53, name: "变身化形" },
    { id: 54, name: "融合视频" },
    { id: 41, name: "萌宠" },
    { id: 63, name: "🔥热门" },
    { id: 42, name: "卡通精灵" },
    { id: 44, name: "💥创意海报" },
    { id: 40, name: "分屏漫画" },
    { id: 45, name: "双重曝光写真" },
    { id: 46, name: "证件照" },
    { id: 43, name: "🤠姓氏头像" },
    { id: 48, name: "👨商务霸总写真" },
    { id: 49, name: "🐱宠物写真" },
    { id: 50, name: "民族风情写真" },
    { id: 59, name: "🌺花瓣消散" },
    { id: 47, name: "仙侠国风写真" },
  ],
  rows: families.flatMap(withFamily),
};
