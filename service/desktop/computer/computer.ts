import type { Database } from "../../database";

export type Computer = ReturnType<typeof createComputer>;

/** What can be made to go wrong with the next piece of work, and what the control page calls it. */
export const mishaps = {
  interrupted: "中断，等待继续",
  unconfirmed: "结果无法确认",
  local_conflict: "本机内容有冲突",
  quota: "团队容量不足",
  source_unavailable: "原工程不可读取",
  computer_offline: "副本归档后电脑离线",
  completed: "已结束，结果需在项目列表核对",
  publish_failed: "矩阵发布：下一个视频失败",
  publish_quota: "矩阵发布：下一个视频的账号额度已用完",
  publish_unconfirmed: "矩阵发布：下一个视频结果不明",
  step_failed: "执行任务：下一步失败",
  result_lost: "智能解析：下一个结果没有送达",
} as const;
export type Mishap = keyof typeof mishaps;

/**
 * The machine on which everybody's desktop client runs here: on or off. What it worked on when follows
 * from the times at which it was switched.
 */
export function createComputer(database: Database, now: () => number) {
  database.define(`
    create table if not exists desktop_switches (at integer not null, is_on integer not null);
    create table if not exists desktop_mishap (kind text not null)`);

  const isOn = () =>
    database.row<{ isOn: number }>("select is_on from desktop_switches order by rowid desc limit 1")
      ?.isOn !== 0;

  /** For how long it was on, of the time from the first moment to the second. */
  function timeOn(from: number, to = now()): number {
    const switches = database.rows<{ at: number; isOn: number }>(
      "select at, is_on from desktop_switches order by rowid",
    );
    let time = 0;
    let since: number | undefined = from;
    for (const { at, isOn } of [...switches, { at: to, isOn: 0 }]) {
      const moment = Math.min(Math.max(at, from), to);
      if (since !== undefined && !isOn) time += moment - since;
      since = isOn ? (since ?? moment) : undefined;
    }
    return time;
  }

  function turn(on: boolean) {
    if (on !== isOn()) database.insert("desktop_switches", { at: now(), isOn: Number(on) });
  }

  const nextMishap = () => database.row<{ kind: Mishap }>("select kind from desktop_mishap")?.kind;

  function plan(mishap: Mishap | undefined) {
    database.run("delete from desktop_mishap");
    if (mishap) database.insert("desktop_mishap", { kind: mishap });
  }

  /** It happens once, to the kind of work that it is meant for. */
  function take(isMeant: (mishap: Mishap) => boolean): Mishap | undefined {
    const mishap = nextMishap();
    if (!mishap || !isMeant(mishap)) return undefined;
    plan(undefined);
    return mishap;
  }

  return {
    isOn,
    timeOn,
    turn,
    nextMishap,
    plan,
    /** What goes wrong with the work that begins now, if anything. */
    takeMishap: () => take((mishap) => !/^(publish|step|result)_/.test(mishap)),
    /** What goes wrong with the video that is published now, if anything. */
    takePublishMishap: () => take((mishap) => mishap.startsWith("publish_")),
    /** Whether the step of a task that begins now fails. */
    takeStepFailure: () => take((mishap) => mishap === "step_failed") !== undefined,
    /** Whether nobody hears of what an analysis has found. */
    takeResultLoss: () => take((mishap) => mishap === "result_lost") !== undefined,
  };
}
