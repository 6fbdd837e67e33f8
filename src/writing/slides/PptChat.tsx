import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { PptDownloadButton } from "./PptDownloadButton";
import type { PptOutlineFlow } from "./pptFlow";
import type { PptScope } from "./pptStores";
import { formatPptOutline, type PptChatEntry } from "./pptTask";

interface PptChatProps extends PptScope {
  flow: PptOutlineFlow;
}

const pageSize = 8;

/** The topics that were sent, each with its outline; the last ones first of all. */
export function PptChat({ flow, ...scope }: PptChatProps) {
  const chat = useStore(flow.store, (state) => state.chat);
  const receipt = useStore(flow.store, (state) => state.receipt);
  const [count, setCount] = useState(pageSize);
  const isAnswered = chat.some(({ requestId }) => requestId === receipt?.requestId);
  return (
    <>
      {chat.length > count && (
        <Button kind="link" title="查看更早的对话" onPress={() => setCount(count + pageSize)} />
      )}
      {chat.slice(-count).map((entry) => (
        <Exchange key={entry.requestId} topic={entry.topic}>
          <Reply entry={entry} {...scope} />
        </Exchange>
      ))}
      {receipt && !isAnswered && <Exchange key={receipt.requestId} topic={receipt.quote.topic} />}
    </>
  );
}

function Exchange({ topic, children }: { topic: string; children?: ReactNode }) {
  const { primary, onPrimary } = useTheme();
  return (
    <Arrival>
      <View style={styles.exchange}>
        <View style={[styles.topic, { backgroundColor: primary }]}>
          <Text kind="entry" selectable numberOfLines={8} style={{ color: onPrimary }}>
            {topic}
          </Text>
        </View>
        {children}
      </View>
    </Arrival>
  );
}

function Reply({ entry, ...scope }: PptScope & { entry: PptChatEntry }) {
  const { requestId, status, message, content } = entry;
  if (status === "failed") {
    return (
      <Group style={styles.reply}>
        <Text selectable>{message}</Text>
      </Group>
    );
  }
  return (
    <Group style={styles.reply}>
      <Outline text={formatPptOutline(content)} />
      <PptDownloadButton {...scope} requestId={requestId} />
    </Group>
  );
}

/** The title and the chapters, and on request all the rest, so that the file is never far away. */
function Outline({ text }: { text: string }) {
  const [isWhole, setWhole] = useState(false);
  const shown = isWhole ? text : text.split("\n\n").slice(0, 2).join("\n\n");
  return (
    <View>
      <Text selectable>
        {shown.split("\n").map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines of an outline never change
          <Text key={index} {...lookOf(line)}>
            {index > 0 && "\n"}
            {line}
          </Text>
        ))}
      </Text>
      <Button
        kind="link"
        title={isWhole ? "收起大纲" : "查看完整大纲"}
        onPress={() => setWhole(!isWhole)}
      />
    </View>
  );
}

function lookOf(line: string) {
  if (line.startsWith("标题：")) return { kind: "title" } as const;
  if (line.startsWith("章节内容要点内容")) return { tone: "muted" } as const;
  if (line.startsWith("章节内容要点标题")) return { tone: "body" } as const;
  return { tone: "ink", style: { fontWeight: "600" } } as const;
}

const styles = StyleSheet.create({
  exchange: { gap: 12, paddingHorizontal: 16 },
  topic: {
    maxWidth: "85%",
    alignSelf: "flex-end",
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: radii.group,
    borderBottomRightRadius: 4,
  },
  reply: { gap: 12, padding: 16 },
});
