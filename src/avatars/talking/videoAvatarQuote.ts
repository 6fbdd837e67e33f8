/*
 * Gives the shared saved orders this tool's profile, form reader and binding, with its own words
 * for refusals. The two readers are taken from that same object, so whoever imports them applies
 * the flow's rules.
 */
import type { RecordOf } from "@/core/records";
import { savedOrders } from "@/paid/saved/savedOrders";
import { binding } from "./videoAvatarBinding";
import { readVideoAvatarForm } from "./videoAvatarForm";
import { profileId } from "./videoAvatarTool";

export const videoAvatarOrders = savedOrders({
  profileId,
  readForm: readVideoAvatarForm,
  binding,
  refusals: {
    quote: "原口播报价不属于当前团队和请求",
    receipt: "原口播回执无效，已暂停新提交",
  },
});

export const { readQuote: readVideoAvatarQuote, readReceipt: readVideoAvatarReceipt } =
  videoAvatarOrders;

export type VideoAvatarReceipt = RecordOf<typeof readVideoAvatarReceipt>;
