import { View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import type { WorksPage } from "./worksPage";

interface MoreWorksProps {
  page: WorksPage;
  label?: string;
  onMore?(): void;
}

/** Ends a list that goes on. Who waits for more down here is told here why it doesn't come. */
export function MoreWorks({ page, label, onMore = page.more }: MoreWorksProps) {
  const hasMore = useStore(page.works, (state) => state.hasMore);
  const loading = useStore(page.state, (state) => state.loading);
  const error = useStore(page.state, (state) => state.error);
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
        onPress={onMore}
      />
    </View>
  );
}
