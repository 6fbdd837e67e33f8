import type { Bucket } from "@/billing/billingRecords";
import type { Database } from "../database";
import type { Teams } from "../teams/teams";
import type { Wallet } from "../teams/wallet";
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
      bucket text not null, points real not null, label text not null, due_at integer not null,
      plan text not null default ''
    );
    create index if not exists point_grants_due on point_grants (due_at)`);

  function startPlan(teamId: number, product: Product) {
    const { title, memberLimit = 0, storageGb = 0, storeLimit = 0, days = 0, months = 0 } = product;
    const plan = {
      planTitle: title,
      memberLimit,
      storageQuotaBytes: storageGb * gigabyte,
      storeLimit,
    };
    teams.plans.add(teamId, plan, now(), (begins) => monthsAfter(begins, months) + days * day);
  }

  /** When the months of a plan begin: bought again, they follow those that are still to come. */
  function firstMonth(teamId: number, title: string): number {
    const last = database.row<{ dueAt: number | null }>(
      `select max(due_at) as due_at from point_grants
       where team_id = ? and plan = ? and due_at > ?`,
      teamId,
      title,
      now(),
    );
    return last?.dueAt ? monthsAfter(last.dueAt, 1) : now();
  }

  function promise({ teamId, requestId }: Purchase, product: Product) {
    const { title, basicPoints = 0, aigcPoints = 0, months = 1, grantCadence } = product;
    const isMonthly = grantCadence === "monthly";
    const times = isMonthly ? months : 1;
    const begins = isMonthly ? firstMonth(teamId, title) : now();
    const given = [
      { bucket: "basic", points: basicPoints },
      { bucket: "aigc", points: aigcPoints },
    ];
    for (const { bucket, points } of given.filter(({ points }) => points > 0))
      for (let month = 0; month < times; month += 1)
        database.insert("point_grants", {
          teamId,
          requestId: isMonthly ? `${requestId}-${month + 1}` : requestId,
          bucket,
          points,
          label: isMonthly ? `${title} · 第 ${month + 1} 个月算力` : `购买${title}`,
          dueAt: monthsAfter(begins, month),
          plan: isMonthly ? title : "",
        });
  }

  /** Everything whose time has come. Whoever looks at a wallet afterwards finds it there. */
  function giveDue() {
    const due = database.rows<Grant>(
      `select id, team_id, request_id, bucket, points, label, due_at
       from point_grants where due_at <= ?`,
      now(),
    );
    if (due.length === 0) return;
    database.whole(() => {
      for (const { id, dueAt, ...grant } of due) {
        wallet.add({ ...grant, createdAt: dueAt });
        database.remove("point_grants", { id });
      }
    });
  }

  return {
    give(purchase: Purchase, product: Product) {
      const { teamId } = purchase;
      const { kind, memberLimit: seats = 0, storageGb = 0 } = product;
      if (kind === "plan") startPlan(teamId, product);
      else teams.plans.addRoom(teamId, { seats, storageGb });
      promise(purchase, product);
      giveDue();
    },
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
