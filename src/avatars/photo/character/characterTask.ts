/*
 * Sets up the shared reader of paid tasks for characters, and decides whether a fresh reading may
 * replace the known one. A reading has to pass readCharacterTask before acceptCharacterTask
 * compares it with the receipt and with its predecessor.
 */
import { demand, type RecordOf } from "@/core/records";
import { isAgreed, personMayFollow, personTasks } from "@/paid/personTasks";
import { type CharacterReceipt, readCharacterBinding } from "./characterQuote";
import { characterPurpose, characterRatio, characterTool } from "./characterTool";

export const readCharacterTask = personTasks({
  profileId: characterTool.profileId,
  purpose: characterPurpose,
  ratio: characterRatio,
  hasReference: true,
  readBinding: readCharacterBinding,
  words: {
    otherOwner: "角色结果不属于原团队或请求",
    otherProcess: "角色结果绑定了其他生成流程",
    noInput: "原角色输入待核对",
    badAddress: "角色结果地址无效",
    unsound: "角色结果缺少原回执",
  },
});

type CharacterTask = RecordOf<typeof readCharacterTask>;

/** Refuses a reading that isn't of what was agreed to, or that steps back. */
export function acceptCharacterTask(
  known: CharacterTask | undefined,
  fresh: CharacterTask,
  receipt: CharacterReceipt,
): CharacterTask {
  // A first reading has no predecessor, so the receipt alone decides.
  const isOurs = isAgreed(fresh, receipt) && (!known || personMayFollow(known, fresh));
  demand(isOurs, "原角色任务、输入或归档已变化");
  return fresh;
}
