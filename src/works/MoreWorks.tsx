import { View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import type { WorksPage } from "./worksPage";

interface MoreWorksProps {
  page: WorksPage;
  label?: string;
}

/** Ends a list that goes on. Who waits for more down here is told here why it doesn't come. */
export function MoreWorks({ page, label }: MoreWorksProps) {
  const hasMore = useStore(page.list, ({ rows, total }) => rows.length < total);
  const loading = useStore(page.list, (state) => state.loading);
  const error = useStore(page.list, (state) => state.error);
  if (!hasMore) return null;
  return (
    <View style={{ gap: 8 }}>
      <Notice text={error} />
      <Button
        kind="link"
        title="加载更多"
        label={label}
        disabled={loading}
        isAtWork={loading}
        onPress={page.more}
      />
    </View>
  );
}
