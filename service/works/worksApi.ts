import * as v from "valibot";
import { reader } from "@/core/records";
import { idNumber, type Operations } from "../operations";
import type { Family } from "../orders/family";
import { createTaskReadings, saving } from "../orders/taskReadings";
import type { Task, TaskStore } from "../orders/taskStore";
import { wordsOf } from "../orders/words";
import type { Teams } from "../teams/teams";
import { followedPaths, workRow } from "./workRows";

type Parts = Parameters<typeof createTaskReadings>[0] & { store: TaskStore; teams: Teams };

const readPage = reader(
  v.object({
    teamId: idNumber,
    page: v.pipe(idNumber, v.maxValue(10_000)),
    size: v.pipe(idNumber, v.maxValue(50)),
    product: v.optional(v.picklist(["orlim", "lumo"])),
  }),
  "作品分页参数无效",
);

/** All that a team has made or is making, whoever of it and with whichever tool. */
export function addWorks(
  { get }: Operations,
  families: Family[],
  { store, teams, ...parts }: Parts,
) {
  const readingOf = createTaskReadings(parts, wordsOf({ noun: "作品" }));
  /** A tool that was taken out of the service leaves works without a way to tell of them. */
  const rowFor = (accountId: string) => (task: Task) => {
    const family = families.find(({ path }) => path === task.path);
    return family ? workRow(readingOf(task), family, accountId) : [];
  };

  get("mobile/works", readPage, ({ teamId, page, size, ...scope }, { id: accountId }) => {
    teams.memberOf(accountId, teamId);
    const { tasks, total } = store.listWorks(
      teamId,
      followedPaths,
      parts.now() - saving,
      page,
      size,
    );
    return {
      accountId,
      teamId,
      page,
      size,
      ...scope,
      items: tasks.flatMap(rowFor(accountId)),
      total,
    };
  });
}
