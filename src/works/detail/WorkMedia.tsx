import { useState } from "react";
import { StyleSheet } from "react-native";
import { MediaPreview } from "@/library/MediaPreview";
import { Player } from "@/library/Player";
import { clipboard } from "@/platform/clipboard";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";
import type { WorkPreview } from "../workPreview";

interface WorkMediaProps {
  accountId: string;
  preview: WorkPreview;
  /** A song, which plays from the phone. */
  music: boolean;
}

/** Shows, plays or writes out a finished work. */
export function WorkMedia({ accountId, preview, music }: WorkMediaProps) {
  if (preview.kind === "cloud")
    return <MediaPreview accountId={accountId} {...preview} music={music} height={height} />;
  if (preview.kind === "text") return <WrittenText text={preview.text} />;
  return <WorkResultMedia key={preview.url} kind={preview.kind} url={preview.url} />;
}

const failures = {
  image: "原图片暂时无法读取，请返回后重新核对结果。",
  video: "原视频暂时无法播放，请返回后重新核对结果。",
};

/** A work that isn't in the team's library yet. */
function WorkResultMedia({ kind, url }: { kind: "image" | "video"; url: string }) {
  const [hasFailed, setFailed] = useState(false);
  if (hasFailed) return <Notice text={failures[kind]} />;
  if (kind === "video") return <Player url={url} height={height} onError={() => setFailed(true)} />;
  return (
    <Picture
      address={url}
      label="原生成图片"
      fit="contain"
      style={styles.picture}
      onError={() => setFailed(true)}
    />
  );
}

function WrittenText({ text }: { text: string }) {
  const [notice, setNotice] = useState("");
  const copy = async () => {
    const isCopied = await clipboard.write(text).catch(() => false);
    setNotice(isCopied ? "文字已复制。" : "无法复制，请长按文字选择。");
  };
  return (
    <>
      <Group style={styles.text}>
        <Text selectable>{text}</Text>
      </Group>
      <Button title="复制文字" onPress={copy} />
      <Notice kind="info" text={notice} />
    </>
  );
}

const height = 380;

const styles = StyleSheet.create({
  picture: { width: "100%", height, borderRadius: radii.control },
  text: { padding: 16 },
});
