/** Tells that something is at, in or below what stands before it. */
export const near =
  /^(?:[上里中下旁前后间内外边]|之[间中上下]|旁边|里面|上面|下面|中间|前面|后面)$/;

/** Whoever is there sees a house from the street. */
export const door = /(?:门[口前外]|外面?)$/;

/** What has a name over its door. */
export const shop =
  /(?:[店馆铺校院行司摊]|俱乐部|小卖部|工作室|诊所|市场|集市|超市|商场|餐厅|酒吧)$/;
