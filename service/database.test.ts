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

test("code names the fields of a row in its own way, and what it leaves open stays as it is", () => {
  const { define, find, insert, insertOnce, newest, remove, update } = openDatabase();
  define("create table sales (shop_id integer, item_name text, price integer default 5)");
  define("create unique index sales_once on sales (shop_id, item_name)");
  const tea = { shopId: 1, itemName: "tea", price: 5 };
  expect(insert("sales", { shopId: 1, itemName: "tea", price: undefined })).toEqual(tea);
  expect(insertOnce("sales", { ...tea, price: 9 })).toBe(0);
  insert("sales", { shopId: 1, itemName: "cup" });
  update("sales", { shopId: 1, itemName: "cup" }, { price: 7, itemName: undefined });
  expect(newest("sales", { shopId: 1 })).toEqual([{ shopId: 1, itemName: "cup", price: 7 }, tea]);
  remove("sales", { itemName: "tea" });
  expect(find("sales", { itemName: "tea" })).toBeUndefined();
});
