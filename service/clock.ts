import type { Database } from "./database";

/** The service's time. Everything that changes by itself follows from it, so moving it is enough. */
export function createClock(database: Database, realTime: () => number) {
  database.define("create table if not exists clock (ahead integer not null)");
  const ahead = () => database.row<{ ahead: number }>("select ahead from clock")?.ahead ?? 0;
  const now = () => realTime() + ahead();

  const advance = (milliseconds: number) =>
    database.whole(() => {
      const moved = ahead() + milliseconds;
      database.run("delete from clock");
      database.insert("clock", { ahead: moved });
    });

  return { now, ahead, advance };
}
