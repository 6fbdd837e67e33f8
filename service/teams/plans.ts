import type { Database } from "../database";

/** What a team has paid for. Its points are in the wallet. */
export interface Plan {
  /** Empty for a team that has had none yet. */
  planTitle: string;
  planEndsAt: number;
  memberLimit: number;
  storageQuotaBytes: number;
  storeLimit: number;
}

interface Room {
  seats: number;
  storageGb: number;
}

/** What a team has before its first plan begins, and after its last one has ended. */
const noPlan: Plan = {
  planTitle: "",
  planEndsAt: 0,
  memberLimit: 3,
  storageQuotaBytes: 1024 ** 3,
  storeLimit: 3,
};

/**
 * The plans that teams have. One runs at a time, the largest first, and the time of the others begins after it.
 * Seats and space that were bought beside them stay, whatever becomes of the plans.
 */
export function createPlans(database: Database, now: () => number) {
  database.define(`
    create table if not exists plans (
      team_id integer not null references teams, title text not null, ends_at integer not null,
      member_limit integer not null, storage_quota integer not null, store_limit integer not null
    );
    create index if not exists plans_of_team on plans (team_id);
    create table if not exists bought_room (
      team_id integer primary key references teams, seats integer not null, storage_gb integer not null
    )`);

  /** Those that hadn't ended by a time, in the order in which they run. */
  const from = (teamId: number, time: number) =>
    database.rows<Plan>(
      `select title as planTitle, ends_at as planEndsAt, member_limit,
         storage_quota as storageQuotaBytes, store_limit
       from plans where team_id = ? and ends_at > ? order by ends_at`,
      teamId,
      time,
    );

  const roomOf = (teamId: number): Room =>
    database.find<Room>("bought_room", { teamId }) ?? { seats: 0, storageGb: 0 };

  return {
    /** The plan that runs now, with all that was bought beside it. Of one that has ended only the name is left. */
    of(teamId: number): Plan {
      const [running] = from(teamId, now());
      const { planTitle, planEndsAt } = running ?? from(teamId, 0).at(-1) ?? noPlan;
      const { memberLimit, storageQuotaBytes, storeLimit } = running ?? noPlan;
      const { seats, storageGb } = roomOf(teamId);
      return {
        planTitle,
        planEndsAt,
        memberLimit: memberLimit + seats,
        storageQuotaBytes: storageQuotaBytes + storageGb * 1024 ** 3,
        storeLimit,
      };
    },

    /** What people read of it. */
    nameOf(teamId: number): string {
      const [running, next] = from(teamId, now());
      const { planTitle } = running ?? from(teamId, 0).at(-1) ?? noPlan;
      if (next) return `${planTitle}（之后为${next.planTitle}）`;
      return running || planTitle === "" ? planTitle : `${planTitle}（已到期）`;
    },

    /** How many people the running plan lets in by itself. */
    seatsOf: (teamId: number) => from(teamId, now())[0]?.memberLimit ?? 0,

    /** Adds a plan that begins at a time, or once larger ones are over. It goes on from the end of one as large. */
    add(
      teamId: number,
      plan: Omit<Plan, "planEndsAt">,
      time: number,
      endAfter: (begins: number) => number,
    ) {
      const { planTitle, memberLimit, storageQuotaBytes, storeLimit } = plan;
      const before = from(teamId, time)
        .filter((other) => other.memberLimit >= memberLimit)
        .at(-1);
      const begins = before?.planEndsAt ?? time;
      const ends = endAfter(begins);
      if (before?.memberLimit === memberLimit) database.remove("plans", { teamId, endsAt: begins });
      database.run(
        "update plans set ends_at = ends_at + ? where team_id = ? and ends_at > ?",
        ends - begins,
        teamId,
        begins,
      );
      database.insert("plans", {
        teamId,
        title: planTitle,
        endsAt: ends,
        memberLimit,
        storageQuota: storageQuotaBytes,
        storeLimit,
      });
    },

    addRoom(teamId: number, { seats, storageGb }: Room) {
      const had = roomOf(teamId);
      database.replace("bought_room", {
        teamId,
        seats: had.seats + seats,
        storageGb: had.storageGb + storageGb,
      });
    },
  };
}
