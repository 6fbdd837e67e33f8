import { ActivityIndicator } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { CoursePlayer } from "./CoursePlayer";
import type { CoursesFlow } from "./coursesFlow";

/** One course, over the list. */
export function CourseSheet({ flow }: { flow: CoursesFlow }) {
  const { id, detail, isLoading, error } = useStore(flow.store, ({ opened }) => opened);
  const { muted } = useTheme();
  return (
    <VoiceSheet
      visible={id !== undefined}
      title="课程详情"
      backLabel="返回课程目录"
      onClose={flow.leaveCourse}
    >
      {isLoading && <ActivityIndicator accessibilityLabel="正在读取" color={muted} />}
      <Notice text={error} />
      {detail && <Text kind="heading">{detail.title}</Text>}
      {detail?.description && <Text tone="muted">{detail.description}</Text>}
      {detail?.format === "video" && <Film flow={flow} />}
      {detail?.format === "link" && (
        <Button kind="main" title="打开课程内容" onPress={flow.external} />
      )}
      {detail?.format === "text" && (
        <Text kind="entry" selectable style={{ lineHeight: 26 }}>
          {detail.content || "课程正文暂未提供"}
        </Text>
      )}
      {!detail && !isLoading && id !== undefined && (
        <Button kind="main" title="重新读取课程" onPress={flow.readAgain} />
      )}
    </VoiceSheet>
  );
}

function Film({ flow }: { flow: CoursesFlow }) {
  const { source, reading, resumeAt, isLoading } = useStore(flow.store, ({ opened }) => opened);
  return (
    <>
      <CoursePlayer key={reading} source={source} resumeAt={resumeAt} onPosition={flow.played} />
      <Button kind="link" title="重新获取播放链接" disabled={isLoading} onPress={flow.readAgain} />
      <Text kind="note">播放中断或链接过期时，可重新获取链接并保留本次观看位置。</Text>
    </>
  );
}
