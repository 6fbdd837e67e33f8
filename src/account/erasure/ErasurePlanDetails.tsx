import { StyleSheet, Text, View } from "react-native";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlim, orlimAccount } from "@/ui/palettes";
import type { ErasurePlan } from "./erasureRecords";

/** Names all that an erasure touches. What stands in its way is of no more concern once it is begun. */
export function ErasurePlanDetails({ plan, isBegun }: { plan: ErasurePlan; isBegun: boolean }) {
  const { eligible, blockers, privateFileCount, protectedTeamFileCount, retention } = plan;
  return (
    <>
      {!isBegun && (
        <View style={styles.card}>
          <Text style={sheet.label}>需要先核对的业务</Text>
          {eligible && <Text style={sheet.body}>当前未发现阻止注销的未完成业务。</Text>}
          {blockers.map(({ kind, message, teamId, name }) => (
            <Text key={`${kind}:${teamId}:${message}`} style={[sheet.body, styles.blocker]}>
              · {message}
              {name && `（${name}）`}
            </Text>
          ))}
        </View>
      )}
      <View style={styles.card}>
        <Text style={sheet.label}>数据处置说明</Text>
        <Text style={sheet.body}>
          本次涉及个人文件 {privateFileCount} 份；已转交团队中受保护文件 {protectedTeamFileCount}{" "}
          份。
        </Text>
        <Disposal title="交易记录" text={retention.financial} />
        <Disposal title="安全记录" text={retention.security} />
        <Disposal title="备份数据" text={retention.backups} />
        <Disposal title="服务商数据" text={retention.providers} />
      </View>
    </>
  );
}

const Disposal = ({ title, text }: { title: string; text: string }) => (
  <View style={styles.disposal}>
    <Text style={styles.disposalTitle}>{title}</Text>
    <Text style={styles.disposalText}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  card: {
    gap: 12,
    padding: 16,
    borderRadius: orlimAccount.groupRadius,
    backgroundColor: orlimAccount.surface,
  },
  blocker: { color: orlim.error },
  disposal: {
    gap: 4,
    paddingTop: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: orlimAccount.line,
  },
  disposalTitle: { color: orlimAccount.ink, fontSize: 13 },
  disposalText: { color: orlimAccount.muted, fontSize: 13, lineHeight: 20 },
});
