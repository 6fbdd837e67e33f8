import { toChinese } from "./chinese";
import { toEnglish } from "./english";

test.each([
  ["上午9:00-晚上9:00", "9:00 AM - 9:00 PM"],
  ["净含量：100克", "Net weight: 100 g"],
  ["电话020-88886666", "Phone: 020-88886666"],
  ["全场五折", "50% off"],
  ["全场五折，仅限今天", "50% off, Today only"],
  ["三折叠手机", undefined],
  ["周一至周五休息", "Closed: Monday - Friday"],
  ["买二送一", "Buy 2 get 1 free"],
  ["买3送1", "Buy 3 get 1 free"],
  ["本店周一休息", "Closed on Mondays"],
  ["禁止携带宠物入内", "No pets"],
  ["小心火车", "Beware of train"],
  // One sign was misread; the other two say something else than the phrases that are like them.
  ["请勿随地吐疾", "No spitting"],
  ["菲止吸烟", "No smoking"],
  ["防止吸入", undefined],
  ["线上10:30", undefined],
  ["禁止携带食物", "No food"],
  ["珍珠奶盖", undefined],
  ["本店只收现金", "Cash only"],
  ["木头桌子", "Wooden table"],
  ["老板不在", undefined],
  ["洗手间在二楼", "Toilets on 2F"],
  ["我们不见不散", undefined],
])("a sign that says %s in Chinese", (text, english) => {
  expect(toEnglish(text)).toBe(english);
});

test.each([
  ["Monday - Friday", "周一至周五"],
  ["Mon-Fri 9am-5pm", "周一至周五上午9点至下午5点"],
  ["Closed on Sundays", "周日休息"],
  ["Coffee $3.50", "咖啡$3.50"],
  ["Open daily 6:00 - 22:00", "每日营业6:00至22:00"],
  ["Open daily from 8 am to 6 pm", "每日营业上午8点至晚上6点"],
  ["Fresh fruit salad", "新鲜水果沙拉"],
  ["75 ml", "75毫升"],
  ["Up to 50% off", "低至5折"],
  ["Buy 4 get one free", "买四送一"],
  ["Happy hour 5-7 pm", "欢乐时光下午5点至晚上7点"],
  ["Open 9 am to 12 pm", "营业时间上午9点至中午12点"],
  ["Please watch yoor step", "请小心台阶"],
  ["No parting", undefined],
  ["Hydrating face cream", "补水保湿面霜"],
  ["Scrambled eggs on toast", "炒蛋配吐司"],
  ["Toilets on the 2nd floor", "洗手间在2楼"],
  ["Lobster of the day", undefined],
  ["Grilled chicken with rice", "烤鸡肉配米饭"],
  ["Chicken with chips", "鸡肉配薯条"],
  ["Closed on public holidays", undefined],
  ["Open for lunch", undefined],
  ["Cream for dry skin", undefined],
  ["Left luggage", undefined],
  ["Trains run every ten minutes", undefined],
  ["Contains nuts and milk", undefined],
  ["Take one tablet twice daily with food", undefined],
  ["Chicken with rice", "鸡肉配米饭"],
  ["I wandered lonely as a cloud", undefined],
])("a sign that says %s in English", (text, chinese) => {
  expect(toChinese(text)).toBe(chinese);
});
