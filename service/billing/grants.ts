import type { Bucket } from "@/billing/billingRecords";
import type { Database } from "../database";
import type { Plan, Teams } from "../teams/teams";
import type { Wallet } from "../teams/wallet";
import { hasBetterPlan } from "./catalog";
import type { Product } from "./products";
import type { Purchase } from "./purchases";

interface Parts {
  database: Database;
  teams: Teams;
  wallet: Wallet;
  now(): number;
}

interface Grant {
  id: number;
  teamId: number;
  requestId: string;
  bucket: Bucket;
  points: number;
  label: string;
  dueAt: number;
}

const day = 24 * 3600_000;
const gigabyte = 1024 ** 3;

/** Gives teams what they paid for, now or month by month. */
export function createGrants({ database, teams, wallet, now }: Parts) {
  database.define(`
    create table if not exists point_grants (
      id integer primary key, team_id integer not null references teams, request_id text not null,
      bucket text not null, points real not null, label text not null, due_at integer not null
    );
    create index if not exists point_grants_due on point_grants (due_at);
    create table if not exists bought_room (
      team_id integer primary key references teams, seats integer not null, storage_gb integer not null
    )`);

  /** Seats and space that were bought beside the plans. They stay when the plan changes. */
  const roomOf = (teamId: number) =>
    database.row<{ seats: number; storageGb: number }>(
      "select seats, storage_gb as storageGb from bought_room where team_id = ?",
      teamId,
    ) ?? { seats: 0, storageGb: 0 };

  function addRoom(teamId: number, { memberLimit: seats = 0, storageGb = 0 }: Product) {
    const { storageQuotaBytes, memberLimit } = teams.read(teamId);
    const had = roomOf(teamId);
    database.run(
      "insert or replace into bought_room values (?, ?, ?)",
      teamId,
      had.seats + seats,
      had.storageGb + storageGb,
    );
    teams.change(teamId, {
      memberLimit: memberLimit + seats,
      storageQuotaBytes: storageQuotaBytes + storageGb * gigabyte,
    });
  }

  /** A plan that is bought again goes on from its end. Gives when it begins. */
  function startPlan(teamId: number, product: Product): number {
    const team = teams.read(teamId);
    const { days = 0, months = 0 } = product;
    const endAfter = (begins: number) => monthsAfter(begins, months) + days * day;
    // Its money came late, after that for a better plan, which lasts the longer for it.
    if (hasBetterPlan({ team, now: now() }, product)) {
      teams.change(teamId, { planEndsAt: endAfter(team.planEndsAt) });
      return now();
    }
    const { seats, storageGb } = roomOf(teamId);
    const isSame = team.planTitle === product.title;
    const begins = isSame ? Math.max(now(), team.planEndsAt) : now();
    const plan: Plan = {
      planTitle: product.title,
      planEndsAt: endAfter(begins),
      memberLimit: (product.memberLimit ?? 0) + seats,
      storageQuotaBytes: ((product.storageGb ?? 0) + storageGb) * gigabyte,
      storeLimit: product.storeLimit ?? 0,
    };
    teams.change(teamId, plan);
    return begins;
  }

  function promise({ teamId, requestId }: Purchase, product: Product, begins: number) {
    const { title, basicPoints = 0, aigcPoints = 0, months = 1, grantCadence } = product;
    const times = grantCadence === "monthly" ? months : 1;
    const given = [
      { bucket: "basic", points: basicPoints },
      { bucket: "aigc", points: aigcPoints },
    ];
    for (const { bucket, points } of given.filter(({ points }) => points > 0))
      for (let month = 0; month < times; month += 1)
        database.run(
          `insert into point_grants (team_id, request_id, bucket, points, label, due_at)
           values (?, ?, ?, ?, ?, ?)`,
          teamId,
          times === 1 ? requestId : `${requestId}-${month + 1}`,
          bucket,
          points,
          times === 1 ? `购买${title}` : `${title} · 第 ${month + 1} 个月算力`,
          monthsAfter(begins, month),
        );
  }

  /** Everything whose time has come. Whoever looks at a wallet afterwards finds it there. */
  function giveDue() {
    const due = database.rows<Grant>(
      `select id, team_id as teamId, request_id as requestId, bucket, points, label, due_at as dueAt
       from point_grants where due_at <= ?`,
      now(),
    );
    if (due.length === 0) return;
    database.whole(() => {
      for (const { id, dueAt, ...grant } of due) {
        wallet.add({ ...grant, createdAt: dueAt });
        database.run("delete from point_grants where id = ?", id);
      }
    });
  }

  return {
    give(purchase: Purchase, product: Product) {
      const { teamId } = purchase;
      const isPlan = product.kind === "plan";
      const begins = isPlan ? startPlan(teamId, product) : now();
      if (!isPlan) addRoom(teamId, product);
      promise(purchase, product, begins);
      giveDue();
    },
    addRoom,
    giveDue,
  };
}

/** The same day of a later month, or the last one of a shorter month. */
function monthsAfter(time: number, months: number): number {
  const date = new Date(time);
  const day = date.getUTCDate();
  date.setUTCMonth(date.getUTCMonth() + months);
  if (date.getUTCDate() !== day) date.setUTCDate(0);
  return date.getTime();
}
