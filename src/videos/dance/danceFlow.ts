/*
 * Runs two order flows, one for films and one for pictures, behind a single set of stores and
 * methods. The form is edited in the film half, and the picture half is handed it when a price is
 * asked. Both halves share the drafts. Readers see joined stores that are worked out anew when
 * either half changes, while opening, closing, locks and dropped prices concern both. The
 * template's isStill decides in generate which half gives the quote.
 */
import { createStore } from "zustand/vanilla";
import { isUserBusy } from "@/core/flow/steps";
import { formDrafts } from "@/core/storage/drafts";
import type { CloudFile } from "@/library/cloudRecords";
import { createPhotoInput } from "@/paid/photoInput";
import type { Readable } from "@/paid/toolControls";
import { createSampleFlow } from "../effects/sampleFlow";
import type { SampleTask } from "../effects/sampleRecords";
import { type DanceForm, defaultDanceForm, itemOf, photosIn, readDanceForm } from "./danceForm";
import { createDanceImageFlow } from "./danceImageFlow";
import type { DanceImageTask } from "./danceImageRecords";
import { danceRecordTool } from "./danceRecords";

const words = {
  draftUnsaved: "唱歌跳舞草稿尚未保存",
  notReady: "请先核对原唱歌跳舞任务",
  notAgreed: "请核对并同意本次唱歌跳舞报价",
  noReceipt: "唱歌跳舞回执尚未读取",
  receiptChanged: "原唱歌跳舞回执已变化",
  photoLate: "原页面或模版已变化，已上传照片保留在素材中",
  fileLate: "原页面或照片槽位已变化，上传照片仍保留在素材中",
  unsaved: "请先核对并保存原唱歌跳舞结果",
  registered: "已登记的原任务只能查询结果",
  unregistered: "唱歌跳舞尚未登记",
  unmade: "唱歌跳舞尚未完成",
  otherPage: "唱歌跳舞记录范围或分页不同",
  repeated: "唱歌跳舞记录重复",
};

/** Two stores as one. */
function joined<One, Other, State>(
  one: Readable<One>,
  other: Readable<Other>,
  join: (one: One, other: Other) => State,
) {
  const now = () => join(one.getState(), other.getState());
  const store = createStore(now);
  // The joined state is derived, so writes belong in the parts: the next change of either part
  // replaces whatever stands here. The true replaces the state as a whole where the default would
  // merge.
  for (const part of [one, other]) part.subscribe(() => store.setState(now(), true));
  return store;
}

export type DanceTask = SampleTask | DanceImageTask;

/**
 * Newest first: for times 5 and 9 the result is 4, which puts the second ahead. Equal times fall
 * back to the request number, so the order stays the same from one reading to the next.
 */
const isNewer = (one: DanceTask, other: DanceTask) =>
  other.createdAt - one.createdAt || one.requestId.localeCompare(other.requestId);

/**
 * Photos that become a film or, with some templates, a picture. Both have one form, and only one of them is
 * ordered at a time.
 */
