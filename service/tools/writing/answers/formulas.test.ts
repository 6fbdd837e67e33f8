import { writeFormula } from "./formulas";

test.each([
  ["A列姓名，B列生日，算年龄", '=DATEDIF(B2,TODAY(),"Y")'],
  ["B列占总数的百分比", "=B2/SUM(B:B)"],
  ["A列日期加30天", "=A2+30"],
  ["求B列前十名的总和", '=SUMIF(B:B,">="&LARGE(B:B,10))'],
  ["工资在B列，超过5000的部分扣3%的税", "=MAX(B2-5000,0)*3%"],
  ["A列部门，C列工资，每个部门平均工资", "=AVERAGEIFS(C:C,A:A,A2)"],
  ["A列是男并且B列大于30的人数", '=COUNTIFS(A:A,"男",B:B,">30")'],
  ["根据A列的姓名在D列到E列里找对应的电话", '=IFERROR(INDEX(E:E,MATCH(A2,D:D,0)),"未找到")'],
  ["B列是到期日期，离今天不到30天的显示快到期", '=IF(AND(B2>=TODAY(),B2<=TODAY()+30),"快到期","")'],
  ["B列是每个人的销售额，想数一下超过5000的有几个", '=COUNTIFS(B:B,">5000")'],
  ["B列是进价，C列是售价，D列是卖了多少件，怎么算每样赚了多少，最后再加个总数", "=(C2-B2)*D2"],
  ["A列品名，B列数量，苹果和梨一共多少斤", '=SUM(SUMIFS(B:B,A:A,{"苹果","梨"}))'],
  ["A列是城市B列是订单数，上海一共多少单", '=SUMIFS(B:B,A:A,"上海")'],
  ["C列实际花费超过B列预算的显示超支", '=IF(C2>B2,"超支","")'],
  ["B2到B30里有几个是空的", "=COUNTBLANK(B2:B30)"],
  ["A列是名字，数一下姓王的有几个", '=COUNTIFS(A:A,"王*")'],
  ["A列金额乘以3.5%", "=A2*3.5%"],
  ["环比增长率，B列本月，A列上月", "=(B2-A2)/A2"],
  ["A列客户名B列买了几斤蜂蜜，一斤68，满5斤打九折，C列算钱", "=B2*68*IF(B2>=5,0.9,1)"],
  ["B列单价C列数量，D列算总价，满200减20", "=B2*C2-IF(B2*C2>=200,20,0)"],
  ["A列姓名，B列基本工资，C列提成，D列扣款，E列算实发", "=B2+C2-D2"],
  ["A列入住日期，B列退房日期，一晚268，C列算房费", "=(B2-A2)*268"],
  ["A列入住日期B列退房日期C列每晚房价,算总房费", "=(B2-A2)*C2"],
  ["B列是工龄，满5年奖2000，满10年奖5000", "=IF(B2>=10,5000,IF(B2>=5,2000,0))"],
  ["A列是月份，B列是电费，电费加起来多少", "=SUM(B:B)"],
  ["B列是每天跑的公里数，求这个月一共多少公里", "=SUM(B:B)"],
  ["A列工地B列工人C列工时，李师傅一共干了多少小时", '=SUMIFS(C:C,B:B,"李师傅")'],
  [
    "A列日期B列金额，上个月一共多少",
    '=SUMPRODUCT((TEXT(A2:A1000,"yyyymm")=TEXT(EDATE(TODAY(),-1),"yyyymm"))*1,B2:B1000)',
  ],
  ["A列姓名，B列有的写已交有的写未交，数一下几个人没交", '=COUNTIFS(B:B,"未交")'],
])("%s is answered whole", (wish, formula) => {
  expect(writeFormula(wish)?.公式).toEqual([formula]);
});

test.each([
  ["C列平均分，不包括缺考的", "缺考"],
  ["B列每隔3行求和", "每隔3行"],
  ["A列日期B列金额，十月一号到七号卖了多少钱", "一号"],
  ["A列姓名，B列金额，除了张三一共多少", "张三"],
  ["A列底薪，B列提成，C列工时，一小时20，算工资", "一小时20"],
  ["A列产品，B列数量，一个5块，苹果一共多少钱", "一个5块"],
  ["B列是存货，C列是每天卖几个，够卖几天", "够"],
])("%s is refused for a word that no formula answers", (wish, word) => {
  expect(() => writeFormula(wish)).toThrow(word);
});

test("what a formula looks at is told in the user's words", () => {
  expect(writeFormula("A列日期B列金额，上个月一共多少")?.条件).toEqual(["A列在上个月"]);
  expect(writeFormula("A列是名字，数一下姓王的有几个")?.条件).toEqual(["A列以“王”开头"]);
});
