import { openDatabase } from "./database";

test("a commit that fails takes back its own changes, and nobody else's", () => {
  const { define, run, rows, whole } = openDatabase();
  define(`create table teams (id integer primary key);
    create table members (team integer references teams deferrable initially deferred)`);
  const add = (team: number) => run("insert into members values (?)", team);
  for (let time = 0; time < 2; time += 1) expect(() => whole(() => add(5))).toThrow("FOREIGN KEY");
  whole(() => {
    run("insert into teams values (1)");
    add(1);
    const broken = () => {
      add(1);
      throw new Error("broken");
    };
    expect(() => whole(broken)).toThrow("broken");
  });
  expect(rows("select team from members")).toEqual([{ team: 1 }]);
});
