import {
  type PhoneChangeState,
  type PhoneSendState,
  phoneChangeForward,
  phoneChangeOptions,
  phoneChangeReceipt,
  phoneChangeState,
} from "./phoneChangeRecords";

const requestId = "3C4d9f1e-8a5b-4c7d-9e2f-1a2b3c4d5e6f";
const sendId = "4d5e0a2f-9b6c-4d8e-8f30-2b3c4d5e6f70";
const send: PhoneSendState = {
  phase: "old",
  requestId: sendId,
  delivery: "accepted",
  retryAt: 60,
  codeExpiresAt: 90,
  attemptsLeft: 5,
};
const state: PhoneChangeState = {
  accountId: "ta1",
  requestId,
  stage: "verify_old",
  sessionMatches: true,
  oldPhoneMasked: "136****0123",
  newPhoneMasked: "137****0123",
  phoneMatchesCurrent: false,
  expiresAt: 100,
  send,
};
const receipt = { requestId, phone: "13755550123" };
const notOwn = "原换绑状态不属于当前账号或配置";

test.each<[object, string]>([
  [{}, ""],
  [{ newPhoneMasked: "" }, notOwn],
  [{ newPhoneMasked: "", stage: "changed" }, ""],
  [{ newPhoneMasked: "138****0123" }, notOwn],
  [{ requestId: sendId }, notOwn],
  [{ accountId: "ta2" }, notOwn],
  [{ send: { ...send, attemptsLeft: 6 } }, "短信受理状态无法核验"],
  [{ send: null }, "短信受理状态无法核验"],
])("a state with %j", (changes, message) => {
  const value = { ...state, ...changes };
  const read = () => phoneChangeState({ ...value, message: "更多" }, "ta1", receipt);
  if (message) expect(read).toThrow(message);
  else expect(read()).toEqual(value);
});

test.each<[object, boolean]>([
  [{}, true],
  [{ canChangePhone: false, phoneMasked: "" }, true],
  [{ phoneMasked: "" }, false],
  [{ accountId: "ta2" }, false],
])("options with %j", (changes, isValid) => {
  const options = { accountId: "ta1", available: true, canChangePhone: true };
  const value = { ...options, phoneMasked: "136****0123", ...changes };
  const read = () => phoneChangeOptions(value, "ta1");
  if (isValid) expect(read()).toEqual(value);
  else expect(read).toThrow("账号手机号状态无法核验");
});

test.each<[object, boolean]>([
  [{}, true],
  [{ phone: "13755550123", send: { requestId: sendId, phase: "new" }, closing: true }, true],
  [{ closing: false }, false],
  [{ send: null }, false],
  [{ phone: "12755550123" }, false],
])("a stored receipt with %j", (changes, isValid) => {
  const value = { accountId: "ta1", requestId, ...changes };
  const read = () => phoneChangeReceipt(value, "ta1");
  if (isValid) expect(JSON.stringify(read())).toBe(JSON.stringify(value));
  else expect(read).toThrow("原换绑回执无法核验，已暂停新请求");
});

test.each<[Partial<PhoneChangeState>, Partial<PhoneChangeState>, boolean]>([
  [{}, { stage: "verify_new", send: undefined }, true],
  [{ stage: "verify_new" }, {}, false],
  [{}, { stage: "changed" }, true],
  [{ stage: "changed" }, { stage: "verify_new" }, false],
  [{ stage: "expired" }, { stage: "expired" }, true],
  [{}, { send: undefined }, false],
  [{}, { send: { ...send, retryAt: 59 } }, false],
  [{}, { send: { ...send, requestId, retryAt: 120 } }, true],
  [{}, { send: { ...send, delivery: "sending" } }, false],
  [{ send: { ...send, attemptsLeft: 4 } }, {}, false],
])("from a state with %j to one with %j", (held, next, isForward) => {
  expect(phoneChangeForward({ ...state, ...held }, { ...state, ...next })).toBe(isForward);
});
