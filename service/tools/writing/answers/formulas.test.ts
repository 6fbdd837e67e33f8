import { writeFormula } from "./formulas";

test.each([
  ["A列姓名，B列生日，算年龄", '=DATEDIF(B2,TODAY(),"Y")'],
  ["B列占总数的百分比", "=B2/SUM(B:B)"],
  ["A列日期加30天", "=A2+30"],
  ["求B列前十名的总和", '=SUMIF(B:B,">="&LARGE(B:B,10))'],
  ["工资在B列，超过5000的部分扣3%的税", "=MAX(B2-5000,0)*3%"],
  ["A列部门，C列工资，每个部门平均工资", "=AVERAGEIFS(C:C,A:A,A2)"],
  ["A列是男并且B列大于30的人数", '=COUNTIFS(B:B,">30",A:A,"男")'],
  ["根据A列的姓名在D列到E列里找对应的电话", '=IFERROR(INDEX(E:E,MATCH(A2,D:D,0)),"未找到")'],
  ["B列是到期日期，离今天不到30天的显示快到期", '=IF(AND(B2>=TODAY(),B2<=TODAY()+30),"快到期","")'],
  ["环比增长率，B列本月，A列上月", "=(B2-A2)/A2"],
])("%s is answered whole", (wish, formula) => {
  expect(writeFormula(wish)?.公式).toEqual([formula]);
});

test.each([
  ["C列平均分，不包括缺考的", "缺考"],
  ["B列每隔3行求和", "每隔3行"],
  ["A列姓名，B列金额，除了张三一共多少", "张三"],
])("%s is refused for a word that no formula answers", (wish, word) => {
  expect(() => writeFormula(wish)).toThrow(word);
});
