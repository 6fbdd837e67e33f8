import { accountOf } from "./account";

test.each([
  ["写一篇文章，讲我爸的修表铺，去年关门了，600字", ["我想讲讲我爸的修表铺", "去年关门了"]],
  ["公司年会，想感谢兄弟们，希望明年换新叉车", ["我想感谢兄弟们", "我希望明年换新叉车"]],
  ["以前写作业拖到十点，现在八点就写完", ["以前写作业拖到十点，现在八点就写完"]],
  ["主题是坚持的力量，3分钟", []],
])("%s can be told again", (text, account) => {
  expect(accountOf(text)).toEqual(account);
});
