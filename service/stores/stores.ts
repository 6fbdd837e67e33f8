import type { Database } from "../database";

export type Stores = ReturnType<typeof createStores>;

/** What people write about a store. */
export interface StoreForm {
  name: string;
  phone: string;
  industry: string;
  remark: string;
  city: string;
  address: string;
}

interface Store extends StoreForm {
  id: number;
  isOpen: number;
}

/** The stores of teams. */
export function createStores(database: Database) {
  database.define(`
    create table if not exists stores (
      id integer primary key, team_id integer not null references teams, name text not null,
      phone text not null, industry text not null, remark text not null, city text not null,
      address text not null, is_open integer not null default 1
    );
    create index if not exists stores_of_team on stores (team_id)`);

  const valuesOf = ({ name, phone, industry, remark, city, address }: StoreForm) => ({
    name,
    phone,
    industry,
    remark,
    city,
    address,
  });

  const count = (teamId: number, name = "") =>
    database.row<{ count: number }>(
      "select count(*) as count from stores where team_id = ? and instr(name, ?) > 0",
      teamId,
      name,
    )?.count ?? 0;

  return {
    count,

    /** The newest first. */
    page: (teamId: number, name: string, page: number, size: number) =>
      database.rows<Store>(
        `select id, name, phone, industry, remark, city, address, is_open from stores
         where team_id = ? and instr(name, ?) > 0 order by id desc limit ? offset ?`,
        teamId,
        name,
        size,
        (page - 1) * size,
      ),

    /** Phones can't know whether a save that got no answer has worked, and then people save again. */
    isKnown: (teamId: number, form: StoreForm) =>
      database.find("stores", { teamId, ...valuesOf(form) }) !== undefined,

    add: (teamId: number, form: StoreForm) =>
      database.insert("stores", { teamId, ...valuesOf(form) }),

    /** False for a store that the team doesn't have. */
    change: (teamId: number, id: number, form: StoreForm): boolean =>
      database.update("stores", { teamId, id }, valuesOf(form)) > 0,

    open: (teamId: number, id: number, isOpen: number): boolean =>
      database.update("stores", { teamId, id }, { isOpen }) > 0,
  };
}
