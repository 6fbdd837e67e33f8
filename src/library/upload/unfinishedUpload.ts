import { createDirectUpload } from "./directUploadFlow";
import type { DirectInputs } from "./directUploadSource";
import { isSameEntry } from "./uploadMatching";
import { uploadReceiptsOf } from "./uploadReceipts";

/** Whether something that a tool sent off earlier is still on its way into the team's library. */
export async function hasUnfinishedUpload(inputs: DirectInputs): Promise<boolean> {
  const receipts = uploadReceiptsOf(inputs.accountId, inputs.teamId);
  await receipts.read();
  const { uploads } = createDirectUpload(inputs);
  for (const receipt of receipts.store.getState().receipts) {
    if (isSameEntry(receipt, inputs.entry.mark) && (await uploads.canContinue(receipt)))
      return true;
  }
  return false;
}
