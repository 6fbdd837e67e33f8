import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { useFlow } from "@/ui/useFlow";
import { CourseSheet } from "./CourseSheet";
import type { CourseSummary } from "./courseRecords";
import { type CoursesScope, createCoursesFlow } from "./coursesFlow";
import { courseDuration } from "./courseTime";

/** How the app is used, in short films and texts. */
export function CoursesScreen(scope: CoursesScope) {
  const flow = useFlow(() => createCoursesFlow(scope));
  const { courses, shown, isLoading, error } = useStore(flow.store);
  const { muted, faint } = useTheme();
  const isEmpty = courses.length === 0 && !isLoading && error === "";
  return (
    <>
      <View style={styles.column}>
        <View style={styles.head}>
          <Text kind="section">课程目录</Text>
          <Button
            kind="link"
            title="刷新"
            label="更新课程目录"
            disabled={isLoading}
            onPress={flow.list}
          />
        </View>
        {isLoading && <ActivityIndicator accessibilityLabel="正在读取" color={muted} />}
        <Notice text={error} />
        {courses.slice(0, shown).map((course, index) => (
          <CourseRow
            key={course.id}
            course={course}
            place={index + 1}
            disabled={isLoading}
            onPress={() => flow.openCourse(course.id)}
          />
        ))}
        {isEmpty && (
          <View style={styles.empty}>
            <UIIcon name="book" size={48} color={faint} />
            <Text tone="muted">暂时没有已发布的课程。</Text>
          </View>
        )}
        {courses.length > shown && <Button title="更多课程" onPress={flow.showMore} />}
      </View>
      <CourseSheet flow={flow} />
    </>
  );
}

interface CourseRowProps {
  course: CourseSummary;
  /** Counted from 1. */
  place: number;
  disabled: boolean;
  onPress(): void;
}

function CourseRow({ course, place, disabled, onPress }: CourseRowProps) {
  const { icon, faint, line } = useTheme();
  const { title, description, durationSeconds } = course;
  const length = courseDuration(durationSeconds) || "查看课程";
  return (
    <Touch
      label={`查看课程${title}`}
      disabled={disabled}
      style={[styles.row, { borderColor: line }]}
      onPress={onPress}
    >
      <UIIcon name="book" size={22} color={icon} />
      <View style={styles.words}>
        <Text kind="entry" numberOfLines={2}>
          {title}
        </Text>
        {description !== "" && (
          <Text kind="note" numberOfLines={2}>
            {description}
          </Text>
        )}
        <Text kind="tiny">{`${String(place).padStart(2, "0")} · ${length}`}</Text>
      </View>
      <UIIcon name="arrow" size={16} color={faint} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  column: { gap: 4 },
  head: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  empty: { alignItems: "center", gap: 12, paddingVertical: 64 },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 14,
    paddingVertical: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  words: { flex: 1, gap: 2 },
});
