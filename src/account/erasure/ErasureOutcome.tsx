import { StyleSheet, Text, View } from "react-native";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlimAccount } from "@/ui/palettes";
import { type ErasureResult, erasureCanForget } from "./erasureRecords";

export function ErasureOutcome({ result }: { result: ErasureResult }) {
  const isUnderway = result.stage === "submitted" && !erasureCanForget(result);
  const { title, text } = isUnderway ? underway : (endings[result.stage] ?? underway);
  return (
    <View style={styles.card}>
      <Text style={styles.title}>{title}</Text>
      <Text style={[sheet.body, styles.centred]}>{text}</Text>
      {isUnderway && (
        <Text style={[sheet.note, styles.centred]}>
          清理尚未核对完成。本机将保留原回执，重新打开可继续查询。
        </Text>
      )}
    </View>
  );
}

const gone =
  "原登录已失效。数据按你确认的范围和处置说明处理，必要保留的信息不会继续用于创作或登录。";
const unusable = "这次验证不能继续用于注销，可返回设置重新核对。";

const underway = { title: "账号已注销，数据清理处理中", text: gone };
const endings: Record<string, typeof underway | undefined> = {
  submitted: { title: "账号注销处理已完成", text: gone },
  cancelled: { title: "注销申请已关闭", text: "这次申请不会继续注销账号。" },
  expired: { title: "注销验证已过期", text: unusable },
  superseded: { title: "账号资料已变化", text: unusable },
};

const styles = StyleSheet.create({
  card: {
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 20,
    paddingVertical: 28,
    borderRadius: orlimAccount.groupRadius,
    backgroundColor: orlimAccount.surface,
  },
  title: { color: orlimAccount.ink, fontSize: 17, fontWeight: "600", textAlign: "center" },
  centred: { textAlign: "center" },
});
