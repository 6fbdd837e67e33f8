import { configuration } from "@/platform/configuration";

const setting = (name: string, usual: string) => {
  const given = configuration[name];
  return typeof given === "string" && given !== "" ? given : usual;
};

/** Where the account service answers, below "/api/account/". */
export const accountOrigin = setting("accountOrigin", "https://account.tarvo.test");
/** The public website, with the legal pages and the links that users share. */
export const websiteOrigin = setting("websiteOrigin", "https://www.tarvo.test");
/** Pictures and films of the catalogs. */
export const assetOrigin = setting("assetOrigin", "https://assets.tarvo.test");
export const downloadOrigin = setting("downloadOrigin", "https://download.tarvo.test");
export const feedbackFormUrl = setting("feedbackFormUrl", "https://www.tarvo.test/feedback.html");
/** The hosts that may hand out the files of team libraries and of profile pictures. */
export const mediaHostPattern = new RegExp(
  setting("mediaHostPattern", "^[a-z0-9-]+\\.[a-z0-9-]+\\.tarvo\\.test$"),
);
/** The three hosts that samples of voices may come from. */
export const auditionHosts = setting(
  "auditionHosts",
  "assets.tarvo.test voices.tarvo.test samples.tarvo.test",
).split(" ");
/** The hosts whose links to short videos are read: two platforms, with five each. */
export const videoLinkHosts = setting(
  "videoLinkHosts",
  "v.douyin.com douyin.com www.douyin.com iesdouyin.com www.iesdouyin.com " +
    "v.kuaishou.com kuaishou.com www.kuaishou.com gifshow.com www.gifshow.com",
).split(" ");
/** The platforms whose public films the desktop client takes apart, with all the hosts below each. */
export const analysisVideoHosts = setting(
  "analysisVideoHosts",
  "douyin.com iesdouyin.com kuaishou.com chenzhongtech.com bilibili.com b23.tv xiaohongshu.com " +
    "xhslink.com youtube.com youtu.be ixigua.com tiktok.com channels.weixin.qq.com",
).split(" ");
