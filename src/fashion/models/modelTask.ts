import { demand, type RecordOf } from "@/core/records";
import { isAgreed, personMayFollow, personTasks } from "@/paid/personTasks";
import { type FashionModelReceipt, readModelBinding } from "./modelOrders";
import { modelPurpose, modelRatio, modelTool } from "./modelTool";

export const readModelTask = personTasks({
  profileId: modelTool.profileId,
  purpose: modelPurpose,
  ratio: modelRatio,
  readBinding: readModelBinding,
  words: {
    otherOwner: "模特结果不属于当前账号、团队或原操作",
    otherProcess: "模特结果绑定了其他生成流程",
    noInput: "原模特输入待核对",
    badAddress: "模特结果地址无效",
    unsound: "模特结果状态缺少原回执",
  },
});

type FashionModelTask = RecordOf<typeof readModelTask>;

/** Takes a newer reading of the pending model if it is of what the user agreed to. */
export function acceptModelTask(
  known: FashionModelTask | undefined,
  fresh: FashionModelTask,
  receipt: FashionModelReceipt,
): FashionModelTask {
  demand(isAgreed(fresh, receipt), "原模特任务、形象描述或案例已变化");
  demand(!known || personMayFollow(known, fresh), "原模特任务状态或保存素材已变化");
  return fresh;
}
