import { writeQuery } from "./queries";

test.each([
  ["昨天的订单总数和总金额", "SELECT COUNT(*) AS 数量, SUM(金额) AS 总金额"],
  ["每个客户的订单数量，只要大于5的", "HAVING COUNT(*) > 5"],
  ["学生表里每个班多少人", "GROUP BY 班;"],
  ["每个部门年龄最大是多少", "GROUP BY 部门;"],
  ["会员表里生日在12月的会员", "EXTRACT(MONTH FROM 生日) = 12"],
  ["把学生按班级和成绩排序", "ORDER BY 班级, 成绩 ASC"],
])("%s is answered whole", (wish, part) => {
  expect(writeQuery(wish)?.查询?.[0]).toContain(part);
});

test.each([
  ["查询评分低于3分的商品", "评分"],
  ["统计每个老师带了多少个学生", "老师带了"],
])("%s is refused for a word that no query answers", (wish, word) => {
  expect(() => writeQuery(wish)).toThrow(word);
});
