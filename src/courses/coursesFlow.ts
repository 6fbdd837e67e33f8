import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import { requestForAccount } from "@/core/net/accountClient";
import { accountMediaUrl } from "@/core/net/mediaTransfer";
import { openLink } from "@/platform/links";
import {
  type CourseDetail,
  type CourseSummary,
  courseDetail,
  courseList,
  previewOf,
} from "./courseRecords";

export interface CoursesScope {
  accountId: string;
  teamId: number;
}

interface CoursesState {
  courses: CourseSummary[];
  /** How many of them are listed. */
  shown: number;
  isLoading: boolean;
  error: string;
  /** The course that lies over the list. */
  opened: OpenedCourse;
}

interface OpenedCourse {
  id?: string;
  detail?: CourseDetail;
  /** Of its film. */
  source: string;
  /** Each reading brings another link, and with it another player. */
  reading: number;
  /** Where that one goes on, in seconds. */
  resumeAt: number;
  isLoading: boolean;
  error: string;
}

const shownAtOnce = 30;
const nothing: OpenedCourse = {
  source: "",
  reading: 0,
  resumeAt: 0,
  isLoading: false,
  error: "",
};

/** The courses of a team. Only the newest reading of the list, and of a course, counts. */
export function createCoursesFlow({ accountId, teamId }: CoursesScope) {
  const store = createStore<CoursesState>(() => ({
    courses: [],
    shown: shownAtOnce,
    isLoading: true,
    error: "",
    opened: nothing,
  }));
  const { getState, setState } = store;
  const listing = createNewest();
  const reading = createNewest();
  /** Where the film was left. It outlives a link that has run out. */
  let position = 0;
  let isLeaving = false;

  const change = (opened: Partial<OpenedCourse>) =>
    setState((state) => ({ opened: { ...state.opened, ...opened } }));

  async function list() {
    const isNewest = listing.begin();
    setState({ isLoading: true, error: "" });
    try {
      const { value } = await requestForAccount(accountId, `mobile/courses?teamId=${teamId}`);
      const courses = courseList(value, teamId);
      if (isNewest()) setState({ courses, shown: shownAtOnce, isLoading: false });
    } catch (error) {
      const message = errorText(error, "课程目录暂不可用");
      if (isNewest()) setState({ courses: [], error: message, isLoading: false });
    }
  }

  async function load(id: string) {
    const isNewest = reading.begin();
    const { opened } = getState();
    setState({
      opened: { ...nothing, id, reading: opened.reading, resumeAt: position, isLoading: true },
    });
    try {
      const path = `mobile/courses/${encodeURIComponent(id)}?teamId=${teamId}`;
      const { value, serverTime, environment } = await requestForAccount(accountId, path);
      const detail = courseDetail(value, teamId, id, serverTime);
      const film = detail.format === "video" ? accountMediaUrl(detail.mediaPath) : "";
      const source = (film && previewOf(value, environment)) || film;
      if (isNewest()) change({ detail, source, reading: opened.reading + 1, isLoading: false });
    } catch (error) {
      const message = errorText(error, "课程内容暂不可用");
      if (isNewest()) change({ error: message, isLoading: false });
    }
  }

  function leaveCourse() {
    reading.begin();
    position = 0;
    setState(({ opened }) => ({ opened: { ...nothing, reading: opened.reading } }));
  }

  /** Opens what a course links to, outside the app. */
  async function external() {
    const { id, detail } = getState().opened;
    if (detail?.format !== "link" || isLeaving) return;
    isLeaving = true;
    change({ error: "" });
    try {
      await openLink(detail.url);
    } catch {
      if (getState().opened.id === id) change({ error: "未能打开课程链接，请重试。" });
    }
    isLeaving = false;
  }

  return {
    store,
    open: list,
    close() {
      listing.begin();
      reading.begin();
    },
    list,
    showMore: () => setState(({ shown }) => ({ shown: shown + shownAtOnce })),
    openCourse(id: string) {
      position = 0;
      return load(id);
    },
    async readAgain() {
      const { id } = getState().opened;
      if (id !== undefined) await load(id);
    },
    played(seconds: number) {
      position = seconds;
    },
    leaveCourse,
    external,
  };
}

export type CoursesFlow = ReturnType<typeof createCoursesFlow>;
