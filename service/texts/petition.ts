import type { Brief } from "./brief";

const wanted = /^我?(?:要求|希望|请求?|申请|恳请|想要?)能?|能不能/;

/** Whom a letter goes to, what has happened, and what its writer asks for. */
export function petitionOf({ text, account }: Brief) {
  // "给救了我爸的王师傅": what somebody has done, and then who that is.
  const [, deed, someone] =
    /给([^，,。]{1,14}了[^，,。]{1,12})的([^的，,。]{1,12})(?:$|[，,。])/.exec(text) ?? [];
  const to = someone ?? /给(.{1,12}?)(?:写|发|提|[，,。]|的(?:信|申请|邀请))/.exec(text)?.[1];
  const told = account
    .map((phrase) =>
      phrase.replace(/^(?:我想写+|给)[^，]*?(?:信|函|申请|写投诉|假条)(?:给[^，]*)?，?/, ""),
    )
    .filter((phrase) => phrase !== "");
  const facts = [...(deed ? [`您${deed}`] : []), ...told.filter((phrase) => !wanted.test(phrase))];
  const requests = told.filter((phrase) => wanted.test(phrase));
  return {
    to: [to ?? "________"],
    facts: [facts.length > 0 ? `${facts.join("，")}。` : ""],
    reason: [facts.length > 0 ? `${facts.join("，")}。为此，` : ""],
    request: [requests.map((phrase) => phrase.replace(wanted, "")).join("；") || "尽快查看并处理"],
  };
}
