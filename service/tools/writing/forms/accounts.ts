/** For those who tell what happened: it is told again, and thought about. By the tool's id in the grid. */
export const accounts: Record<number, string> = {
  209: `
{name}

{start}

*account {account}。{thought*1-5}
　

*0-2 {reflection}
　

{end}
@start 这件事我想了很久，还是决定写下来。 / 有些事，说给别人听只要几分钟，放在自己心里，却放了很久。 / 想从头讲起，又怕讲得太长，就从最记得的地方写吧。
@reflection
[爸|妈|父|母|爷|奶|外[公婆]|姥|老人|师傅|大爷] 问起这些事，他们那一辈人总是摆摆手，说没什么好讲的。可是只要有人肯听，话就慢慢多了起来。 / 有时候我想多问几句，又怕问得太晚。所以趁现在还记得清楚，先把它写下来。
有人问我图什么，我一时也答不上来。后来想想，要是什么都先想清楚，大概就不会开始了。
讲这些，不是想让谁也照着做。每个人的难处不一样，我只是把自己这一段讲清楚。
@end 写到这里，我把开头又读了一遍。事情还是那几件事，可是写下来以后，它们就不会丢了。 / 讲完了。没有什么大道理，只是觉得，这样的事值得有人记得。 / 如果你读到这里，也想起了谁，就给他打个电话吧。`,
};

/** For posts of those who tell of themselves or their people; nobody learns anything from them. */
export const stories: Record<number, string> = {
  140: `
{beginning}

*account {account}。{thought*1-2}
　

{chat}

#{tag} #{tag} #{tag} #{tag}
@tag 记录真实生活 / 普通人的日常 / 我的故事 / 生活碎片 / 慢慢来`,
};

/** For posts of those who have a shop or a place of their own. */
export const offers: Record<number, string> = {
  140: `
{headline}

*marked {marked}{pitch}

{close}

#{tag} #{tag} #{tag} #{tag}
@close 想来的评论区说一声，我告诉你怎么走💬 / 来之前发个消息，给你留位置🌱
@tag 同城好店 / 本地生活 / 宝藏小店 / 周末去哪儿`,
};

/** For those who tell their customers what is new, or when they are closed. */
export const notices: Record<number, string> = {
  146: `
【直接发】
{text}。{call}

【分行配图】
*line {line}{emoji}
👉 {call}

【发给老顾客】
跟您说一声，{text}。{call}`,
};

/** For those who name a topic of which there is something to say. */
export const essays: Record<number, string> = {
  209: `
{subject}

*paragraph {paragraph}
　`,
};
