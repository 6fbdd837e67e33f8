import { openDatabase } from "../database";
import { createTeams } from "./teams";

function newTeam() {
  let time = 1000;
  const { plans, create, read } = createTeams(openDatabase(), () => time);
  const { id } = create("团队");
  const buy = (planTitle: string, memberLimit: number, length: number) => {
    const plan = {
      planTitle,
      memberLimit,
      storageQuotaBytes: memberLimit,
      storeLimit: memberLimit,
    };
    plans.add(id, plan, time, (begins) => begins + length);
  };
  const at = (now: number) => {
    time = now;
    const team = read(id);
    return [plans.nameOf(id), team.planEndsAt, team.memberLimit];
  };
  return { buy, at, addSeats: () => plans.addRoom(id, { seats: 5, storageGb: 0 }) };
}

test("the largest plan runs first, and the others have all their time after it", () => {
  const { buy, at } = newTeam();
  expect(at(1000)).toEqual(["", 0, 3]);
  buy("小", 5, 100);
  buy("中", 20, 50);
  buy("大", 60, 10);
  buy("新小", 5, 30);
  expect(at(1000)).toEqual(["大（之后为中）", 1010, 60]);
  expect(at(1010)).toEqual(["中（之后为新小）", 1060, 20]);
  buy("中", 20, 50);
  expect(at(1060)).toEqual(["中（之后为新小）", 1110, 20]);
  expect(at(1110)).toEqual(["新小", 1240, 5]);
});

test("what a plan allowed ends with it, and what was bought beside it stays", () => {
  const { buy, at, addSeats } = newTeam();
  buy("大", 60, 10);
  addSeats();
  expect(at(1009)).toEqual(["大", 1010, 65]);
  expect(at(1010)).toEqual(["大（已到期）", 1010, 8]);
  buy("小", 5, 10);
  expect(at(1010)).toEqual(["小", 1020, 10]);
});
