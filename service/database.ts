import Libsql from "libsql";
import { tableChanges } from "./tableChanges";

export type Database = ReturnType<typeof openDatabase>;
type Value = string | number | null;
/** Some fields of a row: code calls the column "team_id" `teamId`. */
export type Fields = Record<string, Value>;
/** What is undefined is left as it is, or as the table has it by itself. */
type Changes = Record<string, Value | undefined>;

const columnOf = (field: string) => field.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
const fieldOf = (column: string) =>
  column.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase());
const asFields = (row: unknown) =>
  Object.fromEntries(Object.entries(Object(row)).map(([name, value]) => [fieldOf(name), value]));
const given = (changes: Changes) =>
  Object.fromEntries(
    Object.entries(changes).filter((field): field is [string, Value] => field[1] !== undefined),
  );
/** "team_id = ? and name = ?" */
const marked = (fields: Fields, joint: string) =>
  Object.keys(fields)
    .map((field) => `${columnOf(field)} = ?`)
    .join(joint);

/** Keeps what must last, in one file. Without a file it lasts as long as the process. */
export function openDatabase(file = ":memory:") {
  const connection = new Libsql(file);
  // A killed process loses nothing that it had answered.
  connection.exec("pragma journal_mode = wal; pragma synchronous = normal");
  connection.exec("pragma busy_timeout = 5000");
  bringUpToDate(connection);
  connection.exec("pragma foreign_keys = on");
  const statements = new Map<string, Libsql.Statement>();
  let depth = 0;

  function prepare(sql: string) {
    const known = statements.get(sql);
    if (known) return known;
    const statement = connection.prepare(sql);
    statements.set(sql, statement);
    return statement;
  }

  /** Each subject creates its tables when the service starts. How they change later stands in `tableChanges`. */
  const define = (tables: string) => void connection.exec(tables);

  /** Gives how many rows were changed. */
  const run = (sql: string, ...values: Value[]): number => prepare(sql).run(...values).changes;

  /** The caller says what its statement selects. */
  const rows = <Row>(sql: string, ...values: Value[]) =>
    prepare(sql)
      .all(...values)
      .map(asFields) as Row[];
  const row = <Row>(sql: string, ...values: Value[]) => rows<Row>(sql, ...values)[0];

  /** The rows of a table that have these fields, the newest first. */
  const newest = <Row>(table: string, fields: Fields) =>
    rows<Row>(
      `select * from ${table} where ${marked(fields, " and ")} order by rowid desc`,
      ...Object.values(fields),
    );
  const find = <Row>(table: string, fields: Fields) => newest<Row>(table, fields)[0];

  const adding = (verb: string, table: string, row: Changes) => {
    const fields = given(row);
    const columns = Object.keys(fields).map(columnOf);
    const marks = columns.map(() => "?");
    const sql = `${verb} into ${table} (${columns}) values (${marks})`;
    return [sql, ...Object.values(fields)] as const;
  };
  /** Gives the row, with what the table says of it by itself. */
  const insert = <Row>(table: string, row: Changes) => {
    const [sql, ...values] = adding("insert", table, row);
    return rows<Row>(`${sql} returning *`, ...values)[0] as Row;
  };
  /** Leaves a row that is there already as it is. */
  const insertOnce = (table: string, row: Changes) =>
    run(...adding("insert or ignore", table, row));
  /** Takes the place of such a row. */
  const replace = (table: string, row: Changes) => run(...adding("insert or replace", table, row));

  function update(table: string, where: Fields, changes: Changes) {
    const fields = given(changes);
    return run(
      `update ${table} set ${marked(fields, ", ")} where ${marked(where, " and ")}`,
      ...Object.values(fields),
      ...Object.values(where),
    );
  }

  const remove = (table: string, fields: Fields) =>
    run(`delete from ${table} where ${marked(fields, " and ")}`, ...Object.values(fields));

  /** All that the work changes lasts, or nothing when it fails. One may stand inside another. */
  function whole<T>(work: () => T): T {
    const name = `step${depth}`;
    connection.exec(depth === 0 ? "begin immediate" : `savepoint ${name}`);
    depth += 1;
    try {
      const result = work();
      connection.exec(depth === 1 ? "commit" : `release ${name}`);
      return result;
    } catch (error) {
      // A full disk has undone everything already.
      if (connection.inTransaction)
        connection.exec(depth === 1 ? "rollback" : `rollback to ${name}; release ${name}`);
      throw error;
    } finally {
      depth -= 1;
    }
  }

  /** Empties every table. */
  const clear = () =>
    whole(() => {
      connection.exec("pragma defer_foreign_keys = on");
      const tables = rows<{ name: string }>("select name from sqlite_master where type = 'table'");
      for (const { name } of tables) connection.exec(`delete from "${name}"`);
    });

  return {
    define,
    run,
    rows,
    row,
    newest,
    find,
    insert,
    insertOnce,
    replace,
    update,
    remove,
    whole,
    clear,
  };
}

interface Version {
  /** How many of the changes the folder has seen. */
  user_version: number;
}

/** Makes the tables of an older folder what they are today, or leaves all as it was. */
function bringUpToDate(connection: Libsql.Database) {
  const { user_version: seen } = connection.prepare("pragma user_version").get() as Version;
  if (seen > tableChanges.length)
    throw new Error("This data folder is from a newer Tarvo AI. DATA names another one.");
  const has = connection.prepare("select 1 from sqlite_master where type = 'table' and name = ?");
  // A table that others refer to can only be replaced while nobody watches over that.
  connection.exec("pragma foreign_keys = off; begin immediate");
  try {
    for (const { table, change } of tableChanges.slice(seen))
      if (has.get(table)) connection.exec(change);
    connection.exec(`pragma user_version = ${tableChanges.length}; commit`);
  } catch (error) {
    connection.exec("rollback");
    throw error;
  }
}
