import type { RecordOf } from "@/core/records";
import { savedOrders } from "@/paid/saved/savedOrders";
import { binding } from "./photoAvatarBinding";
import { readPhotoAvatarForm } from "./photoAvatarForm";
import { profileId } from "./photoAvatarTool";

export const photoAvatarOrders = savedOrders({
  profileId,
  readForm: readPhotoAvatarForm,
  binding,
  refusals: {
    quote: "原照片数字人报价不属于当前功能或团队",
    receipt: "原照片数字人回执无效，已暂停新提交",
  },
});

export const { readQuote: readPhotoAvatarQuote, readReceipt: readPhotoAvatarReceipt } =
  photoAvatarOrders;

export type PhotoAvatarQuote = RecordOf<typeof readPhotoAvatarQuote>;
export type PhotoAvatarReceipt = RecordOf<typeof readPhotoAvatarReceipt>;
