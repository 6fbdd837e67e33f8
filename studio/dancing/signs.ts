/** What dances are about, by words of their titles. */
const signs = `
舞狮 🦁 海豹 🦭 企鹅 🐧 鸭 🦆 小鸡 🐥 兔 🐇 青蛙 🐸 螃蟹 🦀 大象 🐘 小马 🐴 小熊 🐻 小猫 🐱 孔雀 🦚 天鹅 🦢 柯基 🐶 金毛 🐶
女足 ⚽ 长拳 🥋 醉拳 🍶 气球 🎈 太极 ☯ 扇 🪭 伞 ☂ 水袖 🌸 千年 🌂 晚安 🌙 机械 🤖 太空 🚀 探戈 🌹 恰恰 🌹 草裙 🌺 海草 🌊 波浪 🌊
灯笼 🏮 花轿 🏮 爆竹 🧨 烟花 🎆 红包 🧧 财神 💰 福字 🧧 年货 🍊 团圆 🥟 锣鼓 🥁 秧歌 🪭 拜 🧧 年啦 🧧 中国年 🧧 春到 🌸
蒙古 🐎 草原 🐎 西域 🐪 东北 ⛄ 火车 🚂 飞机 ✈ 泡泡 🫧 雨 ☔ 彩虹 🌈 星星 ⭐ 公主 👑 萝卜 🥕 果子 🍎 洗手 🧼 刷牙 🪥 手绢 🧣
睡醒 ⏰ 加油 📣 健身 💪 下班 💼 顺风 ⛵ 比心 ❤ 个心 ❤ 手势 👍 朋友 🤝 自拍 📸 拍 👏 雪 ⛄ 冬 ⛄ 秋 🍁 花海 🌷 围巾 🧣 暖炉 ☕ 海边 🐚 PUBG 🍗
`
  .trim()
  .split(/\s/);

/** The sign of what dances along with such a title; none if it tells of nothing. The dance itself is named last. */
export function signOf(title: string): string | undefined {
  const named = signs.filter((word, at) => at % 2 === 0 && title.includes(word));
  const last = named.sort((one, other) => title.lastIndexOf(other) - title.lastIndexOf(one))[0];
  return last && signs[signs.indexOf(last) + 1];
}

/** Whether the title of a dance tells of something that both hands do. */
export const isOfHands = (title: string): boolean =>
  /手势|比个?心|[拍洗]手|拍拍|拜|刷牙/.test(title);

/** Where photos are taken whose title names a place or a season. */
const homes: readonly [titles: RegExp, place: string][] = [
  [/冬|雪/, "雪 白天"],
  [/秋/, "银杏 白天"],
  [/暖炉/, "室内 暖光"],
  [/海边/, "海边 夕阳"],
];

export const homeOf = (title: string): string | undefined =>
  homes.find(([titles]) => titles.test(title))?.[1];
