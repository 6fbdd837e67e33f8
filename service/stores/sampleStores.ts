import type { Stores } from "./stores";

const cities = {
  杭州: ["河坊街", "武林银泰", "滨江天街", "西溪湿地", "钱江新城"],
  苏州: ["平江路", "观前街", "园区印象城", "山塘街", "湖东邻里"],
  南京: ["夫子庙", "新街口", "河西万达", "老门东", "江宁大学城"],
  上海: ["豫园", "静安寺", "徐汇滨江", "五角场", "七宝老街"],
  宁波: ["南塘老街", "天一广场", "东部新城", "老外滩", "鄞州万达"],
  无锡: ["清名桥", "海岸城", "荡口古镇", "三阳广场", "鼋头渚"],
  绍兴: ["仓桥直街", "柯桥万达", "鲁迅故里", "镜湖", "上虞城市广场"],
  嘉兴: ["月河街", "八佰伴", "西塘古镇", "南湖天地", "乌镇西栅"],
  湖州: ["衣裳街", "爱山广场", "南浔古镇", "月亮酒店", "德清莫干山"],
};

const remarks = [
  "",
  "旗舰店，适合拍摄新品",
  "",
  "靠近地铁口",
  "",
  "周末客流较多",
  "节假日延长营业",
];

/** The tea shop has more stores than a page holds; some of them rest. */
export function addSampleStores(teamId: number, stores: Stores) {
  const places = Object.entries(cities).flatMap(([city, streets]) =>
    streets.map((street) => ({ city, street })),
  );
  places.reverse().forEach(({ city, street }, index) => {
    stores.add(teamId, {
      name: `南巷茶铺 · ${city}${street}店`,
      phone: index % 6 === 5 ? "" : `0571-88${String(260_000 + index * 137).slice(-6)}`,
      industry: index % 4 === 0 ? "茶饮甜品" : "茶叶零售",
      remark: remarks[index % remarks.length] ?? "",
      city,
      address: `${street} ${index * 3 + 8} 号`,
    });
  });
  for (const { id } of stores.page(teamId, "古镇", 1, 2)) stores.open(teamId, id, 0);
}
