import { readBrief } from "./brief";

test.each([
  [
    "我是新郎的爸爸，在儿子婚礼上讲话，感谢来宾",
    { speaker: "新郎的爸爸", subject: "感谢来宾", points: [] },
  ],
  [
    "我是做瓷砖美缝的，想拍一条60秒的视频，告诉大家美缝不做会发霉",
    { subject: "瓷砖美缝", points: ["美缝不做会发霉"], field: "shop" },
  ],
  [
    "我们家手工牛肉酱，不加防腐剂，想在朋友圈卖",
    { thing: "手工牛肉酱", points: ["不加防腐剂"], field: "food" },
  ],
  ["饭店招后厨帮工两名，包吃住", { thing: "后厨帮工", points: ["包吃住"] }],
  ["三十岁裸辞回老家开民宿", { thing: "这件事", points: [] }],
  ["写给主管，盘点完了仓库，破了三箱", { subject: "盘点完了仓库", points: ["破了三箱"] }],
  ["帮我写个推广，公司叫启航物流，当天到", { subject: "启航物流", points: ["当天到"] }],
  ["白衬衫领口发黄", { field: "fashion" }],
  ["给经销商讲我们今年的新品策略", { subject: "我们今年的新品策略" }],
])("%s", (text, brief) => {
  expect(readBrief(text)).toMatchObject(brief);
});
