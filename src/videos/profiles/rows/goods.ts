import { homeTools } from "@/home/tools";
import { commerceTexts, type ProfileRow } from "../profileRow";

const upright = { pictures: 1, ratio: 0.56, proportion: 1068, duration: 10 };

export const goodsProfile: ProfileRow = {
  ...commerceTexts,
  insId: 348,
  title: homeTools[348].title,
  hint: "描述商品的卖点、场景和镜头，或让 AI 根据商品图撰写",
  maxCharacters: 1000,
  descriptionTitle: "视频文案",
  description: "请输入商品卖点，或让 AI 撰写",
  durations: [10, 15],
  templateDurations: [7, 12, 14],
  confirmsOptions: true,
  styles: [
    {
      id: 1,
      title: "晨光",
      prompt: "清晨的木桌上，阳光斜斜照在商品上，镜头缓缓推近，光斑在旁边轻轻晃动，画面清新明亮",
    },
    {
      id: 2,
      title: "高级感",
      prompt: "商品静静立在石台上，深色背景里一束光慢慢扫过，镜头围绕它缓慢旋转，质感清晰",
    },
    {
      id: 3,
      title: "自然",
      prompt: "商品放在竹林边的石头上，薄雾缓缓飘过，竹叶轻轻落下，镜头从远处慢慢靠近",
    },
    {
      id: 4,
      title: "冬日",
      prompt: "窗外飘着雪，商品放在温暖的灯光下，镜头慢慢推近，女生说：“这个冬天，就靠它了。”",
    },
    {
      id: 5,
      title: "好物推荐",
      prompt:
        "女生拿起商品对着镜头微笑，女生说：“用过一次，就再也离不开它。”镜头推近商品，画面定格",
    },
  ],
  aiScript: {
    title: "👉点击让AI根据商品撰写文案",
    description: "AI 智能撰写文案",
    loading: "正在撰写文案，请耐心等待 1 分钟",
  },
  group: { id: 101, name: "带货视频模版" },
  cases: [
    {
      ...upright,
      id: 46501,
      name: "清晨第一口橙汁",
      prompt:
        "清晨的餐桌，阳光从窗外照进来，一杯鲜榨橙汁放在木桌中央，旁边是切开的橙子。镜头缓缓推近，水珠顺着杯壁滑下，橙汁轻轻晃动，画面明亮清新，最后定格在杯子上。",
    },
    {
      ...upright,
      id: 46502,
      name: "星空下的香水",
      prompt:
        "香水瓶静静立在圆台上，光点像星空一样闪烁。镜头环绕瓶身缓慢旋转，玻璃棱角清晰透亮，画面高级、安静、神秘。",
      duration: 15,
    },
    {
      ...upright,
      id: 46503,
      name: "踏雪而行的球鞋",
      prompt:
        "雪花慢慢落下，一双球鞋静静立在台上。镜头从低角度推近，鞋面的材质清晰可见，随后绕到侧面，画面定格，好像下一秒就要踏雪出发。",
    },
    {
      ...upright,
      id: 46504,
      name: "一壶好茶",
      prompt:
        "古色古香的茶室，紫砂茶壶放在竹制茶盘上，热气袅袅升起，窗外是竹林。镜头从茶壶缓缓移到茶杯，茶汤清亮，画面温润，有东方韵味。",
    },
    {
      ...upright,
      id: 46505,
      name: "甜到心里的蛋糕",
      prompt:
        "粉色背景前，草莓奶油蛋糕放在白色托盘上，糖粉像雪一样落下。镜头缓慢环绕，特写草莓和奶油的细节，画面甜美梦幻，最后定格在整个蛋糕上。",
    },
    {
      ...upright,
      id: 46506,
      name: "口红的一秒钟",
      prompt:
        "红色丝绒背景，口红缓缓旋出，光线从左到右扫过，颜色浓郁饱满。镜头推近到膏体，细腻的质感清晰可见，花瓣从空中飘落，画面定格在口红上。",
    },
    {
      ...upright,
      id: 46507,
      name: "把咖啡馆带回家",
      prompt:
        "傍晚的窗边，一杯拿铁冒着热气，旁边放着一本翻开的书。镜头从窗外的城市灯光慢慢移到杯子上，奶泡的花纹轻轻晃动，温暖、安静、放松。",
      ratio: 1.33,
      proportion: 1071,
    },
  ],
};
