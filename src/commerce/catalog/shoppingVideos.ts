import { assetOrigin } from "@/core/settings";
import type { LumoFashionCategory, LumoShoppingVideo } from "./catalogRows";

interface SampleKind {
  type: number;
  folder: string;
  /** Of a cover that is 400 wide. Cards with clothes lie on their side. */
  height: number;
}

function sample(
  { type, folder, height }: SampleKind,
  id: number,
  name: string,
  desc = "",
  category: number | null = null,
): LumoShoppingVideo {
  const media = `${assetOrigin}/uploads/${folder}/${id}`;
  return {
    id,
    name,
    cover: `${media}.jpg`,
    cover_size: { w: 400, h: height },
    video: `${media}.mp4`,
    desc,
    prompt: null,
    sort: 0,
    enable: 1,
    category_id: category,
    type,
  };
}

const ofStyle = { type: 1, folder: "shopping-videos", height: 360 };
const ofClothes = { type: 2, folder: "fashion-shopping-videos", height: 208 };
const ofStory = { type: 3, folder: "short-drama-shopping-videos", height: 360 };

/** Ways to show a product. */
export const styleVideos = [
  sample(ofStyle, 54, "产品口播", "面对镜头讲解产品卖点"),
  sample(ofStyle, 53, "tvc广告", "品牌广告片质感"),
  sample(ofStyle, 52, "带货短剧", "剧情植入丝滑带货"),
  sample(ofStyle, 51, "UGC种草", "用户视角真实体验"),
  sample(ofStyle, 1, "产品展示", "多角度展示+使用演示"),
  sample(ofStyle, 35, "效果展示", "用户使用的惊喜反应"),
  sample(ofStyle, 55, "痛点解决", "痛点场景>产品解决"),
  sample(ofStyle, 56, "开箱种草", "第一视觉拆包惊喜体验"),
];

export const storyVideos = [
  sample(ofStory, 57, "婆媳关系"),
  sample(ofStory, 28, "仙侠玄幻"),
  sample(ofStory, 27, "豪门恩怨"),
  sample(ofStory, 26, "古装宫斗"),
  sample(ofStory, 29, "校园风云"),
  sample(ofStory, 25, "都市情仇"),
  sample(ofStory, 22, "原创剧情"),
];

export const lumoFashionCategories: { code: number; message: string; data: LumoFashionCategory[] } =
  {
    code: 0,
    message: "success",
    data: [
      { id: 2, name: "女装", sort: 110 },
      { id: 1, name: "男装", sort: 3 },
      { id: 4, name: "其他", sort: 0 },
    ],
  };

/** By category, in the order in which each is shown. */
// biome-ignore format: six a line
const clothes: Record<number, readonly (readonly [id: number, name: string, desc?: string])[]> = {
  2: [
    [13, "抓拍穿搭"], [80, "击掌结尾"], [79, "扶梯展示"], [78, "车内展示"], [77, "走入进场（对镜自拍）"], [76, "海边展示"],
    [75, "马路俯拍"], [74, "路边展示"], [73, "楼梯展示"], [71, "配色展示"], [70, "街边展示"], [68, "游戏界面展示"],
    [67, "对镜自拍"], [63, "手势舞"], [50, "江南"], [49, "电梯"], [48, "慢镜头"], [47, "细节展示"],
    [46, "舞蹈"], [45, "探店"], [44, "秋装"], [43, "优雅奢华"], [42, "开车穿搭"], [41, "街拍展示"],
    [40, "时尚街拍"], [39, "商场"], [38, "秋日"], [36, "街拍偶遇"], [14, "室内穿搭"], [12, "气质街拍"],
    [11, "院落街拍"], [10, "火车氛围"], [9, "故事氛围"], [8, "古风穿搭"], [7, "开车穿搭"], [6, "新中式服装", "新中式服装"],
    [4, "旅行氛围", "适合夏日风格的服装"],
  ],
  1: [
    [69, "街边展示"], [64, "宿舍展示"], [61, "视角追随"], [59, "地铁站展示"], [58, "开车穿搭"], [17, "商务拍摄"],
    [16, "户外拍摄"], [15, "车水马龙"],
  ],
  4: [[34, "妈妈装"], [33, "奶奶装"], [31, "亲子装"], [30, "下身穿搭"]],
};

/** The newest come first, whoever they are for; but the first one is the one that most people take. */
export const clothesVideos = Object.entries(clothes)
  .flatMap(([category, samples]) =>
    samples.map(([id, name, desc]) => sample(ofClothes, id, name, desc, Number(category))),
  )
  .sort((one, other) => Number(other.id === 13) - Number(one.id === 13) || other.id - one.id);
