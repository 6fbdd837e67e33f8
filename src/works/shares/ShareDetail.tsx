import { StyleSheet } from "react-native";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import type { ShareQuestion } from "./WorkShareScreen";
import type { WorkShareFlow } from "./workShareFlow";
import type { CreatedShare } from "./workShareRecords";

interface ShareDetailProps {
  flow: WorkShareFlow;
  hasWork: boolean;
  ask(question: ShareQuestion): void;
}

/** One link, or what is known of one that was asked for. */
export function ShareDetail({ flow, hasWork, ask }: ShareDetailProps) {
  const { share, pending } = useStore(flow.store);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const hasEnded = share?.state === "cancelled" || share?.state === "revoked";
  return (
    <>
      {share?.state === "created" ? (
        <OpenShare flow={flow} share={share} ask={ask} />
      ) : (
        <Outcome name={busy && !share ? "asked" : share?.state} />
      )}
      {pending && share?.state !== "created" && (
        <>
          <Button kind="main" title="查询原分享结果" disabled={busy} onPress={flow.check} />
          <Button title="停止本次分享" disabled={busy} onPress={() => ask("stop")} />
        </>
      )}
      {hasWork && !pending && hasEnded && (
        <Button title="返回分享配置" disabled={busy} onPress={flow.startAnew} />
      )}
      {!pending && (
        <Button kind="link" title="返回分享记录" disabled={busy} onPress={flow.loadList} />
      )}
    </>
  );
}

interface OpenShareProps extends Pick<ShareDetailProps, "flow" | "ask"> {
  share: CreatedShare;
}

function OpenShare({ flow, share, ask }: OpenShareProps) {
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const { name, expired, videoCount, allowDownload, hasPassword } = share;
  const cannotOpen = busy || expired || videoCount < 1;
  return (
    <>
      <Group style={styles.card}>
        <Text kind="title">{name}</Text>
        <Text kind="small">
          {videoCount} 条成片 · {endOf(share)}
        </Text>
        <Text kind="small">
          {allowDownload ? "允许接收人下载" : "仅允许在线播放"} ·{" "}
          {hasPassword ? "访问密码已设置" : "无需访问密码"}
        </Text>
        {hasPassword && (
          <Text kind="note">请单独告知接收人访问密码。密码不会保存在本机操作记录中。</Text>
        )}
      </Group>
      <Button kind="main" title="复制分享链接" disabled={cannotOpen} onPress={flow.copy} />
      <Button title="分享给好友" disabled={cannotOpen} onPress={flow.send} />
      <ButtonRow>
        <Button title="修改分享设置" disabled={busy} onPress={flow.startEditing} />
        <Button title="核对原分享状态" disabled={busy} onPress={flow.check} />
      </ButtonRow>
      <Button kind="grave" title="撤销分享链接" disabled={busy} onPress={() => ask("revoke")} />
    </>
  );
}

function endOf({ expired, expiresAt }: CreatedShare): string {
  if (expired) return "分享已过期";
  return expiresAt === 0 ? "长期有效" : `有效期至 ${new Date(expiresAt).toLocaleString("zh-CN")}`;
}

const outcomes = {
  asked: { title: "正在核对本次分享…", note: "请稍候，结果会显示在这里。" },
  cancelled: { title: "本次分享未创建", note: "迟到的创建请求不能恢复这次分享。" },
  revoked: { title: "分享链接已撤销", note: "原链接与访问密码不再开放这些成片。" },
  not_found: { title: "原分享结果待核对", note: "保留原请求编号查询。没有自动创建另一份分享。" },
};

function Outcome({ name = "not_found" }: { name?: keyof typeof outcomes }) {
  const { title, note } = outcomes[name];
  return (
    <Group style={styles.card}>
      <Text kind="title" accessibilityLiveRegion="polite">
        {title}
      </Text>
      <Text kind="small">{note}</Text>
    </Group>
  );
}

const styles = StyleSheet.create({ card: { gap: 6, padding: 18 } });
