import { createNewest } from "@/core/flow/newest";
import { poll, type Watched } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { localVideoOriginLookup } from "@/films/localVideoOrigins";
import { requestVideo } from "@/films/videoRequests";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import { readVideoWorkLink, type VideoWorkLink } from "@/works/detail/videoWorkLink";
import { isPictureWork, readPictureOrigin } from "./detail/imageWorkRequest";
import { readPictureTask } from "./detail/pictureRecordFlow";
import { templateOf } from "./templatePlace";
import { createWorkList, type WorkListRules, type WorkListScope } from "./workList";
import { canOpenVideoWork, hasPage, isOpenWork, type WorkRecord } from "./workRecords";

/** Where a work was ordered. */
export interface WorkOrigin {
  teamId: number;
  /** The tool; none for what a voice of the team has said. */
  profileId?: number;
  templateId?: number;
}

/** How a work leads back to the page that made it. */
export interface WorkWays {
  onOpenVideo?(link: VideoWorkLink): void;
  onEditDrawing?(restore: DrawingRestore): void;
  onOpenWork?(work: WorkOrigin): void;
}

const pause = 30_000;

/** A list of works with one of them open over it. */
export function createWorksPage(scope: WorkListScope, rules: WorkListRules) {
  const { accountId, teamId } = scope;
  const list = createWorkList(scope, rules);
  const steps = createSteps("暂时无法读取原创作记录");
  /** Moves with whatever the user turns to. */
  const attention = createNewest();
  let stopReading = () => {};

  function show(work?: WorkRecord) {
    attention.begin();
    steps.clearError();
    list.state.setState({ opened: work });
  }

  async function openPicture(work: WorkRecord, { onOpenWork }: WorkWays) {
    const isWanted = attention.watch();
    const { value } = await readPictureTask(accountId, work);
    const origin = readPictureOrigin(value, work);
    if (isWanted()) onOpenWork?.(origin);
  }

  async function openFilm(work: WorkRecord, { onOpenVideo }: WorkWays) {
    const isWanted = attention.watch();
    const read = (path: string) => requestVideo(accountId, path);
    const link = await readVideoWorkLink(work, read, localVideoOriginLookup(accountId, teamId));
    if (!isWanted()) return;
    demand(link, "这条作品缺少可核对的原创作入口");
    onOpenVideo?.(link);
  }

  async function openTool(work: WorkRecord, { onOpenWork }: WorkWays) {
    const { id, toolId: profileId, templateId } = work;
    const isWanted = attention.watch();
    demand(hasPage(work), "这条作品缺少可核对的原创作入口");
    const template = await templateOf(accountId, teamId, id.split(":").at(-1) ?? id);
    const page = template && { profileId: template.insId, templateId: template.id };
    if (isWanted()) onOpenWork?.({ teamId, profileId, templateId, ...page });
  }

  const wayOf = (work: WorkRecord) => {
    if (isPictureWork(work)) return openPicture;
    return canOpenVideoWork(work) ? openFilm : openTool;
  };

  /** Whoever looks at something running sees it end. */
  const nextRead = (): number | undefined => {
    const { rows, page } = list.works.getState();
    const { loading, error } = list.state.getState();
    const isQuiet = !loading && error === "" && page === 1;
    return isQuiet && rows.some(isOpenWork) ? pause : undefined;
  };

  function reload() {
    show();
    return list.reload();
  }

  return {
    /** The works that were read. */
    works: list.works,
    /** What becomes of the list, and what lies over it. */
    state: list.state,
    steps,
    renew: list.renew,
    more: list.more,
    open: (work: WorkRecord) => show(work),
    close: () => show(),
    reload,
    /** Reads the list, and again by itself while it may and something runs. */
    enter(mayRead = () => true, watched: Watched[] = []) {
      const next = () => (mayRead() ? nextRead() : undefined);
      stopReading = poll([list.works, list.state, ...watched], next, list.renew);
      return reload();
    },
    leave() {
      stopReading();
      attention.begin();
      list.leave();
    },
    /** Goes back to the page on which a work was ordered. */
    openOrigin: (work: WorkRecord, ways: WorkWays) => steps.run(() => wayOf(work)(work, ways)),
    /** Asks the task of a work how it stands. */
    check: (work: WorkRecord) =>
      steps.run(() => {
        const place = list.works.getState().rows.findIndex(({ id }) => id === work.id);
        return list.follow(
          [work],
          Math.floor(Math.max(place, 0) / rules.size) + 1,
          attention.watch(),
        );
      }),
  };
}

export type WorksPage = ReturnType<typeof createWorksPage>;