export function createDanceFlow({ accountId, teamId }: { accountId: string; teamId: number }) {
  const scope = { accountId, teamId };
  // The key holds account and team, so each pair has its own draft, and a stored form of another
  // team is refused on reading.
  const drafts = formDrafts(`tarvo.mobile.dance-form.v1:${accountId}:${teamId}`, (form) =>
    readDanceForm(form, teamId),
  );
  const film = createSampleFlow(danceRecordTool, {
    ...scope,
    firstForm: defaultDanceForm(teamId),
    drafts,
    isFilm: (form) => !itemOf(form).isStill,
    // photosIn throws if a needed photo is missing or used twice, so no wish is made from an
    // unfinished form.
    wishFor: (form) => ({
      templateId: form.templateId,
      sourceIds: photosIn(form).map(({ id }) => id),
    }),
    words,
  });
  const still = createDanceImageFlow(scope, drafts);
  const formNow = () => film.store.getState().form;

  // The picture half's form shows just when it alone has a receipt, for then that order's form is
  // what counts. In every other case the film half's form, the one being edited, shows. The tool
  // is ready once both halves are.
  const store = joined(film.store, still.store, (one, other) => ({
    form: one.receipt || !other.receipt ? one.form : other.form,
    ready: one.ready && other.ready,
    receipt: one.receipt ?? other.receipt,
  }));
  // Apart from state, the steps are those of the film half. A half that is not busy has no say in
  // timed: with the film busy and timed and the picture idle the result is true, but a picture
  // that is busy and untimed makes it false.
  const steps = {
    ...film.steps,
    state: joined(film.steps.state, still.steps.state, (one, other) => ({
      busy: one.busy || other.busy,
      timed: (one.timed || !one.busy) && (other.timed || !other.busy),
      failed: one.failed || other.failed,
      error: one.error || other.error,
    })),
  };
  // Sorting works on a new array, so neither half's rows are disturbed. Each half pages on its
  // own, and a later page may therefore put rows between those already shown.
  const history = joined(film.history, still.history, (one, other) => ({
    rows: [...one.rows, ...other.rows].sort(isNewer),
    isRead: one.isRead && other.isRead,
    hasMore: one.hasMore || other.hasMore,
  }));

  const isLocked = () => film.isLocked() || still.isLocked();
  /** A picture is being ordered, or made. */
  const isStillTaken = () =>
    still.store.getState().receipt !== undefined || isUserBusy(still.steps.state.getState());

  /** Drops both prices, and what was wrong before. */
  function cancelQuote() {
    film.cancelQuote();
    still.cancelQuote();
  }

  function edit(change: Partial<DanceForm>) {
    if (isStillTaken()) return;
    // A picture's price was given for the form as it stood, so it goes before the form changes.
    still.cancelQuote();
    film.edit(change);
  }

  // Reads the form when the photo arrives, so a change made meanwhile in the other slot is kept.
  // With A and B in place, C for slot 1 gives A and C.
  const placed = (slot: number, photo: CloudFile): DanceForm["photos"] => {
    const [first, second] = formNow().photos;
    return slot === 0 ? [photo, second] : [first, photo];
  };
  // Both slots exist even if the template takes one photo. The joined steps, lock and cancelQuote
  // are laid over the film half's own, so a picture order holds photos back too.
  const photos = [0, 1].map((slot) => ({
    slot,
    ...createPhotoInput({ ...film, steps, isLocked, cancelQuote }, (file, isWanted) =>
      film.adopt({ photos: placed(slot, file) }, isWanted),
    ),
  }));

  return {
    ...scope,
    film,
    still,
    store,
    steps,
    history,
    photos,
    cancelQuote,
    open: () => Promise.all([film.open(), still.open()]),
    close() {
      film.close();
      still.close();
    },
    // Changes the category on show and leaves the chosen template, which carries its own category,
    // as it is.
    selectCategory: (categoryId: number) => edit({ categoryId }),
    selectTemplate: (templateCategoryId: number, templateId: number) =>
      edit({ templateCategoryId, templateId }),
    async choosePhoto(slot: number) {
      // The upload is started but not awaited. A slot that does not exist does nothing.
      if (await photos[slot]?.choose()) photos[slot]?.upload();
    },
    /** Photos that are still on their way go up first. */
    generate(): unknown {
      if (isLocked()) return;
      const form = formNow();
      // Looks just at the slots the template takes: with uploadNum 1, a file waiting in the second
      // slot holds nothing up.
      const waiting = photos
        .slice(0, itemOf(form).uploadNum)
        .find((photo) => photo.store.getState().picked);
      if (waiting) return waiting.upload(() => this.generate());
      // Both prices go, since the template may have changed from film to picture and the other
      // half's price would stay on show.
      cancelQuote();
      return itemOf(form).isStill ? still.getQuote(form) : film.getQuote();
    },
    refreshHistory: () => Promise.all([film.refreshHistory(), still.refreshHistory()]),
    moreHistory() {
      if (film.history.getState().hasMore) film.moreHistory();
      if (still.history.getState().hasMore) still.moreHistory();
    },
  };
}

export type DanceFlow = ReturnType<typeof createDanceFlow>;
