/*
 * Tells the user how an erasure ended, in words chosen by the result's stage.
 */
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { Headline } from "../Headline";
import { type ErasureResult, erasureCanForget } from "./erasureRecords";

export function ErasureOutcome({ result }: { result: ErasureResult }) {
  // Submitted doesn't yet mean finished: until erasureCanForget agrees, the text says that the
  // clean-up goes on and that the receipt is kept.
  const isUnderway = result.stage === "submitted" && !erasureCanForget(result);
  // A stage without words of its own gets the underway text too, but without the extra note, which
  // hangs on isUnderway.
  const words = isUnderway ? underway : (endings[result.stage] ?? underway);
  return (
    <Group style={{ paddingHorizontal: 20, paddingVertical: 28 }}>
      <Headline {...words}>
        {isUnderway && (
          <Text kind="note" style={{ textAlign: "center" }}>
            清理尚未核对完成。本机将保留原回执，重新打开可继续查询。
          </Text>
        )}
      </Headline>
    </Group>
  );
}

const gone =
  "原登录已失效。数据按你确认的范围和处置说明处理，必要保留的信息不会继续用于创作或登录。";
const unusable = "这次验证不能继续用于注销，可返回设置重新核对。";

const underway = { title: "账号已注销，数据清理处理中", note: gone };
const endings: Record<string, typeof underway | undefined> = {
  submitted: { title: "账号注销处理已完成", note: gone },
  cancelled: { title: "注销申请已关闭", note: "这次申请不会继续注销账号。" },
  expired: { title: "注销验证已过期", note: unusable },
  superseded: { title: "账号资料已变化", note: unusable },
};
