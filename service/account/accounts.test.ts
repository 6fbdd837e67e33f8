import crypto from "node:crypto";
import { openDatabase } from "../database";
import { createAccounts } from "./accounts";

test("nobody gets the id that another account has", () => {
  const accounts = createAccounts(openDatabase(), Date.now);
  const drawn = [23_456_789, 23_456_789, 34_567_890];
  jest.spyOn(crypto, "randomInt").mockImplementation(() => drawn.shift());
  const ids = ["13800000001", "13800000002"].map((phone) => accounts.create(phone, "小满").id);
  expect(ids).toEqual(["ta23456789", "ta34567890"]);
});
