import { useState } from "react";
import { useStore } from "zustand";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import type { WorkRecord } from "../workRecords";
import type { WorksPage, WorkWays } from "../worksPage";
import { WorkDetail } from "./WorkDetail";

interface WorkOverlayProps extends WorkWays {
  accountId: string;
  page: WorksPage;
  backLabel: string;
  onShare?(work: WorkRecord): void;
}

/** The work that was tapped, over the list that it stands in. */
export function WorkOverlay({ accountId, page, backLabel, onShare, ...ways }: WorkOverlayProps) {
  const opened = useStore(page.state, (state) => state.opened);
  // It is still seen while it slides out.
  const [last, setLast] = useState(opened);
  if (opened && opened !== last) setLast(opened);
  const work = opened ?? last;
  const { onOpenVideo, onEditDrawing, onOpenWork } = ways;
  return (
    <PageOverlay
      visible={opened !== undefined}
      title="作品详情"
      backLabel={backLabel}
      onBack={page.close}
    >
      {work && (
        <WorkDetail
          key={work.id}
          accountId={accountId}
          work={work}
          page={page}
          onShare={onShare}
          onOpenVideo={leaving(page, onOpenVideo)}
          onEditDrawing={leaving(page, onEditDrawing)}
          onOpenWork={leaving(page, onOpenWork)}
        />
      )}
    </PageOverlay>
  );
}

/** Another page opens in the place of the list, so nothing may lie over it. */
const leaving = <Target,>(page: WorksPage, go?: (target: Target) => void) =>
  go &&
  ((target: Target) => {
    page.close();
    go(target);
  });
