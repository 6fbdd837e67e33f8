/*
 * Checks writeQuery with whole wishes: the first table looks for one telling fragment in the
 * finished SQL, the second expects an error whose message names the word that stopped it.
 */
import { writeQuery } from "./queries";

test.each([
  ["昨天的订单总数和总金额", "SELECT COUNT(*) AS 数量, SUM(金额) AS 总金额"],
  ["每个客户的订单数量，只要大于5的", "HAVING COUNT(*) > 5"],
  ["学生表里每个班多少人", "GROUP BY 班级;"],
  ["每个部门年龄最大是多少", "GROUP BY 部门;"],
  ["会员表里生日在12月的会员", "EXTRACT(MONTH FROM 生日) = 12"],
  ["把学生按班级和成绩排序", "ORDER BY 班级, 成绩 ASC"],
  ["查询评分低于3分的商品", "WHERE 评分 < 3;"],
  ["统计每个老师带了多少个学生", "FROM 学生\nGROUP BY 老师;"],
  ["查快递表里昨天没签收的单子", "状态 = '未签收'\n  AND 日期 ="],
  ["图书表里借出超过30天没还的书", "借出日期 <= CURRENT_DATE - INTERVAL '30' DAY"],
  ["查退款表里昨天申请的退款", "WHERE 申请日期 ="],
  ["查商品表里进价高于售价的商品", "WHERE 进价 > 售价;"],
  ["订单表里收货地址在成都的", "收货地址 LIKE '%成都%'"],
])("%s is answered whole", (wish, part) => {
  // A wish that gets no answer yields undefined here, which fails its row as well.
  expect(writeQuery(wish)?.查询?.[0]).toContain(part);
});

test.each([
  ["宠物表里所有的猫", "猫"],
  ["查订单表里买了两次以上的客户", "买"],
  ["查库存表里单价乘数量超过1万的", "乘"],
])("%s is refused for a word that no query answers", (wish, word) => {
  expect(() => writeQuery(wish)).toThrow(word);
});
