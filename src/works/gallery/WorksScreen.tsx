/*
 * Shows a team's works either as a full list that reads on while it is scrolled, or as a short
 * column inside another page. One gallery is created here and handed to list, heading and
 * overlays, so they share filter, rows and the opened work. A press on a row goes through
 * useWorks, which opens the work here or leads to where it was made. Sharing starts in the
 * overlay; the share screen appears once the gallery has set `sharing`.
 */
import { ActivityIndicator, View } from "react-native";
import { useStore } from "zustand";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Notice } from "@/ui/Notice";
import { ListPage } from "@/ui/Page";
import type { ScrollPlace } from "@/ui/scrollMemory";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { isPictureWork } from "../detail/imageWorkRequest";
import { WorkOverlay } from "../detail/WorkOverlay";
import { MoreWorks } from "../MoreWorks";
import { WorkShareScreen } from "../shares/WorkShareScreen";
import type { WorkListScope } from "../workList";
import { canOpenVideoWork, hasPage, type WorkRecord } from "../workRecords";
import type { WorkWays } from "../worksPage";
import { createGallery, type Gallery } from "./galleryFlow";
import { WorkRow } from "./WorkRow";
import { WorksHeading } from "./WorksHeading";

interface WorksScreenProps extends WorkListScope, WorkWays {
  /** The newest few, as a part of another page. */
  compact?: boolean;
  onViewAll?(): void;
  /**
   * Used by the full list only, and true unless given.
   */
  showTitle?: boolean;
  /** Keeps where the list was left, for when it is shown again. */
  place?: ScrollPlace;
}

/** All that a team has made, whoever of it and with whichever tool. */
export function WorksScreen(props: WorksScreenProps) {
  const { compact = false, accountId, teamId } = props;
  // The gallery keeps the `compact` it is made with. It then looks for 6 works and shows no more
  // than that; otherwise it goes 20 at a time without a cut.
  const gallery = useFlow(() => createGallery(props, compact));
  const { page, store, closeShares } = gallery;
  // Undefined means closed. An empty object opens the screen without a work, for the team's links,
  // so the object itself is tested and not its work.
  const sharing = useStore(store, (state) => state.sharing);
  return (
    <>
      {compact ? (
        <RecentWorks {...props} gallery={gallery} />
      ) : (
        <AllWorks {...props} gallery={gallery} />
      )}
      <WorkOverlay {...props} page={page} backLabel="关闭预览" onShare={gallery.share} />
      {sharing && (
        <WorkShareScreen
          accountId={accountId}
          teamId={teamId}
          work={sharing.work}
          onClose={closeShares}
          onChanged={page.renew}
        />
      )}
    </>
  );
}

interface ListProps extends WorksScreenProps {
  gallery: Gallery;
}

function useWorks({ gallery, onOpenVideo }: ListProps) {
  const { page, store } = gallery;
  // `shown` reads neither rows nor filter from the stores. Both are subscribed to here, so that a
  // new page or another filter redraws the list.
  const rows = useStore(page.works, (state) => state.rows);
  const filter = useStore(store, (state) => state.filter);
  // Such works can be opened on this screen even before they are completed.
  const hasDetail = (work: WorkRecord) => isPictureWork(work) || hasPage(work);
  // Never true for a completed work. An unfinished film counts only if the parent passed
  // onOpenVideo; without it a failed film gives false and its row is disabled.
  const leadsBack = (work: WorkRecord) =>
    work.status !== "completed" &&
    (hasDetail(work) || (onOpenVideo !== undefined && canOpenVideoWork(work)));
  // Must agree with leadsBack. As rows that are neither completed nor lead back can't be pressed,
  // the second branch gets only unfinished films that canOpenVideoWork accepts, with onOpenVideo
  // present.
  const press = (work: WorkRecord) => {
    if (work.status === "completed" || hasDetail(work)) page.open(work);
    else page.openOrigin(work, { onOpenVideo });
  };
  return { works: gallery.shown(rows, filter), leadsBack, press };
}

function AllWorks(props: ListProps) {
  const { gallery, accountId, showTitle = true, place } = props;
  const { page } = gallery;
  const { works, leadsBack, press } = useWorks(props);
  // Errors of single actions, such as entering the share screen, are kept apart from reading
  // errors, which the heading shows.
  const failure = useStore(page.steps.state, ({ error }) => error);
  // Nearing the end only raises the number of wanted works, and the gallery's search then fetches
  // pages. That search rests after an error, so MoreWorks calls `more`, which also asks for a page
  // directly.
  return (
    <ListPage
      place={place}
      refresh={{ isOn: false, onRefresh: gallery.reload }}
      top={<WorksHeading gallery={gallery} title={showTitle ? "成片" : undefined} />}
      entries={works}
      keyOf={({ id }) => id}
      show={(work) => (
        <WorkRow accountId={accountId} work={work} leadsBack={leadsBack(work)} onPress={press} />
      )}
      empty={<NoWorks gallery={gallery} />}
      end={
        <View style={{ paddingHorizontal: 16 }}>
          <MoreWorks page={page} onMore={gallery.more} />
        </View>
      }
      onNearEnd={gallery.readOn}
      foot={<Notice text={failure} />}
    />
  );
}

function RecentWorks(props: ListProps) {
  const { gallery, accountId, onViewAll } = props;
  const { works, leadsBack, press } = useWorks(props);
  const failure = useStore(gallery.page.steps.state, ({ error }) => error);
  // The rows bring side margins of 16 themselves, so the column gives up as much on both sides. At
  // most six rows are drawn, so a plain map does without a list that scrolls.
  return (
    <View style={{ marginHorizontal: -16 }}>
      <WorksHeading gallery={gallery} title="近期作品" onViewAll={onViewAll ?? gallery.reload} />
      {works.map((work) => (
        <WorkRow
          key={work.id}
          accountId={accountId}
          work={work}
          leadsBack={leadsBack(work)}
          onPress={press}
        />
      ))}
      {works.length === 0 && <NoWorks gallery={gallery} />}
      <Notice text={failure} />
    </View>
  );
}

/** Says why there is nothing, once that is known. */
function NoWorks({ gallery }: { gallery: Gallery }) {
  const { loading, error } = useStore(gallery.page.state);
  const { isRead, hasMore } = useStore(gallery.page.works);
  const filter = useStore(gallery.store, (state) => state.filter);
  const { primary } = useTheme();
  // The heading already shows the error, with a way to try again.
  if (error !== "") return null;
  // No match so far proves nothing while pages remain. If page 1 of 3 holds no work of the chosen
  // kind, hasMore keeps the spinner until the search finds one or runs out.
  const isSearching = loading || !isRead || hasMore;
  if (isSearching) return <ActivityIndicator color={primary} style={{ height: 200 }} />;
  if (filter === "全部") return <LibraryEmptyState />;
  return <LibraryEmptyState description="当前分类还没有作品" />;
}
