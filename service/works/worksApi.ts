import * as v from "valibot";
import { reader } from "@/core/records";
import { workSources } from "@/works/workSources";
import type { addDesktop } from "../desktop/desktopApi";
import { idNumber, type Operations } from "../operations";
import type { Family } from "../orders/family";
import { createTaskReadings, saving } from "../orders/taskReadings";
import type { Task, TaskStore } from "../orders/taskStore";
import { wordsOf } from "../orders/words";
import { createWorkNames } from "../orders/workNames";
import type { Teams } from "../teams/teams";
import { workRow } from "./workRows";

type Parts = Parameters<typeof createTaskReadings>[0] & {
  store: TaskStore;
  teams: Teams;
  /** What the desktop client has made for a team, the newest first. */
  filmsOf: ReturnType<typeof addDesktop>;
};

const pathsOf = (isFollowed: boolean) =>
  workSources.flatMap(({ path = [], ...source }) =>
    isFollowed === (source.isFollowed ?? false) ? path : [],
  );
const paths = { followed: pathsOf(true), others: pathsOf(false) };

const readPage = reader(
  v.object({
    teamId: idNumber,
    page: v.pipe(idNumber, v.maxValue(10_000)),
    size: v.pipe(idNumber, v.maxValue(50)),
    product: v.optional(v.picklist(["orlim", "lumo"])),
  }),
  "作品分页参数无效",
);

/** Some works were never ordered from a family, or from one that is gone. */
const nobody: Family = { path: "", noun: "作品", tools: [], offers: [] };

/** All that a team has made or is making, whoever of it and with whichever tool. */
export function addWorks({ get }: Operations, families: Family[], parts: Parts) {
  const { store, teams } = parts;
  const { nameOf } = createWorkNames(parts);
  const readingOf = createTaskReadings(parts, wordsOf({ noun: "作品" }));
  const rowFor = (accountId: string) => (task: Task) => {
    const family = families.find(({ path }) => path === task.path) ?? nobody;
    const isOwn = task.accountId === accountId;
    return workRow(readingOf(task), family, { name: nameOf(task, family, isOwn), isOwn });
  };

  get("mobile/works", readPage, ({ teamId, page, size, ...scope }, { id: accountId }) => {
    teams.memberOf(accountId, teamId);
    const films = parts.filmsOf(teamId);
    const start = (page - 1) * size;
    // However the films lie among the tasks, those before the page are at least so many.
    const skipped = Math.max(0, start - films.length);
    const limits = [skipped, start + size - skipped] as const;
    const { tasks, total } = store.listWorks(teamId, paths, parts.now() - saving, ...limits);
    const tellTask = rowFor(accountId);
    const works = [
      ...tasks.map((task) => ({ createdAt: task.createdAt, tell: () => tellTask(task) })),
      ...films,
    ];
    works.sort((one, other) => other.createdAt - one.createdAt);
    return {
      accountId,
      teamId,
      page,
      size,
      ...scope,
      items: works.slice(start - skipped, start - skipped + size).flatMap(({ tell }) => tell()),
      total: total + films.length,
    };
  });
}
